/*
 * Serves lookups over constant tables and fills the maps whose texts depend on the language. The
 * static methods scan an array on every call and give null, an empty string, zero or no value when
 * a row is missing. createGeneralDataBases runs first: it fills this class's own maps and also
 * pushes starting rows into the item catalogues, player levels and shop tables, so those areas
 * must already exist in dataM. Texts are copied when a table is made, so a table has to be made
 * again to follow another language. Help topics and sorted achievements are left out of that start
 * and have their own methods.
 */
#include "client/game/BuiltInTables.h"

#include "client/arena/LadderRanks.h"
#include "client/battle/WeaponAnimations.h"
#include "client/game/KrDataManager.h"
#include "client/items/ItemCatalogues.h"
#include "client/items/ItemTypes.h"
#include "client/items/KrItemData.h"
#include "client/mech/Colors.h"
#include "client/missions/MissionMapObjects.h"
#include "client/shop/ShopSubTypes.h"
#include "client/shop/ShopTables.h"
#include "client/texts/KrTipsManager.h"
#include "client/texts/TextChanges.h"
#include "client/upgrade/EquipmentUnlocks.h"
#include "client/upgrade/PlayerLevels.h"
#include "client/upgrade/PowerLevels.h"
#include "client/utils/TextUtils.h"

namespace {
// Indexed by ladder rank. Entry 0 only fills the place of a rank that doesn't exist, so rank 1
// gives icon 62 and rank 25, the last, gives icon 1.
constexpr std::array<uint32_t, 26> RANK_ICONS{0, 62, 61, 60, 59, 57, 56, 42, 41, 40, 35, 34, 33, 26, 25, 24, 13, 9, 8, 7, 6, 5, 4, 3, 2, 1};

constexpr int32_t FIRST_MAX_LEVEL = 10; ///< of every kind of items, until a catalogue says more

// clang-format off
constexpr std::string_view LEVELED_ITEM_KINDS[]{
    "torso", "leg", "sideWeapon", "topWeapon", "drone", "shield", "teleport", "charge", "harpoon", "kit_repair", "kit_energy",
    "kit_heat", "kit_bullets", "kit_rockets", "kit_resistance", "kit_power", "kit_transform", "module_armor", "module_energy",
    "module_heat", "module_bullets", "module_rockets", "module_bulletsAndRockets", "module_resistance"};

/// A statistic of the battle, and the texts that explain it.
constexpr struct { std::string_view name, title, text; } STATISTICS[]{
    {"HP",      "tooltip_HP",                       "battleInterfaceTop_HPInfo"},
    {"energy",  "tooltip_energy",                   "battleInterfaceTop_energyInfo"},
    {"heat",    "tooltip_heat",                     "battleInterfaceTop_heatInfo"},
    {"bullets", "tooltip_bullets",                  "battleInterfaceTop_bulletsInfo"},
    {"rockets", "tooltip_rockets",                  "battleInterfaceTop_rocketsInfo"},
    {"resist1", "tooltip_resist1",                  "battleInterfaceTop_resist1Info"},
    {"resist2", "tooltip_resist2",                  "battleInterfaceTop_resist2Info"},
    {"resist3", "tooltip_resist3",                  "battleInterfaceTop_resist3Info"},
    {"AP",      "battleInterfaceTop_actionPoints",  "battleInterfaceTop_actionPointsInfo"},
    {"level",   "general_matchMakingLevel",         "general_matchMakingLevel"},
};

// Each name is both the key in infoTextDB and the end of its text's key, so a new action also
// needs a text called "battleInterfaceBottom_" plus the name.
constexpr std::string_view BATTLE_ACTIONS[]{
    "walkLeft", "walkRight", "jumpLeft", "jumpRight", "shutDown", "droneActivate", "droneDeactivate", "shieldActivate",
    "shieldDeactivate", "charge", "harpoon", "teleport", "weapons", "movement", "specials", "kits", "back", "cancel", "switchMech",
    "selectMech"};

// The order matters: createHelpData copies the rows into a vector in just this sequence. The name
// and tip are keys of texts, while the type is passed on as it is.
constexpr struct { std::string_view type, name, tip; } HELP_TOPICS[]{
    {"costEnergy",      "help_energyWeaponsTitle", "help_energyWeapons"},
    {"costBullets",     "help_bulletWeaponsTitle", "help_bulletWeapons"},
    {"costRockets",     "help_rocketWeaponsTitle", "help_rocketWeapons"},
    {"costHeat",        "tooltip_heat",            "help_heatDamage"},
    {"range",           "tooltip_range",           "help_range"},
    {"shutdown",        "help_shutdownTitle",      "help_shutdown"},
    {"drone",           "help_droneTitle",         "help_drone"},
    {"shield",          "help_shieldTitle",        "help_shield"},
    {"charge",          "help_chargeTitle",        "help_charge"},
    {"teleport",        "help_teleportTitle",      "help_teleport"},
    {"harpoon",         "help_harpoonTitle",       "help_harpoon"},
    {"physicalDamage",  "tooltip_physicalDamage",  "help_physicalDamage"},
    {"explosiveDamage", "tooltip_explosiveDamage", "help_explosiveDamage"},
    {"electricDamage",  "tooltip_electricDamage",  "help_electricDamage"},
    {"resistPhysical",  "tooltip_resist1",         "help_resist1"},
    {"resistExplosive", "tooltip_resist2",         "help_resist2"},
    {"resistElectric",  "tooltip_resist3",         "help_resist3"},
};
// clang-format on

/// Achievements whose first level has a text without a number.
constexpr std::string_view ACHIEVEMENTS_WITH_SINGULAR[]{"chargeKills",  "droneKills",       "teleportKills",
                                                        "harpoonKills", "swordCombos",      "shotgunCombos",
                                                        "stompCombos",  "machineGunCombos", "flameThrowerCombos"};

/// The row whose field holds that, or none.
template<class Row, size_t SIZE, class Field, class Key>
const Row* find(const std::array<Row, SIZE>& rows, Field Row::*field, const Key& key) {
    // A linear search that stops at the first match, so of two rows with the same key the later
    // one is never found. The result points into the table itself and nobody has to free it.
    const auto row = std::ranges::find(rows, key, field);
    return row != rows.end() ? &*row : nullptr;
}
}

