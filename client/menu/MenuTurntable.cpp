/*
 * Builds three platforms with the player's mechs on a carousel, turns them at a tap or for the
 * screens director, and works out which order of mechs a turn means. initMechs must come first,
 * since taps and turns use the carousel unchecked; removeMechs copes without it. rotateCarousel
 * leaves the new order in mechOrderToSave, where initMechs finds it when the menu is built again.
 * In such an order the index is a mech's old slot and the value its new one; index 0 is a filler,
 * as slots count from 1.
 */
#include "client/menu/MenuTurntable.h"

#include "client/common/FeatureFlags.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/events/KrPubSub.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/MechBreathing.h"
#include "client/mech/view/MechHits.h"
#include "client/mech/view/MechShutdown.h"
#include "client/mech/view/MechTeases.h"
#include "client/menu/KrScreenMainMenu.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensDirector.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenNotes.h"
#include "client/screens/TouchDispatch.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "runtime/input/PointerEvent.h"

namespace {
constexpr uint32_t PLATFORMS = 3;
constexpr double RADIUS = 280, MECH_SIZE = 0.8, SECONDS_OF_A_TURN = 2;
constexpr Point ARROW_TO_MECH{430, 240};
constexpr int TICKS_TO_FIRST_IDLE = 150, TICKS_SAVED_FOR_NEXT = 50;

bool isUnlocked(uint32_t slot) { return slot <= KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked(); }
}

void MenuTurntable::initMechs() {
    // Remembered as it is at building time, for isOutdated to compare with.
    _shownItems = dataM->playerMechs->createPlayerItemsArr();
    std::vector<Ref<CarouselAnimator::Platform>> platforms;
    for (uint32_t slot = 1; slot <= PLATFORMS; ++slot) platforms.push_back(createPlatform(slot));
    _carousel = make<CarouselAnimator>();
    const Node& centre = menu.child("mcPlatformsCenter");
    menu.addChildAt(_carousel, menu.positionOf(&centre));
    _carousel->setPosition(centre.position());
    _carousel->radius = {RADIUS, 0};
    const auto& order = screensM->screenTransitionsManager()->mechOrderToSave; // of who has turned them before the menu was built anew
    // The mech whose new slot is 1 stood in front. In {0, 2, 1, 3, 4, 5, 6} the 1 is at index 2,
    // which is slot 2 and so the carousel's item 1.
    _carousel->setItems(std::move(platforms), order.empty() ? 0 : int(std::ranges::find(order, 1U) - order.begin()) - 1);
    _carousel->addListener(CarouselAnimator::ON_MOVE_COMPLETE, Callback(&menu, this, &MenuTurntable::turned));
    // Nothing has moved yet, so no ON_MOVE_COMPLETE will light up the first one.
    turned();
    screensM->screenTransitionsManager()->closeGapBetweenMechs();
}

Ref<CarouselAnimator::Platform> MenuTurntable::createPlatform(uint32_t slot) {
    const auto platform = make<CarouselAnimator::Platform>();
    platform->orgIndex = slot;
    platform->mcAssets.stopAt("lightOff");
    const auto mech = dataM->playersData[dataM->player1PlayerID]->mechStructures[slot];
    const bool isShown = mech && mech->canBeDisplayed();
    // The lock lies on a mech that the player owns but whose slot is above the unlocked number. An
    // empty platform shows none, and neither does any during the tutorial.
    platform->mcLocked.setVisible(isShown && !tutorialM->isTutorialActive() && !isUnlocked(slot));
    platform->setChildrenTakeInput(false);
    if (!isShown) {
        platform->addListener(POINTER_CLICK, Callback(&menu, this, &MenuTurntable::emptyPlatformClicked));
        // It leaves without a mechID or a view: rotateCarousel takes a mechID of 0 for an empty
        // platform, and viewOf finds nothing for it.
        return platform;
    }

    const auto view = make<KrMechView>();
    view->initialize(dataM->player1PlayerID, "battle", KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID, MECH_SIZE);
    view->hits->setBumpParameters(); // it sinks when it is shown shut down
    Container& place = platform->mcAssets.child("mcMechPosition");
    place.addChild(view);
    view->buildMech(*mech, [view] {
        // The height is asked for once the mech is built. Lifting the view by it puts the mech's
        // lowest point on the platform.
        view->setY(-view->getSizerHeightFromCenterToBottom());
        view->breathing->activateBreathing();
    });
    _views.emplace(slot, view);
    platform->mechID = slot;
    platform->addListener(POINTER_CLICK, Callback(&menu, this, &MenuTurntable::platformClicked));
    return platform;
}

