/*
 * Deals the cards of an opened box, turns them over and can add one more for watching a video.
 * Cards, their states and the screen's itemIDs run in parallel, so one index serves all three.
 * Clicks merely mark a card; step moves things tick by tick, first dropping a card and then
 * flipping it if it is marked. When the cards are clicked, flipped and landed,
 * handleAllCardsFlipped either inserts the extra card or shows the OK button and a single item's
 * figures. An item ID of 0 stands for an extra card whose content hasn't been earned yet.
 */
#include "client/items/cards/DealtCards.h"

#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/cards/KrScreenItemCards.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/kit/buttons/KrButton.h"
#include "client/screens/KrScreensManager.h"
#include "client/services/Adverts.h"
#include "client/services/Analytics.h"
#include "client/sound/KrSoundManager.h"
#include "runtime/time/Tween.h"

namespace {
// Multiplied by the number of rows: one row starts at -585, two at -1170.
constexpr double STARTS_AT = -585;
constexpr uint32_t TICKS_BEFORE_POINTER = 90, TICKS_BETWEEN_DROPS = 2;
}

DealtCards::DealtCards(KrScreenItemCards& screen)
    : ScreenSubject(screen, "itemCards"), _screen(screen), mcCardsHolder(screen.child("mcCardsHolder")),
      mcItemInfoHolder(screen.child("mcItemInfoHolder")), mcTutorialArrow_card(screen.child("mcTutorialArrow_card")),
      mcTutorialMarker_card(screen.child("mcTutorialMarker_card")) {
    for (Clip* pointer : {&mcTutorialArrow_card, &mcTutorialMarker_card}) {
        pointer->setTakesInput(false);
        pointer->setChildrenTakeInput(false);
    }
}
DealtCards::~DealtCards() = default;

void DealtCards::reset() {
    removeAllCards();
    hidePointer();
    mcCardsHolder.setScale(1);
    _stillMoving = _ticks = _ticksToPointer = 0;
    _extraCard = -1;
    _wasVideoOffered = _isWaitingForVideo = false;
}

void DealtCards::removeAllCards() {
    // Stops step before the cards go.
    _areMoving = false;
    for (const auto& card : std::exchange(_cards, {})) card->removeMe();
    _states.clear();
}

// Counts a planned extra card from the start. Inserting it adds an ID and clears the flag, so the
// number of rows stays the same.
CardLayout DealtCards::layout() const { return {uint32_t(_screen.itemIDs.size()), _screen.isExtraCardPlanned}; }

// The order of the checks matters: the listed boxes are turned by hand even with two rows, and two
// rows turn themselves whatever the player's level. In a single row the level decides: a best
// rarity of 0 can pass either setting, 1 or 2 just the second, and 3 or more neither. A missing
// setting stands for level 999.
bool DealtCards::shouldAutoFlipCards() const {
    constexpr int32_t TURNED_BY_HAND[]{2, 5}; // boxes
    if (std::ranges::count(TURNED_BY_HAND, _screen.packageID)) return false;
    if (layout().rows() > 1) return true;
    const int32_t best = _screen.firstSpecialRarity;
    constexpr int NEVER = 999;
    const auto isExperienced = [this](std::string_view setting) {
        return dataM->myProfile()->level >= dataM->getGeneralSetting(setting, NEVER).toInt();
    };
    if (best == 0 && isExperienced("xpLevelToAutoflipItemBoxCardsBelowEpic")) return true;
    return best < 3 && isExperienced("xpLevelToAutoflipItemBoxCardsBelowLegendary");
}

// Dealing.

void DealtCards::createItemCards() {
    _screen.mcSkipAnimationMouseHitArea.setVisible(false);
    _areMoving = true;
    // Counts the cards still falling; dropCard takes one off for each that lands.
    _stillMoving = uint32_t(_screen.itemIDs.size());
    for (size_t i = 0; i < _screen.itemIDs.size(); i++) createSpecificItemCard(i);
    if (layout().rows() == 1) return;
    constexpr double BUTTON_DOWN = 10, TITLE_UP = 20;
    mcCardsHolder.setScale(layout().scale());
    _screen.lights.setScale(layout().scale());
    _screen.btnOK->moveBy(0, BUTTON_DOWN);
    _screen.mcTitle.moveBy(0, -TITLE_UP);
}

