// What the tutorial has the player do in the workshop and in the upgrade screen, item by item.

#include "client/data/KrPlayerData.h"
#include "client/data/KrPlayerProfile.h"
#include "client/managers/KrTutorialManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/managers/singlePlayer/KrCampaignMechsHelper.h"
#include "client/managers/singlePlayer/KrSinglePlayerManager.h"
#include "client/mobiles/buttons/KrButton.h"
#include "client/mobiles/lists/KrTileList.h"
#include "client/mobiles/lists/KrTileListItem.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/time/Tween.h"

namespace {
using Mechs = KrCampaignMechsHelper;
// Both values travel in the same fields as item ids, so neither may be the id of a real item. FREE
// also stands for an item without a fixed slot.
constexpr int32_t FREE = -1, NOTHING = 9999; // instead of an item's id
// One run moves for 0.8 s, rests for 0.4 s and fades for 0.3 s, so four runs last about 6 seconds.
constexpr uint32_t FINGER_RUNS = 4;
constexpr std::string_view ARROW = "mcGuideArrow", DELAYED_ARROW = "mcGuideArrow_delay80";

/// The last copy counts.
const KrPlayerItemData* ownedItem(int32_t itemID) {
    // Searching from the end finds the last copy first: with copies at indexes 2 and 7, the one at
    // 7 is returned. The result is null when the player has none, and the plain pointer does not
    // keep the item alive.
    const auto& items = KrDataManager::getInstance()->myPlayerData()->items;
    const auto found = std::ranges::find(items.rbegin(), items.rend(), itemID, [](const auto& item) { return item->itemID; });
    return found == items.rend() ? nullptr : found->get();
}

// Gives null when the screen is not open, has no such member or holds something else there. The
// plain pointer does not keep the list alive, so use it at once and do not store it.
KrTileList* inventoryOf(const KrScreensManager& screens, std::string_view screen) {
    const auto object = screens.getScreen(screen);
    return object ? dynamic_cast<KrTileList*>(object->getMember("inventoryTileList")) : nullptr;
}

void removeMarkers(KrTileList* inventory) {
    // Accepting null lets callers pass the result of inventoryOf straight in.
    if (!inventory) return;
    inventory->deactivateGuideArrow();
    inventory->deactivateAllAnimatedMarkers();
}

void setVisible(const KrScreensManager& screens, std::string_view screen, const char* member, bool visible) {
    const auto object = screens.getScreen(screen);
    if (Node* node = object ? object->getMember(member) : nullptr) node->setVisible(visible);
}
}

/// Items to be equipped one after another, at a level of the tutorial.
struct KrTutorialManager::WorkshopStep {
    struct Item {
        int32_t itemID;
        int32_t slot = FREE; // where it goes, wherever it is dropped
    };
    // Both ends of the range count. The first step covers levels 0 to 2: 0 is raised to 1, the
    // items are equipped at 1, and 2 means that the step is done but its workshop may still need
    // to be left.
    int32_t firstLevel, level, completedLevel;
    std::vector<Item> items;
    // Null for a step that ends with the player using the back button.
    void (KrTutorialManager::*wayOn)(); // after the celebration
};

// The workshop.

void KrTutorialManager::refreshWorkshopTutorial() {
    // The ranges must not overlap, because the first match wins. Level 7 and levels from 12 up
    // belong to no step, so nothing is forced there. The table is built once, on the first call,
    // and keeps the item ids read then.
    static const std::vector<WorkshopStep> STEPS{
        {0,
         1,
         2,
         {{Mechs::getTutorial_hanger1_torso()}, {Mechs::getTutorial_hanger1_leg()}, {Mechs::getTutorial_hanger1_sideWeapon(), 1}},
         &KrTutorialManager::workshop_goToBattle},
        {3, 3, 4, {{Mechs::getTutorial_hanger2_torso()}}, &KrTutorialManager::workshop_goToBattle},
        {5, 5, 6, {{Mechs::getTutorial_hanger3_sideWeapon(), 2}}, &KrTutorialManager::workshop_goToMainMenu},
        {8,
         8,
         9,
         {{Mechs::getTutorial_hanger4_topWeapon(), 1}, {Mechs::getTutorial_hanger4_module(), 1}},
         &KrTutorialManager::workshop_goToMainMenu},
        {10, 10, 11, {{Mechs::getTutorial_hanger5_torso()}, {Mechs::getTutorial_hanger5_drone()}}, nullptr}};
    // Resetting comes before the check for an active tutorial, so that an item forced earlier does
    // not stay forced once the tutorial is over.
    _workshop_equipItemID = _workshop_equipItemEquipmentID = FREE;
    deactivateDraggingFinger();
    if (!isTutorialActive()) return;
    const int32_t level = dataM->myProfile()->tutorialLevel;
    const auto step =
        std::ranges::find_if(STEPS, [=](const WorkshopStep& step) { return level >= step.firstLevel && level <= step.completedLevel; });
    if (step != STEPS.end()) runWorkshopStep(*step);
}

