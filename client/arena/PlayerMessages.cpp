/*
 * Takes in what the server sends about players: rankings, user counts, replays, search results,
 * the weekly reset and skill upgrades. PLAYER_MESSAGES hands over addPlayerMessages, which ties
 * message names to the handlers above it. The handlers that keep data write it to the models
 * reached through data() before they tell screens or publish, because those they tell may read the
 * models at once. Handlers that take a second value also get the request that was answered, and
 * use it to tell apart answers that look alike.
 */
#include "client/account/LoginData.h"
#include "client/arena/InspectionNotes.h"
#include "client/arena/KrPlayerRankingListData.h"
#include "client/arena/LadderRanks.h"
#include "client/battle/replays/Replays.h"
#include "client/clans/KrClanRankingListData.h"
#include "client/common/ServerFields.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/OvLogger.h"

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrScreensManager& screens() { return *KrScreensManager::gi(); }

// The handler keeps only the view, not the characters, so the text given here must outlive the
// handler. A string literal does.
MessageHandlers::Handler shows(std::string_view type) {
    return [type](const Value&) { screens().screenConfirmation()->displayQuestionOrNotification(type); };
}
// Wraps a handler so that it runs only when the answer's status is true. Otherwise the answer is
// dropped here, and neither data nor screens change.
MessageHandlers::Handler onSuccess(std::function<void(const Value&)> handle) {
    return [handle = std::move(handle)](const Value& message) {
        if (message["status"].toBool()) handle(message);
    };
}

// Ranking lists.

using Player = KrPlayerRankingListData;
// Pairs the server's field names with members. Some differ: "rank" fills overallRank and
// "rankedValue" fills arenaPoints, so renaming a member must leave the text beside it alone.
constexpr ServerField<Player> PLAYER_FIELDS[]{{"playerID", &Player::playerID},
                                              {"online", &Player::isOnline},
                                              {"name", &Player::playerName},
                                              {"ladderProgress", &Player::ladderProgress},
                                              {"level", &Player::level},
                                              {"clanID", &Player::clanID},
                                              {"winLossStreak", &Player::winLossStreak},
                                              {"rank", &Player::overallRank},
                                              {"onlineBattles", &Player::onlineBattles},
                                              {"onlineWins", &Player::onlineWins},
                                              {"rankedValue", &Player::arenaPoints},
                                              {"geo", &Player::geo},
                                              {"lastDevice", &Player::lastDevice}};

// Builds a new list keyed by player ID. With an earlier list given, each player also gets the rank
// held there: 7 before and 5 now gives overallRankLast 7 and overallRank 5. A player who wasn't in
// it gets the present rank for both, and so seems not to have moved. Without an earlier list
// overallRankLast isn't set here.
LadderRanks::Players readPlayers(const Value& rows, const LadderRanks::Players* before = nullptr) {
    LadderRanks::Players players;
    for (const Value& row : rows.items()) {
        const auto player = make<Player>();
        copyFields(row, *player, PLAYER_FIELDS);
        // Censored on the way in, so that whatever reads these lists gets the censored name
        // without having to think of it.
        player->playerName = TextChanges::getCensoredString(player->playerName);
        if (before) {
            const auto last = (*before)[player->playerID];
            player->overallRankLast = last ? last->overallRank : player->overallRank;
        }
        players.set(player->playerID, player);
    }
    return players;
}

void gotRankingList(const Value& message) {
    LadderRanks& ranks = *data().ladderRanks;
    const Value& players = message["rankings"]["rankedPlayers"];
    // An answer without a reset time keeps the one already known.
    if (!message["nextWeeklyReset"].isNothing()) ranks.nextWeeklyReset = message["nextWeeklyReset"].toText();
    // The old list is read while the new one is built, and is replaced only once readPlayers has
    // returned. So the same list can be both the source of the last ranks and the target.
    ranks.rankingList_allTime = readPlayers(players, &ranks.rankingList_allTime);
    // Filled from the same rows as the all-time list; the two can differ in overallRankLast, which
    // comes from each list's own past.
    ranks.rankingList_weekly = readPlayers(players, &ranks.rankingList_weekly);
    ranks.rankingList_online = readPlayers(message["onlineRankingList"]);
    const Value& clans = message["clanRankings"]["rankedClans"];
    if (!clans.isNothing()) ranks.clansRankingList = KrClanRankingListData::readAll(clans);
    constexpr const char* NAME = "KRV_LOBBY_RANKING_LIST";
    // The clan search is told only if the ranking list wasn't open, while the screen below is
    // tried in either case.
    if (!screens().tellIfOpened(SCR_RANKING_LIST, "getRankingListSuccess", NAME))
        screens().tellIfOpened(SCR_SEACH_FOR_CLAN, "getRankingListSuccess", NAME);
    screens().tellIfOpened(SCR_TQTV, "getRankingListSuccess");
}

