/*
 * Runs the player's base: it draws what stands at each place, keeps track of the chosen one and
 * opens the ring menu over it. Choices in the ring go on to the orders, and the lesson is told of
 * steps that matter to the tutorial. When the base changes, the displays are thrown away and built
 * anew from the manager's data; only the chosen position outlives this, and is applied to the new
 * display. A message each second keeps prices up to date and starts a rebuild when the next event
 * is due.
 */
#include "client/base/KrScreenBaseBuildingMain.h"

#include "client/base/BaseLesson.h"
#include "client/base/BaseOrders.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/TouchDispatch.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/display/Stage.h"
#include "runtime/input/PointerEvent.h"

#include <algorithm>
#include <numeric>

namespace {
const ScreenClass<KrScreenBaseBuildingMain> KR_SCREEN_BASE_BUILDING_MAIN;

using Rules = KrBaseBuildingDB;
using Menu = KrBaseBuildingFlowerMenu;
constexpr double MENU_ABOVE_FOOT = 60, FLOOR_BEYOND_STAGE = 100;
// These depend on this screen and are closed with it.
constexpr std::string_view SCREENS_ABOVE[]{SCR_BASE_BUILDING_ITEM_FACTORY, SCR_BASE_BUILDING_STRUCTURE_INFO,
                                           SCR_BASE_BUILDING_STRUCTURES_MENU};

// Gives the name of the clip for a structure type. Type 0, an empty place, gets the placeholder,
// and so does a type not listed here; a new type needs its own case.
std::string_view designOf(uint32_t type) {
    switch (type) {
    case Rules::STRUCTURE_TYPE_HQ:
        return "KrBaseBuildingHQ";
    case Rules::STRUCTURE_TYPE_GOLD_MINE:
        return "KrBaseBuildingGoldMine";
    case Rules::STRUCTURE_TYPE_ITEM_FACTORY:
        return "KrBaseBuildingItemFactory";
    default:
        return "KrBaseBuildingStructurePlaceHolder";
    }
}
}

// Orders and lesson get this screen by reference and live as long as it does. Handlers end in the
// screen's own methods, operations go straight to the orders.
KrScreenBaseBuildingMain::KrScreenBaseBuildingMain()
    : orders(std::make_unique<BaseOrders>(*this)), lesson(std::make_unique<BaseLesson>(*this)) {
    handler("backClicked", &KrScreenBaseBuildingMain::backClicked);
    handler("infoClosed", &KrScreenBaseBuildingMain::deselectStructure);
    handler("buildStructureCanceled", &KrScreenBaseBuildingMain::deselectStructure);
    handler("openHQUpgrade", &KrScreenBaseBuildingMain::openHQUpgrade);
    // Names that other screens send; the last four come from the rows of the item factory and
    // carry the row's level.
    operation("upgradeClicked", *orders, &BaseOrders::upgradeClicked);
    operation("buildGoldMine", *orders, &BaseOrders::buildGoldMine);
    operation("buildItemFactory", *orders, &BaseOrders::buildItemFactory);
    operation("notifyBuildItemRequested", *orders, &BaseOrders::notifyBuildItemRequested);
    operation("notifyAddItemToQueueRequested", *orders, &BaseOrders::notifyAddItemToQueueRequested);
    operation("notifyRemoveItemFromQueueRequested", *orders, &BaseOrders::notifyRemoveItemFromQueueRequested);
    operation("notifySkipBuildItemQueueRequested", *orders, &BaseOrders::notifySkipBuildItemQueueRequested);
}
KrScreenBaseBuildingMain::~KrScreenBaseBuildingMain() = default;

void KrScreenBaseBuildingMain::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("baseBuilding");
    btnClose.on(HIT, this, &KrScreenBaseBuildingMain::backClicked);
    mcFloorHolder.addChild(externalAssetsM->getAsset("general", "Grp_missionFloor1", STAGE_WIDTH, STAGE_HEIGHT + FLOOR_BEYOND_STAGE, true));
    mcYard.on(POINTER_CLICK, this, &KrScreenBaseBuildingMain::groundClicked);
    // The places in the design only give position and size to the displays, so they are never
    // shown themselves.
    for (uint32_t position = 0; position < NUM_OF_LOCATIONS; ++position) place(position).setVisible(false);
    // The lesson is prepared before the displays are first built and begun only at the end, when
    // displays, ring and subscriptions are there for it to use.
    lesson->prepareScreenForTutorial();
    buildLocations();
    mcFlowerMenu.init({this, &KrScreenBaseBuildingMain::flowerMenuButtonClicked});
    sub(MESSAGE_BASE_BUILDING_STATE_MODIFIED, &KrScreenBaseBuildingMain::stateModified);
    sub(MESSAGE_SECOND_PASSED, &KrScreenBaseBuildingMain::handleSecondPassed);
    sub(MESSAGE_SCREEN_CLOSED, &KrScreenBaseBuildingMain::screenClosed);
    sub(MESSAGE_SHOP_CLOSED, &KrScreenBaseBuildingMain::refreshScreen); // more can be paid now
    // The displays are also taken down when the screen leaves the stage.
    on("removed", this, &KrScreenBaseBuildingMain::removeDisplays);
    lesson->begin();
}