void DealtCards::createSpecificItemCard(size_t index) {
    // The extra card lies face down even among cards that turn themselves, since its item isn't
    // known yet.
    const bool turnsItself = shouldAutoFlipCards(), isFaceUp = turnsItself && !isExtraCard(index);
    const auto card = make<KrItemCard>();
    card->initialize(_screen.itemIDs[index], !isFaceUp, isFaceUp);
    if (card->isEpicOrBetter() || isExtraCard(index))
        card->addOuterGlow();
    else
        card->removeOuterGlow();

    if (isExtraCard(index) && turnsItself) {
        // Half a width is enough here, because recalculateAllCardsTargetXPos then moves the rest
        // of the row half a width to the left. With the last card at 150, the extra one aims at
        // 225 and the last moves to 75, which is a full width of 150 apart.
        card->targetXPos = _cards.back()->targetXPos + CardLayout::CARD_WIDTH / 2;
        card->targetYPos = _cards.back()->targetYPos;
    } else {
        card->targetXPos = layout().x(uint32_t(index));
        card->targetYPos = layout().y(uint32_t(index));
    }
    card->setPosition(card->targetXPos, STARTS_AT * layout().rows());
    if (isFaceUp && card->isEpicOrBetter()) {
        card->activateItemAnimation();
        card->activateItemInnerGlow();
        card->switchOuterGlowToFrontMask();
    }
    mcCardsHolder.addChild(card);
    _cards.push_back(card);
    // A card dealt face up counts as clicked and flipped at once, so nothing but its landing is
    // waited for.
    _states.push_back({isFaceUp, isFaceUp});
}

void DealtCards::step() {
    if (!_areMoving) return;
    ++_ticks;
    // Compared for equality, so the finger comes once per wait; a click sets the counter back to 0
    // and begins another.
    if (++_ticksToPointer == TICKS_BEFORE_POINTER) pointAtCard();
    constexpr double PART = 0.1;
    for (const auto& card : _cards) {
        const double left = card->targetXPos - card->x();
        // Covers a tenth of the way per tick and would never quite arrive, so the last unit is
        // jumped.
        card->setX(std::abs(left) < 1 ? card->targetXPos : card->x() + left * PART);
    }
    // flipCard can end the movement or have a card added to the lists, so the loop goes by index
    // and looks at the flag and the size anew each time.
    for (size_t i = 0; i < _cards.size() && _areMoving; i++) {
        // Card 3 waits until tick 6. The cards after it wait longer still, so the whole pass can
        // end here.
        if (_ticks < TICKS_BETWEEN_DROPS * i) return;
        if (_cards[i]->y() < _cards[i]->targetYPos)
            dropCard(i);
        else if (_states[i].isClicked)
            flipCard(i);
    }
}

void DealtCards::dropCard(size_t index) {
    KrItemCard& card = *_cards[index];
    // Falls by a share of what is left: from -585 to 0 the first step is 117, or 175.5 after a
    // skip.
    card.moveBy(0, (card.targetYPos - card.y()) * (_screen.box.wasSkipped() ? 0.3 : 0.2));
    if (card.targetYPos - card.y() >= 1) return;
    card.setY(card.targetYPos);
    if (_stillMoving > 0) --_stillMoving;
    // A light stays where it was put, while an extra card makes others move aside; none is made as
    // long as one is planned.
    if (!_screen.isExtraCardPlanned && !isExtraCard(index)) _screen.lights.createItemCardLight(index);
}

// Turning over.

