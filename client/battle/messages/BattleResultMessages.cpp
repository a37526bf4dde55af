/*
 * Takes the end of a battle from the server's message to the player's data and to the screen that
 * shows it. For a battle on the server, battleResult lets a result through only while the battle
 * or the screen before it is open, and applyResult then updates the shared data and tells that
 * screen the outcome. For a battle fought here, the message becomes a ComputerBattleResult that
 * battleResults handles. A surrender takes one way or the other, depending on where the battle
 * runs.
 */
#include "client/account/AccountRequests.h"
#include "client/arena/lobby/KrPVPWinningRewardPredictionData.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/replays/Replays.h"
#include "client/battle/results/BattleResults.h"
#include "client/battle/results/KrBattleResultData.h"
#include "client/battle/results/UnheardReport.h"
#include "client/clans/PlayerClan.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/MessageHandlers.h"
#include "client/rewards/Rewards.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenNotes.h"
#include "client/shop/ShopTables.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Json.h"

/// How battles end, and what they bring.

namespace {
KrDataManager& data() { return *KrDataManager::gi(); }
KrPlayerProfile& onlinePlayer() { return *data().playersProfile[KrDataManager::ONLINE_PLAYER_ID]; }
KrScreensManager& screens() { return *KrScreensManager::gi(); }
bool isBattleOpened() { return screens().screenNavigation->isBattleOpened(); }

// Empty means that the message says nothing about premium time, which differs from an end of 0.
// Fractions are cut off: 1234.9 becomes 1234.
std::optional<double> premiumEnd(const Value& message) {
    if (message["dPremium"].isNothing()) return {};
    return std::trunc(message["dPremium"].toReal(0));
}

// The current position and the final one of the battle are set together, so that they agree after
// any result.
void setRankingPosition(uint32_t position) {
    PlayerBattles& battles = *onlinePlayer().battles;
    battles.pvpFinalRankingListPosition = battles.rankingListPosition = position;
}

/// Into the player's list, unless that is still to be read.
void keepReplay(const Value& replay) {
    if (data().screenNotes->replays_loaded && replay.isObject()) data().replays->addOnlineReplayData(replay, "online");
}

// Battles that the server runs.

void applyResult(const Value& message) {
    const auto result = make<KrBattleResultData>(message);
    // Decides both the screen and the operation below. Since battleResult lets nothing else
    // through, a battle that isn't open means that SCR_VS is.
    const bool hasBegun = isBattleOpened();
    keepReplay(result->replay);
    setRankingPosition(result->rankingListPosition);
    onlinePlayer().battles->currentSeasonHighestLadderProgress = result->currentSeasonHighestLadderProgress;
    // The outcome below shares this object with the reward. Filling it in here spares the
    // receivers a test for null when the player has gained no level.
    if (!result->reward->levelUpData) result->reward->levelUpData = KrLevelUpData::create({});
    data().pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);

    PlayerClan& clan = *onlinePlayer().clan;
    // The clan is replaced only if the message brings one, but the boss damage is overwritten with
    // every result, so that the value of an earlier battle doesn't remain.
    if (message["clanData"].isObject()) clan.updateClanData(message["clanData"]);
    clan.clan_bossDamageDealtInLastBattle = message["clanBossDamageDealt"].toUint();

    // What goldToTake() reports is subtracted from the total: with 1000 in all and 150 to take,
    // the outcome says 850.
    const BattleOutcome outcome{.gold = result->totalPlayerGold - data().rewards->goldToTake(),
                                .levelUpData = result->reward->levelUpData,
                                .XP = result->totalPlayerXP,
                                .nukes = result->totalPlayerNukes,
                                .rank = message["overallRank"].toInt(),
                                .ladderProgress = result->ladderProgress,
                                .reward = result->reward};
    screens().tell(hasBegun ? SCR_BATTLE : SCR_VS, hasBegun ? "battleResultSuccess" : "notifyBattleFinishedBeforeStart", outcome);
    double& premium = data().shopTables->premiumAccountTime;
    // The end of premium time can only move later here. A stored 500 stays against a 300 in the
    // message, and a message without a time counts as 0 and changes nothing.
    premium = std::max(premium, premiumEnd(message).value_or(0));
    if (const uint32_t notice = message["notificationID"].toUint()) // for who doesn't hear the result
        KrRemoteManager::gi()->socketM->account->lobby_deleteNotification(notice);
}

// A result without a true status is dropped silently. One that comes while neither screen is open
// is logged with its content, because applyResult would have no screen to tell.
void battleResult(const Value& message) {
    if (!message["status"].toBool()) return;
    if (isBattleOpened() || screens().isScreenOpened(SCR_VS)) return applyResult(message);
    OvLogger::log("Received KRV_BATTLE_RESULT during invalid state! Ignoring " + writeJson(message));
}

