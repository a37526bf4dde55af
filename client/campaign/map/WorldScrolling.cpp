/*
 * Turns drags and the wheel into a speed, and moves the map by that speed once a tick. The pointer
 * handlers only record state; mapMotionHandler does the moving, slows the map down, pulls it back
 * from chapters that can't be played yet, and then refreshes tiles, nodes and arrows. A release
 * that counts as a tap is passed on to the missions. Positions are zero or negative, and smaller
 * ones lie farther right. Tiles must be created before their visibility is refreshed, as only that
 * step attaches them.
 */
#include "client/campaign/map/WorldScrolling.h"

#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldArrows.h"
#include "client/campaign/map/WorldClanBoss.h"
#include "client/campaign/map/WorldMissions.h"
#include "client/campaign/map/WorldNodes.h"
#include "client/campaign/widgets/KrWorldMapChapterTitleController.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "runtime/display/Graphics.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/input/WheelEvent.h"
#include "runtime/time/Tween.h"

#include <map>

namespace {
using Map = KrScreenMissionWorldMap;
constexpr double TAP_WAY = 20;       // the farthest that a finger moves in a tap
constexpr size_t SMOOTHED_TICKS = 7; // whose mean is the speed
constexpr double FRICTION = 0.85, PULL_BACK = 0.15;
constexpr double SPEED_THAT_CLOSES_PANEL = 5;
constexpr double WHEEL_PUSH = 25; // pixels a tick, for each notch
constexpr double PEEK = 50;       // into the chapter after the last one that can be played
constexpr double TITLE_SECONDS = 2.5;

// Landscapes by story.
std::string_view landscape(uint32_t storyID) {
    switch (storyID) {
    case KrSinglePlayerManager::STORY_ID_CAMPAIGN_2V2:
        return "worldMap2Part";
    case KrSinglePlayerManager::STORY_ID_CAMPAIGN_3V3:
        return "worldMap3Part";
    default:
        return "worldMapPart";
    }
}

struct Way {
    Point from, to;
    bool isMain;
};

Ref<Container> drawWays(const std::vector<Way>& ways) {
    auto road = make<Container>();
    Graphics& graphics = road->graphics();
    // Each kind of way is drawn twice, a dark line and then a narrower light one over it, which
    // leaves a dark border. The main road comes last and covers the ends of the side ways.
    const auto draw = [&](bool isMain, double width, Colour colour) {
        graphics.line(width, colour);
        for (const Way& way : ways)
            if (way.isMain == isMain) graphics.moveTo(way.from.x, way.from.y).lineTo(way.to.x, way.to.y);
    };
    draw(false, 8, 0x6B3524);
    draw(false, 4, 0xF6D09A);
    draw(true, 12, 0x6B3524);
    draw(true, 7, 0xF6D09A);
    graphics.line(2, 0x7A3E28);
    constexpr double DASH = 7, STEP = 15;
    for (const auto& [from, to, isMain] : ways) {
        const double length = std::hypot(to.x - from.x, to.y - from.y);
        const auto at = [&, from = from, to = to](double way) {
            return Point{from.x + (to.x - from.x) * way / length, from.y + (to.y - from.y) * way / length};
        };
        // Dashes of 7 begin every 15 pixels, and the last is cut at the road's end: a length of 33
        // gives 0 to 7, 15 to 22 and 30 to 33. With a length of 0 the loop doesn't run, so nothing
        // is divided by it.
        for (double way = 0; isMain && way < length; way += STEP) {
            const Point begin = at(way), end = at(std::min(way + DASH, length));
            graphics.moveTo(begin.x, begin.y).lineTo(end.x, end.y);
        }
    }
    return road;
}
}

WorldScrolling::WorldScrolling(KrScreenMissionWorldMap& screen) : WorldMapSubject(screen) {}
WorldScrolling::~WorldScrolling() = default;

