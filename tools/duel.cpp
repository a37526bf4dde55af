/*
 * Lets the computer fight a series of battles against itself and prints its speed, the average
 * length and how often each side has won. main loads the item catalogue into the shared
 * KrDataManager. For each battle it then sets the seed, prepares a Fight, plays it to the end and
 * counts the loser. ItemReport reads the mechs of both sides from the same KrDataManager, so it
 * has to be told before the next battle is prepared.
 */
#include "client/battle/rules/Duel.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "localserver/JsonFile.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Object.h"
#include "runtime/base/Turn.h"
#include "runtime/clips/Library.h"
#include "runtime/time/Loop.h"

#include <algorithm>
#include <chrono>
#include <iostream>

namespace {
/// How often mechs with an item have won. Half of the time is average.
class ItemReport {
public:
    // Items of one chain share a record, under the name of the item that chainID points to. An
    // item that is mounted twice counts twice.
    void note(uint32_t playerID, bool isWon) {
        const KrDataManager& data = *KrDataManager::gi();
        for (const auto& mounted : data.playersData[playerID]->items) {
            const auto item = data.itemsDB[mounted->itemID];
            Record& record = _records[item->type + "  " + data.itemsDB[item->chainID]->fullName];
            ++record.battles;
            record.wins += isWon;
        }
    }
    void print() const {
        // The map sorts by type first, then by name. The division drops the rest: 57 wins in 120
        // battles are shown as 47 %.
        for (const auto& [name, record] : _records)
            if (record.battles >= LEAST) std::cout << 100 * record.wins / record.battles << " %  " << name << "\n";
    }

private:
    static constexpr int LEAST = 100; // fewer say nothing
    struct Record {
        int battles = 0, wins = 0;
    };
    std::map<std::string, Record> _records;
};
}

/// Random mechs of the catalogue fight without a display, computer against computer: duel [SEED] [BATTLES] [items]. With the last word, it
/// says how often each item was on the winner's side.
int main(int count, char** arguments) {
    const uint64_t seed = count > 1 ? std::stoull(arguments[1]) : 1;
    const int battles = count > 2 ? std::stoi(arguments[2]) : 1000;
    Loop loop(Loop::Time::Virtual);
    KrDataManager& data = *KrDataManager::gi();
    data.initialize();
    const ItemCatalogue catalogue = ItemCatalogue::parse(readJsonFile("localserver/data/items.json"), true);
    data.itemCatalogues->itemsDB_online = catalogue.items;
    data.itemCatalogues->itemsMaxLevelsDB = catalogue.maxLevels;
    data.itemCatalogues->setItemsCategoriesData(true);

    // By the loser's ID, with 0 for battles without an end. The wins of one side are therefore the
    // losses of the other.
    std::map<uint32_t, int> losses;
    ItemReport items;
    int64_t actions = 0;
    const auto start = std::chrono::steady_clock::now();
    for (int battle = 0; battle < battles; ++battle) {
        const Turn turn;
        // A seed for each battle keeps it independent of how many random numbers earlier ones have
        // used. Battle 5 of seed 1 gets 1000008.
        seedChance(seed * 1000003 + uint64_t(battle));
        Fight fight;
        prepareDuel(fight, battle);
        const uint32_t lost = fightToTheEnd(fight);
        ++losses[lost];
        for (const uint32_t playerID : {data.player1PlayerID, data.player2PlayerID})
            if (lost > 0) items.note(playerID, playerID != lost);
        actions += fight.turn;
        if (lost == 0) std::cerr << "battle " << battle << " of seed " << seed << " has no end\n";
    }
    const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    std::cout << battles << " battles, " << int(battles / seconds) << " a second, " << double(actions) / battles
              << " turns each; the first side has won " << losses[data.player2PlayerID] << ", the second " << losses[data.player1PlayerID]
              << ", nobody " << losses[0] << "\n";
    if (count > 3) items.print();
    return losses[0] > 0;
}
