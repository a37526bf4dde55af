/*
 * Shows the buttons for dealing with another player and hides those that don't fit the current
 * invitations, block state and clan. refresh stores the target's ID in the shared inspectionNotes
 * and the flags in fields; the click handlers read the ID back through playerID(), so refresh has
 * to come before a tap. The table KEYS drives the registering, creation and tooltips of the
 * buttons. A battle invitation may take a detour over a second screen that asks how many mechs
 * shall fight, and its answer comes in at zelmoraPerPlayerSelected. That screen is closed together
 * with the menu.
 */
#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/arena/RankEmblem.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/chat/KrChatData.h"
#include "client/clans/ClanRequests.h"
#include "client/clans/PlayerClan.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/text/Markup.h"

#include <numeric>

/// What can be done about another player: to invite to a battle or into the clan, to answer an invitation, to talk, to look closer, or to
/// hear no more.
class KrScreenMenuMultiPlayerInspect final : public KrBaseScreen {
public:
    KrScreenMenuMultiPlayerInspect();
    void initialize() override;
    /// Without the last one it keeps its mode: from the campaign's chat, nobody leaves for a battle or another conversation.
    void refresh(uint32_t playerID, bool battleInvitation, bool clanInvitation, bool clanMessage, Argument allowDirectInteractions);
    void changeInvitations(bool battleInvitation, bool clanInvitation); ///< that player's, while one looks at the menu
    void refreshButtons();
    void zelmoraPerPlayerSelected(uint32_t mechsPerPlayer);
    // The menu doesn't outlive a change of the player data; it closes instead of being redrawn.
    void newPlayerData() override { closeClicked(); }
    void notifyRemoved() override;

private:
    using Menu = KrScreenMenuMultiPlayerInspect;
    // One row makes one button. From the name "block" come the member btnBlock, the handlers
    // blockClicked and blockMouseOver, and the key in _buttons, so a renamed row needs the same
    // change in the calls of show().
    struct Key {
        const char* name;
        std::string_view picture, colour, tooltip;
        void (Menu::*click)();
    };
    static const std::vector<Key> KEYS;
    static constexpr const char* BATTLE_TYPE = "battleInvitation"; // of the question how many mechs shall fight

    void explain(std::string text);
    // at() throws on a name that KEYS lacks, so a misspelled key fails at once instead of adding
    // an empty button.
    void show(std::string_view key, bool isShown) { _buttons.at(std::string(key))->setVisible(isShown); }

    void sendBattleInvitationClicked();
    void acceptBattleInvitationClicked();
    void declineBattleInvitationClicked();
    void sendClanInvitationClicked();
    void acceptClanInvitationClicked();
    void declineClanInvitationClicked();
    void blockClicked();
    void unBlockClicked();
    void chatClicked();
    void inspectClicked();
    void closeClicked();
    bool closeSizes(); ///< the question how many mechs; false when it isn't open
    // Tells the player of the first obstacle itself, so callers just skip their request on false.
    bool areMechsReady(uint32_t count) const;
    void expectBattle(uint32_t mechsPerPlayer);
    KrChatData& chat() const { return *dataM->chatData; }
    // The chat room opens this menu for IDs it has found in playersData, so the lookup meets an
    // existing entry then.
    KrChatData::Player& player() const { return chat().playersData[playerID()]; }
    uint32_t playerID() const { return dataM->inspectionNotes->onlinePlayersInspect_playerID; }

    std::map<std::string, Ref<KrButton>> _buttons; // by the names of their keys
    // _clanMessage isn't used for the buttons; it is kept for chatClicked, which hands it on to
    // the chat room.
    bool _battleInvitation = false, _clanInvitation = false, _clanMessage = false, _allowDirectInteractions = true;
};

namespace {
const ScreenClass<KrScreenMenuMultiPlayerInspect> KR_SCREEN_MENU_MULTI_PLAYER_INSPECT;
using Menu = KrScreenMenuMultiPlayerInspect;
}

