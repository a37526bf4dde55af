/*
 * Turns the fields of an item into a grid of rows, optionally against a second item. plan()
 * decides which fields get a row, in which order and under which title; addProperty() reads the
 * figures for each entry, and place() puts the row into the next cell. Fields are reached through
 * member pointers, so tables can describe them and the same code serves both items. A mech takes
 * another path: showMech() adds up the fields of its parts and places rows directly, without
 * plan(). The last item request is kept in _shown, so repeating it does no work.
 */
#include "client/items/KrItemPropertiesPanel.h"

#include "client/battle/KrMechStatsResolver.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrDefaultItemProperty.h"
#include "client/items/KrItemData.h"
#include "client/mech/KrMechStructure.h"
#include "client/mech/PlayerMechs.h"

namespace {
using Item = KrItemData;
using Field = int32_t Item::*;
const ClipClass<KrItemPropertiesPanel> KR_ITEM_PROPERTIES_PANEL;

constexpr size_t FULL_PANEL = 11;     // rows that only fit when they move together
constexpr double FULL_PANEL_JUMP = 3; // by so much

/// What rows have in common that depend on nothing else.
struct Figure {
    Field field;
    const char* icon;
    const char* name;
};
// The order here is the order of the rows. plan() adds these without an addon, so a base and its
// addon get separate rows, unlike damage and range.
constexpr Figure DAMAGE_EFFECTS[]{{&Item::damageHeat, "icon_damageType_explosivePlus", "heatDamage"},
                                  {&Item::damageHeatBase, "icon_damageHeatBase", "damageHeatBase"},
                                  {&Item::damageHeatAddon, "icon_damageHeatAddon", "damageHeatAddon"},
                                  {&Item::damageEnergy, "icon_damageType_electricPlus", "energyDamage"},
                                  {&Item::damageEnergyBase, "icon_damageEnergyBase", "damageEnergyBase"},
                                  {&Item::damageEnergyAddon, "icon_damageEnergyAddon", "damageEnergyAddon"},
                                  {&Item::energyBase, "icon_energy", "energyCapacity"},
                                  {&Item::energyAddon, "icon_energyRegeneration", "energyRegeneration"},
                                  {&Item::heatBase, "icon_heat", "heat"},
                                  {&Item::heatAddon, "icon_heatCooling", "heatCooling"}};
constexpr Figure STEPS[]{{&Item::stepsPerWalk, "icon_movement_walk", "stepsPerWalk"},
                         {&Item::stepsPerJump, "icon_movement_jump", "stepsPerJump"}};
struct Resistance {
    Field field;
    const char *icon, *name, *drainIcon, *drainName;
};
// showMech() indexes this by resistance type less one, so the order must stay physical, heat,
// energy.
constexpr Resistance RESISTANCES[]{{&Item::resist1, "icon_resist_physical", "resist1", "icon_damageResist_physical", "resist1Damage"},
                                   {&Item::resist2, "icon_resist_explosive", "resist2", "icon_damageResist_explosive", "resist2Damage"},
                                   {&Item::resist3, "icon_resist_electric", "resist3", "icon_damageResist_electric", "resist3Damage"}};

// Any type other than heat and energy, ELEMENT_NONE included, counts as physical.
Figure damageOf(int32_t damageType) {
    if (damageType == Item::ELEMENT_HEAT) return {&Item::damageBase, "icon_damageType_explosive", "explosiveDamage"};
    if (damageType == Item::ELEMENT_ENERGY) return {&Item::damageBase, "icon_damageType_electric", "electricDamage"};
    return {&Item::damageBase, "icon_damageType_physical", "physicalDamage"};
}

/// As players count it: from the first step that can be hit to the last.
void countRangeInSteps(IKrItemProperty::Figures& figures) {
    constexpr double LONGEST = 9;
    // An endless reach from step 1 is cut to a spread of 9, which the count below turns into 2 and
    // 8.
    if (figures.value == 1 && figures.addon == KrDefaultItemProperty::ENDLESS) figures.addon = LONGEST;
    if (figures.value <= 0 && figures.comparedValue <= 0) return;
    // Moves one step from the spread to the first figure, so their sum stays the same: 3 with 2
    // more becomes 4 with 1 more. A spread of 0 or an endless one is left alone.
    const auto count = [](double& first, double& more) {
        if (more > 0 && more != KrDefaultItemProperty::ENDLESS) ++first, --more;
    };
    count(figures.value, figures.addon);
    count(figures.comparedValue, figures.comparedAddon);
}

bool isCostOfBlock(Field field) { return field == &Item::energyPerBlock || field == &Item::heatPerBlock; }

/// Bullets and rockets are carried by torsos and modules, and used up by all others.
bool isCost(Field field, const Item& item) {
    if (field == &Item::bullets || field == &Item::rockets)
        return item.type != KrMechStructure::TORSO && item.type != KrMechStructure::MODULE;
    // The sign has to be judged here, because addProperty() passes on magnitudes: an HPAddon of -5
    // arrives as 5, marked as a cost.
    if (field == &Item::HPAddon) return item.HPAddon < 0;
    // Recoil counts as a cost; an advance, which is negative, and the retreat of a fire jump
    // weapon do not.
    if (field == &Item::pushSelf) return item.pushSelf > 0 && !item.isFireJumpWeapon();
    return field == &Item::weight || field == &Item::costEnergy || field == &Item::costHeat || isCostOfBlock(field);
}
}

