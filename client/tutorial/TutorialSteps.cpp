/*
 * Guides the player through equipping items in the workshop and fusing them in the upgrade screen.
 * A refresh of either screen works out the next item from the stored level and from what is owned,
 * equipped or chosen, publishes it as the forced item, and marks it in the inventory. When a
 * workshop step is finished the level rises by one, and a celebration leads on to the battle or
 * the main menu, or the back button is offered. The dragging finger runs as a chain of tweens that
 * call one another until it is stopped or its workshop is gone.
 */
#include "client/tutorial/TutorialSteps.h"

#include "client/battle/ComputerBattles.h"
#include "client/campaign/KrCampaignMechsHelper.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/game/LocalStores.h"
#include "client/items/KrItemData.h"
#include "client/kit/buttons/KrIntractable.h"
#include "client/kit/lists/KrTileList.h"
#include "client/kit/lists/KrTileListItem.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNavigation.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/time/Tween.h"

namespace {
using Mechs = KrCampaignMechsHelper;
using Tutorial = KrTutorialManager;
// FREE lifts the restriction, while NOTHING stands for an id that no item is expected to have and
// so rules out each choice.
constexpr int32_t FREE = -1, NOTHING = 9999; // instead of an item's id
constexpr uint32_t FINGER_RUNS = 4;
constexpr std::string_view ARROW = "mcGuideArrow", DELAYED_ARROW = "mcGuideArrow_delay80";

/// The last copy counts.
const KrPlayerItemData* ownedItem(int32_t itemID) {
    // Searches from the end. The pointer is borrowed from the player's item list, and is null when
    // no copy is owned.
    const auto& items = KrDataManager::gi()->myPlayerData()->items;
    const auto found = std::ranges::find(items.rbegin(), items.rend(), itemID, [](const auto& item) { return item->itemID; });
    return found == items.rend() ? nullptr : found->get();
}

// Null when the screen is not open or its member is no tile list; callers have to check.
KrTileList* inventoryOf(const KrScreensManager& screens, std::string_view screen) {
    const auto object = screens.getScreen(screen);
    return object ? dynamic_cast<KrTileList*>(object->getMember("inventoryTileList")) : nullptr;
}

void removeMarkers(KrTileList* inventory) {
    // Accepts null so that the result of inventoryOf can be passed straight in.
    if (!inventory) return;
    inventory->deactivateGuideArrow();
    inventory->deactivateAllAnimatedMarkers();
}

void setVisible(const KrScreensManager& screens, std::string_view screen, const char* member, bool visible) {
    const auto object = screens.getScreen(screen);
    if (Node* node = object ? object->getMember(member) : nullptr) node->setVisible(visible);
}
}

/// Items to be equipped one after another, at a level of the tutorial. The next level follows.
struct TutorialSteps::WorkshopStep {
    struct Item {
        int32_t itemID;
        int32_t slot = FREE; // where it goes, wherever it is dropped
    };
    // The step is open at this level and counts as done at the next.
    int32_t level;
    void (TutorialSteps::*wayOn)(); // after the celebration
    std::vector<Item> items;

    static const std::vector<WorkshopStep> STEPS;
};
// Steps must lie at least two levels apart, because a refresh matches a step by its level or the
// one after. The levels 1, 3, 5, 8 and 10 with their successors 2, 4, 6, 9 and 11 do not overlap.
// The order of items within a step is the order in which they are asked for. A null wayOn means
// that the player leaves through the back button.
const std::vector<TutorialSteps::WorkshopStep> TutorialSteps::WorkshopStep::STEPS{
    {Tutorial::TUTORIAL_LEVEL_MECH1,
     &TutorialSteps::workshop_goToBattle,
     {{Mechs::getTutorial_hanger1_torso()}, {Mechs::getTutorial_hanger1_leg()}, {Mechs::getTutorial_hanger1_sideWeapon(), 1}}},
    {Tutorial::TUTORIAL_LEVEL_MECH2, &TutorialSteps::workshop_goToBattle, {{Mechs::getTutorial_hanger2_torso()}}},
    {Tutorial::TUTORIAL_LEVEL_MECH3, &TutorialSteps::workshop_goToMainMenu, {{Mechs::getTutorial_hanger3_sideWeapon(), 2}}},
    {Tutorial::TUTORIAL_LEVEL_MECH4,
     &TutorialSteps::workshop_goToMainMenu,
     {{Mechs::getTutorial_hanger4_topWeapon(), 1}, {Mechs::getTutorial_hanger4_module(), 1}}},
    {Tutorial::TUTORIAL_LEVEL_MECH5, nullptr, {{Mechs::getTutorial_hanger5_torso()}, {Mechs::getTutorial_hanger5_drone()}}},
};