// Keeps no progress of its own: each call works out the next item from the profile and the
// inventory, so it can be repeated after a change. At level 1 with the torso equipped but not the
// leg, the leg is next; if the torso is taken off again, the torso is.
void KrTutorialManager::runWorkshopStep(const WorkshopStep& step) {
    if (dataM->myProfile()->tutorialLevel == step.completedLevel) return completeWorkshopStep(step);
    // Levels only rise unless forced, so repeating this on a later refresh does not set the player
    // back.
    setTutorialLevel(step.level);
    // Waits until the player owns all items of the step. The lines below dereference the result of
    // ownedItem and rely on this check.
    if (std::ranges::any_of(step.items, [](const auto& item) { return !ownedItem(item.itemID); })) return;
    const auto next = std::ranges::find_if(step.items, [](const auto& item) { return ownedItem(item.itemID)->equipped == 0; });
    if (next == step.items.end()) return completeWorkshopStep(step);

    const KrPlayerItemData& item = *ownedItem(next->itemID);
    displayTutorialMarker(SCR_WORKSHOP, item.playerItemID, DELAYED_ARROW);
    _workshop_equipItemID = next->itemID;
    _workshop_equipItemEquipmentID = next->slot;
    if (step.level == TUTORIAL_LEVEL_MECH1) activateDraggingFinger(item);
}

// Reached when the last item is equipped and again by refreshes at the completed level, so
// whatever it does has to bear repetition.
void KrTutorialManager::completeWorkshopStep(const WorkshopStep& step) {
    _workshop_equipItemID = NOTHING;
    setTutorialLevel(step.completedLevel);
    removeMarkers(inventoryOf(*screensM.get(), SCR_WORKSHOP));
    if (!step.wayOn) return leaveThroughBackButton();
    const auto workshop = screensM->getScreen(SCR_WORKSHOP);
    if (_celebratingWorkshop.get() == workshop.get()) return; // a refresh meanwhile must not lead on twice
    // Stored before the screen is told, so a refresh during that call already finds it. Being
    // weak, it does not hold a closed workshop, and a newly opened one is a different object that
    // can celebrate again.
    _celebratingWorkshop = workshop;
    screensM->tell(SCR_WORKSHOP, "tutorialTasksCompletedTaunt", Answer<>(this, step.wayOn));
}

void KrTutorialManager::workshop_goToBattle() {
    _celebratingWorkshop = nullptr;
    dataM->saveGuestData("tutorialManager_workshop_goToBattle");
    screensM->removeScreen(SCR_WORKSHOP);
    // The story is not among the arguments of the battle start, so it has to be in the profile
    // beforehand.
    dataM->myProfile()->currentStoryID = KrSinglePlayerManager::STORY_ID_CAMPAIGN_1V1;
    dataM->startBattleVSComputer({.type = KrSinglePlayerManager::BATTLE_TYPE_REGULAR});
    screensM->addBattleScreens();
}

void KrTutorialManager::workshop_goToMainMenu() {
    _celebratingWorkshop = nullptr;
    dataM->saveGuestData("tutorialManager_workshop_goToMainMenu");
    // Leaves through the screen's own back operation, where workshop_goToBattle removes the screen
    // directly.
    screensM->tell(SCR_WORKSHOP, "backClicked");
}

void KrTutorialManager::leaveThroughBackButton() {
    for (const char* operation :
         {"activateBackTutorialArrow", "disableInventory", "disableMech", "disableCategories", "tutorialTasksCompletedTaunt"})
        screensM->tell(SCR_WORKSHOP, operation);
    setVisible(*screensM.get(), SCR_WORKSHOP, "btnBack", true);
}

