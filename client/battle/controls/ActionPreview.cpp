/*
 * Turns an action into lines of icon and coloured text, for what it costs its own mech and what it
 * does to the other. Both entry points build a `Preview`, which looks up the two mechs and the
 * item, let its methods append to `lines`, and return these. The order of the `add` calls is thus
 * the order of the lines. Figures for effects run through `KrMechStatsResolver`, the mech's damage
 * ratio and the floor's buffs, in that order; as `scaled` rounds up, changing the order can change
 * the result.
 */
#include "client/battle/controls/ActionPreview.h"

#include "client/battle/BattleSettings.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/KrMechStatsResolver.h"
#include "client/battle/controls/FiguresOnField.h"
#include "client/battle/flow/BattleEnd.h"
#include "client/battle/rules/MovementRules.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemRarityResolver.h"
#include "client/items/KrItemData.h"
#include "client/texts/KrLanguageManager.h"
#include "client/upgrade/PowerLevels.h"
#include "client/utils/ColourText.h"
#include "client/utils/TextUtils.h"

namespace {
using Slots = KrMechStructure;
using Lines = std::vector<PreviewLine>;
constexpr std::string_view NEUTRAL = "CCCCCC", BAD = "CC0000", ENERGY = "0096FF", REPAIR = "00CC00", HEAT = "FF6600";
// Indexed by damage type, 1 to 3; the empty name fills place 0.
constexpr std::array<std::string_view, 4> DAMAGE_NAMES{"", "physical", "explosive", "electric"};
// Types that have costs and effects like a weapon's. Kits aren't among them and get their lines
// from `kit`.
constexpr std::string_view SHOTS[]{Slots::SIDE_WEAPON, Slots::TOP_WEAPON, Slots::LEG,  Slots::CHARGE,
                                   Slots::TELEPORT,    Slots::HARPOON,    Slots::DRONE};

/// An action as both panels see it.
struct Preview {
    // Members are initialised in the order of their declaration, whatever the order here: `data`
    // comes before `target`, `slot` and `acting` before `item`, and `item` before `isShot`. Moving
    // a declaration can make one read another too early.
    Preview(const Fight& fight, uint32_t playerID, std::string_view type, uint32_t equipmentID)
        : playerID(playerID), type(type), slot(Slots::getEquipmentSlotByTypeAndID(type, equipmentID)), acting(fight.mech(playerID)),
          target(fight.mech(playerID == data.player1PlayerID ? data.player2PlayerID : data.player1PlayerID)),
          item(fight.itemOf(acting, slot)), isShot(item && std::ranges::count(SHOTS, type) > 0),
          isTargetFixed(standsFast(fight, target.playerID)) {}

    const KrDataManager& data = *KrDataManager::gi();
    const BattleSettings& settings = *data.battleSettings;
    const uint32_t playerID;
    const std::string_view type;
    const std::string slot;
    const MechFigures &acting, &target;
    const Ref<KrItemData> item;
    // True only with an item, so `costs` and `effects`, which run behind this flag or
    // `reachesOthers`, can use `item` without a test.
    const bool isShot;
    const bool isTargetFixed; ///< such as a Titan
    // A leg that can't stomp still shows its costs, but no effects.
    const bool reachesOthers = isShot && !item->isStomplessLeg();
    Lines lines = {};

    // The type of the first argument chooses the overload: a bool is a condition for a finished
    // text, an int32_t is the figure itself, left out unless positive.
    void add(bool applies, std::string_view icon, std::string_view colour, const std::string& text) {
        if (applies) lines.push_back({"icon_" + std::string(icon), colourTag(colour) + text});
    }
    void add(int32_t value, std::string_view icon, std::string_view colour, std::string_view sign) {
        add(value > 0, icon, colour, std::string(sign) + std::to_string(value));
    }

    // Costs.