void KrScreenBaseBuildingMain::notifyRemoved() {
    KrBaseScreen::notifyRemoved();
    lesson->end();
    for (const std::string_view screen : SCREENS_ABOVE) screensM->removeScreen(screen);
}

// During the tutorial the lesson decides whether the player may go.
void KrScreenBaseBuildingMain::backClicked() {
    if (lesson->isInTutorial() && !lesson->mayLeave()) return;
    screensM->screenTransitionsManager()->mainMenu();
}

// The places.

Node& KrScreenBaseBuildingMain::place(uint32_t position) const { return child("mcLoc" + std::to_string(position)); }

/// What stands further back is covered by what stands before it.
void KrScreenBaseBuildingMain::buildLocations() {
    // Makes a display for each place, whether built on or not, and expects that the old ones are
    // gone: refreshScreen() removes them first.
    const KrBaseBuildingManager& base = *dataM->baseBuildingManager;
    std::array<uint32_t, NUM_OF_LOCATIONS> positions;
    std::iota(positions.begin(), positions.end(), 0);
    const auto foot = [this](uint32_t position) { return place(position).y() + place(position).height(); };
    // Sorted by the lower edge, smallest first, because later children are drawn over earlier
    // ones. A place ending at 300 is added before one ending at 420 and is covered by it. Equal
    // edges keep the order of their numbers, so the picture does not change between rebuilds.
    std::ranges::stable_sort(positions, {}, foot);
    for (const uint32_t position : positions) {
        const KrBaseBuildingStructureData data(position);
        const Ref<Clip> clip = makeClip(designOf(data.type));
        auto& display = dynamic_cast<KrBaseBuildingStructureDisplay&>(*clip);
        _structureDisplays[position] = &display;
        // The display stands with its middle at the foot of the place, and not at the place's
        // corner.
        display.setPosition(place(position).x() + place(position).width() / 2, foot(position));
        // The signs hang in a holder of their own, not in the display, so they need its position
        // copied.
        display.signs.setPosition(display.position());
        (data.type == 0 ? mcStructurePlacementsHolder : mcStructuresHolder).addChild(clip);
        mcSignsHolder.addChild(&display.signs);
        display.initialize(data, {this, &KrScreenBaseBuildingMain::structureClicked}, {this, &KrScreenBaseBuildingMain::collectClicked});
    }
    // Read again with each rebuild, so that handleSecondPassed() waits for the next event and not
    // for the one just handled.
    _nextEventTime = base.getNextEventTime();
}

void KrScreenBaseBuildingMain::removeDisplays() {
    // The pointer is cleared before the display is removed, so a second call finds nothing to do.
    // This can happen, as both a refresh and the "removed" event come here.
    for (auto& display : _structureDisplays)
        if (const auto old = std::exchange(display, nullptr); old && old->parent()) old->removeMe();
}

// The order counts: the displays must be new before the chosen one is marked again, and the
// lesson's arrow comes last because it may need what was just built.
void KrScreenBaseBuildingMain::refreshScreen() {
    removeDisplays();
    buildLocations();
    orders->refreshItemFactory();
    orders->refreshSkipQuestion();
    refreshChosen();
    lesson->refreshTutorialArrowIfNeeded();
}

// If the base is no longer open to the player, the screen is left, though the lesson may still
// hold the player here.
void KrScreenBaseBuildingMain::newPlayerData() { dataM->baseBuildingManager->isEnabled() ? refreshScreen() : backClicked(); }

// An open question may be about a base that has changed since, so it is closed before the refresh.
void KrScreenBaseBuildingMain::stateModified() {
    screensM->screenConfirmation()->closeUnlessUrgent();
    refreshScreen();
}

void KrScreenBaseBuildingMain::handleSecondPassed() {
    orders->refreshSkipQuestion();
    // The data is read anew each second, because the price to skip falls with the time left.
    if (_selectedStructurePosition != NO_STRUCTURE_SELECTED)
        mcFlowerMenu.showSkipPrice(KrBaseBuildingStructureData{uint32_t(_selectedStructurePosition)}.skipCostTokens());
    // 0 means that nothing is due. With an event at 500, second 499 stops here and second 500
    // rebuilds.
    if (_nextEventTime == 0 || dataM->currentTime() < _nextEventTime) return;
    // Comes before the refresh, so that the rebuilt displays can show what the lesson does here.
    lesson->keepCrafting();
    refreshScreen();
}

void KrScreenBaseBuildingMain::screenClosed(Value message) {
    // Other screens closing are of no interest. After the item cards, the factory is closed before
    // the lesson goes on.
    if (message["screen"].text() != SCR_ITEM_CARDS) return;
    screensM->removeScreen(SCR_BASE_BUILDING_ITEM_FACTORY);
    lesson->itemCardsClosed();
}

