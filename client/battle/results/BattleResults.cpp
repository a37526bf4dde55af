/*
 * Brings the outcome of a battle into the user's profile and leads the player back to the fitting
 * screens. handleResultForFinishBattleVSComputer updates rank and clan and passes the prizes on to
 * the battle screen, whereas missionCompletedSuccess credits the reward of a campaign mission
 * itself and opens the result screen. battle_afterBattleFunctions picks the way back from the type
 * of battle, the tutorial and the game type. These methods share the profile and the battle state,
 * and several steps read a value just before a later step overwrites it.
 */
#include "client/battle/results/BattleResults.h"

#include "client/account/PlayerAccount.h"
#include "client/battle/BattleState.h"
#include "client/battle/BattleTypeResolver.h"
#include "client/battle/PlayerBattles.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/UnseenVictory.h"
#include "client/chat/KrChatData.h"
#include "client/clans/PlayerClan.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/clans/war/KrClanWarsManager.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrPlayerItemData.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/services/KrGameOfWhalesManager.h"
#include "client/shop/KrBoxFragmentsManager.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/shop/offers/Offers.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Tutorial = KrTutorialManager;

// Amounts add up over the entries, so gold of 50 and 30 makes 80, while a later entry of box
// fragments replaces an earlier one. An unknown type changes nothing.
void addLoot(KrRewardData& reward, const Value& entry) {
    const std::string_view type = entry["type"].text();
    const int32_t amount = entry["amount"].toInt();
    if (type == "tokens") reward.tokens += amount;
    if (type == "gold") reward.gold += amount;
    if (type == "xp") reward.xp += amount;
    if (type == "clanBossTickets") reward.clanBossTickets += amount;
    if (type == "itemBox") reward.parseItems(entry["items"]);
    // A box is identified by its boostID; its amount isn't used.
    if (type == "freeBox") reward.boxes.push_back(entry["boostID"].toUint());
    if (type == "boxFragments") reward.boxFragments = KrBoxFragmentsManager::parseFragmentAmountObject(entry["boxFragments"]);
}

Ref<KrRewardData> convertLootDataToRewardData(const Value& loot) {
    const auto reward = make<KrRewardData>();
    for (const Value& entry : loot.items()) addLoot(*reward, entry);
    return reward;
}

// Books the reward and also notes its XP and gold as those of the last battle. Items go to the
// inventory of player1PlayerID and not through the profile passed in, so both have to belong to
// the same player.
void credit(KrPlayerProfile& user, const KrRewardData& reward) {
    user.campaign->mission_gold = user.campaign->mission_xp = 0;
    user.battles->lastXPGained = reward.xp;
    user.addXP(reward.xp);
    user.battles->lastGoldGained = reward.gold;
    user.gold += reward.gold;
    user.addBonusTokens(reward.tokens);
    KrDataManager& data = *KrDataManager::gi();
    data.addMultiplePlayerItemDatasToInventory(data.player1PlayerID, reward.items);
    user.shop->addFreePackages(reward.boxes);
    if (reward.hasBoxFragments()) data.boxFragmentsManager->addFragmentAmounts(reward.boxFragments);
}
}

