/*
 * Leads through the opening of an item box: it takes the items, splits them into hands, lets the
 * box open and the cards be dealt, and at the end tells the screen beneath. itemIDs holds only the
 * hand on the table and _laterItemIDs what is still to come, while playerItemIDs keeps the whole
 * box for the advice on equipment. OK deals the next hand or, after the last one, starts the way
 * out. closingScreen keeps that way from being taken twice.
 */
#include "client/items/cards/KrScreenItemCards.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/inventory/KrInventoryGracePeriodTimer.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/buttons/KrButtonCore.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenBitmaps.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/services/Adverts.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/workshop/KrMechEquipmentRecommender.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Tween.h"

#include <numeric>

namespace {
using Screen = KrScreenItemCards;
const ScreenClass<Screen> KR_SCREEN_ITEM_CARDS;
}

KrScreenItemCards::KrScreenItemCards() {
    member("btnOK", btnOK);
    // The defaults are for the last three parameters: package 0, no tap to open, no extra card.
    handler("refreshScreen", &Screen::refreshScreen, {0, false, false});
    handler("OKClicked", &Screen::OKClicked);
    handler("backClicked", &Screen::backClicked);
    handler("removeScreenInstantly", &Screen::removeScreenInstantly);
    operation("waitingForBoxClick", box, &OpeningBox::waitingForBoxClick);
    operation("itemBoxClickedSub", box, &OpeningBox::itemBoxClickedSub);
    operation("itemCards", cards, &DealtCards::itemCards);
    operation("itemCardClicked", cards, &DealtCards::itemCardClicked);
    operation("onVideoWatched", cards, &DealtCards::onVideoWatched);
    operation("watchingVideoForExtraCardFailed", cards, &DealtCards::watchingVideoForExtraCardFailed);
}
KrScreenItemCards::~KrScreenItemCards() = default;

void KrScreenItemCards::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("itemCards");
    sub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS, &Screen::removeScreenInstantly);
    sub(MESSAGE_REWARDED_VIDEO_WATCHED, &Screen::videoEnded);
    sub(MESSAGE_REWARDED_VIDEO_FAILED, &Screen::videoEnded);
    mcSkipAnimationMouseHitArea.on(POINTER_CLICK, this, &Screen::skipClicked);
}

void KrScreenItemCards::prepareOnce() {
    // The button itself is the mark that this has been done. The heights noted at the end are the
    // resting places to which clearTable returns title and button before each hand.
    if (btnOK) return;
    createButton("btnOK", "regular", {.caption = getGeneralText("OK"), .colour = "blue"})
        .buttonCore->ignoreScreensDirectorTasks(); // it lies over everything
    TextField& title = mcTitle.child("txtTitle");
    updateTextAndFormat(title, getScreenText("title"));
    screensM->screenBitmaps->createMultipleTextsBitmap("itemCards_title", {&title}, " ", mcTitle);
    KrInventoryGracePeriodTimer& timer = mcTitle.child("mcInventoryGracePeriodTimer");
    timer.activateTimer();
    _titleY = mcTitle.y();
    _okY = btnOK->y();
}

void KrScreenItemCards::refreshScreen(const std::vector<int32_t>& items, const std::vector<uint32_t>& playerItems, int32_t package,
                                      bool tapToOpen, bool extraCard) {
    prepareOnce();
    // Has to be cleared before the check for an empty box, or finishScreen would return at once
    // and the opener would never hear of it.
    closingScreen = false;
    packageID = package;
    isExtraCardPlanned = _endsWithExtraCard = extraCard;
    takeItems(items, playerItems);
    if (itemIDs.empty()) return finishScreen();
    screensM->screenLayers->readdScreenIntoTopLayer(SCR_ITEM_CARDS); // earlier cards may lie beneath what brings these
    screensM->screenTransitionsManager()->sendChanges(); // what is good for the first mech will be proposed for the one in front
    mcSkipAnimationMouseHitArea.setVisible(!tutorialM->isTutorialActive());
    clearTable();
    // Sorted while itemIDs still holds the whole box, so that the best cards come last over all
    // hands and not just within one.
    if (cards.layout().rows() > 1) sortByRarity();
    _laterItemIDs = std::exchange(itemIDs, {});
    takeHand();
    box.start(tapToOpen);
}

