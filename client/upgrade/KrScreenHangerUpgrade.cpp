/*
 * Runs the screen where a target item is chosen, materials are added to it and the upgrade is
 * sent. The current panel is the state that the rest hangs on: with none, a click in the inventory
 * chooses the target, and with one it adds or removes a material. selectTargetItem() picks the
 * panel and resetUpgradeState() returns to the intro. An upgrade goes from onUpgradeHit() through
 * a possible question to doUpgrade(); the server's answer reaches onUpgradeSuccess(), and
 * onUpgradeComplete() prepares the next round.
 */
#include "client/upgrade/KrScreenHangerUpgrade.h"

#include "client/battle/KrMechSpecialAbilitiesResolver.h"
#include "client/dialogs/KrScreenConfirmation.h"
#include "client/dialogs/KrScreenYesNoPopup.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/buttons/KrButton.h"
#include "client/kit/widgets/KrTutorialArrowController.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/sound/KrSoundManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/KrMechBoostRecommender.h"
#include "client/upgrade/KrUpgradeManager.h"
#include "client/upgrade/MassSelection.h"
#include "client/upgrade/UpgradeInventory.h"
#include "client/utils/TextUtils.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "runtime/time/Tween.h"

namespace {
using Recommender = KrMechBoostRecommender;
const ScreenClass<KrScreenHangerUpgrade> KR_SCREEN_HANGER_UPGRADE;

constexpr double PANEL_WIDTH = 480, SLIDE_SECONDS = 0.4;
// Factors for the shift of the common container, not of a single panel: boost moves it by 480 to
// the right, transform by 480 to the left, enhance by 960 to the right.
constexpr int INTRO = 0, BOOST = 1, TRANSFORM = -1, ENHANCE = 2; // places of the panels beside the first
constexpr int MOST_ASCENSION_KITS = 5;

/// Whoever uses one up should know.
bool isValuable(const KrItemData& item) {
    // Colour and power items are left out at any rarity. Replacing a colour has a question of its
    // own in asksBefore().
    return item.specialStatus >= ItemRarityResolver::RARITY_EPIC && !item.isDeprecated && item.subType != "color" &&
           item.subType != "power";
}
}

// Members are initialised in the order of the header, so both helpers receive *this before the
// references to the panels are bound. Their constructors must not use those; their work starts in
// initialize().
KrScreenHangerUpgrade::KrScreenHangerUpgrade()
    : inventory(std::make_unique<UpgradeInventory>(*this)), massSelection(std::make_unique<MassSelection>(*this)) {
    member("btnBack", btnBack);
    member("btnGetGold", btnGetGold);
    member("inventoryTileList", inventory->inventoryTileList);
    handler("backClicked", &KrScreenHangerUpgrade::leave, {false});
    handler("onUpgradeSuccess", &KrScreenHangerUpgrade::onUpgradeSuccess);
    // The value in braces serves a caller that passes none, as the screen of the finished
    // transformation does.
    handler("onUpgradeComplete", &KrScreenHangerUpgrade::onUpgradeComplete, {true});
    handler("refreshGold", &KrScreenHangerUpgrade::refreshGold);
    handler("getSourcePlayerItemIDs", &KrScreenHangerUpgrade::getSourcePlayerItemIDs);
    handler("activateBackTutorialArrow_back", &KrScreenHangerUpgrade::activateBackTutorialArrow_back);
    handler("activateBackTutorialArrow_boost", &KrScreenHangerUpgrade::activateBackTutorialArrow_boost);
    handler("deactivateTutorialArrow_boost", &KrScreenHangerUpgrade::deactivateTutorialArrow_boost);
    operation("onInventoryChanged", *inventory, &UpgradeInventory::onInventoryChanged);
    operation("onInventorySlotsBought", *inventory, &UpgradeInventory::onInventorySlotsBought);
    operation("itemRemovedFromBoostSource", *massSelection, &MassSelection::itemRemovedFromBoostSource);
}
// Defined here and not in the header, because unique_ptr needs the complete types of the two
// helpers to delete them.
KrScreenHangerUpgrade::~KrScreenHangerUpgrade() = default;