const std::vector<Menu::Key> Menu::KEYS{
    {"sendBattleInvitation", "interface_createBattleInvitation", "orange", "friends_sendBattleInvitation",
     &Menu::sendBattleInvitationClicked},
    {"acceptBattleInvitation", "interface_acceptBattleInvitation", "green", "friends_acceptBattleInvitation",
     &Menu::acceptBattleInvitationClicked},
    {"declineBattleInvitation", "interface_declineBattleInvitation", "red", "multiplayerChat_declineBattleInvitation",
     &Menu::declineBattleInvitationClicked},
    {"sendClanInvitation", "interface_sendClanInvitation", "", "multiplayerChat_sendClanInvitation", &Menu::sendClanInvitationClicked},
    {"acceptClanInvitation", "interface_acceptClanInvitation", "green", "multiplayerChat_acceptClanInvitation",
     &Menu::acceptClanInvitationClicked},
    {"declineClanInvitation", "interface_declineClanInvitation", "red", "multiplayerChat_declineClanInvitation",
     &Menu::declineClanInvitationClicked},
    {"block", "interface_chatBlock", "", "multiplayerChat_blockPlayer", &Menu::blockClicked},
    {"unBlock", "interface_chatUnBlock", "", "multiplayerChat_unBlockPlayer", &Menu::unBlockClicked},
    {"chat", "interface_chat", "", "multiplayerChat_sendAPrivateMessage", &Menu::chatClicked},
    {"inspect", "interface_inspect", "", "multiplayerChat_inspect", &Menu::inspectClicked},
    {"close", "interface_cancel", "red", "", &Menu::closeClicked}};

namespace {
/// "btnBlock" of "block".
std::string buttonOf(std::string key) {
    // The parameter is a copy, so the table's name stays as it is: "acceptClanInvitation" gives
    // "btnAcceptClanInvitation".
    key[0] = char(std::toupper(key[0]));
    return "btn" + key;
}
}

Menu::KrScreenMenuMultiPlayerInspect() {
    for (const Key& key : KEYS) {
        // The slot is created here and bound by reference. A std::map leaves its elements in
        // place, so the binding holds while later keys are inserted.
        member(buttonOf(key.name), _buttons[key.name]);
        handler(key.name + std::string("Clicked"), key.click);
    }
    // The list fills in trailing arguments that a caller leaves out. The chat room passes four of
    // the five, so the last arrives absent and refresh keeps the mode it had.
    handler("refreshScreen", &Menu::refresh, {false, false, false, Argument()});
    handler("changeInvitations", &Menu::changeInvitations);
    handler("zelmoraPerPlayerSelected", &Menu::zelmoraPerPlayerSelected);
    handler("backClicked", &Menu::closeClicked);
}

void Menu::initialize() {
    KrBaseScreen::initialize();
    for (const Key& key : KEYS) {
        // The tooltip decides the kind of button too: a row with one becomes a "window", a row
        // without one a "pictureE".
        createButton(buttonOf(key.name), key.tooltip.empty() ? "pictureE" : "window", {.colour = key.colour, .picture = key.picture});
        // The text is looked up now and bound to the handler, so explain gets it ready-made when
        // the pointer comes over the button.
        handler(key.name + std::string("MouseOver"), &Menu::explain, {getSpecificText(key.tooltip)});
    }
    ignoreTapsOnTheirWay(); // one of them would block a friend, and nobody asks
}

void Menu::explain(std::string text) { tooltip->showToolTip("regularText", text); }

void Menu::refresh(uint32_t playerID, bool battleInvitation, bool clanInvitation, bool clanMessage, Argument allowDirectInteractions) {
    // Has to be first: player() and refreshButtons() below find their player through this ID.
    dataM->inspectionNotes->onlinePlayersInspect_playerID = playerID;
    _battleInvitation = battleInvitation;
    _clanInvitation = clanInvitation;
    _clanMessage = clanMessage;
    if (!allowDirectInteractions.isAbsent()) _allowDirectInteractions = allowDirectInteractions.as<bool>();
    // A name is a player's own text; unescaped, markup characters in it would be read as
    // formatting.
    updateTextInBox(child("txtName"), escapeMarkup(player().playerName));
    child("txtPlayerID").operator TextField&().setVisible(dataM->loginData->specialUser);
    updateTextAndFormat(child("txtPlayerID"), "PlayerID : " + std::to_string(playerID));
    // refresh can run again on an open menu, as changeInvitations does. Without this the emblems
    // would pile up, and the name "mcRank" would no longer point to a single one.
    if (Node* last = find("mcRank")) last->removeFromParent();
    const uint32_t rank = dataM->ladderRanks->getLadderRankByProgress(player().ladderProgress);
    addRankEmblem(rank, *this, *find("mcSizer_rank"))->setName("mcRank");
    refreshButtons();
    // The question is answered for whoever playerID() names at that moment. Left open over a
    // change of player, its answer would invite the new one.
    closeSizes();
}

