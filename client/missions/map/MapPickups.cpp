/*
 * Shows what the player gains on the map: pickups that jump off their square, their icons in the
 * panel, gold and experience that fly up, and sparks over loot boxes. Other methods put entries
 * into lists, and tick moves each list on by one step and drops what has finished, so all
 * durations here are counted in calls of tick. Rewards take two steps: expectRewards notes them,
 * and createGoldReward and createXpReward later add them to the mission. With animations off the
 * gains still count, and just the moving pictures are left out.
 */
#include "client/missions/map/MapPickups.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItem.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/MissionNotes.h"
#include "client/missions/map/MapObjects.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/TextUtils.h"
#include "client/utils/VectorMath.h"
#include "runtime/base/Chance.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

namespace {
constexpr std::string_view LOOT = "loot", UPGRADE = "upgrade";
// Icons stand 40 apart until a row would be wider than 205, and then share that width.
constexpr double INTERFACE_PICKUPS_X_JUMP = 40, INTERFACE_PICKUPS_X_MAX = 205;

double between(double from, double to) { return from + chance() * (to - from); }
}

/// It jumps up, grows and vanishes.
struct MapPickups::KrBaseMapPickupData {
    enum class State { Wait, GoUp, Grow, Shrink };
    Ref<Clip> grp;
    uint32_t waitFrames = 0;
    // Reads waitFrames, so it must stay declared after it: members are initialized in the order of
    // their declaration. Whoever creates a pickup gives the wait, and the state follows from it.
    State state = waitFrames > 0 ? State::Wait : State::GoUp;
    uint32_t framesCounter = 0;

    void enter(State next) {
        state = next;
        // Each state counts from its own start. The handler adds one before it looks, so the first
        // tick of a state is 1.
        framesCounter = 0;
    }
};

/// It pops up where it belongs, and makes room for others.
struct MapPickups::InterfacePickup {
    enum class State { Wait, Grow, Shrink, Done };
    Ref<Clip> grp;
    double targetXPos = 0;
    State state = State::Wait;
    uint32_t framesCounter = 0;

    void animate() {
        struct Step {
            uint32_t ticks;
            double growth;
        };
        // One row for each state before Done, in the order of the enum, which serves as index. An
        // icon created at scale 0.1 waits 30 ticks, grows by 7 x 0.2 to 1.5 and shrinks by 4 x 0.1
        // to 1.1.
        constexpr Step STEPS[]{{30, 0}, {7, 0.2}, {4, -0.1}};
        // Done has no row in the table, so this must come before the lookup.
        if (state == State::Done) return;
        const auto [ticks, growth] = STEPS[int(state)];
        grp->setScale(grp->scaleX() + growth);
        if (++framesCounter < ticks) return;
        framesCounter = 0;
        state = State(int(state) + 1);
        // Matters at the end of the wait, when the hidden icon comes into view. Later calls change
        // nothing.
        grp->setVisible(true);
    }
    void glide() {
        // Covers 30% of the rest each tick and lands exactly once 1 or less is left.
        const double way = targetXPos - grp->x();
        grp->setX(std::abs(way) <= 1 ? targetXPos : grp->x() + 0.3 * way);
    }
};

struct MapPickups::FlyingReward {
    // Held here from the start, but it joins the screen after the delay and a few ticks more.
    Ref<Clip> item;
    uint32_t delayFrames = 0;
    uint32_t frameCounter = 0;
};

MapPickups::MapPickups(KrScreenMissionBaseMap& screen) : MapSubject(screen) {}
// Stands here, below the structs, because the lists can't destroy elements whose type isn't
// complete yet.
MapPickups::~MapPickups() = default;

void MapPickups::removeAll() {
    // The display holds the pictures too, so emptying a list isn't enough: each must also leave
    // its parent. The exchange empties the member before the loop runs over the old content.
    for (const auto& pickup : std::exchange(_mapPickups, {})) pickup.grp->removeFromParent();
    for (auto* icons : {&_loot, &_upgrades})
        for (const auto& icon : std::exchange(*icons, {})) icon.grp->removeFromParent();
    for (const auto& reward : std::exchange(_flyingRewards, {})) reward.item->removeFromParent();
    for (const auto& spark : std::exchange(_lootBoxSparks, {})) spark->removeFromParent();
    _lootBoxes.clear();
}

