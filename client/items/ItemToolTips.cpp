/*
 * Turns the numbers of an item or a whole mech into the lines of a tooltip. The three ToolTipType
 * objects at the end each pair a name with a function that takes an ID, looks up the data and
 * calls one of the statisticsOf overloads. Those feed a Statistics object, which drops empty
 * figures and needless gaps and hands over the finished lines. For a single item, general lines
 * come first and then those of the function that BY_TYPE holds for its type; a mech is summed up
 * from its parts.
 */
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/kit/tooltip/ToolTipContent.h"
#include "client/mech/KrMechStructure.h"
#include "client/texts/KrLanguageManager.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"

namespace {
constexpr std::string_view LABEL_COLOUR = "D9BE98";
// From this value of rangeAddon on, addRange shows an infinity icon and no number.
constexpr int32_t UNLIMITED_RANGE = 999;

/// A number of an item with its icon, and the key of its label.
struct Figure {
    const char* icon;
    // A pointer to a member, so that one table can be read against any item, and sum can add up
    // the same field over several items.
    int32_t KrItemData::*value;
    const char* label;
};
// Kept by itself because legs list it without the other capacities, and because sum recognises it
// by its member pointer.
constexpr Figure HIT_POINTS{"icon_HP", &KrItemData::HPBase, "tooltip_HP"};
constexpr Figure USES{"icon_uses", &KrItemData::uses, "tooltip_maxUses"};
/// What torsos and modules give to a mech.
constexpr Figure CAPACITIES[]{
    HIT_POINTS,
    {"icon_energy", &KrItemData::energyBase, "tooltip_energyCapacity"},
    {"icon_energyRegeneration", &KrItemData::energyAddon, "tooltip_energyRegeneration"},
    {"icon_heat", &KrItemData::heatBase, "tooltip_heat"},
    {"icon_heatCooling", &KrItemData::heatAddon, "tooltip_heatCooling"},
    {"icon_bullets", &KrItemData::bullets, "tooltip_bulletsCapacity"},
    {"icon_rockets", &KrItemData::rockets, "tooltip_rocketsCapacity"},
};
// Used both for a leg by itself and for the mech that wears it.
constexpr Figure STEPS[]{
    {"icon_movement_walk", &KrItemData::stepsPerWalk, "tooltip_stepsPerWalk"},
    {"icon_movement_jump", &KrItemData::stepsPerJump, "tooltip_stepsPerJump"},
};
// These need addResistances: they can be negative, and addFigure would drop such values. EFFECTS
// reads the same three fields under other labels, since on a weapon they are what it does to a
// target's resistances.
constexpr Figure RESISTANCES[]{
    {"icon_resist_physical", &KrItemData::resist1, "tooltip_resist1"},
    {"icon_resist_explosive", &KrItemData::resist2, "tooltip_resist2"},
    {"icon_resist_electric", &KrItemData::resist3, "tooltip_resist3"},
};
/// What weapons and specials do besides their damage.
constexpr Figure EFFECTS[]{
    {"icon_repair", &KrItemData::HPAddon, "tooltip_repair"},
    {"icon_damageResist_physical", &KrItemData::resist1, "tooltip_resist1Damage"},
    {"icon_damageResist_explosive", &KrItemData::resist2, "tooltip_resist2Damage"},
    {"icon_damageResist_electric", &KrItemData::resist3, "tooltip_resist3Damage"},
    {"icon_damageEnergyBase", &KrItemData::damageEnergyBase, "tooltip_damageEnergyBase"},
    {"icon_damageEnergyAddon", &KrItemData::damageEnergyAddon, "tooltip_damageEnergyAddon"},
    {"icon_damageHeatBase", &KrItemData::damageHeatBase, "tooltip_damageHeatBase"},
    {"icon_damageHeatAddon", &KrItemData::damageHeatAddon, "tooltip_damageHeatAddon"},
};
/// What one use of them takes.
constexpr Figure COSTS[]{
    {"icon_energy", &KrItemData::costEnergy, "tooltip_energyPerUse"},
    {"icon_heat", &KrItemData::costHeat, "tooltip_heatPerUse"},
    {"icon_bullets", &KrItemData::bullets, "tooltip_bulletsPerUse"},
    {"icon_rockets", &KrItemData::rockets, "tooltip_rocketsPerUse"},
};

struct DamageType {
    const char *icon, *label;
    const char* sideIcon = nullptr; ///< of what comes with it
    // Null means that the damage has no companion, and then the other side fields aren't read.
    int32_t KrItemData::*side = nullptr;
    const char* sideLabel = nullptr;
    std::string_view sideColour = "";
};
const std::map<int32_t, DamageType> DAMAGE_TYPES{
    {KrItemData::ELEMENT_PHYSICAL, {"icon_damageType_physical", "tooltip_physicalDamage"}},
    {KrItemData::ELEMENT_HEAT,
     {"icon_damageType_explosive", "tooltip_explosiveDamage", "icon_damageType_explosivePlus", &KrItemData::damageHeat,
      "tooltip_heatDamage", KrToolTip::TEXT_DAMAGE_HEAT_COLOR}},
    {KrItemData::ELEMENT_ENERGY,
     {"icon_damageType_electric", "tooltip_electricDamage", "icon_damageType_electricPlus", &KrItemData::damageEnergy,
      "tooltip_energyDamage", KrToolTip::TEXT_DAMAGE_ENERGY_COLOR}},
};

// Fetched anew at each call, so nothing here holds on to the manager.
KrDataManager& data() { return *KrDataManager::gi(); }
std::string getText(std::string_view key) { return KrLanguageManager::gi()->getText(key); }
// The two leading spaces separate the label from the number that callers put before it.
std::string label(std::string_view key) { return "  " + coloured(LABEL_COLOUR, getText(key)); }

/// Puts the lines together.
class Statistics {
public:
    void add(const std::string& icon, const std::string& text) { _lines.push_back({{icon}, text}); }
    void addText(const std::string& text) { _lines.push_back({{}, text}); }
    // A gap is a line without icon and text. It is refused at the start and after another gap, and
    // lines() strips those at the end, so callers can ask for one after each section without
    // checking whether the section produced anything.
    void addGap() {
        if (!_lines.empty() && !_lines.back().isGap()) _lines.push_back({});
    }

