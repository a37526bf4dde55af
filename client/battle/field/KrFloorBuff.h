#pragma once

#include "client/battle/BattleData.h"
#include "client/common/KrBaseClass.h"

/// The pad of a floor buff. Its light and its icon stand in front of the mechs; it is lit while a mech stands on it.
class KrFloorBuff final : public KrBaseClass {
public:
    KrFloorBuff();
    void initialize(const FloorBuff& buff, Container& frontLayer);
    void activateBuff();
    void deactivateBuff();
    void activateMouseOverEffect() { mcMouseOver.setVisible(true); }
    void deactivateMouseOverEffect() { mcMouseOver.setVisible(false); }
    void removeMe();

    int32_t step = 0;
    std::string type;
    uint32_t subType = 0;
    bool buffAcive = false;

private:
    Clip& mcPad = child("mcPad");
    Clip& mcLightAnim = child("mcLightAnim");
    Clip& mcIconHolder = child("mcIconHolder");
    Node& mcMouseOver = child("mcMouseOver");
};
