/*
 * Ends the load of the initial data once the earlier steps have filled the profile and the
 * player's lists. InitialData calls it with the message, after its steps from Inventory up to
 * Features, which it leaves for here. Control passes from the currencies to the Features readers,
 * the choice of the first screen, the end of the login flow and at last the AfterLogin readers.
 */
#include "client/account/AccountRequests.h"
#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/PlayerAccount.h"
#include "client/battle/PlayerBattles.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/link/initialData/Steps.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTick.h"
#include "client/utils/OvLogger.h"

namespace {
using Data = KrDataManager;

// These fields lie at the top level of the message, not in its "playerProfile", so
// createOnlineProfile doesn't bring them.
void fillCurrencies(const Value& message, KrPlayerProfile& profile) {
    constexpr ServerField<KrPlayerProfile> CURRENCIES[]{
        {"arenaCoins", &KrPlayerProfile::arenaCoins}, {"clanCoins", &KrPlayerProfile::clanCoins}, {"nukes", &KrPlayerProfile::nukes}};
    copyFields(message, profile, CURRENCIES);
}

void leaveWelcome(const KrPlayerProfile& profile) {
    // Without a win against the computer the welcome screen stays open and the timer isn't started
    // here; just the loading notice goes.
    if (profile.battles->winsVSComputer == 0) return KrLoadingTimer::gi()->hideLoading();
    KrScreensManager& screens = *KrScreensManager::gi();
    screens.tellIfOpened(SCR_WELCOME_NEW_EXISITNG, "removeMechs");
    screens.removeScreen(SCR_WELCOME_NEW_EXISITNG);
    screens.screenTick->startCurrentTimeTimer();
}
}

void doGetInitialData_finalFunctions(const Value& message, bool resetGuestData) {
    Data& data = *Data::gi();
    KrPlayerProfile& profile = *data.playersProfile[Data::ONLINE_PLAYER_ID];
    OvLogger::log("doGetInitialData_finalFunctions");
    fillCurrencies(message, profile);
    readInitialData(InitialDataStep::Features, message);

    leaveWelcome(profile);
    if (resetGuestData) data.localStores->resetGuestLocalStore("socketM getInitialData");
    KrLoginManager::gi()->endLoginFlow();

    profile.account->lastDevice = DEVICE_PHONE;
    KrRemoteManager::gi()->socketM->account->lobby_setLastDevice(DEVICE_PHONE);
    // Must stay behind leaveWelcome, as the readers of this step count on the first screen having
    // been chosen.
    readInitialData(InitialDataStep::AfterLogin, message);
}
