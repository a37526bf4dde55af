/*
 * Presents a list of rewards one after another, as a state machine over _phase, with _slot
 * pointing at the current entry. Frame ticks drive the phases that move by themselves, and taps
 * drive those that wait. select chooses how an entry is shown, and next moves on to the following
 * one. Amounts are credited when tapped, or on leaving if they were never reached. Rewards that
 * arrive meanwhile are put in front of those still to be shown.
 */
#include "client/rewards/KrScreenDisplayReward.h"

#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/services/KrNotificationsManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/utils/IsOneOf.h"
#include "runtime/text/TextField.h"
#include "runtime/time/Tween.h"

namespace {
using Entry = KrDisplayRewardData;
using Screen = KrScreenDisplayReward;
const ScreenClass<Screen> KR_SCREEN_DISPLAY_REWARD;

// The background starts this far above its resting place, and the rays turn by this angle each
// frame.
constexpr double ENTERS_FROM = 400, DEGREES_PER_TICK = .5;
}

// The resting height is read here, before refreshScreen moves the background away from it.
KrScreenDisplayReward::KrScreenDisplayReward() : _restingY(mcBackground.y()) {
    handler("refreshScreen", &Screen::refreshScreen, {Entries(), "", true});
    handler("hitAreaClickedSub", &Screen::hitAreaClickedSub);
    handler("itemCardsScreenClosed", &Screen::itemCardsScreenClosed);
    handler("closeClicked", &Screen::closeClicked);
    handler("leave", &Screen::leave);
    handler("endLeaving", &Screen::endLeaving);
    handler("backClicked", &Screen::hitAreaClickedSub); // as a tap: what is shown is the player's, and wants to be seen
}
KrScreenDisplayReward::~KrScreenDisplayReward() = default;

void KrScreenDisplayReward::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("displayReward");
    _boxes.initialize();
    setTitle(getScreenText("title"));
    updateTextAndFormat(txtTapToCollect, getScreenText("tapToCollect"));
    sub(MESSAGE_SCREENS_DIRECTOR_STARTED_PERFORMING_TASKS, &Screen::directorStarted);
    sub(MESSAGE_SCREEN_CLOSED, &Screen::screenClosed);
}

void KrScreenDisplayReward::setTitle(std::string_view text) {
    // An empty text leaves the present title as it is.
    if (!text.empty()) updateTextAndFormat(mcBackground.child("txtTitle"), text);
}

/// Gold that was picked up in a mission comes first, or right behind tokens. While the mission is running, its end will pay for it.
void KrScreenDisplayReward::refreshScreen(const Entries& rewards, const std::string& openedFrom, bool addItemsToInventory) {
    if (_closingScreen) {
        // Holds a reference to this screen, because finishLeaving removes it while this method is
        // still running. The new rewards then open the screen afresh.
        const Ref<KrScreenDisplayReward> leaving(this);
        finishLeaving();
        return screensM->openRefreshed(SCR_DISPLAY_REWARD, rewards, openedFrom, addItemsToInventory);
    }
    // An amount being collected is credited already. Finishing it moves _slot past it, so it is
    // not carried over and credited again.
    if (_phase == Phase::Collecting) finishRunningAnimation();
    const bool isFromBox = _phase == Phase::CardsShown; // one of this list, which goes on afterwards
    // The box whose cards are shown is done with, so it is skipped. With four entries and _slot 1,
    // entries 2 and 3 are left in that case, and otherwise 1 to 3. The limit keeps the start
    // within the list.
    const auto next = _loot.begin() + std::ptrdiff_t(std::min(_slot + isFromBox, _loot.size()));
    // Copied before _loot is replaced, which would invalidate the iterators. Nothing is carried
    // over once the profile already includes it.
    const Entries left(isCredited ? _loot.end() : next, _loot.end());
    _loot = rewards;
    _loot.insert(_loot.end(), left.begin(), left.end());
    PlayerCampaign& campaign = *dataM->myProfile()->campaign;
    int32_t& pickedUp = campaign.mission_gold;
    if (pickedUp > 0 && campaign.missionID == 0) {
        const auto gold = make<Entry>();
        gold->type = Entry::REWARD_TYPE_PICKUP_GOLD;
        // The profile's counter is set to zero as it is read, so the same gold cannot be shown a
        // second time.
        gold->amount = uint32_t(std::exchange(pickedUp, 0));
        const bool tokensFirst = !_loot.empty() && _loot.front()->type == Entry::REWARD_TYPE_TOKENS;
        // tokensFirst counts as 0 or 1: tokens and xp become tokens, picked-up gold and xp, while
        // xp alone gets the gold in front.
        _loot.insert(_loot.begin() + tokensFirst, gold);
    }
    // Rewards out of a box may come without an origin; the one the screen was first opened from
    // then stays valid.
    if (!isFromBox || !openedFrom.empty()) this->openedFrom = openedFrom;
    this->addItemsToInventory = addItemsToInventory;
    isCredited = false;
    _slot = 0;
    _phase = Phase::Entering;
    _crate.hide();
    _crate.setDifficulty(campaign.mission_difficulty);
    _amounts.hide();
    _boxes.hide();
    mcReflection.setVisible(false);
    mcRays.setVisible(false);
    txtFirstClearBonus.setText("");
    mcBackground.setY(_restingY - ENTERS_FROM);
}