void BattleResults::handleResultForFinishBattleVSComputer(const ComputerBattleResult& result) {
    constexpr int32_t LAST_BEGINNERS_LEVEL = 4;
    const auto user = dataM->myProfile();
    // Without a progress in the result the present one counts.
    const int32_t ladderProgress = result.ladderProgress ? int32_t(*result.ladderProgress) : user->ladderProgress;
    // Nothing has changed then, so the last and the present progress are made equal.
    if (!result.ladderProgress) user->lastLadderProgress = user->ladderProgress;
    if (dataM->gameType == KrDataManager::GAME_TYPE_PVP) {
        uint32_t& highest = user->battles->currentSeasonHighestLadderProgress; // the season's prizes go by it
        // The reference writes straight into the profile, and the maximum keeps a lost battle from
        // lowering the season's best.
        highest = std::max(highest, uint32_t(ladderProgress));
    }
    if (result.rankingListPosition)
        user->battles->pvpFinalRankingListPosition = user->battles->rankingListPosition = *result.rankingListPosition;
    if (!result.clanData.isNothing()) user->clan->updateClanData(result.clanData);
    user->clan->clan_bossDamageDealtInLastBattle = result.clanBossDamage;
    // A player who quit a PvP battle is done here: the battle screen gets no prizes, and the steps
    // below are left out.
    if (result.playerQuit && dataM->gameType == KrDataManager::GAME_TYPE_PVP) {
        user->battles->lastBattleResult = BattleState::BATTLE_RESULT_LOSS;
        // exchange returns the old value while it stores the new one: going from 1200 to 1180
        // leaves 1200 as the last progress. This is the one place in the method that writes
        // ladderProgress; otherwise a new value is just passed to the battle screen.
        user->lastLadderProgress = std::exchange(user->ladderProgress, ladderProgress);
        return screensM->tell(SCR_BATTLE, "surrenderSuccess");
    }

    if (BattleTypeResolver::isClanWar()) dataM->clanWarsM->userFinishedBattle(result.clanWarScore);
    // The battle screen is handed level-up data even when the result has none.
    const auto levelUpData = result.levelUpData ? result.levelUpData : KrLevelUpData::create({});
    screensM->tell(SCR_BATTLE, "finishBattleVSComputerSuccess", result.gold, result.xp, result.nukes, result.arenaCoins, result.items,
                   ladderProgress, levelUpData);
    // Level 4 is still a beginner's, so an illegal battle can abort a mission from level 5 on, and
    // then only one that had been counted as won.
    const bool countedAsWon =
        user->campaign->wonLastBattleVSComputer && user->level > LAST_BEGINNERS_LEVEL && user->campaign->missionID > 0;
    if (!result.isBattleLegal && countedAsWon) user->campaign->abortCurrentMission = true;
    // A missing end counts as 0, so the maximum leaves the time as it is, and an earlier end can't
    // shorten it.
    dataM->shopTables->premiumAccountTime = std::max(dataM->shopTables->premiumAccountTime, result.premiumAccountEnd.value_or(0));
}

// Records the mission's progress, settles which reward applies, books it and shows it, in this
// order; the tutorial and the other screens follow.
void BattleResults::missionCompletedSuccess(uint32_t storyID, const Value& loot, const Value& serverReward,
                                            const Ref<KrLevelUpData>& levelUpData, const std::function<bool()>& offersNextMission) {
    const auto user = dataM->myProfile();
    // A raid's battle leaves the progress of the campaign untouched.
    if (!dataM->raidData->isRaidInProgress()) {
        // Must be asked before the next statement marks the mission as complete, or a first
        // victory could no longer be told from a repeated one.
        dataM->singlePlayerM->finishMissionForFirstTime =
            user->campaign->getCurrentMissionProgress(storyID) == Campaign::MAP_PROGRESS_IN_PROGRESS;
        user->campaign->updateCurrentMissionProgress(storyID, Campaign::MAP_PROGRESS_COMPLETE);
        UnseenVictory::keep();
    }
    // Loot takes the place of the server's reward; the two aren't merged.
    const auto reward = loot.isNothing() ? make<KrRewardData>(serverReward) : convertLootDataToRewardData(loot);
    // Level-up data that was passed in wins over what the reward brought along, and has to be set
    // before it is kept below.
    if (levelUpData) reward->levelUpData = levelUpData;
    KrLevelUpManager::gi()->keep(reward->levelUpData);
    using Offers = KrGameOfWhalesManager;
    for (const auto& [resource, amount] : {std::pair(Offers::RESOURCE_GOLD, reward->gold), std::pair(Offers::RESOURCE_XP, reward->xp),
                                           std::pair(Offers::RESOURCE_TOKENS, reward->tokens)})
        dataM->gameOfWhalesM->resourceAcquired(resource, uint32_t(amount), Offers::SOURCE_MISSION_WIN, Offers::PLACE_CAMPAIGN);
    credit(*user, *reward);
    // The function may be empty, and calling an empty std::function throws, hence the test. It is
    // asked after the reward has been credited, so it sees the new state of the profile.
    showMissionReward(reward, offersNextMission && offersNextMission());

    const int32_t level = user->tutorialLevel;
    // Winning moves the tutorial on by one level from these two levels only; in the other cases
    // the guest's data is saved instead.
    if (level == Tutorial::TUTORIAL_LEVEL_MISSION1 || level == Tutorial::TUTORIAL_LEVEL_MISSION2)
        tutorialM->setTutorialLevel(level + 1, "screenMissionBaseMap exitScreenSub");
    else
        dataM->localStores->saveGuestData("missionBaseMap exitScreenSub");
    screensM->tell(SCR_TOP_BAR, "refreshScreen", true);
    if (dataM->gameOptions->useHiddenBaseMap()) screensM->tell(SCR_BATTLE, "hiddenBaseMissionCompleted");
}

