/*
 * Decides whether the player's current starter pack can be offered, picks the screen for it and
 * works out the mech and the figures shown there. Packs that improve the first mech are told apart
 * by their ID, and their items come either from the pack itself or from
 * improveYourMechStarterPackOffer, which the server proposes. getImprovedMech puts those items
 * into a copy of the mech, and getStatsForItems turns lists of items into the figures compared
 * before and after. The functions keep no state of their own and read the player's profile anew on
 * each call.
 */
#include "client/shop/offers/KrBuyStarterPackScreenChooser.h"

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"
#include "client/screens/ScreenNames.h"
#include "client/shop/offers/KrSalesManager.h"
#include "client/shop/offers/KrStarterPackData.h"
#include "client/shop/offers/PlayerStarterPacks.h"
#include "client/utils/IsOneOf.h"

namespace {
using Pack = KrStarterPackData;
using Mech = KrMechStructure;

constexpr uint32_t IMPROVE_YOUR_MECH = 700, FIRST_IMPROVE_YOUR_MECH = 8000, LAST_IMPROVE_YOUR_MECH = 8100;
constexpr size_t WHOLE_IMPROVEMENT = 3; // items that a pack brings by itself
constexpr uint32_t IMPROVED_MECH = 1;

KrDataManager& data() { return *KrDataManager::gi(); }
// Needs a loaded profile. isStarterPackLegit and getBuyStarterPackScreenName check for one first,
// and callers of the other functions must have done so.
PlayerStarterPacks& packs() { return *data().myProfile()->starterPacks; }
}

bool KrBuyStarterPackScreenChooser::isImproveYourMechStarterPackID(uint32_t packID) {
    // Both ends of the range belong to it: 8000 and 8100 are such packs, 8101 isn't.
    return packID == IMPROVE_YOUR_MECH || (packID >= FIRST_IMPROVE_YOUR_MECH && packID <= LAST_IMPROVE_YOUR_MECH);
}

bool KrBuyStarterPackScreenChooser::isStarterPackLegit() {
    if (!data().hasPlayerProfile() || !packs().starterPackData) return false;
    const Pack& pack = *packs().starterPackData;
    if (!isImproveYourMechStarterPackID(pack.packID)) return true;
    // An improvement needs a first mech that can fight, and something to put on it: at least three
    // items in the pack, or a proposal from the server.
    return data().playerMechs->isMechReadyForBattle(IMPROVED_MECH) &&
           (pack.mechItemIDs().size() >= WHOLE_IMPROVEMENT || !packs().improveYourMechStarterPackOffer.isNothing());
}

bool KrBuyStarterPackScreenChooser::showExtraValueBanner() {
    return data().getGeneralSetting("showExtraValueBanner", 0).toInt() != 0 && !packs().starterPackData->extraValue.empty();
}

std::string_view KrBuyStarterPackScreenChooser::getBuyStarterPackScreenName() {
    if (!data().hasPlayerProfile()) return SCR_BUY_STARTER_PACK_BOXES_AND_CURRENCY;
    // Must run before the pack is read, so that the choice below sees the pack as the sale leaves
    // it.
    KrSalesManager::gi()->generateSaleStarterPackData();
    const Pack& pack = *packs().starterPackData;
    // The ID is checked before the type, since an improving pack has its own screen whatever its
    // contents would make of it.
    if (isImproveYourMechStarterPackID(pack.packID)) return SCR_BUY_STARTER_PACK_IMPROVE_YOUR_MECH;
    switch (pack.getStarterPackType()) {
    case Pack::TYPE_MECH_AND_CURRENCY:
        return SCR_BUY_STARTER_PACK_MECH_AND_CURRENCY;
    case Pack::TYPE_MECH_ONLY:
        return SCR_BUY_STARTER_PACK_MECH_ONLY;
    case Pack::TYPE_GOLD:
        return showExtraValueBanner() ? SCR_BUY_STARTER_PACK_GOLD_WITH_BADGE : SCR_BUY_STARTER_PACK_GOLD;
    case Pack::TYPE_TOKENS:
        return showExtraValueBanner() ? SCR_BUY_STARTER_PACK_TOKENS_WITH_BADGE : SCR_BUY_STARTER_PACK_TOKENS;
    case Pack::TYPE_GOLD_AND_TOKENS:
        return SCR_BUY_STARTER_PACK_GOLD_AND_TOKENS;
    case Pack::TYPE_ITEM_AND_TOKENS:
        return SCR_BUY_STARTER_PACK_ITEM_AND_TOKENS;
    case Pack::TYPE_BOXES_ONLY:
        return SCR_BUY_STARTER_PACK_BOXES_ONLY;
    case Pack::TYPE_MANDATORY_LEGENDARY_BOX:
        return SCR_BUY_STARTER_PACK_GUARANTEED_LEGENDARY_BOX;
    case Pack::TYPE_BUNDLE:
        return SCR_BUY_STARTER_PACK_BUNDLE;
    default:
        return SCR_BUY_STARTER_PACK_BOXES_AND_CURRENCY;
    }
}

