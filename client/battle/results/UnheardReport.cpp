#include "client/battle/results/UnheardReport.h"

#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"

namespace {
constexpr std::string_view REPORT = "victory";
LocalStores& stores() { return *KrDataManager::gi()->localStores; }
}

void UnheardReport::keep(const Value& report) { stores().setUnseen(REPORT, report); }

/// Once: who loses the link by it must get into the game.
void UnheardReport::tellAgain() {
    KrSocketManager& link = *KrRemoteManager::gi()->socketM;
    const Value report = stores().unseen(REPORT);
    if (!report.isObject() || !link.isConnected()) return;
    heard();
    link.send(report);
}

void UnheardReport::heard() { stores().setUnseen(REPORT, nullptr); }
