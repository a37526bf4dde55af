/*
 * Takes a battle from its last blow to the next screen. `battleIsOver` lets a winner show off;
 * then a battle against the computer is reported to the server, while one between players waits
 * for the server's outcome. Either way `battleResultSuccess` gets the outcome, and holds it back
 * if the battle hasn't ended on the screen yet. After that the player is credited, levels and wins
 * are counted, and the next screen opens, in an order that the later steps rely on. `battleResult`
 * has to be set by others before the end begins; here it is only read and cleared.
 */
#include "client/battle/flow/BattleEnd.h"

#include "client/arena/LadderRanks.h"
#include "client/battle/BattleRequests.h"
#include "client/battle/BattleSettings.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/PlayerBattles.h"
#include "client/battle/flow/BattleLeaving.h"
#include "client/battle/flow/BattleMission.h"
#include "client/battle/flow/BattleTurns.h"
#include "client/battle/results/UnheardReport.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/KrWorldMapLocationData.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/mech/view/KrMechView.h"
#include "client/mech/view/MechTeases.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/MissionNotes.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/services/Analytics.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/services/KrKinManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/base/Chance.h"

namespace {
using Campaign = KrSinglePlayerManager;
constexpr uint32_t WINNING_TEASES[]{2, 7, 8, 9};

KrDataManager& data() { return *KrDataManager::gi(); }
const BattleState& state() { return *data().battleState; }
KrPlayerProfile& user() { return *data().myProfile(); }
bool isAgainstPlayer() { return data().gameType == KrDataManager::GAME_TYPE_PVP; }
// To the player this is a PVP battle, but its result is reported from here, as in single player.
bool isAgainstBot() { return isAgainstPlayer() && data().playingVSComputer(); }
bool countsForLadder() { return isAgainstPlayer() && !state().battle_inBattleInvitation; }
// Rounds up to a multiple of the unit: 130 in units of 50 are 2.6, so 3 units, 150.
int32_t roundUp(double value, int32_t unit) { return int32_t(std::ceil(value / unit)) * unit; }

/// The screen that shows what a battle outside of missions has brought.
std::string_view resultScreen(int32_t arenaCoins) {
    if (!isAgainstPlayer()) return "KrScreenBattleResult";
    return arenaCoins > 0 ? "KrScreenBattleResultPremiumWithArenaCoins" : "KrScreenBattleResultPremium";
}
}

// Belongs between two battles: a trigger or an outcome left over would let the next result through
// too early, and a `battleResult` still set keeps `keepReport` from storing anything.
void BattleEnd::reset() {
    battleResult.clear();
    _battleResult.reset();
    _triggerOnSpot = false;
}

// An opponent who has quit is not a win here; `performFinishBattleOperations` adds that case in a
// variable of its own.
bool BattleEnd::isWon() const { return battleResult == BattleState::BATTLE_RESULT_WIN; }
bool BattleEnd::isFightingClanBoss() { return state().battleType == Campaign::BATTLE_TYPE_CLAN_BOSS; }

// The last mech has fallen, or somebody has left.

void BattleEnd::battleIsOver() {
    if (BattleTypeResolver::isReplay())
        return screensM->screenConfirmation()->displayQuestionOrNotification("replayEnded_battleOver", isWon() ? 1 : 2);
    auto ended = onEnd([this] { winningTeaseEnded(); });
    isWon() ? activateWinningTease(std::move(ended)) : ended();
}

/// One winner in three shows off.
void BattleEnd::activateWinningTease(Answer<> ended) {
    const auto& view = fight.getMechBattleData(dataM->player1PlayerID)->mechView;
    const bool isQuiet = state().isEnemyVehicle() || battle.mission->hasMoreWaves();
    // Each path has to give the answer, since the result is handled only after it. A mech that has
    // no view or is shut down can't show off, and one that has beaten a vehicle or awaits more
    // waves doesn't.
    if (isQuiet || !view || view->shutDownActive || chance(3) != 0) return ended();
    view->teases->activateTease(WINNING_TEASES[chance(int(std::size(WINNING_TEASES)))], std::move(ended));
}