// Constructor and destructor are defined here, where KrTipsManager is a complete type; the header
// only declares it ahead for the reference in tipsManager.
BuiltInTables::BuiltInTables() = default;
BuiltInTables::~BuiltInTables() = default;

// Rows are mostly written with insert_or_assign, so a later row with the same key replaces the
// earlier one.
void BuiltInTables::createGeneralDataBases() {
    // Overwrites what is there. Run after a catalogue has brought its own maximum levels, this
    // would put these kinds back to 10, hence it belongs at the start.
    for (const std::string_view kind : LEVELED_ITEM_KINDS)
        dataM->itemCatalogues->itemsMaxLevelsDB.insert_or_assign(std::string(kind), FIRST_MAX_LEVEL);
    // The text is found under "shop_" plus the name and stored as a finished string, so it keeps
    // the language in force at this moment until the row is assigned again.
    for (const auto& [name, id, source, unlockLevel] : shopSubTypes)
        subTypeDB.insert_or_assign(std::string(name), ItemSubType{.ID = id,
                                                                  .source = std::string(source),
                                                                  .name = std::string(name),
                                                                  .unlockLevel = unlockLevel,
                                                                  .text = getSpecificText("shop_" + std::string(name))});
    tipsManager = make<KrTipsManager>();
    createInfoTextDB();
    createBattleInterfaceToolTipDB();
    createMusicData();

    // What other areas have until the server sends its own.
    dataM->playerLevels->updateLevelUpDB(Value::list({0, 100, 200, 500}));
    // Built as a whole and then moved over, so the local map must not be used after the call.
    // Unlike the tables above, emplace keeps the first row when a key occurs twice.
    PlayerLevels::EquipmentUnlocks unlocks;
    for (const auto& [key, name, total, level] : equipmentUnlocks)
        unlocks.emplace(key, PlayerLevels::EquipmentUnlock{std::string(name), total, level});
    dataM->playerLevels->createEquipmentUnlockedDB(std::move(unlocks));
    dataM->shopTables->createShopTables();
}

// Fixed tables.

const WeaponAnimation* BuiltInTables::animationDB(std::string_view name) { return find(weaponAnimations, &WeaponAnimation::name, name); }

// Two cases end in 0: a type that isn't in the table, and one that is there but has no number of
// slots. Callers can't tell them apart by the result.
uint32_t BuiltInTables::maxEquipment(std::string_view itemType) {
    const ItemType* type = find(itemTypes, &ItemType::name, itemType);
    return type ? uint32_t(type->maxEquipment.value_or(0)) : 0;
}
// Empty for an unknown type as well as for a known one without a library.
std::string_view BuiltInTables::itemTypeSourceDB(std::string_view itemType) {
    const ItemType* type = find(itemTypes, &ItemType::name, itemType);
    return type ? type->source.value_or("") : "";
}
// Falls back to 0, so types that are unknown or have no base of their own share the same sort
// value.
int32_t BuiltInTables::itemTypeSortDB(std::string_view itemType) {
    const ItemType* type = find(itemTypes, &ItemType::name, itemType);
    return type ? type->sortBase.value_or(0) : 0;
}