    void addFigure(const char* icon, int32_t value, const char* labelKey, const char* sign = "") {
        // 0 and negative values give no line. The type functions rely on this to run whole tables
        // over items that use only a few of the fields.
        if (value > 0) add(icon, sign + TextUtils::getNumberWithComma(value) + label(labelKey));
    }
    template<class Figures> void addFigures(const KrItemData& item, const Figures& figures, const char* sign = "") {
        for (const Figure& figure : figures) addFigure(figure.icon, item.*figure.value, figure.label, sign);
    }
    /// These may be negative.
    void addResistance(const Figure& figure, int32_t value, const char* sign = "") {
        // The sign is added to positive values only, as negative ones bring their own: with "+", 5
        // reads "+5" and -5 reads "-5".
        if (value != 0) add(figure.icon, (value > 0 ? sign : "") + std::to_string(value) + label(figure.label));
    }
    void addResistances(const KrItemData& item) {
        for (const Figure& figure : RESISTANCES) addResistance(figure, item.*figure.value, "+");
    }

    void addDamage(const KrItemData& item) {
        const auto type = DAMAGE_TYPES.find(item.damageType);
        // An item without base damage gets no damage lines at all, not even the side one, and
        // neither does one whose damage type isn't in the table.
        if (item.damageBase <= 0 || type == DAMAGE_TYPES.end()) return;
        const DamageType& damage = type->second;
        add(damage.icon, TextUtils::getNumberRange(item.damageBase, item.damageAddon) + label(damage.label));
        if (damage.side) add(damage.sideIcon, coloured(damage.sideColour, std::to_string(item.*damage.side)) + label(damage.sideLabel));
    }
    // One field serves both directions, and addFigure drops the one that isn't positive: a push of
    // -2 gives only a pull of 2, and 0 gives neither.
    void addPush(const KrItemData& item) {
        addFigure("icon_push", item.push, "tooltip_knockback");
        addFigure("icon_pull", -item.push, "tooltip_pull");
    }
    void addRange(const KrItemData& item) {
        // Tested first, so that an unlimited range never appears as a number.
        if (item.rangeAddon >= UNLIMITED_RANGE)
            _lines.push_back({{"icon_range", "icon_rangeInfinit"}, coloured(LABEL_COLOUR, getText("tooltip_range"))});
        else if (item.rangeBase > 0)
            add("icon_range", TextUtils::getNumberRange(item.rangeBase + 1, item.rangeAddon - 1) + label("tooltip_range"));
        else
            add("icon_range", std::to_string(item.rangeAddon) + label("tooltip_range"));
    }

