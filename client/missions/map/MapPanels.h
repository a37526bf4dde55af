#pragma once

#include "client/missions/MapSubject.h"
#include "runtime/display/Clip.h"

#include <array>
#include <optional>

/// The panels around the map: mechs, tabs, arrows.
class MapPanels final : public MapSubject {
public:
    static constexpr double INTERFACE_X_JUMP = 300; ///< from where the panels slide in

    explicit MapPanels(KrScreenMissionBaseMap& screen);

    void initialize(bool fromBattle); ///< once for each screen
    void reset() override;
    void setTexts();
    void initMechTabs(bool fromBattle);
    void goOnWithNextMech();
    void refreshMechTabs();
    void mechTabHit(const Node& area);
    void setupAbortButtons();
    void setMissionColor(); ///< of all enemies
    void setMapScale();

    void startSlidingIn();
    void interfaceMotionHandler(); ///< every tick
    bool isUpgradesBarVisibleInScreen() const;

    // The tutorial shows where to go, and that pickups are there to be used.
    void refreshTutorial();
    void hideMapArrow();
    void mapArrowHandler(); ///< every tick
    void startFirstUpgradeTutorial();
    void endFirstUpgradeTutorial();
    bool isFirstUpgradeTutorialActive() const { return _firstUpgradeTutorial; }

private:
    void createIconFromSizer(std::string_view placeholder, std::string_view name, std::string_view picture);
    void initializeBar(std::string_view name);
    void initMiniChat();
    Clip* tabs() const; // none for a single mech
    void setTabTexts();
    void mechTabClicked(uint32_t mechID);
    std::optional<MapSquare> findTarget(int32_t slot) const;
    void showMapArrow(MapSquare square, uint32_t delay);

    struct Panel {
        Clip& clip;
        double home = clip.x();
    };
    Clip &mcMapArrow, &mcTutorialArrow_usePickup;
    const std::array<Panel, 3> _panels; // mechs, pickups, loot
    uint32_t _interfaceMotionFrameCounter = 0;
    bool _isMoved = false;
    bool _firstUpgradeTutorial = false;
    bool _mapArrowHandler = false;
    uint32_t _mapArrowFrameCounter = 0, _mapArrowDelayFrames = 0;
};
