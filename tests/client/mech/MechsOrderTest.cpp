/*
 * Plays the server's part when the player changes the order of the mechs: Orders keeps what the
 * client sends, and the test hands that same object back as the server's answer. One weapon,
 * followed by its player item ID, shows where its mech has gone.
 */
#include "client/game/KrPlayerProfile.h"
#include "client/link/ServerRequests.h"
#include "client/workshop/InventoryRequests.h"
#include "client/workshop/KrMechBuildsManager.h"
#include "tests/client/TestGame.h"

namespace {

struct Orders final : ServerRequests {
    Orders() {
        generateSingletonClassesPointers();
        shareManagers();
    }
    // Each request replaces the one before, so `request` holds the latest.
    void sendObjectToSocket(std::string_view, Fields fields) override {
        request = Value::object();
        for (const auto& [name, value] : fields) request.set(name, value);
    }
    Value request;
};

TEST(MechsOrder, isThatOfTheRequest) {
    TestGame game;
    game.data.playersProfile.set(KrDataManager::ONLINE_PLAYER_ID, make<KrPlayerProfile>());
    game.data.mechBuildsM = make<KrMechBuildsManager>();
    game.addItem(7, {{"type", "sideWeapon"}});
    const uint32_t weapon = game.own(7, 1, "sideWeapon3");
    game.player().items.back()->setSlotName("sideWeapon3");
    const auto mechWithWeapon = [&] {
        for (uint32_t mechID = 1; mechID <= 3; ++mechID)
            if (game.mech(mechID).sideWeapon3 == weapon) return mechID;
        return 0u;
    };

    Orders orders;
    orders.inventory->onChangeMechsOrderSuccess({}); // nobody has asked
    EXPECT_EQ(mechWithWeapon(), 1u);
    // The index is the old place and the value the new one, with index 0 unused. Entry 1 is 3, so
    // the weapon goes from mech 1 to mech 3; in the next order entry 3 is 1, which brings it back.
    orders.inventory->inventory_changeMechsOrder({0, 3, 1, 2, 4, 5, 6});
    orders.inventory->onChangeMechsOrderSuccess(orders.request);
    EXPECT_EQ(mechWithWeapon(), 3u);
    orders.inventory->inventory_changeMechsOrder({0, 2, 3, 1, 4, 5, 6});
    orders.inventory->onChangeMechsOrderSuccess(orders.request);
    EXPECT_EQ(mechWithWeapon(), 1u);

    game.player().mechStructures.set(3, nullptr); // the server allows two mechs only
    orders.inventory->inventory_changeMechsOrder({0, 2, 1, 3, 4, 5, 6});
    orders.inventory->onChangeMechsOrderSuccess(orders.request);
    // Asked directly, since a search that misses would go on to mech 3, which is null now.
    EXPECT_EQ(game.mech(2).sideWeapon3, weapon);
}

} // namespace
