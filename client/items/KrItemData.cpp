/*
 * Holds the data of one item type and answers questions about it: its picture, rarity, element,
 * upgrades and kind. One table, Fields::all, drives cloning, filling by name and binary storage,
 * so these agree on which members exist. The questions are worked out from those members on each
 * call, mostly from type, subType and specialStatus. Some also consult the data manager, the
 * campaign's item chains or the switch for enhancers, so their answers depend on more than the
 * item.
 */
#include "client/items/KrItemData.h"

#include "client/battle/KrMechSpecialAbilitiesResolver.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/common/ServerFields.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/libraries/ExtraAssets.h"
#include "client/mech/KrMechStructure.h"
#include "client/utils/IsOneOf.h"
#include "runtime/value/ByteBuffer.h"

namespace {
using Mech = KrMechStructure;
using Rarity = ItemRarityResolver;

/// What a mech's picture is put together from; the others may look alike.
const std::map<std::string_view, std::string_view> KNOWN_PICTURES{
    {Mech::TORSO, "torso1"}, {Mech::LEG, "leg1"}, {Mech::SIDE_WEAPON, "cannon1"}, {Mech::TOP_WEAPON, "cannon11"}, {Mech::DRONE, "drone1"}};

constexpr std::array PERK_SUB_TYPES{"hat", "torso", "sizeGiant", "sizeDwarf", "shots"};

// A stored text has at most 65535 bytes, whole characters.
std::string_view shortened(std::string_view text) {
    // In UTF-8 the bytes after a character's first begin with the bits 10, so the cut steps back
    // until it stands before a first byte. If a three-byte character starts at 65534, byte 65535
    // is its second one and the text ends at 65534 bytes.
    size_t size = std::min<size_t>(text.size(), UINT16_MAX);
    while (size < text.size() && (text[size] & 0xC0) == 0x80) size--;
    return text.substr(0, size);
}

void write(ByteWriter& output, int32_t number) { output.int32(number); }
void write(ByteWriter& output, uint32_t number) { output.uint32(number); }
// Needed although a bool converts to a number: without this overload a flag would be promoted and
// written as an int32, and no longer match what read takes.
void write(ByteWriter& output, bool flag) { output.flag(flag); }
void write(ByteWriter& output, const std::string& text) { output.text(shortened(text)); }

// These mirror the write overloads type by type; a type added to Member needs one of each.
void read(ByteReader& input, int32_t& number) { number = input.int32(); }
void read(ByteReader& input, uint32_t& number) { number = input.uint32(); }
void read(ByteReader& input, bool& flag) { flag = input.flag(); }
void read(ByteReader& input, std::string& text) { text = input.text(); }
}

