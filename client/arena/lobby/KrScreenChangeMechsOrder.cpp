/*
 * Lets mechs be dragged between slots and passes the new order on when the player goes back. Each
 * entry of _mechs stands for the mech that is in that slot now and carries the slot it shall get.
 * Dragging swaps these numbers at once, and the frame ticks let the icons follow. refreshScreen()
 * resets all of it behind a loading cover, with the icons made two ticks later. backClicked()
 * sends a changed order over the socket and waits for one of the two mechsOrderChange handlers, or
 * leaves it with the transitions manager when there is no socket.
 */
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemPictures.h"
#include "client/items/KrItem.h"
#include "client/kit/buttons/KrButton.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/KrUnlockedMechSlotsResolver.h"
#include "client/mech/PlayerMechs.h"
#include "client/mech/view/KrMechViewManualColors.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/workshop/InventoryRequests.h"
#include "runtime/display/Stage.h"

#include <array>
#include <numeric>

namespace {
// Slots count from 1. The first two have no lock clip, so refreshScreen() looks up "mcLocked3" to
// "mcLocked6" only.
constexpr uint32_t SLOTS = 6, FIRST_LOCKABLE = 3;
constexpr int LOADING_TICKS = 2;
constexpr double STEP_OF_WAY_LEFT = 0.3;

double distance(Point one, Point other) { return std::hypot(one.x - other.x, one.y - other.y); }
}

/// The player drags the mechs into another order. Battles against other players begin with the first ones.
class KrScreenChangeMechsOrder final : public KrBaseScreen {
public:
    KrScreenChangeMechsOrder() {
        member("btnBack", btnBack);
        handler("mechsMouseDownSub", &KrScreenChangeMechsOrder::mechsMouseDownSub);
        handler("mechsMouseUpSub", &KrScreenChangeMechsOrder::mechsMouseUpSub);
        handler("backClicked", &KrScreenChangeMechsOrder::backClicked);
        handler("mechsOrderChangeSuccess", &KrScreenChangeMechsOrder::mechsOrderChangeSuccess);
        handler("mechsOrderChangeFailed", &KrScreenChangeMechsOrder::mechsOrderChangeFailed);
    }
    void initialize() override;
    void refreshScreen() override;
    void newPlayerData() override;
    void onEnterFrameTrigger() override;
    void mechsMouseDownSub();
    // The icon isn't placed here: once nothing is dragged, glide() takes it to its slot like the
    // others.
    void mechsMouseUpSub() { _dragged = 0; }
    void backClicked() override;
    void mechsOrderChangeSuccess();
    void mechsOrderChangeFailed();

private:
    struct Mech {
        Ref<KrItem> icon;
        uint32_t slot = 0; // the new one
    };
    void setTexts() override;
    void createIcons();
    void drag();
    void glide(Mech& mech);
    void closeGaps();
    Node& place(uint32_t slot) const { return child("mcSizer_mech" + std::to_string(slot)); }
    Point pointer() const { return screensM->screenLayers->stagePointer->pointer(); }
    uint32_t nearest(auto distanceOf) const; // of the slots that can be used

    Node& mcMouseHitArea = child("mcMouseHitArea");
    Node& mcLoadingCover = child("mcLoadingCover");
    Container& mcIconsHolder = child("mcIconsHolder");
    Ref<KrButton> btnBack;
    // Entry 0 stands for no mech and keeps slot 0, so that an index equals a slot number without
    // any shift.
    std::array<Mech, SLOTS + 1> _mechs; // by their present slots
    uint32_t _usableSlots = 0;
    uint32_t _dragged = 0;
    int _loadingTicks = 0;
    bool _isOrderSent = false;
};

namespace {
const ScreenClass<KrScreenChangeMechsOrder> KR_SCREEN_CHANGE_MECHS_ORDER;
}