// Choosing one, and what to do with it.

void KrScreenBaseBuildingMain::structureClicked(uint32_t position) {
    screensM->touchDispatch->ignoreSecondTap(); // it would close the ring, open it again, or choose from it
    // A tap on the chosen place closes its ring. The positions differ in sign, and cmp_equal keeps
    // the value for no choice from matching a real place.
    if (std::cmp_equal(position, _selectedStructurePosition)) return deselectStructure();
    // Done before the checks below, so that a place that cannot be built on leaves nothing chosen
    // and no ring open.
    deselectStructure();
    const KrBaseBuildingStructureData data(position);
    // On an empty place without permission to build, the player is told which headquarters level
    // opens the next structure, or that there are no more to open.
    if (data.type == 0 && !data.canBuild) {
        const uint32_t level = dataM->baseBuildingManager->getHQLevelToUnlockNextStructure();
        if (level != BaseFigures::ALL_UNLOCKED)
            return screensM->screenConfirmation()->displayQuestionOrNotification("baseBuilding_cannotBuildAnotherStructure", level);
        return screensM->screenConfirmation()->displayCustomMessage("<BR>" + getScreenText("allLevelsBuilt"));
    }
    _selectedStructurePosition = int32_t(position);
    // Unlike the chosen position, this one stays when the ring closes, so the last place is still
    // known after deselectStructure().
    _lastActiveStructurePosition = position;
    display(position).setSelected(true);
    mcFlowerMenu.open({display(position).x(), display(position).y() - MENU_ABOVE_FOOT}, data);
    // Told last, when the ring is already open and the lesson can point into it.
    lesson->placeClicked();
}

/// What can be done there may have changed with the base.
void KrScreenBaseBuildingMain::refreshChosen() {
    if (_selectedStructurePosition == NO_STRUCTURE_SELECTED) return;
    const KrBaseBuildingStructureData data{uint32_t(_selectedStructurePosition)};
    // The empty place may have lost its permission to build since it was chosen, and then the ring
    // has nothing to offer.
    if (data.type == 0 && !data.canBuild) return deselectStructure();
    display(data.position).setSelected(true);
    mcFlowerMenu.refresh(data);
}

void KrScreenBaseBuildingMain::groundClicked() {
    // The tutorial can limit clicks to one clip, and a tap on the ground must not close the ring
    // it is using.
    if (tutorialM->isAllowedToClickOnClip(&mcYard)) deselectStructure();
}

void KrScreenBaseBuildingMain::deselectStructure() {
    // The position is cleared first and the old value used for the display. Calling this with
    // nothing chosen only closes the ring.
    const int32_t selected = std::exchange(_selectedStructurePosition, NO_STRUCTURE_SELECTED);
    if (selected != NO_STRUCTURE_SELECTED) display(uint32_t(selected)).setSelected(false);
    mcFlowerMenu.close();
}

void KrScreenBaseBuildingMain::flowerMenuButtonClicked(std::string_view button) {
    // Info returns early and keeps the place chosen; "infoClosed" deselects it later. The other
    // buttons fall through to the end, which closes the ring.
    if (button == Menu::BTN_INFO) return orders->showInfo();
    if (button == Menu::BTN_BUILD) orders->chooseStructure();
    if (button == Menu::BTN_BUILD_DISABLED)
        screensM->screenConfirmation()->displayQuestionOrNotification("baseBuilding_anotherUpgradeInProgress");
    if (button == Menu::BTN_COLLECT_GOLD || button == Menu::BTN_COLLECT_ITEMS) orders->handleCollectAction();
    if (button == Menu::BTN_UPGRADE) orders->handleUpgradeAction();
    if (button == Menu::BTN_SKIP) orders->handleSkipAction();
    if (button == Menu::BTN_PRODUCE) orders->openItemFactory();
    if (button == Menu::BTN_PRODUCE_DISABLED)
        screensM->screenConfirmation()->displayCustomMessage(getScreenText("cannotCraftDuringUpgrade"));
    deselectStructure();
}

void KrScreenBaseBuildingMain::collectClicked(uint32_t position) {
    if (lesson->isInTutorial()) return; // it goes on in the ring, which would close
    // A tap on the sign skips structureClicked(), so the place has to be noted here before the
    // order is given.
    _lastActiveStructurePosition = position;
    orders->handleCollectAction();
    deselectStructure();
}

/// As if the player had gone to the headquarters.
void KrScreenBaseBuildingMain::openHQUpgrade() {
    // Needed first: if the headquarters were already chosen, structureClicked() would take this
    // for a second tap and deselect it.
    deselectStructure();
    structureClicked(Rules::HQ_STRUCTURE_POSITION);
    // While something is being upgraded, no other upgrade can be started, so the information is
    // shown instead.
    flowerMenuButtonClicked(dataM->baseBuildingManager->isAnyStructureUpgrading() ? Menu::BTN_INFO : Menu::BTN_UPGRADE);
}