void DealtCards::itemCardClicked(int32_t index) {
    // While the offer is open, a click on a card just points at the popup's yes button.
    if (screensM->isScreenOpened(SCR_YES_NO_POPUP)) {
        if (const Ref<KrScreenYesNoPopup> popup = dynamic_cast<KrScreenYesNoPopup*>(screensM->getScreen(SCR_YES_NO_POPUP).get()))
            popup->activateGuideArrow(popup->btnYes);
        return;
    }
    if (index < 0 || size_t(index) >= _cards.size()) return;
    const size_t card = size_t(index);
    if (_screen.itemIDs[card] == 0) {
        // While a video is awaited the flag stays set, and no second offer appears.
        _wasVideoOffered = _isWaitingForVideo; // whoever closed the offer gets it again
        return offerVideoIfDue();
    }
    if (!_cards[card]->isLegendaryOrBetter()) soundM->createSound("buttonClick");
    hidePointer();
    _ticksToPointer = 0;
    // The turning itself is left to step, which begins it once the card has landed.
    _states[card].isClicked = true;
    dataM->analytics->trackEvent(Analytics::ANALYTICS_PRIORITY_LOWEST, "Items", "OpenCard", std::to_string(index), _screen.itemIDs[card]);
    // Does something only if this was the last card to be clicked and an extra one is planned.
    insertExtraCard();
}

void DealtCards::flipCard(size_t index) {
    KrItemCard& card = *_cards[index];
    State& state = _states[index];
    if (!state.isFlipped && (isExtraCard(index) || !shouldAutoFlipCards())) {
        const bool isGreat = card.isLegendaryOrBetter();
        const double narrower = isGreat ? 0.2 : !card.isEpic() && _screen.box.wasSkipped() ? 0.25 : 0.3;
        const double taller = card.isEpicOrBetter() ? 0.1 : 0;
        // The card narrows, swaps its picture while thin and widens again, one step per tick. An
        // epic card goes through widths 0.7, 0.4 and 0.1, is turned there, and returns by the same
        // steps, while its height climbs to 1.3 and sinks back. cardFlipped then sets the scale to
        // exactly 1, which removes any rounding.
        if (card.isBackVisible()) {
            // The width is exactly 1 on the first step alone, so the sound starts once per card.
            if (isGreat && card.scaleX() == 1) soundM->createSound("legendaryCardFlip");
            card.setScale(card.scaleX() - narrower, card.scaleY() + taller);
            if (card.scaleX() <= narrower) {
                card.turnFaceUp();
                if (isExtraCard(index) && !card.isEpicOrBetter()) card.removeOuterGlow();
            }
        } else if (card.scaleX() < 1) {
            card.setScale(card.scaleX() + narrower, card.scaleY() - taller);
        } else {
            cardFlipped(index);
        }
    }
    // Reached again on each tick that handles a clicked card; _wasVideoOffered keeps the popup
    // from returning.
    offerVideoIfDue();
    const bool areAllOpen = std::ranges::all_of(_states, [](const State& each) { return each.isClicked && each.isFlipped; });
    // Cards dealt face up are open before they arrive, so the count of falling cards has to reach
    // 0 as well.
    if (!areAllOpen || _stillMoving > 0) return;
    // Cleared before the call, because inserting an extra card there may set it again.
    _areMoving = false;
    handleAllCardsFlipped();
}

void DealtCards::cardFlipped(size_t index) {
    KrItemCard& card = *_cards[index];
    const bool isGreat = card.isLegendaryOrBetter();
    _states[index].isFlipped = true;
    mcCardsHolder.addChild(&card); // above the others
    card.setScale(1);
    card.activateLightEffect(isGreat ? 0.6 : 0.2);
    if (!card.isEpicOrBetter()) return;
    card.activateRotation(isGreat ? 12 : 6);
    card.activateItemAnimation();
    card.activateItemInnerGlow();
    if (isGreat) KrEffecstManager::gi()->addAnimatedEffect("effect_itemCardExplosion3", card, {0, 0}, {.scale = 4});
}

void DealtCards::handleAllCardsFlipped() {
    // With cards turned by hand, the last click has already inserted the extra card, so this
    // concerns those that turn themselves. The OK button then waits for that card.
    if (shouldAutoFlipCards() && insertExtraCard()) return;
    _screen.showOKButton();
    showItemInfo();
}

// The finger that says what to do.