bool MenuTurntable::isOutdated() const { return _shownItems != dataM->playerMechs->createPlayerItemsArr(); }
void MenuTurntable::turned() { _carousel->setSelectedItemLightOn(); }

Ref<KrMechView> MenuTurntable::viewOf(uint32_t mechID) const {
    const auto view = _views.find(mechID);
    return view != _views.end() ? view->second : nullptr;
}

// The player's taps.

void MenuTurntable::platformClicked(const Event& event) {
    // Sent before the check below, so that listeners hear of the tap even while the player is led.
    KrPubSub::pub(MESSAGE_MAIN_MENU_PLAYER_CLICKED_ON_MECH);
    if (isLed()) return;
    menu.hideArrow();
    // The cast to a reference throws on anything else, so this handler may be added to platforms
    // only.
    const auto& platform = dynamic_cast<const CarouselAnimator::Platform&>(*event.current);
    if (&platform == &_carousel->getSelectedItem()) {
        if (!FeatureFlags::BLOCK_WORKSHOP) screensM->screenTransitionsManager()->hangerMechClicked();
    } else if (!isUnlocked(platform.orgIndex)) {
        showWhatUnlocks(platform.orgIndex);
    } else {
        // Of three platforms, one that is neither in front nor next is the previous one, so a
        // single step either way brings it to the front.
        rotateCarousel(&platform == &_carousel->getItemByIndex(_carousel->selectedIndex() + 1));
    }
}

/// A mech for it is built in the workshop, from some level on.
void MenuTurntable::emptyPlatformClicked(const Event& event) {
    const uint32_t slot = dynamic_cast<const CarouselAnimator::Platform&>(*event.current).orgIndex;
    if (isLed()) return;
    const auto order = getCurrentMechOrder(); // it may have been turned to another place
    if (isUnlocked(slot)) return screensM->screenTransitionsManager()->buildMechClicked(order.empty() ? slot : order[slot]);
    if (KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign()) return showWhatUnlocks(slot);
    const auto& unlocks = dataM->playerLevels->equipmentUnlockDB;
    // The key is "mech3" for slot 3. Without an entry the tap stays without an answer.
    if (const auto unlock = unlocks.find("mech" + std::to_string(slot)); unlock != unlocks.end())
        screensM->screenConfirmation()->displayCustomMessage(
            "<BR>" + TextChanges::replaceStringInText(languageM->getText("campaignsMenu_reachLevelXToUnlock"), "%LEVEL%",
                                                      std::to_string(unlock->second.level)));
}

bool MenuTurntable::isLed() const {
    return !tutorialM->isAllowedToClickOnClip(&menu) || screensM->screensDirector->hasTasks() || tutorialM->isTutorialActive();
}

void MenuTurntable::showWhatUnlocks(uint32_t slot) {
    if (!KrUnlockedMechSlotsResolver::areMechSlotsUnlockedByCampaign()) return;
    const int32_t chapter = KrUnlockedMechSlotsResolver::getChapterRequiredToCompleteForMechSlot(slot);
    // Without a chapter to name there is nothing to tell, so no message opens.
    if (chapter == KrUnlockedMechSlotsResolver::CANNOT_BE_UNLOCKED_BY_CHAPTER_COMPLETION) return;
    screensM->screenConfirmation()->displayCustomMessage("<BR>Complete chapter " + std::to_string(chapter) +
                                                         " in campaign to unlock this Mech");
}

bool MenuTurntable::rotateCarousel(bool forward) {
    const int step = forward ? 1 : -1;
    // Looks at the goal before anything is changed: a refused turn leaves the light, the carousel
    // and the saved order as they were.
    if (_carousel->getItemByIndex(_carousel->selectedIndex() + step).mechID == 0) return false;
    screensM->touchDispatch->ignoreSecondTap(); // or it would lead into the workshop
    // It stays dark during the turn; turned lights the new one when the carousel reports that it
    // has arrived.
    _carousel->setSelectedItemLightOff();
    _carousel->moveBy(step, SECONDS_OF_A_TURN);
    auto& order = screensM->screenTransitionsManager()->mechOrderToSave;
    // Asked for after moveBy, because the order is worked out from the selectedIndex that the move
    // leaves.
    order = getCurrentMechOrder();
    const bool isTurning = remoteM->openRequests->isOpen("KRV_INVENTORY_CHANGE_MECHS_ORDER");
    if (order.empty() && isTurning) order = {0, 1, 2, 3, 4, 5, 6}; // as they stand here, which the server is about to change
    return true;
}