/// What it needs is there, even if the battle or the box that should have brought it was lost or broken off.
void TutorialSteps::giveItemsOfStep() {
    // Reads the level from the profile, so setTutorialLevel stores it before calling here.
    const int32_t level = dataM->myProfile()->tutorialLevel;
    std::vector<int32_t> itemIDs;
    for (const WorkshopStep& step : WorkshopStep::STEPS)
        if (step.level == level)
            for (const auto& item : step.items) itemIDs.push_back(item.itemID);
    // Fusion is no workshop step, so its list is made here: the torso to be upgraded and the two
    // that are used up, the same three that refreshUpgradeTutorial asks for.
    if (level == Tutorial::TUTORIAL_LEVEL_FUSION)
        itemIDs = {Mechs::getTutorial_hanger5_torso(), Mechs::getTutorial_hanger1_torso(), Mechs::getTutorial_hanger2_torso()};
    // Items already owned are skipped, so a second call at the same level adds nothing; so are ids
    // that the item database does not know.
    for (const int32_t itemID : itemIDs)
        if (!ownedItem(itemID) && dataM->itemsDB[itemID]) dataM->addPlayerItemDataToInventory(dataM->player1PlayerID, itemID, 0);
}

// The workshop.

void TutorialSteps::refreshWorkshopTutorial() {
    // Starts from no restriction, so each early return below leaves the workshop free.
    _workshop_equipItemID = _workshop_equipItemEquipmentID = FREE;
    deactivateDraggingFinger();
    if (!tutorialM->isTutorialActive()) return;
    // A profile at level 0 has not begun yet and is treated as being at the first step.
    const int32_t level = std::max(dataM->myProfile()->tutorialLevel, Tutorial::TUTORIAL_LEVEL_MECH1);
    const auto& steps = WorkshopStep::STEPS;
    // The level after a step matches as well, so a workshop opened again at level 4 finishes the
    // step of level 3 instead of showing nothing. Level 7 matches no step and stays free.
    const auto step = std::ranges::find_if(steps, [=](const auto& step) { return level == step.level || level == step.level + 1; });
    if (step != steps.end()) runWorkshopStep(*step);
}

void TutorialSteps::runWorkshopStep(const WorkshopStep& step) {
    if (dataM->myProfile()->tutorialLevel > step.level) return completeWorkshopStep(step);
    // Has an effect just for a profile still at level 0; otherwise the level is already the step's
    // own.
    tutorialM->setTutorialLevel(step.level);
    // Also protects the next line, which dereferences ownedItem without a check.
    if (std::ranges::any_of(step.items, [](const auto& item) { return !ownedItem(item.itemID); })) return;
    // The first item not yet equipped is next. Nothing is remembered between refreshes, so taking
    // an item off brings the guide back to it.
    const auto next = std::ranges::find_if(step.items, [](const auto& item) { return ownedItem(item.itemID)->equipped == 0; });
    if (next == step.items.end()) return completeWorkshopStep(step);

    const KrPlayerItemData& item = *ownedItem(next->itemID);
    displayTutorialMarker(SCR_WORKSHOP, item.playerItemID, DELAYED_ARROW);
    _workshop_equipItemID = next->itemID;
    _workshop_equipItemEquipmentID = next->slot;
    if (step.level == Tutorial::TUTORIAL_LEVEL_MECH1) activateDraggingFinger(item);
}

// Can run repeatedly for one step, as each refresh at the following level comes here; setting the
// level again then has no effect.
void TutorialSteps::completeWorkshopStep(const WorkshopStep& step) {
    _workshop_equipItemID = NOTHING;
    tutorialM->setTutorialLevel(step.level + 1);
    removeMarkers(inventoryOf(*screensM.get(), SCR_WORKSHOP));
    // Comes before the celebration check, so here the back button is offered anew on each refresh.
    if (!step.wayOn) return leaveThroughBackButton();
    const auto workshop = screensM->getScreen(SCR_WORKSHOP);
    if (_celebratingWorkshop.get() == workshop.get()) return; // a refresh meanwhile must not lead on twice
    _celebratingWorkshop = workshop;
    // The answer is bound to the manager and calls wayOn, which clears _celebratingWorkshop again.
    screensM->tell(SCR_WORKSHOP, "tutorialTasksCompletedTaunt", Answer<>(tutorialM.get(), step.wayOn));
}

void TutorialSteps::workshop_goToBattle() {
    _celebratingWorkshop = nullptr;
    dataM->localStores->saveGuestData("tutorialManager_workshop_goToBattle");
    screensM->removeScreen(SCR_WORKSHOP);
    // The story is chosen before the battle is started, so that the battle belongs to it.
    dataM->myProfile()->campaign->currentStoryID = KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1;
    dataM->computerBattles->startBattleVSComputer({.type = KrSinglePlayerManager::BATTLE_TYPE_REGULAR});
    screensM->screenNavigation->addBattleScreens();
}

