/*
 * Groups items into upgrade rows across the five rarities. It first finds, for each item that
 * opens a rarity, the item that opens the next one, then starts a row at each item that no other
 * leads to and follows those links.
 */
#include "client/staff/ItemTiers.h"

#include <set>

namespace {
bool isFirstOfRarity(const KrItemData& item) { return item.displayLevel == 1 && item.specialStatus >= 0 && item.specialStatus < 5; }

/// The first item of the next rarity that upgrades lead to; 0 for none. Links that lead in a circle lead nowhere.
int32_t successorOf(const KrItemData& item, const RecordTable<KrItemData>& items) {
    std::set<int32_t> visited;
    // The insertion fails for an ID seen before, which ends the walk on a circle.
    for (int32_t id = item.upgradeToItemID; id > 0 && visited.insert(id).second;) {
        const auto next = items[id];
        if (!next) return 0;
        if (next->specialStatus == item.specialStatus + 1 && next->displayLevel == 1) return id;
        id = next->upgradeToItemID;
    }
    return 0;
}
}

std::vector<ItemChain> itemTiers(const RecordTable<KrItemData>& items, std::string_view itemType) {
    std::array<std::map<int32_t, int32_t>, 5> tiers; // successors by item
    // The filter keeps specialStatus within 0 to 4, so it can index the array; the last rarity has
    // no successor.
    for (const auto& [id, item] : items)
        if (item->type == itemType && isFirstOfRarity(*item))
            tiers[size_t(item->specialStatus)][id] = item->specialStatus < 4 ? successorOf(*item, items) : 0;
    std::set<int32_t> followers;
    for (const auto& tier : tiers)
        for (const auto& [id, successor] : tier) followers.insert(successor);

    std::vector<ItemChain> chains, lone;
    for (size_t first = 0; first < tiers.size(); ++first)
        for (const auto& [head, successor] : tiers[first]) {
            // An item that another leads to appears in that one's row and must not start its own.
            if (followers.contains(head)) continue;
            ItemChain row{};
            row[first] = head;
            int32_t next = successor;
            // Writes the ID into the row and then moves to its successor: links 10 to 20 to 30
            // from the first rarity give 10, 20, 30, 0, 0.
            for (size_t tier = first + 1; tier < tiers.size() && tiers[tier].contains(next); ++tier) next = tiers[tier][row[tier] = next];
            (first + 1 < tiers.size() && row[first + 1] ? chains : lone).push_back(row);
        }
    chains.insert(chains.end(), lone.begin(), lone.end());
    return chains;
}
