#pragma once

#include "client/common/KrBaseClass.h"

/// The pad of a floor buff. It is lit while a mech stands on it.
class KrFloorBuff final : public KrBaseClass {
public:
    void initialize(int32_t step, std::string_view type, uint32_t subType);
    void activateBuff();
    void deactivateBuff();
    void activateMouseOverEffect();
    void deactivateMouseOverEffect();
    void removeMe();

    int32_t step = 0;
    std::string type;
    uint32_t subType = 0;
    bool buffAcive = false;
};
