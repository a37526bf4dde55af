/*
 * Stores a won battle's report on the device, sends it again over a live link, and erases it.
 */
#include "client/missions/UnheardVictory.h"

#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"

namespace {
// One key holds one report, so keeping another replaces it.
constexpr std::string_view REPORT = "victory";
LocalStores& stores() { return *KrDataManager::gi()->localStores; }
}

void UnheardVictory::keep(const Value& report) { stores().setUnseen(REPORT, report); }

/// Once: who loses the link by it must get into the game.
void UnheardVictory::tellAgain() {
    KrSocketManager& link = *KrRemoteManager::gi()->socketM;
    const Value report = stores().unseen(REPORT);
    // Without a link the report stays stored for a later call.
    if (!report.isObject() || !link.isConnected()) return;
    heard();
    link.send(report);
}

void UnheardVictory::heard() { stores().setUnseen(REPORT, nullptr); }