void Menu::changeInvitations(bool battleInvitation, bool clanInvitation) {
    // Compared before refresh, which overwrites both fields.
    const bool isChanged = battleInvitation != _battleInvitation || clanInvitation != _clanInvitation;
    refresh(playerID(), battleInvitation, clanInvitation, _clanMessage, {});
    // Buttons may have appeared or gone under a finger that was already coming down. With the same
    // flags as before there is no reason to lose a tap.
    if (isChanged) ignoreTapsOnTheirWay();
}

void Menu::refreshButtons() {
    // A clan invitation goes before one to a battle: with both flags set, the battle's two answers
    // stay hidden until the clan's is settled.
    const bool isAsked = _battleInvitation && !_clanInvitation, isBlocked = chat().isPlayerBlocked(playerID());
    // Whoever is in a clan already sees neither answer, not even the one to decline.
    const bool canJoin = _clanInvitation && !dataM->myProfile()->clan->isInClan();
    show("sendBattleInvitation", _allowDirectInteractions && !_battleInvitation && !_clanInvitation);
    for (const char* key : {"acceptBattleInvitation", "declineBattleInvitation"}) show(key, _allowDirectInteractions && isAsked);
    for (const char* key : {"acceptClanInvitation", "declineClanInvitation"}) show(key, canJoin);
    // Clan matters don't depend on _allowDirectInteractions, so they also work where battles and
    // private talk are switched off. "inspect" and "close" aren't touched here at all.
    show("sendClanInvitation", !_clanInvitation && dataM->myProfile()->clan->canInvite(player().clanID));
    show("block", _allowDirectInteractions && !isBlocked);
    show("unBlock", _allowDirectInteractions && isBlocked);
    show("chat", _allowDirectInteractions);
}

// Inviting.

bool Menu::closeSizes() {
    // Looked up before closing, since the result tells whether the question was open until now.
    const auto sizes = screensM->getScreen(SCR_SELECT_ZELMORA_PER_PLAYER);
    if (sizes) screensM->tell(SCR_SELECT_ZELMORA_PER_PLAYER, "closeScreen");
    return bool(sizes);
}

void Menu::sendBattleInvitationClicked() {
    // The weaker of the two sets the limit: levels 12 and 7 give 7. Both are widened first, so
    // that std::min compares two values of one type.
    const auto level = uint32_t(std::min(int64_t(dataM->myProfile()->level), int64_t(player().level)));
    // Below this level one mech is the sole choice, so the question is skipped.
    if (level < dataM->playerLevels->SECOND_MECH_UNLOCK_LEVEL) return zelmoraPerPlayerSelected(1);
    // A second tap on the button takes the open question back instead of asking again.
    if (closeSizes()) return;
    const uint32_t most = level >= uint32_t(dataM->battleSettings->levelRequired3V3) ? 3 : 2;
    screensM->openRefreshed(SCR_SELECT_ZELMORA_PER_PLAYER, most, std::string(BATTLE_TYPE));
    constexpr double GAP = 3;
    const Rect button = _buttons.at("sendBattleInvitation")->bounds(nullptr);
    // Just right of the button: with x 100 and width 50 the question stands at 153, and its y is 3
    // less than the button's.
    screensM->getScreen(SCR_SELECT_ZELMORA_PER_PLAYER)->setPosition({button.x + button.width + GAP, button.y - GAP});
}

// Reached directly for a single mech, otherwise through the handler registered in the constructor.
// The menu closes in both outcomes; when a mech isn't ready, the notice from areMechsReady remains
// to be read.
void Menu::zelmoraPerPlayerSelected(uint32_t mechsPerPlayer) {
    if (areMechsReady(mechsPerPlayer)) {
        expectBattle(mechsPerPlayer);
        remoteM->battle->lobby_battleInvitation_create(playerID(), mechsPerPlayer);
        screensM->screenConfirmation()->displayQuestionOrNotification("sendingInvitation");
    }
    closeClicked();
}