// The server has settled the loss, so it is written to the profile directly and no BattleOutcome
// is made; the battle is told last, when the new values are in place.
void surrenderedOnServer(const Value& message) {
    KrPlayerProfile& player = onlinePlayer();
    player.battles->lastBattleResult = BattleState::BATTLE_RESULT_LOSS;
    player.battles->currentSeasonHighestLadderProgress = message["currentSeasonHighestLadderProgress"].toUint();
    // The old progress moves to lastLadderProgress in the same step. From 420 to 400, the last
    // progress is 420 and the current one 400; assigning the new value first would lose the old
    // one.
    player.lastLadderProgress = std::exchange(player.ladderProgress, message["ladderProgress"].toInt());
    setRankingPosition(message["rankingListPosition"].toUint());
    data().pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);
    keepReplay(message["replay"]);
    screens().tell(SCR_BATTLE, "surrenderSuccess");
}

// Battles that were fought here.

ComputerBattleResult readComputerBattleResult(const Value& message) {
    ComputerBattleResult result{.isBattleLegal = message["isBattleLegal"].toBool(),
                                .gold = message["goldReward"].toInt(),
                                .xp = message["XPReward"].toInt(),
                                .nukes = message["nukesReward"].toInt(),
                                .arenaCoins = message["arenaCoinsReward"].toInt(),
                                .levelUpData = KrLevelUpData::create(message["levelUpData"]),
                                .premiumAccountEnd = premiumEnd(message),
                                .playerQuit = message["playerQuit"].toBool(),
                                .clanData = message["clanData"],
                                .clanBossDamage = message["clanBossDamageDealt"].toUint(),
                                .clanWarScore = message["clanWarScore"].toUint()};
    // Progress and position are set only if the message has them, so that a real 0 can be told
    // from no answer.
    if (!message["ladderProgress"].isNothing()) result.ladderProgress = message["ladderProgress"].toUint();
    if (!message["rankingListPosition"].isNothing()) result.rankingListPosition = message["rankingListPosition"].toUint();
    // Used only to parse the list of items; the result keeps the items and not the reward.
    KrRewardData reward;
    reward.parseItems(message["itemsReward"]);
    result.items = reward.items;
    return result;
}

// One message name serves both kinds of battle. For a battle fought here, the result counts as
// quit and brings no items whatever the message says, while gold and experience stay as read.
void surrendered(const Value& message) {
    if (BattleTypeResolver::isBattleOnServer()) return surrenderedOnServer(message);
    ComputerBattleResult result = readComputerBattleResult(message);
    result.playerQuit = true;
    result.items.clear();
    data().battleResults->handleResultForFinishBattleVSComputer(result);
}

/// A report that the server refuses brings nothing, but it ends the battle like the others. What it hears after the next login is seen in
/// the mission, or on the clan's page.
void finishedVSComputer(const Value& message) {
    // This comes before the checks, so that the report counts as heard even if nothing of it is
    // shown.
    UnheardReport::heard();
    // With no battle open, only the clan's data is taken. A report of a quit battle goes on to the
    // full handling even then.
    if (!isBattleOpened() && !message["playerQuit"].toBool()) {
        if (message["clanData"].isObject()) onlinePlayer().clan->updateClanData(message["clanData"]);
        return;
    }
    // The prediction is left as it was unless the message brings a new one.
    if (message["pvpWinningRewardPrediction"].isObject())
        data().pvpWinningRewardPredictionData->updateData(message["pvpWinningRewardPrediction"]);
    data().battleResults->handleResultForFinishBattleVSComputer(readComputerBattleResult(message));
}

const MessageArea BATTLE_RESULT_MESSAGES([](MessageHandlers& on) {
    on.inBattleOrder("KRV_BATTLE_RESULT", battleResult, [] { return isBattleOpened() || screens().screenNavigation->isBattleComing(); });
    // The condition goes with the numbered order: a surrender is also reported for battles that
    // the server doesn't run, and there surrendered takes its other branch.
    on.inBattleOrder("KRV_BATTLE_SURRENDER", surrendered, BattleTypeResolver::isBattleOnServer);
    on.inBattleOrder("KRV_BATTLE_OPPONENT_QUIT_BATTLE", [](const Value&) { screens().tell(SCR_BATTLE, "opponentQuitBattle"); });
    on.answer("KRV_LOBBY_FINISH_BATTLE_VS_COMPUTER", finishedVSComputer);
});
}