// Pointers to members let one list serve every operation; the variant keeps each member's exact
// type, which picks the right read, write or conversion.
struct KrItemData::Fields {
    using Member = std::variant<int32_t KrItemData::*, uint32_t KrItemData::*, bool KrItemData::*, std::string KrItemData::*>;
    struct Field {
        std::string_view name;
        Member member;
    };
    static constexpr std::array<Field, 60> all{{
        {"itemID", &KrItemData::itemID},
        {"fullName", &KrItemData::fullName},
        {"sortID", &KrItemData::sortID},
        {"finalSortID", &KrItemData::finalSortID},
        {"type", &KrItemData::type},
        {"subType", &KrItemData::subType},
        {"level", &KrItemData::level},
        {"displayLevel", &KrItemData::displayLevel},
        {"upgradeToItemID", &KrItemData::upgradeToItemID},
        {"powerToUpgrade", &KrItemData::powerToUpgrade},
        {"minPowerToHave", &KrItemData::minPowerToHave},
        {"materialPowerContribution", &KrItemData::materialPowerContribution},
        {"upgradeGoldCost", &KrItemData::upgradeGoldCost},
        {"evolutionGoldCost", &KrItemData::evolutionGoldCost},
        {"ascensionGoldCost", &KrItemData::ascensionGoldCost},
        {"HPBase", &KrItemData::HPBase},
        {"HPAddon", &KrItemData::HPAddon},
        {"energyBase", &KrItemData::energyBase},
        {"energyAddon", &KrItemData::energyAddon},
        {"heatBase", &KrItemData::heatBase},
        {"heatAddon", &KrItemData::heatAddon},
        {"bullets", &KrItemData::bullets},
        {"rockets", &KrItemData::rockets},
        {"damageBase", &KrItemData::damageBase},
        {"damageAddon", &KrItemData::damageAddon},
        {"damageType", &KrItemData::damageType},
        {"damageHeat", &KrItemData::damageHeat},
        {"damageHeatBase", &KrItemData::damageHeatBase},
        {"damageHeatAddon", &KrItemData::damageHeatAddon},
        {"damageEnergy", &KrItemData::damageEnergy},
        {"damageEnergyBase", &KrItemData::damageEnergyBase},
        {"damageEnergyAddon", &KrItemData::damageEnergyAddon},
        {"uses", &KrItemData::uses},
        {"push", &KrItemData::push},
        {"pushSelf", &KrItemData::pushSelf},
        {"resist1", &KrItemData::resist1},
        {"resist2", &KrItemData::resist2},
        {"resist3", &KrItemData::resist3},
        {"rangeBase", &KrItemData::rangeBase},
        {"rangeAddon", &KrItemData::rangeAddon},
        {"stepsPerWalk", &KrItemData::stepsPerWalk},
        {"stepsPerJump", &KrItemData::stepsPerJump},
        {"energyPerBlock", &KrItemData::energyPerBlock},
        {"heatPerBlock", &KrItemData::heatPerBlock},
        {"HPPerBlock", &KrItemData::HPPerBlock},
        {"absorbRatio", &KrItemData::absorbRatio},
        {"costHeat", &KrItemData::costHeat},
        {"costEnergy", &KrItemData::costEnergy},
        {"costGold", &KrItemData::costGold},
        {"costTokens", &KrItemData::costTokens},
        {"costTokensDefault", &KrItemData::costTokensDefault},
        {"animation", &KrItemData::animation},
        {"grp", &KrItemData::_grp},
        {"specialStatus", &KrItemData::specialStatus},
        {"power", &KrItemData::power},
        {"weight", &KrItemData::weight},
        {"isInShop", &KrItemData::isInShop},
        {"isDeprecated", &KrItemData::isDeprecated},
        {"chainID", &KrItemData::chainID},
        {"contentPackID", &KrItemData::contentPackID},
    }};

    /// Calls `action(member)` for each.
    static void forEach(const auto& action) {
        for (const Field& field : all) std::visit(action, field.member);
    }
};

const std::array<std::string_view, 11> KrItemData::UPGRADABLE_ITEM_TYPES{Mech::TORSO, Mech::LEG,    Mech::SIDE_WEAPON, Mech::TOP_WEAPON,
                                                                         Mech::DRONE, Mech::CHARGE, Mech::HARPOON,     Mech::TELEPORT,
                                                                         Mech::KIT,   Mech::MODULE, Mech::ENHANCER};

/// The pictures of new items come with the extra assets, which may not be here.
std::string KrItemData::grp() const {
    // A general setting can redirect a picture by its name; without one, _grp itself is the
    // default.
    const std::string name = KrDataManager::gi()->getGeneralSetting("grpOverride_" + _grp, _grp).toText();
    if (name.empty() || hasAsset(name) || hasAsset(name + "_front")) return name;
    const auto known = KNOWN_PICTURES.find(type);
    // A torso whose picture is absent shows as "torso1", so that a mech can still be put together;
    // a module gets "missingItemPicture".
    const std::string standIn(known != KNOWN_PICTURES.end() ? known->second : "missingItemPicture");
    return hasAsset(standIn) ? standIn : name;
}

Ref<KrItemData> KrItemData::clone() const {
    auto copy = make<KrItemData>();
    // Copies just the members in the table; one left out of it would keep its default in the copy.
    Fields::forEach([&](auto member) { (*copy).*member = this->*member; });
    return copy;
}

void KrItemData::setField(std::string_view name, const Value& value) {
    // Built once, on the first call. The keys are views of string literals in the table, so they
    // stay valid.
    static const auto places = [] {
        std::unordered_map<std::string_view, Fields::Member> byName;
        for (const auto& [fieldName, member] : Fields::all) byName.emplace(fieldName, member);
        return byName;
    }();
    // Names that the table lacks are ignored, so unknown fields in the data do no harm to the
    // rest.
    if (const auto place = places.find(name); place != places.end())
        std::visit([&](auto member) { convert(value, this->*member); }, place->second);
}

void KrItemData::writeExternal(ByteWriter& output) const {
    Fields::forEach([&](auto member) { write(output, this->*member); });
}

