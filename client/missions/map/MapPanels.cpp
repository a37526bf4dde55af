/*
 * Fills and drives what surrounds the mission map: the stat, pickup and loot panels, the mech
 * tabs, the abort buttons, the map's scale and the tutorial arrows. Setup takes the size and place
 * of icons from placeholders in the clips. After that, two handlers count their own calls:
 * interfaceMotionHandler slides the panels in once startSlidingIn has put them aside, and
 * mapArrowHandler shows the arrow that refreshTutorial has aimed. The chosen mech is kept in the
 * mission and not here, so the tabs can be drawn again from it after a battle.
 */
#include "client/missions/map/MapPanels.h"

#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/chat/KrChatData.h"
#include "client/chat/KrMiniChat.h"
#include "client/clans/raid/KrRaidData.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/widgets/KrBar.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/missions/KrMissionMechStats.h"
#include "client/missions/KrScreenMissionBaseMap.h"
#include "client/missions/map/MapMechValues.h"
#include "client/missions/map/MapPlayer.h"
#include "client/missions/map/MapReports.h"
#include "client/missions/map/MapWalking.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/utils/TextUtils.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"

namespace {
using Campaign = KrSinglePlayerManager;

constexpr uint32_t SEPARATOR_LINES = 4;
constexpr double SLIDE = 0.3, ARRIVED = 2, SMALLEST_SIZE = 8;
// Counts of interfaceMotionHandler that must be passed before a panel comes in, so that they
// follow one another: stats move from count 11, pickups from 16, loot from 21.
constexpr uint32_t PANELS_START = 10, UPGRADES_START = 15, LOOT_START = 20;
constexpr uint32_t ARROW_TICKS = 30, ARROW_DELAY = 120;
constexpr double CHAT_MOVE = 35;

struct Scale {
    double scale, move;
};
/// So that it fills the place between the panels and the edge.
Scale scaleFor(int32_t squares) {
    // Takes the longer side of the grid. Six squares have no case of their own and get the default
    // 0.85, as does anything below 3 or above 14. The second number is a vertical shift, negative
    // being up.
    switch (squares) {
    case 3:
        return {1.5, 0};
    case 4:
        return {1.25, 0};
    case 5:
        return {1.05, 0};
    case 7:
        return {0.78, 0};
    case 8:
        return {0.72, -10};
    case 9:
        return {0.63, -15};
    default:
        return squares >= 10 && squares <= 14 ? Scale{0.58, -14} : Scale{0.85, 0};
    }
}

// The name is both what initMechTabs looks up and what mechTabHit compares, so the two must go on
// sharing this function.
std::string hitArea(uint32_t mechID) { return "mcTab" + std::to_string(mechID) + "HitArea"; }

// Each call covers 30% of what is left, so the panel slows down as it arrives: from 300 away it is
// at 210, then 147, and so on. Without the jump over the last 2 it would only creep nearer, and
// isUpgradesBarVisibleInScreen, which compares with the exact hidden place, would go on saying
// yes.
void glide(Node& panel, double target) {
    const double left = target - panel.x();
    panel.setX(std::abs(left) < ARRIVED ? target : panel.x() + left * SLIDE);
}
}

// Each panel's home is read from its clip right here, so the screen must still have its panels
// where they belong when this object is made.
MapPanels::MapPanels(KrScreenMissionBaseMap& screen)
    : MapSubject(screen), mcMapArrow(screen.child("mcMapArrow")),
      mcTutorialArrow_usePickup(screen.child("mcTutorialArrow_usePickup")), _panels{{{screen.mcMechStats},
                                                                                     {screen.mcUpgrades},
                                                                                     {screen.mcLoot}}} {
    // The arrows lie over things the player clicks, so neither they nor their parts may catch the
    // pointer.
    for (Clip* arrow : {&mcMapArrow, &mcTutorialArrow_usePickup}) {
        arrow->setTakesInput(false);
        arrow->setChildrenTakeInput(false);
    }
    TextUtils::outline(screen.mcMechStats.child("txtHP"), TextUtils::CLOSED);
}

