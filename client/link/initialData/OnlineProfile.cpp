#include "client/link/initialData/OnlineProfile.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/clans/KrRaidData.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/services/KrKinManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Loop.h"

namespace {
using Data = KrDataManager;
using Profile = KrPlayerProfile;
using Campaign = KrSinglePlayerManager;

constexpr ServerField<Profile> ACCOUNT_FIELDS[]{
    {"gold", &Profile::gold},
    {"geo", &Profile::geo},
    {"supporterTokens", &Profile::tokens_supporter},
    {"bonusTokens", &Profile::tokens_bonus},
    {"tokensSpent", &Profile::tokensSpent},
    {"tokensBought", &Profile::tokensBought},
    {"ladderProgress", &Profile::ladderProgress},
    {"ladderProgress", &Profile::lastLadderProgress},
    {"currentSeasonHighestLadderProgress", &Profile::currentSeasonHighestLadderProgress},
    {"onlineWins", &Profile::onlineWins},
    {"onlineBattles", &Profile::onlineBattles},
    {"battlesVSComputer", &Profile::battlesVSComputer},
    {"winsVSComputer", &Profile::winsVSComputer},
    {"winLossStreak", &Profile::winLossStreak},
    {"totalGoldGained", &Profile::totalGoldGained},
    {"settings", &Profile::gameSettings},
    {"tutorialLevel", &Profile::tutorialLevel},
    {"missionID", &Profile::missionID},
    {"missionsCompleted", &Profile::missionsCompleted},
    {"missionsCompleted", &Profile::missionsCompletedAtLastChallenge},
    {"pendingStarterPackMech", &Profile::pendingStarterPackMech},
    {"rateStatus", &Profile::rateStatus},
    {"dailyLoginStreak", &Profile::dailyLoginStreak},
    {"fortuneBoxFreeBoxCount", &Profile::fortuneBoxFreeBoxCount},
    {"dRegistration", &Profile::dRegistration},
    {"rankingListPosition", &Profile::rankingListPosition},
    {"nextMissionBonus", &Profile::nextMissionBonus},
    {"playersJoinedByInvitation", &Profile::playersJoinedByInvitation},
    {"avatarLink", &Profile::avatarLink},
};
constexpr ServerField<Profile> ACCOUNT_FIELDS_WHEN_PRESENT[]{
    {"playTime", &Profile::playTime},
    {"firstSessionDate", &Profile::firstSessionDate},
    {"didOptInToBeta", &Profile::didOptInToBeta},
};

// Beside the account.
constexpr ServerField<Profile> MESSAGE_FIELDS[]{
    {"requestedToJoinClanID", &Profile::clan_tryingToJoinClanID},
    {"clanBossBattlesToday", &Profile::clan_bossBattlesDoneToday},
    {"clanCoinsAvailableToCollect", &Profile::clan_bossCoinsToCollect},
    {"overallRank", &Profile::overallRank},
    {"freeItemBoxes", &Profile::freeItemBoxes},
};
constexpr ServerField<Profile> STATISTICS_FIELDS[]{{"nameChanges", &Profile::nameChanges}, {"ladderWins", &Profile::ladderWins}};

struct ProgressField {
    std::string_view name;
    uint32_t storyID;
    uint32_t mode;
};
constexpr ProgressField PROGRESS_FIELDS[]{
    {"mapProgress", Campaign::STORY_ID_CAMPAIGN_1V1, Campaign::MISSION_MODE_NORMAL},
    {"mapProgressHard", Campaign::STORY_ID_CAMPAIGN_1V1, Campaign::MISSION_MODE_HARD},
    {"mapProgressInsane", Campaign::STORY_ID_CAMPAIGN_1V1, Campaign::MISSION_MODE_INSANE},
    {"mapProgress1Normal", Campaign::STORY_ID_CAMPAIGN_2V2, Campaign::MISSION_MODE_NORMAL},
    {"mapProgress1Hard", Campaign::STORY_ID_CAMPAIGN_2V2, Campaign::MISSION_MODE_HARD},
    {"mapProgress1Insane", Campaign::STORY_ID_CAMPAIGN_2V2, Campaign::MISSION_MODE_INSANE},
    {"mapProgress3Normal", Campaign::STORY_ID_CAMPAIGN_3V3, Campaign::MISSION_MODE_NORMAL},
    {"mapProgress3Hard", Campaign::STORY_ID_CAMPAIGN_3V3, Campaign::MISSION_MODE_HARD},
    {"mapProgress3Insane", Campaign::STORY_ID_CAMPAIGN_3V3, Campaign::MISSION_MODE_INSANE},
};

constexpr double SECONDS_UNTIL_CREDIT_SHOWS = 5;

/// Who has spent more is offered tokens less often.
int32_t battlesBetweenTokenOffers(uint32_t tokensSpent) {
    if (tokensSpent > 5000) return 60;
    if (tokensSpent > 1000) return 20;
    return tokensSpent > 100 ? 12 : 6;
}

void fillAccount(Profile& profile, const Value& account, Data& data) {
    copyFields(account, profile, ACCOUNT_FIELDS);
    copyPresentFields(account, profile, ACCOUNT_FIELDS_WHEN_PRESENT);
    profile.userName = data.userName;
    profile.initialSelectedMechID = Value(required(account, "selectedMechIDs").toText().substr(0, 1)).toUint();
    profile.tokens = profile.tokens_supporter + profile.tokens_bonus;
    profile.timeToFirstPayment = account["timeToFirstPayment"].toReal(0);
    profile.setXP(account["XP"].toInt());
    profile.lastNewsID = profile.lastNewsIDBeforeLogin = account["lastNewsID"].toReal(0);
    profile.setBattleCredits(account["battleCredits"].toInt(), "InitialData");
    profile.ageVerification = isOne(account["ageVerification"]);
    profile.isAdmin = isOne(account["isAdmin"]);
    profile.updateWinsTotal();
}

void fillOffers(Profile& profile, const Value& message) {
    profile.inventorySizeState = InventorySizeState(message["playerInventorySizeState"]);
    profile.gotFreeTokensDate = message["gotFreeTokensDate"].toReal(0);
    profile.gotFreeItemBox = message["gotFreeItemBox"].toReal(0);
    const Value& starterPack = message["starterPackData"];
    const bool isFromOffersService = starterPack.has("costTokens");
    if (!starterPack.isNothing() && !isFromOffersService) profile.setStarterPackData(starterPack);
    profile.improveYourMechStarterPackOffer = message["improveYourMechItemChanges"];
    profile.setFreePackages(required(message, "freeBoosts").toText());
    for (const auto& [packageID, amount] : message["shopMechsBought"].fields()) profile.shopMechsBought.emplace(packageID, amount.toUint());
    if (message.has("contentPackID")) profile.contentPackID = message["contentPackID"].toUint();
}

/// Some accounts have the location of their mission in place of its slot.
int32_t correctedMissionSlot(int32_t slot, uint32_t storyID) {
    const Campaign& campaign = *Data::gi()->singlePlayerM;
    if (slot >= 0 && size_t(slot) >= campaign.getMissionsDB(storyID).size()) slot = campaign.getMissionIndex(storyID, uint32_t(slot));
    int32_t index = 0;
    for (const auto& mission : campaign.getMissionsDB(Campaign::STORY_ID_CAMPAIGN_1V1)) {
        if (mission && std::cmp_equal(mission->locationID, slot)) return index;
        ++index;
    }
    return slot;
}

void fillCampaign(Profile& profile, const Value& message) {
    const Value& account = message["playerProfile"];
    profile.currentStoryID = message["currentStoryID"].toInt();
    profile.setDungeonsProgress(message["playerDungeonsData"]);
    profile.setCurrentMissionSlot(correctedMissionSlot(message["currentMissionSlot"].toInt(), uint32_t(profile.currentStoryID)));
    for (const auto& [name, storyID, mode] : PROGRESS_FIELDS) profile.setMapProgress(storyID, account[name].toText(), mode);
}

/// What the game state itself keeps about the account.
void fillGameState(Data& data, const Value& message) {
    const Value& account = message["playerProfile"];
    data.DISPLAY_GET_TOKENS_COUNTER_MAX = battlesBetweenTokenOffers(account["tokensSpent"].toUint());
    if (!account["lastLogin"].isNothing()) {
        const double lastLogin = Data::convertStringIntoDate(account["lastLogin"].toText());
        data.serverTimeDifferece = std::floor((Loop::current().date() - lastLogin) / 1000);
    }
    data.useFreeItemBoxes = message.has("freeItemBoxes");
    data.lastBattleCreditAddon = account["lastBattleCreditAddon"].toReal(0) + SECONDS_UNTIL_CREDIT_SHOWS;
    if (account["tutorialLevel"].toInt() >= KrTutorialManager::TUTORIAL_LEVEL_COMPLETED) data.tutorialSkipped = true;
    data.premiumAccountTime = account["dPremium"].toReal(0);
    if (account.has("kinShopPurchasesData")) data.kinM->setShopPurchasesData(account["kinShopPurchasesData"]);

    const bool needsRaid = isOne(data.getGeneralSetting("raidEnabled", 0)) && !KrTutorialManager::gi()->isTutorialActive();
    data.raidData->updateRaidData(needsRaid ? required(message, "raidData") : message["raidData"]);
    KrRemoteManager::gi()->socketM->setGachaMachinesData(required(message, "gachaMachinesData"));
}
}

void createOnlineProfile(const Value& message) {
    Data& data = *Data::gi();
    const Value& account = required(message, "playerProfile");
    data.createProfile(Data::ONLINE_PLAYER_ID, account["name"].toText(), account["level"].toInt());
    Profile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    fillAccount(profile, account, data);
    copyFields(message, profile, MESSAGE_FIELDS);
    copyFields(required(message, "statistics"), profile, STATISTICS_FIELDS);
    profile.initClanBossData(message["clanBossData"], message["clanBossPreviewData"]);
    if (!message["notificationsData"].isNothing()) profile.addNotificationsData(message["notificationsData"]);
    fillOffers(profile, message);
    fillCampaign(profile, message);
    fillGameState(data, message);
    if (isOne(account["facebook"])) profile.facebook = data.lastLoginFromFacebook = true;
    if (!message["myClanData"].isNothing()) profile.updateClanData(message["myClanData"]);
}
