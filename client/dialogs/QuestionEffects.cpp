/*
 * Carries out what a question does in the game when its box is shown, confirmed or cancelled. Each
 * of these moments has a table from the question's type to an effect, and carryOut runs the one it
 * finds; a type without an entry does nothing. Effects that merely pass an operation to a screen
 * are put together from small makers such as tell and then, while longer ones are functions of
 * their own. An effect that starts a request often shows a waiting box as its last step, and that
 * box then stays in place of the answered one.
 */
#include "client/dialogs/QuestionEffects.h"

#include "client/account/KrLoginManager.h"
#include "client/account/PlayerName.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/PlayerClan.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/KrKinManager.h"
#include "client/shop/KrBoostData.h"
#include "client/shop/KrShopManager.h"
#include "runtime/base/Utf8.h"
#include "runtime/base/Words.h"
#include "runtime/value/Numbers.h"

namespace {
using Effect = std::function<void(const Question&)>;
using Effects = std::map<std::string_view, Effect>;

constexpr std::string_view PLACEMENT_ABORT_MISSION = "Mission_Abort_Token";
constexpr int OFFER_ABORT_MISSION = 2; // of the screen that offers rewarded videos
constexpr uint32_t MOST_WRONG_CODES = 4;
// Compared with characterCount, so "abc" is too short for a replay code but long enough for a
// search.
constexpr int SHORTEST_REPLAY_CODE = 4, SHORTEST_SEARCH = 3;

// These dereference the managers without a check, so they belong inside effects, which run when a
// question is shown or answered. Called directly in a table's initialiser they would run at
// program start, before the game has set anything up.
KrDataManager& data() { return *KrDataManager::getInstance(); }
KrPlayerProfile& profile() { return *data().myProfile(); }
KrScreensManager& screens() { return *KrScreensManager::getInstance(); }
KrRemoteManager& remote() { return *KrRemoteManager::getInstance(); }
KrSocketManager& server() { return *remote().socketM; }

void show(std::string_view type) { screens().screenConfirmation()->displayQuestionOrNotification(type); }

// Parts of the tables.

template<class... Arguments> Effect tell(std::string_view screen, std::string_view operation, Arguments... arguments) {
    // The effect keeps copies of its arguments, but a copied string_view still points at the
    // caller's text. Pass literals or constants that live as long as the tables.
    return [=](const Question&) { screens().tell(screen, operation, arguments...); };
}
Effect tellIfOpen(std::string_view screen, std::string_view operation) {
    return [=](const Question&) {
        if (screens().isScreenOpened(screen)) screens().tell(screen, operation);
    };
}
Effect tellWithInput(std::string_view screen, std::string_view operation) {
    return [=](const Question& question) { screens().tell(screen, operation, question.input); };
}
Effect tellStarterPack(std::string_view operation) {
    return [=](const Question&) {
        if (const auto screen = screens().getBuyStarterPackScreen()) screen->call(operation);
    };
}
// The box comes last, so it replaces the one being answered and also one that the effect itself
// may have shown. The capture copies the effect, not the reference, so a temporary can be passed.
Effect then(const Effect& effect, std::string_view type) {
    return [=](const Question& question) {
        effect(question);
        show(type);
    };
}
Effect shows(std::string_view type) {
    return [=](const Question&) { show(type); };
}

// Shown.

void takeNewItems(const Question&) {
    for (const auto& item : std::exchange(data().screenNotes->newItemsCreated, {}))
        data().addPlayerItemDataToInventory(data().player1PlayerID, item->itemID, item->playerItemID, 0, 0, item->power);
}

// The reward is set to 0 as it is read: with 50 waiting, the first showing adds 50 gold and a
// second adds 0.
void takeClanReward(const Question&) { profile().gold += int32_t(std::exchange(profile().clan->clan_winsRewardGold, 0)); }

void closeBattleOptions(const Question&) { screens().removeScreen(SCR_BATTLE_OPTIONS); }

// The keys are views of literals, and a type entered twice in one of these maps would keep a
// single entry without any warning. Both replay endings close the battle options here and end the
// replay when they are confirmed.
const Effects SHOWN{
    {"newItemsCreated", takeNewItems},
    {"clanWinsRewardGold", takeClanReward},
    {"connectionLost", tellIfOpen(SCR_BATTLE, "clientDisconnected")},
    {"replayEnded_battleOver", closeBattleOptions},
    {"replayEnded_playerQuit", closeBattleOptions},
};

// Confirmed.

void deleteNotification(const Question&) {
    auto& notifications = profile().notifications;
    if (notifications.empty()) return;
    // The ID is read before the entry is erased, as front() would then be the next notification.
    // With two in the list, an OK deletes the first and asks for the second to be shown.
    server().lobby_deleteNotification(notifications.front()["notificationID"].toUint());
    notifications.erase(notifications.begin());
    if (!notifications.empty()) screens().screenConfirmation()->displayUrgentMessage("newNotification");
}

void changeName(const Question&) {
    // The new name is read from the screen's own text field, not from the question's input. A
    // missing screen or a member that is no text field gives null, and then nothing is sent and no
    // waiting box appears.
    const auto screen = screens().getScreen(SCR_CHANGE_NAME);
    const auto* field = screen ? dynamic_cast<TextField*>(screen->getMember("txtInputName")) : nullptr;
    if (!field) return;
    server().lobby_buyChangeName(field->text());
    show("pleaseWait");
}

/// A video can save the mission, once something has been achieved in it.
void abortMission(const Question&) {
    const bool hasProgress = screens().ask<uint32_t>(SCR_MISSION_BASE_MAP, "getEnemiesDestroyed") > 0;
    // With nothing destroyed yet, the video is not even looked for and the mission is aborted at
    // once. When the offer opens, the mission is told nothing here.
    if (hasProgress && data().isRewardedVideoAvailable(PLACEMENT_ABORT_MISSION)) {
        screens().openRefreshed(SCR_WATCH_REWARDED_VIDEO, OFFER_ABORT_MISSION, profile().campaign->currentMissionSlot());
    } else {
        screens().tell(SCR_MISSION_BASE_MAP, "abortingMission");
        show("pleaseWait");
    }
}

void loadReplay(const Question& question) {
    if (characterCount(question.input) < SHORTEST_REPLAY_CODE) return show("invalidReplayCode");
    server().lobby_getReplayByCode(question.input);
}

void searchClan(const Question& question) {
    if (characterCount(question.input) < SHORTEST_SEARCH) return show("clanSearchTextTooShort");
    server().clan_searchClans(question.input);
    show("pleaseWait");
}

/// The search's own screen shows who was found.
void findPlayer(const Question& question) {
    // A short input brings up the same question again; this holds for numbers too, so "42" is
    // refused although it could be an ID.
    if (characterCount(question.input) < SHORTEST_SEARCH) return show("findPlayer");
    const auto playerID = parseNumber(question.input);
    screens().openRefreshed(SCR_SEARCH_FOR_PLAYER);
    // Input that parses as a number goes out as an ID with no name, other input as a name with ID
    // 0: "1234" sends 1234 and "", "Falcon" sends 0 and "Falcon".
    server().lobby_searchForPlayer(playerID ? toUint32(*playerID) : 0, playerID ? "" : question.input);
    show("pleaseWait");
}

void kickMember(const Question& question) {
    // id1 is a place in the member list, not a player ID. The ID is taken from the list before the
    // server is asked to change it, and the chat gets the same one.
    const uint32_t playerID = profile().clan->clanData->members.at(size_t(question.id1))->playerID;
    server().clan_kick(playerID);
    if (screens().isScreenOpened(SCR_CLAN_MEMBERS)) screens().tell(SCR_CLAN_MEMBERS, "resetSelectedMemberSlot");
    if (screens().isScreenOpened(SCR_MULTIPLAYER_CHAT)) screens().tell(SCR_MULTIPLAYER_CHAT, "memberKickedFromClan", playerID);
    show("pleaseWait");
}

void buyBox(const Question& question) {
    if (!KrLoginManager::getInstance()->isConnected()) return;
    const KrBoostData& box = *data().boostsDB[int32_t(question.id1)];
    // Only a specificItem box sends its item and price; for other types both go out as 0, and id1
    // alone says what is bought.
    const bool isItem = box.type == "specificItem";
    remote().tokens_buyPackageNew(uint32_t(question.id1), isItem ? box.itemID : 0, isItem ? box.costTokens : 0);
    show("buyingPackage");
}

void logOut(const Question&) {
    data().logOutClicked = true;
    KrLoginManager::getInstance()->generateLogout();
    show("loggingOut");
}

void nameGuest(const Question& question) {
    const std::string name(trimmed(question.input));
    // The name is trimmed before it is compared, so spaces around a reserved name make no
    // difference; a fixed name takes its place.
    data().userName = isReservedName(name) ? "Torvane Player" : name;
}

void namePlayer(const Question& question) {
    // Runs first because it settles userName, which then goes to the profile and the server; a
    // reserved name has been replaced by then.
    nameGuest(question);
    data().playersProfile[KrDataManager::ONLINE_PLAYER_ID]->playerName = data().userName;
    remote().lobby_changeName(data().userName);
    show("pleaseWait");
}

void confirmAge(const Question&) {
    // Set without waiting for the server, and before the ladder is entered, so that the click
    // below finds the age confirmed.
    data().playersProfile[KrDataManager::ONLINE_PLAYER_ID]->ageVerification = true;
    server().lobby_setAgeVerification();
    if (screens().isScreenOpened(SCR_MAIN_MENU)) screens().screenTransitionsManager()->multiplayerLadderClicked();
}

/// Without a code in the settings nobody gets in.
void openAdminTools(const Question& question) {
    uint32_t& wrongCodes = screens().screenConfirmation()->wrongAccessCodes;
    if (wrongCodes >= MOST_WRONG_CODES) return;
    const std::string code = KrvClientLaunchVars().others["adminToolsAccessCode"];
    // The empty setting is tested first, because an empty answer would otherwise equal it. Either
    // case counts as a wrong code.
    if (code.empty() || question.input != code) {
        wrongCodes++;
        return;
    }
    wrongCodes = 0;
    screens().openRefreshed(SCR_ADMIN_TOOLS);
}

// These are copied into the table while it is built, so they have to be defined above it.
const Effect closeVideoOffer = tellIfOpen(SCR_WATCH_REWARDED_VIDEO, "backClicked");
const Effect endReplay = tell(SCR_BATTLE, "endReplay");
const Effect quitBattleVSComputer = tell(SCR_BATTLE, "activateNextBattlePhase", "endBattle_quitBattleVSComputerConfirmed");

const Effects CONFIRMED{
    // Items, shop and purchases.
    {"chainDiscountEnded", then([](auto&) { KrShopManager::getInstance()->chainDiscountEndedConfirmationClosed(); }, "pleaseWait")},
    {"buyGachaMachineFailed", then([](auto&) { server().lobby_getGachaMachines(); }, "pleaseWait")},
    {"starterPackBought", tellIfOpen(SCR_BUY_STARTER_PACK, "packBoughtSub")},
    {"mustRedeemStarterPackMech", tellStarterPack("forceToRedeemMech")},
    {"buyStarterPack", then(tellStarterPack("buyConfirmed"), "buyingPackage")},
    {"buySpecialOfferForTokens", tellStarterPack("buyStarterPackWithTokensConfirmed")},
    {"buyPackage", buyBox},
    {"rewardVideosGotTokens", closeVideoOffer},
    {"rewardVideosGotGold", closeVideoOffer},
    {"rewardVideosComeBackLater", closeVideoOffer},
    {"changeMechBuildName", tellWithInput(SCR_MECH_BUILDS, "changeBuildName")},
    {"cloneMechBuild", tell(SCR_MECH_BUILDS, "cloneConfirmed")},

    // Missions, battles and replays.
    {"missionFailed", tell(SCR_MISSION_BASE_MAP, "missionFailedClicked")},
    {"abortMission", abortMission},
    {"loadReplayByCode", loadReplay},
    {"replayEnded_battleOver", endReplay},
    {"replayEnded_playerQuit", endReplay},
    {"quitBattleVSPlayer", then(tell(SCR_BATTLE, "activateNextBattlePhase", "endBattle_quitBattleVSPlayerConfirmed"), "pleaseWait")},
    {"quitBattleVSComputer", quitBattleVSComputer},
    {"quitBattleVSMission", quitBattleVSComputer},
    {"opponentQuitOnFirstRoundNoReward", tell(SCR_BATTLE, "closeScreen")},

    // Players and clans.
    {"findPlayer", findPlayer},
    {"clanSearch", searchClan},
    {"clanSearchTextTooShort", shows("clanSearch")},
    {"clanSearchNoResults", shows("clanSearch")},
    {"requestSentToClan", tell(SCR_SEACH_FOR_CLAN, "backClicked")},
    {"doYouWantToJoinThisClan",
     then([](auto& question) { screens().tell(SCR_SEACH_FOR_CLAN, "clanSelected", question.id1); }, "pleaseWait")},
    {"tryToLeaveClan", then([](auto&) { server().clan_leave(); }, "pleaseWait")},
    {"tryToKickMember", kickMember},
    {"playerHasLeftClan", [](auto&) { screens().screenTransitionsManager()->mainMenu(); }},
    {"clanNotEnoughGold", tell(SCR_SEACH_FOR_CLAN, "createClanNotEnoughGoldOKClicked")},

    // Account and client.
    {"changePlayerName_tutorial", nameGuest},
    {"changePlayerName_online", namePlayer},
    {"changePlayerNameAndTermsOfUse_online", namePlayer},
    {"ageVerification", confirmAge},
    {"openAdminTools", openAdminTools},
    {"newNotification", deleteNotification},
    {"changeName", changeName},
    {"enterKinWalletPassword_create", [](auto& question) { data().kinM->setAccountPassword(question.input); }},
    {"enterKinWalletPassword_restore", [](auto& question) { data().kinM->validateRestoreAccountPassword(question.input); }},
    {"notLoggedIn", [](auto&) { data().refreshClient(); }},
    {"logout", logOut},
    {"skipTutorial", tell(SCR_SKIP_TUTORIAL, "skipTutorialAccepted")},
    {"connectionLost", [](auto&) { screens().forceBackToLoginScreen(); }},
};

// Cancelled.

const Effect stayInBattle = tell(SCR_BATTLE, "quitCancelled");
const Effect withdrawInvitation = then([](auto&) { remote().lobby_battleInvitation_canceled(); }, "battleInvitationCancelling");

const Effects CANCELLED{
    {"enterKinWalletPassword_create", [](auto&) { data().kinM->createAccountPasswordCancelled(); }},
    {"enterKinWalletPassword_restore", [](auto&) { data().kinM->restoreAccountCancelled(); }},
    {"sendingInvitation", withdrawInvitation},
    {"battleInvitationSent", withdrawInvitation},
    {"abortMission", tell(SCR_MISSION_BASE_MAP, "abortMissionClicked")},
    {"quitBattleVSPlayer", stayInBattle},
    {"quitBattleVSComputer", stayInBattle},
    {"quitBattleVSMission", stayInBattle},
    {"invitingPlayerToClan", then([](auto&) { server().clan_cancelInvitation(); }, "pleaseWait")},
    {"cloneMechBuild", tell(SCR_MECH_BUILDS, "cloneCancelled")},
};

void carryOut(const Effects& effects, const Question& question) {
    // Types such as "pleaseWait" stand in none of the tables, so a failed search is an ordinary
    // case, not an error.
    if (const auto found = effects.find(question.type); found != effects.end()) found->second(question);
}
} // namespace

void questionShown(const Question& question) { carryOut(SHOWN, question); }
void questionConfirmed(const Question& question) { carryOut(CONFIRMED, question); }
void questionCancelled(const Question& question) { carryOut(CANCELLED, question); }