void TutorialSteps::workshop_goToMainMenu() {
    _celebratingWorkshop = nullptr;
    dataM->localStores->saveGuestData("tutorialManager_workshop_goToMainMenu");
    // Takes the same way out as a click on the back button, so the workshop closes itself.
    screensM->tell(SCR_WORKSHOP, "backClicked");
}

// Everything but the way back is switched off, and the celebration is told without an answer: the
// player has to leave by hand.
void TutorialSteps::leaveThroughBackButton() {
    for (const char* operation :
         {"activateBackTutorialArrow", "disableInventory", "disableMech", "disableCategories", "tutorialTasksCompletedTaunt"})
        screensM->tell(SCR_WORKSHOP, operation);
    setVisible(*screensM.get(), SCR_WORKSHOP, "btnBack", true);
}

bool TutorialSteps::workshop_upgradeButtonVisible() const {
    return !tutorialM->isTutorialActive() || dataM->myProfile()->tutorialLevel == Tutorial::TUTORIAL_LEVEL_FUSION;
}

void TutorialSteps::displayTutorialMarker(std::string_view screen, uint32_t playerItemID, std::string_view arrow) {
    KrTileList* inventory = inventoryOf(*screensM.get(), screen);
    if (!inventory) return;
    // Arrow and marker are both placed by tile, so the item's id is translated once for the two of
    // them.
    const int32_t cell = inventory->findTileIDByTileListItemID(playerItemID);
    inventory->addGuideArrow(makeClip(arrow));
    inventory->activateGuideArrow(cell, KrTileList::By::TileID);
    inventory->activateAnimatedMarker(cell, KrTileList::By::TileID);
}

// The finger that shows how an item is dragged.

Clip* TutorialSteps::getCurrentDraggingFinger() const {
    const auto workshop = screensM->getScreen(SCR_WORKSHOP);
    // Looked up afresh by each stage of the animation. When the workshop has closed or the level
    // leads elsewhere the result is null and the chain ends.
    if (!workshop || tutorialM->getTutorialDestination() != Tutorial::TUTORIAL_DESTINATION_MECH) return nullptr;
    Clip* finger = dynamic_cast<Clip*>(workshop->getMember("mcDraggingFinger"));
    if (finger) {
        finger->setTakesInput(false);
        finger->setChildrenTakeInput(false); // it starts on the very item that is to be dragged
    }
    return finger;
}

void TutorialSteps::activateDraggingFinger(const KrPlayerItemData& item) {
    Clip* finger = getCurrentDraggingFinger();
    KrTileList* list = inventoryOf(*screensM.get(), SCR_WORKSHOP);
    const auto cell = list ? list->findTileListItemByTileListItemID(item.playerItemID) : nullptr;
    if (!finger || !cell) return; // the list may show items of another kind
    const auto workshop = screensM->getScreen(SCR_WORKSHOP);
    const Node &inventory = *Ref(workshop->getMember("inventoryPlaceHolder")), &mech = *Ref(workshop->getMember("mechViewHolder"));
    // The cell's position is relative to the inventory, so the holder's offset is added to bring
    // it into the workshop's coordinates.
    _fingerOrigin = {inventory.x() + cell->x(), inventory.y() + cell->y()};
    _fingerTarget = {mech.x(), mech.y() - 100};
    const bool isTorso = item.itemID == Mechs::getTutorial_hanger1_torso();
    // The frame shows the kind of item being dragged; whatever is neither torso nor leg is shown
    // as the weapon.
    finger->stopAt(isTorso ? "torso1" : item.itemID == Mechs::getTutorial_hanger1_leg() ? "leg1" : "weapon1");
    _fingerRuns = 0;
    // The torso is the very first item to be dragged, so its finger repeats until the next
    // refresh, while the others stop after FINGER_RUNS.
    _fingerIsEndless = isTorso;
    activateDraggingFingerSub();
}

void TutorialSteps::activateDraggingFingerSub() {
    Clip* finger = getCurrentDraggingFinger();
    if (!finger) return;
    finger->setVisible(true);
    // The previous run ended faded out at the target, so opacity and position are restored before
    // moving again.
    finger->setAlpha(1);
    finger->setPosition(_fingerOrigin);
    tween(*finger, tutorialM.get())
        .seconds(0.8)
        .to(X, _fingerTarget.x)
        .to(Y, _fingerTarget.y)
        .then(tutorialM.get(), &TutorialSteps::draggingFingerMoveAnimationEnded);
}

// Rests on the target for 0.4 seconds and then fades for 0.3. With the 0.8 of the movement, one
// run takes 1.5 seconds.
void TutorialSteps::draggingFingerMoveAnimationEnded() {
    if (Clip* finger = getCurrentDraggingFinger())
        tween(*finger, tutorialM.get())
            .delay(0.4)
            .seconds(0.3)
            .to(ALPHA, 0)
            .then(tutorialM.get(), &TutorialSteps::draggingFingerAlphaOutAnimationEnded);
}

