#pragma once

#include "client/missions/MapSubject.h"
#include "runtime/display/Clip.h"

/// What flies from a square to the panels: gold, experience, upgrades and loot. On a hidden map it is counted all the same.
class MapPickups final : public MapSubject {
public:
    explicit MapPickups(KrScreenMissionBaseMap& screen);
    ~MapPickups() override;

    void createMapPickups(MapSquare square, std::string_view type, std::string_view name, uint32_t count);
    void createSpecificMapPickup(MapSquare square, std::string_view type, std::string_view name, uint32_t waitFrames);
    void createSpecificInterfacePickup(std::string_view type, std::string_view name); ///< for an upgrade that the user holds
    void createLootBoxArray();                                                        ///< once the map is built

    // Gold and experience that the server has given; they appear later.
    void expectRewards(uint32_t gold, uint32_t xp, MapSquare square);
    void createGoldReward();
    void createXpReward();
    void createFlyingReward(std::string_view clipName, uint32_t value, MapSquare square, uint32_t delayFrames = 0);
    void refreshLootGoldAndXp();
    void removeLootPickup();

    // Icons of upgrades, in the order of those held.
    int32_t chosenUpgrade(); ///< under the pointer, or -1
    void removeUpgradeIcon(size_t slot);

    void removeAll();
    void reset() override { removeAll(); }
    void tick();

private:
    struct KrBaseMapPickupData; // rises from the map
    struct InterfacePickup;     // stands in the panel
    struct FlyingReward;
    using InterfacePickups = std::vector<InterfacePickup>;

    Ref<Clip> createIcon(std::string_view type, std::string_view name) const;
    void spread(InterfacePickups& icons, size_t gaps) const;
    void removeIcon(InterfacePickups& icons, size_t slot);
    void mapPickupsHandler();
    void interfacePickupsHandler();
    void flyingRewardsHandler();
    void lootBoxSparksHandler();

    std::vector<KrBaseMapPickupData> _mapPickups;
    InterfacePickups _loot, _upgrades;
    std::vector<FlyingReward> _flyingRewards;
    std::vector<MapSquare> _lootBoxes;
    std::vector<Ref<Clip>> _lootBoxSparks;
    uint32_t _createFlyingRewardGoldValue = 0, _createFlyingRewardXPValue = 0;
    MapSquare _createFlyingRewardSquare;
};
