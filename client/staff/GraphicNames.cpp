/*
 * Builds the list of picture names an item type may use by expanding compact tables. Each table
 * row gives a kind, a range of model numbers and optional letters and stages, and graphicNames
 * joins these into full names. The result follows the order of the tables, and the tier list
 * screen uses positions in it as tile numbers. It says nothing about whether a picture exists;
 * that screen checks this for each name.
 */
#include "client/staff/GraphicNames.h"

#include <span>

namespace {
/// Models of one kind that come in the same variants.
struct Models {
    // The start of the name, which can differ from the item type: "wheels" and "jet" are kinds of
    // the type "leg".
    std::string_view kind;
    // Both ends are included, so 2 to 28 stands for 27 models.
    int first, last;
    std::string_view letters = {};
    int stages = 0; ///< of each letter; 0 for those without
    // False when the name without a letter is left out, as with the shields: shield1A and
    // shield1B, but no shield1.
    bool hasPlain = true;
};

constexpr Models TORSOS[]{{"torso", 1, 1, "B"},    {"torso", 2, 28},  {"torso", 29, 41, "AB"},
                          {"torso", 42, 42, "BC"}, {"torso", 43, 57}, {"torso", 1000, 1004}};
// The fields are filled by position, so a row that sets hasPlain must also write out the stages
// before it, as the 0 for legBoss does. That row gives legBoss2A, legBoss2B and legBoss2C.
constexpr Models LEGS[]{{"leg", 1, 26},   {"leg", 27, 31, "A"},  {"leg", 32, 35},  {"leg", 1000, 1004}, {"legBoss", 2, 2, "ABC", 0, false},
                        {"wheels", 1, 4}, {"wheels", 5, 5, "A"}, {"wheels", 6, 9}, {"jet", 1, 1}};
// With stages, the letter never stands alone: laser 48 gives laser48A1, laser48A2 and laser48A3,
// but neither laser48 nor laser48A.
constexpr Models SIDE_WEAPONS[]{{"laser", 1, 5, "ABCD"},       {"laser", 48, 48, "A", 3, false},
                                {"hand", 1, 4, "ABCD"},        {"cannon", 1, 5, "ABCD"},
                                {"blaster", 1, 4, "ABCD"},     {"blaster", 5, 5, "ABC"},
                                {"shotgun", 1, 3, "ABC"},      {"grenadeLauncher", 1, 3, "ABC"},
                                {"machineGun", 1, 3, "ABC"},   {"rocketLauncher", 1, 9, "ABC"},
                                {"flameThrower", 1, 4, "ABC"}, {"flameThrower", 9, 9, "D", 3, false},
                                {"sword", 1, 3, "ABC"},        {"sword", 4, 4, "ABCD"},
                                {"sword", 5, 5, "ABC"},        {"hammer", 1, 2, "ABC"},
                                {"axe", 1, 3, "ABC"},          {"wand", 1, 1, "ABC"}};
// A row with three letters and three stages gives ten names for each model, one plain and nine
// lettered, so lasers 11 and 12 make twenty.
constexpr Models TOP_WEAPONS[]{
    {"laser", 11, 12, "ABC", 3},        {"cannon", 11, 13, "ABC", 3},          {"blaster", 11, 12, "ABC", 3},
    {"blaster", 21, 21, "A", 3, false}, {"grenadeLauncher", 11, 11, "ABC", 3}, {"machineGun", 6, 6, "AB", 0, false},
    {"machineGun", 11, 12, "ABC", 3},   {"rocketLauncher", 11, 14, "ABC", 3},  {"rocketLauncher", 22, 22, "BCD", 0, false}};
constexpr Models DRONES[]{{"drone", 1, 25}, {"drone", 26, 26, "ABC"}, {"drone", 27, 36, "AB"}, {"drone", 37, 40}};
constexpr Models SHIELDS[]{{"shield", 1, 9, "AB", 0, false}};
constexpr Models TELEPORTS[]{{"teleport", 1, 9}};
constexpr Models CHARGES[]{{"charge", 1, 8}};
constexpr Models HARPOONS[]{{"harpoon", 1, 4}, {"harpoon", 5, 6, "ABCD", 0, false}};
// Some kinds already end in a number and an underscore, and the model is appended to that:
// module_bulletsRockets_1_ with model 4 becomes module_bulletsRockets_1_4.
constexpr Models MODULES[]{{"module_energy", 1, 15},
                           {"module_energy", 101, 106},
                           {"module_heat", 1, 15},
                           {"module_heat", 101, 106},
                           {"module_energyHeat", 1, 15},
                           {"module_HP", 1, 15},
                           {"module_bullets", 1, 15},
                           {"module_rockets", 1, 15},
                           {"module_bulletsRockets_1_", 1, 4},
                           {"module_bulletsRockets_2_", 1, 4},
                           {"module_bulletsRockets_3_", 1, 4},
                           {"module_bulletsRockets_4_", 1, 4},
                           {"module_bulletsRockets_5_", 5, 8},
                           {"module_bulletsRockets_6_", 5, 8},
                           {"module_bulletsRockets_7_", 5, 8},
                           {"module_bulletsRockets_8_", 5, 8},
                           {"module_mixed", 1, 4},
                           {"module_resistanceElectric", 1, 18},
                           {"module_resistanceExplosive", 1, 18},
                           {"module_resistancePhysical", 1, 18},
                           {"module_resistanceAll", 1, 18}};

// The spans only point at the tables above, which live as long as the program. A new item type
// needs an entry here, or graphicNames returns an empty list for it.
constexpr std::pair<std::string_view, std::span<const Models>> TYPES[]{
    {"torso", TORSOS},   {"leg", LEGS},           {"sideWeapon", SIDE_WEAPONS}, {"topWeapon", TOP_WEAPONS}, {"drone", DRONES},
    {"shield", SHIELDS}, {"teleport", TELEPORTS}, {"charge", CHARGES},          {"harpoon", HARPOONS},      {"module", MODULES}};
}

std::vector<std::string> graphicNames(std::string_view itemType) {
    std::vector<std::string> names;
    for (const auto& [type, all] : TYPES) {
        if (type != itemType) continue;
        for (const Models& models : all)
            for (int model = models.first; model <= models.last; ++model) {
                const std::string name = std::string(models.kind) + std::to_string(model);
                if (models.hasPlain) names.push_back(name);
                for (const char letter : models.letters) {
                    // Without stages the letter ends the name and the loop below runs zero times;
                    // with stages it is the other way round.
                    if (models.stages == 0) names.push_back(name + letter);
                    for (int stage = 1; stage <= models.stages; ++stage) names.push_back(name + letter + std::to_string(stage));
                }
            }
    }
    return names;
}