bool Menu::areMechsReady(uint32_t count) const {
    // Returns false so that a notice and the negative result fit in one return.
    const auto say = [&](std::string_view notice, int64_t mechID) {
        screensM->screenConfirmation()->displayQuestionOrNotification(notice, mechID);
        return false;
    };
    // Zero means that the first count mechs are ready. Otherwise the ID goes into the notice, with
    // mech 1 passed as -1: 2 stays 2, but 1 becomes -1.
    if (const uint32_t mechID = dataM->playerMechs->firstMechNotReady(count))
        return say("mechIsNotReady", mechID > 1 ? int64_t(mechID) : -1);
    std::vector<uint32_t> mechs(count);
    // The mechs that fight are the first ones by ID: a count of 3 gives 1, 2, 3.
    std::iota(mechs.begin(), mechs.end(), 1);
    const uint32_t heavy = dataM->playerMechs->mechIsOverWeight(mechs);
    return heavy == 0 || say("weightBlock", heavy);
}

/// It brings a versus screen of its own; the one of the lobby is for searches.
void Menu::expectBattle(uint32_t mechsPerPlayer) {
    dataM->battleState->zelmoraPerPlayer = mechsPerPlayer;
    // Set for both sides, for the one who invites as well as for the one who accepts.
    chat().acceptingBattleInvitation = true;
    screensM->removeScreen(SCR_VS);
}

// Answering.

void Menu::acceptBattleInvitationClicked() {
    // Copied before the invitation is removed below. The number was fixed by the sender, so the
    // question isn't asked here.
    const uint32_t mechsPerPlayer = chat().battleInvitations[playerID()].mechsPerPlayer;
    // When a mech isn't ready the invitation is kept, so it can still be accepted after the mechs
    // have been put in order.
    if (areMechsReady(mechsPerPlayer)) {
        expectBattle(mechsPerPlayer);
        remoteM->battle->lobby_battleInvitation_accepted(playerID(), mechsPerPlayer);
        chat().battleInvitation_remove(playerID()); // also when no battle comes of it
        screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    }
    closeClicked();
}

void Menu::declineBattleInvitationClicked() {
    // Removed first, so that showInvitationsOf no longer counts it among what this player has
    // sent.
    chat().battleInvitation_remove(playerID());
    remoteM->battle->lobby_battleInvitation_declined(playerID());
    chat().showInvitationsOf(playerID());
}

// Into a clan. Its leader invites, and is in it.

void Menu::sendClanInvitationClicked() {
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->clans->clan_sendInvitation(playerID());
    closeClicked();
}

void Menu::acceptClanInvitationClicked() {
    // Clan invitations are kept by clan and not by sender, so the same one shows on whichever
    // member of that clan is looked at.
    const uint32_t clanID = player().clanID;
    chat().clan_removeInvitation(clanID);
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->clans->clan_acceptInvitation(clanID);
    closeClicked();
}

void Menu::declineClanInvitationClicked() {
    const uint32_t clanID = player().clanID;
    chat().clan_removeInvitation(clanID);
    remoteM->socketM->clans->clan_declineInvitation(clanID);
    // A battle invitation from the same player was hidden behind the clan's and may have its turn
    // now.
    chat().showInvitationsOf(playerID());
}

// Talking.

void Menu::blockClicked() {
    chat().blockPlayer(playerID(), true);
    // Blocking also reports the player; unblocking takes no report back.
    chat().reportPlayer(playerID());
    closeClicked();
}

void Menu::unBlockClicked() {
    chat().unBlockPlayer(playerID(), true);
    closeClicked();
}

void Menu::chatClicked() {
    // The third argument is left to its default of false, so the room ignores this while the black
    // screen is active. With _clanMessage set, it opens the clan's channel instead of a private
    // one.
    screensM->tell(SCR_MULTIPLAYER_CHAT, "chatPlayerClicked", playerID(), _clanMessage);
    closeClicked();
}

// The ways on.

void Menu::inspectClicked() {
    // The menu isn't closed here. The mode is handed on, so the next screen keeps the same limits
    // on battles and talk.
    screensM->openRefreshed(SCR_INSPECT_PLAYER, playerID(), true, player().playerName, player().level, player().ladderProgress,
                            player().clanID, "", _allowDirectInteractions);
}

void Menu::closeClicked() { removeMe(); }

/// Also by a tap beside it.
void Menu::notifyRemoved() {
    // The question is a screen of its own and would stay behind without the menu it belongs to.
    closeSizes();
    KrBaseScreen::notifyRemoved();
}