void KrScreenHangerUpgrade::initialize() {
    KrBaseScreen::initialize();
    setLanguageManagerScreenName("upgrade");
    inventory->initialize();
    massSelection->initialize();
    updateTextAndFormat(txtTitle, getScreenText("title"));
    updateTextAndFormat(upgradeIntroPanel.child("txtTitle"), getScreenText("selectAnItem"));
    TextField& hint = upgradeIntroPanel.child("txtExtraInfo");
    updateTextAndFormat(hint, getScreenText("holdItemForInfo"));
    hint.setVisible(!tutorialM->isTutorialActive()); // who holds one then sees nothing

    createButton("btnBack", "pictureE", {.picture = "interface_back2", .click = {this, &KrScreenHangerUpgrade::backClicked}});
    createButton("btnGetGold", "plus2", {.click = {this, &KrScreenHangerUpgrade::getGoldClicked}});
    // Possible only after createButton(), since btnGetGold is an empty Ref until then.
    if (tutorialM->isTutorialActive()) btnGetGold->disableMe();
    btnUpgrade.on(HIT, this, &KrScreenHangerUpgrade::onUpgradeHit);
    for (KrUpgradeBasePanel* panel : {&upgradeBoostPanel, &upgradeTransformPanel, &upgradeEnhancePanel}) {
        panel->initialize();
        panel->on(ON_SOURCE_REMOVED, this, &KrScreenHangerUpgrade::sourceRemoved);
        panel->on(ON_TAGET_REMOVED, this, &KrScreenHangerUpgrade::targetRemoved);
    }
    upgradeBoostPanel.on(ON_ALL_SOURCE_ITEMS_REMOVED, this, &KrScreenHangerUpgrade::allSourcesRemoved);
    upgradeBoostPanel.on(ON_ASCEND_CLICKED, this, &KrScreenHangerUpgrade::ascendClicked);
    // enhanceClicked() is the only way to the enhance panel, so without this connection the panel
    // is never chosen.
    if (KrMechSpecialAbilitiesResolver::enhancersEnabled())
        upgradeBoostPanel.on(ON_ENHANCE_CLICKED, this, &KrScreenHangerUpgrade::enhanceClicked);

    refreshGold();
    sub(MESSAGE_SECOND_PASSED, &KrScreenHangerUpgrade::refreshGold); // what was paid elsewhere may be answered now
    // Comes after the panels are initialised and before a target is chosen, so that the selection
    // below starts from the intro.
    resetUpgradeState();
    const int64_t fromWorkshop = KrUpgradeManager::gi()->selectedPlayerItemID;
    // A recommendation goes before the item brought along from the workshop. Without either, the
    // intro stays.
    const uint32_t recommended = dataM->mechBoostRecommender->activeRecommendationPlayerItemID();
    if (recommended != Recommender::NO_RECOMMENDATION)
        selectTargetItem(recommended);
    else if (fromWorkshop > 0)
        selectTargetItem(uint32_t(fromWorkshop));
}

void KrScreenHangerUpgrade::onEnterFrameTrigger() {
    inventory->step();
    const bool isShopOpen = screensM->isScreenOpened(SCR_GLOBAL_SHOP); // unclaimed boxes lead there, too
    // exchange() returns the state of the previous frame, so everything below runs only in the
    // frame in which the shop opens or closes.
    if (std::exchange(_wasShopOpen, isShopOpen) == isShopOpen) return;
    // Stores the number of items at both moments. With 40 items at the opening and 43 at the
    // closing, before is 40 and the list is rebuilt; with equal numbers it is left alone.
    const size_t before = std::exchange(_itemsAtShop, dataM->myPlayerData()->items.size());
    if (isShopOpen) return;
    refreshGold();
    if (_itemsAtShop != before) inventory->onInventoryChanged();
}