void BattleEnd::winningTeaseEnded() {
    if (BattleTypeResolver::isSinglePlayer() || BattleTypeResolver::isClanWar() || isAgainstBot()) return finishBattleVSComputer();
    // The end on the screen and the server's outcome may come in either order. If the outcome was
    // first, `battleResultSuccess` has stored it and gets it again here; if not, the trigger lets
    // it through when it arrives.
    _triggerOnSpot = true;
    // Taken out of the member before the call, which gets it by reference and resets the member.
    if (auto outcome = std::exchange(_battleResult, {})) battleResultSuccess(*outcome);
}

void BattleEnd::finishBattleVSComputer() {
    if (isWon()) user().campaign->wonLastBattleVSComputer = true;
    sendResult();
}

/// The link may be lost, and the battle may have gone on behind the notice that says so.
void BattleEnd::sendResult() {
    const Value report = remoteM->battle->lobby_finishBattleVSComputer(reportForServer(battleResult));
    // Kept although it has just been sent, since nothing at this point tells whether it has
    // arrived.
    if (mustBeHeard(battleResult)) UnheardReport::keep(report);
}

void BattleEnd::decided() {
    keepReport(fight.getPlayerLostID() == dataM->player1PlayerID ? BattleState::BATTLE_RESULT_LOSS : BattleState::BATTLE_RESULT_WIN);
}

void BattleEnd::interrupted() {
    // With a loser known the battle has its result, and a report of quitting must not take its
    // place.
    if (fight.getPlayerLostID() == 0) keepReport(BattleState::BATTLE_RESULT_PLAYER_QUIT);
}

/// For the next login, until the end of the battle brings its own.
void BattleEnd::keepReport(std::string_view result) const {
    constexpr bool SENT_NOW = true;
    // Once `battleResult` is set, `sendResult` keeps the report itself.
    if (!battleResult.empty() || !mustBeHeard(result)) return;
    UnheardReport::keep(remoteM->battle->lobby_finishBattleVSComputer(reportForServer(result), !SENT_NOW));
}

bool BattleEnd::mustBeHeard(std::string_view result) {
    if (data().gameType != GameTypes::GAME_TYPE_PVE) return false;
    // A mission counts only when won, the clan boss with any result, and other battles not at all.
    // So quitting a mission keeps no report, while quitting the clan boss does.
    return state().battleType == Campaign::BATTLE_TYPE_MISSION ? result == BattleState::BATTLE_RESULT_WIN : isFightingClanBoss();
}

// Takes the result as a parameter, since `keepReport` needs reports while `battleResult` is still
// empty. A report of quitting leaves out the battle's statistics.
ComputerBattleReport BattleEnd::reportForServer(std::string_view result) const {
    const ComputerBattles& battles = *dataM->computerBattles;
    const bool isWon = result == BattleState::BATTLE_RESULT_WIN, hasQuit = result == BattleState::BATTLE_RESULT_PLAYER_QUIT;
    const MissionNotes& notes = *dataM->missionNotes;
    ComputerBattleReport report{.playerWon = isWon,
                                .playerQuit = hasQuit,
                                .battleType = state().battleType,
                                .battleSubType = state().battleSubType,
                                .difficulty = battles.campaignBattleDifficulty,
                                .computerBattleID = battles.computerBattleID,
                                .battleReport = fight.report.value(),
                                .enemyLevel = uint32_t(std::max(0, dataM->playersProfile[dataM->player2PlayerID]->level))};
    // Row and column count from 1, and 0 means none. The cells are numbered row by row: with 5
    // columns, row 2 and column 3 give 1 * 5 + 3 = 8.
    if (notes.mission_battleRow > 0 && notes.mission_battleColumn > 0)
        report.position = int32_t((notes.mission_battleRow - 1) * user().campaign->mission_columns + notes.mission_battleColumn);
    if (hasQuit) return report;
    report.droneOnlyWin = isWon && fight.statistics.droneOnlyWin;
    report.meleeOnlyWin = isWon && fight.statistics.meleeOnlyWin;
    report.opponentResistances = fight.statistics.opponentResistances;
    report.maxSingleShotDamage = fight.statistics.maxSingleShotDamage;
    report.singleOverheats = fight.statistics.singleOverheats;
    report.doubleOverheats = fight.statistics.doubleOverheats;
    return report;
}

