/*
 * Answers one mech per player, unless a strong definition is linked in.
 */
#include "client/managers/data/KrDataManager.h"

[[gnu::weak]] uint32_t BattleState::getCurrentMissionMechsPerPlayer() const { return 1; }
