/*
 * Fills a mech with randomly drawn items whose power lies in or near a wanted range. The
 * constructor caps that range, and build then draws torso and legs, weapons, special items and
 * modules into one shared mech. Each draw first collects candidate IDs, through find and findNear
 * for items or by level for modules, and then picks one of them by chance. Modules come last
 * because their choice depends on the shield already in the mech.
 */
#include "client/mech/RandomMech.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/mech/ComputerMechs.h"
#include "client/mech/KrMechStructure.h"
#include "client/upgrade/levels/PlayerLevels.h"
#include "client/utils/OvLogger.h"
#include "runtime/base/Chance.h"

namespace {
using Mech = KrMechStructure;

constexpr int32_t MOST_POWER = 150;

uint32_t draw(const std::vector<int32_t>& itemIDs) { return uint32_t(KrDataManager::chooseRandomItemIDFromItemIDList(itemIDs)); }
}

// Both ends are capped separately, so a range of 160 to 200 becomes 150 to 150 and one of 140 to
// 200 becomes 140 to 150.
RandomMech::RandomMech(const KrDataManager& data, PowerRatings powerRatings)
    : _data(data), _powerRatings{std::min(powerRatings.minimum, MOST_POWER), std::min(powerRatings.maximum, MOST_POWER)},
      _damageTypes(data.computerMechs->getEnemyAllowedDamageTypesInCampaign()), _mech(make<KrMechStructure>(Mech::ITEM_TYPE_ITEM_ID)) {}

// Hands out the member itself and not a copy, so a second call would overwrite the slots of the
// mech already returned.
Ref<KrMechStructure> RandomMech::build() {
    _mech->torso = drawBody(Mech::TORSO);
    _mech->leg = drawBody(Mech::LEG);
    addWeapons(Mech::SIDE_WEAPON);
    addWeapons(Mech::TOP_WEAPON);
    for (const std::string_view type : Mech::ALL_SPECIAL_ITEMS) {
        // A fresh copy for each type, because findNear changes the range it is given and one
        // type's shift must not reach the next.
        PowerRatings powerRatings = _powerRatings;
        _mech->setSlot(type, draw(findNear(type, powerRatings)));
    }
    addModules();
    return _mech;
}

/// A torso or legs, which no mech can do without: weaker ones where there are none as strong as wanted.
uint32_t RandomMech::drawBody(std::string_view type) const {
    ItemIDs candidates = find(type, _powerRatings);
    if (candidates.empty()) OvLogger::log("no " + std::string(type) + " is as strong as wanted", _powerRatings.minimum);
    // Goes down one power at a time and stops at the first that has candidates, so the result is
    // the strongest of the weaker ones. From a minimum of 40 it tries 39, then 38, and ends at 0.
    for (int32_t power = _powerRatings.minimum - 1; candidates.empty() && power >= 0; --power) candidates = find(type, {power, power});
    return draw(candidates);
}

void RandomMech::addWeapons(std::string_view type) {
    // Kept across the slots of this type: once findNear has shifted or widened the range, later
    // slots start from the changed one.
    PowerRatings powerRatings = _powerRatings;
    ItemIDs taken;
    for (uint32_t slot = 1; slot <= unlockedSlots(type); ++slot) {
        ItemIDs candidates = findNear(type, powerRatings);
        // Keeps the weapons of one type different from each other.
        std::erase_if(candidates, [&](int32_t itemID) { return std::ranges::count(taken, itemID) > 0; });
        taken.push_back(int32_t(draw(candidates)));
        _mech->setSlot(Mech::getEquipmentSlotByTypeAndID(type, slot), uint32_t(taken.back()));
    }
}

