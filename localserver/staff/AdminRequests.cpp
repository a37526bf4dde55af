/*
 * Carries out what administrators ask for: gifts to players, changed shop packages, an announced
 * restart and the catalogue for everybody. Each request in the table at the end passes forAdmins
 * before its handler runs. Gifts go straight into accounts, while Packages and Restart keep their
 * dates in the world's data and a timer in memory. Those two must therefore look at the world when
 * the server starts, and Packages sets its timer again while Restart drops its date.
 */
#include "localserver/ClientLink.h"
#include "localserver/JsonFile.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/Texts.h"
#include "localserver/WorldClock.h"
#include "localserver/battle/LiveBattle.h"
#include "localserver/players/ArenaLobby.h"
#include "localserver/shop/ItemBoxes.h"
#include "runtime/time/Timer.h"

namespace {
/// What others than administrators hear. Requests that have no answer have no refusal.
const std::map<std::string_view, const char*> REFUSALS{{"KRV_ADMIN_SEND_FREE_BOOSTS", "KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED"},
                                                       {"KRV_ADMIN_SEND_ITEM", "KRV_ADMIN_SENDING_ITEM_FAILED"},
                                                       {"KRV_ADMIN_GET_GENERAL_INFO", "KRV_ADMIN_GET_GENERAL_INFO"},
                                                       {"KRV_ADMIN_UPDATE_BOOST_DATA", "KRV_ADMIN_UPDATE_BOOST_DATA"},
                                                       {"KRV_ADMIN_SET_BOOSTS_RESET_TIME", "KRV_ADMIN_SET_BOOSTS_RESET_TIME"}};

/// Whatever their client shows, only administrators get further.
template<RequestHandler handler> void forAdmins(ClientLink& client, const Value& request) {
    if (client.profile()["isAdmin"] == 1) return handler(client, request);
    // The refusal is looked up by the request's own name. For some requests it has the same name
    // as the answer, and only "status" false tells them apart. Requests that aren't in the map are
    // dropped in silence.
    if (const auto refusal = REFUSALS.find(request["cmd"].text()); refusal != REFUSALS.end())
        client.send(refusal->second, Value::object({{"status", false}}));
}

void tellGiftKeys(ClientLink& client, const Value&) {
    std::map<std::string, int32_t> counts;
    // Entered with 0 beforehand, so that the list has every name even when there is nothing to
    // count.
    for (const char* name : {"giftKeysUsed", "giftKeysBonus1Claimed", "giftKeysBonus2Claimed", "giftKeysBonus3Claimed"}) counts[name] = 0;
    // Sums over all accounts, connected or not: one with 2 claimed gifts and one with 3 make 5.
    for (const auto& account : client.server.accounts().all()) counts["giftKeysUsed"] += int32_t(account->state["giftsClaimed"].size());
    Value list = Value::list();
    for (const auto& [name, count] : counts) list.add(Value::object({{"settingName", name}, {"settingValue", count}}));
    client.send("KRV_ADMIN_GET_GENERAL_INFO", Value::object({{"giftsData", list}}));
}

// Gifts. Players who are there get them at once.

void giveBoxes(LocalServer& server, Account& account, int32_t box, int32_t amount) {
    // The boxes are stored in one go, but the client is told of each one by itself, so 3 boxes
    // make 3 messages.
    addUnclaimedBox(account, box, amount);
    for (int32_t i = 0; i < amount; ++i)
        server.tell(account, "KRV_CLAN_WIN_REWARD", Value::object({{"rewardType", "boost"}, {"rewardValue", box}}));
}

/// Other packages couldn't be opened, and would wait for ever.
void sendBoxes(ClientLink& client, const Value& request) {
    constexpr uint32_t MOST = 100;
    const Ref<Account> account = client.server.accounts().withID(request["playerID"].toUint());
    const int32_t box = request["boostID"].toInt();
    // Both are checked before anything is given. The box must be among the shop's machines, as
    // only those can be opened.
    if (!account || entryOf(LocalServer::data("shop.json")["gachaMachinesData"], "gachaMachineID", box).isAbsent())
        return client.send("KRV_ADMIN_SENDING_FREE_BOOSTS_FAILED");
    // The limit is applied while the number is still unsigned, so the cast to int32_t can't
    // overflow: 5000 becomes 100. It also bounds the messages that giveBoxes sends.
    giveBoxes(client.server, *account, box, int32_t(std::min(request["amount"].toUint(), MOST)));
    client.send("KRV_ADMIN_FREE_BOOSTS_SENT");
}

void sendItem(ClientLink& client, const Value& request) {
    const Ref<Account> account = client.server.accounts().withID(request["playerID"].toUint());
    const int32_t item = request["itemID"].toInt();
    if (!account || itemOf(item).isAbsent()) return client.send("KRV_ADMIN_SENDING_ITEM_FAILED");
    account->addItem(item, request["power"].toReal(0));
    // Reads the last entry of the inventory, so it counts on addItem putting the new item at the
    // end. Anything that adds another item in between would announce the wrong one.
    client.server.tell(*account, "KRV_NEW_ITEM_CREATED", account->state["inventory"].items().back());
    client.send("KRV_ADMIN_ITEM_SENT");
}

/// A box for everybody, whose item can't be bought.
void giveSpecialItems(ClientLink& client, const Value&) {
    constexpr int32_t SPECIAL_GIFT = 5;
    for (const auto& account : client.server.accounts().all()) giveBoxes(client.server, *account, SPECIAL_GIFT, 1);
}

// The shop's packages.

/// Their prices and chances can be changed for all, until a time that is set.
class Packages final : public ServerArea {
public:
    // The date of a reset outlives the server in the world's data, but the timer doesn't, so it is
    // set again at each start.
    explicit Packages(LocalServer& server) : ServerArea(server) { waitForReset(); }