// An optional rather than 0 for a missing colour, because 0 is itself a possible colour value.
std::optional<uint32_t> BuiltInTables::colorsDB(uint32_t colorID) {
    const ColorEntry* color = find(colors, &ColorEntry::id, colorID);
    return color ? std::optional(color->value) : std::nullopt;
}

// These two return references, so they have no way to report a missing row as the pointer lookups
// do; which row stands for a level is decided in powerLevel.
const PowerLevel& BuiltInTables::powerLevelsDB_regular(int32_t itemLevel) { return powerLevel(powerLevelsRegular, itemLevel); }
const PowerLevel& BuiltInTables::powerLevelsDB_special(int32_t itemLevel) { return powerLevel(powerLevelsSpecial, itemLevel); }

// Null for an unknown code, so callers must test the pointer before they read the row.
const MissionMapObject* BuiltInTables::missionMapObjectDB(std::string_view code) {
    return find(missionMapObjects, &MissionMapObject::code, code);
}
// Searches the same table as missionUpgradesReverseDB, by the other column. If several codes
// shared a pickup, the way back would give the first of them only.
std::string_view BuiltInTables::missionUpgradesDB(std::string_view code) {
    const MissionUpgrade* upgrade = find(missionUpgrades, &MissionUpgrade::code, code);
    return upgrade ? upgrade->pickup : "";
}
std::string_view BuiltInTables::missionUpgradesReverseDB(std::string_view pickup) {
    const MissionUpgrade* upgrade = find(missionUpgrades, &MissionUpgrade::pickup, pickup);
    return upgrade ? upgrade->code : "";
}

// Rank 0 and ranks from 26 up fall back to icon 1, the same as rank 25. The test comes before the
// access because at() would throw for them.
uint32_t BuiltInTables::getLadderRankIconNumber(uint32_t rank) { return rank > 0 && rank < RANK_ICONS.size() ? RANK_ICONS.at(rank) : 1; }

// Texts and music.

void BuiltInTables::createBattleInterfaceToolTipDB() {
    // The statistics' names are the keys, so making the table again replaces the texts and leaves
    // no stale rows. For "level" the title and the text are the same.
    for (const auto& [name, title, text] : STATISTICS)
        battleInterfaceToolTipDB.insert_or_assign(std::string(name), StatisticText{getSpecificText(title), getSpecificText(text)});
}

// Looks up, for example, "battleInterfaceBottom_jumpLeft" and stores it under "jumpLeft". It can
// be repeated, since each row is overwritten.
void BuiltInTables::createInfoTextDB() {
    for (const std::string_view action : BATTLE_ACTIONS)
        infoTextDB.insert_or_assign(std::string(action), getSpecificText("battleInterfaceBottom_" + std::string(action)));
}

void BuiltInTables::createHelpData() {
    // Needed because the rows are appended: without it, a second call would show each topic twice.
    helpDB.clear();
    for (const auto& [type, name, tip] : HELP_TOPICS) helpDB.push_back({std::string(type), getSpecificText(name), getSpecificText(tip)});
}

// Where base and loop are equal, one track serves for both; only music8 and music9 have a separate
// opening. The assignment replaces the whole list, so repeated calls don't lengthen it.
void BuiltInTables::createMusicData() {
    musicDB = {{"music3", "music3"}, {"music4", "music4"}, {"music5", "music5"},           {"music6", "music6"},
               {"music7", "music7"}, {"music2", "music2"}, {"music8_base", "music8_loop"}, {"music9_base", "music9_loop"}};
}

// Achievements.

void BuiltInTables::sortAchievements() {
    // Starts afresh, so that ids no longer in achievementsDB don't linger. Call it again after
    // achievementsDB changes, as nothing here keeps the two in step.
    achievementsSortedDB.clear();
    for (const auto& [id, achievement] : achievementsDB) achievementsSortedDB[achievement.type].set(achievement.level, id);
}

// Picks one of three forms. A requirement of 0 or 1 gives a text with no number filled in:
// "achievements_chargeKills_1" for a type in the singular list, the plain key for others. A larger
// requirement is put in place of %AMOUNT%.
std::string BuiltInTables::getAchievmentDescriptionText(const Achievement& achievement) const {
    const std::string key = "achievements_" + achievement.type;
    if (achievement.requirement <= 1)
        return getSpecificText(std::ranges::count(ACHIEVEMENTS_WITH_SINGULAR, achievement.type) ? key + "_1" : key);
    // This type's requirement is ladder progress, which means little to a reader, so the text
    // shows the rank that such progress reaches.
    const bool isRank = achievement.type == "highestLadderProgress";
    const uint32_t amount = isRank ? dataM->ladderRanks->getLadderRankByProgress(achievement.requirement) : achievement.requirement;
    return TextChanges::replaceStringInText(getSpecificText(key), "%AMOUNT%", TextUtils::getNumberWithComma(amount));
}