void DealtCards::pointAtCard() {
    const auto waiting = std::ranges::find(_states, false, &State::isClicked);
    // Stays away if nothing is left to click, if the box holds a rarity of 3 or more, or if the
    // offer is open.
    if (waiting == _states.end() || _screen.firstSpecialRarity >= 3 || screensM->isScreenOpened(SCR_YES_NO_POPUP)) return;
    const KrItemCard& card = *_cards[size_t(waiting - _states.begin())];
    const Matrix toScreen = mcCardsHolder.matrix();
    mcTutorialMarker_card.setPosition(toScreen.apply(card.position()));
    // The holder's matrix takes its scale into account; the arrow goes one card height below the
    // card's middle.
    mcTutorialArrow_card.setPosition(toScreen.apply(Point{card.x(), card.y() + card.fixedHeight()}));
    mcTutorialMarker_card.stopAt("animOn");
    mcTutorialArrow_card.stopAt("animOn");
}

void DealtCards::hidePointer() {
    mcTutorialMarker_card.stopAt("animOff");
    mcTutorialArrow_card.stopAt("animOff");
}

void DealtCards::stopPointing() {
    hidePointer();
    // step counts up before it compares, so from here it goes on to 91 and misses the mark until a
    // click resets it.
    _ticksToPointer = TICKS_BEFORE_POINTER;
}

// What a single item can do.

bool DealtCards::canShowItemInfo() const {
    // The card count is checked first because the next line reads the first item ID.
    if (dataM->getGeneralSetting("showSingleItemStats", 0).toInt() == 0 || _cards.size() != 1 || _screen.isExtraCardPlanned) return false;
    const auto item = dataM->itemsDB[_screen.itemIDs[0]];
    return item && !item->isPowerKit() && !item->isTransformKit() && !item->isAscensionKit() && !screensM->isScreenOpened(SCR_ITEM_INFO);
}

void DealtCards::showItemInfo() {
    if (!canShowItemInfo()) return;
    KrItemCard& card = *_cards[0];
    const double seconds = _screen.box.wasSkipped() ? 0.2 : 0.3, delay = card.isLegendaryOrBetter() ? 0.8 : 0.3;
    constexpr double LARGER = 1.2, INFO_Y = 102, INFO_X = 380, BEHIND_CARD_X = 200;
    // Hides the button that handleAllCardsFlipped has just shown; the timer at the end brings it
    // back. For an ordinary card without a skip, the card moves from 0.3 to 0.6 seconds, the
    // figures follow until 0.9, and the button returns at 0.9.
    _screen.btnOK->setVisible(false);
    tween(card, &_screen)
        .delay(delay)
        .seconds(seconds)
        .to(X, card.x() - 0.6 * card.fixedWidth() - 10)
        .to(Y, card.y() * LARGER)
        .to(SCALE, LARGER);
    screensM->addScreen(SCR_ITEM_INFO);
    const auto info = screensM->getScreen(SCR_ITEM_INFO);
    info->setPosition(BEHIND_CARD_X, INFO_Y);
    screensM->tell(SCR_ITEM_INFO, "showItemInfo", _screen.itemIDs[0]);
    mcItemInfoHolder.addChild(info);
    info->setAlpha(0); // until the card stands there, too
    tween(*info, &_screen).delay(seconds + delay).seconds(seconds).to(X, INFO_X).to(ALPHA, 1);
    after(3 * seconds, &_screen, [this] { _screen.showOKButton(); });
}

// One more card for watching a video.

bool DealtCards::insertExtraCard() {
    // Answers whether a card was added; handleAllCardsFlipped relies on this to hold back the OK
    // button.
    if (!_screen.isExtraCardPlanned || !std::ranges::all_of(_states, &State::isClicked)) return false;
    const bool turnsItself = shouldAutoFlipCards();
    if (turnsItself) {
        // The movement has already ended for cards that turn themselves, so it is started again
        // for this one.
        _stillMoving = 1;
        _areMoving = true;
    }
    // The flag, the index and the new ID have to be in place before createSpecificItemCard, which
    // reads them for the layout and the look of the card.
    _screen.isExtraCardPlanned = false;
    _extraCard = int32_t(_screen.itemIDs.size());
    _screen.itemIDs.push_back(0);
    createSpecificItemCard(size_t(_extraCard));
    recalculateAllCardsTargetXPos();
    return true;
}