void MapPickups::tick() {
    mapPickupsHandler();
    interfacePickupsHandler();
    flyingRewardsHandler();
    lootBoxSparksHandler();
}

// From the map.

Ref<Clip> MapPickups::createIcon(std::string_view type, std::string_view name) const {
    constexpr std::string_view BY_MODE = "ABC";
    std::string picture = "icon_" + std::string(name);
    // Modes 0, 1 and 2 give the endings A, B and C. For any other mode at() throws.
    if (type == LOOT) picture += BY_MODE.at(map.mission().currentMissionMode());
    return externalAssetsM->getAsset("general", picture);
}

void MapPickups::createMapPickups(MapSquare square, std::string_view type, std::string_view name, uint32_t count) {
    constexpr uint32_t BETWEEN_TWO = 15;
    dataM->missionNotes->mission_destroyingMapObjectRow = uint32_t(square.row); // what the server gives for it, flies from here
    dataM->missionNotes->mission_destroyingMapObjectColumn = uint32_t(square.column);
    // Counts down, so that the one created last has no wait: three pickups wait 30, 15 and 0
    // ticks. With a count of 0 the square is still noted, but nothing appears.
    for (uint32_t i = count; i > 0; --i) createSpecificMapPickup(square, type, name, (i - 1) * BETWEEN_TWO);
}

void MapPickups::createSpecificMapPickup(MapSquare square, std::string_view type, std::string_view name, uint32_t waitFrames) {
    // Comes before the check for animations, since the panel must show the pickup either way.
    createSpecificInterfacePickup(type, name);
    if (!map.useAnimations()) return;
    const Ref<Clip> grp = createIcon(type, name);
    grp->setPosition(grid.centreOf(square));
    map.rowLayer(square.row).addChild(grp);
    _mapPickups.push_back({.grp = grp, .waitFrames = waitFrames});
}

void MapPickups::mapPickupsHandler() {
    using State = KrBaseMapPickupData::State;
    for (KrBaseMapPickupData& pickup : _mapPickups) {
        const uint32_t frame = ++pickup.framesCounter;
        switch (pickup.state) {
        case State::Wait:
            // The wait ends on this tick and the jump begins on the next.
            if (frame >= pickup.waitFrames) pickup.enter(State::GoUp);
            break;
        case State::GoUp:
            if (frame == 1) map.playSound("kitUsed", 1);
            // Slows down on the way up: 10, 8, 6, 4 and 2 make 30 in five ticks.
            pickup.grp->moveBy(0, -(12 - 2.0 * frame));
            if (frame == 5) pickup.enter(State::Grow);
            break;
        case State::Grow:
            pickup.grp->setScale(pickup.grp->scaleX() + 0.1);
            if (frame == 5) pickup.enter(State::Shrink);
            break;
        case State::Shrink:
            // Growing took it from 1 to 1.5, and seven steps of 0.2 bring it down to about 0.1,
            // where it is taken away.
            pickup.grp->setScale(pickup.grp->scaleX() - 0.2);
            if (frame == 7) pickup.grp->removeFromParent();
        }
    }
    // Having no parent is the sign that a pickup is finished. Erasing waits until the loop is
    // through, because it would invalidate the loop's iterators.
    std::erase_if(_mapPickups, [](const auto& pickup) { return !pickup.grp->parent(); });
}

// In the panel.

/// Around the middle line. Many move closer together.
void MapPickups::spread(InterfacePickups& icons, size_t gaps) const {
    // Up to six icons (five gaps, 205 / 5 = 41) keep the full 40. Seven have six gaps and stand
    // about 34 apart. A single icon has no gap, which is checked to avoid dividing by zero. Three
    // icons lie at -40, 0 and 40 from the middle.
    const double jump = std::min(INTERFACE_PICKUPS_X_JUMP, gaps > 0 ? INTERFACE_PICKUPS_X_MAX / double(gaps) : INTERFACE_PICKUPS_X_JUMP);
    const Node& pointer = map.mcLoot.child("mcLootPointer");
    for (size_t i = 0; i < icons.size(); ++i) icons[i].targetXPos = pointer.x() + (double(i) - double(gaps) / 2) * jump;
}