/// Without a server: the rewards of the tutorial, and of battles that the server has seen itself.
void BattleEnd::finishBattleVSComputerLocally() {
    const BattleSettings& settings = *dataM->battleSettings;
    const std::string_view enemy = state().battleSubType;
    const PlayerCampaign& campaign = *user().campaign;
    const bool isLost = battleResult == BattleState::BATTLE_RESULT_LOSS, isMission = state().battleType == Campaign::BATTLE_TYPE_MISSION;
    double factor = !isMission ? 1 : enemy == Campaign::ENEMY_TYPE_JEEP ? 0.25 : enemy == Campaign::ENEMY_TYPE_TANK ? 0.5 : 1;
    if (campaign.missionID > 0) {
        const double missions = double(Campaign::gi()->getMissionsDB(uint32_t(std::max(0, campaign.currentStoryID))).size());
        // Rises evenly from 1 at a story's first mission to 10 at its last: in a story of 10, slot
        // 4 gives 1 + 9 * (4 / 9) = 5. A story of one mission is left out, as the division would
        // be by zero, and a negative slot counts as the first.
        if (missions > 1) factor *= 1 + 9 * (std::max(0, campaign.currentMissionSlot()) / (missions - 1));
    }
    constexpr int32_t GOLD_STEP = 50, XP_STEP = 5;
    // Rounding comes after the factor, so that the player sees round sums: 130 gold become 150,
    // and 12 XP become 15.
    int32_t gold = roundUp((isLost ? settings.rewardSPLoseGold : settings.rewardSPWinGold) * factor, GOLD_STEP);
    int32_t XP = roundUp((isLost ? settings.rewardSPLoseXP : settings.rewardSPWinXP) * factor, XP_STEP);

    const int32_t slot = campaign.currentMissionSlot();
    // The first battles pay a fixed sum whatever the result, in place of what was worked out
    // above. In the second mission this goes for the mech; the jeep there gets the smaller sum
    // below.
    const bool isFirst = isMission ? slot == 0 || (slot == 1 && enemy == Campaign::ENEMY_TYPE_MECH)
                                   : user().battles->battlesVSComputer == 1 || user().battles->battlesVSComputer == 2;
    if (isFirst) std::tie(gold, XP) = std::pair(500, 50);
    if (isMission && slot == 1 && enemy == Campaign::ENEMY_TYPE_JEEP) std::tie(gold, XP) = std::pair(125, 15);
    finishBattleVSComputerSuccess(gold, XP, 0, 0, {}, user().ladderProgress, tutorialM->calcLevelUp(XP));
}

void BattleEnd::finishBattleVSComputerSuccess(int32_t gold, int32_t XP, int32_t nukes, int32_t arenaCoins,
                                              const std::vector<Ref<KrPlayerItemData>>& items, int32_t ladderProgress,
                                              const Ref<KrLevelUpData>& levelUpData) {
    // Quitting brings no prizes, no streak and no result screen. Only the hidden base goes on from
    // here, as a surrender.
    if (battleResult == BattleState::BATTLE_RESULT_PLAYER_QUIT) {
        if (battle.mission->isHiddenBaseMission()) battle.leaving->surrenderSuccess();
        return;
    }
    Ref<KrRewardData> reward;
    const std::string_view type = state().battleType;
    // The result screen gets its prizes now, before `openNextScreen` opens and refreshes it. A
    // mission passes both branches and gets no such screen.
    if (type == Campaign::BATTLE_TYPE_REGULAR) {
        if (isAgainstPlayer() && (arenaCoins > 0 || !items.empty())) {
            reward = make<KrRewardData>();
            reward->arenaCoins = arenaCoins;
            reward->items = items;
        }
        screensM->addScreen(SCR_BATTLE_RESULT, false, resultScreen(arenaCoins));
        screensM->tell(SCR_BATTLE_RESULT, "setPrizes", gold, XP, arenaCoins, nukes, reward);
    } else if (type == Campaign::BATTLE_TYPE_CLAN_BOSS || type == Campaign::BATTLE_TYPE_CLAN_WAR) {
        screensM->addScreen(SCR_BATTLE_RESULT, false,
                            isFightingClanBoss() ? "KrScreenBattleResultClanBoss" : "KrScreenBattleResultClanWar");
    }

    if (dataM->playingVSComputer()) {
        PlayerBattles& battles = *user().battles;
        // A win or a loss ends the streak of the other kind; any other result touches neither.
        if (isWon()) {
            ++battles.winningStreakVSComputer;
            battles.losingStreakVSComputer = 0;
        } else if (battleResult == BattleState::BATTLE_RESULT_LOSS) {
            ++battles.losingStreakVSComputer;
            battles.winningStreakVSComputer = 0;
        }
        dataM->localStores->savePerUserLocalStoreData();
    }
    const int32_t levelGold = levelUpData ? int32_t(levelUpData->getGoldAmount()) : 0;
    // `credit` expects what the player owns afterwards, so the gains are added to what is there
    // now. With 1000 gold, 150 won and 200 for a new level, this is 1350.
    battleResultSuccess({.gold = user().gold + gold + levelGold,
                         .levelUpData = levelUpData,
                         .XP = user().XP() + XP,
                         .nukes = int32_t(user().nukes) + nukes,
                         .rank = int32_t(user().battles->overallRank),
                         .ladderProgress = ladderProgress,
                         .reward = reward});
}

