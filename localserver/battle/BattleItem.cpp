/*
 * Reads the records of items into plain figures that a battle can use without searching a record
 * again. The whole catalogue is built at the first lookup and lives until the program ends, so the
 * pointers handed out stay valid and nobody has to free them. Items are found by their id, or by
 * their chain and the level of whoever is to have them.
 */
#include "localserver/battle/BattleItem.h"

#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"

#include <map>

namespace {
// The chains point into the map of items, whose entries never move. A copied catalogue would still
// point into the items of the first, so there is just the one that get() builds in place.
struct Catalogue {
    std::map<int32_t, BattleItem> items;
    std::map<int32_t, std::map<int32_t, const BattleItem*>> chains; // by level

    Catalogue() {
        const Value records = LocalServer::data("items.json");
        for (const Value& record : records.items()) {
            const int32_t id = record["itemID"].toInt();
            // The list supplies the ids, and itemOf() the record that each item is built from. If
            // an id comes twice, the first one stays.
            items.emplace(id, BattleItem(itemOf(id)));
        }
        // Items come in the order of their ids, so of two with the same chain and level the one
        // with the lower id is kept.
        for (const auto& [id, item] : items) chains[item.chain].emplace(item.level, &item);
    }
    static const Catalogue& get() {
        static const Catalogue catalogue;
        return catalogue;
    }
};
}

BattleItem::BattleItem(const Value& record) : abilities(record) {
    type = record["type"].toText();
    subType = record["subType"].toText();
    animation = record["animation"].toText();
    picture = record["grp"].toText();
    // Pairs the name of a field in the record with the member that takes it. A new figure needs a
    // line here, or it stays at its default. The damage maxima go in the order energy,
    // regeneration, heat, cooling, which the header lays down.
    const std::pair<std::string_view, int32_t*> fields[]{{"itemID", &id},
                                                         {"chainID", &chain},
                                                         {"level", &level},
                                                         {"weight", &weight},
                                                         {"uses", &uses},
                                                         {"HPBase", &hitPoints},
                                                         {"HPAddon", &hitPointsOfUse},
                                                         {"energyBase", &energy},
                                                         {"energyAddon", &energyRegeneration},
                                                         {"heatBase", &heat},
                                                         {"heatAddon", &heatCooling},
                                                         {"bullets", &bullets},
                                                         {"rockets", &rockets},
                                                         {"costEnergy", &costEnergy},
                                                         {"costHeat", &costHeat},
                                                         {"damageBase", &damage},
                                                         {"damageAddon", &damageAddon},
                                                         {"damageType", &damageType},
                                                         {"damageEnergy", &damageEnergy},
                                                         {"damageHeat", &damageHeat},
                                                         {"damageEnergyBase", &damageMaxima[0]},
                                                         {"damageEnergyAddon", &damageMaxima[1]},
                                                         {"damageHeatBase", &damageMaxima[2]},
                                                         {"damageHeatAddon", &damageMaxima[3]},
                                                         {"resist1", &resistances[0]},
                                                         {"resist2", &resistances[1]},
                                                         {"resist3", &resistances[2]},
                                                         {"push", &push},
                                                         {"pushSelf", &pushSelf},
                                                         {"rangeBase", &rangeBase},
                                                         {"rangeAddon", &rangeAddon},
                                                         {"stepsPerWalk", &stepsPerWalk},
                                                         {"stepsPerJump", &stepsPerJump},
                                                         {"HPPerBlock", &blockHitPoints},
                                                         {"energyPerBlock", &blockEnergy},
                                                         {"heatPerBlock", &blockHeat},
                                                         {"absorbRatio", &absorbRatio}};
    for (const auto& [name, field] : fields) *field = record[name].toInt();
    // The loop has overwritten the default of 1, so it is restored here for whatever lies outside
    // the three types that resistances are kept for. An item with 0 thus does damage of type 1.
    if (damageType < 1 || damageType > 3) damageType = 1;
}

// Only the beginning counts, so the number at the end may be any.
bool isWeaponSlot(std::string_view slot) { return slot.starts_with("sideWeapon") || slot.starts_with("topWeapon"); }

const BattleItem* BattleItem::find(int32_t id) {
    const auto& items = Catalogue::get().items;
    const auto found = items.find(id);
    return found == items.end() ? nullptr : &found->second;
}

// Nothing for an unknown chain. A known one has at least one item, since it is created together
// with its first.
const BattleItem* BattleItem::ofChain(int32_t chain, int32_t level) {
    const auto& chains = Catalogue::get().chains;
    const auto found = chains.find(chain);
    if (found == chains.end()) return nullptr;
    // The first item above the level, which makes the one before it the best within it. With
    // levels 1, 5 and 10, a level of 7 finds 10 and steps back to 5, and a level of 12 finds the
    // end and steps back to 10. If even the first is above the level, there is nothing to step
    // back to, and that first one is given.
    const auto above = found->second.upper_bound(level);
    return above == found->second.begin() ? above->second : std::prev(above)->second;
}