// A planned row before its figures are read. It holds fields rather than values, so one entry
// serves both items.
struct KrItemPropertiesPanel::PropertyToAddData {
    std::string assetName;
    std::string title;
    Field name = nullptr; // none is a message
    Field addonName = nullptr;
    bool isLongProperty = false;
};

KrItemPropertiesPanel::KrItemPropertiesPanel() {
    generateSingletonClassesPointers();
    // A class set later affects only the rows made after it.
    setPropetyViewCls<KrDefaultItemProperty>();
}
KrItemPropertiesPanel::~KrItemPropertiesPanel() = default;

std::string KrItemPropertiesPanel::getPropText(std::string_view key) const { return getSpecificText("tooltip_" + std::string(key)); }

void KrItemPropertiesPanel::reset() { removeChildren(); }

void KrItemPropertiesPanel::showDifference(const Item& item, const Item& other, bool onlyDifferences) {
    const Shown wanted{item.itemID, other.itemID, onlyDifferences};
    // Compares the two IDs and the mode, nothing else, so the row class and propertiesPerLine must
    // be set before an item is first requested.
    if (_shown == wanted) return;
    _shown = wanted;
    reset();
    _propertiesCounter = 0;
    const auto properties = plan(item, other, onlyDifferences);
    // Has to be set before the loop, as place() reads it for each row.
    if (properties.size() == FULL_PANEL) propYJumpReduction = FULL_PANEL_JUMP;
    for (const auto& property : properties) addProperty(property, item, other);
}