double WorldScrolling::position() const { return worldMap.mcMapContentHolder->x(); }
Rect WorldScrolling::visibleRectangle() const { return {-position(), 0, worldMap.viewWidth(), worldMap.viewHeight()}; }

Point WorldScrolling::mapPointerPosition() const {
    const Point at = worldMap.stage()->pointer();
    // From the stage to the map: with the holder at 0 and the map at -1000, a pointer at 300 is
    // over 1300.
    return {std::ceil(at.x - position() - worldMap.mcMapHolder.x()), std::ceil(at.y - worldMap.mcMapHolder.y())};
}

// The finger.

void WorldScrolling::listen() {
    _isDragging = false;
    worldMap.mcMouseHitArea.addListener(POINTER_DOWN, Callback(&worldMap, this, &WorldScrolling::pressed));
    worldMap.mcMouseHitArea.addListener(POINTER_UP, Callback(&worldMap, this, &WorldScrolling::released));
    worldMap.mcMouseHitArea.addListener(POINTER_ROLL_OUT, Callback(&worldMap, this, &WorldScrolling::rolledOut));
    worldMap.mcMouseHitArea.addListener(POINTER_WHEEL, Callback(&worldMap, this, &WorldScrolling::wheelTurned));
}

void WorldScrolling::stopListening() { worldMap.mcMouseHitArea.removeListenersOf(&worldMap); }

bool WorldScrolling::takesTouches() const { return !worldMap.isMapLocked() && !screensM->screenBlack()->isActive(); }

void WorldScrolling::pressed() {
    if (!takesTouches()) return;
    _isDragging = true;
    // Read before the drag replaces the speed. A press on a map that rolls faster than this stops
    // it, and its release opens nothing.
    _stopsMap = std::abs(_mapXSpeed) > SPEED_THAT_CLOSES_PANEL;
    _samples = {{worldMap.stage()->pointer()}};
}

void WorldScrolling::released() {
    // Closing the panel and ending the drag come before the test, so a map that was locked during
    // the drag doesn't go on following the pointer. The speed is kept, and the map rolls on.
    worldMap.missions->unSelectMission();
    _isDragging = false;
    if (!takesTouches()) return;
    if (!_stopsMap && wasTap()) worldMap.missions->mapClicked();
}

void WorldScrolling::rolledOut() { _isDragging = false; }

void WorldScrolling::wheelTurned(const WheelEvent& wheel) {
    // Ignored during a drag, which overwrites the speed each tick. One notch from rest moves the
    // map about 160 pixels in 20 ticks, as 25 shrinks by 0.85 a tick until it is below 1, if no
    // edge or pull gets in the way.
    if (takesTouches() && !_isDragging) _mapXSpeed += WHEEL_PUSH * wheel.rows;
}

bool WorldScrolling::wasTap() const {
    if (_samples.empty()) return true;
    // Only the first and last samples count, not the way between them. A press that ends before
    // the next tick has one sample, and so is a tap.
    const Point from = _samples.front().at, to = _samples.back().at;
    return std::hypot(to.x - from.x, to.y - from.y) <= TAP_WAY;
}

void WorldScrolling::followPointer() {
    const Point now = worldMap.stage()->pointer();
    // A sample's change is known only when the next one arrives, so the newest has none and the
    // sum starts at the one before it. Pointer positions of 100, 110 and 130 give changes of 10
    // and 20, and a speed of 15. Averaging evens out jerks, and a finger that rests for seven
    // ticks brings the speed to 0.
    if (!_samples.empty()) _samples.back().change = now.x - _samples.back().at.x;
    _samples.push_back({now});
    const size_t changes = std::min(_samples.size() - 1, SMOOTHED_TICKS);
    double way = 0;
    for (size_t i = 0; i < changes; ++i) way += _samples[_samples.size() - 2 - i].change;
    _mapXSpeed = changes > 0 ? way / double(changes) : 0;
}

// The map's motion.

