/*
 * Holds what a starter pack contains, as read from the server, and answers questions about it: its
 * items, its mech, its type and whether it can be bought. One table ties each slot's name to the
 * field that holds its item ID, and reading, looking up and listing items all go through it. The
 * type is then worked out from the amounts and the item list, and other code picks banners by it.
 */
#include "client/shop/offers/KrStarterPackData.h"

#include "client/mech/KrMechStructure.h"
#include "client/utils/TextUtils.h"
#include "runtime/device/MoneyStore.h"
#include "runtime/value/Value.h"

namespace {
using Pack = KrStarterPackData;
using Mech = KrMechStructure;

// The field is a pointer to a member, so one table serves every pack.
struct Slot {
    std::string_view name;
    uint32_t Pack::*item;
};
// The order here becomes that of MECH_ITEMS. Fewer rows than 21 would leave a null member pointer
// at the end, which the constructor would follow, so the count has to change along with the rows
// here, in slotNames and in MECH_ITEMS.
constexpr std::array<Slot, 21> SLOTS{{
    {Mech::TORSO, &Pack::torso},
    {Mech::LEG, &Pack::leg},
    {Mech::SIDE_WEAPON_1, &Pack::sideWeapon1},
    {Mech::SIDE_WEAPON_2, &Pack::sideWeapon2},
    {Mech::SIDE_WEAPON_3, &Pack::sideWeapon3},
    {Mech::SIDE_WEAPON_4, &Pack::sideWeapon4},
    {Mech::TOP_WEAPON_1, &Pack::topWeapon1},
    {Mech::TOP_WEAPON_2, &Pack::topWeapon2},
    {Mech::MODULE_1, &Pack::module1},
    {Mech::MODULE_2, &Pack::module2},
    {Mech::MODULE_3, &Pack::module3},
    {Mech::MODULE_4, &Pack::module4},
    {Mech::MODULE_5, &Pack::module5},
    {Mech::MODULE_6, &Pack::module6},
    {Mech::MODULE_7, &Pack::module7},
    {Mech::MODULE_8, &Pack::module8},
    {Mech::DRONE, &Pack::drone},
    {Mech::TELEPORT, &Pack::teleport},
    {Mech::CHARGE, &Pack::charge},
    {Mech::HARPOON, &Pack::harpoon},
    {Mech::PERK, &Pack::perk},
}};

constexpr std::array<std::string_view, 21> slotNames() {
    std::array<std::string_view, 21> names;
    std::ranges::transform(SLOTS, names.begin(), &Slot::name);
    return names;
}

std::vector<int32_t> itemIDs(const Pack& pack, std::span<const std::string_view> slotNames) {
    std::vector<int32_t> ids;
    for (const std::string_view slotName : slotNames) {
        // An ID of 0 means an empty slot and is left out, while an item in two slots is listed
        // twice.
        if (const uint32_t itemID = pack.getItemID(slotName)) ids.push_back(int32_t(itemID));
    }
    return ids;
}
}

// Computed at compile time, so static objects in other sources can read it whatever the order of
// their start.
constinit const std::array<std::string_view, 21> Pack::MECH_ITEMS = slotNames();

Pack::KrStarterPackData(const Value& serverObject)
    : packID(serverObject["packID"].toUint()), offerDuration(serverObject["offerDuration"].toUint()),
      boostID(serverObject["boostID"].toUint()), boostAmount(serverObject["boostAmount"].toUint()),
      mechColorID(serverObject["mechColorID"].toUint()), bonusGold(serverObject["bonusGold"].toUint()), skin(serverObject["skin"].toUint()),
      bonusTokens(serverObject["bonusTokens"].toUint()), vipDays(serverObject["vipDays"].toUint()),
      extraValue(serverObject["extraValue"].toText()), isBundle(serverObject["isBundle"].toBool()),
      battleCredits(serverObject["battleCredits"].toUint()), clanCoins(serverObject["clanCoins"].toUint()),
      arenaCoins(serverObject["arenaCoins"].toUint()), nukes(serverObject["nukes"].toUint()) {
    // The slot names double as the keys in the server's object, so renaming one would lose its
    // item.
    for (const Slot& slot : SLOTS) this->*slot.item = serverObject[slot.name].toUint();
    // The keys count from 1: index 0 reads "module1Multiplier".
    for (size_t i = 0; i < moduleMultipliers.size(); ++i)
        moduleMultipliers[i] = uint32_t(serverObject["module" + std::to_string(i + 1) + "Multiplier"].toInt(1));
}

