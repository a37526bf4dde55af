/*
 * Leads the player through building an item factory and crafting in it, as a chain of stages.
 * Screen events call reached or placeClicked, which advance when they fit the current stage, and
 * proceedToNextTutorialStage then sets up the next one. Prepared rules and states from the helper
 * replace the manager's data along the way. The arrow and the one clickable clip are shared by the
 * stages and cleared by end. prepareScreenForTutorial has to run before begin, because it creates
 * the arrow that the stages use.
 */
#include "client/base/BaseLesson.h"

#include "client/base/KrBaseBuildingManager.h"
#include "client/base/KrBaseBuildingTutorialHelper.h"
#include "client/base/KrScreenBaseBuildingMain.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/rewards/KrRewardData.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Timer.h"

namespace {
using Helper = KrBaseBuildingTutorialHelper;
constexpr uint32_t PLACE = 2, DELAY_FRAMES = 10, ITEM_TYPE = 1;
constexpr double SECONDS_TO_OPEN = 1, SECONDS_TO_REFRESH = 0.3;

KrBaseBuildingManager& base() { return *KrDataManager::gi()->baseBuildingManager; }
Point rightMiddle(const Node& node) { return {node.x() + node.width(), node.y() + node.height() / 2}; }
}

BaseLesson::BaseLesson(KrScreenBaseBuildingMain& screen) : ScreenSubject(screen, "baseBuilding"), _screen(screen) {}
BaseLesson::~BaseLesson() = default;

void BaseLesson::prepareScreenForTutorial() {
    if (!tutorialM->isTutorialActive()) return;
    _arrow = make<KrTutorialArrowController>(_screen.find("mcTutorialArrow"));
    base().parseRules(Helper::getTutorialBaseBuildingDBData());
    base().updateState(Helper::getTutorialBaseBuildingInitialStateData());
}

void BaseLesson::begin() {
    if (tutorialM->isTutorialActive()) proceedToNextTutorialStage();
}

void BaseLesson::end() {
    // Outside the lesson the arrow may never have been created, so nothing is touched.
    if (!isInTutorial()) return;
    _arrow->deactivateTutorialArrow();
    tutorialM->onlyClickableClip = nullptr;
    _baseBuildingTutorialStage = NONE;
}

void BaseLesson::reached(Stage stage) {
    // An event that belongs to another stage is ignored, so a repeated click can't skip a step.
    if (_baseBuildingTutorialStage == stage) proceedToNextTutorialStage();
}

void BaseLesson::placeClicked() {
    // The same place is clicked in two stages, first as empty ground and later as the factory. In
    // the remaining stages the second choice doesn't match and reached does nothing.
    reached(_baseBuildingTutorialStage == TUTORIAL_STAGE_CLICK_ON_ITEM_FACTORY ? TUTORIAL_STAGE_CLICK_ON_ITEM_FACTORY
                                                                               : TUTORIAL_STAGE_CLICK_ON_EMPTY_GROUND);
}

/// Or the button that the player is led to would go with the last item.
void BaseLesson::keepCrafting() {
    if (_baseBuildingTutorialStage == TUTORIAL_STAGE_CLICK_ON_ADD_ITEM)
        base().updateState(Helper::getTutorialBaseBuildingStateDataAfterProducingFirstItem());
    if (_baseBuildingTutorialStage == TUTORIAL_STAGE_CLICK_ON_SKIP)
        base().updateState(Helper::getTutorialBaseBuildingStateDataAfterProducingSecondItem());
}

void BaseLesson::refreshTutorialArrowIfNeeded() {
    // In the factory stage the arrow waits until no structure is being upgraded.
    const bool isBuilt = _baseBuildingTutorialStage == TUTORIAL_STAGE_CLICK_ON_ITEM_FACTORY && !base().isAnyStructureUpgrading();
    if (isBuilt || _baseBuildingTutorialStage == TUTORIAL_STAGE_CLICK_ON_EMPTY_GROUND) pointAtPlace();
}

void BaseLesson::pointAtPlace() { point(_screen, rightMiddle(_screen.place(PLACE)), _screen.display(PLACE)); }

/// It is the first one of the ring, which is still opening.
void BaseLesson::pointAtAction(std::string_view name) {
    KrBaseBuildingFlowerMenu& menu = _screen.mcFlowerMenu;
    KrBasicButton& button = menu.button(name);
    // The button's intended place is used, not its current one, and the arrow is delayed by 10
    // frames while the ring opens.
    const Point place = menu.getButtonOriginPos(KrBaseBuildingFlowerMenu::BTN_UPGRADE);
    point(menu, {place.x + button.width(), place.y + button.height() / 2}, button, DELAY_FRAMES);
}

