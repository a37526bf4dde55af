#include "client/link/initialData/OnlineProfile.h"

#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/battle/PlayerBattles.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopTables.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Loop.h"

namespace {
using Data = KrDataManager;
using Profile = KrPlayerProfile;

// What the message says of the account, by who keeps it.
constexpr ServerField<Profile> PROFILE_FIELDS[]{
    {"gold", &Profile::gold},
    {"supporterTokens", &Profile::tokens_supporter},
    {"bonusTokens", &Profile::tokens_bonus},
    {"ladderProgress", &Profile::ladderProgress},
    {"ladderProgress", &Profile::lastLadderProgress},
    {"settings", &Profile::gameSettings},
    {"tutorialLevel", &Profile::tutorialLevel},
};
constexpr ServerField<PlayerAccount> ACCOUNT_FIELDS[]{
    {"geo", &PlayerAccount::geo},
    {"rateStatus", &PlayerAccount::rateStatus},
    {"dailyLoginStreak", &PlayerAccount::dailyLoginStreak},
    {"dRegistration", &PlayerAccount::dRegistration},
    {"playersJoinedByInvitation", &PlayerAccount::playersJoinedByInvitation},
    {"avatarLink", &PlayerAccount::avatarLink},
};
constexpr ServerField<PlayerAccount> ACCOUNT_FIELDS_WHEN_PRESENT[]{
    {"playTime", &PlayerAccount::playTime},
    {"firstSessionDate", &PlayerAccount::firstSessionDate},
    {"didOptInToBeta", &PlayerAccount::didOptInToBeta},
};
constexpr ServerField<PlayerBattles> BATTLE_FIELDS[]{
    {"currentSeasonHighestLadderProgress", &PlayerBattles::currentSeasonHighestLadderProgress},
    {"onlineWins", &PlayerBattles::onlineWins},
    {"onlineBattles", &PlayerBattles::onlineBattles},
    {"battlesVSComputer", &PlayerBattles::battlesVSComputer},
    {"winsVSComputer", &PlayerBattles::winsVSComputer},
    {"winLossStreak", &PlayerBattles::winLossStreak},
    {"totalGoldGained", &PlayerBattles::totalGoldGained},
    {"rankingListPosition", &PlayerBattles::rankingListPosition},
};
constexpr ServerField<PlayerShop> SHOP_FIELDS[]{
    {"tokensSpent", &PlayerShop::tokensSpent},
    {"tokensBought", &PlayerShop::tokensBought},
};

void fillAccount(Profile& profile, const Value& account, Data& data) {
    copyFields(account, profile, PROFILE_FIELDS);
    copyFields(account, *profile.account, ACCOUNT_FIELDS);
    copyPresentFields(account, *profile.account, ACCOUNT_FIELDS_WHEN_PRESENT);
    copyFields(account, *profile.battles, BATTLE_FIELDS);
    copyFields(account, *profile.shop, SHOP_FIELDS);
    profile.userName = data.loginData->userName;
    profile.initialSelectedMechID = Value(required(account, "selectedMechIDs").toText().substr(0, 1)).toUint();
    profile.tokens = profile.tokens_supporter + profile.tokens_bonus;
    profile.shop->timeToFirstPayment = account["timeToFirstPayment"].toReal(0);
    profile.setXP(account["XP"].toInt());
    profile.account->lastNewsID = profile.account->lastNewsIDBeforeLogin = account["lastNewsID"].toReal(0);
    profile.setBattleCredits(account["battleCredits"].toInt(), "InitialData");
    profile.account->ageVerification = isOne(account["ageVerification"]);
    profile.account->isAdmin = isOne(account["isAdmin"]);
    profile.battles->updateWinsTotal();
}

/// What the game state itself keeps about the account.
void fillGameState(Data& data, const Value& account) {
    if (!account["lastLogin"].isNothing()) {
        const double lastLogin = Data::convertStringIntoDate(account["lastLogin"].toText());
        data.serverTimeDifferece = std::floor((Loop::current().date() - lastLogin) / 1000);
    }
    if (account["tutorialLevel"].toInt() >= KrTutorialManager::TUTORIAL_LEVEL_COMPLETED) data.loginData->tutorialSkipped = true;
    data.shopTables->premiumAccountTime = account["dPremium"].toReal(0);
}
}

void createOnlineProfile(const Value& message) {
    Data& data = *Data::gi();
    const Value& account = required(message, "playerProfile");
    data.createProfile(Data::ONLINE_PLAYER_ID, account["name"].toText(), account["level"].toInt());
    Profile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    fillAccount(profile, account, data);
    profile.battles->overallRank = message["overallRank"].toUint();
    const Value& statistics = required(message, "statistics");
    profile.account->nameChanges = statistics["nameChanges"].toUint();
    profile.battles->ladderWins = statistics["ladderWins"].toUint();
    if (!message["notificationsData"].isNothing()) profile.addNotificationsData(message["notificationsData"]);
    profile.shop->gotFreeTokensDate = message["gotFreeTokensDate"].toReal(0);
    if (message.has("contentPackID")) profile.account->contentPackID = message["contentPackID"].toUint();
    fillGameState(data, account);
    if (isOne(account["facebook"])) profile.account->facebook = data.loginData->lastLoginFromFacebook = true;
}