void KrItemData::readExternal(ByteReader& input) {
    // Must visit the members in the order in which writeExternal wrote them; nothing in the data
    // would reveal a shift.
    Fields::forEach([&](auto member) { read(input, this->*member); });
}

uint32_t KrItemData::powerRating() const {
    static const std::map<int32_t, uint32_t> bases{{Rarity::RARITY_RARE, MIN_POWER_RATING_TIER_1},
                                                   {Rarity::RARITY_EPIC, MIN_POWER_RATING_TIER_2},
                                                   {Rarity::RARITY_LEGENDARY, MIN_POWER_RATING_TIER_3},
                                                   {Rarity::RARITY_MYTHICAL, MIN_POWER_RATING_TIER_4},
                                                   {Rarity::RARITY_ASCENDED, MIN_POWER_RATING_TIER_10}};
    const auto base = bases.find(specialStatus);
    // Each rarity has its own base and displayLevel counts up from there: an epic item at level 3
    // gets MIN_POWER_RATING_TIER_2 + 3. Common and unlisted rarities start from
    // MIN_POWER_RATING_TIER_0.
    return (base != bases.end() ? base->second : MIN_POWER_RATING_TIER_0) + uint32_t(displayLevel);
}

uint32_t KrItemData::naturalTier() const {
    if (isDeprecated) throw std::logic_error("cannot check natural tier for deprecated items");
    const KrDataManager* dataM = KrDataManager::gi();
    // The rarity of the item that this one's chain gives for power rating 1, which can be lower
    // than the item's own.
    return uint32_t(dataM->itemsDB[dataM->singlePlayerM->getItemFromChainByPowerRating(itemID, 1)]->specialStatus);
}

int32_t KrItemData::numOfItemsForTransform() const {
    const bool isMythical = specialStatus == Rarity::RARITY_MYTHICAL;
    // A mythical item is priced by its natural tier, others by their own rarity: an epic item
    // needs 4, and so does a mythical one whose natural tier is epic. A deprecated mythical item
    // throws inside naturalTier.
    switch (isMythical ? int32_t(naturalTier()) : specialStatus) {
    case Rarity::RARITY_COMMON:
        return 2;
    case Rarity::RARITY_RARE:
        return 3;
    case Rarity::RARITY_EPIC:
        return 4;
    case Rarity::RARITY_LEGENDARY:
        return 5;
    default:
        // Reached by a mythical item whose natural tier is none of the four above. Other items
        // that land here, such as ascended ones, have no number and throw.
        if (isMythical) return 5;
        throw std::logic_error("cannot return numOfItemsForTransform for rarity " + std::to_string(specialStatus));
    }
}

int32_t KrItemData::specialStatusForDisplay() const { return type == Mech::PERK ? Rarity::RARITY_COMMON : specialStatus; }

int32_t KrItemData::getItemElement() const {
    // An explicit damage type outranks anything guessed from the other figures.
    if (damageType > 0) return damageType;
    if (type == Mech::MODULE) {
        // Has to precede the single resistances, or a module that resists all three would count as
        // physical.
        if (resist1 > 0 && resist2 > 0 && resist3 > 0) return ELEMENT_NONE;
        // The order decides mixed modules: one with both HPBase and heatBase is physical. A module
        // that matches none of these lines ends up at ELEMENT_NONE.
        if (HPBase > 0 || resist1 > 0) return ELEMENT_PHYSICAL;
        if (heatBase > 0 || heatAddon > 0 || resist2 > 0) return ELEMENT_HEAT;
        if (energyBase > 0 || energyAddon > 0 || resist3 > 0) return ELEMENT_ENERGY;
    }
    if (type == Mech::TORSO) {
        if (energyBase == heatBase) return ELEMENT_PHYSICAL;
        // The larger capacity names the element: energy 100 with heat 150 gives heat, and equal
        // values were physical above.
        return energyBase < heatBase ? ELEMENT_HEAT : ELEMENT_ENERGY;
    }
    return ELEMENT_NONE;
}

// Evolving and ascending share all conditions but the ascension cost, so an item never qualifies
// for both at once.
bool KrItemData::canEvolve() const { return isMaxLevel() && upgradeToItemID > 0 && !isDeprecated && ascensionGoldCost == 0; }
bool KrItemData::canAscend() const { return isMaxLevel() && upgradeToItemID > 0 && !isDeprecated && ascensionGoldCost > 0; }
bool KrItemData::isMaxedMythical() const { return isMaxLevel() && specialStatus == Rarity::RARITY_MYTHICAL; }
bool KrItemData::canBeUpgarded() const { return isOneOf(type, UPGRADABLE_ITEM_TYPES); }