Ref<KrMechStructure> KrBuyStarterPackScreenChooser::getStarterPackMechStructure() {
    return packs().improveYourMechStarterPackOffer.isNothing() ? packs().starterPackData->getMechStructure() : getImprovedMech();
}

/// Exchanged items keep the colour of those whose place they take.
Ref<KrMechStructure> KrBuyStarterPackScreenChooser::getImprovedMech() {
    const auto mech = make<Mech>(Mech::ITEM_TYPE_PLAYER_ITEM_ID);
    mech->initialize(data().player1PlayerID, IMPROVED_MECH);
    mech->copyMechStructure(*data().myPlayerData()->mechStructures[IMPROVED_MECH]);
    // The copied slots hold IDs of the player's own items, while the pack and the server name
    // plain item IDs. Converting before the slots are changed keeps both kinds from mixing in one
    // mech.
    mech->convertPlayerItemIDsIntoItemIDs();
    const Value& changes = packs().improveYourMechStarterPackOffer;
    if (changes.isNothing()) {
        // Without a proposal the pack's items go in. A slot for which the pack has 0 keeps the
        // player's item.
        for (const std::string_view slot : Pack::MECH_ITEMS)
            if (const uint32_t itemID = packs().starterPackData->getItemID(slot)) mech->setSlot(slot, itemID);
    }
    // The item to be replaced tells which slot the new one goes into. A change for an item the
    // player no longer has is skipped.
    for (const Value& change : changes.items())
        if (const auto item = data().getPlayerItemData(data().player1PlayerID, change["playerItemID"].toUint()))
            mech->setSlot(item->getSlotName(), change["newItemID"].toUint());
    return mech;
}

std::vector<int32_t> KrBuyStarterPackScreenChooser::getOfferedItemIDs() {
    const Pack& pack = *packs().starterPackData;
    auto itemIDs = pack.mechItemIDs();
    // The pack's own items take precedence, and the proposal is used only when the pack holds
    // none.
    if (itemIDs.empty() && isImproveYourMechStarterPackID(pack.packID))
        for (const Value& change : packs().improveYourMechStarterPackOffer.items()) itemIDs.push_back(change["newItemID"].toInt());
    return itemIDs;
}

KrBuyStarterPackScreenChooser::Stats KrBuyStarterPackScreenChooser::getStatsForItems(std::span<const int32_t> itemIDs) {
    constexpr std::array ARMED{Mech::LEG, Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::DRONE, Mech::TELEPORT, Mech::CHARGE, Mech::HARPOON};
    Stats stats;
    int32_t damage = 0, armed = 0;
    for (const int32_t itemID : itemIDs) {
        const auto item = data().itemsDB[itemID];
        // Unknown IDs are skipped entirely, so they don't lower the average damage either.
        if (!item) continue;
        const bool givesCapacity = item->type == Mech::TORSO || item->type == Mech::MODULE;
        // Legs add to HP but not to energy or heat, and they count again below among the items
        // that do damage.
        if (givesCapacity || item->type == Mech::LEG) stats.HP += item->HPBase;
        if (givesCapacity) {
            stats.energy += item->energyBase;
            stats.heat += item->heatBase;
        }
        if (!isOneOf(item->type, ARMED)) continue;
        // Half the addon gives the middle of the damage range, rounded up: a base of 10 with an
        // addon of 5 makes 13.
        damage += int32_t(std::ceil(item->damageBase + item->damageAddon / 2.0));
        ++armed;
    }
    // Damage is an average over the armed items, unlike the sums above: 13 and 22 make 17.5, shown
    // as 18. With no armed item it stays 0, which also avoids dividing by zero.
    if (armed > 0) stats.damage = int32_t(std::ceil(double(damage) / armed));
    return stats;
}

std::array<KrBuyStarterPackScreenChooser::Stats, 2> KrBuyStarterPackScreenChooser::getStatsForImproveYourMechStarterPack() {
    return {getStatsForItems(data().myPlayerData()->mechStructures[IMPROVED_MECH]->mechItemIDs()),
            getStatsForItems(getImprovedMech()->mechItemIDs())};
}
