#include "client/account/KrLoginManager.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/LadderRanks.h"
#include "client/chat/KrChatData.h"
#include "client/clans/ClanSettings.h"
#include "client/clans/KrClanData.h"
#include "client/clans/KrClanMemberData.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/texts/TextChanges.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
PlayerClan& clan() { return *data().myProfile()->clan; }
KrScreenConfirmation& box() { return *screens().screenConfirmation(); }

MessageHandlers::Handler shows(std::string_view notice) {
    return [notice](const Value&) { box().displayQuestionOrNotification(notice); };
}
void closeBox(const Value&) { screens().removeScreen(SCR_CONFIRMATION); }

// The player's clan, as it is now.

/// The user's own clan, or that of a player who is inspected, also when that page has been closed meanwhile.
void gotClanData(const Value& message) {
    const Value& sent = message["clanData"];
    const bool isOwn = sent["clanID"].toUint() == clan().clanID;
    const bool isMenuOpen = screens().isScreenOpened(SCR_CLAN_MENU);
    const bool isInspected =
        screens().isScreenOpened(SCR_INSPECT_PLAYER) && sent["clanID"].toUint() == data().inspectionNotes->inspectPlayer_clanID;
    if (isOwn && (isMenuOpen || (screens().isScreenOpened(SCR_MISSION_WORLD_MAP) && !isInspected))) {
        clan().updateClanData(sent);
        data().clanWarsM->gotNews(message);
        return screens().tell(SCR_CLAN_MENU, "gotClanData");
    }
    const auto record = make<KrClanData>();
    record->SetData(sent);
    data().inspectionNotes->AddInspectPlayersClanData(record);
    screens().tell(SCR_INSPECT_PLAYER, "displayClan");
}

void joined() {
    clan().clan_tryingToJoinClanID = 0;
    data().chatData->clanInvitations.clear(); // nobody answers them any more
    data().chatData->enterChatAgain();        // what was said in the clan comes with the entry
    box().displayUrgentMessage("playerHasJoinedAClan");
    if (screens().isScreenOpened(SCR_MULTIPLAYER_CHAT)) {
        if (!box().isShowing("battleInvitationSent")) return screens().screenTransitionsManager()->communityClanClicked();
        return screens().tell(SCR_MULTIPLAYER_CHAT, "addAndRefreshChannelsTileList"); // the battle may begin at any moment
    }
    if (!screens().isScreenOpened(SCR_SEACH_FOR_CLAN)) return;
    screens().removeScreen(SCR_CONFIRMATION);
    screens().tellIfOpened(SCR_CLAN_CREATE, "backClicked");
    screens().tell(SCR_SEACH_FOR_CLAN, "backClicked", true);
}

/// Says who has come or gone. When as many came as went, it says nothing.
void membersChanged(const std::vector<Ref<KrClanMemberData>>& before) {
    const auto& now = clan().clanData->members;
    if (now.size() == before.size()) return;
    const bool haveCome = now.size() > before.size();
    std::string name;
    for (const auto& member : haveCome ? now : before) {
        if (std::ranges::count(haveCome ? before : now, member->playerID, &KrClanMemberData::playerID) > 0) continue;
        data().chatData->updateOnlinePlayerClanID(member->playerID, haveCome ? clan().clanID : 0);
        name = member->name;
    }
    if (name.empty()) return;
    box().urgentMessageClanMemberName = name;
    box().displayUrgentMessage(haveCome ? "newClanMember" : "clanMemberLeft");
    for (const std::string_view tab : {SCR_CLAN_CHAT, SCR_CLAN_MEMBERS}) screens().tellIfOpened(tab, "membersUpdate");
}

/// Wherever the player looks at it.
void showClan() {
    for (const std::string_view screen : {SCR_CLAN_CHAT, SCR_CLAN_MEMBERS, SCR_CLAN_BOSS, SCR_CLAN_BOSS_MISSION_DETAILS})
        screens().tellIfOpened(screen, "newPlayerData");
}

