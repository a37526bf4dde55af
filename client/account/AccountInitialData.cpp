/*
 * Reads the account part of the server's initial data into the online player's PlayerAccount and
 * into LoginData. ACCOUNT ties readAccount to the Profile step. The online player's profile and
 * its account must exist by then, as both are dereferenced without a test.
 */
#include "client/account/LoginData.h"
#include "client/account/PlayerAccount.h"
#include "client/common/ServerFields.h"
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/tutorial/KrTutorialManager.h"

namespace {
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

void readAccount(const Value& message) {
    KrDataManager& data = *KrDataManager::gi();
    const Value& fields = message["playerProfile"];
    PlayerAccount& account = *data.playersProfile[KrDataManager::ONLINE_PLAYER_ID]->account;
    copyFields(fields, account, ACCOUNT_FIELDS);
    copyPresentFields(fields, account, ACCOUNT_FIELDS_WHEN_PRESENT);
    // Both get the same number, so that the value from before the login is still there when
    // lastNewsID changes.
    account.lastNewsID = account.lastNewsIDBeforeLogin = fields["lastNewsID"].toReal(0);
    account.ageVerification = isOne(fields["ageVerification"]);
    account.isAdmin = isOne(fields["isAdmin"]);
    // The statistics are fetched through required(), while a message without contentPackID leaves
    // the account's old one in place.
    account.nameChanges = required(message, "statistics")["nameChanges"].toUint();
    if (message.has("contentPackID")) account.contentPackID = message["contentPackID"].toUint();
    // Sets both flags or neither: a message without a 1 here doesn't clear what an earlier login
    // left in them.
    if (isOne(fields["facebook"])) account.facebook = data.loginData->lastLoginFromFacebook = true;
    if (fields["tutorialLevel"].toInt() >= KrTutorialManager::TUTORIAL_LEVEL_COMPLETED) data.loginData->tutorialSkipped = true;
}
const InitialDataArea ACCOUNT(InitialDataStep::Profile, readAccount);
}
