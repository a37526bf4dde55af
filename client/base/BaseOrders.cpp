/*
 * Carries out the player's taps on a place of the base. An order reads the place from the screen,
 * looks at the manager's state and rules, and then opens a screen, shows why it can't be done, or
 * hands the order to the manager. Prices are asked for again at each step, since time may have
 * passed between a question and its answer. While the lesson runs, building an item factory and
 * tapping in its rows report a stage to the lesson instead, so nothing is ordered from the server.
 */
#include "client/base/BaseOrders.h"

#include "client/base/BaseLesson.h"
#include "client/base/KrBaseBuildingManager.h"
#include "client/base/KrItemFactoryItemTypeData.h"
#include "client/base/KrScreenBaseBuildingMain.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrShopManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/TextChanges.h"
#include "runtime/time/Timer.h"

namespace {
using Rules = KrBaseBuildingDB;
KrBaseBuildingManager& base() { return *KrDataManager::gi()->baseBuildingManager; }
}

BaseOrders::BaseOrders(KrScreenBaseBuildingMain& screen) : ScreenSubject(screen, "baseBuilding"), _screen(screen) {}

uint32_t BaseOrders::position() const { return _screen.lastActivePosition(); }
void BaseOrders::pleaseWait() { screensM->screenConfirmation()->displayWaiting(); }

void BaseOrders::showInfo() {
    // The ring may still be open for a place without a structure; then there is nothing to show
    // and it is just closed.
    if (!base().state.getStructureState(position())) return _screen.deselectStructure();
    screensM->addScreen(SCR_BASE_BUILDING_STRUCTURE_INFO);
    screensM->tell(SCR_BASE_BUILDING_STRUCTURE_INFO, "showStructureInfo", position());
}

// Building.

void BaseOrders::chooseStructure() {
    screensM->openRefreshed(SCR_BASE_BUILDING_STRUCTURES_MENU);
    _screen.lesson->reached(BaseLesson::TUTORIAL_STAGE_CLICK_ON_BUILD);
}

void BaseOrders::buildGoldMine() { build(Rules::STRUCTURE_TYPE_GOLD_MINE); }
void BaseOrders::buildItemFactory() {
    // In the lesson the tap counts as a step and build() isn't reached, so no request is made.
    if (_screen.lesson->isInTutorial()) return _screen.lesson->reached(BaseLesson::TUTORIAL_STAGE_CLICK_ON_BUILD_ITEM_FACTORY);
    build(Rules::STRUCTURE_TYPE_ITEM_FACTORY);
}

void BaseOrders::build(uint32_t type) {
    pleaseWait();
    base().buildStructure(position(), type);
    _screen.deselectStructure();
    soundM->createSound("earnRankStar", 1);
    soundM->createSound("itemBought", 1);
}

// Upgrading.

void BaseOrders::handleUpgradeAction() {
    KrScreenConfirmation& box = *screensM->screenConfirmation();
    // States that forbid the upgrade return with their reason. Two reasons are registered
    // questions, found by key; the other two are texts of this screen.
    switch (base().getStructureUpgradeState(position())) {
    case BaseFigures::STRUCTURE_UPGRADE_STATE_MAX_LEVEL:
        return; // since the ring has opened
    case BaseFigures::STRUCTURE_UPGRADE_STATE_OTHER_UPGRADE_IN_PROGRESS:
        return box.displayQuestionOrNotification("baseBuilding_anotherUpgradeInProgress");
    case BaseFigures::STRUCTURE_UPGRADE_STATE_HQ_LEVEL_TOO_LOW:
        return box.displayQuestionOrNotification("baseBuilding_hqLevelTooLow");
    case BaseFigures::STRUCTURE_UPGRADE_STATE_MUST_COLLECT_FIRST:
        return box.displayCustomMessage(getScreenText("mustCollectBeforeUpgrade"));
    case BaseFigures::STRUCTURE_UPGRADE_STATE_CRAFT_IN_PROGRESS:
        return box.displayCustomMessage(getScreenText("cannotUpgradeDuringCraft"));
    case BaseFigures::STRUCTURE_UPGRADE_STATE_CAN_UPGRADE:
    // A lack of gold doesn't stop the player from seeing price and duration; upgradeClicked() then
    // offers to buy gold.
    case BaseFigures::STRUCTURE_UPGRADE_STATE_NOT_ENOUGH_GOLD:
        break;
    }
    const auto& structure = *base().state.getStructureState(position());
    screensM->addScreen(SCR_BASE_BUILDING_STRUCTURE_INFO);
    // Cost and time are asked for with the present level, which the rules take as the level to
    // upgrade from.
    screensM->tell(SCR_BASE_BUILDING_STRUCTURE_INFO, "showUpgradeInfo", position(),
                   base().db.getGoldRequiredToUpgradeStructure(structure.type, structure.level),
                   base().db.getSecondsRequiredToUpgradeStructure(structure.type, structure.level));
}

