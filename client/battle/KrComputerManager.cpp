#include "client/battle/KrComputerManager.h"

void KrComputerManager::executeTurn(uint32_t) { unbuilt("KrComputerManager.executeTurn"); }
void KrComputerManager::stopMe() { unbuilt("KrComputerManager.stopMe"); }