// The result is here. It waits until the battle has ended on the screen, too.

void BattleEnd::battleResultSuccess(const BattleOutcome& outcome) {
    battle.turns->hideInterface();
    screensM->removeScreen(SCR_BATTLE_OPTIONS);
    if (isAgainstPlayer()) screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
    // Against the computer there is nothing to wait for, since the result is only sent after the
    // tease. Otherwise an outcome that comes too early is stored, and `winningTeaseEnded` brings
    // it back.
    const bool mayBeShown = _triggerOnSpot || _battleResult || dataM->playingVSComputer();
    if (!mayBeShown) return void(_battleResult = outcome);
    _triggerOnSpot = false;
    _battleResult.reset();
    performFinishBattleOperations(battleResult, outcome);
    disableScreenAfterBattleHasEnded();
}

void BattleEnd::disableScreenAfterBattleHasEnded() {
    screensM->tell(SCR_BATTLE_INTERFACE_TOP, "disableTimer");
    battle.turns->hideInterface();
    // The next screen has been opened by now, and the interface may have gone, so the screen and
    // each button are tested.
    const auto top = screensM->getScreen(SCR_BATTLE_INTERFACE_TOP);
    for (const std::string_view name : {"btnZoomIn", "btnZoomOut", "btnQuit", "btnOptions"})
        if (auto* button = top ? top->getMember(name) : nullptr) button->setVisible(false);
}

void BattleEnd::performFinishBattleOperations(std::string_view result, const BattleOutcome& outcome) {
    KrPlayerProfile& player = user();
    const bool isWon = result == BattleState::BATTLE_RESULT_WIN || result == BattleState::BATTLE_RESULT_OPPONENT_QUIT;
    if (BattleTypeResolver::isLadderBattle()) data().kinM->onBattleEnded(isWon);
    // The order matters: `updateLevel` goes by the XP that `credit` writes, and `openNextScreen`
    // reads the gains from it and the `lastBattleResult` set below.
    if (isAgainstPlayer() || state().battleType == Campaign::BATTLE_TYPE_REGULAR) credit(outcome, isWon);
    player.battles->overallRank = uint32_t(std::max(0, outcome.rank));
    player.lastLadderProgress = std::exchange(player.ladderProgress, outcome.ladderProgress);
    data().screenNotes->resetRankingListTimer = true;
    if (!state().battle_inBattleInvitation) updateLevel();
    player.battles->lastBattleResult = result;
    count(result, isWon);
    openNextScreen(outcome);
    sendEndBattleAnalyticsEvent(result);
    const auto tutorial = KrTutorialManager::gi();
    const bool isLoneBattle = data().gameType == KrDataManager::GAME_TYPE_TUTORIAL_PVE && player.campaign->missionID == 0;
    if (isLoneBattle && tutorial->getTutorialDestination() == KrTutorialManager::TUTORIAL_DESTINATION_LONE_BATTLE)
        tutorial->setTutorialLevel(player.tutorialLevel + 1, "screenBattle battleResultSuccessSub");
}