/// Behind the one in front the others follow as they stand. One that can't fight comes last, and an empty platform even behind that: two
/// mechs fight from the first two places.
std::vector<uint32_t> MenuTurntable::getCurrentMechOrder() const {
    const int front = _carousel->selectedIndex();
    const PlayerMechs& mechs = *dataM->playerMechs;
    // Nobody was turned to the front, so at most a gap between the mechs has to be closed.
    if (front == 0) return mechs.placesWithoutGap();
    if (KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked() == 2) return {0, 2, 1, 3, 4, 5, 6};
    // As slots, going round from the one in front: after slot 2 come 3 and 1, after slot 3 come 1
    // and 2.
    uint32_t second = front == 1 ? 3 : 1, third = front == 1 ? 1 : 2;
    // The one further built takes the second place; at a tie they stay as they stand.
    if (mechs.progressOfBuilding(second) < mechs.progressOfBuilding(third)) std::swap(second, third);
    std::vector<uint32_t> places{0, 1, 2, 3, 4, 5, 6};
    // front counts from 0 and slots from 1. With slot 2 in front and no swap this gives {0, 3, 1,
    // 2, 4, 5, 6}: mech 1 goes to slot 3, mech 2 to slot 1 and mech 3 to slot 2.
    places[size_t(front) + 1] = 1;
    places[second] = 2;
    places[third] = 3;
    return places;
}

// Life.

void MenuTurntable::onEnterFrameTrigger() {
    for (const auto& [slot, view] : _views) view->onEnterFrameTrigger();
    // The count stands last in the condition, so it rests while there are no views or the director
    // has tasks.
    if (_views.empty() || screensM->screensDirector->hasTasks() || ++_idleTicks < TICKS_TO_FIRST_IDLE) return;
    // Going on from 50 makes the pause between two idle moves 100 ticks, against 150 before the
    // first.
    _idleTicks = TICKS_SAVED_FOR_NEXT;
    std::next(_views.begin(), std::ptrdiff_t(_nextIdle))->second->teases->passTime();
    ++_nextIdle;
    // Starts over after the last view or before a locked slot: with three views and two unlocked
    // slots it goes 0, 1, 0, 1.
    if (_nextIdle >= _views.size() || !isUnlocked(uint32_t(_nextIdle) + 1)) _nextIdle = 0;
}

void MenuTurntable::removeMechs() {
    // It is 0 if the carousel was never built; then nothing is noted.
    const uint32_t mechID = _carousel ? _carousel->selectedMechID() : 0;
    if (mechID > 0 && dataM->myPlayerData()->mechStructures[mechID]) { // the server may allow fewer by now
        dataM->screenNotes->mainMenuLastMechID = int32_t(mechID);
        dataM->screenNotes->mainMenuLastMechDisplayPowerRating = int32_t(dataM->myPlayerData()->getMechDisplayPowerRating(mechID));
    }
    // _views is emptied before the views are removed, so a second call finds none left to remove.
    for (const auto& [slot, view] : std::exchange(_views, {})) view->removeMe();
}

// What the screens director presents.

void MenuTurntable::activateSelectedMechTaunt() {
    constexpr uint32_t DANCE = 2;
    if (const auto view = viewOf(_carousel->selectedMechID())) view->teases->activateTease(DANCE);
}

bool MenuTurntable::selectMech(uint32_t mechID, bool forceLockedVisualEffect) {
    // The dark look is put on even if no turn follows. The answer is false when this mech is in
    // front already or the way leads to an empty platform.
    if (forceLockedVisualEffect) {
        _carousel->forceLockedVisualEffectForMech(mechID);
        if (const auto view = viewOf(mechID)) view->shutdown->activateShutdown();
    }
    const uint32_t inFront = _carousel->selectedMechID();
    return mechID != inFront && rotateCarousel(mechID == inFront + 1);
}

void MenuTurntable::pointOnMech() { menu.showArrow(ARROW_TO_MECH); }

void MenuTurntable::removeShadowFromMech() {
    _carousel->removeForceLockedVisualEffectForMechs();
    // Wakes the mech in front, so the one that selectMech shut down must have arrived there by
    // now.
    if (const auto view = viewOf(_carousel->selectedMechID())) view->shutdown->deactivateShutdown();
}