void WorldScrolling::mapMotionHandler() {
    if (_isDragging) followPointer();
    // A fast map closes the panel first; if one is still open after that, the map is held still.
    if (std::abs(_mapXSpeed) > SPEED_THAT_CLOSES_PANEL) worldMap.missions->unSelectMission();
    if (worldMap.missions->isMissionSelected()) return;

    bool hasMoved = _isDragging;
    if (std::abs(_mapXSpeed) > 1) {
        const double last = position();
        moveTo(last + _mapXSpeed);
        // moveTo stops at the borders, so an unchanged position means that the edge was reached.
        _mapXSpeed *= position() == last ? 0 : FRICTION; // at its edge, it has none
        hasMoved = true;
    } else {
        _mapXSpeed = 0;
    }
    showChapterTitle();
    // The limit is soft: the map can be pushed past it, but each tick takes back 15% of the
    // excess. With the limit at -1050 and the map at -1150, the next position is -1135. The last
    // pixel is left alone, so the pull comes to an end.
    if (const double overshoot = _mapMaxXScroll - position(); overshoot > 1) {
        moveTo(position() + overshoot * PULL_BACK);
        hasMoved = true;
    }
    if (!hasMoved) return;
    refreshTilesVisibility();
    worldMap.nodes->refreshMapObjects();
    worldMap.arrows->refreshTutorialArrowsPosition();
}

// The lower bound puts the map's right end at the view's right edge. Clamping needs a view that is
// no wider than the map.
void WorldScrolling::moveTo(double x) { worldMap.mcMapContentHolder->setX(std::clamp(x, worldMap.viewWidth() - Map::MAP_WIDTH, 0.0)); }

void WorldScrolling::setMaxXScroll() {
    const uint32_t chapterID = campaign().getChapterForSlot(worldMap.storyID(), worldMap.highestMissionAllowed());
    // In chapter 1 the limit is -50, in chapter 3 two tile widths and 50 more. The cast keeps the
    // unsigned chapter from wrapping when it is negated.
    _mapMaxXScroll = -(double(chapterID) - 1) * Map::TILE_WIDTH - PEEK;
}

void WorldScrolling::resetMapPositionToFocusedMission(bool clanBoss) {
    setMaxXScroll();
    if (clanBoss && worldMap.clanBoss->showClanBoss()) {
        const double x = -(worldMap.clanBoss->place().x - STAGE_WIDTH / 2);
        // Without a wider limit, mapMotionHandler would pull the map away from the boss again. The
        // smaller value is the one farther right.
        _mapMaxXScroll = std::min(_mapMaxXScroll, x);
        return moveTo(x);
    }
    const uint32_t storyID = worldMap.storyID();
    const bool wasFoughtHere = std::cmp_equal(user().currentStoryID, storyID); // and not in another campaign
    Ref<KrWorldMapLocationData> focused;
    // Candidates in order of preference: the mission last selected, the focused one, the
    // recommended one. The first that exists and is active wins, and a closed one makes room for
    // the next. If none is left, the map stays where it is.
    for (const int32_t slot : {user().getLastSelectedMissionSlot(storyID), wasFoughtHere ? campaign().getFocusedMissionSlot(storyID) : -1,
                               campaign().getRecommendedMissionSlot(storyID)}) {
        if (slot >= 0 && !focused) focused = place(slot);
        if (focused && !focused->isMissionActive(dataM->currentTime())) focused = nullptr; // a portal that has closed
    }
    if (focused) moveTo(worldMap.viewWidth() / 2 - focused->xPos);
}

void WorldScrolling::scrollTo(const KrWorldMapLocationData& place) {
    // The tween sets x directly and bypasses moveTo, so the target is clamped here. The speed is
    // cleared lest the map's own motion work against the tween.
    const double x = std::clamp(worldMap.viewWidth() / 2 - place.xPos, worldMap.viewWidth() - Map::MAP_WIDTH, 0.0);
    _mapXSpeed = 0;
    tween(*worldMap.mcMapContentHolder, &worldMap).seconds(0.3).to(X, x).eachStep([this] {
        worldMap.nodes->refreshMapObjects();
        refreshTilesVisibility();
    });
}