uint32_t Pack::getItemID(std::string_view slotName) const {
    const auto slot = std::ranges::find(SLOTS, slotName, &Slot::name);
    // A name that isn't in the table gives 0, just like an empty slot.
    return slot != SLOTS.end() ? this->*slot->item : 0;
}

Ref<Mech> Pack::getMechStructure() const {
    auto mech = make<Mech>(Mech::ITEM_TYPE_ITEM_ID);
    for (const std::string_view slotName : Mech::ALL_PARTS) {
        // Empty slots are set too, with 0, and each part gets the pack's one colour.
        mech->setSlot(slotName, getItemID(slotName));
        mech->setColorID(slotName, mechColorID);
    }
    return mech;
}

std::vector<int32_t> Pack::getMechItemIDs() const {
    // This is a copy, so the swap leaves the shared order of parts alone.
    auto slots = Mech::ALL_PARTS;
    std::swap(slots[0], slots[1]); // the torso comes first here
    return itemIDs(*this, slots);
}
std::vector<int32_t> Pack::mechItemIDs() const { return itemIDs(*this, MECH_ITEMS); }

// The first match wins, so the order of the tests is part of the result. A torso with 500 gold and
// no tokens passes none of them: it has neither both currencies nor none, and the torso rules out
// TYPE_GOLD, so it ends as TYPE_DEFAULT.
uint32_t Pack::getStarterPackType() const {
    const bool isWithCurrency = bonusGold && bonusTokens;
    const bool isWithoutCurrency = !bonusGold && !bonusTokens;
    // A bundle is a bundle whatever else it holds.
    if (isBundle) return TYPE_BUNDLE;
    if (torso && isWithoutCurrency) return TYPE_MECH_ONLY;
    if (torso && isWithCurrency) return TYPE_MECH_AND_CURRENCY;
    if (isTypeGold()) return TYPE_GOLD;
    if (isTypeGoldAndTokens()) return TYPE_GOLD_AND_TOKENS;
    // A torso with tokens but no gold also comes this far and counts as an item with tokens.
    if (!boostID && !bonusGold && bonusTokens) return mechItemIDs().empty() ? TYPE_TOKENS : TYPE_ITEM_AND_TOKENS;
    if (boostID && isWithCurrency) return TYPE_BOXES_AND_CURRENCY;
    // Has to precede TYPE_BOXES_ONLY, whose test such a box with a nonzero ID would pass as well.
    if (isMandatoryLegendaryBox()) return TYPE_MANDATORY_LEGENDARY_BOX;
    if (boostID && isWithoutCurrency) return TYPE_BOXES_ONLY;
    return TYPE_DEFAULT;
}

bool Pack::isMandatoryLegendaryBox() const {
    return !bonusGold && !bonusTokens &&
           std::ranges::find(MANDATORY_LEGENDARY_GACHA_MACHINES, boostID) != MANDATORY_LEGENDARY_GACHA_MACHINES.end();
}
bool Pack::isTypeGold() const { return mechItemIDs().empty() && !boostID && bonusGold && !bonusTokens; }
bool Pack::isTypeGoldAndTokens() const { return mechItemIDs().empty() && !boostID && bonusGold && bonusTokens; }
// This and the next method split by number what getStarterPackType calls TYPE_ITEM_AND_TOKENS.
bool Pack::isTypeOneItemAndTokens() const { return mechItemIDs().size() == 1 && !boostID && !bonusGold && bonusTokens; }
bool Pack::isTypeSeveralItemsAndTokens() const { return mechItemIDs().size() > 1 && !boostID && !bonusGold && bonusTokens; }

bool Pack::canBeBought(double now) const {
    // A start date of 0 means that the pack doesn't run out. Otherwise the end itself counts as
    // over: with an end at 1000, a purchase is possible at 999.5 but not at 1000.
    const bool hasEnded = starterPackStartDate > 0 && starterPackEndDate() <= now;
    // The store is asked only about packs priced in money, so others can be bought on devices
    // without one.
    return !hasEnded && (priceType != PRICE_TYPE_MONEY || MoneyStore::current().isSupported());
}

double Pack::priceWithoutCurrency() const { return TextUtils::getPriceWithoutCurrency(price); }