// Moves the arrow and the permission to click together, so that the player is pointed at the clip
// that responds. The previous arrow is taken down first.
void BaseLesson::point(Container& holder, Point at, Node& target, uint32_t delayFrames) {
    _arrow->deactivateTutorialArrow();
    _arrow->activateTutorialArrowWithTimer(holder, at, 0, delayFrames);
    tutorialM->onlyClickableClip = &target;
}

void BaseLesson::payItem() {
    int32_t& gold = dataM->myProfile()->gold;
    // Writes straight into the profile and stops at zero: with 30 gold and a price of 50, 30 is
    // taken.
    gold -= std::min(gold, int32_t(base().db.getItemFactoryProductionPrice(ITEM_TYPE)));
    screensM->tellIfOpened(SCR_TOP_BAR, "refreshScreen");
}

void BaseLesson::proceedToNextTutorialStage() {
    const auto later = [this](double seconds, const char* arrow) {
        // The arrow belongs to the item factory screen, so it is requested by message after a
        // delay, if that screen is still open.
        after(seconds, &_screen, [this, arrow] { screensM->tellIfOpened(SCR_BASE_BUILDING_ITEM_FACTORY, arrow); });
    };
    // Stages advance by one, so their numeric order is the order of the lesson; a new one needs
    // its value in the right place and a case here.
    switch (++_baseBuildingTutorialStage) {
    case TUTORIAL_STAGE_CLICK_ON_EMPTY_GROUND:
        return pointAtPlace();
    case TUTORIAL_STAGE_CLICK_ON_BUILD:
        return pointAtAction(KrBaseBuildingFlowerMenu::BTN_BUILD);
    case TUTORIAL_STAGE_CLICK_ON_BUILD_ITEM_FACTORY:
        _arrow->deactivateTutorialArrow();
        return screensM->tell(SCR_BASE_BUILDING_STRUCTURES_MENU, "showTutorialArrowOnItemFactory");
    case TUTORIAL_STAGE_CLICK_ON_ITEM_FACTORY:
        // Keeps clicks off the visible screen while the factory is being built. pointAtPlace
        // replaces this clip once refreshTutorialArrowIfNeeded finds the building finished.
        tutorialM->onlyClickableClip = tutorialM->invisibleClip;
        return base().updateState(Helper::getTutorialBaseBuildingStateDataAfterBuildingItemFactory());
    case TUTORIAL_STAGE_CLICK_ON_PRODUCE:
        return pointAtAction(KrBaseBuildingFlowerMenu::BTN_PRODUCE);
    case TUTORIAL_STAGE_CLICK_ON_ITEM:
        _arrow->deactivateTutorialArrow();
        return later(SECONDS_TO_OPEN, "showTutorialArrowOnFirstItemBuildButton");
    case TUTORIAL_STAGE_CLICK_ON_ADD_ITEM:
        // Paid before the new state goes in, at the price in the tutorial rules without the
        // player's skill.
        payItem();
        base().updateState(Helper::getTutorialBaseBuildingStateDataAfterProducingFirstItem());
        screensM->tell(SCR_BASE_BUILDING_ITEM_FACTORY, "hideTutorialArrow");
        return later(SECONDS_TO_REFRESH, "showTutorialArrowOnFirstItemAddButton");
    case TUTORIAL_STAGE_CLICK_ON_SKIP:
        payItem();
        base().updateState(Helper::getTutorialBaseBuildingStateDataAfterProducingSecondItem());
        screensM->tell(SCR_BASE_BUILDING_ITEM_FACTORY, "hideTutorialArrow");
        return later(SECONDS_TO_REFRESH, "showTutorialArrowOnFirstItemSkipButton");
    case TUTORIAL_STAGE_WAIT_FOR_ITEM_COLLECTION:
        // Nothing has to be clicked while the items are collected, so the restriction is lifted
        // until the next stage points at the close button.
        tutorialM->onlyClickableClip = nullptr;
        base().notifySkipQueueWithTokensSucceeded(Helper::getTutorialBaseBuildingStateDataAfterSkippingProductionQueue(),
                                                  Helper::getRewardDataAfterSkippingProductionQueue(), 0);
        return tutorialM->setTutorialLevel(KrTutorialManager::TUTORIAL_LEVEL_SHOP1 + 1, "baseBuilding");
    case TUTORIAL_STAGE_CLICK_ON_BACK:
        return point(_screen, rightMiddle(_screen.btnClose), _screen.btnClose);
    default:
        return;
    }
}