/// Loot has no icons: it is counted as gold.
void MapPickups::createSpecificInterfacePickup(std::string_view type, std::string_view name) {
    if (type != UPGRADE) return;
    const Node& pointer = map.mcUpgrades.child("mcUpgradesPointer");
    const bool isAnimated = map.useAnimations();
    const Ref<Clip> grp = createIcon(type, name);
    _upgrades.push_back({.grp = grp, .state = isAnimated ? InterfacePickup::State::Wait : InterfacePickup::State::Done});
    // The new icon is already in the list, so this also moves the targets of the others. They
    // glide there, while the new one is put straight on its place, which is why its position is
    // set afterwards.
    spread(_upgrades, _upgrades.size() - 1);
    grp->setPosition(_upgrades.back().targetXPos, pointer.y());
    grp->setScale(isAnimated ? 0.1 : 1);
    grp->setVisible(!isAnimated);
    map.mcUpgrades.addChild(grp);
}

void MapPickups::interfacePickupsHandler() {
    for (InterfacePickup& icon : _upgrades) {
        icon.animate();
        icon.glide();
    }
}

void MapPickups::removeIcon(InterfacePickups& icons, size_t slot) {
    // Also catches an empty list in removeLootPickup, where size() - 1 wraps round to the largest
    // number.
    if (slot >= icons.size()) return;
    icons[slot].grp->removeFromParent();
    icons.erase(icons.begin() + ptrdiff_t(slot));
    // Skipped for an empty list, for which size() - 1 would be no valid number of gaps.
    if (!icons.empty()) spread(icons, icons.size() - 1);
}

void MapPickups::removeUpgradeIcon(size_t slot) { removeIcon(_upgrades, slot); }
void MapPickups::removeLootPickup() { removeIcon(_loot, _loot.size() - 1); }

// Gives the slot under the pointer, as removeUpgradeIcon takes it, or -1 for none.
int32_t MapPickups::chosenUpgrade() {
    constexpr double REACH = 30;
    if (!map.isOnDisplay() || screensM->isScreenOpened(SCR_DISPLAY_REWARD)) return -1;
    // Brought into the panel's own coordinates, in which the icons are placed, so it stays right
    // while the panel slides.
    const Point pointer = map.mcUpgrades.fromGlobal(map.stage()->pointer());
    int32_t chosen = -1;
    double nearest = REACH;
    for (size_t i = 0; i < _upgrades.size(); ++i) {
        const double distance = getVectorSize(_upgrades[i].grp->x() - pointer.x, _upgrades[i].grp->y() - pointer.y);
        // Crowded icons can both be within reach, so the nearest wins: at distances 22 and 18 the
        // second is chosen. At exactly 30 nothing is.
        if (distance >= nearest) continue;
        nearest = distance;
        chosen = int32_t(i);
    }
    return chosen;
}

// Gold and experience.

void MapPickups::expectRewards(uint32_t gold, uint32_t xp, MapSquare square) {
    _createFlyingRewardGoldValue = gold;
    _createFlyingRewardXPValue = xp;
    _createFlyingRewardSquare = square;
}

void MapPickups::createGoldReward() {
    // Taking the value sets it to 0, so a second call pays nothing.
    const uint32_t gold = std::exchange(_createFlyingRewardGoldValue, 0);
    if (gold == 0) return;
    map.mission().mission_gold += int32_t(gold);
    createFlyingReward("mcFlyingGold", gold, _createFlyingRewardSquare);
    refreshLootGoldAndXp();
}

void MapPickups::createXpReward() {
    // Both start from the same square. The delay lets the gold rise before the experience appears,
    // or they would cover each other.
    constexpr uint32_t AFTER_THE_GOLD = 14;
    const uint32_t xp = std::exchange(_createFlyingRewardXPValue, 0);
    if (xp == 0) return;
    map.mission().mission_xp += int32_t(xp);
    createFlyingReward("mcFlyingXp", xp, _createFlyingRewardSquare, AFTER_THE_GOLD);
    refreshLootGoldAndXp();
}