void TutorialSteps::draggingFingerAlphaOutAnimationEnded() {
    // The count rises after each finished run: 1, 2 and 3 start another, 4 ends it, so the finger
    // is seen four times.
    if (_fingerIsEndless || ++_fingerRuns < FINGER_RUNS)
        activateDraggingFingerSub();
    else
        deactivateDraggingFinger();
}

void TutorialSteps::deactivateDraggingFinger() {
    Clip* finger = getCurrentDraggingFinger();
    if (!finger) return;
    // The tween is stopped before hiding; otherwise its end would start the next stage and show
    // the finger again.
    stopTweens(*finger);
    finger->setVisible(false);
}

// The upgrade screen.

void TutorialSteps::refreshUpgradeTutorial() {
    if (!tutorialM->isTutorialActive()) return;
    // The fusion has been done, so no further target may be chosen and the way back is opened.
    if (dataM->myProfile()->tutorialLevel > Tutorial::TUTORIAL_LEVEL_FUSION) {
        _upgrade_forceTargetItemID = NOTHING;
        screensM->tell(SCR_HANGER_UPGRADE, "activateBackTutorialArrow_back");
        screensM->tell(SCR_HANGER_UPGRADE, "deactivateTutorialArrow_boost");
        setVisible(*screensM.get(), SCR_HANGER_UPGRADE, "btnBack", true);
        return;
    }
    _upgrade_forceTargetItemID = Mechs::getTutorial_hanger5_torso();
    _upgrade_forceSourceItemIDs = {Mechs::getTutorial_hanger1_torso(), Mechs::getTutorial_hanger2_torso()};
    // The way back stays hidden until the fusion has been done.
    setVisible(*screensM.get(), SCR_HANGER_UPGRADE, "btnBack", false);
    removeMarkers(inventoryOf(*screensM.get(), SCR_HANGER_UPGRADE));

    // A list once a target is chosen: of the sources so far.
    const Value chosen = screensM->ask<Value>(SCR_HANGER_UPGRADE, "getSourcePlayerItemIDs");
    // Before a target is chosen the answer is no list. After that its size is the number of
    // sources: 0 or 1 asks for more, 2 enables the upgrade button.
    const bool needsMore = !chosen.isList() || chosen.size() < _upgrade_forceSourceItemIDs.size();
    const auto screen = screensM->getScreen(SCR_HANGER_UPGRADE);
    if (auto* button = screen ? dynamic_cast<KrIntractable*>(screen->getMember("btnUpgrade")) : nullptr)
        needsMore ? button->disableMe() : button->enableMe();
    if (!needsMore) return screensM->tell(SCR_HANGER_UPGRADE, "activateBackTutorialArrow_boost");
    // The size doubles as the index of the next source: no list marks the target, 0 the first
    // source, 1 the second. It stays in range because needsMore is true here.
    const int32_t next = chosen.isList() ? _upgrade_forceSourceItemIDs[chosen.size()] : _upgrade_forceTargetItemID;
    if (const KrPlayerItemData* item = ownedItem(next)) displayTutorialMarker(SCR_HANGER_UPGRADE, item->playerItemID, ARROW);
}

void TutorialSteps::hangerUpgradeClicked() {
    if (!tutorialM->isTutorialActive()) return;
    tutorialM->setTutorialLevel(Tutorial::TUTORIAL_LEVEL_MISSION3);
    // With 0 and an empty list the selection checks below let everything through, until the next
    // refresh sets NOTHING.
    _upgrade_forceTargetItemID = 0;
    _upgrade_forceSourceItemIDs.clear();
}

bool TutorialSteps::upgrade_canSelectTargetItem(int32_t itemID) const {
    // Zero or less means no forced target. NOTHING is positive, so it refuses every item with
    // another id.
    return !tutorialM->isTutorialActive() || _upgrade_forceTargetItemID <= 0 || itemID == _upgrade_forceTargetItemID;
}

bool TutorialSteps::upgrade_canSelectSourceItem(int32_t itemID, int32_t index) const {
    const auto& forced = _upgrade_forceSourceItemIDs;
    if (!tutorialM->isTutorialActive() || forced.empty()) return true;
    // Sources must be picked in the given order: index 0 accepts the first forced item alone, and
    // index 2 is refused because there are just two.
    return index >= 0 && size_t(index) < forced.size() && forced[size_t(index)] == itemID;
}

bool TutorialSteps::upgrade_isInventoryEnabled() const {
    return !tutorialM->isTutorialActive() || tutorialM->getTutorialDestination() == Tutorial::TUTORIAL_DESTINATION_FUSION;
}
