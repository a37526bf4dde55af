#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

struct MechFigures;

// What a mech has where it stands: steps of the field may change it.
bool standsOn(const MechFigures& mech, std::string_view buff, int32_t subType = -1); ///< -1 is any
int32_t resistanceOnField(const MechFigures& mech, size_t damageType);               ///< 1 to 3
int32_t energyRegenerationOnField(const MechFigures& mech);
int32_t heatCoolingOnField(const MechFigures& mech);
int32_t raised(double value, double percent); ///< as such a step does it
