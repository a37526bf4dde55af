#include "client/account/KrLoadingTimer.h"
#include "client/account/KrLoginManager.h"
#include "client/account/PlayerAccount.h"
#include "client/battle/PlayerBattles.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrPlayerItemData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialDataArea.h"
#include "client/link/initialData/Steps.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTick.h"
#include "client/shop/offers/KrSpecialOffersManager.h"
#include "client/shop/offers/Offers.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/OvLogger.h"

namespace {
using Data = KrDataManager;
constexpr std::string_view DEVICE_PHONE = "2";

void fillCurrencies(const Value& message, KrPlayerProfile& profile) {
    constexpr ServerField<KrPlayerProfile> CURRENCIES[]{
        {"arenaCoins", &KrPlayerProfile::arenaCoins}, {"clanCoins", &KrPlayerProfile::clanCoins}, {"nukes", &KrPlayerProfile::nukes}};
    copyFields(message, profile, CURRENCIES);
}

void leaveWelcome(const KrPlayerProfile& profile) {
    if (profile.battles->winsVSComputer == 0) return KrLoadingTimer::gi()->hideLoading();
    KrScreensManager& screens = *KrScreensManager::gi();
    screens.tellIfOpened(SCR_WELCOME_NEW_EXISITNG, "removeMechs");
    screens.removeScreen(SCR_WELCOME_NEW_EXISITNG);
    screens.screenTick->startCurrentTimeTimer();
}

/// Whoever has more equipment than the level table unlocks keeps it usable.
void allowUseOfCurrentMechsByLevel(Data& data) {
    for (const auto& [playerItemID, item] : data.playersInventory[Data::ONLINE_PLAYER_ID]) {
        if (item->equipped == 0) continue;
        data.playerLevels->makeSurePlayerCanEquipThisItem(item->equipmentType, item->equipmentID);
        data.playerLevels->makeSurePlayerCanEquipThisMech(item->equipped);
    }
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
    data.offers->updateProfileStarterPackData(); // before the screens that are open show the new data
    KrLoginManager::gi()->endLoginFlow();

    profile.account->lastDevice = DEVICE_PHONE;
    KrRemoteManager::gi()->socketM->lobby_setLastDevice(DEVICE_PHONE);
    data.localStores->loadPerUserLocalStoreData();
    const bool isPlaying = data.hasPlayerProfile(); // nobody is after a login that was given up meanwhile
    KrSpecialOffersManager::gi()->refreshSpecialOffersBoostIDs();
    if (isPlaying) allowUseOfCurrentMechsByLevel(data);
    readInitialData(InitialDataStep::AfterLogin, message);
}
