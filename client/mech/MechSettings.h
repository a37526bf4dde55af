#pragma once

#include "runtime/base/Object.h"

class KrBoostConfigDB;
class KrOneClickBoostProperties;

/// What the server sets about mechs and items, with our defaults.
struct MechSettings {
    MechSettings();
    ~MechSettings();

    uint32_t battleMaxMechs = 3;    ///< a player takes into a battle
    uint32_t inventoryMaxMechs = 3; ///< a player can build
    uint32_t weightMax = 1000;
    uint32_t weightOverloadHPPenalty = 0;
    std::vector<int32_t> noneMovableTorsoItemIDs;
    std::vector<uint32_t> notReleasedItemChainIDs;
    Ref<KrBoostConfigDB> boostConfigDB;
    Ref<KrOneClickBoostProperties> oneClickBoostData;
    bool showMythicalsStats = true;
};