    std::vector<ToolTipContent::Line> lines() {
        while (!_lines.empty() && _lines.back().isGap()) _lines.pop_back();
        // Moves the lines out and leaves the object empty, so this is to be called once, after
        // everything has been added.
        return std::move(_lines);
    }

private:
    std::vector<ToolTipContent::Line> _lines;
};

// By type of item.

void addTorso(const KrItemData& item, Statistics& statistics) {
    statistics.addFigures(item, CAPACITIES);
    statistics.addGap();
    statistics.addResistances(item);
}

// Many of these parts may come out empty, for instance damage and push on a leg that has neither;
// the gaps around them then merge into one.
void addLeg(const KrItemData& item, Statistics& statistics) {
    statistics.addFigures(item, std::array{HIT_POINTS});
    statistics.addFigures(item, STEPS);
    statistics.addGap();
    statistics.addDamage(item);
    statistics.addFigures(item, std::array{USES});
    statistics.addPush(item);
    statistics.addGap();
    statistics.addResistances(item);
}

void addWeapon(const KrItemData& item, Statistics& statistics) {
    statistics.addFigures(item, EFFECTS);
    statistics.addDamage(item);
    statistics.addFigures(item, std::array{USES});
    statistics.addPush(item);
    // An item that does no damage and lowers no resistance, such as one that only repairs, gets no
    // range line. A charge never gets one either.
    const bool reachesOthers = std::max({item.damageBase, item.damageAddon, item.resist1, item.resist2, item.resist3}) > 0;
    if (reachesOthers && item.type != KrMechStructure::CHARGE) statistics.addRange(item);
    statistics.addGap();
    statistics.addFigures(item, COSTS);
}

void addShield(const KrItemData& item, Statistics& statistics) {
    const bool isHeatShield = item.heatPerBlock > 0;
    statistics.add(item.energyPerBlock > 0 ? "icon_shieldBlock" : "icon_shieldBlockHeat",
                   std::to_string(item.absorbRatio) + "%" + label("tooltip_maxDamageAbsorbed"));
    // One line carries two figures: what blocking takes, in heat or energy, and then the points of
    // damage that this covers.
    statistics.add(isHeatShield ? "icon_heat" : "icon_energy", std::to_string(isHeatShield ? item.heatPerBlock : item.energyPerBlock) +
                                                                   label(isHeatShield ? "tooltip_heatToBlock" : "tooltip_energyToBlock") +
                                                                   "  " + std::to_string(item.HPPerBlock) +
                                                                   label("tooltip_pointsOfDamage"));
    statistics.addText(getText(isHeatShield ? "tooltip_heatAutoDeactivate" : "tooltip_energyAutoDeactivate"));
}

void addKit(const KrItemData& item, Statistics& statistics) {
    // On a kit, base and addon are the two ends of the amount restored, unlike on a torso, where
    // energyAddon is the regeneration. The base decides whether there is a line. Heat carries a
    // minus, as the kit lowers it.
    const auto addRestored = [&](const char* icon, int32_t base, int32_t addon, const char* sign, const char* labelKey) {
        if (base > 0) statistics.add(icon, sign + TextUtils::getNumberRange(base, addon) + label(labelKey));
    };
    addRestored("icon_HP", item.HPBase, item.HPAddon, "+", "tooltip_HP");
    addRestored("icon_energy", item.energyBase, item.energyAddon, "+", "tooltip_energy");
    addRestored("icon_heat", item.heatBase, item.heatAddon, "-", "tooltip_heat");
    statistics.addFigure("icon_bullets", item.bullets, "tooltip_bullets", "+");
    statistics.addFigure("icon_rockets", item.rockets, "tooltip_rockets", "+");
    statistics.addResistances(item);
    // Colour and power kits are marked as being for fusion; other kits are marked as single use,
    // with a gap before that note.
    const bool isUsedUp = !item.isColorKit() && !item.isPowerKit();
    if (isUsedUp) statistics.addGap();
    statistics.addText(getText(isUsedUp ? "tooltip_singleUse" : "tooltip_forFusionOnly"));
}

// Reads the same fields as a torso, but with a plus, since a module adds to what the mech has.
void addModule(const KrItemData& item, Statistics& statistics) {
    statistics.addFigures(item, CAPACITIES, "+");
    statistics.addResistances(item);
}

// Seven types share addWeapon, which tells them apart by their figures and, for the charge, by
// type. A type without an entry keeps just its title and general lines.
const std::map<std::string_view, void (*)(const KrItemData&, Statistics&)> BY_TYPE{
    {KrMechStructure::TORSO, addTorso},       {KrMechStructure::LEG, addLeg},        {KrMechStructure::SIDE_WEAPON, addWeapon},
    {KrMechStructure::TOP_WEAPON, addWeapon}, {KrMechStructure::DRONE, addWeapon},   {KrMechStructure::TELEPORT, addWeapon},
    {KrMechStructure::CHARGE, addWeapon},     {KrMechStructure::HARPOON, addWeapon}, {KrMechStructure::SHIELD, addShield},
    {KrMechStructure::KIT, addKit},           {KrMechStructure::MODULE, addModule},
};

// What stands above the figures.

std::string titleOf(const KrItemData& item) {
    // Common and ascended have no entry, so their names stay uncoloured.
    const std::map<int32_t, std::string_view> colours{
        {ItemRarityResolver::RARITY_RARE, ItemRarityResolver::COLOR_RARE_ITEM},
        {ItemRarityResolver::RARITY_EPIC, ItemRarityResolver::COLOR_EPIC_ITEM},
        {ItemRarityResolver::RARITY_LEGENDARY, ItemRarityResolver::COLOR_LEGENDARY_ITEM},
        {ItemRarityResolver::RARITY_MYTHICAL, ItemRarityResolver::COLOR_MYTHICAL_ITEM},
        {ItemRarityResolver::RARITY_PERK, ItemRarityResolver::COLOR_PERK},
    };
    const std::string name = KrLanguageManager::gi()->getItemNameByItemData(item);
    const auto colour = colours.find(item.specialStatus);
    return colour != colours.end() ? coloured(colour->second, name) : name;
}

void addRequiredLevel(const KrItemData& item, Statistics& statistics) {
    if (std::ranges::find(KrMechStructure::ALL_SPECIAL_ITEMS, item.type) == KrMechStructure::ALL_SPECIAL_ITEMS.end()) return;
    const auto unlock = data().playerLevels->equipmentUnlockDB.find(item.type);
    // Only a level that the user hasn't reached is mentioned: for an unlock at 10, a user at 9
    // sees the line and one at 10 doesn't.
    if (unlock == data().playerLevels->equipmentUnlockDB.end() || int64_t(unlock->second.level) <= data().myProfile()->level) return;
    statistics.addText(coloured(KrDataManager::COLOR_BAD, "Level required : " + std::to_string(unlock->second.level)));
}

// Shields, modules and kits are absent, so addPower shows no level or progress for them.
constexpr std::string_view TYPES_WITH_LEVELS[]{KrMechStructure::TORSO,      KrMechStructure::LEG,    KrMechStructure::SIDE_WEAPON,
                                               KrMechStructure::TOP_WEAPON, KrMechStructure::DRONE,  KrMechStructure::TELEPORT,
                                               KrMechStructure::CHARGE,     KrMechStructure::HARPOON};

void addPower(const KrItemData& item, const KrPlayerItemData& owned, Statistics& statistics) {
    // Leaves before the durability as well, so a colour kit adds nothing here.
    if (item.isColorKit()) return;
    if (std::ranges::find(TYPES_WITH_LEVELS, item.type) != std::end(TYPES_WITH_LEVELS)) {
        // The level belongs to the owned copy and not to the catalogue item, hence the lookup by
        // player and player item ID.
        const uint32_t level = data().getItemCurrentPowerLevel(data().player1PlayerID, owned.playerItemID);
        const std::string progress =
            "( " + TextUtils::getNumberWithComma(owned.power) + " / " + TextUtils::getNumberWithComma(item.powerToUpgrade) + " )";
        statistics.addText(getText("general_powerLevel") + " : " + std::to_string(level) + "  " + coloured(LABEL_COLOUR, progress));
    } else if (item.isPowerKit()) {
        statistics.addText("Power Contribution : " + TextUtils::getNumberWithComma(item.materialPowerContribution));
    } else {
        statistics.addText(getText("general_power") + " : " + TextUtils::getNumberWithComma(owned.power));
    }
    // Applies to items with and without levels; a durability of 0 gives no line.
    if (owned.durability > 0)
        statistics.add("icon_durability",
                       coloured(KrDataManager::COLOR_BAD, getText("tooltip_durability") + " : " + std::to_string(owned.durability)));
}

// Without an owned item there is no power to show, except the contribution of a power kit, which
// is a property of the catalogue item itself.
ToolTipContent statisticsOf(const KrItemData& item, const KrPlayerItemData* owned = nullptr) {
    Statistics statistics;
    addRequiredLevel(item, statistics);
    statistics.addFigure("icon_weight", item.weight, "tooltip_weight");
    // This comes after the required level and the weight, so those stand at the top of the
    // tooltip.
    if (owned)
        addPower(item, *owned, statistics);
    else if (item.isPowerKit())
        statistics.addFigure("icon_power", item.materialPowerContribution, "general_power");
    statistics.addGap();
    if (const auto add = BY_TYPE.find(item.type); add != BY_TYPE.end()) add->second(item, statistics);
    return {.title = titleOf(item), .lines = statistics.lines()};
}

ToolTipContent statisticsOf(const KrMechStructure& mech) {
    // An empty slot holds 0 and gives a null Ref. Items are looked up under the mech's own player,
    // so the mech needn't be the user's.
    const auto itemIn = [&](const std::string& slot) {
        const uint32_t id = mech.getSlot(slot);
        return id > 0 ? data().getItemByPlayerItemID(id, mech.playerID) : Ref<KrItemData>();
    };
    // Torso and modules are summed for all capacities and resistances. Null entries of empty slots
    // stay in the list and are skipped in sum.
    std::vector<Ref<KrItemData>> carriers{itemIn("torso")};
    for (uint32_t number = 1; number <= maxEquipment(KrMechStructure::MODULE); number++)
        carriers.push_back(itemIn("module" + std::to_string(number)));
    const Ref<KrItemData> leg = itemIn("leg");
    const auto sum = [&](const Figure& figure) {
        // The leg contributes its hit points and nothing else: a torso with 300, a leg with 50 and
        // a module with 20 make 370, while for energy the total starts at 0.
        int32_t total = leg && figure.value == HIT_POINTS.value ? leg->HPBase : 0;
        for (const auto& item : carriers)
            if (item) total += (*item).*figure.value;
        return total;
    };

    Statistics statistics;
    for (const Figure& figure : CAPACITIES) statistics.addFigure(figure.icon, sum(figure), figure.label);
    // Resistances of different parts can cancel out: 5 and -5 sum to 0 and give no line. No sign
    // is passed, as these are totals and not bonuses.
    for (const Figure& figure : RESISTANCES) statistics.addResistance(figure, sum(figure));
    if (leg) statistics.addFigures(*leg, STEPS);
    return {.title = getText("hanger_mechSummary"), .lines = statistics.lines()};
}

// What the tooltip says.

const ToolTipType CATALOGUE_ITEM("newsItem",
                                 [](const std::string&, int64_t itemID) { return statisticsOf(*data().itemsDB[int32_t(itemID)]); });
// The lookup happens when the function runs, not when this object is constructed at program start.
// The local Ref keeps the owned item alive while statisticsOf works with the bare pointer.
const ToolTipType OWNED_ITEM("inventory", [](const std::string&, int64_t playerItemID) {
    const auto owned = data().getPlayerItemData(data().player1PlayerID, uint32_t(playerItemID));
    return statisticsOf(*data().itemsDB[owned->itemID], owned.get());
});
// The ID is looked up among the user's own mechs.
const ToolTipType MECH("inspectMech",
                       [](const std::string&, int64_t mechID) { return statisticsOf(*data().myPlayerData()->mechStructures[mechID]); });
}
