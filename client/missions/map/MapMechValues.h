#pragma once

#include "client/missions/MapSubject.h"

class KrMissionMechStats;

/// What the mechs have left, and the upgrades that help them.
class MapMechValues final : public MapSubject {
public:
    explicit MapMechValues(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    void createAllMechsDefaultStats();
    void setAllMechsToDefaultStats();
    KrMissionMechStats& currentMechStats() const;
    void refreshCurrentMechStats(bool animate = false);
    void upgradesClicked(int32_t slot = -1);
    void upgradeUsed();
    void createUpgrade(); ///< that the server has given
    void createAvailableUpgrades() { unbuilt("KrScreenMissionBaseMap.createAvailableUpgrades"); }
    std::vector<std::string> availableUpgrades; ///< that the tutorial's crates give
};
