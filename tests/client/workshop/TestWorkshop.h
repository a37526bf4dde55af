/*
 * Gives the workshop tests a client linked to a server, with a player whose data is built by hand.
 * The constructor waits until the client has started, then sets up the catalogue, the profile and
 * three empty mechs. After that own creates a new catalogue item for each call and can mount it,
 * and button and tap operate whatever screen is open. The tests work on the shared KrDataManager,
 * so what they change there is seen by the client at once.
 */
#pragma once

#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/mech/KrMechStructure.h"
#include "tests/client/LinkedClient.h"
#include "tests/client/NotingScreen.h"

/// A player of level 20 with three empty mechs, whose items are made for the test.
struct TestWorkshop : testing::Test {
    using Data = KrDataManager;
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

    TestWorkshop() {
        linked.client.waitForBlackScreen();
        data.itemCatalogues->createItemsDataBaseLocally();
        data.createProfile(Data::ONLINE_PLAYER_ID, "Ann", 3);
        data.itemCatalogues->itemsDB_online = data.itemCatalogues->itemsDB_local;
        data.setGameTypeAndPlayers(Data::GAME_TYPE_DEFAULT);
        data.myProfile()->tutorialLevel = KrTutorialManager::TUTORIAL_LEVEL_COMPLETED;
        data.myProfile()->level = 20;
        const auto player = make<KrPlayerData>();
        for (uint32_t mechID = 1; mechID <= 3; ++mechID) {
            const auto mech = make<KrMechStructure>(KrMechStructure::ITEM_TYPE_PLAYER_ITEM_ID);
            mech->initialize(Data::ONLINE_PLAYER_ID, mechID);
            player->mechStructures.set(mechID, mech);
        }
        data.playersData.set(Data::ONLINE_PLAYER_ID, player);
    }

    /// Of the catalogue, and one of it in the inventory or on a mech.
    uint32_t own(std::string_view type, Fields fields, uint32_t mechID = 0, std::string_view slotName = "") {
        // Both IDs come from one counter, so they never coincide: the first call makes item
        // 5000001 and player item 5000002, and returns the latter. An item that is already in the
        // slot isn't marked as taken off here.
        const auto item = make<KrItemData>();
        item->itemID = ++lastID;
        item->type = type;
        item->setGrp(type == "sideWeapon" ? "sword1" : std::string(type) + "1");
        for (const auto& [name, value] : fields) item->setField(name, value);
        data.itemsDB.set(item->itemID, item);
        const uint32_t playerItemID = data.addPlayerItemDataToInventory(Data::ONLINE_PLAYER_ID, item->itemID, ++lastID);
        if (mechID == 0) return playerItemID;
        const auto owned = data.getPlayerItemData(Data::ONLINE_PLAYER_ID, playerItemID);
        // The item and the mech each record the mounting, and both must agree. The weight is
        // worked out last, when the slot is filled.
        owned->equipped = mechID;
        owned->setSlotName(slotName);
        data.myPlayerData()->mechStructures[mechID]->setSlot(slotName, playerItemID);
        data.myPlayerData()->updateMechsWeight();
        return playerItemID;
    }
    // Three parts of 100 each make a mech that can fight and weighs 300.
    void ownReadyMech(uint32_t mechID) {
        own("torso", {{"weight", 100}}, mechID, "torso");
        own("leg", {{"weight", 100}}, mechID, "leg");
        own("sideWeapon", {{"weight", 100}}, mechID, "sideWeapon1");
    }
    // Looks the mech up at each call, since a login replaces the player's data.
    KrMechStructure& mech(uint32_t mechID) { return *data.myPlayerData()->mechStructures[mechID]; }
    bool isOpened(std::string_view screen) { return linked.client.screens().isScreenOpened(screen); }
    KrBasicButton& button(std::string_view screen, std::string_view name) {
        return dynamic_cast<Clip&>(linked.client.screen(screen)).child(name);
    }
    // The ticks give the client time to react before the test looks at the result.
    void tap(std::string_view screen, std::string_view name) {
        button(screen, name).injectClick();
        linked.client.tick(10);
    }

    // These come before linked, so that both screen classes are replaced before the client is
    // built and until it is gone.
    const ScreenClass<NotingScreen> menu{"KrScreenMainMenu"}, ladder{"KrScreenMultiPlayerLadder"};
    LinkedClient linked;
    Data& data = *Data::gi();
    int32_t lastID = 5000000;
};
