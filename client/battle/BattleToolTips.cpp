/*
 * Builds the content of two kinds of tooltip: one for a figure in the battle's upper corners, one
 * for a field that changes whoever stands on it. Each kind is a ToolTipType object at the end,
 * whose function receives a text and a number and turns them into a ToolTipContent. Figures
 * combine the stored texts of BattleTexts with live values from the battle screen, while fields
 * take their amounts from BattleSettings. Everything is worked out when the tooltip is asked for,
 * so BattleTexts must have been filled before.
 */
#include "client/battle/BattleSettings.h"
#include "client/battle/BattleTexts.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/controls/FiguresOnField.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/ToolTipContent.h"
#include "client/screens/KrScreensManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/texts/TextChanges.h"
#include "client/utils/ColourText.h"
#include "runtime/value/Numbers.h"

namespace {
// The number that comes with a "battleInterface" tooltip when the figure is the player's own; any
// other number is taken as the opponent's.
constexpr int64_t OWN_SIDE = 1;

KrDataManager& data() { return *KrDataManager::gi(); }

// A field of the battle that changes who stands on it.

ToolTipContent::Line floorBuff(std::string_view kind, int64_t damageType) {
    // Puts a plus sign before the amount and a unit after it, so 25 gives "+25%". Resistance
    // passes an empty unit, as it is changed by points.
    const auto more = [](double value, const char* unit = "%") { return "+" + numberText(value) + unit; };
    // For effects that need words: the amount replaces %VALUE% in the translated text. Texts
    // without that mark can leave the value out.
    const auto text = [](const char* name, double value = 0) {
        return TextChanges::replaceStringInText(KrLanguageManager::gi()->getText(name), "%VALUE%", numberText(value));
    };
    // Effects on resistance concern all three damage types, so the line carries all three icons.
    const auto resistance = [](const std::string& text) {
        return ToolTipContent::Line{{"icon_resist_physical", "icon_resist_explosive", "icon_resist_electric"}, text};
    };
    // Damage types count from 1 and the icons from 0: type 2 takes icons[1], the explosive one.
    // The range check guards that index; a type outside 1 to 3 matches nothing below either and
    // ends in the empty line.
    if (kind == "damage" && damageType >= 1 && damageType <= 3) {
        const char* const icons[]{"icon_damageType_physical", "icon_damageType_explosive", "icon_damageType_electric"};
        return {{icons[damageType - 1]}, more(data().battleSettings->floorBuff_damageAddon)};
    }
    if (kind == "damageHeat") return {{"icon_heat"}, text("floorBuff_heatDamage", data().battleSettings->floorBuff_heatDamageAddon)};
    if (kind == "damageEnergy")
        return {{"icon_energy"}, text("floorBuff_energyDamage", data().battleSettings->floorBuff_energyDamageAddon)};
    if (kind == "ignoreResistance") return resistance(text("floorBuff_ignored"));
    if (kind == "resistanceIncrease") return resistance(more(data().battleSettings->floorBuff_resistanceDelta, ""));
    // The setting is one positive amount used for both directions, so the minus sign is written
    // here.
    if (kind == "resistanceDecrease") return resistance("-" + numberText(data().battleSettings->floorBuff_resistanceDelta));
    if (kind == "energyRegeneration") return {{"icon_energyRegeneration"}, more(data().battleSettings->floorBuff_energyRegenerationAddon)};
    if (kind == "heatCooling") return {{"icon_heatCooling"}, more(data().battleSettings->floorBuff_heatCoolingAddon)};
    if (kind == "regenHP") return {{"icon_HP"}, text("floorBuff_regeneration", data().battleSettings->floorBuff_regenHP)};
    // An unknown kind gives a line without icons or text, which the tooltip still receives as its
    // one line.
    return {};
}

// A figure in the battle's upper corners: the opponent's is named, the player's own explained with what it is now.

struct StatisticColours {
    std::string_view colour1, colour2 = "", colour3 = "";
};
// Also decides which texts are filled in at all: HP, AP and level have no entry, so their texts
// are shown as they stand.
const std::map<std::string_view, StatisticColours> STATISTIC_COLOURS{
    {"energy", {"00CCFF", "0096FF"}}, {"heat", {"FF6600", "FF6600", "FF6600"}},
    {"resist1", {"FFCC00"}},          {"resist2", {"FF6600"}},
    {"resist3", {"00CCFF"}},          {"bullets", {"FFCC00"}},
    {"rockets", {"FF6600"}},
};

// Asks the battle screen for the player's own mech and gives its present figure as text. The
// result is empty when the screen has no mech data to give, and for bullets and rockets, which
// have colours but no value here.
std::string valueOf(std::string_view key) {
    const auto mech = KrScreensManager::gi()->ask<Ref<KrMechBattleData>>(SCR_BATTLE, "getMechBattleData", data().player1PlayerID);
    if (!mech) return "";
    // These are the values on the field and not the mech's plain ones, so they come from the
    // helpers of FiguresOnField. All five are computed on each call, though only one is used.
    const std::map<std::string_view, int32_t> values{{"energy", energyRegenerationOnField(*mech)},
                                                     {"heat", heatCoolingOnField(*mech)},
                                                     {"resist1", resistanceOnField(*mech, 1)},
                                                     {"resist2", resistanceOnField(*mech, 2)},
                                                     {"resist3", resistanceOnField(*mech, 3)}};
    const auto value = values.find(key);
    return value != values.end() ? std::to_string(value->second) : "";
}

std::string battleStatistic(const std::string& key, int64_t side) {
    const auto entry = data().battleTexts->battleInterfaceToolTipDB.find(key);
    if (entry == data().battleTexts->battleInterfaceToolTipDB.end()) return "";
    // The opponent's figure needs only its name, so this returns before the player's mech is asked
    // for.
    if (side != OWN_SIDE) return entry->second.title;
    const auto colours = STATISTIC_COLOURS.find(key);
    if (colours == STATISTIC_COLOURS.end()) return entry->second.text;
    const std::string value = valueOf(key);
    // One value goes into all three marks, as a text explains a single figure. The text for heat
    // must therefore use %HEAT%; %ENERGY% in it would show the heat value as well.
    return TextChanges::fillText(entry->second.text, {{"%COLOR1%", colourTag(colours->second.colour1)},
                                                      {"%COLOR2%", colourTag(colours->second.colour2)},
                                                      {"%COLOR3%", colourTag(colours->second.colour3)},
                                                      {"%ENERGY%", value},
                                                      {"%HEAT%", value},
                                                      {"%RESIST%", value}});
}

const ToolTipType STATISTIC("battleInterface", [](const std::string& text, int64_t side) {
    return ToolTipContent{.explanation = battleStatistic(text, side)};
});
// Here the number is the damage type, which matters only for the kind "damage".
const ToolTipType FLOOR_BUFF("floorBuff", [](const std::string& kind, int64_t damageType) {
    return ToolTipContent{.lines = {floorBuff(kind, damageType)}};
});
}