void clanChanged(const Value& message) {
    const bool wasInClan = clan().isInClan();
    const auto before = wasInClan && clan().clanData ? clan().clanData->members : std::vector<Ref<KrClanMemberData>>();
    clan().updateClanData(message["clanData"]);
    box().endWaiting();
    screens().tellIfOpened(SCR_CLAN_MENU, "gotClanData");
    showClan();
    screens().tellIfOpened(SCR_MAIN_MENU, "refreshClanBadges");
    wasInClan ? membersChanged(before) : joined();
}

void clanCreated(const Value& message) {
    data().myProfile()->gold -= data().clanSettings->createClanCost;
    clan().updateClanData(message["clanData"]);
    clan().clan_tryingToJoinClanID = 0;
    data().chatData->clanInvitations.clear();
    screens().tell(SCR_CLAN_CREATE, "clanCreated");
}

// Leaving it.

/// From the main menu on, the server has told what the player has without it: another clan's wars are open then. A reward that is on the
/// screen is taken first.
void forgetClan() {
    clan().clanID = 0;
    clan().clan_playersRequestedToJoin.clear();
    data().ladderRanks->clansAroundMyLadderProgress = {}; // it is older than that clan, perhaps
    data().chatData->leaveClanChannel();
    screens().tellIfOpened(SCR_CLAN_BOSS_MISSION_DETAILS, "newPlayerData");
    screens().tellIfOpened(SCR_MAIN_MENU, "refreshClanBadges");
    if (!screens().isScreenOpened(SCR_CLAN_BOSS_CLAIM_REWARD)) KrLoginManager::gi()->settingsUpdateRequired = true;
}

void leftClan(const Value&) {
    if (clan().clanMembers() == 1) data().ladderRanks->clansRankingList.remove(clan().clanID); // nobody is left
    forgetClan();
    data().clanWarsM->playerLeftClan();
    box().displayQuestionOrNotification("playerHasLeftClan");
}

void wereKicked(const Value&) {
    forgetClan();
    data().clanWarsM->playerLeftClan();
    box().displayUrgentMessage("playerHasBeenKicked");
    if (screens().isScreenOpened(SCR_VS)) return; // the battle is fought all the same, and these find out when it has ended
    screens().tellIfOpened(SCR_CLAN_MENU, "youWereKickedFromClan");
    screens().tellIfOpened(SCR_CLAN_WAR_BASE, "backClicked");
}

// Who wants to join.

void playerRequestsToJoin(const Value& message) {
    const auto player = make<KrClanMemberData>();
    player->SetData(message["playerData"]);
    clan().clan_playersRequestedToJoin.push_back(player);
    screens().tellIfOpened(SCR_CLAN_MENU, "playerRequestsToJoin");
}

void forgetRequests(uint32_t playerID) {
    std::erase_if(clan().clan_playersRequestedToJoin, [=](const auto& player) { return player->playerID == playerID; });
    screens().tellIfOpened(SCR_CLAN_MENU, "playerCancelledRequestToJoin", playerID);
}

/// That player has found another clan meanwhile, or that clan another player.
void isNoLongerValid(const Value&, const Value& question) {
    box().displayQuestionOrNotification("joinClanRequestNotValid");
    forgetRequests(question["playerID"].toUint());
    data().chatData->clan_removeInvitation(question["clanID"].toUint());
}

// What becomes of an invitation.

/// Whoever has sent it may do something else by now, such as after a lost link.
bool isInviterWaiting() { return box().isShowing("invitingPlayerToClan"); }

/// Else it is told after his battle, and after what he is asked.
void tellInviter(std::string_view notice, bool isWaiting) {
    isWaiting ? box().displayQuestionOrNotification(notice) : box().displayUrgentMessage(notice);
}

// Looking for a clan.

void requestSent(const Value& message) {
    clan().clan_tryingToJoinClanID = message["clanID"].toUint();
    box().displayQuestionOrNotification("requestSentToClan", clan().clan_tryingToJoinClanID);
}

void requestDeclined(const Value&) {
    clan().clan_tryingToJoinClanID = 0;
    box().endWaiting(); // it may not even have been asked
    screens().tell(SCR_SEACH_FOR_CLAN, "requestToJoinDeclined");
}