void MapPanels::initialize(bool fromBattle) {
    initMiniChat();
    createIconFromSizer("mcSizer_iconHP", "mcHP", "icon_HP");
    initializeBar("mcBarHP");
    createIconFromSizer("mcSizer_iconEnergy", "mcEnergy", "icon_energy");
    createIconFromSizer("mcSizer_iconEnergyRegeneration", "mcEnergyRegeneration", "icon_energyRegeneration");
    createIconFromSizer("mcSizer_iconHeat", "mcHeat", "icon_heat");
    createIconFromSizer("mcSizer_iconHeatCooling", "mcHeatCooling", "icon_heatCooling");
    createIconFromSizer("mcSizer_iconBullets", "mcBullets", "icon_bullets");
    initializeBar("mcBarBullets");
    createIconFromSizer("mcSizer_iconRockets", "mcRockets", "icon_rockets");
    initializeBar("mcBarRockets");
    initMechTabs(fromBattle);
    map.btnAbort.setContent(externalAssetsM->getAsset("general", "interface_quit", 0, 0, true));
}

/// Who comes back with his first pickup hasn't learned to use it.
void MapPanels::reset() {
    // The lesson is for the second tutorial map (slot 1) and exactly one pickup held. With none
    // there is nothing to use, and with two or more it is over.
    const bool isLesson = map.useAnimations() && tutorialM->isTutorialActive() && map.mission().currentMissionSlot() == 1 &&
                          map.mission().mission_upgrades.size() == 1;
    if (isLesson)
        startFirstUpgradeTutorial();
    else
        endFirstUpgradeTutorial();
}

// The placeholder gives size and position, and stays in the panel. The icon gets a name of its own
// so that it can be looked up like the clip's other children.
void MapPanels::createIconFromSizer(std::string_view placeholder, std::string_view name, std::string_view picture) {
    const Node& place = map.mcMechStats.child(placeholder);
    const auto icon = externalAssetsM->getAsset("general", picture, place.width(), place.height(), true);
    icon->setName(name);
    icon->setPosition(place.position());
    map.mcMechStats.addChild(icon);
}

void MapPanels::initializeBar(std::string_view name) {
    KrBar& bar = map.mcMechStats.child(name);
    bar.initialize(KrBar::COLOR_YELLOW, "right");
    // Four lines make five equal parts, hence the division by 5: a bar 100 wide gets a step of 20.
    bar.addSeparateorLines(bar.width() / (SEPARATOR_LINES + 1));
}

void MapPanels::setTexts() {
    const auto set = [&](Clip& clip, std::string_view field, std::string_view text) {
        static_cast<TextField&>(clip.child(field)).setText(getScreenText(text));
    };
    set(map.mcMechStats, "txtStats", "stats");
    set(map.mcUpgrades, "txtUpgrades", "upgrades");
    set(map.mcLoot, "txtLoot", "loot");
    set(map.child("mcCompleted1"), "txtTitle", "missionCompleted1");
    set(map.child("mcCompleted2"), "txtTitle", "missionCompleted2");
    set(map.child("mcSaving"), "txtSaving", "saving");
    map.btnAbortWithText.setText(getScreenText("abort"));
    setTabTexts();
}

// Tabs of the mechs.

Clip* MapPanels::tabs() const {
    // Callers must be ready for null, which stands for a single mech. Two mechs have their own
    // clip, and any higher number uses the one for three.
    const uint32_t mechs = map.zelmoraPerPlayer();
    if (mechs < 2) return nullptr;
    return map.mcMechStats.child(mechs == 2 ? "mcMech2V2Tabs" : "mcMech3V3Tabs");
}

void MapPanels::initMechTabs(bool fromBattle) {
    // After a battle the earlier choice stands, unless none was made yet (0). On a fresh map the
    // mission picks a living mech.
    if (!fromBattle || map.mission().missionCurrentMechID == 0) map.mission().missionCurrentMechID = map.mission().getMissionLiveMechID();
    // Both sets are hidden first, so that at most the one fitting this mission is seen afterwards.
    for (const char* name : {"mcMech2V2Tabs", "mcMech3V3Tabs"}) static_cast<Node&>(map.mcMechStats.child(name)).setVisible(false);
    Clip* shown = tabs();
    static_cast<Clip&>(map.mcMechStats.child("mcBackground")).stopAt(shown ? "severalMechs" : "oneMech");
    static_cast<Node&>(map.mcMechStats.child("txtStats")).setVisible(!shown);
    if (!shown) return;
    shown->setVisible(true);
    // All areas share one handler, which tells them apart by name.
    for (uint32_t mechID = 1; mechID <= map.zelmoraPerPlayer(); mechID++)
        static_cast<Node&>(shown->child(hitArea(mechID))).on(POINTER_CLICK, &map, &KrScreenMissionBaseMap::mechTabHit);
    setTabTexts();
    refreshMechTabs();
}

