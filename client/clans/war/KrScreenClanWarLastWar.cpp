/*
 * Shows the result of the clan's last war once and then leaves it alone. All data comes from the
 * manager's record of that war, read in initialize: the enemy clan's overview, the shares of two
 * rounds and of the final score, and who won. Each share goes through showScore into one of three
 * columns, where a bar and a percentage stand for either clan.
 */
#include "client/clans/war/KrClanOverview.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/clans/war/WarScoreBar.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"

/// How the clan's last war ended, round by round.
class KrScreenClanWarLastWar final : public KrBaseScreen {
public:
    KrScreenClanWarLastWar();
    void initialize() override;
    void newPlayerData() override {} ///< it is past

private:
    void showResult(const ClanWarLastWarInfo& war);
    void showScore(uint32_t column, const ClanWarShare& own, const ClanWarShare& enemy);
};

namespace {
using Screen = KrScreenClanWarLastWar;
const ScreenClass<Screen> KR_SCREEN_CLAN_WAR_LAST_WAR;
}

Screen::KrScreenClanWarLastWar() {
    handler("backClicked", &Screen::removeMe);
    child("btnClose").operator KrBasicButton&().on(HIT, this, &Screen::removeMe);
}

void Screen::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("clanWar");
    const ClanWarLastWarInfo& war = dataM->clanWarsM->lastClanWarInfo();
    updateTextInBox(child("txtTitle"), getScreenText("lastWar"));
    for (const char* round : {"1", "2"})
        updateTextInBox(child("txtRound" + std::string(round)),
                        TextChanges::replaceStringInText(getScreenText("roundX"), "%ROUND%", round));
    updateTextInBox(child("txtFinalScore"), getScreenText("finalScore"));
    child("mcClanOverview1").operator KrClanOverview&().showMyClan();
    child("mcClanOverview2")
        .
        operator KrClanOverview&()
        .initialize(war.enemyClanName, war.enemyClanLeaderName, war.enemyClanFlag, war.enemyClanLadderProgress);
    // Rounds count from 0 in the data and from 1 on the screen; column 3 holds the final score.
    showScore(1, war.myShare(0), war.enemyShare(0));
    showScore(2, war.myShare(1), war.enemyShare(1));
    showScore(3, war.myFinalShare(), war.enemyFinalShare());
    showResult(war);
    growIntoPlace();
}

void Screen::showScore(uint32_t column, const ClanWarShare& own, const ClanWarShare& enemy) {
    // The place completes the names of bar and text: the enemy's final share ends up in
    // mcScoreBar2_3 and txtScore2_3.
    const auto show = [&](const std::string& place, const ClanWarShare& share, std::string_view direction) {
        // The bars of the two clans fill in opposite directions, and without animation.
        showWarScore(child("mcScoreBar" + place), child("txtScore" + place), share.ratio(), false, direction);
        updateTextAndFormat(child("txtScore" + place), share.roundedPercent());
    };
    show("1_" + std::to_string(column), own, "right");
    show("2_" + std::to_string(column), enemy, "left");
}

void Screen::showResult(const ClanWarLastWarInfo& war) {
    // There are two outcomes only: whatever is not a win is shown as a loss, on the light and in
    // the text.
    find<Clip>("mcResultLight")->stopAt(war.myClanWon ? "victory" : "loss");
    updateTextInBox(child("txtResult"), war.myClanWon ? coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, getScreenText("victory"))
                                                      : coloured(KrDataManager::COLOR_BAD, getScreenText("loss")));
}
