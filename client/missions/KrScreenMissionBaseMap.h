#pragma once

#include "client/kit/buttons/KrBasicButton.h"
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
class PlayerCampaign;

/// The base map of a mission, which the player's mech crosses before and between its battles.
///
/// The screen puts it together and steps it; each subject has a class of its own, which the others reach here. What stands where, and the
/// rules of it, are in `grid` and in `rules`, without a picture. The mission itself is the user's: `mission()`.
class KrScreenMissionBaseMap final : public KrBaseScreen {
public:
    static constexpr double VOLUME_RATIO = 0.3;
    static constexpr double TOP_BAR_BOTTOM = 48; ///< what is higher on the display can't be seen

    KrScreenMissionBaseMap();
    ~KrScreenMissionBaseMap() override;
    void initialize() override;
    void refresh(bool fromBattle = false, bool fromPackages = false); ///< builds all from the user's mission
    void onEnterFrameTrigger() override;
    void newPlayerData() override;
    void handleRefreshedMissionData();
    void missionDataFailed(); ///< the server knows of no mission
    void removeMe() override;

    MissionGrid grid;
    PlayerCampaign& mission() const;
    bool useAnimations() const; ///< not on a hidden map, nor sounds
    bool useSounds() const { return useAnimations(); }
    void playSound(std::string_view name, double volume = VOLUME_RATIO);                    ///< if there are sounds
    bool useMissionGameplayImprovements() const { return _useMissionGameplayImprovements; } ///< enemies are on patrol
    uint32_t zelmoraPerPlayer() const;                                                      ///< mechs that the user has in this mission
    bool doesPlayerNeedToRevive() const;
    bool isAnimationActive() const;                           ///< something walks in, walks or falls
    void abortDueToCheating() { _abortDueToCheating = true; } ///< the map stands still until it is left

    // While the server is to answer, the player may walk, and nothing else.
    void activateSaving(const std::string& reason = "");
    void deactivateSaving(bool hideAtOnce = false);
    void activateSavingAnimation(); ///< shows that it is so
    void savingHandler();           ///< every tick
    bool isSaving() const { return _isSaving; }
    bool isPlayerElsewhere() const; ///< in the shop, or reading something over the map

    // Layers, from back to front. The middle of the grid is the origin of both holders, and each row has a layer of its own.
    Container& mcFloorHolder = child("mcFloorHolder");
    Container& mcMapHolder = child("mcMapHolder");
    Container& mcMapEffectsHolder = child("mcMapEffectsHolder");
    Container& rowLayer(int32_t row) const; ///< also above and below the grid

    // Buttons and panels.
    KrBasicButton& btnAbort = child("btnAbort");
    KrBasicButton& btnAbortWithText = child("btnAbortWithText");
    void enableAbortButtons(bool enable);
    void mechTabHit(const Event& event);
    Clip& mcMechStats = child("mcMechStats");
    Clip& mcUpgrades = child("mcUpgrades");
    Clip& mcLoot = child("mcLoot");

private:
    std::vector<MapSubject*> _subjects; // all of the next ones

public:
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
    template<class Subject> std::unique_ptr<Subject> subject();
    void nameOperations();
    void requestMission();
    void buildAgain();
    void initializeParts(); // once
    void createRowLayers();
    void abortClicked();
    void premiumBought();
    void showHpBonus();
    void setTexts() override;
    void rebuild();
    void forgetLastMission();
    void showTopBar();

    bool _firstRefresh = true, _hasRequestedMission = false;
    bool _fromBattle = false, _fromPackages = false;
    bool _useMissionGameplayImprovements = false;
    bool _isSaving = false, _savingHandler = false;
    bool _abortDueToCheating = false, _abortStarted = false;
    std::vector<Ref<Container>> _rowLayers; // from row 0
    Clip& mcSaving = child("mcSaving");
    Clip& mcSandClock = mcSaving.child("mcSandClock");
};