// Just moves the position; the next tick runs select, which also notices the end of the list.
void KrScreenDisplayReward::next() {
    ++_slot;
    _phase = Phase::Selecting;
}

bool KrScreenDisplayReward::waitsForTap() const {
    constexpr std::array WAITING{Phase::CrateWaits, Phase::AmountWaits, Phase::BoxWaits, Phase::ItemWaits};
    // Done waits for a tap just when automatic closing is off; otherwise the screen goes by itself
    // and needs no hint.
    return std::ranges::find(WAITING, _phase) != WAITING.end() || (_phase == Phase::Done && _skipAutoClosing);
}

// What happens by itself.

void KrScreenDisplayReward::onEnterFrameTrigger() {
    if (!isOnDisplay() || _closingScreen) return;
    if (mcRays.isVisible()) mcRays.setRotation(mcRays.rotation() + DEGREES_PER_TICK);
    _crate.fly();
    txtTapToCollect.setVisible(waitsForTap());
    switch (_phase) {
    case Phase::Entering:
        return enter();
    case Phase::Selecting:
        return select();
    case Phase::ShowingCrate:
        if (!_crate.enter()) return;
        mcRays.setVisible(true);
        _phase = Phase::CrateWaits;
        return;
    case Phase::CrateWaits:
        return _crate.shake();
    case Phase::CrateOpened:
        // The crate hid what is inside, so the choice between amount and box is made again here,
        // one tick after the tap.
        return RewardAmounts::isAmount(entry()) ? startAmount() : startBox();
    case Phase::ShowingAmount:
        return showAmount();
    case Phase::Collecting:
        if (_amounts.collect()) amountCollected();
        return;
    case Phase::ShowingBox:
        if (_boxes.show()) boxStands();
        return;
    case Phase::Done:
        // closeClicked does nothing while the black screen is active, so this is tried again on
        // each tick until it works.
        if (!_skipAutoClosing) closeClicked();
        return;
    default:
        return;
    }
}

// Covers 30 percent of the remaining way per tick: 400 becomes 280, then 196. After 15 ticks less
// than 2 is left and the background snaps into place, as it would never quite arrive otherwise.
void KrScreenDisplayReward::enter() {
    constexpr double PART = .3, NEAR = 2;
    const double left = _restingY - mcBackground.y();
    mcBackground.setY(mcBackground.y() + left * PART);
    if (_restingY - mcBackground.y() >= NEAR) return;
    mcBackground.setY(_restingY);
    mcReflection.setVisible(true);
    _phase = Phase::Selecting;
}

void KrScreenDisplayReward::select() {
    // An empty list ends up here on the first pass as well.
    if (_slot >= _loot.size()) {
        _credits.finalizeRewards();
        _phase = Phase::Done;
        return;
    }
    const std::string& type = entry().type;
    // Tested before isAmount, since an amount that comes in a crate has to show the crate first.
    if (RewardAmounts::hasCrate(entry()) || type == Entry::REWARD_TYPE_ITEM_BOX) {
        if (openedFrom.empty()) screensM->tellIfOpened(SCR_MISSION_BASE_MAP, "removeLootPickup");
        _crate.start();
        _phase = Phase::ShowingCrate;
    } else if (RewardAmounts::isAmount(entry())) {
        const bool isOfMission = screensM->isScreenOpened(SCR_MISSION_BASE_MAP) && !screensM->isScreenOpened(SCR_GLOBAL_SHOP);
        if (type == Entry::REWARD_TYPE_TOKENS)
            updateTextAndFormat(txtFirstClearBonus, getScreenText(isOfMission ? "firstClearBonus" : "yourPrize"));
        startAmount();
    } else if (type == Entry::REWARD_TYPE_ITEM) {
        startItem();
    } else {
        setTitle(entry().title);
        startBox();
    }
}

