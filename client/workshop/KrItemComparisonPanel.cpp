/*
 * Shows how two owned items differ, one row for each figure. refreshScreen checks the pair,
 * remembers it, draws both tiles and hands the rows from attributesOf to add, which writes the two
 * figures into columns A and B and the coloured change into C. _totalAttributes is the number of
 * the last row filled; the background frame and the panel's place follow from it, so it goes back
 * to 0 before new rows are added. Tiles and icons share mcIconsHolder, which is emptied before
 * each drawing and by removeMe.
 */
#include "client/workshop/KrItemComparisonPanel.h"

#include "client/game/KrDataManager.h"
#include "client/items/ItemTiles.h"
#include "client/items/KrInventoryTileListItem.h"
#include "client/items/KrItemData.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/mech/KrMechStructure.h"
#include "client/utils/ColourText.h"
#include "client/utils/IsOneOf.h"
#include "client/utils/TextUtils.h"

namespace {
using Item = KrItemData;
using Slots = KrMechStructure;
constexpr std::string_view NEGATIVE_COLOR = "FF3300";

enum class Better { Higher, Lower };

// Adds half of the addon, rounded up: base 10 and addon 5 give 13. The row compares this one
// number, while its text shows the range.
int32_t middleDamage(const Item& item) { return item.damageBase + (item.damageAddon + 1) / 2; }
std::string damageText(const Item& item) {
    return item.damageBase <= 0 && item.damageAddon <= 0 ? "" : TextUtils::getNumberRange(item.damageBase, item.damageAddon);
}
/// From the first step that can be hit to the last.
std::string rangeText(const Item& item) {
    // The addon counts the first step too, hence one less: with rangeBase 2 and rangeAddon 3, the
    // range starts at 3 and gets an addon of 2.
    return item.rangeAddon <= 0 ? "" : TextUtils::getNumberRange(item.rangeBase + 1, item.rangeAddon - 1);
}
std::string damageIcon(const Item& left, const Item& right) {
    // Both items share the row's picture, so different types of damage get the neutral one.
    if (left.damageType != right.damageType) return "icon_damage";
    constexpr const char* ICONS[]{"", "icon_damageType_physical", "icon_damageType_explosive", "icon_damageType_electric"};
    // The type is itself the place in ICONS, so its bounds are checked first. Other types give an
    // empty name, for which add draws no picture.
    return left.damageType >= Item::ELEMENT_PHYSICAL && left.damageType <= Item::ELEMENT_ENERGY ? ICONS[left.damageType] : "";
}

// The same field means two things: resistance that an item gives its owner, or resistance that it
// takes from the opponent. Each has its own picture.
constexpr struct {
    int32_t Item::*field;
    const char *icon, *drainIcon;
} RESISTANCES[]{{&Item::resist1, "icon_resist_physical", "icon_damageResist_physical"},
                {&Item::resist2, "icon_resist_explosive", "icon_damageResist_explosive"},
                {&Item::resist3, "icon_resist_electric", "icon_damageResist_electric"}};

/// The opponent's, by what hits him.
bool drainsResistance(const Item& item) { return !item.isStomplessLeg() && !isOneOf(item.type, {Slots::TORSO, Slots::MODULE, Slots::KIT}); }
}

/// A figure of both items, as a row shows it.
struct KrItemComparisonPanel::Attribute {
    // Rows are filled by position, so the order of these members is part of each push_back in
    // attributesOf. The default texts are made from left and right, which must stand before them;
    // a figure of 0 or less then shows as blank.
    std::string icon;
    int32_t left, right;
    Better better = Better::Higher;
    std::string leftText = left > 0 ? std::to_string(left) : "", rightText = right > 0 ? std::to_string(right) : "";
    const char* unit = "";
};

