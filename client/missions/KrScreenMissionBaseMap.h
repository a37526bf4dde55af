#pragma once

#include "client/missions/rules/MissionGrid.h"
#include "client/screens/KrBaseScreen.h"

class MapAutopilot;
class MapEnemies;
class MapExit;
class MapExplosionChains;
class MapHazards;
class MapMechValues;
class MapObjects;
class MapPanels;
class MapPickups;
class MapPlayer;
class MapReports;
class MapSubject;
class MapWalking;

/// The base map of a mission, which the player's mech crosses before and between its battles.
///
/// The screen puts it together and steps it; each subject has a class of its own, which the others reach here. What stands where, and the
/// rules of it, are in `grid` and in `rules`, without a picture.
class KrScreenMissionBaseMap final : public KrBaseScreen {
public:
    KrScreenMissionBaseMap();
    ~KrScreenMissionBaseMap() override;
    void initialize() override;
    void refresh(bool fromBattle = false, bool fromPackages = false); ///< builds all from the user's mission
    void onEnterFrameTrigger() override;
    void notifyClientDataReloaded() override { refresh(); }
    void handleRefreshedMissionData() { refresh(); }
    void removeMe() override;

    MissionGrid grid;
    bool useAnimations() const;        ///< not on a hidden map, nor sounds
    uint32_t zelmoraPerPlayer() const; ///< mechs that the user has in this mission
    bool doesPlayerNeedToRevive() const;

    // While the server is to answer, the map stands still.
    void activateSaving(const std::string& reason = "");
    void deactivateSaving(bool hideAtOnce = false);
    bool isSaving() const { return _isSaving; }

    const std::unique_ptr<MapReports> reports;       ///< to the server; the mission's end
    const std::unique_ptr<MapObjects> objects;       ///< what stands there
    const std::unique_ptr<MapWalking> walking;       ///< taps, and the way there
    const std::unique_ptr<MapEnemies> enemies;       ///< patrols and battles
    const std::unique_ptr<MapMechValues> mechValues; ///< hit points and upgrades
    const std::unique_ptr<MapPickups> pickups;
    const std::unique_ptr<MapHazards> hazards; ///< turrets, floors
    const std::unique_ptr<MapExplosionChains> explosionChains;
    const std::unique_ptr<MapExit> exit; ///< giving up, reviving, leaving
    const std::unique_ptr<MapAutopilot> autopilot;
    const std::unique_ptr<MapPanels> panels;
    const std::unique_ptr<MapPlayer> player; ///< the user's figure

private:
    bool _isSaving = false;
};
