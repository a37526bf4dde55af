#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>
#include <vector>

/// One action of a battle, as replays and the reports of battles hold it.
class KrReplayAction final : public Object {
public:
    uint32_t playerNumber = 0; ///< 1 or 2
    std::string actionName;
    std::string equipmentType;
    uint32_t equipmentID = 0;
    std::string motionType;
    uint32_t mechID = 0;
    std::vector<std::string> specialAbilities; ///< codes of `KrMechSpecialAbilitiesResolver`

    static Ref<KrReplayAction> createFireWeaponAction(std::string_view equipmentType, uint32_t equipmentID = 0);
    static Ref<KrReplayAction> createMoveAction(std::string_view motionType);
    static Ref<KrReplayAction> createSwitchMechAction(uint32_t mechID);
    static Ref<KrReplayAction> createSimpleAction(std::string_view actionName);
    std::string getReplayString(const std::vector<std::string>& specialAbilities = {}) const; ///< as a battle's report holds it
    std::string fireCode() const;                                                             ///< of a shot: "S1" for the first side weapon
};