    void nameOfItem() {
        const auto owned = int32_t(acting.mechStructure->getSlot(slot));
        const int32_t level = data.getItemCurrentPowerLevel(playerID, uint32_t(owned)), rarity = item->specialStatus;
        // A common item at level 1 or below has nothing worth a line.
        if (level <= 1 && rarity <= ItemRarityResolver::RARITY_COMMON) return;
        constexpr int32_t LEVELS_PER_MARK = 4, MARKS = 16;
        // A mark stands for four levels: 3 gives rank 1, 4 gives rank 2, and from 60 on it stays
        // at 16. At level 0 a rarer item has its title without an icon.
        lines.push_back({level > 0 ? "Grp_rank" + std::to_string(std::min(MARKS, level / LEVELS_PER_MARK + 1)) : "", rarityTitle(rarity)});
    }
    static std::string rarityTitle(int32_t rarity) {
        using Rarity = ItemRarityResolver;
        const std::map<int32_t, std::string_view> keys{{Rarity::RARITY_RARE, "general_rareCaps"},
                                                       {Rarity::RARITY_EPIC, "general_epicCaps"},
                                                       {Rarity::RARITY_LEGENDARY, "general_legendaryCaps"},
                                                       {Rarity::RARITY_MYTHICAL, "general_mythicalCaps"},
                                                       {Rarity::RARITY_ASCENDED, "general_ascendedCaps"}};
        const auto key = keys.find(rarity);
        // A rarity without a key, such as common, yields an empty title beside the mark.
        return key == keys.end() ? "" : coloured(Rarity::getItemTierColor(rarity), KrLanguageManager::gi()->getText(key->second));
    }

    void costs() {
        if (type == Slots::LEG || type == Slots::SIDE_WEAPON || type == Slots::TOP_WEAPON) nameOfItem();
        const int32_t powerLevel = data.getItemCurrentPowerLevel(playerID, acting.mechStructure->getSlot(slot));
        // `HPAddon` is taken to include the bonus, which is split off for display: with 5 per
        // level at power level 3 the bonus is 10, and an addon of 40 reads "+30 + 10".
        const int32_t bonus = powerLevelsDB_special(item->level).bonusRepair * (powerLevel - 1);
        add(item->HPAddon > 0, "repair", REPAIR, "+" + std::to_string(item->HPAddon - bonus) + " + " + std::to_string(bonus));
        // A negative addon is a price in hit points, which the resolver works out for this player.
        add(item->HPAddon < 0, "hpCost", BAD, std::to_string(KrMechStatsResolver::getHPCost(item->HPAddon, playerID)));
        add(item->costHeat, "heat", HEAT, "+");
        add(item->costEnergy, "energy", ENERGY, "-");
        add(item->bullets, "bullets", NEUTRAL, "-");
        add(item->rockets, "rockets", NEUTRAL, "-");
        add(item->pushSelf != 0, item->pushSelf > 0 ? "pushSelf" : "pullSelf", NEUTRAL, std::to_string(std::abs(item->pushSelf)));
        // Items without a limit, and legs, get no counter.
        if (type == Slots::LEG || item->uses <= 0) return;
        const auto count = [this](const auto& counts) { return counts.contains(slot) ? counts.find(slot)->second : 0; };
        // With neither icon nor text, this line carries the counts instead; a slot that is missing
        // from a map counts as 0.
        lines.push_back({"", "", count(acting.uses), count(acting.usesMax)});
    }

    // The fields mean gains here: bullets and rockets are added where `costs` subtracts them, and
    // the resistances go to the mech itself, while `effects` shows them as drained from the
    // target.
    void kit() {
        add(item->HPBase, "HP", NEUTRAL, "+");
        add(item->energyBase, "energy", ENERGY, "+");
        add(item->heatBase, "heat", HEAT, "-");
        add(item->bullets, "bullets", NEUTRAL, "+");
        add(item->rockets, "rockets", NEUTRAL, "+");
        add(item->resist1, "resist_physical", NEUTRAL, "+");
        add(item->resist2, "resist_explosive", NEUTRAL, "+");
        add(item->resist3, "resist_electric", NEUTRAL, "+");
    }

    void shutDown() { add(true, "heat", HEAT, "-" + std::to_string(heatCoolingOnField(acting))); }

    // Effects.

    double ratio() const { return type == Slots::LEG ? acting.stompDamageRatio : acting.generalDamageRatio; }
    // Rounds up, so that a small positive figure doesn't vanish under a positive ratio: 5 at 0.5
    // becomes 3.
    int32_t scaled(int32_t value) const { return int32_t(std::ceil(ratio() * value)); }

