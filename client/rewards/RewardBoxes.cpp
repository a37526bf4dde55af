/*
 * Shows a box growing in, or fragments with a bar that fills, and then opens it. start() picks the
 * picture, show() runs each tick until all of it stands, and stand() cuts that short. From open()
 * there are three ways on: the screen for a full inventory, a request to the server whose end is
 * passed to the screen's boxAnswered(), or the item cards at once. Which one is taken depends on
 * the entry's id and boostID and on the room in the inventory.
 */
#include "client/rewards/RewardBoxes.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/OwnedItems.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/OpenRequests.h"
#include "client/rewards/KrScreenDisplayReward.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/KrGachaMachineData.h"
#include "client/shop/KrShopManager.h"
#include "client/shop/PlayerShop.h"
#include "client/shop/ShopRequests.h"
#include "client/shop/ShopTables.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "client/utils/OvLogger.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Json.h"

namespace {
using Entry = KrDisplayRewardData;
constexpr uint32_t FRAGMENTS_VISUAL_IDS = 500;
constexpr double FRAGMENT_TILE = 100;

bool isFragments(const Entry& box) { return box.type == Entry::REWARD_TYPE_BOX_FRAGMENTS; }

// For a box of items a boostID goes before the machine; fragments go by their machine alone.
int32_t boxIDOf(const Entry& box) { return isFragments(box) || box.boostID == 0 ? box.gachaMachineID : int32_t(box.boostID); }

Ref<KrGachaMachineData> machineOf(const Entry& box) {
    const ShopTables& tables = *KrDataManager::gi()->shopTables;
    return tables.hasGacheMachine(boxIDOf(box)) ? tables.getGacheMachine(boxIDOf(box)) : nullptr;
}

std::string describe(const Entry& box) {
    Value items = Value::list();
    for (const auto& item : box.items) items.add(Value::object({{"itemID", item.itemID}, {"playerItemID", item.playerItemID}}));
    return writeJson(Value::object({{"type", box.type}, {"gachaMachineID", box.gachaMachineID}, {"items", items}}));
}
}

RewardBoxes::RewardBoxes(KrScreenDisplayReward& screen)
    : ScreenSubject(screen, "displayReward"), _screen(screen), mcItemBox(screen.child("mcItemBox")),
      mcEffectsHolder(screen.child("mcEffectsHolder")), txtFragmentsTitle(screen.child("txtFragmentsTitle")), _fragments(screen) {}
RewardBoxes::~RewardBoxes() = default;

void RewardBoxes::start() {
    hideFragments();
    // Has to come before look(), which asks whether there is an item tile. The tile of the entry
    // before must be gone by then, or it would count for this one.
    if (isFragments(_screen.entry())) startFragments();
    mcItemBox.stopAt("itemBox" + std::to_string(look()));
    _growth.restart();
}

/// Which of the pictures there are.
uint32_t RewardBoxes::look() const {
    const Entry& box = _screen.entry();
    const auto machine = machineOf(box);
    const int32_t boxID = boxIDOf(box);
    // The picture of a known machine, else one numbered like the box, else the mix box.
    uint32_t look = machine ? machine->imageID : boxID > 0 ? uint32_t(boxID) : KrShopManager::MIX_BOX_VISUAL_ID;
    // With an item tile on show the look is 0. Other fragments have labels of their own, 500
    // further on: image 7 becomes itemBox507.
    if (isFragments(box)) look = _fragmentTile ? 0 : look + FRAGMENTS_VISUAL_IDS;
    if (mcItemBox.hasLabel("itemBox" + std::to_string(look))) return look;
    // A look of 0 or one for fragments falls back to the mix box without a line in the log.
    if (look > 0 && look < FRAGMENTS_VISUAL_IDS)
        OvLogger::log("No frame label that matches visual id " + std::to_string(look) + ", showing mix box instead");
    return KrShopManager::MIX_BOX_VISUAL_ID;
}