void KrScreenChangeMechsOrder::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("changeMechsOrder");
    createButton("btnBack", "pictureB", {.picture = "interface_cancel"});
    mcLoadingCover.setTakesInput(false);
}

void KrScreenChangeMechsOrder::setTexts() {
    updateTextAndFormat(child("txtTitle"), getScreenText("title"));
    updateTextAndFormat(child("txtDescription"), getScreenText("description"));
    updateTextAndFormat(find<Clip>("mcLoadingCover")->child("txtLoading"), getScreenText("pleaseWait"));
}

void KrScreenChangeMechsOrder::refreshScreen() {
    languageUpdate();
    mcLoadingCover.setVisible(true);
    // Going back is blocked until createIcons() allows it again.
    btnBack->disableMe();
    mcIconsHolder.removeChildren();
    _dragged = 0;
    // The cap keeps later indices inside _mechs, whatever number of slots the resolver gives.
    _usableSlots = std::min(KrUnlockedMechSlotsResolver::getNumberOfMechsUnlocked(), SLOTS);
    for (uint32_t slot = 1; slot <= SLOTS; ++slot) _mechs.at(slot) = {nullptr, slot};
    for (uint32_t slot = FIRST_LOCKABLE; slot <= SLOTS; ++slot) find("mcLocked" + std::to_string(slot))->setVisible(slot > _usableSlots);
    _loadingTicks = LOADING_TICKS;
}

/// What has been dragged stays. If it was sent, the server may have done it before the link was lost.
void KrScreenChangeMechsOrder::newPlayerData() {
    if (std::exchange(_isOrderSent, false)) refreshScreen();
}

void KrScreenChangeMechsOrder::createIcons() {
    mcLoadingCover.setVisible(false);
    btnBack->enableMe();
    for (uint32_t slot = 1; slot <= _usableSlots; ++slot) {
        const auto icon = dataM->itemPictures->createMechIcon(dataM->player1PlayerID, slot, {},
                                                              {.size = place(slot).width(), .innerPadding = 14, .hideSizer = true});
        icon->setPosition(place(slot).position());
        mcIconsHolder.addChild(icon);
        _mechs.at(slot).icon = icon;
    }
}

// The number given to distanceOf is a mech's entry when a drag begins, but a target slot while
// dragging. Both run from 1 to _usableSlots, so locked slots can't be chosen. On a tie the lower
// number stays.
uint32_t KrScreenChangeMechsOrder::nearest(auto distanceOf) const {
    uint32_t best = 1;
    for (uint32_t slot = 2; slot <= _usableSlots; ++slot)
        if (distanceOf(slot) < distanceOf(best)) best = slot;
    return best;
}

void KrScreenChangeMechsOrder::mechsMouseDownSub() {
    // Until createIcons() has run, the entries have no icons to measure.
    if (_loadingTicks > 0) return;
    _dragged = nearest([this](uint32_t mech) {
        const Rect box = _mechs.at(mech).icon->bounds(nullptr);
        return distance({box.x + box.width / 2, box.y + box.height / 2}, pointer());
    });
    mcIconsHolder.addChild(_mechs.at(_dragged).icon); // in front
}

void KrScreenChangeMechsOrder::onEnterFrameTrigger() {
    // The count goes from 2 to 1 on the first tick, which then ends below, and to 0 on the second,
    // which makes the icons and does nothing else.
    if (_loadingTicks > 0 && --_loadingTicks == 0) return createIcons();
    if (_loadingTicks > 0) return;
    if (_dragged > 0) drag();
    for (uint32_t mech = 1; mech <= _usableSlots; ++mech)
        if (mech != _dragged) glide(_mechs.at(mech));
}