void MapPanels::setTabTexts() {
    Clip* shown = tabs();
    const uint32_t mechs = map.zelmoraPerPlayer();
    // There is one clip for each possible selection, and each holds the captions of all tabs:
    // three mechs mean 3 x 3 = 9 fields to fill. Without tabs the loop doesn't start.
    for (uint32_t selected = 1; shown && selected <= mechs; selected++)
        for (uint32_t mechID = 1; mechID <= mechs; mechID++) {
            const std::string number = std::to_string(mechID);
            Clip& tab = shown->child("mcTab" + std::to_string(selected) + "Selected");
            // Two tabs have room for a phrase with the number in it, three show the bare number.
            const std::string text = mechs == 2 ? TextChanges::fillText(getSpecificText("hanger_mechID"), {{"%ID%", number}}) : number;
            TextField& caption = tab.child("txtTab" + number);
            caption.setText(text);
            TextUtils::shrinkToOneRow(caption, SMALLEST_SIZE); // Arabic has longer ones
        }
}

/// Whoever leaves a battle while one of his mechs falls hasn't sent in another.
void MapPanels::goOnWithNextMech() {
    map.mission().missionCurrentMechID = map.mission().getMissionLiveMechID();
    refreshMechTabs();
}

/// A tab can't be chosen when its mech has fallen, and is pale.
void MapPanels::refreshMechTabs() {
    constexpr double PALE = 0.3;
    const Clip* shown = tabs();
    const auto& mechs = map.mission().mission_mechStats;
    for (uint32_t selected = 1; shown && selected <= map.zelmoraPerPlayer(); selected++) {
        Clip& tab = shown->child("mcTab" + std::to_string(selected) + "Selected");
        // Exactly the clip drawn for the current mech stays visible. Ids start at 1, so an id of 0
        // would leave all of them hidden.
        tab.setVisible(selected == map.mission().missionCurrentMechID);
        for (uint32_t mechID = 1; mechID <= map.zelmoraPerPlayer(); mechID++) {
            // Ids count from 1 and the list from 0. A mech without stats in the list isn't taken
            // for fallen.
            const bool hasFallen = mechID <= mechs.size() && mechs[mechID - 1]->hp <= 0;
            static_cast<Node&>(tab.child("txtTab" + std::to_string(mechID))).setAlpha(hasFallen ? PALE : 1);
        }
    }
}

// An area whose name fits no tab of this mission is ignored.
void MapPanels::mechTabHit(const Node& area) {
    for (uint32_t mechID = 1; mechID <= map.zelmoraPerPlayer(); mechID++)
        if (area.hasName(hitArea(mechID))) return mechTabClicked(mechID);
}

/// The figure changes in the middle of its step.
void MapPanels::mechTabClicked(uint32_t mechID) {
    PlayerCampaign& mission = map.mission();
    // No change while the map is being saved or the autopilot blocks, and clicking the current
    // mech again does nothing, so the figure isn't built anew for no reason.
    if (map.isSaving() || map.walking->activeAutoPilotBlock() || mechID == mission.missionCurrentMechID) return;
    // The size is checked before the list is read, since a tab may exist without stats behind it.
    // Fallen mechs are refused here, as paleness alone doesn't stop a click.
    if (mechID > mission.mission_mechStats.size() || mission.mission_mechStats[mechID - 1]->hp <= 0) return;
    mission.missionCurrentMechID = mechID;
    map.mechValues->refreshCurrentMechStats();
    constexpr bool KEEP_PLACE = true;
    map.player->createPlayerMech(false, false, KEEP_PLACE);
    map.player->createTeleportEffectOnPlayerMech();
}

// Around the map.

