/*
 * Makes the map's nodes, numbers and stars when they are first needed and keeps them in lists by
 * slot. A refresh walks over the places and attaches what is in view, making it first if its list
 * has nothing there. Nodes and numbers that leave the view are only detached, while stars are
 * dropped and built again with the completion state of that moment. The marked and the outlined
 * slot are remembered apart from the nodes, so they outlast a removal of the nodes. Messages over
 * locked chapters have a list of their own and are rebuilt as a whole.
 */
#include "client/campaign/map/WorldNodes.h"

#include "client/campaign/KrScreenMissionWorldMap.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/campaign/map/WorldScrolling.h"
#include "client/campaign/widgets/KrWorldMapLockedChapterMessage.h"
#include "client/campaign/widgets/KrWorldMapPortal.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "runtime/time/Tween.h"

namespace {
using Campaign = KrSinglePlayerManager;
using Place = KrWorldMapLocationData;
using Map = KrScreenMissionWorldMap;

constexpr double VIEW_MARGIN = 30;
constexpr double NUMBER_BELOW = 40;
constexpr double LARGEST = 1.15, GROWTH = 0.03, SHRINKING = 0.015;
constexpr double SECONDS_AFTER_RELEASE = 2;

/// Shows a thing that may be there already, or takes it away and keeps it.
void attach(const Ref<Container>& layer, const Ref<Node>& node, bool isShown) {
    // A node that has a parent is left alone, so repeated refreshes don't change its depth in the
    // layer.
    if (isShown && !node->parent()) layer->addChild(node);
    if (!isShown) node->removeFromParent();
}
}

WorldNodes::WorldNodes(KrScreenMissionWorldMap& screen) : WorldMapSubject(screen) {}
WorldNodes::~WorldNodes() = default;

void WorldNodes::refreshMapObjects() {
    // The content moves left as the map scrolls, so its position is negated to get map
    // coordinates. At position -1000 with a view 800 wide, places from 970 to 1830 count as in
    // view.
    const double left = -worldMap.scrolling->position() - VIEW_MARGIN, right = left + worldMap.viewWidth() + 2 * VIEW_MARGIN;
    const bool hasModes = campaign().shouldUserBeExposedToMissionModes();
    const double now = dataM->currentTime();
    for (int32_t slot = 0; std::cmp_less(slot, places().size()); ++slot) {
        const auto location = place(slot);
        if (!location) continue;
        // A place that isn't active is neither made, attached nor detached here; only its
        // visibility is still set below.
        if (location->isMissionActive(now)) {
            const bool isInView = location->xPos >= left && location->xPos <= right;
            refreshNode(slot, *location, isInView);
            refreshMissionNumberView(slot, *location, isInView && location->mainPath);
            refreshMissionStarsView(slot, *location, isInView && hasModes && location->type == Place::TYPE_MISSION);
        }
        // Being attached and being visible are separate: the view decides the first, the chapter's
        // lock the second. Parts in a locked chapter are made all the same, so they only need to
        // be switched on when it opens.
        const bool isOpen = !campaign().isChapterLocked(worldMap.storyID(), location->chapterID);
        for (const Ref<Node>& part : {_mapObjects[slot], Ref<Node>(_missionNumbers[slot]), Ref<Node>(_missionStars[slot])})
            if (part) part->setVisible(isOpen);
    }
}

// Nodes.

void WorldNodes::refreshNode(int32_t slot, const KrWorldMapLocationData& location, bool isShown) {
    if (!_mapObjects[slot]) {
        if (!isShown) return;
        const auto node = makeNode(slot, location);
        node->setPosition(positionOf(location));
        _mapObjects.set(slot, node);
        // The outline may have been asked for while this slot had no node. Calling it again for
        // the same slot clears the filters and sets the glow on the new node.
        if (slot == _outlinedSlot) outline(slot);
    }
    attach(worldMap.nodesLayer, _mapObjects[slot], isShown);
}

Ref<Node> WorldNodes::makeNode(int32_t slot, const KrWorldMapLocationData& location) const {
    if (location.isDungeon()) return make<KrWorldMapPortal>(location);
    if (location.type == Place::TYPE_MISSION) return externalAssetsM->getAsset("general", missionPicture(slot, location));
    // An opened box becomes an empty container, not null, because refreshNode would take null for
    // a node still to be made and try again at each refresh.
    if (progressOf(slot) == Campaign::MAP_PROGRESS_COMPLETE) return make<Container>();
    return makeClip("mcWorldItemBoxGold");
}

