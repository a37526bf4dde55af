/*
 * Lets tests fill a catalogue and the user's inventory, and then look at single pixels of what the
 * client draws from them. The constructor gives the user an empty profile and inventory, which
 * own() relies on; own() takes the id that addItem() answers.
 */
#pragma once

#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/items/KrItemData.h"
#include "client/items/KrPlayerItemData.h"
#include "runtime/display/Picture.h"
#include "tests/client/TestClient.h"

/// A client whose user owns what a test gives him, to be shown.
struct TestItems : testing::Test {
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

    TestItems() {
        data.player1PlayerID = KrDataManager::ONLINE_PLAYER_ID;
        data.playersProfile.at(data.player1PlayerID) = make<KrPlayerProfile>();
        data.playersData.at(data.player1PlayerID) = make<KrPlayerData>();
    }
    int32_t addItem(std::string_view type, std::string_view picture, Fields fields = {}) {
        auto item = make<KrItemData>();
        // Counted from the size: 1, 2, 3 and so on, unique as long as no item is removed.
        item->itemID = int32_t(data.itemsDB.size()) + 1;
        item->type = type;
        item->setGrp(picture);
        for (const auto& [name, value] : fields) item->setField(name, value);
        data.itemsDB.set(item->itemID, item);
        return item->itemID;
    }
    uint32_t own(int32_t itemID, uint32_t equipped = 0, uint32_t colorID = 0) {
        auto copy = make<KrPlayerItemData>();
        // Begins at 100, and is unique on the same condition.
        copy->playerItemID = uint32_t(data.myPlayerData()->items.size()) + 100;
        copy->itemID = itemID;
        copy->equipped = equipped;
        copy->colorID = colorID;
        data.myPlayerData()->items.push_back(copy);
        return copy->playerItemID;
    }
    /// Of what a node shows; it begins where its coordinates do.
    static Colour pixel(const Node& node, int x, int y) {
        // Just large enough: pixel 3, 5 needs a picture of 4 by 6.
        const auto picture = make<Picture>(x + 1, y + 1);
        picture->draw(node);
        return picture->pixel(x, y);
    }

    TestClient client;
    // Has to come after client, whose stores forget all singletons when they are made.
    KrDataManager& data = *KrDataManager::gi();
};
