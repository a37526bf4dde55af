/*
 * Stores a mech's slots as plain fields and reaches them by name through one table of member
 * pointers, which reading, writing, copying and converting share. A slot's id is either a
 * catalogue item or a copy that a player owns, depending on the structure's item type, and lookups
 * translate it when needed. The ammunition totals and the has_ flags are stored results: setting a
 * slot doesn't refresh them, so updateEquipmentIndicators has to run after changes.
 */
#include "client/mech/KrMechStructure.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"

#include <ranges>

namespace {
using Mech = KrMechStructure;
using Field = uint32_t Mech::*;

// A null colorID marks a slot without a colour: reading it gives 0 and setting it does nothing.
struct Slot {
    std::string_view name;
    Field item;
    Field colorID = nullptr;
    bool isSpare = false; // only named: a mech carries two kits
};

// The order matters. ALL_PARTS is the first 21 rows, so kits and the perk must stay behind the
// last module, and a new part must go before them with both counts raised.
constexpr std::array<Slot, 28> SLOTS{{
    {Mech::LEG, &Mech::leg, &Mech::leg_colorID},
    {Mech::TORSO, &Mech::torso, &Mech::torso_colorID},
    {Mech::SIDE_WEAPON_1, &Mech::sideWeapon1, &Mech::sideWeapon1_colorID},
    {Mech::SIDE_WEAPON_2, &Mech::sideWeapon2, &Mech::sideWeapon2_colorID},
    {Mech::SIDE_WEAPON_3, &Mech::sideWeapon3, &Mech::sideWeapon3_colorID},
    {Mech::SIDE_WEAPON_4, &Mech::sideWeapon4, &Mech::sideWeapon4_colorID},
    {Mech::TOP_WEAPON_1, &Mech::topWeapon1, &Mech::topWeapon1_colorID},
    {Mech::TOP_WEAPON_2, &Mech::topWeapon2, &Mech::topWeapon2_colorID},
    {Mech::DRONE, &Mech::drone, &Mech::drone_colorID},
    {Mech::SHIELD, &Mech::shield},
    {Mech::TELEPORT, &Mech::teleport},
    {Mech::CHARGE, &Mech::charge},
    {Mech::HARPOON, &Mech::harpoon},
    {Mech::MODULE_1, &Mech::module1},
    {Mech::MODULE_2, &Mech::module2},
    {Mech::MODULE_3, &Mech::module3},
    {Mech::MODULE_4, &Mech::module4},
    {Mech::MODULE_5, &Mech::module5},
    {Mech::MODULE_6, &Mech::module6},
    {Mech::MODULE_7, &Mech::module7},
    {Mech::MODULE_8, &Mech::module8},
    {"kit1", &Mech::kit1},
    {"kit2", &Mech::kit2},
    {"kit3", &Mech::kit3, nullptr, true},
    {"kit4", &Mech::kit4, nullptr, true},
    {"kit5", &Mech::kit5, nullptr, true},
    {"kit6", &Mech::kit6, nullptr, true},
    {Mech::PERK, &Mech::perk},
}};
// Copying and converting go through this view, so kit3 to kit6 keep their values there, though
// they can be read and set by name.
auto carriedSlots() {
    return SLOTS | std::views::filter([](const Slot& slot) { return !slot.isSpare; });
}

// Worked out at compile time, so a Count beyond the table's end doesn't compile.
template<size_t Count> constexpr std::array<std::string_view, Count> firstSlotNames() {
    std::array<std::string_view, Count> names;
    std::ranges::transform(SLOTS.begin(), SLOTS.begin() + Count, names.begin(), &Slot::name);
    return names;
}

// An unknown name gives null, which the getters turn into 0 and the setters ignore.
const Slot* findSlot(std::string_view name) {
    const auto slot = std::ranges::find(SLOTS, name, &Slot::name);
    return slot != SLOTS.end() ? &*slot : nullptr;
}

// What a slot's id stands for in the catalogue; 0 for copies that the player no longer owns.
int32_t itemIDOf(const Mech& mech, uint32_t id) {
    // Copies are looked up under the mech's player, so playerID must be set before ids of that
    // kind are resolved.
    if (id == 0 || mech.itemType() == Mech::ITEM_TYPE_ITEM_ID) return int32_t(id);
    const auto playerItem = KrDataManager::gi()->getPlayerItemData(mech.playerID, id);
    return playerItem ? playerItem->itemID : 0;
}
Ref<KrItemData> itemOf(const Mech& mech, uint32_t id) { return KrDataManager::gi()->itemsDB[itemIDOf(mech, id)]; }
}

// With constinit these lists are ready before any constructor of a static object can read them.
constinit const std::array<std::string_view, 28> Mech::ALL_ITEMS = firstSlotNames<28>();
constinit const std::array<std::string_view, 21> Mech::ALL_PARTS = firstSlotNames<21>();
constinit const std::array<std::string_view, 5> Mech::ALL_SPECIAL_ITEMS{DRONE, SHIELD, TELEPORT, CHARGE, HARPOON};

void Mech::initialize(uint32_t newPlayerID, uint32_t newMechID) {
    playerID = newPlayerID;
    mechID = newMechID;
    resetStructure();
}

uint32_t Mech::getSlot(std::string_view slotName) const {
    const Slot* slot = findSlot(slotName);
    return slot ? this->*slot->item : 0;
}
void Mech::setSlot(std::string_view slotName, uint32_t id) {
    if (const Slot* slot = findSlot(slotName)) this->*slot->item = id;
}
uint32_t Mech::getColorID(std::string_view slotName) const {
    const Slot* slot = findSlot(slotName);
    return slot && slot->colorID ? this->*slot->colorID : 0;
}
void Mech::setColorID(std::string_view slotName, uint32_t colorID) {
    const Slot* slot = findSlot(slotName);
    if (slot && slot->colorID) this->*slot->colorID = colorID;
}

