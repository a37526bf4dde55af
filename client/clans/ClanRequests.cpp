/*
 * Turns each clan action into a named request with its fields and hands it to sendObjectToSocket;
 * nothing is returned, so callers don't learn the outcome here. Beside that, tellIfLost and
 * newPlayerData share the list of lost wishes: the first fills it when a link breaks, the second
 * checks and empties it once new player data has come.
 */
#include "client/clans/ClanRequests.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreensManager.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/time/Timer.h"

void ClanRequests::clan_getClansAroundMyLadderProgress() { sendObjectToSocket("KRV_CLAN_GET_CLANS_AROUND_MY_LADDER_PROGRESS"); }
void ClanRequests::clan_getClanData(uint32_t clanID) { sendObjectToSocket("KRV_CLAN_GET_CLAN_DATA", {{"clanID", clanID}}); }
void ClanRequests::clan_create(std::string_view name) { sendObjectToSocket("KRV_CLAN_CREATE", {{"name", name}}); }
void ClanRequests::clan_leave() { sendObjectToSocket("KRV_CLAN_LEAVE"); }
void ClanRequests::clan_kick(uint32_t playerID) { sendObjectToSocket("KRV_CLAN_KICK", {{"playerID", playerID}}); }
void ClanRequests::clan_requestToJoin(uint32_t clanID) { sendObjectToSocket("KRV_CLAN_REQUEST_TO_JOIN", {{"clanID", clanID}}); }

void ClanRequests::clan_acceptNewMember(uint32_t playerID) { sendObjectToSocket("KRV_CLAN_ACCEPT_NEW_MEMBER", {{"playerID", playerID}}); }

void ClanRequests::clan_declineRequest(uint32_t playerID) { sendObjectToSocket("KRV_CLAN_DECLINE_REQUEST", {{"playerID", playerID}}); }

void ClanRequests::clan_searchClans(std::string_view searchString) {
    sendObjectToSocket("KRV_CLAN_SEARCH_CLAN", {{"searchString", searchString}});
}

void ClanRequests::clan_sendInvitation(uint32_t playerID) { sendObjectToSocket("KRV_CLAN_SEND_INVITATION", {{"playerID", playerID}}); }
void ClanRequests::clan_acceptInvitation(uint32_t clanID) { sendObjectToSocket("KRV_CLAN_ACCEPT_INVITATION", {{"clanID", clanID}}); }
void ClanRequests::clan_declineInvitation(uint32_t clanID) { sendObjectToSocket("KRV_CLAN_DECLINE_INVITATION", {{"clanID", clanID}}); }
void ClanRequests::clan_cancelInvitation() { sendObjectToSocket("KRV_CLAN_CANCEL_INVITATION"); }

// The request is named after the flag but carries all three settings, so whoever changes one must
// pass the present values of the other two.
void ClanRequests::clan_updateSettings(std::string_view flag, int32_t minRank, int32_t joiningStatus) {
    sendObjectToSocket("KRV_CLAN_UPDATE_FLAG", {{"flag", flag}, {"minRank", minRank}, {"joiningStatus", joiningStatus}});
}

void ClanRequests::clan_collectClanBossCoins() { sendObjectToSocket("KRV_CLAN_COLLECT_CLAN_BOSS_COINS"); }

void ClanRequests::clanWar_join() {
    KrMechBuildsManager& mechBuilds = *dataM->mechBuildsM;
    mechBuilds.updateCurrentBuild(); // the mechs may have changed since it was last looked at
    // Only the selected build is sent, and of it only the mech structures.
    const Value selected = mechBuilds.exportData()["builds"][mechBuilds.selectedBuildID];
    sendObjectToSocket("KRV_CLAN_WAR_JOIN", {{"teams", selected["mechStructures"]}});
}

void ClanRequests::clanWar_collectReward() { sendObjectToSocket("KRV_CLAN_WAR_COLLECT_REWARD"); }

// When the request is over, the wish is remembered only if the socket is down by then; with the
// link still up it is dropped. isKept runs much later, after new data has arrived, so it must look
// up the state afresh when called.
void ClanRequests::tellIfLost(std::string_view request, std::function<bool()> isKept) {
    remoteM->openRequests->whenOver(request, this, [this, isKept = std::move(isKept)] {
        if (!remoteM->socketM->isConnected()) _lostWishes.push_back(isKept);
    });
}

/// Once everybody has taken over the new data.
void ClanRequests::newPlayerData() {
    // The list is emptied before the checks are scheduled, so each wish is checked once. A delay
    // of 0 still puts the check after the current call, when the other holders have their data
    // too. Each wish that wasn't kept brings its own message.
    for (const auto& isKept : std::exchange(_lostWishes, {}))
        after(0, this, [this, isKept] {
            if (!isKept()) screensM->screenConfirmation()->displayUrgentMessage("changeNotKept");
        });
}