/// The outcome holds what the player has afterwards. A level's gold and tokens are paid when the level is shown.
void BattleEnd::credit(const BattleOutcome& outcome, bool isWon) {
    KrPlayerProfile& player = user();
    PlayerBattles& battles = *player.battles;
    const int32_t levelGold = outcome.levelUpData ? int32_t(outcome.levelUpData->getGoldAmount()) : 0;
    // The gain has to be taken before the gold is overwritten. From an outcome of 1350, with 1000
    // before and 200 for the level, it is 150, and the player has 1150 until the level is shown.
    battles.lastGoldGained = outcome.gold - player.gold - levelGold;
    player.gold = outcome.gold - levelGold;
    battles.totalGoldGained += uint32_t(std::max(0, battles.lastGoldGained));
    KrLevelUpManager::gi()->keep(outcome.levelUpData);
    battles.lastXPGained = outcome.XP - player.XP();
    player.setXP(outcome.XP);
    battles.lastNukesGained = outcome.nukes - int32_t(player.nukes);
    player.nukes = uint32_t(std::max(0, outcome.nukes));
    // Unlike gold, XP and nukes, arena coins come as a gain and not as a total, so they are added.
    battles.lastArenaCoinsGained = outcome.reward ? outcome.reward->arenaCoins : 0;
    player.arenaCoins += uint32_t(std::max(0, battles.lastArenaCoinsGained));

    using Offers = KrGameOfWhalesManager;
    for (const auto& [resource, amount] :
         {std::pair(Offers::RESOURCE_GOLD, battles.lastGoldGained), std::pair(Offers::RESOURCE_XP, battles.lastXPGained),
          std::pair(Offers::RESOURCE_ARENA_COINS, battles.lastArenaCoinsGained)})
        if (amount > 0)
            data().gameOfWhalesM->resourceAcquired(resource, uint32_t(amount),
                                                   isWon ? Offers::SOURCE_LADDER_WIN : Offers::SOURCE_LADDER_LOSS, Offers::PLACE_LADDER);
}

void BattleEnd::updateLevel() {
    KrPlayerProfile& player = user();
    int32_t level = 0;
    const auto& beginnings = data().playerLevels->levelUpDB;
    // The table holds the XP at which each level begins and has to rise, as the search stops at
    // the first one out of reach. With 0, 100 and 250, a player with 120 XP gets level 1.
    for (size_t next = 0; next < beginnings.size() && beginnings[next] <= player.XP(); ++next) level = int32_t(next);
    const bool hasRisen = level > player.level;
    player.lastLevel = std::exchange(player.level, level);
    const auto tutorial = KrTutorialManager::gi();
    if (hasRisen && player.tutorialLevel >= KrTutorialManager::TUTORIAL_LEVEL_MISSION1 && tutorial->isTutorialActive())
        data().screenNotes->topBar_levelUpInProgress = true;
}

void BattleEnd::count(std::string_view result, bool isWon) {
    PlayerBattles& battles = *user().battles;
    if (isWon) {
        // A bot in a PVP battle counts as an online opponent, so only the other computer battles
        // go to `winsVSComputer`.
        if (data().playingVSComputer() && !isAgainstPlayer()) {
            ++battles.winsVSComputer;
        } else {
            ++battles.onlineBattles;
            ++battles.onlineWins;
            if (!state().battle_inBattleInvitation) ++battles.ladderWins; // as the server counts them: boxes of the campaign open by these
            // Above 0 the streak counts wins, below 0 losses, and the first result of the other
            // kind starts afresh: after -3, a win gives max(0, -3) + 1 = 1, and a loss then gives
            // -1.
            if (countsForLadder()) battles.winLossStreak = std::max(0, battles.winLossStreak) + 1;
        }
        return battles.updateWinsTotal();
    }
    if (isAgainstPlayer()) ++battles.onlineBattles;
    if (countsForLadder() && result == BattleState::BATTLE_RESULT_LOSS) battles.winLossStreak = std::min(0, battles.winLossStreak) - 1;
}