std::string WorldNodes::missionPicture(int32_t slot, const KrWorldMapLocationData& location) const {
    // The first state that fits wins. A completed mission beside the main path doesn't get the
    // completed picture, but falls through to the later tests.
    const std::string_view state = progressOf(slot) == Campaign::MAP_PROGRESS_COMPLETE && location.mainPath ? "_completed"
                                   : campaign().getTauntBossLocationID(worldMap.storyID()) == slot          ? "_tauntBoss"
                                   : slot > worldMap.highestMissionAllowed()                                ? "_locked"
                                                                                                            : "_available";
    // Later lines override earlier ones, so a boss beats both the chapter and the difficulty. An
    // available mission of difficulty 2 without a boss gives "worldMapMissionRegular2A_available";
    // the same mission locked goes back to "1A".
    std::string_view variant = "1A";
    if (location.difficulty > 1 && state != "_locked") variant = "2A";
    if (location.difficulty == 1 && location.chapterID == 3) variant = "1B";
    if (!location.bossID.empty()) variant = location.chapterID == Place::LAST_CHAPTER ? "4B" : "4A";
    return "worldMapMissionRegular" + std::string(variant) + std::string(state);
}

void WorldNodes::replaceByNothing(int32_t slot) {
    if (const auto node = _mapObjects[slot]) node->removeFromParent();
    // The empty container keeps the slot filled, so the next refresh attaches it and doesn't make
    // the box again.
    _mapObjects.set(slot, make<Container>());
}

void WorldNodes::removeAll() {
    // Parts are taken off their layers before the lists are cleared, since afterwards nothing here
    // could find them to detach them. The marked and outlined slots stay as they are.
    for (const auto& node : _mapObjects)
        if (node) node->removeFromParent();
    for (const auto* parts : {&_missionNumbers, &_missionStars})
        for (const auto& part : *parts)
            if (part) part->removeFromParent();
    _mapObjects.clear();
    _missionNumbers.clear();
    _missionStars.clear();
    _shrinkingSlots.clear();
}

// Numbers and stars.

void WorldNodes::refreshMissionNumberView(int32_t slot, const KrWorldMapLocationData& location, bool isShown) {
    // The boss that taunts goes without a number. Changing the flag, and not returning, also
    // detaches a number that was made before.
    if (campaign().getTauntBossLocationID(worldMap.storyID()) == slot) isShown = false;
    if (!_missionNumbers[slot]) {
        if (!isShown) return;
        const auto number = makeClip("mcWorldMissionNumber");
        TextField& txtNumber = number->child("txtNumber");
        // Text and offset are set before the bitmap is made from the field. The slot in the
        // bitmap's name keeps the numbers of different slots apart.
        txtNumber.setText(std::to_string(location.displayNumber));
        txtNumber.moveBy(-1, 0);
        screensM->screenBitmaps->createMultipleTextsBitmap("worldMap_missionNumber" + std::to_string(slot), {&txtNumber}, "", *number);
        number->setPosition(location.xPos, location.yPos + NUMBER_BELOW);
        _missionNumbers.set(slot, number);
    }
    attach(worldMap.numbersLayer, _missionNumbers[slot], isShown);
}

void WorldNodes::refreshMissionStarsView(int32_t slot, const KrWorldMapLocationData& location, bool isShown) {
    const auto stars = _missionStars[slot];
    // Stars out of view are forgotten, so new ones read the completion state afresh. Those that
    // stay in view keep the state they were made with.
    if (stars && !isShown) {
        stars->removeFromParent();
        _missionStars.set(slot, nullptr);
    }
    if (stars || !isShown) return;
    _missionStars.set(slot, makeStars(slot, location));
    worldMap.starsLayer->addChild(_missionStars[slot]);
}

Ref<Container> WorldNodes::makeStars(int32_t slot, const KrWorldMapLocationData& location) const {
    const auto stars = make<Container>();
    const auto completed = campaign().getSlotCompleteState(worldMap.storyID(), slot);
    // Each star's child index is its mode, which doNewStarAnimation relies on. With three modes
    // the stars stand at x -22, 0 and 22, the middle one 6 pixels higher. The cast comes before
    // the subtraction because mode is unsigned and would wrap at 0.
    for (size_t mode = 0; mode < completed.size(); ++mode) {
        const auto star = makeClip("mcWorldMapStar");
        star->stopAt(completed[mode] ? "full" : "empty");
        star->setPosition((double(mode) - 1) * 22, mode == 1 ? -43 : -37);
        stars->addChild(star);
    }
    stars->setPosition(location.xPos, location.yPos - starsRaisedBy(slot, location));
    return stars;
}

// The height depends on what stands below: 12 over a portal, 0 over a plain mission, 18 over a
// boss, and 45 over the next boss while taunting is enabled.
double WorldNodes::starsRaisedBy(int32_t slot, const KrWorldMapLocationData& location) const {
    constexpr double PORTAL = 12;
    if (location.isDungeon()) return PORTAL;
    if (!location.isBossMission()) return 0;
    const bool taunts = campaign().tauntBossesOnCampaignMapEnabled() && campaign().getNextBossLocationID(worldMap.storyID()) == slot;
    return taunts ? 45 : 18;
}