void MapPickups::createFlyingReward(std::string_view clipName, uint32_t value, MapSquare square, uint32_t delayFrames) {
    if (!map.useAnimations()) return;
    const Ref<Clip> item = externalAssetsM->getAsset("general", clipName);
    TextField& text = item->child("textField");
    text.setText(TextUtils::getNumberWithComma(value));
    // RISE is the sum of the steps in flyingRewardsHandler: (19 + 18 + ... + 0) / 3 = 190 / 3,
    // about 63. Whoever changes that movement must change this too.
    constexpr double RISE = 190 / 3.0, HALF_HEIGHT = 20;
    const double highest = map.mcMapEffectsHolder.fromGlobal({0, KrScreenMissionBaseMap::TOP_BAR_BOTTOM}).y + HALF_HEIGHT;
    const Point centre = grid.centreOf(square);
    item->setPosition(centre.x, std::max(centre.y, highest + RISE)); // from the upper rows it would rise under the top bar
    _flyingRewards.push_back({.item = item, .delayFrames = delayFrames});
}

void MapPickups::flyingRewardsHandler() {
    constexpr int APPEARS = 4, FLIES_UNTIL = 24;
    for (FlyingReward& reward : _flyingRewards) {
        if (reward.delayFrames > 0) {
            --reward.delayFrames;
            continue;
        }
        const int frame = ++reward.frameCounter;
        // Becomes visible here for the first time. From then on the steps get shorter, from 19 / 3
        // down to 0, and after tick 24 it shrinks by 0.15 a tick until it is gone.
        if (frame == APPEARS)
            map.mcMapEffectsHolder.addChild(reward.item);
        else if (frame > APPEARS && frame <= FLIES_UNTIL)
            reward.item->moveBy(0, -(FLIES_UNTIL - frame) / 3.0);
        else if (frame > FLIES_UNTIL)
            reward.item->setScale(reward.item->scaleX() - 0.15);
    }
    // Those still waiting have their full scale and so stay in the list.
    std::erase_if(_flyingRewards, [](const FlyingReward& reward) {
        const bool isGone = reward.item->scaleX() <= 0.1;
        if (isGone) reward.item->removeFromParent();
        return isGone;
    });
}

void MapPickups::refreshLootGoldAndXp() {
    const auto show = [this](std::string_view name, int32_t amount) {
        Clip& clip = map.mcLoot.child(name);
        // An amount of 0 hides the whole clip, not just its number.
        clip.setVisible(amount > 0);
        TextField& text = clip.child("textField");
        text.setText(TextUtils::getNumberWithComma(amount));
    };
    show("mcGold", map.mission().mission_gold);
    show("mcXp", map.mission().mission_xp);
}

// What glitters over loot.

void MapPickups::createLootBoxArray() {
    // A list made once saves searching the grid on every tick. It isn't updated when loot is
    // taken, so it must be made again for each new map.
    _lootBoxes.clear();
    for (const MapSquare square : grid.squares())
        if (grid.typeAt(square) == LOOT) _lootBoxes.push_back(square);
}

void MapPickups::lootBoxSparksHandler() {
    constexpr int ONE_IN = 17;
    constexpr double SPREAD = 15;
    if (!map.useAnimations()) return;
    for (const MapSquare square : _lootBoxes) {
        // The list may still name squares whose loot is gone, hence the look for an object. Each
        // remaining box gets a spark on about one tick in 17.
        if (!map.objects->objectOn(square) || chance(ONE_IN) > 0) continue;
        const Ref<Clip> spark = externalAssetsM->getAsset("general", "Grp_itemBoxSpark");
        const Point at = grid.centreOf(square);
        spark->setPosition(at.x + between(-SPREAD, SPREAD), at.y + between(-SPREAD, SPREAD));
        map.mcMapEffectsHolder.addChild(spark);
        _lootBoxSparks.push_back(spark);
    }
    // Sparks lose 0.1 of their scale each tick, beginning with the one they are created on, and go
    // at 0.1 or less: about nine ticks from full size.
    std::erase_if(_lootBoxSparks, [](const Ref<Clip>& spark) {
        const bool isGone = spark->scaleX() <= 0.1;
        isGone ? spark->removeFromParent() : spark->setScale(spark->scaleX() - 0.1);
        return isGone;
    });
}