/// The clan can't take the player any more, and isn't offered again. Its leader hears of it, too, when he has invited that player.
MessageHandlers::AnswerHandler noLongerTakes(std::string_view notice) {
    return [notice](const Value&, const Value& question) {
        screens().tellIfOpened(SCR_SEACH_FOR_CLAN, "removeClan", question["clanID"].toUint());
        screens().tellIfOpened(SCR_INSPECT_PLAYER, "clanNotAvailable", question["clanID"].toUint());
        tellInviter(notice, !question.isNothing() || isInviterWaiting());
    };
}

/// Full clans aren't listed. Without the notice, whoever looks for one of them would see an empty page.
void clansFound(const Value& message) {
    const Value& clans = message["clansData"];
    if (clans.size() == 0) return box().displayQuestionOrNotification("clanSearchNoResults");
    const auto isFull = [](const Value& clan) { return clan["members"].toUint() >= data().clanSettings->clanMaxMembers; };
    if (std::ranges::all_of(clans.items(), isFull)) return box().displayQuestionOrNotification("clanIsFull");
    screens().tell(SCR_SEACH_FOR_CLAN, "searchForClansSuccess", clans);
}

void clansAroundFound(const Value& message) {
    data().ladderRanks->clansAroundMyLadderProgress = KrClanRankingListData::readAll(message["clansData"]);
    screens().tell(SCR_SEACH_FOR_CLAN, "clansAroundMyLadderProgressLoaded");
}

// Invitations.

void gotInvitation(const Value& message) {
    if (!message["status"].toBool()) return;
    KrChatData& chat = *data().chatData;
    const uint32_t clanID = message["clanID"].toUint(), leaderID = message["leaderID"].toUint();
    const std::string leader = message["leaderName"].toText();
    if (message.has("leaderLadderProgress")) // for the menu on that player
        chat.addPlayerToChatPlayersData(leaderID, TextChanges::getCensoredString(leader), message["leaderLevel"].toUint(), clanID,
                                        message["leaderLadderProgress"].toUint(), message["leaderGeo"].toText());
    chat.clan_addInvitation(clanID, message["clanName"].toText(), leaderID, leader);
}

void invitationAccepted(const Value& message) {
    if (isInviterWaiting()) closeBox(message);
}

void invitationDeclined(const Value&) { tellInviter("playerHasDeclinedInvitation", isInviterWaiting()); }

void invitationCancelled(const Value& message) {
    KrChatData& chat = *data().chatData;
    const auto ended = chat.clanInvitations.extract(message["clanID"].toUint());
    if (ended) chat.showInvitationsOf(ended.mapped().leaderID);
}

/// Without a player it is about this one, who has founded a clan while another one let him in: he is welcomed there.
void invitedIsInClan(const Value& message, const Value& question) {
    if (message["playerID"].toUint() == 0) return;
    data().chatData->updateOnlinePlayerClanID(message["playerID"].toUint(), message["clanID"].toUint());
    const bool hasJustAsked = !question.isNothing();
    tellInviter("playerAlreadyInClan", hasJustAsked || isInviterWaiting());
}

// What the clan has won.

void gotReward(const Value& message) {
    const std::string type = message["rewardType"].toText();
    if (type == "boost") {
        data().myProfile()->shop->addFreePackages({message["rewardValue"].toUint()});
        KrShopManager::gi()->refresh();
    }
    if (type != "gold") return;
    clan().clan_winsRewardGold += message["rewardValue"].toUint();
    box().displayUrgentMessage("clanWinsRewardGold");
}

