#pragma once

#include "runtime/base/Object.h"

#include <string>
#include <vector>

class KrPlayerItemData;

/// The boss of a mission.
class KrWorldMapBossData final : public Object {
public:
    std::string name;
    std::vector<Ref<KrPlayerItemData>> playerItemsData;
    const std::vector<Ref<KrPlayerItemData>>& getPlayerItemsData() const { return playerItemsData; }
};
