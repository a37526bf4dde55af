#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/RankingRows.h"
#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/chat/KrChatData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/text/Markup.h"

#include <numeric>

/// What can be done about another player: to invite to a battle, to answer an invitation, to look closer.
class KrScreenMenuMultiPlayerInspect final : public KrBaseScreen {
public:
    KrScreenMenuMultiPlayerInspect();
    void initialize() override;
    void refresh(uint32_t playerID, bool battleInvitation, bool clanInvitation, bool clanMessage);
    void zelmoraPerPlayerSelected(uint32_t mechsPerPlayer);

private:
    struct Look {
        std::string name, picture, colour, tooltip;
    };
    static constexpr const char* BATTLE_TYPE = "battleInvitation"; // of the question how many mechs shall fight

    void explain(std::string text);
    void sendClicked();
    void acceptClicked();
    void declineClicked();
    void inspectClicked();
    void closeClicked();
    bool closeSizes(); ///< the question how many mechs; false when it isn't open
    bool areMechsReady(uint32_t count) const;
    void expectBattle(uint32_t mechsPerPlayer);
    KrChatData::Player& player() const { return dataM->chatData->playersData[playerID()]; }
    uint32_t playerID() const { return dataM->inspectionNotes->onlinePlayersInspect_playerID; }

    Ref<KrButton> btnSendBattleInvitation, btnAcceptBattleInvitation, btnDeclineBattleInvitation, btnInspect, btnClose;
};

namespace {
const ScreenClass<KrScreenMenuMultiPlayerInspect> KR_SCREEN_MENU_MULTI_PLAYER_INSPECT;
using Menu = KrScreenMenuMultiPlayerInspect;
}

Menu::KrScreenMenuMultiPlayerInspect() {
    member("btnSendBattleInvitation", btnSendBattleInvitation);
    member("btnAcceptBattleInvitation", btnAcceptBattleInvitation);
    member("btnDeclineBattleInvitation", btnDeclineBattleInvitation);
    member("btnInspect", btnInspect);
    member("btnClose", btnClose);
    handler("refreshScreen", &Menu::refresh, {false, false, false});
    handler("zelmoraPerPlayerSelected", &Menu::zelmoraPerPlayerSelected);
    handler("sendBattleInvitationClicked", &Menu::sendClicked);
    handler("acceptBattleInvitationClicked", &Menu::acceptClicked);
    handler("declineBattleInvitationClicked", &Menu::declineClicked);
    handler("inspectClicked", &Menu::inspectClicked);
    handler("closeClicked", &Menu::closeClicked);
    handler("backClicked", &Menu::closeClicked);
}

void Menu::initialize() {
    KrBaseScreen::initialize();
    const Look looks[]{{"SendBattleInvitation", "interface_createBattleInvitation", "green", "friends_sendBattleInvitation"},
                       {"AcceptBattleInvitation", "interface_acceptBattleInvitation", "green", "friends_acceptBattleInvitation"},
                       {"DeclineBattleInvitation", "interface_declineBattleInvitation", "red", "multiplayerChat_declineBattleInvitation"},
                       {"Inspect", "interface_inspect", "", "multiplayerChat_inspect"},
                       {"Close", "interface_cancel", "", ""}};
    for (const Look& look : looks) {
        createButton("btn" + look.name, "pictureE", {.colour = look.colour, .picture = look.picture});
        std::string explanation = look.name + "MouseOver";
        explanation[0] = char(std::tolower(explanation[0]));
        handler(explanation, &Menu::explain, {getSpecificText(look.tooltip)});
    }
}

void Menu::explain(std::string text) { tooltip->showToolTip("regularText", text); }

