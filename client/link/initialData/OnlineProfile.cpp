#include "client/link/initialData/OnlineProfile.h"

#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Loop.h"

namespace {
using Data = KrDataManager;
using Profile = KrPlayerProfile;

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
    {"rateStatus", &Profile::rateStatus},
    {"dailyLoginStreak", &Profile::dailyLoginStreak},
    {"dRegistration", &Profile::dRegistration},
    {"rankingListPosition", &Profile::rankingListPosition},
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
    {"overallRank", &Profile::overallRank},
};
constexpr ServerField<Profile> STATISTICS_FIELDS[]{{"nameChanges", &Profile::nameChanges}, {"ladderWins", &Profile::ladderWins}};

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

/// What the game state itself keeps about the account.
void fillGameState(Data& data, const Value& account) {
    if (!account["lastLogin"].isNothing()) {
        const double lastLogin = Data::convertStringIntoDate(account["lastLogin"].toText());
        data.serverTimeDifferece = std::floor((Loop::current().date() - lastLogin) / 1000);
    }
    if (account["tutorialLevel"].toInt() >= KrTutorialManager::TUTORIAL_LEVEL_COMPLETED) data.tutorialSkipped = true;
    data.premiumAccountTime = account["dPremium"].toReal(0);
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
    if (!message["notificationsData"].isNothing()) profile.addNotificationsData(message["notificationsData"]);
    profile.gotFreeTokensDate = message["gotFreeTokensDate"].toReal(0);
    if (message.has("contentPackID")) profile.contentPackID = message["contentPackID"].toUint();
    fillGameState(data, account);
    if (isOne(account["facebook"])) profile.facebook = data.lastLoginFromFacebook = true;
}