void KrScreenHangerUpgrade::newPlayerData() {
    // Target, panel and materials are copied first, because resetUpgradeState() clears them all.
    const uint32_t target = _targetPlayerItemID;
    KrUpgradeBasePanel* const panel = _currentUpgradePanel;
    const auto picked = panel && hasPickedMaterials() ? panel->getSourcePlayerItemIDs() : std::vector<uint32_t>();
    if (const auto question = _question.get(); question && question->isOnDisplay()) question->removeMe(); // other items may be chosen now
    refreshGold();
    resetUpgradeState();
    selectTargetItem(target);
    // The target may be gone or may now belong to another panel, and an enhancement is not
    // resumed, as selectTargetItem() is called without that flag. The earlier materials would not
    // fit there.
    if (picked.empty() || _currentUpgradePanel != panel) return;
    // A click on an item that is already a material takes it out again, so the recommended ones
    // must go before the player's own are clicked.
    if (!panel->isSourceEmpty()) panel->removeAllSourceItems(); // what is recommended: the player has chosen
    for (const uint32_t id : picked) doInventoryItemClicked(id);
}

void KrScreenHangerUpgrade::notifyRemoved() {
    // Cleared on removal and not in leave(), which still reads the origin to find the way back.
    // Left standing, it would be chosen again at the next opening.
    dataM->mechBoostRecommender->removeActiveRecommendation();
    inventory->remove();
    massSelection->hideMassSelectionWindow();
    KrBaseScreen::notifyRemoved();
}

// The way out.

void KrScreenHangerUpgrade::leave(bool toMainMenu) {
    // Materials that were used up may still be listed in builds.
    if (dataM->mechBuildsM->isEnabled()) dataM->mechBuildsM->cleanAllBuildsFromDeletedItems();
    massSelection->hideMassSelectionWindow();
    KrScreenTransitionsManager& transitions = *screensM->screenTransitionsManager();
    const Recommender& recommender = *dataM->mechBoostRecommender;
    if (recommender.activeRecommendationPlayerItemID() != Recommender::NO_RECOMMENDATION) {
        if (recommender.recommendationOrigin() == Recommender::ORIGIN_CAMPAIGN) return transitions.backToCampaign();
        if (recommender.recommendationOrigin() == Recommender::ORIGIN_PVP) return transitions.multiplayerLadderClicked();
        // A recommendation must have one of the two origins; there is no fallback for another.
        throw std::logic_error("ERROR! screenHangerUpgrade >> no origin found for boost recommendation");
    }
    // A negative ID leads to the main menu; zero or more leads back to the mechs, though
    // initialize() takes only a positive one as a target.
    if (toMainMenu || KrUpgradeManager::gi()->selectedPlayerItemID < 0) return transitions.mainMenu();
    transitions.hangerMechClicked();
}

void KrScreenHangerUpgrade::refreshGold() { txtGold.setText(TextUtils::getNumberWithComma(dataM->myProfile()->gold)); }

void KrScreenHangerUpgrade::getGoldClicked() { KrShopManager::gi()->showGoldPackages(); }

// The target.