// Copies from a fresh structure of the same item type. Player, mech number and item type survive,
// because copying doesn't touch them.
void Mech::resetStructure() { copyMechStructure(Mech(_itemType)); }

// The item type isn't copied, so both structures must hold the same kind of id, or the numbers
// would be read wrongly.
void Mech::copyMechStructure(const Mech& other) {
    for (const Slot& slot : carriedSlots()) {
        this->*slot.item = other.*slot.item;
        if (slot.colorID) this->*slot.colorID = other.*slot.colorID;
    }
    totalBullets = other.totalBullets;
    totalRockets = other.totalRockets;
}

void Mech::convertPlayerItemIDsIntoItemIDs() {
    // A second run would look up catalogue ids as if they were owned copies, hence the exception.
    if (_itemType == ITEM_TYPE_ITEM_ID) throw std::logic_error("Error: mech structure cannot convert playerItemIDs into itemIDs");
    for (const Slot& slot : carriedSlots()) {
        // If copy 501 is of item 77, the slot changes from 501 to 77 and takes that copy's colour.
        // A copy that isn't found leaves the slot empty, with colour 0.
        const auto playerItem = KrDataManager::gi()->getPlayerItemData(playerID, this->*slot.item);
        this->*slot.item = playerItem ? uint32_t(playerItem->itemID) : 0;
        if (slot.colorID) this->*slot.colorID = playerItem ? playerItem->colorID : 0;
    }
    _itemType = ITEM_TYPE_ITEM_ID;
}

void Mech::updateEquipmentIndicators() {
    // Starting from 0 keeps repeated calls from adding up. For other players than the two named
    // below, the totals stay 0.
    totalBullets = totalRockets = 0;
    if (playerID == KrDataManager::LOCAL_PLAYER_ID || playerID == KrDataManager::ONLINE_PLAYER_ID) {
        // Only the torso and modules count: a torso with 10 bullets and two modules with 25 each
        // make 60.
        for (const uint32_t id : {torso, module1, module2, module3, module4, module5, module6, module7, module8}) {
            if (const auto item = itemOf(*this, id)) {
                totalBullets += item->bullets;
                totalRockets += item->rockets;
            }
        }
    }
    has_sideWeapons = sideWeapon1 || sideWeapon2 || sideWeapon3 || sideWeapon4;
    has_topWeapons = topWeapon1 || topWeapon2;
    has_specials = drone || shield || teleport || charge || harpoon;
    has_kits = kit1 || kit2;
}

std::vector<int32_t> Mech::mechItemIDs() const {
    std::vector<int32_t> ids;
    // Goes through all slots, spare kits included. Empty slots and copies no longer owned are left
    // out; an item in two slots is listed twice.
    for (const Slot& slot : SLOTS) {
        if (const int32_t itemID = itemIDOf(*this, this->*slot.item)) ids.push_back(itemID);
    }
    return ids;
}

bool Mech::hasAtLeastOneItem() const {
    // Kits and the perk aren't among the parts, so a mech with nothing else counts as empty.
    return std::ranges::any_of(ALL_PARTS, [this](std::string_view slotName) { return getSlot(slotName) > 0; });
}

bool Mech::hasLegacyShield() const {
    const auto item = itemOf(*this, shield);
    return item && item->isDeprecated;
}

bool Mech::hasRepairDrone() const {
    const auto item = itemOf(*this, drone);
    return item && item->HPAddon > 0;
}

std::string Mech::getEquipmentSlotByTypeAndID(std::string_view type, uint32_t equipmentID) {
    // Other types ignore equipmentID, as they have a single slot whose name is the type itself.
    const bool isNumbered = type == MODULE || type == SIDE_WEAPON || type == TOP_WEAPON || type == KIT;
    return std::string(type) + (isNumbered ? std::to_string(equipmentID) : "");
}

uint32_t Mech::extractEquipmentIDFromEquipmentSlot(std::string_view slotName) {
    // Reads one digit only: "kit2" gives 2, a name ending in 12 would also give 2, and an empty
    // name or one without a final digit gives 0.
    const char last = slotName.empty() ? ' ' : slotName.back();
    return last >= '0' && last <= '9' ? uint32_t(last - '0') : 0;
}

Ref<Mech> Mech::parseMechStructureFromArray(const Value& items) {
    auto mech = make<Mech>(ITEM_TYPE_ITEM_ID);
    for (const Value& entry : items.items()) {
        const auto item = KrPlayerItemDataTemplate::parsePlayerItemData(entry);
        // Entries with an unknown slot name are dropped, and of two for the same slot the later
        // one wins.
        mech->setSlot(item.getSlotName(), uint32_t(item.itemID));
        mech->setColorID(item.getSlotName(), item.colorID);
    }
    return mech;
}

Ref<Mech> Mech::parseMechStructureFromObject(const Value& object) {
    auto mech = make<Mech>(ITEM_TYPE_ITEM_ID);
    for (const std::string_view slotName : ALL_PARTS) {
        mech->setSlot(slotName, object[slotName].toUint());
        // The object has one colour for the whole mech; it goes only to filled slots, so empty
        // ones keep colour 0.
        if (mech->getSlot(slotName)) mech->setColorID(slotName, object["colorID"].toUint());
    }
    return mech;
}