void KrScreenDisplayReward::startAmount() {
    _amounts.start();
    _phase = Phase::ShowingAmount;
    // Runs the first step at once, without waiting for the next tick.
    showAmount();
}

void KrScreenDisplayReward::showAmount() {
    if (_amounts.show()) _phase = Phase::AmountWaits;
}

void KrScreenDisplayReward::amountCollected() {
    _amounts.hide();
    mcRays.setVisible(false);
    txtFirstClearBonus.setText("");
    next();
}

void KrScreenDisplayReward::startBox() {
    _boxes.start();
    _phase = Phase::ShowingBox;
}

void KrScreenDisplayReward::boxStands() {
    _boxes.stand();
    mcRays.setVisible(true);
    _phase = Phase::BoxWaits;
    // Fragments that end the list are the last thing to see, so the phase becomes Done but
    // automatic closing is held back. With more entries behind them they wait for a tap like other
    // boxes.
    if (entry().type != Entry::REWARD_TYPE_BOX_FRAGMENTS || _slot + 1 < _loot.size()) return;
    _skipAutoClosing = true; // until a tap
    _phase = Phase::Done;
}

/// One that was refused, or that nobody has heard of, has no cards: it stays among the unclaimed ones.
void KrScreenDisplayReward::boxAnswered() {
    if (!screensM->isScreenOpened(SCR_ITEM_CARDS) && !screensM->isScreenOpened(SCR_GET_ITEMS_NO_SPACE)) itemCardsScreenClosed();
}

void KrScreenDisplayReward::itemCardsScreenClosed() {
    // Both a closing screen and an answer can lead here. After the first call the phase has
    // changed, so a second one does not skip an entry.
    if (_phase != Phase::CardsShown) return;
    _boxes.hide();
    mcRays.setVisible(false);
    next();
}

/// The answer to a box that is being opened is lost. The player has got what is in it, or finds the box in the shop.
void KrScreenDisplayReward::newPlayerData() {
    isCredited = true;
    boxAnswered();
}

// Adds up the amounts of the given types that are not yet credited. With gold 50 and gold 30 and
// _slot 0, the sum is 80 while the first waits, and 30 once it is being collected, as the tap has
// credited it. After newPlayerData it is 0.
int32_t KrScreenDisplayReward::toTake(std::initializer_list<std::string_view> types) const {
    int32_t sum = 0;
    for (size_t slot = _slot + (_phase == Phase::Collecting); slot < _loot.size() && !isCredited; ++slot)
        if (isOneOf(_loot[slot]->type, types)) sum += int32_t(_loot[slot]->amount);
    return sum;
}

void KrScreenDisplayReward::screenClosed(const Value& message) {
    const auto screen = message["screen"].text();
    if (screen == SCR_ITEM_CARDS || screen == SCR_GET_ITEMS_NO_SPACE) itemCardsScreenClosed();
}

// A single item.

void KrScreenDisplayReward::startItem() {
    _phase = Phase::ItemWaits;
    const auto item = dataM->itemsDB[entry().itemID];
    // An unknown item is passed over without being shown.
    if (!item) return next(); // this version lacks it
    setTitle(languageM->getItemNameByItemData(*item));
    const auto icon = make<Container>();
    const auto picture =
        externalAssetsM->getAssetAtOnce(itemTypeSourceDB(item->type), item->grp(), mcItemSizer.width(), mcItemSizer.height());
    const Rect box = picture->bounds(picture->parent());
    // Puts the middle of the picture on the icon's origin, so that it grows from its centre:
    // bounds from 10 with width 60 are moved by -40.
    picture->moveBy(-box.x - box.width / 2, -box.y - box.height / 2);
    icon->addChild(picture);
    icon->setPosition(mcItemSizer.x() + mcItemSizer.width() / 2, mcItemSizer.y() + mcItemSizer.height() / 2);
    icon->setScale(.1);
    addChild(icon);
    _itemIcon = icon;
    // Neither switch for taps handles this phase, so a tap cannot remove the icon before the
    // growth ends and the next tween needs it.
    _phase = Phase::ShowingItem;
    tween(*icon, this).seconds(.3).to(SCALE_X, 1).to(SCALE_Y, 1).then([this] {
        mcRays.setVisible(true);
        _phase = Phase::ItemWaits;
        tween(*_itemIcon, this).seconds(.3).to(SCALE, 1.05).repeat(-1, true);
    });
}