/// Whoever has the place that it is over makes room.
void KrScreenChangeMechsOrder::drag() {
    Mech& mech = _mechs.at(_dragged);
    const double size = place(1).width();
    // A position is the icon's upper left corner, so half its size is taken off to centre it under
    // the pointer.
    mech.icon->setPosition(pointer().x - size / 2, pointer().y - size / 2);
    const uint32_t target = nearest([&](uint32_t slot) { return distance(place(slot).position(), mech.icon->position()); });
    // The slots stay a permutation, as they only ever trade places, so somebody is always found;
    // over its own slot the mech swaps with itself. Dragging mech 1 to slot 3 sends mech 3 to slot
    // 1. Going on to slot 2 then sends mech 2 to slot 3, while mech 3 stays in slot 1.
    const auto other = std::ranges::find(_mechs, target, &Mech::slot);
    std::swap(other->slot, mech.slot);
    // Leaving the area ends the drag like a release, with the slot reached so far.
    if (!mcMouseHitArea.isHitBy(pointer())) mechsMouseUpSub();
}

void KrScreenChangeMechsOrder::glide(Mech& mech) {
    // Each axis moves 0.3 of its remaining way, from 0 towards 100 by way of 30 and 51, and lands
    // exactly once no more than 1 is left.
    const auto step = [](double from, double to) { return std::abs(to - from) > 1 ? from + (to - from) * STEP_OF_WAY_LEFT : to; };
    const Point target = place(mech.slot).position();
    mech.icon->setPosition(step(mech.icon->x(), target.x), step(mech.icon->y(), target.y));
}

/// Battles begin with the first places, so that empty ones go behind the mechs.
void KrScreenChangeMechsOrder::closeGaps() {
    std::vector<uint32_t> mechs(_usableSlots);
    std::iota(mechs.begin(), mechs.end(), 1);
    // Pairs compare the empty flag first and the slot second, so the mechs keep their dragged
    // order among themselves. If mechs 1 to 4 have slots 3, 1, 2, 4 and mech 2 is empty, they sort
    // as 3, 1, 4, 2 and get the slots 2, 4, 1, 3.
    std::ranges::sort(mechs, {}, [this](uint32_t mech) {
        const bool isEmpty = dataM->playerMechs->progressOfBuilding(mech) == 0;
        return std::pair(isEmpty, _mechs.at(mech).slot);
    });
    for (uint32_t slot = 1; slot <= _usableSlots; ++slot) _mechs.at(mechs[slot - 1]).slot = slot;
}

void KrScreenChangeMechsOrder::backClicked() {
    // This comes before the comparison, so an empty slot in front of a mech leads to a new order
    // even if nothing was dragged.
    closeGaps();
    std::vector<uint32_t> order;
    // The index is the present slot and the value the new one, with a leading 0 for entry 0.
    // Unchanged, that is 0 to 6 in sequence, and since no slot occurs twice, sorted means
    // unchanged. With the first two mechs exchanged it begins 0, 2, 1.
    for (const Mech& mech : _mechs) order.push_back(mech.slot);
    if (std::ranges::is_sorted(order)) return removeMe();
    if (!remoteM->useSocket()) { // the hub tells it after the next login
        screensM->screenTransitionsManager()->mechOrderToSave = order;
        return removeMe();
    }
    // Set before sending, so that newPlayerData() reloads the slots if fresh data arrives instead
    // of an answer.
    _isOrderSent = true;
    screensM->screenConfirmation()->displayQuestionOrNotification("pleaseWait");
    remoteM->socketM->inventory->inventory_changeMechsOrder(order);
}

void KrScreenChangeMechsOrder::mechsOrderChangeSuccess() {
    // This takes away the "pleaseWait" message that backClicked() put up.
    screensM->removeScreen(SCR_CONFIRMATION);
    screensM->tellIfOpened(SCR_MULTIPLAYER_LADDER, "mechsOrderChanged");
    removeMe();
}

void KrScreenChangeMechsOrder::mechsOrderChangeFailed() {
    // The dragged order goes unsaved, and refreshScreen() starts again from the present slots.
    removeMe();
    screensM->screenConfirmation()->displayQuestionOrNotification("changeMechsOrderFailed");
}