void DealtCards::recalculateAllCardsTargetXPos() {
    const KrItemCard& extra = *_cards[size_t(_extraCard)];
    for (size_t i = 0; i < _cards.size(); i++) {
        // By hand, the whole layout is worked out afresh; otherwise just the cards in the extra
        // one's row give way by half a width.
        if (!shouldAutoFlipCards())
            _cards[i]->targetXPos = layout().x(uint32_t(i));
        else if (!isExtraCard(i) && _cards[i]->targetYPos == extra.targetYPos)
            _cards[i]->targetXPos -= CardLayout::CARD_WIDTH / 2;
    }
}

void DealtCards::offerVideoIfDue() {
    const auto waiting = std::ranges::find(_states, false, &State::isClicked);
    // Due when the last card is the only one not clicked and its item ID is still 0.
    if (waiting != _states.end() && waiting + 1 == _states.end() && _screen.itemIDs.back() == 0) showWatchVideoPopup();
}

void DealtCards::showWatchVideoPopup() {
    if (_wasVideoOffered || screensM->isScreenOpened(SCR_YES_NO_POPUP)) return;
    _wasVideoOffered = true;
    screensM->addScreen(SCR_YES_NO_POPUP, true, "KrScreenYesNoPopup4");
    const Ref<KrScreenYesNoPopup> popup = dynamic_cast<KrScreenYesNoPopup*>(screensM->getScreen(SCR_YES_NO_POPUP).get());
    // Declining leaves the whole screen as the OK button would.
    popup->displayYesNoPopup(getScreenText("watchAVideoForAnotherCard"), "", "", onEnd([this] { watchVideo(); }),
                             onEnd([this] { _screen.OKClicked(); }), getScreenText("watch"), getScreenText("noThanks"));
    constexpr double LOWER = 160;
    stopTweens(*popup);
    popup->setScale(1);
    popup->setPosition(0, LOWER);
    tween(*popup, popup.get()).delay(0.3).seconds(0.3).to(Y, 0);
}

void DealtCards::watchVideo() {
    _isWaitingForVideo = true;
    screensM->addScreen(SCR_WATCH_REWARDED_VIDEO, false);
    screensM->tell(SCR_WATCH_REWARDED_VIDEO, "refreshScreen", Adverts::TYPE_OPEN_BOX_EXTRA_CARD);
}

void DealtCards::onVideoWatched(const std::vector<int32_t>& itemIDs, const std::vector<uint32_t>& playerItemIDs) {
    // Ignores a reward without a usable item, without an extra card to receive it, or for a card
    // that already has its item, so a repeated answer changes nothing. The index is checked first,
    // as the last test reads by it.
    if (_extraCard < 0 || itemIDs.empty() || !dataM->itemsDB[itemIDs[0]] || _screen.itemIDs[size_t(_extraCard)] != 0) return;
    _isWaitingForVideo = false;
    _screen.itemIDs[size_t(_extraCard)] = itemIDs[0];
    if (!playerItemIDs.empty()) _screen.playerItemIDs.push_back(playerItemIDs[0]);
    _cards[size_t(_extraCard)]->addCardItemAndTexts(itemIDs[0]);
    if (shouldAutoFlipCards()) {
        soundM->createSound("buttonClick");
        // Stands in for the player's click; step then turns the card over.
        _states[size_t(_extraCard)].isClicked = true;
        _screen.showOKButton();
    } else {
        constexpr int32_t KNOWS_CARDS = 10;
        // Starting at 89, the finger appears on the next tick. Above level 10 the counter starts
        // at 267, already past 90, and no finger comes.
        _ticksToPointer = dataM->myProfile()->level > KNOWS_CARDS ? 3 * (TICKS_BEFORE_POINTER - 1) : TICKS_BEFORE_POINTER - 1;
    }
}

// Ends like a refusal: the offer is closed if it is open, and the screen goes on as if OK had been
// clicked.
void DealtCards::watchingVideoForExtraCardFailed() {
    _isWaitingForVideo = false;
    if (screensM->isScreenOpened(SCR_YES_NO_POPUP)) screensM->removeScreen(SCR_YES_NO_POPUP);
    _screen.OKClicked();
}
