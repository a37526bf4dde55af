/*
 * Writes the mechs of a war team as text, reads them back and works out what they are worth.
 * Position is what ties an item to its slot, so warMechText(), itemsOfWarMech() and
 * colourInWarMech() all go by the order of warTeamSlots(). Readiness and scores are worked out
 * from the parsed items, so a text is all that has to be passed around.
 */
#include "localserver/clans/WarTeam.h"

#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "runtime/base/Words.h"

namespace {
/// By rarity, before the first level.
uint32_t powerRating(const Value& item) {
    static const std::map<int32_t, uint32_t> BASES{{1, 10}, {2, 30}, {3, 60}, {4, 100}, {10, 150}};
    const auto base = BASES.find(item["specialStatus"].toInt());
    // A rarity that is not in the table adds nothing: rarity 3 at level 20 gives 60 + 20 = 80, an
    // unlisted one at that level just 20.
    return (base == BASES.end() ? 0 : base->second) + item["displayLevel"].toUint();
}

bool hasColour(std::string_view type) {
    return type == "torso" || type == "leg" || type == "sideWeapon" || type == "topWeapon" || type == "drone";
}
}

// The order is part of the text format. Moving or inserting a slot would give existing texts
// another meaning.
const std::vector<std::string_view>& warTeamSlots() {
    static const std::vector<std::string_view> slots{"torso",      "leg",        "sideWeapon1", "sideWeapon2", "sideWeapon3", "sideWeapon4",
                                                     "topWeapon1", "topWeapon2", "module1",     "module2",     "module3",     "module4",
                                                     "module5",    "module6",    "module7",     "module8",     "drone",       "teleport",
                                                     "charge",     "harpoon",    "shield",      "perk"};
    return slots;
}

std::string warMechText(const std::vector<Value>& mounted) {
    std::string text;
    for (const std::string_view slot : warTeamSlots()) {
        const auto found = std::ranges::find_if(mounted, [&](const Value& item) { return item["slotName"] == slot; });
        const BattleItem* item = found == mounted.end() ? nullptr : BattleItem::find((*found)["itemID"].toInt());
        // An empty slot or an unknown item still writes its 0, or all behind it would move to the
        // wrong slot. Torso 12 in colour 3 with leg 7 begins "12-3_7_0".
        text += (text.empty() ? "" : "_") + std::to_string(item ? item->id : 0);
        if (item && hasColour(item->type) && (*found)["colorID"].toUint() > 0) text += "-" + (*found)["colorID"].toText();
    }
    return text;
}

BattleMech::Items itemsOfWarMech(std::string_view text) {
    BattleMech::Items items;
    size_t slot = 0;
    for (const std::string_view part : partsOf(text, '_')) {
        // Parts beyond the last slot are ignored; slots that a short text lacks are simply not in
        // the result, like those with 0.
        if (slot == warTeamSlots().size()) break;
        if (const BattleItem* item = BattleItem::find(Value(upTo('-', part)).toInt())) items.emplace(warTeamSlots()[slot], item);
        ++slot;
    }
    return items;
}

bool isReadyForWar(std::string_view text) {
    const BattleMech::Items items = itemsOfWarMech(text);
    return items.contains("torso") && items.contains("leg") &&
           std::ranges::any_of(items, [](const auto& entry) { return isWeaponSlot(entry.first); });
}

uint32_t warMechScore(std::string_view text) {
    static const uint32_t divisor = LocalServer::data("clanWar.json")["settings"]["clanWarsData"]["powerRatingToScoreMultiplier"].toUint();
    uint32_t weighted = 0;
    for (const auto& [slot, item] : itemsOfWarMech(text)) weighted += powerRating(itemOf(item->id)) * uint32_t(std::max(item->weight, 0));
    // Rounds up, so any positive sum is worth at least 1: a sum of 160 with a divisor of 50 gives
    // 209 / 50 = 4. The divisor must not be 0.
    return (weighted + divisor - 1) / divisor;
}

uint32_t warTeamScore(const WarTeam& team) {
    uint32_t sum = 0;
    for (const std::string& mech : team) sum += warMechScore(mech);
    return sum;
}

uint32_t colourInWarMech(std::string_view text, std::string_view slot) {
    const auto parts = partsOf(text, '_');
    const auto place = size_t(std::ranges::find(warTeamSlots(), slot) - warTeamSlots().begin());
    if (place >= parts.size()) return 0;
    const std::string_view item = upTo('-', parts[place]);
    // For "12-3" the item is "12", and the colour is read from behind the dash: 3. Without a dash
    // both have the same length.
    return item.size() < parts[place].size() ? Value(parts[place].substr(item.size() + 1)).toUint() : 0;
}