void WorldScrolling::createTitle() {
    if (_title) _title->removeMe();
    _title = make<KrWorldMapChapterTitleController>(worldMap);
    // No chapter has this number, so the next tick shows the title even if the map hasn't moved.
    _lastVisibleChapter = -1;
}
void WorldScrolling::hideTitle() {
    if (_title) _title->hideTitle();
}
bool WorldScrolling::isTitleShown() const { return _title && _title->isShown(); }

void WorldScrolling::showChapterTitle() {
    const double left = std::abs(position());
    // Takes the chapter whose start is nearest to the view's left edge, counted from 0: at 1.4
    // tile widths it is 1, at 1.6 it is 2.
    const int32_t chapter = left < Map::TILE_WIDTH / 2 ? 0 : int32_t(std::ceil((left - Map::TILE_WIDTH / 2) / Map::TILE_WIDTH));
    if (chapter == _lastVisibleChapter) return;
    // Noted even if the title is held back below, so it isn't made up for when that screen closes.
    _lastVisibleChapter = chapter;
    if (_title && !screensM->isScreenOpened(SCR_CLAN_BOSS_MISSION_DETAILS)) // whose panel would cover half of it
        _title->showTitle(campaign().getChapterName(uint32_t(chapter) + 1), TITLE_SECONDS);
}

// The landscape.

void WorldScrolling::createMapTiles() {
    if (!_mapTiles.empty()) return;
    const std::string prefix(landscape(worldMap.storyID()));
    for (uint32_t column = 0; column < Map::MAP_TILES_COLUMNS; ++column) {
        Ref<Clip> tile;
        try {
            tile = externalAssetsM->getAsset("general", prefix + std::to_string(column + 1));
        } catch (const std::exception&) { // a landscape may have less than its seven pictures
            tile = externalAssetsM->getAsset("general", prefix + "1");
        }
        // Tiles overlap by one pixel, which leaves no gap between them. They aren't attached yet,
        // unlike the road.
        tile->setPosition(column * (Map::TILE_WIDTH - 1), 0);
        _mapTiles.push_back(tile);
    }
    worldMap.roadsLayer->addChild(createRoad());
}

/// Each tile lies over the end of the one before it.
void WorldScrolling::refreshTilesVisibility() {
    int depth = 0;
    for (const auto& tile : _mapTiles) {
        const double x = tile->x() + position();
        const bool isVisible = x >= -Map::TILE_WIDTH && x <= worldMap.viewWidth();
        // The depth is the number of visible tiles before this one. A tile that comes in on the
        // left is thus put beneath those already there, and one on the right above them.
        if (isVisible && !tile->parent()) worldMap.terrainLayer->addChildAt(tile, depth);
        if (!isVisible) tile->removeFromParent();
        depth += isVisible;
    }
}

void WorldScrolling::detachTiles() {
    // The tiles stay in the list, so refreshTilesVisibility can attach them again.
    for (const auto& tile : _mapTiles) tile->removeFromParent();
}

/// From mission to mission, and narrow ways to those beside it. Each chapter has its own piece: only those in view are painted.
Ref<Node> WorldScrolling::createRoad() const {
    std::map<uint32_t, std::vector<Way>> chapters;
    Ref<KrWorldMapLocationData> last;
    for (const auto& next : places()) {
        if (!next || next->type != KrWorldMapLocationData::TYPE_MISSION || next->isDungeon()) continue;
        // A way belongs to the chapter where it ends. Only main missions become the next starting
        // point: for main A, side B and main C, this gives a narrow way from A to B and a wide one
        // from A to C.
        if (last) chapters[next->chapterID].push_back({positionOf(*last), positionOf(*next), next->mainPath});
        if (next->mainPath) last = next;
    }
    const auto road = make<Container>();
    for (const auto& [chapterID, ways] : chapters) road->addChild(drawWays(ways));
    return road;
}
