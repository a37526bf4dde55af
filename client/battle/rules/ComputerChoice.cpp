#include "client/battle/rules/ComputerChoice.h"

#include "client/battle/KrBattleManager.h"
#include "client/common/Unbuilt.h"

ComputerAction chooseComputerAction(const Fight&) {
    unbuilt("KrComputerManager.executeTurn");
    return {.action = KrBattleManager::ACTION_SHUTDOWN};
}