void BattleEnd::openNextScreen(const BattleOutcome& outcome) {
    const auto screens = KrScreensManager::gi();
    if (screens->screenConfirmation()->getQuestionOrNotificationType().starts_with("quitBattle"))
        screens->removeScreen(SCR_CONFIRMATION); // nobody can give up any more
    screens->tell(SCR_BATTLE_INTERFACE_TOP, "resetWaitingForBattleResult");
    const PlayerBattles& battles = *user().battles;
    const bool isOnServer = BattleTypeResolver::isBattleOnServer() && state().battleType == Campaign::BATTLE_TYPE_REGULAR;
    const auto open = [&](std::string_view className) {
        screens->addScreen(SCR_BATTLE_RESULT, true, className);
        screens->tell(SCR_BATTLE_RESULT, "refreshScreen");
    };
    // A friendly battle gets no result screen, and the field is cleaned only once the black screen
    // hides it.
    if (isOnServer && state().battle_inBattleInvitation) {
        screens->removeScreen(SCR_VS);
        if (battles.lastBattleResult == BattleState::BATTLE_RESULT_OPPONENT_QUIT) // no result screen will tell it
            screens->screenConfirmation()->displayUrgentMessage("opponentQuitFriendlyBattle");
        return screens->screenBlack()->activateBlackScreen([screens] {
            screens->removeScreen(SCR_CONFIRMATION);
            screens->tell(SCR_BATTLE, "cleanBattle", false);
        });
    }
    if (isOnServer) {
        const bool hasBoxes = outcome.reward && outcome.reward->hasBoxes();
        if (battles.lastGoldGained > 0 || battles.lastXPGained > 0 || battles.lastArenaCoinsGained > 0 || hasBoxes) {
            screens->addScreen(SCR_BATTLE_RESULT, true, resultScreen(battles.lastArenaCoinsGained));
            screens->tell(SCR_BATTLE_RESULT, "setPrizes", battles.lastGoldGained, battles.lastXPGained, battles.lastArenaCoinsGained,
                          battles.lastNukesGained, outcome.reward);
        }
        // Without gold the way leads to the ladder. With gold it goes on to `open` below, which
        // refreshes the same result screen.
        if (battles.lastGoldGained == 0) return screens->openRefreshed(SCR_LADDER_STATUS);
    }
    if (isFightingClanBoss()) return open("KrScreenBattleResultClanBoss");
    if (BattleTypeResolver::isClanWar()) return open("KrScreenBattleResultClanWar");
    if (isAgainstPlayer() || state().battleType == Campaign::BATTLE_TYPE_REGULAR) return open(resultScreen(battles.lastArenaCoinsGained));
    screens->tell(SCR_BATTLE, "closeScreen");
}

void BattleEnd::sendEndBattleAnalyticsEvent(std::string_view result) {
    if (data().raidData->isRaidInProgress() || result.empty()) return;
    Analytics& analytics = *data().analytics;
    if (!data().playingVSComputer()) {
        const bool isPrivate = state().battle_inBattleInvitation;
        // The progress is already the new one, since `performFinishBattleOperations` replaces it
        // before this call.
        const double rank = data().ladderRanks->getLadderRankByProgress(uint32_t(std::max(0, user().ladderProgress)));
        return isPrivate ? analytics.trackEvent(2, "Battle", result, "Private") : analytics.trackEvent(2, "Battle", result, "Ladder", rank);
    }
    // The order picks the label: a bot met during the tutorial is reported under the tutorial.
    if (KrTutorialManager::gi()->isTutorialActive()) return analytics.trackEvent(5, "Battle", result, "Tutorial", user().tutorialLevel);
    if (isAgainstBot()) return analytics.trackEvent(5, "Battle", result, "PVP bot", user().tutorialLevel);
    // Against the clan boss the campaign's current mission has no part in the battle, so only the
    // battle type is sent.
    const auto mission = isFightingClanBoss() ? nullptr : user().campaign->getCurrentMission();
    if (!mission) return analytics.trackEvent(5, "Battle", result, state().battleType);
    analytics.trackEvent(5, "Battle", result, state().battleType, mission->locationID, {mission->name});
}

// What a mission goes on with.

void BattleEnd::resetBattleEndedPlayerMechStats() {
    auto& mechs = dataM->missionNotes->mission_battleEnded_mechsStats;
    mechs.clear();
    for (uint32_t mechID = 1; mechID <= state().zelmoraPerPlayer; ++mechID) mechs.push_back(make<KrMissionMechStats>());
}

void BattleEnd::updateBattleEndedPlayerMechStats() {
    auto& mechs = dataM->missionNotes->mission_battleEnded_mechsStats;
    for (uint32_t mechID = 1; mechID <= mechs.size(); ++mechID) {
        // Mech IDs count from 1, the list from 0. A mech whose HP fell below 0 is noted with 0.
        const MechFigures& mech = fight.mech(dataM->player1PlayerID, mechID);
        mechs[mechID - 1]->hp = std::max(0, mech.HP);
        mechs[mechID - 1]->bullets = mech.bullets;
        mechs[mechID - 1]->rockets = mech.rockets;
    }
}
