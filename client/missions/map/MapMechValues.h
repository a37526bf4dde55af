#pragma once

#include "client/missions/MapSubject.h"

#include <map>

class KrMissionMechStats;

/// What the mechs have left, and the upgrades that help them.
class MapMechValues final : public MapSubject {
public:
    explicit MapMechValues(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}

    static constexpr uint32_t HP_BONUS_PERCENT = 20; ///< with a premium account, or for a video before the mission

    // Values. What a mech has when it is whole counts from the mission's beginning, whatever is mounted later.
    void createAllMechsDefaultStats();
    void setAllMechsToDefaultStats();
    void takeHpBonus(); ///< of a premium account that is bought during the mission, as the server does
    KrMissionMechStats& currentMechStats() const;
    bool isMechAlive() const; ///< no longer when the mission was given up, while the map is still there
    void refreshCurrentMechStats(bool animate = false);
    void damageCurrentMech(uint32_t amount); ///< never the last hit point

    // Upgrades.
    void upgradesClicked(int32_t slot = -1);
    bool upgradesClickedSub(int32_t slot = -1); ///< the same for the autopilot; false when it wasn't used
    void upgradeUsed();
    void expectUpgrade(std::string_view code, MapSquare square); ///< that the server has given; it appears later
    void createUpgrade();                                        ///< now
    void createAvailableUpgrades();
    std::vector<std::string> availableUpgrades; ///< that the tutorial's crates give

    void reset() override;

private:
    void createMechDefaultStats(uint32_t mechID) const;
    void addHpBonus(KrMissionMechStats& stats) const;
    void refreshHP(bool animate);
    void showAmmunition(std::string_view kind, double left, double whole, bool animate);
    void placeRegenerationAndCooling(bool hasAmmunition);
    bool canUse(std::string_view code) const;
    void use(std::string_view code) const;

    std::string _createUpgrade; // a code, or ""
    MapSquare _createUpgradeSquare;
    std::map<std::string, double> _designedX; // of what moves
};