    void change(ClientLink& client, const Value& request) {
        Value& world = _server.world();
        // The first change copies the packages of shop.json into the world, and later changes work
        // on that copy. The file's own data stays as it is, which is what lets reset go back to
        // it.
        if (world["boosts"].isNothing()) world.set("boosts", LocalServer::data("shop.json")["boosts"]);
        Value& packages = world.at("boosts");
        for (size_t i = 0; i < packages.size(); ++i) {
            if (packages[i]["boostID"] != request["boostID"]) continue;
            // Only numbers are taken over. A 0 replaces a value that the package has, but doesn't
            // add a field that it lacks: "itemID" 0 leaves a package without an item as it was.
            for (const char* name :
                 {"costTokens", "ratioRare", "ratioEpic", "ratioLegendary", "ratioMythical", "ratioNewMythical", "itemID"})
                if (request[name].isNumber() && (packages[i].has(name) || request[name].toReal(0) > 0))
                    packages.at(i).set(name, request[name]);
            // The sender is left out here, since updatePackage answers it with its own request.
            tellOthers(client, packages[i]);
        }
        _server.keepWorld();
    }

    void resetIn(double seconds) {
        // The date must be stored before waitForReset runs, which reads it from there.
        _server.world().at("general").set("resetBoostsDate", std::floor(worldTime() + seconds));
        _server.keepWorld();
        waitForReset();
    }

private:
    void waitForReset() {
        // The old timer goes first, so that a new date replaces the earlier one instead of adding
        // a second reset.
        cancel(_reset);
        const double time = _server.world()["general"]["resetBoostsDate"].toReal(0);
        // No date reads as 0 and means that no reset is planned.
        if (time > 0) _reset = after(secondsUntil(time), this, &Packages::reset);
    }
    void tellOthers(const ClientLink& client, const Value& package) {
        const Value message = Value::object(
            {{"resetBoostsDate", _server.world()["general"]["resetBoostsDate"].toReal(0)}, {"boosts", Value::list({package})}});
        // Links that haven't logged in have no account yet and are passed over.
        for (const auto& link : _server.links())
            if (link->account && link != &client) link->send("KRV_BOOSTS_HAVE_BEEN_MODIFIED", message);
    }
    void reset() {
        // The date in the world decides, not the timer. When the timer comes too early, it is set
        // once more for what is left.
        if (worldTime() < _server.world()["general"]["resetBoostsDate"].toReal(0)) return waitForReset();
        // This call is over, so its number is forgotten and a later cancel doesn't use it.
        _reset = 0;
        // With the copy gone, the next change begins from shop.json again.
        _server.world().remove("boosts");
        // The date has to go as well, or the next start would plan a reset for a time that has
        // passed.
        _server.world().at("general").remove("resetBoostsDate");
        _server.keepWorld();
        _server.push("KRV_BOOSTS_HAVE_BEEN_RESET");
        _server.keepSoon();
    }
    Loop::CallId _reset = 0;
};
const ServerAreaClass<Packages> PACKAGES;

void updatePackage(ClientLink& client, const Value& request) {
    client.server.area<Packages>().change(client, request);
    // The request itself is the answer, so the sender sees the values that it sent.
    client.send("KRV_ADMIN_UPDATE_BOOST_DATA", request);
}

void setResetTime(ClientLink& client, const Value& request) {
    // Negative times count as 0, which puts the reset at once.
    client.server.area<Packages>().resetIn(std::max(request["resetTimeAddon"].toReal(0), 0.));
    client.send("KRV_ADMIN_SET_BOOSTS_RESET_TIME");
}

// For all who are there.

/// Players see how long it takes. Then battles are called off, and all links end; clients come back by themselves.
class Restart final : public ServerArea {
public:
    explicit Restart(LocalServer& server) : ServerArea(server) {
        if (server.world()["general"].has(TIME)) callOff(); // it has just started
    }