void KrScreenHangerUpgrade::selectTargetItem(uint32_t playerItemID, bool ascend, bool enhance) {
    // An item that is no longer owned ends the selection quietly, so callers may pass an ID that
    // has become stale.
    const auto owned = dataM->getPlayerItemData(0, playerItemID);
    const auto item = owned ? dataM->itemsDB[owned->itemID] : nullptr;
    if (!item || item->isColorKit() || item->isPowerKit()) return; // they are for others
    if (item->isDeprecated)
        return screensM->screenConfirmation()->displayCustomMessage(getSpecificText("migration_legacyItemCanNotBeUpgraded"));

    // Enhancing wins if both flags are set, and a wish to ascend is dropped when the item cannot.
    // It then falls to transform or boost like a plain click.
    ascend = ascend && !enhance && item->canAscend();
    if (enhance)
        usePanel(&upgradeEnhancePanel, ENHANCE);
    else if (item->canEvolve() || ascend)
        usePanel(&upgradeTransformPanel, TRANSFORM);
    else
        usePanel(&upgradeBoostPanel, BOOST);
    // usePanel() has already switched the panel, so isBoosting() speaks of the new one here and
    // below.
    if (!isBoosting()) massSelection->hideMassSelectionWindow(); // it would lie over what is listed now
    btnUpgrade.setText(enhance ? "Apply" : getScreenText(isTransforming() ? "transform" : "boost"));
    massSelection->refreshItemDropdownAndMassSelectionInterface();
    _targetPlayerItemID = playerItemID;
    _currentUpgradePanel->setTarget(playerItemID);
    inventory->onInventoryChanged();
    btnUpgrade.open();
    refreshButton();
    // Not while the mass selection is open, where the player is choosing materials in another way.
    if (isBoosting() && dataM->recommendBoostMaterials() && !massSelection->isWindowOpen()) selectRecommendedMaterials();
    if (ascend) selectAscensionMaterials();
}

// Needs a current panel. Items pass through the same checks as a click, but within a batch
// offerMaterial() does not count them as the player's choice, so newPlayerData() will not restore
// them.
void KrScreenHangerUpgrade::addBatch(const std::vector<uint32_t>& playerItemIDs) {
    KrUpgradeBasePanel& panel = *_currentUpgradePanel;
    panel.beginAddToSourceBatch();
    for (const uint32_t id : playerItemIDs) doInventoryItemClicked(id);
    panel.endAddToSourceBatch();
    btnUpgrade.setCost(panel.cost());
}

void KrScreenHangerUpgrade::selectRecommendedMaterials() {
    const auto candidates = dataM->getRecommendedBoostMaterialPlayerItemIDs();
    if (candidates.empty() || _currentUpgradePanel->isTargetMaxLevel()) return;
    // Of the candidates, only those that the manager picks for this target are added.
    addBatch(KrUpgradeManager::gi()->getPotentialBoostInfo(_targetPlayerItemID, candidates).playerItemIDsToAddToSource);
}

void KrScreenHangerUpgrade::selectAscensionMaterials() {
    const auto kits = KrUpgradeManager::gi()->getPlayerItemIdsForTransform(_targetPlayerItemID);
    std::vector<uint32_t> chosen; // in the order of the inventory, not of the list
    for (const auto& owned : dataM->myPlayerData()->items)
        if (std::ranges::count(kits, owned->playerItemID) > 0 && chosen.size() < MOST_ASCENSION_KITS) chosen.push_back(owned->playerItemID);
    // Forced, because doInventoryItemClicked() otherwise refuses any click while the target can
    // ascend.
    for (const uint32_t kit : chosen) doInventoryItemClicked(kit, true);
}

void KrScreenHangerUpgrade::resetUpgradeState() {
    _targetPlayerItemID = 0;
    // The panel is emptied while the pointer still leads to it. The pointer is cleared before the
    // mass selection is refreshed, so that this can no longer find the old panel.
    if (_currentUpgradePanel) _currentUpgradePanel->reset();
    _currentUpgradePanel = nullptr;
    _addedIndividualItemsToSourceItemList = false;
    massSelection->hideMassSelectionWindow();
    massSelection->refreshItemDropdownAndMassSelectionInterface();
    usePanel(nullptr, INTRO);
    btnUpgrade.close();
    btnUpgrade.setCost(0);
    inventory->onInventoryChanged();
}