void BaseOrders::upgradeClicked() {
    const auto* structure = base().state.getStructureState(position());
    // The state is asked for again, because it may have changed while the info screen was open.
    // Only a lack of gold leads to the shop here.
    if (structure && base().getStructureUpgradeState(position()) == BaseFigures::STRUCTURE_UPGRADE_STATE_NOT_ENOUGH_GOLD) {
        KrShopManager::gi()->showBuyMoreGoldYesNoPopup(base().db.getGoldRequiredToUpgradeStructure(structure->type, structure->level));
    } else if (structure) {
        pleaseWait();
        base().upgradeStructure(position());
        soundM->createSound("kitUsed", 1);
    }
    // Reached on all three ways: gold offered, upgrade ordered, or no structure left at the place.
    _screen.deselectStructure();
}

// Collecting. The gold flies before the server has answered.

bool BaseOrders::canCollectFromCurrentStructure() {
    // Not a mere question: with an item factory and a full inventory it also opens the screen that
    // says so. Other structures don't depend on the inventory.
    const auto* structure = base().state.getStructureState(position());
    if (!structure) return false;
    if (structure->type != Rules::STRUCTURE_TYPE_ITEM_FACTORY || !dataM->isInventoryFull(true)) return true;
    screensM->addScreen(SCR_INVENTORY_FULL);
    return false;
}

void BaseOrders::handleCollectAction() {
    // The lesson is tested first, so that the full inventory screen can't open in the middle of
    // it.
    if (_screen.lesson->isInTutorial() || !canCollectFromCurrentStructure()) return;
    pleaseWait();
    // Must come before the collecting, as the number that flies up is read from what is ready at
    // this moment.
    if (base().state.getStructureState(position())->type == Rules::STRUCTURE_TYPE_GOLD_MINE) showGoldFlying();
    base().collectResources(position());
}

void BaseOrders::showGoldFlying() {
    constexpr double SECONDS_BETWEEN_COINS = 0.05;
    const KrBaseBuildingStructureDisplay& mine = _screen.display(position());
    Point from = mine.position();
    // The indicator's position is relative to the display, so both are added; without an indicator
    // the display's own position serves.
    if (mine.mcCollectIndicator) from = {from.x + mine.mcCollectIndicator->x(), from.y + mine.mcCollectIndicator->y()};
    effectsM->createFlyingNumber(_screen.mcEffectsHolder2, from, "+" + std::to_string(base().getGoldReadyToBeCollected(position())),
                                 "yellow", 2);
    // Below one percent of the capacity there are 3 coins, otherwise 13. With 13, the last starts
    // after 12 * 0.05 = 0.6 seconds. The point is captured by value, because the timers run after
    // this method has returned.
    const int coins = base().getGoldPercentReadyToBeCollected(position()) > 0 ? 13 : 3;
    for (int i = 0; i < coins; ++i)
        after(i * SECONDS_BETWEEN_COINS, &_screen, [this, from] { effectsM->createFlyingGoldCoinEffect(from); });
}

// Skipping. The price falls while the player thinks.

void BaseOrders::handleSkipAction() {
    const uint32_t price = base().getCostTokensToSkipStructure(position());
    // What costs nothing needs no confirmation.
    if (price == 0) return tryToSkip();
    screensM->addScreen(SCR_YES_NO_POPUP);
    const auto question = screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP);
    // The price isn't captured: tryToSkip() works it out again, so a player who waited is charged
    // by the price at the time of the tap.
    question->displayYesNoPopup(getScreenText("confirmAction"), skipQuestion(price), "", onEnd([this] { tryToSkip(); }), {},
                                getScreenText("skipAction"), getGeneralText("cancel"));
    // Kept so that refreshSkipQuestion() can rewrite the price. The reference is weak and doesn't
    // keep a closed popup alive.
    _skipQuestion = question;
}