    /// 0 calls it off.
    void announce(double seconds) {
        // Whatever was announced before is dropped first, so at most one restart is pending. A new
        // announcement replaces the old time.
        cancel(std::exchange(_restart, 0));
        callOff();
        if (seconds > 0) {
            _server.world().at("general").set(TIME, worldTime() + seconds);
            _server.keepWorld();
            _restart = after(seconds, this, &Restart::restart);
        }
        // Sent in both cases. After calling off there is no time in the world, so clients get 0.
        _server.push("SERVER_RESTART_TIME_UPDATE", Value::object({{TIME, _server.world()["general"][TIME].toReal(0)}}));
    }

private:
    // Serves both as the field in the world's data and as the one in the message.
    static constexpr const char* TIME = "serverRestartTimeDisplay";

    void callOff() {
        _server.world().at("general").remove(TIME);
        _server.keepWorld();
    }
    void restart() {
        _restart = 0;
        callOff();
        // Goes through a copy, since ending battles and links may change the server's own list.
        // All battles are called off before the first link closes, so both players of a battle are
        // still connected when it ends.
        for (const auto& link : std::vector(_server.links())) {
            if (const Ref<LiveBattle> battle = link->battle) battle->callOff();
            _server.area<ArenaLobby>().botMatches.callOff(*link);
        }
        for (const auto& link : std::vector(_server.links())) {
            // Without an account there is nobody to tell, and such links stay open.
            if (!link->account) continue;
            link->send("KRV_QUIT_MESSAGE", Value::object({{"internalMessage", textFor(*link->account, "The server is restarting")},
                                                          {"displayMessage", true},
                                                          {"retryLogin", true}}));
            link->close();
        }
        _server.keepSoon();
    }
    Loop::CallId _restart = 0;
};
const ServerAreaClass<Restart> RESTART;

void announceRestart(ClientLink& client, const Value& request) {
    // Negative times become 0, and so call the restart off.
    client.server.area<Restart>().announce(std::max(request["restartTime"].toReal(0), 0.));
}

/// Clients keep the catalogue for their next login.
void sendCatalogue(ClientLink& client, const Value&) {
    client.server.push("KRV_COMPACT_ITEM_DATA", Value::object({{"items", LocalServer::data("items.json")}}));
}

// The check for administrators lies only in this wrapper. A handler that is entered without
// forAdmins would be open to every player.
const RequestArea ADMIN({{"KRV_ADMIN_GET_GENERAL_INFO", forAdmins<tellGiftKeys>},
                         {"KRV_ADMIN_SEND_FREE_BOOSTS", forAdmins<sendBoxes>},
                         {"KRV_ADMIN_SEND_ITEM", forAdmins<sendItem>},
                         {"KRV_ADMIN_UPDATE_BOOST_DATA", forAdmins<updatePackage>},
                         {"KRV_ADMIN_SET_BOOSTS_RESET_TIME", forAdmins<setResetTime>},
                         {"KRV_ADMIN_ALERT_SERVER_RESTART", forAdmins<announceRestart>},
                         {"KRV_ADMIN_UPDATE_ITEMS_TABLE", forAdmins<sendCatalogue>},
                         {"KRV_ADMIN_GIVE_SPECIAL_ITEMS", forAdmins<giveSpecialItems>}});
}