void KrScreenHangerUpgrade::usePanel(KrUpgradeBasePanel* panel, int position) {
    _currentUpgradePanel = panel;
    // All panels are visible during the slide, since several may pass through view; panelsMoved()
    // hides the others afterwards.
    for (Node* each : {&upgradeBoostPanel, &upgradeTransformPanel, &upgradeEnhancePanel}) each->setVisible(true);
    upgradeIntroPanel.setVisible(true);
    tween(upgradePanels, this)
        .seconds(SLIDE_SECONDS)
        .to(X, panelsStartX + position * PANEL_WIDTH)
        .then(this, &KrScreenHangerUpgrade::panelsMoved);
}

void KrScreenHangerUpgrade::panelsMoved() {
    // Asks for the current panel on arrival, which may have changed since the slide began.
    for (KrUpgradeBasePanel* panel : {&upgradeBoostPanel, &upgradeTransformPanel, &upgradeEnhancePanel})
        panel->setVisible(panel == _currentUpgradePanel);
    upgradeIntroPanel.setVisible(!_currentUpgradePanel);
}

// Materials.

/// Relics transform, and nothing else.
bool KrScreenHangerUpgrade::isMisplacedKit(const KrItemData& item) {
    // Also true of the intro, where no panel is current: such a kit gets the message there and
    // cannot become a target.
    if (isTransforming() || (!item.isTransformKit() && !item.isAscensionKit())) return false;
    screensM->screenConfirmation()->displayCustomMessage(
        getScreenText(item.isTransformKit() ? "cannotUseTransformKitAsBoostSource" : "cannotUseAscensionKitAsBoostSource"));
    return true;
}

// The order of the tests matters. Misplaced kits are refused before the item can become a target,
// and the target itself is recognised before the tests for materials, so that a second click on it
// leads back to the intro.
void KrScreenHangerUpgrade::doInventoryItemClicked(uint32_t playerItemID, bool forced) {
    const auto owned = dataM->getPlayerItemData(0, playerItemID);
    if (!owned) return; // the server has taken it meanwhile
    const auto item = dataM->itemsDB[owned->itemID];
    KrUpgradeBasePanel* panel = _currentUpgradePanel;
    // The kits for an ascension are set by selectAscensionMaterials(), and clicks in the list do
    // not alter them.
    if (!forced && isTransforming() && dataM->getItemByPlayerItemID(_targetPlayerItemID)->canAscend()) return;
    if (isMisplacedKit(*item)) return;
    if (!panel) {
        if (tutorialM->upgrade_canSelectTargetItem(item->itemID)) selectTargetItem(playerItemID);
        return;
    }
    if (!tutorialM->upgrade_canSelectSourceItem(item->itemID, int32_t(panel->getNumOfSource()))) return;
    if (playerItemID == _targetPlayerItemID) return resetUpgradeState();
    // Equipped items can be a target but not a material.
    if (owned->equipped > 0) return;
    if (panel->isItemInSource(playerItemID)) {
        if (tutorialM->isTutorialActive()) return;
        panel->removeFromSource(playerItemID);
        massSelection->refreshItemDropdownAndMassSelectionInterface();
        return refreshButton();
    }
    // A colour kit gets past a full panel; whether it fits is left to canItemBeAddedAsSource().
    if (panel->isSourceFull() && !item->isColorKit()) return;
    if (panel->canItemBeAddedAsSource(playerItemID)) return offerMaterial(playerItemID);
    if (isEnhancing()) panel->tryToRemoveSourceItemByPlayerItemID(playerItemID);
}

void KrScreenHangerUpgrade::offerMaterial(uint32_t playerItemID) {
    KrUpgradeBasePanel& panel = *_currentUpgradePanel;
    inventory->mark(playerItemID);
    panel.addToSource(playerItemID);
    // Only items added one by one count as picked by the player; hasPickedMaterials() reports
    // this.
    if (!panel.isInAddToSourceBatch()) _addedIndividualItemsToSourceItemList = true;
    massSelection->refreshItemDropdownAndMassSelectionInterface();
    refreshButton();
    tutorialM->refreshUpgradeTutorial();
}