void WorldNodes::doNewStarAnimation() {
    const auto stars = _missionStars[user().currentMissionSlot()];
    // Without stars, as when the mission is out of view, there is nothing to animate.
    if (!stars) return;
    const Ref<Clip> star = dynamic_cast<Clip*>(stars->childAt(int(user().currentMissionMode())));
    star->stopAt("empty");
    const Property white = tintBy(0xFFFFFF);
    // The star was built full already, so it is emptied first and filled again after 0.4 seconds.
    // It swells from 0.2 to 1.5 while whitening for 0.6 seconds, then settles in 0.3, which makes
    // 1.3 in all. The callback holds its own reference to the star, which may be dropped from the
    // list meanwhile.
    after(0.4, &worldMap, [this, star, white] {
        star->stopAt("full");
        tween(*star, &worldMap).seconds(0.6).from(SCALE, 0.2).to(SCALE, 1.5).from(white, 0).to(white, 0.5);
        tween(*star, &worldMap).delay(0.6).seconds(0.3).to(SCALE, 1).to(white, 0);
    });
}

// The node that stands out.

void WorldNodes::showMissionRollOverMarker(int32_t slot) {
    if (slot == _currentMouseOverMissionSlot) return;
    if (_currentMouseOverMissionSlot >= 0) _shrinkingSlots.push_back(_currentMouseOverMissionSlot);
    // A slot that is marked again while it still shrinks must leave that list, or each tick would
    // both shrink and grow it.
    std::erase(_shrinkingSlots, slot);
    _currentMouseOverMissionSlot = slot;
}

void WorldNodes::hideMissionRollOverMarker() {
    // The marked slot is handed over to the shrinking ones, so it eases back to its size. A second
    // call finds -1 and adds nothing.
    if (_currentMouseOverMissionSlot >= 0) _shrinkingSlots.push_back(_currentMouseOverMissionSlot);
    _currentMouseOverMissionSlot = -1;
    tooltip->hideToolTip();
}

void WorldNodes::outline(int32_t slot) {
    const int32_t before = std::exchange(_outlinedSlot, slot);
    // On a portal just the ring glows; other nodes glow whole.
    const auto partOf = [](Node& node) -> Node& {
        auto* portal = dynamic_cast<KrWorldMapPortal*>(&node);
        return portal ? portal->ring() : node;
    };
    // All filters of the earlier node are cleared, not the glow alone. This comes before the new
    // glow is set, so that outlining the same slot twice leaves it lit.
    if (const auto node = _mapObjects[before]) partOf(*node).changeEffects([](Effects& effects) { effects.filters.clear(); });
    if (const auto node = _mapObjects[slot])
        partOf(*node).changeEffects([](Effects& effects) { effects.filters = {Filter::glow(0xFFFFFF, 1, 6, 6, 16)}; });
}

void WorldNodes::resizingMapObjectsHandler() {
    // Shrinks and sorts out in one pass: a slot leaves the list once its node is back at scale 1
    // or no longer exists.
    std::erase_if(_shrinkingSlots, [this](int32_t slot) {
        const auto node = _mapObjects[slot];
        if (!node) return true;
        node->setScale(std::max(node->scaleX() - SHRINKING, 1.0));
        return node->scaleX() <= 1;
    });
    const auto node = _mapObjects[_currentMouseOverMissionSlot];
    // The limit is tested before the step, so the last step may pass it slightly. Growing from 1
    // takes about five ticks, shrinking back about ten.
    if (node && node->scaleX() < LARGEST) node->setScale(node->scaleX() + GROWTH);
}

// Chapters that aren't open yet.

void WorldNodes::initLockedChapterMessages() {
    // The old messages go first, so this can be called again at any time without doubling them.
    removeLockedChapterMessages();
    const uint32_t storyID = worldMap.storyID();
    for (uint32_t chapterID = 1; chapterID <= campaign().getTotalChapters(storyID); ++chapterID) {
        if (!campaign().isChapterLocked(storyID, chapterID)) continue;
        const auto message = make<KrWorldMapLockedChapterMessage>();
        _lockedChapters.push_back(message);
        // Chapters count from 1 and take one tile width each, so chapter 3 begins two widths in.
        // The message is centred in that tile.
        message->setPosition(Map::TILE_WIDTH * (chapterID - 1) + (Map::TILE_WIDTH - message->width()) / 2,
                             (Map::TILE_HEIGHT - message->height()) / 2);
        worldMap.nodesLayer->addChild(message);
        // The countdown ends two seconds after the release, so that the chapter already counts as
        // open when chapterUnlocked asks.
        message->initialize(getScreenText("chapterUnlocksIn"), campaign().getChapterReleaseDate(storyID, chapterID) + SECONDS_AFTER_RELEASE,
                            {&worldMap, [this] { chapterUnlocked(); }});
    }
}

void WorldNodes::removeLockedChapterMessages() {
    // The list is emptied before the first message is removed, so nothing that happens during
    // removal meets it half cleared.
    for (const auto& message : std::exchange(_lockedChapters, {})) message->removeMe();
}

void WorldNodes::chapterUnlocked() {
    // Shows the nodes of the opened chapter, then rebuilds the messages for those that are still
    // locked.
    refreshMapObjects();
    initLockedChapterMessages();
}
