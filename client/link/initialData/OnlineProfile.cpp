/*
 * Makes the online player's profile out of the "playerProfile" part of the initial data. The
 * profile is created first, under the fixed online ID, then filled from the account and the login
 * data, and last the time since the previous login goes to the data manager.
 */
#include "client/link/initialData/OnlineProfile.h"

#include "client/account/LoginData.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "runtime/time/Loop.h"

namespace {
using Data = KrDataManager;
using Profile = KrPlayerProfile;

// "ladderProgress" is listed twice on purpose of the table's form: one value fills both members,
// so after a load the current and the last progress are equal.
constexpr ServerField<Profile> PROFILE_FIELDS[]{
    {"gold", &Profile::gold},
    {"supporterTokens", &Profile::tokens_supporter},
    {"bonusTokens", &Profile::tokens_bonus},
    {"ladderProgress", &Profile::ladderProgress},
    {"ladderProgress", &Profile::lastLadderProgress},
    {"settings", &Profile::gameSettings},
    {"tutorialLevel", &Profile::tutorialLevel},
};

void fillAccount(Profile& profile, const Value& account, Data& data) {
    copyFields(account, profile, PROFILE_FIELDS);
    profile.userName = data.loginData->userName;
    // Only the first character counts: a text of "312" gives 3.
    profile.initialSelectedMechID = Value(required(account, "selectedMechIDs").toText().substr(0, 1)).toUint();
    // Needs the two parts copied above; 40 supporter and 15 bonus tokens make 55.
    profile.tokens = profile.tokens_supporter + profile.tokens_bonus;
    profile.setXP(account["XP"].toInt());
    profile.setBattleCredits(account["battleCredits"].toInt(), "InitialData");
}

/// What the game state itself keeps about the account.
void fillGameState(Data& data, const Value& account) {
    if (!account["lastLogin"].isNothing()) {
        const double lastLogin = Data::convertStringIntoDate(account["lastLogin"].toText());
        // Turns milliseconds into whole seconds, rounded down: 5500 gives 5, and -500 gives -1.
        // Without a last login the old value stays.
        data.serverTimeDifferece = std::floor((Loop::current().date() - lastLogin) / 1000);
    }
}
}

void createOnlineProfile(const Value& message) {
    Data& data = *Data::gi();
    const Value& account = required(message, "playerProfile");
    data.createProfile(Data::ONLINE_PLAYER_ID, account["name"].toText(), account["level"].toInt());
    Profile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    fillAccount(profile, account, data);
    if (!message["notificationsData"].isNothing()) profile.addNotificationsData(message["notificationsData"]);
    fillGameState(data, account);
}
