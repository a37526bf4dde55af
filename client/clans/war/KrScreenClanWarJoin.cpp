/*
 * Offers the way into a war during its preparation: the rules, the time left, a button to join and
 * one for the last war. A click on join either sends the request behind a waiting box, or explains
 * in a single message what is lacking. WarTab supplies the timer and calls refresh when new player
 * data comes while the tab is open; here that only decides whether the last war can be looked at.
 */
#include "client/clans/ClanRequests.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/clans/war/WarTab.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/ItemRarityResolver.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/RuleList.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"

/// Before a war: what it is about, and the way into it.
class KrScreenClanWarJoin final : public WarTab {
public:
    KrScreenClanWarJoin();
    void initialize() override;

private:
    void refresh() override { btnLastWar.setVisible(dataM->clanWarsM->hasLastWarInfo()); }
    void joinClicked();
    void lastWarClicked();

    RuleList& txtRules = child("txtRules");
    KrBasicButton &btnJoin = child("btnJoin"), &btnLastWar = child("btnLastWar");
};

namespace {
using Screen = KrScreenClanWarJoin;
const ScreenClass<Screen> KR_SCREEN_CLAN_WAR_JOIN;
constexpr uint32_t MECHS = 3, RULES = 5;
}

Screen::KrScreenClanWarJoin() {
    btnJoin.on(HIT, this, &Screen::joinClicked);
    btnLastWar.on(HIT, this, &Screen::lastWarClicked);
}

void Screen::initialize() {
    WarTab::initialize();
    updateTextInBox(child("txtTitle"), getScreenText("preparationPhase"));
    updateTextAndFormat(child("txtTimeLeft"), getScreenText("joinTimeLeft"));
    std::vector<std::string> rules;
    // The keys run from rule1 to rule5, so a sixth rule needs its text as well as a higher RULES.
    for (uint32_t rule = 1; rule <= RULES; ++rule) rules.push_back(getScreenText("rule" + std::to_string(rule)));
    txtRules.show(getScreenText("rulesTitle"), rules);
    btnJoin.setText(getScreenText("join"));
    btnLastWar.setText(getScreenText("lastWar"));
    refresh();
}

void Screen::joinClicked() {
    KrScreenConfirmation& box = *screensM->screenConfirmation();
    if (dataM->clanWarsM->canJoinWar()) {
        // The block is checked only for somebody who could join otherwise; an empty reason means
        // there is none.
        const std::string_view reason = dataM->myPlayerData()->isBlockedFromPlayingInCompetitveBattles(MECHS);
        if (!reason.empty()) return box.displayQuestionOrNotification(reason);
        // The box goes up before the request leaves, and nothing in this class takes it down.
        box.displayWaiting();
        return remoteM->socketM->clans->clanWar_join();
    }
    std::string reasons; // all at once: who has met one shall not run into the next
    if (!dataM->playerMechs->areMechsReadyForBattle(MECHS)) reasons += getScreenText("cantJoinWar_notEnoughMechs");
    if (!dataM->clanWarsM->passedMinXPLevelToJoinAWar()) {
        // 999 is the fallback level if the setting is missing.
        const std::string level =
            coloured(ItemRarityResolver::COLOR_LEGENDARY_ITEM, dataM->getGeneralSetting("mechBuildsMinXPLevel", "999").toText());
        reasons += TextChanges::replaceStringInText(getScreenText("cantJoinWar_minXPLevel"), "%LEVEL%", level);
    }
    box.displayCustomMessage(reasons);
}

void Screen::lastWarClicked() { screensM->tell(SCR_CLAN_MENU, "showLastWar"); }
