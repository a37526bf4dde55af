#pragma once

#include "client/screens/KrBaseScreen.h"

class KrBattleCreditsBar;
class KrScreenMissionDifficulty;
class KrWorldMapLocationData;
class WorldArrows;
class WorldBosses;
class WorldClanBoss;
class WorldHarvests;
class WorldItemBoxes;
class WorldMissions;
class WorldNodes;
class WorldNukes;
class WorldScrolling;

/// The campaign's world map: the places of one story, side by side in seven chapters.
///
/// The screen puts it together and steps it; each subject has a class of its own, which the others reach here. Places are found by their
/// slots, and lie on the map's content, which is moved to scroll.
class KrScreenMissionWorldMap final : public KrBaseScreen {
public:
    static constexpr uint32_t MAP_TILES_COLUMNS = 7, MAP_TILES_ROWS = 1;
    static constexpr double TILE_WIDTH = 800, TILE_HEIGHT = 480;
    static constexpr double MAP_WIDTH = MAP_TILES_COLUMNS * TILE_WIDTH + 200, MAP_HEIGHT = MAP_TILES_ROWS * TILE_HEIGHT;

    KrScreenMissionWorldMap();
    ~KrScreenMissionWorldMap() override;
    void initialize() override;
    void refresh(uint32_t storyID = 0); ///< shows the map of that story
    void onEnterFrameTrigger() override;
    void newPlayerData() override;
    void backClicked() override; ///< closes the panel of a mission or of the Titan, or leaves
    void leave(bool toUpgradeScreen = false);
    void removeMe() override;

    uint32_t storyID() const { return _storyID; }
    int32_t highestMissionAllowed() const { return _highestMissionAllowed; } ///< the last slot that can be played
    void onQuestsDataUpdated();
    void tokensUpdated();                                       ///< also those in the refill's panel
    void missionEntered(const KrWorldMapLocationData& mission); ///< told to the analytics

    // While the server is to answer or an animation runs, the map takes no taps.
    bool isMapLocked() const { return _mapLocked; }
    void lockMap() { _mapLocked = true; }
    void unlockMap() { _mapLocked = false; }
    bool isCovered() const; ///< something else is in front of it

    const std::unique_ptr<WorldScrolling> scrolling; ///< drags, landscape, chapter titles
    const std::unique_ptr<WorldNodes> nodes;         ///< places with their numbers and stars
    const std::unique_ptr<WorldMissions> missions;   ///< taps, and the way into a mission
    const std::unique_ptr<WorldItemBoxes> itemBoxes;
    const std::unique_ptr<WorldHarvests> harvests; ///< gold from completed missions
    const std::unique_ptr<WorldNukes> nukes;
    const std::unique_ptr<WorldBosses> bosses; ///< who stands there and speaks
    const std::unique_ptr<WorldClanBoss> clanBoss;
    const std::unique_ptr<WorldArrows> arrows; ///< of the tutorial; the forced way out

    // For the subjects: what the design provides, and the content's layers from back to front.
    Container& mcMapHolder = child("mcMapHolder");
    Container& mcMouseHitArea = child("mcMouseHitArea"); ///< its size is that of the view
    KrScreenMissionDifficulty& screenMissionDifficulty;
    Ref<Container> mcMapContentHolder = make<Container>();
    Ref<Container> terrainLayer = make<Container>(), roadsLayer = make<Container>(), nodesLayer = make<Container>(),
                   numbersLayer = make<Container>(), starsLayer = make<Container>();
    double viewWidth() const { return mcMouseHitArea.width(); }
    double viewHeight() const { return mcMouseHitArea.height(); }
    const Ref<KrButton>& backButton() const { return btnBack; }

private:
    void build();
    void askForName();
    void showWhatIsNew();
    void showOffer();
    void showNewLevel();

    Clip& mcQuestCompleted = child("mcQuestCompleted");
    KrBattleCreditsBar& battleCreditsBar;
    Ref<KrButton> btnBack;
    uint32_t _storyID = 0;
    int32_t _highestMissionAllowed = 0;
    double _hitAreaHeight = 0;
    bool _mapLocked = false;
    bool _isBuilt = false;
};