const MessageArea CLAN_MESSAGES([](MessageHandlers& on) {
    // One's own clan. All its members hear of every change.
    on.answer(
        "KRV_CLAN_UPDATE",
        {"KRV_CLAN_REQUEST_TO_JOIN", "KRV_CLAN_ACCEPT_INVITATION", "KRV_CLAN_ACCEPT_NEW_MEMBER", "KRV_CLAN_KICK", "KRV_CLAN_UPDATE_FLAG"},
        clanChanged);
    on.answer("KRV_CLAN_GET_CLAN_DATA", gotClanData);
    on.answer("KRV_CLAN_CREATE", clanCreated);
    on.answer("KRV_CLAN_NAME_UNAVAILABLE", {"KRV_CLAN_CREATE"},
              [](const Value&) { screens().tell(SCR_CLAN_CREATE, "clanNameUnavailable"); });
    on.answer("KRV_CLAN_NOT_ENOUGH_GOLD", {"KRV_CLAN_CREATE"}, shows("clanNotEnoughGold"));
    on.answer("KRV_CLAN_LEAVE", leftClan);
    on("KRV_CLAN_YOU_WERE_KICKED", wereKicked);

    // Refusals.
    on.answer("KRV_CLAN_CLAN_DOES_NOT_EXIST", {"KRV_CLAN_GET_CLAN_DATA", "KRV_CLAN_REQUEST_TO_JOIN", "KRV_CLAN_ACCEPT_INVITATION"},
              noLongerTakes("clanDoesNotExist"));
    on.answer("KRV_CLAN_FULL",
              {"KRV_CLAN_REQUEST_TO_JOIN", "KRV_CLAN_ACCEPT_INVITATION", "KRV_CLAN_ACCEPT_NEW_MEMBER", "KRV_CLAN_SEND_INVITATION"},
              noLongerTakes("clanIsFull"));
    on.answer(
        "KRV_CLAN_NOT_LEADER",
        {"KRV_CLAN_ACCEPT_NEW_MEMBER", "KRV_CLAN_DECLINE_REQUEST", "KRV_CLAN_KICK", "KRV_CLAN_SEND_INVITATION", "KRV_CLAN_UPDATE_FLAG"},
        shows("notClanLeader"));
    on.answer("KRV_CLAN_NOT_IN_CLAN",
              {"KRV_CLAN_ACCEPT_NEW_MEMBER", "KRV_CLAN_DECLINE_REQUEST", "KRV_CLAN_KICK", "KRV_CLAN_SEND_INVITATION",
               "KRV_CLAN_UPDATE_FLAG", "KRV_CLAN_LEAVE"},
              shows("notInClan"));

    // Who wants to join.
    on("KRV_CLAN_PLAYER_REQUESTS_TO_JOIN", playerRequestsToJoin);
    on("KRV_CLAN_PLAYER_CANCELLED_REQUEST_TO_JOIN", [](const Value& message) { forgetRequests(message["playerID"].toUint()); });
    for (const char* name : {"KRV_CLAN_REQUESTING_PLAYER_ALREADY_IN_CLAN", "KRV_CLAN_REQUEST_NO_LONGER_VALID"})
        on.answer(name, {"KRV_CLAN_ACCEPT_NEW_MEMBER", "KRV_CLAN_ACCEPT_INVITATION"}, isNoLongerValid);
    on.answer("KRV_CLAN_DECLINE_REQUEST", closeBox);

    // Looking for a clan.
    on.answer("KRV_CLAN_REQUEST_TO_JOIN", requestSent);
    on.answer("KRV_CLAN_REQUEST_TO_JOIN_DECLINED", {"KRV_CLAN_REQUEST_TO_JOIN"}, requestDeclined);
    on.answer("KRV_CLAN_SEARCH_CLAN", clansFound);
    on.answer("KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS", clansAroundFound);

    // Invitations.
    on.answer("KRV_CLAN_SEND_INVITATION", shows("invitingPlayerToClan"));
    on.answer("KRV_CLAN_CANCEL_INVITATION", closeBox);
    on("KRV_CLAN_INVITATION_ACCEPTED", invitationAccepted);
    on("KRV_CLAN_INVITED_PLAYER_DECLINED", invitationDeclined);
    on.answer("KRV_CLAN_INVITED_PLAYER_ALREADY_IN_CLAN", {"KRV_CLAN_SEND_INVITATION", "KRV_CLAN_CREATE"}, invitedIsInClan);
    on.answer("KRV_CLAN_PLAYER_DOESNT_EXIST", {"KRV_CLAN_SEND_INVITATION", "KRV_CLAN_KICK"}, shows("playerDoesNotExist"));
    on.answer("KRV_CLAN_PLAYER_IS_NOT_IN_CHAT", {"KRV_CLAN_SEND_INVITATION"}, shows("playerHasLeftChat"));
    on("KRV_CLAN_GOT_INVITATION", gotInvitation);
    on("KRV_CLAN_INVITATION_CANCELLED", invitationCancelled);

    on("KRV_CLAN_WIN_REWARD", gotReward);
});
}