std::vector<KrItemPropertiesPanel::PropertyToAddData> KrItemPropertiesPanel::plan(const Item& item, const Item& other,
                                                                                  bool onlyDifferences) const {
    std::vector<PropertyToAddData> planned;
    // With onlyDifferences, a field that is equal on both sides is dropped even if it is not 0.
    // Otherwise one side is enough: 0 against 5 gets a row.
    const auto isListed = [&](Field field) {
        return onlyDifferences ? item.*field != other.*field : item.*field != 0 || other.*field != 0;
    };
    // Either field can earn the row: with equal bases of 10, addons of 2 and 4 still make a
    // difference worth listing.
    const auto addTitled = [&](Field field, const char* icon, std::string title, Field addon = nullptr, bool isLong = false) {
        if (isListed(field) || (addon && isListed(addon))) planned.push_back({icon, std::move(title), field, addon, isLong});
    };
    const auto add = [&](const Figure& figure, Field addon = nullptr, bool isLong = false) {
        addTitled(figure.field, figure.icon, getPropText(figure.name), addon, isLong);
    };
    // Picks the item whose value decides the wording. When item has 0 the other one decides, so a
    // figure that would be lost still gets its proper title and icon.
    const auto whoHas = [&](Field field) -> const Item& { return item.*field != 0 ? item : other; };
    const bool isEnhancer = item.type == KrMechStructure::ENHANCER;

    add({&Item::weight, "icon_weight", "weight"});
    add({&Item::HPBase, "icon_HP", "HP"});
    if (std::max(item.HPAddon, other.HPAddon) > 0) add({&Item::HPAddon, "icon_repair", "repair"});
    // When both do damage of different types, neither type's icon would suit the row, so a neutral
    // one is used. If only one does damage, its type decides.
    if (item.damageType != other.damageType && item.damageBase != 0 && other.damageBase != 0)
        addTitled(&Item::damageBase, "icon_damage", getSpecificText("clanBoss_damage"), &Item::damageAddon);
    else
        add(damageOf(whoHas(&Item::damageBase).damageType), &Item::damageAddon);
    for (const Figure& figure : DAMAGE_EFFECTS) add(figure);
    const bool drains = item.isWeapon() && !item.isStomplessLeg() && !other.isStomplessLeg(); // all legs resist, too
    for (const auto& [field, icon, name, drainIcon, drainName] : RESISTANCES)
        add(drains ? Figure{field, drainIcon, drainName} : Figure{field, icon, name});
    add({&Item::rangeBase, "icon_range", "range"}, &Item::rangeAddon);
    // If neither item pushes, this picks the pull figure, but add() then drops it because both
    // values are 0. The same holds for pushSelf below.
    add(whoHas(&Item::push).push > 0 ? Figure{&Item::push, "icon_push", "knockback"} : Figure{&Item::push, "icon_pull", "pull"});
    if (const Item& thrown = whoHas(&Item::pushSelf); thrown.pushSelf > 0)
        add({&Item::pushSelf, "icon_pushSelf", thrown.isFireJumpWeapon() ? "retreat" : "recoil"});
    else
        add({&Item::pushSelf, "icon_pullSelf", "advance"});
    add({&Item::uses, "icon_uses", "maxUses"});
    if (!isEnhancer) {
        if (std::min(item.HPAddon, other.HPAddon) < 0) add({&Item::HPAddon, "icon_hpCost", "hpCost"});
        add({&Item::costEnergy, "icon_energy", "energyPerUse"});
        add({&Item::costHeat, "icon_heat", "heatPerUse"});
    }
    for (const Figure& figure : STEPS) add(figure);
    if (item.type == KrMechStructure::KIT && !item.isTransformKit() && !item.isAscensionKit()) // relics boost nothing
        add({&Item::materialPowerContribution, "icon_energy", "materialPowerContribution"}, nullptr, true);
    add({&Item::bullets, "icon_bullets", "bulletsPerUse"});
    add({&Item::rockets, "icon_rockets", "rocketsPerUse"});
    addTitled(&Item::absorbRatio, item.energyPerBlock != 0 ? "icon_shieldBlock" : "icon_shieldBlockHeat",
              "% " + getPropText("maxDamageAbsorbed"), nullptr, true);
    // The title names the damage blocked by item, so addProperty() converts the other item's cost
    // to that same amount.
    const std::string blocked = " <font color='#FFFFFF'>" + std::to_string(item.HPPerBlock) + "</font> " + getPropText("pointsOfDamage");
    addTitled(&Item::energyPerBlock, "icon_energy", getPropText("energyToBlock") + blocked, nullptr, true);
    addTitled(&Item::heatPerBlock, "icon_heat", getPropText("heatToBlock") + blocked, nullptr, true);
    // An entry without a field is shown as text only. It does not pass through isListed(), so it
    // appears with onlyDifferences too.
    if (item.isFireJumpWeapon()) planned.push_back({"", getSpecificText("workshop_jumpingRequired")});
    return planned;
}

void KrItemPropertiesPanel::addProperty(const PropertyToAddData& property, const Item& item, const Item& other) {
    const auto row = propetyViewCls();
    if (property.name) {
        const auto size = [](const Item& of, Field field) { return field ? std::abs(double(of.*field)) : 0; };
        // The cost test asks whichever item has the figure: with 0 against an HPAddon of -5, the 0
        // would hide that this is a cost.
        IKrItemProperty::Figures figures{size(item, property.name), size(other, property.name), size(item, property.addonName),
                                         size(other, property.addonName), isCost(property.name, item.*property.name != 0 ? item : other)};
        figures.isReach = property.name == &Item::rangeBase;
        if (figures.isReach) countRangeInSteps(figures);
        // If item blocks 100 per use of the cost and the other blocks 50 for 10, the other's cost
        // is shown as 10 * 100 / 50 = 20. Requiring both to be above 0 also keeps the division
        // valid.
        if (isCostOfBlock(property.name) && item.HPPerBlock > 0 && other.HPPerBlock > 0) // for as much damage as the row names
            figures.comparedValue = std::round(figures.comparedValue * item.HPPerBlock / other.HPPerBlock);
        row->init(property.assetName, property.title, figures, property.isLongProperty);
    } else {
        row->initNameOnly(property.title);
    }
    place(row);
    ++_propertiesCounter;
}