void KrScreenHangerUpgrade::refreshButton() {
    // Also reached from events of the panels, which may come when none is current.
    if (!_currentUpgradePanel) return;
    btnUpgrade.setCost(_currentUpgradePanel->cost());
    _currentUpgradePanel->allowClickOnUpgrade() ? btnUpgrade.enableMe() : btnUpgrade.disableMe();
}

void KrScreenHangerUpgrade::sourceRemoved(const Event& event) {
    // The event carries the ID of the removed item, whose mark in the list has to go with it.
    inventory->unmark(event.data.toUint());
    if (isBoosting()) massSelection->itemRemovedFromBoostSource();
    refreshButton();
}

void KrScreenHangerUpgrade::allSourcesRemoved() {
    inventory->unmarkAll();
    refreshButton();
}

// Giving up an enhancement keeps the item and leads to its boost or transform panel. On the other
// panels nothing is left to show, so the intro returns.
void KrScreenHangerUpgrade::targetRemoved() { isEnhancing() ? selectTargetItem(_targetPlayerItemID) : resetUpgradeState(); }

/// Nothing while no target is chosen.
Value KrScreenHangerUpgrade::getSourcePlayerItemIDs() const {
    // No target gives an empty value; a target without materials gives an empty list.
    if (!_currentUpgradePanel) return {};
    std::vector<Value> ids;
    for (const uint32_t id : _currentUpgradePanel->getSourcePlayerItemIDs()) ids.emplace_back(id);
    return Value::list(std::move(ids));
}

// The upgrade.

void KrScreenHangerUpgrade::onUpgradeHit() {
    if (!_currentUpgradePanel || KrUpgradeManager::gi()->isWaiting()) return;
    // Only a higher cost is refused: 500 gold pays for a cost of 500.
    if (_currentUpgradePanel->cost() > dataM->myProfile()->gold)
        return screensM->screenConfirmation()->displayCustomMessage(getGeneralText("notEnoughGold"));
    tutorialM->hangerUpgradeClicked();
    // If a question is shown, its yes calls doUpgrade() later; otherwise the upgrade starts at
    // once.
    if (!asksBefore()) doUpgrade();
}

/// The first question that there is reason for; its yes is the last word.
bool KrScreenHangerUpgrade::asksBefore() {
    KrMechBuildsManager& builds = *dataM->mechBuildsM;
    const auto sources = _currentUpgradePanel->getSourcePlayerItemIDs();
    const auto isAny = [&](auto test) {
        return std::ranges::any_of(sources, [&](uint32_t id) { return test(*dataM->getItemByPlayerItemID(id)); });
    };
    const bool isInBuild = builds.isEnabled() && std::ranges::any_of(sources, [&](uint32_t id) { return builds.isItemInAnyBuild(id); });
    const auto target = dataM->getPlayerItemData(0, _currentUpgradePanel->targetItemPlayerItemID());
    std::string title = "destroyEpicOrHigherTitle", text;
    uint32_t sign = KrScreenYesNoPopup::SIGN_QUESTION;
    // Use in a build is asked about on every panel, the rest only when boosting. As one question
    // is shown at most, an epic item that is also in a build raises only this one.
    if (isInBuild)
        text = getSpecificText("mechBuilds_destroyingItemFromAnotherBuildDesc");
    else if (!isBoosting())
        return false;
    else if (isAny(isValuable))
        text = getScreenText("destroyEpicOrHigherDesc");
    else if (target && target->colorID != 0 && isAny([](const KrItemData& item) { return item.subType == "color"; })) {
        title = "replacingColorTitle";
        text = getScreenText("replacingColorDesc");
        sign = KrScreenYesNoPopup::SIGN_EXCLAMATION;
    } else
        return false;
    screensM->addScreen(SCR_YES_NO_POPUP);
    const auto question = screensM->getScreen<KrScreenYesNoPopup>(SCR_YES_NO_POPUP);
    // Kept so that newPlayerData() can close it; its yes would otherwise apply to whatever is
    // chosen by then.
    _question = question;
    question->displayYesNoPopup(getScreenText(title), text, "", {this, &KrScreenHangerUpgrade::doUpgrade}, {}, "", "", sign);
    return true;
}