/// Those of a box with a single item show the item.
void RewardBoxes::startFragments() {
    const Entry& box = _screen.entry();
    if (const auto machine = machineOf(box); machine && machine->isSingleItem) {
        _fragmentTile = dataM->itemTiles->createItemFragmentTileListItem(machine->itemID(), FRAGMENT_TILE);
        // Moved by half its size, so that its middle lies on the holder's origin.
        _fragmentTile->setPosition(-FRAGMENT_TILE / 2, -FRAGMENT_TILE / 2);
        mcEffectsHolder.addChild(_fragmentTile);
    }
    const std::string amount = colourTag("FF9900") + std::to_string(box.amount) + "</FONT>";
    _screen.write(txtFragmentsTitle, TextChanges::replaceStringInText(getSpecificText("fragments_earned"), "%AMOUNT%", amount));
    _fragments.start(box);
}

bool RewardBoxes::show() {
    // Stepped for fragments too, whose box grows while they appear. Their count takes at least 21
    // ticks and the growth 11, so the box stands by the time count() returns true.
    const bool stands = _growth.step(mcItemBox);
    return isFragments(_screen.entry()) ? _fragments.count() : stands;
}

void RewardBoxes::stand() {
    mcItemBox.setVisible(true);
    mcItemBox.setScale(1);
    if (isFragments(_screen.entry())) _fragments.finish();
}

void RewardBoxes::hide() {
    mcItemBox.setVisible(false);
    hideFragments();
}

void RewardBoxes::hideFragments() {
    txtFragmentsTitle.setText("");
    _fragments.hide();
    if (_fragmentTile) std::exchange(_fragmentTile, nullptr)->removeFromParent();
}

void RewardBoxes::open() {
    constexpr uint32_t HAS_ROOM = 100000;
    const Ref<const Entry> opened(&_screen.entry()); // a message may bring another list
    const Entry& box = *opened;
    const auto ask = [this](std::string_view request) {
        remoteM->openRequests->whenOver(request, &_screen, [this] { _screen.boxAnswered(); });
    };
    uint32_t extraRoom = 0;
    // Items that aren't added here raise the room passed on by their number, and by HAS_ROOM more
    // if there is no boostID: three items make 100003, or just 3 with a boostID.
    if (!_screen.addItemsToInventory && !box.items.empty()) extraRoom = uint32_t(box.items.size()) + (box.boostID == 0 ? HAS_ROOM : 0);
    const bool isFromNotification = box.id > 0;
    // An entry with an id skips this test, so a full inventory doesn't hold it up.
    if (!isFromNotification && dataM->isInventoryFull(true, extraRoom)) {
        screensM->addScreen(SCR_GET_ITEMS_NO_SPACE);
        // A box still to be claimed goes to the free packages of the profile, but not if its items
        // aren't to be added or a login has credited them.
        if (_screen.addItemsToInventory && !_screen.isCredited && box.boostID > 0) dataM->myProfile()->shop->addFreePackages({box.boostID});
    } else if (isFromNotification && box.boostID > 0) {
        remoteM->shop->tokens_redeemPackage(box.boostID, int32_t(box.id));
        ask("KRV_BUY_GACHA_MACHINE");
    } else if (box.boostID > 0) {
        KrShopManager::gi()->tryToClaimFreeBoost(int32_t(box.boostID));
        ask("KRV_CLAIM_FREE_BOOST");
    } else {
        showCards(box);
    }
}

void RewardBoxes::showCards(const Entry& box) {
    OvLogger::log("Loot data " + describe(box));
    std::vector<int32_t> itemIDs;
    std::vector<uint32_t> playerItemIDs;
    for (const auto& item : box.items) {
        // Both lists are filled in step: the same index means the same item in each.
        itemIDs.push_back(item.itemID);
        playerItemIDs.push_back(item.playerItemID);
        if (_screen.addItemsToInventory) dataM->addPlayerItemDataToInventory(dataM->myPlayerID(), item.itemID, item.playerItemID, 0, 0, 0);
    }
    constexpr bool CLICK_TO_OPEN = false;
    // Without a machine of its own, the box goes to the cards screen under the ID for custom
    // items.
    const int32_t boxID = box.gachaMachineID ? box.gachaMachineID : KrShopManager::CUSTOM_ITEMS_BOX_ID;
    screensM->addScreen(SCR_ITEM_CARDS);
    screensM->tell(SCR_ITEM_CARDS, "refreshScreen", itemIDs, playerItemIDs, boxID, CLICK_TO_OPEN, false);
}