// Registered without onSuccess, so the presence of the statistics decides whether there is
// anything to take over.
void gotStatistics(const Value& message) {
    const Value& statistics = message["usersStatistics"];
    if (statistics.isNothing()) return;
    data().ladderRanks->updateUsersStatistics(statistics["usersOnline"], statistics["usersInBattleBySearching"].toUint(),
                                              statistics["usersInBattleByInvitation"].toUint(),
                                              statistics["usersInBattleVSComputer"].toUint(), statistics["usersSearching"].toUint());
    screens().tellIfOpened(SCR_PROFILE_INFO, "updateOnlineStatistics");
    // While either of these screens is open, the online list stays as it is, so it doesn't change
    // beneath them on a mere update of counts.
    if (!screens().isScreenOpened(SCR_RANKING_LIST) && !screens().isScreenOpened(SCR_SEACH_FOR_CLAN))
        data().ladderRanks->rankingList_online = readPlayers(message["onlineRankingList"]);
}

// Other players.

/// The list of the player's own battles asks for them, and for those that have a code. Other screens ask for other players'.
void gotReplays(const Value& message, const Value& question) {
    const Value& replays = message["replays"];
    // Both replay requests end up here. Only the one by code has this field in its question, so
    // the question tells them apart and not the answer.
    const bool isByCode = question.has("code");
    if (isByCode) screens().screenConfirmation()->endWaiting();
    const uint32_t playerID = question["playerID"].toUint();
    // Replays go to the list only while its screen is open, and only if they were asked for by
    // code or belong to the user. All others are stored as "inspect".
    const bool isForList = screens().isScreenOpened(SCR_REPLAYS) && (isByCode || playerID == data().loginData->userID);
    for (const Value& replay : replays.items()) data().replays->addOnlineReplayData(replay, isForList ? "online" : "inspect");
    // Noted even if no replays came, so that "has none" can be told from "not asked yet".
    if (playerID > 0 && !isForList) data().inspectionNotes->replayInspectedPlayerIDs.insert(playerID);
    // Must come before the next line, where size() - 1 needs at least one replay.
    if (isByCode && replays.size() == 0) return screens().screenConfirmation()->displayQuestionOrNotification("invalidReplayCode");
    // The last replay of the answer is the one opened: of three, that at index 2.
    if (isForList && isByCode) return screens().tell(SCR_REPLAYS, "loadReplay", replays[replays.size() - 1]["replayID"].toUint());
    if (isForList) return screens().tell(SCR_REPLAYS, "replaysLoadedSuccess"); // without a list there are none
    screens().tellIfOpened(SCR_INSPECT_PLAYER, "gotOnlinePlayerReplays");
    if (!replays.isNothing()) screens().tellIfOpened(SCR_TQTV, "gotOnlinePlayerReplays", "socketM KRV_LOBBY_GET_PLAYER_REPLAYS");
}

void weekEnded(const Value& message) {
    OvLogger::log("WEEKLY_RESET_UPDATE");
    constexpr std::string_view MECHS = "topRankBattlesMechsPerPlayer";
    if (message.has(MECHS)) data().generalSettings.set(MECHS, message[MECHS]);
    if (message.has("nextWeeklyReset")) data().ladderRanks->nextWeeklyReset = message["nextWeeklyReset"].toText();
    // Published last, so that subscribers find the new reset time and settings in place.
    KrPubSub::pub(MESSAGE_WEEKLY_RESET_OCCURED);
}

void addPlayerMessages(MessageHandlers& on) {
    on.answer("KRV_LOBBY_RANKING_LIST", onSuccess(gotRankingList));
    on.answer("KRV_LOBBY_USERS_STATISTICS", gotStatistics);
    on.answer("KRV_LOBBY_GET_PLAYER_REPLAYS", gotReplays);
    on.answer("KRV_LOBBY_GET_REPLAY_BY_CODE", gotReplays);
    on.answer("KRV_LOBBY_SEARCH_FOR_PLAYER", [](const Value& message) {
        screens().tell(SCR_SEARCH_FOR_PLAYER, "playersFound", message["playersData"], message["clansData"], message["playersOnlineIDs"]);
    });
    // The name in braces is the request that this failure answers, since the message has a name of
    // its own.
    on.answer("KRV_LOBBY_SEARCH_FOR_PLAYER_FAILED", {"KRV_LOBBY_SEARCH_FOR_PLAYER"},
              [](const Value&) { screens().tell(SCR_SEARCH_FOR_PLAYER, "searchFailed"); });
    on.answer("KRV_LOBBY_PLAYER_DOES_NOT_EXIST", {"KRV_LOBBY_GET_PLAYER_GENERAL_DATA"}, shows("playerDoesNotExist"));
    // Registered without answer(), as the reset comes from the server unasked and has no question
    // to go with it.
    on("WEEKLY_RESET_UPDATE", weekEnded);
    // The skill's name is taken from the question. The status isn't checked here: failures are
    // published too, with their error, so subscribers have to look at it.
    on.answer("KRV_UPGRADE_SKILL", [](const Value& message, const Value& question) {
        KrPubSub::pub(MESSAGE_UPGRADE_SKILL_NETWORK_REQUEST_COMPLETED,
                      Value::object({{"skillName", question["skillName"]}, {"status", message["status"]}, {"error", message["error"]}}));
    });
}
const MessageArea PLAYER_MESSAGES(addPlayerMessages);
}