void KrItemPropertiesPanel::place(const Ref<IKrItemProperty>& row) {
    // A child of this name sets the size of the cell; without one the whole row is measured.
    const Node* sizer = row->find("mcGeneralSizer");
    const Node& cell = sizer ? *sizer : *row;
    const int index = childCount(), columns = std::max(1, propertiesPerLine);
    row->setPosition(index % columns * cell.width(), index / columns * (cell.height() - propYJumpReduction));
    addChild(row);
}

void KrItemPropertiesPanel::showMech(const KrMechStructure& mech) {
    // Without this, showing the previous item again would return early and leave the mech's rows
    // in place.
    _shown.reset();
    reset();
    // An empty slot has ID 0 and gives null, which sum() and the checks of leg allow for.
    const auto itemIn = [&](std::string_view slot) {
        const uint32_t playerItemID = mech.getSlot(slot);
        return playerItemID ? dataM->getItemByPlayerItemID(playerItemID, dataM->player1PlayerID) : nullptr;
    };
    // The leg is kept apart from these because it adds only to HP and resistances, and supplies
    // the steps; energy, heat and ammunition are summed without it.
    std::vector<Ref<Item>> carriers{itemIn(KrMechStructure::TORSO)};
    for (uint32_t number = 1; number <= maxEquipment(KrMechStructure::MODULE); ++number)
        carriers.push_back(itemIn(KrMechStructure::getEquipmentSlotByTypeAndID(KrMechStructure::MODULE, number)));
    const auto leg = itemIn(KrMechStructure::LEG);
    const auto sum = [&](Field field) {
        int32_t total = 0;
        for (const auto& item : carriers)
            if (item) total += (*item).*field;
        return total;
    };
    const auto sumWithLeg = [&](Field field) { return sum(field) + (leg ? (*leg).*field : 0); }; // as in battles

    const uint32_t playerID = dataM->player1PlayerID;
    using Skills = KrMechStatsResolver;
    const auto add = [&](const char* icon, const char* name, int32_t total) {
        const auto row = propetyViewCls();
        row->init(icon, getPropText(name), {.value = double(total)});
        place(row);
    };
    const auto addIfAny = [&](const char* icon, const char* name, int32_t total) {
        if (total > 0) add(icon, name, total);
    };
    const int32_t HP = Skills::getHPMax(sumWithLeg(&Item::HPBase), playerID);
    // The overload penalty comes off after the test, so HP before the penalty decides whether
    // there is a row.
    if (HP > 0) add("icon_HP", "HP", HP - dataM->playerMechs->getOverloadHPPenaltyForWeight(mech.mechWeight));
    addIfAny("icon_energy", "energyCapacity", Skills::getEnergyBase(sum(&Item::energyBase), playerID));
    addIfAny("icon_energyRegeneration", "energyRegeneration", Skills::getEnergyAddon(sum(&Item::energyAddon), playerID));
    addIfAny("icon_heat", "heat", Skills::getHeatBase(sum(&Item::heatBase), playerID));
    addIfAny("icon_heatCooling", "heatCooling", Skills::getHeatAddon(sum(&Item::heatAddon), playerID));
    addIfAny("icon_bullets", "bulletsCapacity", sum(&Item::bullets));
    addIfAny("icon_rockets", "rocketsCapacity", sum(&Item::rockets));
    for (int type = 1; type <= 3; ++type) {
        const auto& [field, icon, name, drainIcon, drainName] = RESISTANCES[type - 1];
        // Any total other than 0 is listed, whereas addIfAny() wants one above 0.
        if (const int32_t total = Skills::getResistance(type, sumWithLeg(field), playerID)) add(icon, name, total);
    }
    // The steps are the leg's own figures, not passed through the resolver; without a leg there
    // are no such rows.
    if (leg)
        for (const auto& [field, icon, name] : STEPS) addIfAny(icon, name, (*leg).*field);
}