void BattleResults::showMissionReward(const Ref<KrRewardData>& reward, bool nextMission) {
    dataM->myProfile()->battles->lastBattleResult = BattleState::BATTLE_RESULT_WIN; // the last battle may have been fought before a restart
    screensM->addScreen(SCR_BATTLE_RESULT, true, nextMission ? "KrScreenBattleResultNextMission" : "");
    screensM->tell(SCR_BATTLE_RESULT, "setPrizes", reward->gold, reward->xp, 0, 0, reward);
    screensM->tell(SCR_BATTLE_RESULT, "refreshScreen");
}

// The way back from a battle.

void BattleResults::battle_afterBattleFunctions(uint32_t gameType) {
    // Comes first, so a mission returns to its map even during the tutorial, and without the top
    // bar's flag being set.
    if (dataM->battleState->battleType == Campaign::BATTLE_TYPE_MISSION) return returnToMission();
    const auto hub = screensM->screenTransitionsManager();
    hub->refreshTopBarAfterBattle = true;
    // During the tutorial the game type doesn't matter: the way back is the main screen.
    if (tutorialM->isTutorialActive()) return hub->mainScreenSub();
    if (gameType == KrDataManager::GAME_TYPE_CLAN_WAR)
        return hub->clanWarBaseClicked(KrClanWarsManager::ALIGNMENT_ENEMY_CLAN, dataM->clanWarsM->currentOpponentPlayerID, true);
    if (gameType == KrDataManager::GAME_TYPE_PVP)
        returnToOpponent();
    else
        hub->singlePlayerClicked(true);
    // Reached after PvP and the remaining game types; missions, the tutorial and clan wars have
    // returned before.
    soundM->resetMusicTrackParameters();
}

void BattleResults::returnToMission() {
    // With the hidden base map none of the screens below is opened, and no advertisement is shown.
    if (dataM->gameOptions->useHiddenBaseMap()) return;
    screensM->addScreen(SCR_MISSION_BASE_MAP);
    screensM->addScreen(SCR_TOP_BAR, true, dataM->chatData->useCampaignChat() ? "KrScreenTopBarClone3" : "");
    screensM->tell(SCR_MISSION_BASE_MAP, "refreshScreen", true);
    screensM->tell(SCR_TOP_BAR, "refreshScreen", true);
    screensM->tell(SCR_TOP_BAR, "enableButtons"); // a new level isn't announced here
    if (dataM->adverts->canShowSuperSonicAdvertisement()) dataM->adverts->showAdvertisement();
}

/// To the chat, when there is something to be said or the battle began there, else to the next search.
void BattleResults::returnToOpponent() {
    const auto hub = screensM->screenTransitionsManager();
    const bool isToTalk = dataM->battleState->battle_goToChatAfterBattle, isToInvite = dataM->battleState->battle_inviteToClanAfterBattle;
    // An invitation alone isn't enough: a battle that began in the lobby goes back to the search.
    const bool isFromChat = dataM->battleState->battle_inBattleInvitation && !dataM->battleState->battle_beganInLobby;
    if (!isToTalk && !isToInvite && !isFromChat) return hub->multiplayerLadderClicked(true);
    if (isToTalk || isToInvite) {
        const auto opponent = dataM->playersProfile[KrDataManager::ONLINE_OPPONENT_ID];
        // If both flags are set, talking wins. The two methods take the same arguments, so a
        // pointer to one of them saves writing the call twice.
        const auto open = isToTalk ? &KrChatData::goToChatAfterBattle : &KrChatData::inviteToClanAfterBattle;
        (*dataM->chatData.*open)(opponent->userID, opponent->playerName, opponent->clan->clanID, uint32_t(opponent->ladderProgress),
                                 uint32_t(opponent->level), opponent->account->geo);
    }
    // Also reached without a message, when the battle merely began in the chat.
    hub->multiplayerChatClicked(true);
}

// The source and the value are for the analytics alone; the page that opens doesn't depend on
// them.
void BattleResults::openBuyTokensPage(std::string_view source, double value) {
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_HIGHEST, "MonetizationFunnel", "OpenShop", source, value);
    KrShopManager::gi()->showTokens();
}