void KrScreenHangerUpgrade::doUpgrade() {
    if (!_currentUpgradePanel) return; // the question may have outlived the choice
    soundM->createSound("kitUsed", 0.7);
    massSelection->hideMassSelectionWindow();
    KrUpgradeBasePanel& panel = *_currentUpgradePanel;
    // Must be noted before the materials are used up, since offerUnclaimedBoxes() compares it with
    // the state afterwards.
    _wasInventoryFull = dataM->isInventoryFull(false);
    panel.doUpgrade();
    // Reads materials and cost after panel.doUpgrade(), which therefore must leave both in place.
    KrUpgradeManager::gi()->doUpgarde(_targetPlayerItemID, panel.getSourcePlayerItemIDs(), isBoosting(), panel.cost());
}

void KrScreenHangerUpgrade::onUpgradeSuccess() {
    // Only the panel hears of the success. The materials stay until onUpgradeComplete(), when the
    // result has been seen.
    if (_currentUpgradePanel) _currentUpgradePanel->onUpgradeSuccess();
}

void KrScreenHangerUpgrade::onUpgradeComplete(bool afterUpgrade) {
    if (!_currentUpgradePanel) return;
    btnUpgrade.disableMe();
    refreshGold();
    btnUpgrade.setCost(0);
    _currentUpgradePanel->reset();
    _addedIndividualItemsToSourceItemList = false;
    const auto target = dataM->getPlayerItemData(0, _targetPlayerItemID);
    // A target that is gone or cannot evolve further leads back to the intro. Any other is chosen
    // again, which may bring up a different panel than before.
    if (!target || dataM->itemsDB[target->itemID]->isMaxEvolved())
        resetUpgradeState();
    else
        selectTargetItem(_targetPlayerItemID);
    if (afterUpgrade) offerUnclaimedBoxes();
    massSelection->refreshItemDropdownAndMassSelectionInterface();
}

/// Boxes that had no room may have some now.
void KrScreenHangerUpgrade::offerUnclaimedBoxes() {
    // Goes on only if the inventory was full before the upgrade and is no longer so. If there was
    // room all along, the upgrade has freed nothing that the boxes were waiting for.
    if (!_wasInventoryFull || dataM->isInventoryFull(true)) return;
    if (KrShopManager::gi()->getFreePackagesAmount() > 0) screensM->addScreen(SCR_UNCLAIMED_BOXES);
}

// Where to go.

void KrScreenHangerUpgrade::activateBackTutorialArrow_back() {
    if (!_backArrow) _backArrow = make<KrTutorialArrowController>(child("mcTutorialArrow_back").operator Clip*());
    const Node& button = child("mcSizer_btnBack");
    // Points at the middle of the button's right edge: a sizer at 10, 20 that measures 60 by 40
    // gives 70, 40.
    _backArrow->activateTutorialArrowWithTimer(*this, {button.x() + button.width(), button.y() + button.height() / 2});
}

void KrScreenHangerUpgrade::activateBackTutorialArrow_boost() {
    // Made at the first use and kept for later ones.
    if (!_boostArrow) _boostArrow = make<KrTutorialArrowController>(child("mcTutorialArrow_boost").operator Clip*());
    _boostArrow->activateTutorialArrowWithTimer(*this, btnUpgrade.middleOfTop(), 270);
}

void KrScreenHangerUpgrade::deactivateTutorialArrow_boost() {
    // May be called before any arrow was shown; there is nothing to stop then.
    if (_boostArrow) _boostArrow->deactivateTutorialArrow();
}