void RandomMech::addModules() {
    using Catalogues = ItemCatalogues;
    const auto shield = _data.itemsDB[int32_t(_mech->shield)];
    const Effect heat{"heat", &Catalogues::modules_heat}, armor{"armor", &Catalogues::modules_armor};
    // A shield that uses energy per block makes energy the main effect; without one, heat takes
    // that place too and fills the first four entries.
    const Effect main = shield && shield->energyPerBlock > 0 ? Effect{"energy", &Catalogues::modules_energy} : heat;
    // The order is the priority, since a mech with few unlocked slots gets just the front of the
    // list. With three slots and an energy shield that is energy, energy, heat.
    std::vector<Effect> effects{main, main, heat, main, armor, armor, armor, armor};
    // Goes in second place and pushes the rest back, so it counts even with two slots.
    if (chance(2) == 0) effects.insert(effects.begin() + 1, {"resistance", &Catalogues::modules_resistance});
    const auto count = std::min<size_t>(unlockedSlots(Mech::MODULE), effects.size());
    for (size_t index = 0; index < count; ++index)
        _mech->setSlot(Mech::getEquipmentSlotByTypeAndID(Mech::MODULE, uint32_t(index + 1)), drawModule(effects[index]));
}

uint32_t RandomMech::drawModule(const Effect& effect) const {
    constexpr int32_t PASSES = 3;
    const std::string kind = "module_" + effect.name;
    const int32_t level = std::min(_powerRatings.maximum, highestLevel(kind));
    // Widens the search around the level until something turns up. For level 10 the passes cover
    // 10, then 9 to 11, then 8 to 12, with the upper end held at LEVEL_MAX unless the level itself
    // is higher.
    for (int32_t distance = 0; distance < PASSES; ++distance) {
        const int32_t last = std::min(level + distance, std::max(level, int32_t(_data.playerLevels->LEVEL_MAX)));
        ItemIDs candidates;
        for (int32_t near = std::max(level - distance, 1); near <= last; ++near) {
            const ItemIDs& modules = (*_data.itemCatalogues.*effect.modulesByLevel)[near];
            candidates.insert(candidates.end(), modules.begin(), modules.end());
        }
        if (!candidates.empty()) return draw(candidates);
    }
    OvLogger::log("combinedType:" + kind + " itemLevelMax:" + std::to_string(highestLevel(kind)) + " MISSING");
    return 0;
}

RandomMech::ItemIDs RandomMech::find(std::string_view type, PowerRatings powerRatings) const {
    return _data.computerMechs->getReleventItemIDsFromItemsDB(type, powerRatings, true, _damageTypes);
}

/// Follows a type that doesn't reach the wanted power, and widens the range where it leaves no choice.
RandomMech::ItemIDs RandomMech::findNear(std::string_view type, PowerRatings& powerRatings) const {
    constexpr int32_t STEP = 3;
    // The caller's range is changed too. If the strongest item of the type has 20 and 30 to 35 is
    // wanted, the range becomes 17 to 20.
    if (const int32_t highest = highestLevel(type); powerRatings.minimum > highest) powerRatings = {std::max(highest - STEP, 1), highest};
    const ItemIDs candidates = find(type, powerRatings);
    // Just a single candidate leads to a wider search; an empty result goes back as it is.
    if (candidates.size() != 1 || powerRatings.minimum <= 1) return candidates;
    powerRatings.minimum = std::max(powerRatings.minimum - STEP, 1);
    return find(type, powerRatings);
}

uint32_t RandomMech::unlockedSlots(std::string_view type) const {
    // A negative maximum would turn into a huge level when made unsigned, hence the floor of 0.
    return _data.playerLevels->getEquipmentUnlockByLevel(uint32_t(std::max(_powerRatings.maximum, 0)), type);
}

// Takes item types as well as module kinds with their "module_" prefix; one that is not listed
// gives 0.
int32_t RandomMech::highestLevel(std::string_view kind) const {
    const auto found = _data.itemCatalogues->itemsMaxLevelsDB.find(kind);
    return found != _data.itemCatalogues->itemsMaxLevelsDB.end() ? found->second : 0;
}