void Menu::refresh(uint32_t playerID, bool battleInvitation, bool, bool) {
    dataM->inspectionNotes->onlinePlayersInspect_playerID = playerID;
    updateTextAndFormat(child("txtName"), escapeMarkup(player().playerName), SIZE_KEEP_CURRENT, false, true);
    child("txtPlayerID").operator TextField&().setVisible(dataM->loginData->specialUser);
    updateTextAndFormat(child("txtPlayerID"), "PlayerID : " + std::to_string(playerID));
    if (Node* last = find("mcRank")) last->removeFromParent();
    const auto icon = makeLadderRankIcon(player().ladderProgress);
    icon->setName("mcRank");
    const Node& sizer = *find("mcSizer_rank");
    icon->setSize(sizer.width(), sizer.height());
    icon->setPosition(sizer.position());
    addChild(icon);
    btnSendBattleInvitation->setVisible(!battleInvitation);
    btnAcceptBattleInvitation->setVisible(battleInvitation);
    btnDeclineBattleInvitation->setVisible(battleInvitation);
    closeSizes();
}

// Inviting.

bool Menu::closeSizes() {
    const auto sizes = screensM->getScreen(SCR_SELECT_ZELMORA_PER_PLAYER);
    if (sizes) screensM->tell(SCR_SELECT_ZELMORA_PER_PLAYER, "closeScreen");
    return bool(sizes);
}

void Menu::sendClicked() {
    const auto level = uint32_t(std::min(int64_t(dataM->myProfile()->level), int64_t(player().level)));
    if (level < dataM->playerLevels->SECOND_MECH_UNLOCK_LEVEL) return zelmoraPerPlayerSelected(1);
    if (closeSizes()) return;
    const uint32_t most = level >= uint32_t(dataM->battleSettings->levelRequired3V3) ? 3 : 2;
    screensM->openRefreshed(SCR_SELECT_ZELMORA_PER_PLAYER, most, std::string(BATTLE_TYPE));
    constexpr double GAP = 3;
    const Rect button = btnSendBattleInvitation->bounds(nullptr);
    screensM->getScreen(SCR_SELECT_ZELMORA_PER_PLAYER)->setPosition({button.x + button.width + GAP, button.y - GAP});
}

void Menu::zelmoraPerPlayerSelected(uint32_t mechsPerPlayer) {
    if (areMechsReady(mechsPerPlayer)) {
        expectBattle(mechsPerPlayer);
        remoteM->lobby_battleInvitation_create(playerID(), mechsPerPlayer);
        screensM->screenConfirmation()->displayQuestionOrNotification("sendingInvitation");
    }
    closeClicked();
}

bool Menu::areMechsReady(uint32_t count) const {
    const auto say = [&](std::string_view notice, int64_t mechID) {
        screensM->screenConfirmation()->displayQuestionOrNotification(notice, mechID);
        return false;
    };
    if (!dataM->playerMechs->areMechsReadyForBattle(count)) return say("mechIsNotReady", -1);
    std::vector<uint32_t> mechs(count);
    std::iota(mechs.begin(), mechs.end(), 1);
    const uint32_t heavy = dataM->playerMechs->mechIsOverWeight(mechs);
    return heavy == 0 || say("weightBlock", heavy);
}

/// It brings a versus screen of its own; the one of the lobby is for searches.
void Menu::expectBattle(uint32_t mechsPerPlayer) {
    dataM->battleState->zelmoraPerPlayer = mechsPerPlayer;
    dataM->chatData->acceptingBattleInvitation = true;
    screensM->removeScreen(SCR_VS);
}

// Answering.

void Menu::acceptClicked() {
    const uint32_t mechsPerPlayer = dataM->chatData->battleInvitations[playerID()].mechsPerPlayer;
    if (areMechsReady(mechsPerPlayer)) {
        expectBattle(mechsPerPlayer);
        remoteM->lobby_battleInvitation_accepted(playerID(), mechsPerPlayer);
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    }
    closeClicked();
}

void Menu::declineClicked() {
    dataM->chatData->battleInvitation_remove(playerID());
    remoteM->lobby_battleInvitation_declined(playerID());
    refresh(playerID(), false, false, false);
}

// The ways on.

void Menu::inspectClicked() {
    screensM->openRefreshed(SCR_INSPECT_PLAYER, playerID(), true, player().playerName, player().level, player().ladderProgress,
                            player().clanID);
}

void Menu::closeClicked() {
    closeSizes();
    removeMe();
}
