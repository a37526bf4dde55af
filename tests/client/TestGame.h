#pragma once

#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/mech/KrMechStructure.h"
#include "runtime/time/Loop.h"
#include "tests/client/TestStores.h"

/// A game state of its own for a test, which fills the catalogue and the player slots.
class TestGame {
public:
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

    TestGame() { data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID; }

    void addItem(int32_t itemID, Fields fields) {
        auto item = make<KrItemData>();
        for (const auto& [name, value] : fields) item->setField(name, value);
        data.itemsDB.set(itemID, item);
    }
    /// The user's own, with three empty mechs when it is new.
    KrPlayerData& player(uint32_t playerID = KrDataManager::ONLINE_PLAYER_ID) {
        auto& player = data.playersData.at(playerID);
        if (!player) {
            player = make<KrPlayerData>();
            for (uint32_t mechID = 1; mechID <= 3; ++mechID) {
                auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
                mech->initialize(playerID, mechID);
                player->mechStructures.set(mechID, mech);
            }
        }
        return *player;
    }
    KrPlayerProfile& profile(uint32_t playerID = KrDataManager::ONLINE_PLAYER_ID) {
        auto& profile = data.playersProfile.at(playerID);
        if (!profile) profile = make<KrPlayerProfile>();
        return *profile;
    }
    KrMechStructure& mech(uint32_t mechID, uint32_t playerID = KrDataManager::ONLINE_PLAYER_ID) {
        return *player(playerID).mechStructures[mechID];
    }
    /// Puts a copy of an item into a slot of a mech, or into the inventory, and answers its id.
    uint32_t own(int32_t itemID, uint32_t mechID = 0, std::string_view slotName = "", uint32_t colorID = 0,
                 uint32_t playerID = KrDataManager::ONLINE_PLAYER_ID) {
        auto copy = make<KrPlayerItemData>();
        copy->playerItemID = ++_lastPlayerItemID;
        copy->itemID = itemID;
        copy->equipped = mechID;
        copy->setSlotName(slotName);
        copy->colorID = colorID;
        player(playerID).items.push_back(copy);
        if (mechID) mech(mechID, playerID).setSlot(slotName, copy->playerItemID);
        return copy->playerItemID;
    }

    Loop loop{Loop::Time::Virtual};
    TestStores stores;
    KrDataManager& data = *KrDataManager::gi();

private:
    uint32_t _lastPlayerItemID = 100;
};