void MapPanels::setupAbortButtons() {
    // The tutorial shows neither button. Otherwise exactly one appears: the small one where
    // autopilot is allowed, the one with text where it isn't.
    const bool isShown = !tutorialM->isTutorialActive(), hasAutopilot = dataM->gameOptions->isAutopilotAllowed();
    map.btnAbort.setVisible(isShown && hasAutopilot);
    map.btnAbortWithText.setVisible(isShown && !hasAutopilot);
    if (isShown) map.enableAbortButtons(true);
}

void MapPanels::setMissionColor() {
    PlayerCampaign& mission = map.mission();
    // The first match wins: the dungeon theme goes before a raid, and a raid before the mission's
    // mode. In a raid the level decides, so up to 1 is normal, 2 and 3 are hard, and 4 onwards is
    // insane.
    const auto colour = [&]() -> uint32_t {
        if (mission.mission_themeID == Campaign::UNICORN_DUNGEON_THEME_ID) return 1;
        if (dataM->raidData->isRaidInProgress()) {
            const uint32_t level = dataM->raidData->currentLevel;
            return level <= 1 ? Campaign::MISSION_COLOR_NORMAL : level <= 3 ? Campaign::MISSION_COLOR_HARD : Campaign::MISSION_COLOR_INSANE;
        }
        if (mission.currentMissionMode() == Campaign::MISSION_MODE_HARD) return Campaign::MISSION_COLOR_HARD;
        return mission.currentMissionMode() == Campaign::MISSION_MODE_INSANE ? Campaign::MISSION_COLOR_INSANE
                                                                             : Campaign::MISSION_COLOR_NORMAL;
    };
    mission.mission_colorID = colour();
}

void MapPanels::setMapScale() {
    // The longer side decides, so that the whole grid fits: 8 rows by 6 columns are scaled as 8,
    // with 0.72 and a shift of -10.
    const Scale fitting = scaleFor(std::max(grid.rows(), grid.columns()));
    // The scale is absolute and may be set repeatedly, but moveBy adds up. The flag lets the first
    // call alone move the holders, or they would climb with each further one.
    const double move = std::exchange(_isMoved, true) ? 0 : fitting.move;
    for (Container* holder : {&map.mcMapHolder, &map.mcMapEffectsHolder}) {
        holder->setScale(fitting.scale);
        holder->moveBy(0, move);
    }
}

void MapPanels::initMiniChat() {
    // What child() returns converts itself to the type wanted. No variable states that type here,
    // so the conversion is called by name.
    map.child("miniChat").operator KrMiniChat&().initialize();
    if (!dataM->chatData->useCampaignChat()) return;
    // Map and effects move together, or explosions and rewards would miss their squares. This adds
    // to the shift of setMapScale: 8 squares with the campaign chat end up 35 + 10 = 45 higher.
    for (Container* holder : {&map.mcMapHolder, &map.mcMapEffectsHolder}) holder->moveBy(0, -CHAT_MOVE);
}

// Sliding in.

void MapPanels::startSlidingIn() {
    _interfaceMotionFrameCounter = 0;
    for (const Panel& panel : _panels) panel.clip.setX(panel.home - INTERFACE_X_JUMP);
}

void MapPanels::interfaceMotionHandler() {
    // Nothing is counted while the black screen is up, so the slide isn't wasted behind it.
    if (screensM->screenBlack()->isActive()) return;
    // The count stops at 21, just past the last start, and so can't overflow on a map that stays
    // open for long.
    if (_interfaceMotionFrameCounter <= LOOT_START) _interfaceMotionFrameCounter++;
    if (_interfaceMotionFrameCounter <= PANELS_START) return;
    const auto& [stats, upgrades, loot] = _panels;
    const PlayerCampaign& mission = map.mission();
    glide(stats.clip, stats.home);
    // Once the last pickup is used the panel slides out again, and a new one brings it back. Stats
    // and loot have no such way out.
    if (mission.mission_upgrades.empty())
        glide(upgrades.clip, upgrades.home - INTERFACE_X_JUMP);
    else if (_interfaceMotionFrameCounter > UPGRADES_START)
        glide(upgrades.clip, upgrades.home);
    const bool hasLoot = !mission.mission_loot.empty() || mission.mission_gold > 0 || mission.mission_xp > 0;
    if (hasLoot && _interfaceMotionFrameCounter > LOOT_START) glide(loot.clip, loot.home);
}