bool KrTutorialManager::workshop_upgradeButtonVisible() const {
    // During the tutorial this becomes true at the level that the last workshop step sets on
    // completion, so the button appears once torso and drone are equipped.
    return !isTutorialActive() || dataM->myProfile()->tutorialLevel == TUTORIAL_LEVEL_FUSION;
}

void KrTutorialManager::displayTutorialMarker(std::string_view screen, uint32_t playerItemID, std::string_view arrow) {
    KrTileList* inventory = inventoryOf(*screensM.get(), screen);
    if (!inventory) return;
    // The markers work with tile ids, so the owned copy is first translated into its cell.
    const int32_t cell = inventory->findTileIDByTileListItemID(playerItemID);
    inventory->addGuideArrow(makeClip(arrow));
    inventory->activateGuideArrow(cell, KrTileList::By::TileID);
    inventory->activateAnimatedMarker(cell, KrTileList::By::TileID);
}

// The finger that shows how an item is dragged.

Clip* KrTutorialManager::getCurrentDraggingFinger() const {
    // Looked up anew at each stage of the animation, because the workshop may have closed or the
    // destination changed in between. Null then ends the chain of runs.
    const auto workshop = screensM->getScreen(SCR_WORKSHOP);
    if (!workshop || getTutorialDestination() != TUTORIAL_DESTINATION_MECH) return nullptr;
    Clip* finger = dynamic_cast<Clip*>(workshop->getMember("mcDraggingFinger"));
    // The finger lies over the item it points out and must not catch the player's own touch.
    if (finger) finger->setTakesInput(false);
    return finger;
}

void KrTutorialManager::activateDraggingFinger(const KrPlayerItemData& item) {
    Clip* finger = getCurrentDraggingFinger();
    const KrTileList* list = inventoryOf(*screensM.get(), SCR_WORKSHOP);
    const auto cell = list ? list->findTileListItemByTileListItemID(item.playerItemID) : nullptr;
    if (!finger || !cell) return; // the list may show items of another kind
    const auto workshop = screensM->getScreen(SCR_WORKSHOP);
    const Node &inventory = *Ref(workshop->getMember("inventoryPlaceHolder")), &mech = *Ref(workshop->getMember("mechViewHolder"));
    // The cell's position is relative to the list, so the list's place is added: a list at x 40
    // and a cell at x 120 give 160.
    _fingerOrigin = {inventory.x() + cell->x(), inventory.y() + cell->y()};
    _fingerTarget = {mech.x(), mech.y() - 100};
    const bool isTorso = item.itemID == Mechs::getTutorial_hanger1_torso();
    finger->stopAt(isTorso ? "torso1" : item.itemID == Mechs::getTutorial_hanger1_leg() ? "leg1" : "weapon1");
    _fingerRuns = 0;
    // The torso is the first item to be dragged, and its finger repeats until a refresh stops it;
    // the others give up after FINGER_RUNS.
    _fingerIsEndless = isTorso;
    activateDraggingFingerSub();
}

void KrTutorialManager::activateDraggingFingerSub() {
    Clip* finger = getCurrentDraggingFinger();
    if (!finger) return;
    // The previous run left the finger at the target with alpha 0, so position and alpha are
    // restored before it moves again.
    finger->setVisible(true);
    finger->setAlpha(1);
    finger->setPosition(_fingerOrigin);
    tween(*finger, this)
        .seconds(0.8)
        .to(X, _fingerTarget.x)
        .to(Y, _fingerTarget.y)
        .then(this, &KrTutorialManager::draggingFingerMoveAnimationEnded);
}

void KrTutorialManager::draggingFingerMoveAnimationEnded() {
    if (Clip* finger = getCurrentDraggingFinger())
        tween(*finger, this).delay(0.4).seconds(0.3).to(ALPHA, 0).then(this, &KrTutorialManager::draggingFingerAlphaOutAnimationEnded);
}

void KrTutorialManager::draggingFingerAlphaOutAnimationEnded() {
    // Counts finished runs: after the first three the count is 1, 2 and 3 and the finger starts
    // over, and at 4 it is hidden. An endless finger is not counted.
    if (_fingerIsEndless || ++_fingerRuns < FINGER_RUNS)
        activateDraggingFingerSub();
    else
        deactivateDraggingFinger();
}