// Taps.

void KrScreenDisplayReward::finishRunningAnimation() {
    switch (_phase) {
    case Phase::Entering:
        mcBackground.setY(_restingY);
        mcReflection.setVisible(true);
        _phase = Phase::Selecting;
        return;
    case Phase::ShowingAmount:
        // If the amount cannot be hurried, the phase stays and the tap has no effect.
        if (!_amounts.hurry()) return;
        _crate.hide();
        _phase = Phase::AmountWaits;
        return;
    case Phase::ShowingBox:
        return boxStands();
    case Phase::Collecting:
        return amountCollected();
    default:
        return;
    }
}

void KrScreenDisplayReward::hitAreaClickedSub() {
    if (_closingScreen) return;
    // This may change the phase, and the switch below acts on the new one. A single tap on a box
    // still appearing therefore both stands it up and opens it.
    finishRunningAnimation();
    switch (_phase) {
    case Phase::AmountWaits:
        // Credited at the tap and not after the animation. From here the phase Collecting tells
        // toTake, refreshScreen and leave to pass over this entry.
        _credits.addRewardToProfile();
        _amounts.take();
        _phase = Phase::Collecting;
        return;
    case Phase::CrateWaits:
        mcRays.setVisible(false);
        _crate.open();
        _phase = Phase::CrateOpened;
        return;
    case Phase::BoxWaits:
        if (entry().type != Entry::REWARD_TYPE_BOX_FRAGMENTS) {
            mcRays.setVisible(false);
            // Set before the box is opened, because itemCardsScreenClosed ignores calls in any
            // other phase.
            _phase = Phase::CardsShown;
            return _boxes.open();
        }
        // Fragments have nothing to open, so the tap just moves on.
        _boxes.hide();
        return next();
    case Phase::ItemWaits:
        if (_itemIcon) std::exchange(_itemIcon, nullptr)->removeFromParent();
        mcRays.setVisible(false);
        return next();
    case Phase::Done:
        return closeClicked();
    default:
        return;
    }
}

// The way out.

void KrScreenDisplayReward::closeClicked() {
    if (screensM->screenBlack()->isActive()) return;
    // The first entry that came with a gift notification gives the id, and it counts only if the
    // screen was opened from the packages. It must be read before the list is cleared.
    const auto given = std::ranges::find_if(_loot, [](const auto& each) { return each->id > 0; });
    const int32_t notificationID =
        openedFrom == FROM_PACKAGES && given != _loot.end() ? int32_t((*given)->id) : KrNotificationsManager::NO_NOTIFICATION_ID;
    _loot.clear();
    _slot = 0;
    _exit.leave(notificationID);
}

void KrScreenDisplayReward::leave(bool animated) {
    // Leaving happens once; further calls return here, so nothing is credited twice.
    if (std::exchange(_closingScreen, true)) return;
    // The entry being collected was credited at its tap, so crediting starts behind it. With _slot
    // 1 of 3, just entry 2 is still looked at.
    if (_phase == Phase::Collecting) ++_slot;
    // The loop moves the member itself, because entry and the crediting work on the current slot.
    for (; _slot < _loot.size(); ++_slot) // what nobody has seen is the player's all the same
        if (RewardAmounts::isAmount(entry())) _credits.addRewardToProfile();
    if (!animated) return finishLeaving();
    constexpr double OUT_OF_SIGHT = -480;
    mcBlackCover.setVisible(false);
    mcReflection.setVisible(false);
    tween(*this, this).seconds(.5).to(Y, OUT_OF_SIGHT).then(this, &Screen::finishLeaving);
}

void KrScreenDisplayReward::endLeaving() {
    // Cuts the slide short, but does not start leaving if nobody asked for it.
    if (_closingScreen) finishLeaving();
}

void KrScreenDisplayReward::finishLeaving() {
    // Stopped first, so that the slide's end cannot call this method again when the screen is
    // removed early.
    stopTweens(*this);
    // Needed here too, since leave may have credited amounts after select last did this, or before
    // it ever did.
    _credits.finalizeRewards();
    _amounts.hide();
    // Comes last, as this screen may be gone afterwards.
    screensM->removeScreen(SCR_DISPLAY_REWARD);
}
