#pragma once

#include "client/campaign/map/WorldMapSubject.h"

class KrWorldMapChapterTitleController;
class WheelEvent;

/// How the map moves under the finger, the landscape that comes into view, and the title of the chapter there.
class WorldScrolling final : public WorldMapSubject {
public:
    explicit WorldScrolling(KrScreenMissionWorldMap& screen);
    ~WorldScrolling() override;

    void listen();
    void stopListening();
    void mapMotionHandler(); ///< every tick
    void resetMapPositionToFocusedMission(bool clanBoss = false);
    void setMaxXScroll(); ///< the chapter that can be played is the last one where the map rests
    void scrollTo(const KrWorldMapLocationData& place);
    void createTitle();
    void hideTitle();
    bool isTitleShown() const;

    // The landscape.
    void createMapTiles();
    void refreshTilesVisibility();
    void detachTiles();

    // Points of the map and of the stage.
    double position() const; ///< 0 shows the map's left end, -5000 its right
    Rect visibleRectangle() const;
    Point mapPointerPosition() const;

private:
    void pressed();
    void released();
    void rolledOut();
    void wheelTurned(const WheelEvent& wheel);
    bool takesTouches() const;
    bool wasTap() const;
    void followPointer();
    void moveTo(double x); // within the map's borders
    void showChapterTitle();
    Ref<Node> createRoad() const;

    struct Sample {
        Point at;
        double change = 0; // up to the next one
    };
    std::vector<Sample> _samples; // of the last drag, one a tick
    bool _isDragging = false;
    bool _stopsMap = false; // the last press has met one that rolled, and means no mission
    double _mapXSpeed = 0;  // pixels a tick
    double _mapMaxXScroll = 0;
    int32_t _lastVisibleChapter = -1;
    std::vector<Ref<Container>> _mapTiles;
    Ref<KrWorldMapChapterTitleController> _title;
};