    void effects() {
        // Just the first positive drain gets a line. With 0, 12, 0 it is found at index 1, and the
        // added 1 leads to "explosive".
        const std::array drains{item->resist1, item->resist2, item->resist3};
        const auto drain = std::ranges::find_if(drains, [](int32_t value) { return value > 0; });
        if (drain != drains.end())
            add(scaled(*drain), "damageResist_" + std::string(DAMAGE_NAMES[size_t(drain - drains.begin()) + 1]), BAD, "-");
        add(scaled(item->damageEnergyBase), "damageEnergyBase", BAD, "-");
        add(scaled(item->damageEnergyAddon), "damageEnergyAddon", BAD, "-");
        add(scaled(item->damageHeatBase), "damageHeatBase", BAD, "-");
        add(scaled(item->damageHeatAddon), "damageHeatAddon", BAD, "-");
        if (item->damageBase > 0 || item->damageAddon > 0) damage();
        if (item->damageEnergy > 0) energyDamage();
        if (item->damageHeat > 0) {
            const int32_t heat = scaled(KrMechStatsResolver::getHeatDamage(item->damageHeat, playerID));
            add(standsOn(acting, "damageHeat") ? raised(heat, settings.floorBuff_heatDamageAddon) : heat, "damageType_explosivePlus",
                NEUTRAL, "");
        }
        // The sign is told by the icon, the text gives the bare distance. A target that stands
        // fast isn't moved, so the line is dropped.
        add(item->push != 0 && !isTargetFixed, item->push > 0 ? "push" : "pull", NEUTRAL, std::to_string(std::abs(item->push)));
    }

    /// Before resistance, which stands beside it.
    void damage() {
        // Keeps the index within the names and off the empty one.
        const auto damageType = size_t(std::clamp(item->damageType, 1, 3));
        const std::string name(DAMAGE_NAMES[damageType]);
        // The opponent's own preview doesn't count as an attack on the boss.
        const bool isAgainstBoss = playerID == data.player1PlayerID && BattleEnd::isFightingClanBoss();
        const bool isOnBuff = standsOn(acting, "damage", int32_t(damageType));
        const auto dealt = [&](int32_t value) {
            const int32_t result = scaled(KrMechStatsResolver::getDamage(int32_t(damageType), value, playerID, isAgainstBoss));
            return isOnBuff ? raised(result, settings.floorBuff_damageAddon) : result;
        };
        // Both parts are rounded separately: at a ratio of 0.5, 5 and 5 become 3 and 3, not 5
        // together, before any buff.
        const int32_t low = dealt(item->damageBase), spread = dealt(item->damageAddon);
        add(true, "damageType_" + name, BAD, TextUtils::getNumberRange(low, spread));

        const int32_t resistance = resistanceOnField(target, damageType);
        add(resistance != 0, "resist_" + name, NEUTRAL, std::to_string(resistance));
    }

    /// What the target has no energy for, it pays with hit points.
    void energyDamage() {
        int32_t energy = scaled(KrMechStatsResolver::getEnergyDamage(item->damageEnergy, playerID));
        if (standsOn(acting, "damageEnergy")) energy = raised(energy, settings.floorBuff_energyDamageAddon);
        // Damage of 50 against 30 energy leaves 20, shown as "30" and a red "+20"; against 50 or
        // more it is plainly "50".
        const int32_t rest = energy - target.energy;
        // The first colour is opened by `add`, so its tag is closed here before the next one
        // opens.
        const std::string text =
            rest > 0 ? std::to_string(target.energy) + "  </FONT>" + colourTag(BAD) + "+" + std::to_string(rest) : std::to_string(energy);
        add(true, "damageType_electricPlus", NEUTRAL, text);
    }
};
}

// Shutting down needs no item. A kit or weapon whose slot is empty gives no lines.
Lines getActionCosts(const Fight& fight, uint32_t playerID, std::string_view type, uint32_t equipmentID) {
    Preview preview(fight, playerID, type, equipmentID);
    if (type == "shutDown") preview.shutDown();
    if (type == Slots::KIT && preview.item) preview.kit();
    if (preview.isShot) preview.costs();
    return preview.lines;
}

Lines getActionEffects(const Fight& fight, uint32_t playerID, std::string_view type, uint32_t equipmentID) {
    Preview preview(fight, playerID, type, equipmentID);
    if (preview.reachesOthers) preview.effects();
    return preview.lines;
}