// Also true while the panel is still on its way, in or out.
bool MapPanels::isUpgradesBarVisibleInScreen() const { return _panels[1].clip.x() > _panels[1].home - INTERFACE_X_JUMP; }

// The tutorial.

void MapPanels::startFirstUpgradeTutorial() {
    // The flag does more than start the animation: while it is set, findTarget gives no target on
    // the second map, so the two arrows don't compete.
    _firstUpgradeTutorial = true;
    mcTutorialArrow_usePickup.stopAt("animOn");
}

void MapPanels::endFirstUpgradeTutorial() {
    _firstUpgradeTutorial = false;
    mcTutorialArrow_usePickup.stopAt("animOff");
}

void MapPanels::refreshTutorial() {
    // Cleared before any return below, so that a forced square from an earlier call can't hold the
    // player.
    map.walking->tutorialForceMovement.reset();
    const int32_t slot = map.mission().currentMissionSlot();
    if (!map.useAnimations() || !tutorialM->isTutorialActive() || slot < 0 || slot > 1) return;
    const auto target = findTarget(slot);
    if (!target) return hideMapArrow();
    // The first map shows the way with no extra delay and also forces the step. The second gives
    // the player time to find it and leaves him free.
    showMapArrow(*target, slot == 0 ? 0 : ARROW_DELAY);
    if (slot == 0) map.walking->tutorialForceMovement = target;
}

/// The nearest of what is to be done next. The boss of the first map is what stands behind its last cover.
std::optional<MapSquare> MapPanels::findTarget(int32_t slot) const {
    const auto all = [&](std::initializer_list<std::string_view> types) {
        std::vector<MapSquare> found;
        for (const MapSquare square : grid.squares())
            if (std::ranges::count(types, grid.typeAt(square)) > 0) found.push_back(square);
        return found;
    };
    const auto enemies = all({"enemy"}), structures = all({"structure", "crate"}), loot = all({"loot"});
    const auto choose = [&]() -> const std::vector<MapSquare>& {
        // The first map goes by kind: cover first, then enemies, then loot, each until none is
        // left.
        if (slot == 0) return !structures.empty() ? structures : !enemies.empty() ? enemies : loot;
        // The second map goes by how many are left. Two enemies come first, then a single
        // structure, then a single enemy, and loot in all other cases. With one enemy and one
        // structure the arrow points to the structure.
        if (enemies.size() == 2) return enemies;
        if (structures.size() == 1) return structures;
        return enemies.size() == 1 ? enemies : loot;
    };
    const auto& candidates = choose();
    // An empty list must end here, since the result of min_element is dereferenced below.
    if (candidates.empty() || (slot == 1 && _firstUpgradeTutorial)) return std::nullopt;
    const MapSquare player = map.walking->playerSquare();
    // Distances are compared in rounded tenths: 2 rows and 1 column away is 2.236, which counts as
    // 22. On a tie the square that comes first in the grid's order wins.
    return *std::ranges::min_element(candidates, {}, [&](MapSquare square) {
        return std::floor(10 * std::hypot(square.row - player.row, square.column - player.column) + 0.5);
    });
}

void MapPanels::showMapArrow(MapSquare square, uint32_t delay) {
    // The arrow starts switched off in the layer of the target's row, and mapArrowHandler switches
    // it on later. Aiming anew restarts both counts.
    mcMapArrow.setPosition(grid.centreOf(square));
    mcMapArrow.stopAt("animOff");
    map.rowLayer(square.row).addChild(&mcMapArrow);
    _mapArrowHandler = true;
    _mapArrowFrameCounter = 0;
    _mapArrowDelayFrames = delay;
}

void MapPanels::hideMapArrow() {
    _mapArrowHandler = false;
    mcMapArrow.stopAt("animOff");
}

void MapPanels::mapArrowHandler() {
    if (!_mapArrowHandler || !map.useAnimations()) return;
    if (_mapArrowDelayFrames > 0) _mapArrowDelayFrames--;
    // Both counts run side by side and the longer one decides. Without a delay the arrow appears
    // on tick 31, with a delay of 120 on tick 120. Then the handler rests until the next
    // showMapArrow.
    if (++_mapArrowFrameCounter <= ARROW_TICKS || _mapArrowDelayFrames > 0) return;
    mcMapArrow.stopAt("animOn");
    _mapArrowHandler = false;
}