// Legs count as weapons here, while charge and harpoon do not.
bool KrItemData::isWeapon() const { return isOneOf(type, std::array{Mech::LEG, Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::DRONE}); }
bool KrItemData::isMultiEquipmentItem() const {
    // Narrower than the slot numbers in itemTypes: enhancers and taunts have several slots too,
    // but are not included.
    return isOneOf(type, std::array{Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::MODULE, Mech::KIT});
}
bool KrItemData::canTypeBeColored(std::string_view type) {
    return isOneOf(type, std::array{Mech::TORSO, Mech::LEG, Mech::SIDE_WEAPON, Mech::TOP_WEAPON, Mech::DRONE});
}
bool KrItemData::isColorKit() const { return type == Mech::KIT && subType == "color"; }
bool KrItemData::isPowerKit() const { return type == Mech::KIT && subType == "power"; }
bool KrItemData::isTransformKit() const { return type == Mech::KIT && subType == "transform"; }
bool KrItemData::isAscensionKit() const { return type == Mech::KIT && subType == "ascension"; }
bool KrItemData::isEnhancerKit() const {
    // On a kit the subType is the enhancer category itself; on an enhancer it is a special ability
    // that must first be mapped to one.
    return type == Mech::KIT && isOneOf(subType, KrMechSpecialAbilitiesResolver::ENHANCER_CATEGORIES);
}
bool KrItemData::isEnhancer() const {
    // While enhancers are switched off no item counts as one, so enhancerCategory throws even for
    // items of that type.
    return type == Mech::ENHANCER && !isDeprecated && KrMechSpecialAbilitiesResolver::enhancersEnabled();
}
bool KrItemData::canBeEnhanced() const { return type == Mech::TORSO && KrMechSpecialAbilitiesResolver::enhancersEnabled(); }
// Neither jumps nor walks; a leg that walks but cannot jump is only a no-jumping leg.
bool KrItemData::isStationaryLeg() const { return isNoJumpingLeg() && stepsPerWalk == 0; }
bool KrItemData::isNoJumpingLeg() const { return type == Mech::LEG && stepsPerJump == 0; }
bool KrItemData::isStomplessLeg() const { return type == Mech::LEG && rangeAddon == 0; }
// Weapons that push their owner are split in two by the animation's name: with "shotgun" in it
// they recoil, otherwise they are fire-jump weapons. With pushSelf 0 both answers are false.
bool KrItemData::isFireJumpWeapon() const { return pushSelf != 0 && animation.find("shotgun") == std::string::npos; }
bool KrItemData::isRecoilWeapon() const { return pushSelf != 0 && !isFireJumpWeapon(); }
// The type alone is not enough: a perk with a subType outside the list is not treated as one, and
// perkMechAsset is then empty.
bool KrItemData::isPerk() const { return type == Mech::PERK && isOneOf(subType, PERK_SUB_TYPES); }

std::string KrItemData::perkMechAsset() const { return isPerk() ? animation : ""; }

std::string KrItemData::enhancerCategory() const {
    if (!isEnhancer()) throw std::logic_error("KrItemData enhancerCategory: item is not an enhancer");
    return std::string(KrMechSpecialAbilitiesResolver::getEnhancerCategoryBySpecialAbility(subType));
}

std::string KrItemData::enhancerKitCategory() const {
    if (!isEnhancerKit()) throw std::logic_error("KrItemData enhancerKitCategory: item is not an enhancer kit");
    return subType;
}

std::vector<int32_t> KrItemData::enhancerSlots() const {
    if (!canBeEnhanced()) return {};
    // Five entries, as many as the slots itemTypes numbers for enhancers. 0 stands twice, so a
    // value does not identify one position.
    return {0, 0, 1, 2, 3};
}

std::string KrItemData::shortDescription() const {
    return "item:" + std::to_string(itemID) + " specialStatus:" + std::to_string(specialStatus) +
           " displayLevel:" + std::to_string(displayLevel) + " level (campaign):" + std::to_string(level) + " fullName:" + fullName +
           " hp:" + std::to_string(int64_t(HPBase) + HPAddon) + " damage:" + std::to_string(int64_t(damageBase) + damageAddon);
}