void KrTutorialManager::deactivateDraggingFinger() {
    Clip* finger = getCurrentDraggingFinger();
    if (!finger) return;
    // A tween left running would reach its end callback and start another run, which makes the
    // finger visible again.
    stopTweens(*finger);
    finger->setVisible(false);
}

// The upgrade screen.

void KrTutorialManager::refreshUpgradeTutorial() {
    if (!isTutorialActive()) return;
    // The state after hangerUpgradeClicked: no target can be chosen any more, and the back button,
    // hidden further down during the fusion step, returns.
    if (dataM->myProfile()->tutorialLevel > TUTORIAL_LEVEL_FUSION) {
        _upgrade_forceTargetItemID = NOTHING;
        screensM->tell(SCR_HANGER_UPGRADE, "activateBackTutorialArrow_back");
        screensM->tell(SCR_HANGER_UPGRADE, "deactivateTutorialArrow_boost");
        setVisible(*screensM.get(), SCR_HANGER_UPGRADE, "btnBack", true);
        return;
    }
    _upgrade_forceTargetItemID = Mechs::getTutorial_hanger5_torso();
    _upgrade_forceSourceItemIDs = {Mechs::getTutorial_hanger1_torso(), Mechs::getTutorial_hanger2_torso()};
    setVisible(*screensM.get(), SCR_HANGER_UPGRADE, "btnBack", false);
    removeMarkers(inventoryOf(*screensM.get(), SCR_HANGER_UPGRADE));

    // A list once a target is chosen: of the sources so far.
    const Value chosen = screensM->ask<Value>(SCR_HANGER_UPGRADE, "getSourcePlayerItemIDs");
    // With two sources required, no list yet means that the target comes next, an empty list asks
    // for the first source, one entry for the second, and two entries enable the button.
    const bool needsMore = !chosen.isList() || chosen.size() < _upgrade_forceSourceItemIDs.size();
    const auto screen = screensM->getScreen(SCR_HANGER_UPGRADE);
    if (auto* button = screen ? dynamic_cast<KrButton*>(screen->getMember("btnUpgrade")) : nullptr)
        needsMore ? button->disableMe() : button->enableMe();
    if (!needsMore) return screensM->tell(SCR_HANGER_UPGRADE, "activateBackTutorialArrow_boost");
    // The index is in range because needsMore is true here, so a list has fewer entries than there
    // are forced sources.
    const int32_t next = chosen.isList() ? _upgrade_forceSourceItemIDs[chosen.size()] : _upgrade_forceTargetItemID;
    if (const KrPlayerItemData* item = ownedItem(next)) displayTutorialMarker(SCR_HANGER_UPGRADE, item->playerItemID, ARROW);
}

void KrTutorialManager::hangerUpgradeClicked() {
    if (!isTutorialActive()) return;
    setTutorialLevel(TUTORIAL_LEVEL_MISSION3);
    // Zero and an empty list lift the restrictions; the next refresh sees the higher level and
    // puts NOTHING in place of the zero.
    _upgrade_forceTargetItemID = 0;
    _upgrade_forceSourceItemIDs.clear();
}

bool KrTutorialManager::upgrade_canSelectTargetItem(int32_t itemID) const {
    // Zero or less means that no target is forced, while NOTHING matches no item and so refuses
    // them all.
    return !isTutorialActive() || _upgrade_forceTargetItemID <= 0 || itemID == _upgrade_forceTargetItemID;
}

bool KrTutorialManager::upgrade_canSelectSourceItem(int32_t itemID, int32_t index) const {
    const auto& forced = _upgrade_forceSourceItemIDs;
    if (!isTutorialActive() || forced.empty()) return true;
    // Order matters, not just membership: index 0 accepts only the first forced torso and index 1
    // only the second. An index beyond the list is refused.
    return index >= 0 && size_t(index) < forced.size() && forced[size_t(index)] == itemID;
}

bool KrTutorialManager::upgrade_isInventoryEnabled() const {
    return !isTutorialActive() || getTutorialDestination() == TUTORIAL_DESTINATION_FUSION;
}