std::string BaseOrders::skipQuestion(uint32_t price) const {
    return TextChanges::replaceStringInText(getScreenText("confirmSkip"), "%TOKENS%", std::to_string(price));
}

void BaseOrders::refreshSkipQuestion() {
    const Ref<KrScreenYesNoPopup> question = _skipQuestion.get();
    // A question that is gone or off the display is forgotten, so a later refresh doesn't touch
    // it.
    if (!question || !question->isOnDisplay()) return void(_skipQuestion = nullptr);
    const uint32_t price = base().getCostTokensToSkipStructure(position());
    price > 0 ? question->setDesc1Text(skipQuestion(price)) : question->removeMe(); // it's ready, or free by now
}

void BaseOrders::tryToSkip() {
    const uint32_t price = base().getCostTokensToSkipStructure(position());
    // std::cmp_greater compares the values themselves, whatever the signedness of the two types.
    if (std::cmp_greater(price, dataM->myProfile()->tokens)) {
        // The tokens are tested before the inventory, so a player short of both sees the shop's
        // offer and not the full inventory.
        KrShopManager::gi()->showBuyMoreTokensYesNoPopup(price);
    } else if (canCollectFromCurrentStructure()) {
        pleaseWait();
        base().skipStructureQueueWithTokens(position());
    }
    _screen.deselectStructure();
}

// Production.

void BaseOrders::openItemFactory() {
    const auto* factory = base().state.getStructureState(position());
    if (!factory || factory->type != Rules::STRUCTURE_TYPE_ITEM_FACTORY) return;
    screensM->addScreen(SCR_BASE_BUILDING_ITEM_FACTORY);
    // The screen has to be added first, because tellIfOpened reaches it only when it is open. The
    // lesson hears of it last, when the rows have their data.
    refreshItemFactory();
    _screen.lesson->reached(BaseLesson::TUTORIAL_STAGE_CLICK_ON_PRODUCE);
}

void BaseOrders::refreshItemFactory() {
    screensM->tellIfOpened(SCR_BASE_BUILDING_ITEM_FACTORY, "refreshScreen", getItemFactoryItemTypesData(position()));
}

void BaseOrders::notifyBuildItemRequested(uint32_t itemType) {
    if (_screen.lesson->isInTutorial()) return _screen.lesson->reached(BaseLesson::TUTORIAL_STAGE_CLICK_ON_ITEM);
    // A second tap is dropped until the first has been answered. Adding to a running queue, below,
    // has no such limit.
    if (remoteM->openRequests->isOpen("KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE")) return; // an impatient tap, not one for more
    base().addToItemFactoryBuildQueue(position(), itemType, 1);
}

void BaseOrders::notifyAddItemToQueueRequested(uint32_t itemType) {
    if (_screen.lesson->isInTutorial()) return _screen.lesson->reached(BaseLesson::TUTORIAL_STAGE_CLICK_ON_ADD_ITEM);
    // Asked before anything is sent: a price of 500 with 499 gold leads to the shop, with exactly
    // 500 the item is ordered.
    const uint32_t price = base().getItemFactoryProductionPriceForPlayer(itemType);
    if (std::cmp_greater(price, dataM->myProfile()->gold)) return KrShopManager::gi()->showBuyMoreGoldYesNoPopup(price);
    base().addToItemFactoryBuildQueue(position(), itemType, 1);
}

void BaseOrders::notifyRemoveItemFromQueueRequested(uint32_t) {
    if (_screen.lesson->isInTutorial()) return;
    // Removals not yet answered are counted against the queue. With 3 items and 2 open requests
    // one more may go (2 < 3); with 3 open, the tap is ignored.
    const size_t leaving = remoteM->openRequests->count("KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE");
    if (leaving < base().getNumberOfItemsStillInQueue(position())) base().removeFromItemFactoryBuildQueue(position(), 1);
}

void BaseOrders::notifySkipBuildItemQueueRequested(uint32_t) {
    if (_screen.lesson->isInTutorial()) return _screen.lesson->reached(BaseLesson::TUTORIAL_STAGE_CLICK_ON_SKIP);
    // The item type plays no part: the price and the skip belong to the whole structure.
    handleSkipAction();
}