/// All hands are about as large as each other, and the last one leaves a place for the extra card.
void KrScreenItemCards::takeHand() {
    // Both divisions round up. If MOST were 10, 23 items and an extra card would need (23 + 1 + 9)
    // / 10 = 3 hands, and this one takes (23 + 2) / 3 = 8. The next takes 8 of 15, and the last 7
    // plus the extra card. At least one item has to be left: with none and no extra card, hands
    // would be 0 and the next line would divide by it.
    const size_t left = _laterItemIDs.size(), hands = (left + _endsWithExtraCard + CardLayout::MOST - 1) / CardLayout::MOST;
    const auto end = _laterItemIDs.begin() + std::ptrdiff_t((left + hands - 1) / hands);
    itemIDs.assign(_laterItemIDs.begin(), end);
    _laterItemIDs.erase(_laterItemIDs.begin(), end);
    // True only for the hand that uses up the items; the hands before it are dealt without an
    // extra card.
    isExtraCardPlanned = _endsWithExtraCard && _laterItemIDs.empty();
}

void KrScreenItemCards::clearTable() {
    mcTitle.setY(_titleY);
    btnOK->setY(_okY);
    btnOK->enableMe();
    btnOK->setVisible(false);
    lights.reset();
    cards.reset();
}

/// Without those that this version doesn't know.
void KrScreenItemCards::takeItems(const std::vector<int32_t>& items, const std::vector<uint32_t>& playerItems) {
    itemIDs.clear();
    playerItemIDs.clear();
    firstSpecialRarity = 0;
    for (size_t i = 0; i < items.size(); i++) {
        const Ref<KrItemData> item = dataM->itemsDB[items[i]];
        // An unknown item is left out of both lists, so that their indexes keep matching: of items
        // 5, 999, 7 with player items 11, 12, 13, where 999 is unknown, 5, 7 and 11, 13 remain.
        if (!item) continue;
        const bool isSpecial = item->specialStatus >= 2 && item->specialStatus <= 4;
        // The first in the order given, not the highest: statuses 1, 3, 4 give 3.
        if (isSpecial && firstSpecialRarity == 0) firstSpecialRarity = item->specialStatus;
        itemIDs.push_back(items[i]);
        playerItemIDs.push_back(i < playerItems.size() ? playerItems[i] : 0);
    }
}

/// The best ones last.
void KrScreenItemCards::sortByRarity() {
    std::vector<size_t> order(itemIDs.size());
    std::iota(order.begin(), order.end(), 0);
    // Indexes are sorted instead of items, so that both lists can follow the same order: statuses
    // 3, 0, 2 give 1, 2, 0. Equal ones stay in the order in which they came.
    std::ranges::stable_sort(order, {}, [this](size_t i) { return dataM->itemsDB[itemIDs[i]]->specialStatus; });
    const auto items = itemIDs;
    const auto playerItems = playerItemIDs;
    for (size_t i = 0; i < order.size(); i++) {
        itemIDs[i] = items[order[i]];
        playerItemIDs[i] = playerItems[order[i]];
    }
}

// Counts the hand on the table and those to come, but not the ones already put away. The result is
// 0 if there is nothing to count.
uint32_t KrScreenItemCards::highestRarity() const {
    int32_t highest = 0;
    for (const auto* items : {&itemIDs, &_laterItemIDs})
        for (const int32_t itemID : *items)
            if (itemID) highest = std::max(highest, dataM->itemsDB[itemID]->specialStatusForDisplay());
    return uint32_t(highest);
}

void KrScreenItemCards::onEnterFrameTrigger() {
    if (!isOnDisplay()) return;
    lights.stepSparks();
    cards.step();
    box.step();
    lights.step();
}

// This also opens the way for backClicked, which goes by the button's visibility.
void KrScreenItemCards::showOKButton() {
    btnOK->enableMe();
    btnOK->setVisible(true);
    if (!tutorialM->isTutorialActive()) return;
    mcTutorialArrow_button.stopAt("animOn");
    mcTutorialMarker_button.stopAt("animOn");
}

// The way out.

void KrScreenItemCards::backClicked() {
    if (btnOK->isVisible()) OKClicked(); // not before all cards have been seen
}