std::vector<KrItemComparisonPanel::Attribute> KrItemComparisonPanel::attributesOf(const Item& left, const Item& right, bool ignoreWeight) {
    std::vector<Attribute> rows;
    // refreshScreen lets only pairs of the same type through, so the right item's type stands for
    // both.
    const std::string& type = right.type;
    const auto add = [&](const char* icon, int32_t Item::*field, Better better = Better::Higher) {
        // One positive figure is enough for a row: 0 against 5 shows a blank, 5 and +5.
        if (left.*field > 0 || right.*field > 0) rows.push_back({icon, left.*field, right.*field, better});
    };

    // Unlike the rows made by add, this one appears whatever the figures are.
    if (!ignoreWeight && type != Slots::KIT) rows.push_back({"icon_weight", left.weight, right.weight, Better::Lower});
    add("icon_HP", &Item::HPBase);
    if (type != Slots::KIT) add("icon_repair", &Item::HPAddon); // what drones are for that do no damage
    if (left.damageBase + left.damageAddon > 0 || right.damageBase + right.damageAddon > 0)
        rows.push_back(
            {damageIcon(left, right), middleDamage(left), middleDamage(right), Better::Higher, damageText(left), damageText(right)});
    add("icon_damageType_electricPlus", &Item::damageEnergy);
    add("icon_damageEnergyBase", &Item::damageEnergyBase);
    add("icon_damageEnergyAddon", &Item::damageEnergyAddon);
    add("icon_damageType_explosivePlus", &Item::damageHeat);
    add("icon_damageHeatBase", &Item::damageHeatBase);
    add("icon_damageHeatAddon", &Item::damageHeatAddon);
    // The sign of push tells the direction, and each direction has its own row. Left 2 against
    // right -1 gives a push row with the change -2 and a pull row with +1.
    if (left.push > 0 || right.push > 0) rows.push_back({"icon_push", std::max(0, left.push), std::max(0, right.push)});
    if (left.push < 0 || right.push < 0) rows.push_back({"icon_pull", std::max(0, -left.push), std::max(0, -right.push)});
    // The change compares only how many steps can be hit. Two ranges of equal length at different
    // distances show different texts and no change.
    if (!isOneOf(type, {Slots::CHARGE, Slots::HARPOON, Slots::DRONE}) && std::max(left.rangeAddon, right.rangeAddon) > 0)
        rows.push_back({"icon_range", left.rangeAddon, right.rangeAddon, Better::Higher, rangeText(left), rangeText(right)});
    add("icon_energy", &Item::energyBase);
    add("icon_energyRegeneration", &Item::energyAddon);
    add("icon_heat", &Item::heatBase);
    add("icon_heatCooling", &Item::heatAddon);
    if (type == Slots::SHIELD) {
        // The texts are given here, so a shield that absorbs nothing beside one that does reads 0%
        // instead of a blank. The right shield picks the picture for both.
        if (left.absorbRatio > 0 || right.absorbRatio > 0)
            rows.push_back({right.energyPerBlock > 0 ? "icon_shieldBlock" : "icon_shieldBlockHeat", left.absorbRatio, right.absorbRatio,
                            Better::Higher, std::to_string(left.absorbRatio) + "%", std::to_string(right.absorbRatio) + "%", "%"});
        add("icon_HP", &Item::HPPerBlock);
        add("icon_energy", &Item::energyPerBlock, Better::Lower);
        add("icon_heat", &Item::heatPerBlock, Better::Lower);
    }
    add("icon_energy", &Item::costEnergy, Better::Lower);
    add("icon_heat", &Item::costHeat, Better::Lower);
    // A positive HPAddon was listed as repair above; a negative one is a cost. The sign is turned,
    // so -20 reads 20 and less is better.
    if (left.HPAddon < 0 || right.HPAddon < 0)
        rows.push_back({"icon_hpCost", std::max(0, -left.HPAddon), std::max(0, -right.HPAddon), Better::Lower});
    const bool resist = !drainsResistance(left) || !drainsResistance(right); // all legs do, which counts beside those that can't stomp
    // The first pass lists what the items resist, the second what they take from the opponent. A
    // leg that can stomp appears in both when compared with one that can't: with 5 for it and 3
    // for the other, the first row has both figures and the second only the 5.
    for (const bool drains : {false, true})
        for (const auto& [field, icon, drainIcon] : RESISTANCES) {
            const auto figure = [&](const Item& item) { return (drains ? drainsResistance(item) : resist) ? item.*field : 0; };
            if (figure(left) > 0 || figure(right) > 0) rows.push_back({drains ? drainIcon : icon, figure(left), figure(right)});
        }
    // A weapon asks for steps, a leg gives them.
    const Better steps = isOneOf(type, {Slots::SIDE_WEAPON, Slots::TOP_WEAPON, Slots::DRONE}) ? Better::Lower : Better::Higher;
    add("icon_movement_walk", &Item::stepsPerWalk, steps);
    add("icon_movement_jump", &Item::stepsPerJump, steps);
    const Better ammunition = right.isWeapon() ? Better::Lower : Better::Higher; // used up by weapons, carried by all others
    add("icon_bullets", &Item::bullets, ammunition);
    add("icon_rockets", &Item::rockets, ammunition);
    // Rows past the last one are dropped, so the order above decides which figures are kept when
    // there are too many.
    if (rows.size() > MAX_ROWS) rows.erase(rows.begin() + MAX_ROWS, rows.end());
    return rows;
}

KrItemComparisonPanel::KrItemComparisonPanel() { generateSingletonClassesPointers(); }
KrItemComparisonPanel::~KrItemComparisonPanel() = default;

