/*
 * Answers the requests of the administration screen. Handlers that give something to a player get
 * the account from receiver(), which yields none unless the sender is an administrator, so one
 * null test covers both refusals. Handlers that change the shop or announce a restart test
 * isAdmin() themselves and leave without an answer. Gifts are saved with the receiving account,
 * shop changes with the server's world, from which initialData() later takes them.
 */
#include "localserver/ClientLink.h"
#include "localserver/ItemBoxes.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/WorldClock.h"

namespace {
bool isAdmin(ClientLink& client) { return client.profile()["isAdmin"] == 1; }

/// Whom an administrator means; none for everybody else, whatever they ask for.
Ref<Account> receiver(ClientLink& client, const Value& request) {
    // The sender's right is tested before the ID is looked at, so callers can treat a missing
    // account as a refusal.
    return isAdmin(client) ? client.server.accounts().withID(request["playerID"].toUint()) : nullptr;
}

void tellGiftKeys(ClientLink& client, const Value&) {
    // Each counter is reported as 0; nothing is looked up for them.
    Value counts = Value::list();
    for (const char* name : {"giftKeysUsed", "giftKeysBonus1Claimed", "giftKeysBonus2Claimed", "giftKeysBonus3Claimed"})
        counts.add(Value::object({{"settingName", name}, {"settingValue", 0}}));
    client.send("KRV_ADMIN_GET_GENERAL_INFO", Value::object({{"giftsData", counts}}));
}

void sendBoxes(ClientLink& client, const Value& request) {
    const Ref<Account> account = receiver(client, request);
    if (!account) return client.send("KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED");
    // One request gives at most 100 boxes: an amount of 250 becomes 100. Taking the minimum while
    // the number is unsigned also keeps the cast to int32_t in range.
    addUnclaimedBox(*account, request["boostID"].toInt(), int32_t(std::min(request["amount"].toUint(), 100u)));
    account->save();
    client.send("KRV_ADMIN_FREE_BOOSTS_SENT");
}

void sendItem(ClientLink& client, const Value& request) {
    const Ref<Account> account = receiver(client, request);
    if (!account) return client.send("KRV_ADMIN_SENDING_ITEM_FAILED");
    account->addItem(request["itemID"].toInt(), request["power"].toReal(0));
    account->save();
    client.send("KRV_ADMIN_ITEM_SENT");
}

void announceRestart(ClientLink& client, const Value& request) {
    if (isAdmin(client))
        client.server.push("SERVER_RESTART_TIME_UPDATE", Value::object({{"serverRestartTimeDisplay", request["restartTime"]}}));
}

/// Changes the price and the chances of a box in the shop.
void updateBox(ClientLink& client, const Value& request) {
    if (!isAdmin(client)) return;
    LocalServer& server = client.server;
    // The first change copies the boxes of shop.json into the world. From then on the world's list
    // is the one that counts, as initialData() adds the world after the files.
    if (server.world()["boosts"].isNothing()) server.world().set("boosts", LocalServer::data("shop.json")["boosts"]);
    Value& boxes = server.world().at("boosts");
    for (size_t i = 0; i < boxes.size(); ++i) {
        if (boxes[i]["boostID"] != request["boostID"]) continue;
        // Fields that the request leaves out keep their values. The name of the command is the
        // only one that isn't stored.
        for (const auto& [name, value] : request.fields())
            if (name != "cmd") boxes.at(i).set(name, value);
    }
    server.keepWorld();
    client.send("KRV_ADMIN_UPDATE_BOOST_DATA", request);
}

void setBoxesResetTime(ClientLink& client, const Value& request) {
    if (!isAdmin(client)) return;
    // The addon counts from now, and the fraction is dropped: at 1000.7 an addon of 60 gives 1060.
    const double time = std::floor(worldTime() + request["resetTimeAddon"].toReal(0));
    client.server.world().at("general").set("resetBoostsDate", time);
    client.server.keepWorld();
    client.send("KRV_ADMIN_SET_BOOSTS_RESET_TIME");
}

const RequestArea ADMIN({{"KRV_ADMIN_GET_GENERAL_INFO", tellGiftKeys},
                         {"KRV_ADMIN_SEND_FREE_BOOSTS", sendBoxes},
                         {"KRV_ADMIN_SEND_ITEM", sendItem},
                         {"KRV_ADMIN_UPDATE_BOOST_DATA", updateBox},
                         {"KRV_ADMIN_SET_BOOSTS_RESET_TIME", setBoxesResetTime},
                         {"KRV_ADMIN_ALERT_SERVER_RESTART", announceRestart}});
}