void KrScreenItemCards::OKClicked() {
    trackButtonClick("OK");
    // The box has been opened already, so a further hand is dealt without it. The table is cleared
    // and the hand taken before the new cards are made.
    if (!_laterItemIDs.empty()) {
        clearTable();
        takeHand();
        return cards.createItemCards();
    }
    if (screensM->isScreenOpened(SCR_WELCOME_BACKGROUND)) return finishScreen();
    cards.stopPointing();
    const bool isInNextMission =
        screensM->isScreenOpened(SCR_BATTLE_RESULT) && screensM->ask<bool>(SCR_BATTLE_RESULT, "isInNextMissionMode");
    // Gets the player items of all hands, since takeHand shortens only itemIDs. The screen stays
    // until the recommender calls finishScreen.
    dataM->mechEquipmentRecommander->recommendEquippingBetterItems(playerItemIDs, {this, &Screen::finishScreen}, isInNextMission);
}

void KrScreenItemCards::finishScreen() {
    // A second call, even one that comes back from tellOpener, ends here, so the opener is told
    // once. refreshScreen clears the flag for the next box.
    if (closingScreen || !isOnDisplay()) return;
    btnOK->disableMe();
    closingScreen = true;
    mcTutorialArrow_button.stopAt("animOff");
    mcTutorialMarker_button.stopAt("animOff");
    cards.removeAllCards();
    lights.reset();
    tellOpener();
    screensM->removeScreen(SCR_ITEM_CARDS);
    screensM->removeScreen(SCR_ITEM_INFO);
}

// Several of these screens may be open together, and the first match wins, so the order matters.
// An open world map needs no word, and it also keeps the ones below it from being asked.
void KrScreenItemCards::tellOpener() {
    const auto isOpened = [this](std::string_view screen) { return screensM->isScreenOpened(screen); };
    if (isOpened(SCR_DISPLAY_REWARD)) return screensM->tell(SCR_DISPLAY_REWARD, "itemCardsScreenClosed");
    if (isOpened(SCR_GLOBAL_SHOP)) return screensM->tell(SCR_GLOBAL_SHOP, "setScreenJustOpened");
    if (isOpened(SCR_LEVEL_UP_NEW)) return screensM->removeScreen(SCR_LEVEL_UP_NEW);
    if (isOpened(SCR_MISSION_WORLD_MAP)) return;
    if (isOpened(SCR_DAILY_LOGIN_STREAK_BONUS)) return screensM->tell(SCR_DAILY_LOGIN_STREAK_BONUS, "closeScreen");
    if (screensM->isBuyStarterPackOpened()) return screensM->screenTransitionsManager()->hangerMechClicked(true);
    if (isOpened(SCR_LADDER_SEASON_END_REWARD)) screensM->tell(SCR_LADDER_SEASON_END_REWARD, "itemCardsScreenClosed");
}

// Unlike finishScreen, this tells no opener and doesn't ask whether the screen is closing already.
// Hands not yet dealt are dropped, as the next refreshScreen fills the lists anew.
void KrScreenItemCards::removeScreenInstantly() {
    cards.removeAllCards();
    lights.reset();
    closingScreen = false;
    mcTutorialArrow_button.stopAt("animOff");
    mcTutorialMarker_button.stopAt("animOff");
    if (screensM->isScreenOpened(SCR_YES_NO_POPUP)) stopTweens(*screensM->getScreen(SCR_YES_NO_POPUP));
    screensM->removeScreen(SCR_ITEM_CARDS);
    screensM->removeScreen(SCR_ITEM_INFO);
}

/// A card that was on its way over the old link is in the inventory now. One whose video still runs, or is paid only now, will come.
void KrScreenItemCards::newPlayerData() {
    if (!dataM->adverts->isShowingAdvertisement() && !remoteM->openRequests->isOpen("KRV_REWARD_VIDEO_WATCHED")) videoEnded();
}

/// With or without a reward; one that lacks the card's item counts as a failure.
void KrScreenItemCards::videoEnded() {
    // Messages about videos may also arrive when no extra card is awaited; those are passed over.
    if (cards.isWaitingForVideo()) cards.watchingVideoForExtraCardFailed();
}
