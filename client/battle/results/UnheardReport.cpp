#include "client/battle/results/UnheardReport.h"

#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"

namespace {
constexpr std::string_view REPORT = "victory", TIMES_TOLD = "victoryTold";
constexpr uint32_t MOST_TIMES = 3;
LocalStores& stores() { return *KrDataManager::gi()->localStores; }
}

void UnheardReport::keep(const Value& report) {
    stores().setUnseen(REPORT, report);
    stores().setUnseen(TIMES_TOLD, nullptr);
}

/// That link may be dead, too. But a server that ends it over the report must keep nobody out of the game.
void UnheardReport::tellAgain() {
    KrSocketManager& link = *KrRemoteManager::gi()->socketM;
    const Value report = stores().unseen(REPORT);
    if (!report.isObject() || !link.isConnected()) return;
    const uint32_t times = stores().unseen(TIMES_TOLD).toUint();
    if (times == MOST_TIMES) return heard();
    stores().setUnseen(TIMES_TOLD, times + 1);
    link.send(report);
}

void UnheardReport::heard() { keep(nullptr); }
