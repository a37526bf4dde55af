#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/PlayerStarterPacks.h"

namespace {
KrScreensManager& screens() { return *KrScreensManager::gi(); }

/// The next area has waited for it.
void mechsSaved(const Value& message) {
    if (!message["status"].toBool()) return;
    KrDataManager::gi()->myProfile()->starterPacks->improveYourMechStarterPackOffer = message["improveYourMechItemChanges"];
    KrPubSub::pub(MESSAGE_MECH_EQUIPMENT_CHANGED);
    screens().screenTransitionsManager()->onMechItemsSaved();
}

const MessageArea WORKSHOP_MESSAGES([](MessageHandlers& on) { on("KRV_INVENTORY_UPDATE_MECHS", mechsSaved); });
}
