/*
 * Fills KrKinManager from the initial data message in two steps, purchases with the profile and
 * claims with the features. Fields that are absent leave the manager as it was.
 */
#include "client/common/ServerLists.h"
#include "client/game/KrDataManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/services/KrKinManager.h"

namespace {
void readPurchases(const Value& message) {
    const Value& account = message["playerProfile"];
    if (account.has("kinShopPurchasesData")) KrDataManager::gi()->kinM->setShopPurchasesData(account["kinShopPurchasesData"]);
}
const InitialDataArea PURCHASES(InitialDataStep::Profile, readPurchases);

void readClaims(const Value& message) {
    if (!message.has("canCollectKin")) return;
    KrKinManager& wallet = *KrDataManager::gi()->kinM;
    wallet.setCanClaimKin(isOne(message["canCollectKin"]));
    // Read only when "canCollectKin" is present; without that field the count of challenges is
    // ignored too.
    wallet.setChallengesDoneToday(message["kinChallengesToday"].toUint());
}
const InitialDataArea CLAIMS(InitialDataStep::Features, readClaims);
}