bool KrItemComparisonPanel::refreshScreen(uint32_t leftPlayerItemID, uint32_t rightPlayerItemID, bool ignoreWeight, Container* holder) {
    // This also catches two zeros. While the panel is hidden both stored ids are 0, and the next
    // check would take them for a pair on show.
    if (leftPlayerItemID == rightPlayerItemID) return false;
    // A pair already on show is not built again; this answer comes before ignoreWeight and the
    // holder are looked at.
    if (leftPlayerItemID == _leftPlayerItemID && rightPlayerItemID == _rightPlayerItemID) return true;
    if (leftPlayerItemID == 0 || rightPlayerItemID == 0) return false;
    const auto left = dataM->getItemByPlayerItemID(leftPlayerItemID), right = dataM->getItemByPlayerItemID(rightPlayerItemID);
    if (!left || !right || left->type != right->type || left->type == Slots::PERK) return false;

    _lastIgnoreWeight = ignoreWeight;
    _leftPlayerItemID = leftPlayerItemID;
    _rightPlayerItemID = rightPlayerItemID;
    if (holder) _lastHolder = holder;
    // Without a new holder the last one is used, so the first call has to bring one. It must still
    // exist, as only a weak reference is kept.
    _lastHolder.get()->addChild(this);

    mcIconsHolder.removeChildren();
    addTile(leftPlayerItemID, mcSizer_item1);
    addTile(rightPlayerItemID, mcSizer_item2);
    _totalAttributes = 0;
    for (const Attribute& attribute : attributesOf(*left, *right, ignoreWeight)) add(attribute);
    // Clears what a longer comparison left behind: after 6 rows now, rows 7 to 15 are emptied.
    for (int row = _totalAttributes + 1; row <= MAX_ROWS; ++row)
        for (const char column : {'A', 'B', 'C'}) stat(column, row).setText("");
    // Frames count from 1, so a pair without any row takes the first one.
    mcBackground.stopAt(std::max(1, _totalAttributes));

    constexpr double TOP = 2, FEW_ROWS = 175, SHORT = 160;
    const double height = 115 + ROW_Y_JUMP * _totalAttributes;
    // Six rows make a height of 265, which is 105 more than SHORT, so the panel moves up from 175
    // to 70. From nine rows on it would leave the top and is held at TOP.
    setY(std::max(TOP, FEW_ROWS - std::max(0., height - SHORT))); // its lower edge stays where it is
    return true;
}

void KrItemComparisonPanel::addTile(uint32_t playerItemID, const Node& sizer) {
    const auto tile = dataM->itemTiles->createInventoryTileListItem2(playerItemID, {}, sizer.width());
    tile->setPosition(sizer.position());
    mcIconsHolder.addChild(tile);
}

void KrItemComparisonPanel::add(const Attribute& attribute) {
    // Rows count from 1 like the text fields, so the icon's offset uses row - 1: the third icon
    // sits 50 below the first.
    const int row = ++_totalAttributes;
    if (!attribute.icon.empty()) {
        const auto picture = icon(attribute.icon);
        picture->setPosition(mcSizer_icon.x(), mcSizer_icon.y() + (row - 1) * ROW_Y_JUMP);
        mcIconsHolder.addChild(picture);
    }
    stat('A', row).setText(attribute.leftText);
    stat('B', row).setText(attribute.rightText);
    const int32_t change = attribute.right - attribute.left;
    // Where lower is better a drop is good: a weight going from 30 to 25 shows -5 in the good
    // colour. The minus comes from to_string, so only the plus is added by hand.
    const bool isGood = attribute.better == Better::Higher ? change > 0 : change < 0;
    const std::string text = (change > 0 ? "+" : "") + std::to_string(change) + attribute.unit;
    stat('C', row).setMarkup(change == 0 ? "" : coloured(isGood ? KrDataManager::COLOR_GOOD : NEGATIVE_COLOR, text));
}

/// Two rows may have the same picture.
Ref<Clip> KrItemComparisonPanel::icon(const std::string& name) {
    auto& clips = _icons[name];
    // A clip without a parent is not on show and can be used again; emptying mcIconsHolder frees
    // them all. A new one is fetched only when every clip of this name is in use.
    const auto free = std::ranges::find_if(clips, [](const auto& clip) { return !clip->parent(); });
    if (free != clips.end()) return *free;
    return clips.emplace_back(externalAssetsM->getAsset("general", name, mcSizer_icon.width(), mcSizer_icon.width()));
}

void KrItemComparisonPanel::removeMe() {
    if (_leftPlayerItemID == 0) return;
    // With the ids at 0, refreshScreen draws the same pair afresh next time instead of taking it
    // as still shown.
    _leftPlayerItemID = _rightPlayerItemID = 0;
    mcIconsHolder.removeChildren();
    removeFromParent();
}
