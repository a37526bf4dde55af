/*
 * Fills a screen with two tabs, a row of reward groups and a page of rules. initialize builds both
 * pages first, then picks the opening tab and starts the countdown; after that, goToTab merely
 * switches what is visible and how the titles look. The groups, the player's position among them
 * and the time left all come from dataM->ladderRanks.
 */
#include "client/arena/LadderRanks.h"
#include "client/arena/season/KrLadderSeasonEndRewardData.h"
#include "client/arena/season/KrLadderSeasonEndRewardView.h"
#include "client/clans/ClanSettings.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/lists/KrHorizontalItemsScroller.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/kit/widgets/KrCountdownTimerText.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/time/Timer.h"

/// What a season of the ladder brings: which ranks get which boxes, the rules, and how long it still lasts.
class KrScreenLadderSeasonInfo final : public KrBaseScreen {
public:
    KrScreenLadderSeasonInfo() {
        handler("backClicked", &KrScreenLadderSeasonInfo::backClicked);
        btnClose.on(HIT, this, &KrScreenLadderSeasonInfo::removeMe);
        mcTab1HitArea.on(POINTER_CLICK, this, &KrScreenLadderSeasonInfo::showRanksAndPrizes);
        mcTab2HitArea.on(POINTER_CLICK, this, &KrScreenLadderSeasonInfo::showStructureAndRules);
    }
    void initialize() override;
    void backClicked() override { removeMe(); }

private:
    // The values are also what goToTab passes to mcTabs.stopAt, so renumbering them changes where
    // that clip stops.
    enum Tab { TAB_RANKS_AND_PRIZES = 1, TAB_STRUCTURE_AND_RULES = 2 };
    void showRanksAndPrizes() { goToTab(TAB_RANKS_AND_PRIZES); }
    void showStructureAndRules() { goToTab(TAB_STRUCTURE_AND_RULES); }
    void goToTab(Tab tab);
    void createRewardViews();
    void displayClanRewardItems();
    void countDown();

    Clip& mcTabs = child("mcTabs");
    Clip& mcTab1HitArea = child("mcTab1HitArea");
    Clip& mcTab2HitArea = child("mcTab2HitArea");
    KrHorizontalItemsScroller& itemsScroller = child("itemsScroller");
    Clip& mcRules = child("mcRules");
    // Looked up inside mcRules, so it must stay declared after it: members are initialised in the
    // order of their declaration. As its child, it is also hidden together with the rules.
    Container& mcClanRewardHolder = mcRules.child("mcClanRewardHolder");
    KrBasicButton& btnClose = child("btnClose");
};

namespace {
const ScreenClass<KrScreenLadderSeasonInfo> KR_SCREEN_LADDER_SEASON_INFO;
constexpr std::string_view DAYS_OF_A_SEASON = "7";
constexpr size_t MOST_GROUPS_WITHOUT_SCROLLING = 6;
constexpr Colour CHOSEN = 0xFFFFFF, OTHER = 0x9A8A80;
}

void KrScreenLadderSeasonInfo::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("ladderSeasonInfo");
    updateTextInBox(mcRules.child("txtRulesInfo"),
                    TextChanges::replaceStringInText(getScreenText("rulesInfo"), "%DAYS%", DAYS_OF_A_SEASON));
    updateTextInBox(mcRules.child("txtTopPlayersRewards"), getSpecificText("rankingList_topPlayersRewards"));
    displayClanRewardItems();
    createRewardViews();
    // Puts titles, tab clip and pages into a matching first state; until this call, neither page
    // has been hidden.
    showRanksAndPrizes();
    countDown();
}

void KrScreenLadderSeasonInfo::countDown() {
    // The time left is asked for anew on every run and not counted down from a stored number, so a
    // late timer can't make the text drift.
    updateTextAndFormat(child("txtSeasonTimeLeft"),
                        KrCountdownTimerText::getCountdownTimerText(dataM->ladderRanks->getSecondsLeftToLeagueEnding()));
    // Each run books the next one a second later, so the single call in initialize is enough to
    // keep the text going.
    after(1, this, &KrScreenLadderSeasonInfo::countDown);
}

void KrScreenLadderSeasonInfo::goToTab(Tab tab) {
    // One flag decides everything below: any value other than TAB_RANKS_AND_PRIZES shows the
    // rules. A third tab would need more than this.
    const bool isRanks = tab == TAB_RANKS_AND_PRIZES;
    const auto writeTitle = [this](std::string_view field, std::string_view text, bool isChosen) {
        updateTextColor(child(field), isChosen ? CHOSEN : OTHER);
        updateTextAndFormat(child(field), getScreenText(text));
    };
    writeTitle("txtRanksAndPrizes", "ranksAndPrizesTitle", isRanks);
    writeTitle("txtRules", "rulesTitle", !isRanks);
    mcTabs.stopAt(tab);
    itemsScroller.setVisible(isRanks);
    mcRules.setVisible(!isRanks);
}

/// The row begins at the player's group, where it has to be moved at all.
void KrScreenLadderSeasonInfo::createRewardViews() {
    LadderRanks& ranks = *dataM->ladderRanks;
    // Has to come before the position is read for setItems below, or the row could begin at an
    // outdated group.
    ranks.updatePlayerPositionInLadderSeasonEndRewards();
    using Navigation = KrHorizontalItemsScroller::Navigation;
    const auto& groups = ranks.ladderSeasonEndRewardsData;
    itemsScroller.setViewClass<KrLadderSeasonEndRewardView>();
    // Six groups stay fixed; a seventh turns finger scrolling on.
    itemsScroller.activateScrolling(groups.size() > MOST_GROUPS_WITHOUT_SCROLLING ? Navigation::FingerScrolling : Navigation::None);
    // Groups are there to be looked at, so selecting one runs an empty function.
    itemsScroller.setItemSelectedFunction({this, [](uint32_t) {}});
    // Each group is wrapped in an Argument, the type that the view's setData takes.
    itemsScroller.setItems(std::vector<Argument>(groups.begin(), groups.end()), ranks.getPlayerPositionInLadderSeasonEndRewards());
}

void KrScreenLadderSeasonInfo::displayClanRewardItems() {
    constexpr double TILE = 56, SPACE = 8;
    const auto& items = dataM->clanSettings->weeklyTopClanRewards;
    // Without rewards the heading is blanked, so that it doesn't stand above an empty row.
    updateTextInBox(mcRules.child("txtTopClanReward"), items.empty() ? "" : getSpecificText("rankingList_topClanReward"));
    // Centres the row on the holder's origin. Three tiles take 3 * 64 - 8 = 184, so x starts at
    // -92 and goes on to -28 and 36, and the last tile ends at 92. The subtracted SPACE is the gap
    // that would follow the last tile.
    double x = -(double(items.size()) * (TILE + SPACE) - SPACE) / 2;
    // Tiles are added without emptying the holder, which fits the single call from initialize; a
    // second call would put another row over the first.
    for (const int32_t itemID : items) {
        const auto tile = dataM->itemTiles->createShopTileListItem_basedOnItemID(itemID, "reward");
        tile->setX(x);
        mcClanRewardHolder.addChild(tile);
        x += TILE + SPACE;
    }
}
