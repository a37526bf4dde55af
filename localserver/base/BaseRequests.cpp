/*
 * Carries out what a client asks about the player's base and keeps the base in step with the rest
 * of the game. A request's fields are turned into small numbers, a PlayerBase made around the
 * client's account does the work, and the outcome goes back under the request's own name. Nothing
 * is held here between requests, as the state lives in the account. Besides the requests, an area
 * starts bases after the tutorial, sends the rules, and reports changes that come from skills.
 */
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/ServerArea.h"
#include "localserver/Texts.h"
#include "localserver/base/PlayerBase.h"

#include <cmath>
#include <stdexcept>

namespace {
/// Every answer brings the whole base, or says why not.
void answer(ClientLink& client, std::string_view name, const PlayerBase::Refusal& refusal, const Value& reward = {}) {
    // Needs a client with an account. A refusal ends here, so a reward that was filled in is not
    // sent with it.
    if (refusal) return client.send(name, Value::object({{"status", false}, {"error", textFor(*client.account, std::string(*refusal))}}));
    // The state is read after the action, from a PlayerBase of its own, and so shows what the
    // action has changed.
    Value message = Value::object({{"status", true}, {"baseState", PlayerBase(*client.account).state()}});
    if (!reward.isNothing()) message.set("reward", reward);
    client.send(name, message);
}

/// Numbers beyond all places and amounts stand for those that are none.
uint32_t numberOf(const Value& request, std::string_view field) {
    const double number = request[field].toReal(-1);
    // 12 stays 12, while -1, 2.5, 1000 and NaN all give 1000. The range is checked before the
    // cast, because casting a double that doesn't fit is undefined. PlayerBase has to refuse 1000
    // like any other unknown place or type.
    return number >= 0 && number < 1000 && number == std::floor(number) ? uint32_t(number) : 1000;
}

void build(ClientLink& client, const Value& request) {
    answer(client, "KRV_BASE_BUILD_STRUCTURE", PlayerBase(*client.account).build(numberOf(request, "position"), numberOf(request, "type")));
}
void upgrade(ClientLink& client, const Value& request) {
    answer(client, "KRV_BASE_UPGRADE_STRUCTURE", PlayerBase(*client.account).upgrade(numberOf(request, "position")));
}
void collect(ClientLink& client, const Value& request) {
    Value reward;
    const auto refusal = PlayerBase(*client.account).collect(numberOf(request, "position"), reward);
    answer(client, "KRV_BASE_COLLECT_RESOURCES", refusal, reward);
}
void produce(ClientLink& client, const Value& request) {
    answer(client, "KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE",
           PlayerBase(*client.account).produce(numberOf(request, "position"), numberOf(request, "itemType"), numberOf(request, "amount")));
}
void stopProducing(ClientLink& client, const Value& request) {
    answer(client, "KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE",
           PlayerBase(*client.account).stopProducing(numberOf(request, "position"), numberOf(request, "amount")));
}
void skip(ClientLink& client, const Value& request) {
    Value reward;
    // The expected cost doesn't go through numberOf(), which would turn a price of 1000 or more
    // into 1000.
    const auto refusal = PlayerBase(*client.account).skip(numberOf(request, "position"), request["expectedCostTokens"].toUint(), reward);
    answer(client, "KRV_BASE_SKIP_QUEUE_WITH_TOKENS", refusal, reward);
}
void swap(ClientLink& client, const Value& request) {
    answer(client, "KRV_BASE_SWAP_STRUCTURE_POSITIONS",
           PlayerBase(*client.account).swap(numberOf(request, "srcPosition"), numberOf(request, "dstPosition")));
}
void optIn(ClientLink& client, const Value&) { answer(client, "KRV_BASE_OPT_IN", PlayerBase(*client.account).begin()); }

// Each name here has to be the one that its function passes to answer(), or the reply would go out
// under another request's name.
const RequestArea BASE_REQUESTS({{"KRV_BASE_BUILD_STRUCTURE", build},
                                 {"KRV_BASE_UPGRADE_STRUCTURE", upgrade},
                                 {"KRV_BASE_COLLECT_RESOURCES", collect},
                                 {"KRV_BASE_ADD_TO_ITEM_FACTORY_QUEUE", produce},
                                 {"KRV_BASE_REMOVE_FROM_ITEM_FACTORY_QUEUE", stopProducing},
                                 {"KRV_BASE_SKIP_QUEUE_WITH_TOKENS", skip},
                                 {"KRV_BASE_SWAP_STRUCTURE_POSITIONS", swap},
                                 {"KRV_BASE_OPT_IN", optIn}});

class Bases final : public ServerArea {
public:
    using ServerArea::ServerArea;

    /// Who has built one in the tutorial keeps it.
    void welcome(Account& account) override {
        constexpr int32_t AFTER_THE_LESSON = 8;
        // Read once, at the first welcome, and then shared by all accounts.
        static const Value guest = LocalServer::data("guest.json");
        // All three must hold: the guest settings switch bases on, the account began with these
        // very settings, and the tutorial got far enough; level 7 is too early, level 8 counts.
        const bool hadLesson = guest["abTestFlags"]["enableBaseBuilding"] == 1 && account.state["guestSettings"] == guest["definitionID"] &&
                               account.state["playerProfile"]["tutorialLevel"].toInt() >= AFTER_THE_LESSON;
        // What begin() returns is dropped here, while optIn() sends it to the client.
        if (hadLesson) PlayerBase(account).begin();
    }
    void addInitialData(ClientLink&, Value& message) override { message.at("general").set("baseBuildingDB", PlayerBase::rules()); }

    void answered(ClientLink& client) override {
        // The account is checked first, as the second condition dereferences it. A state is sent
        // only when followSkills() returns true.
        if (!client.account || !PlayerBase(*client.account).followSkills()) return;
        client.send("KRV_BASE_UPDATE_STATE", Value::object({{"baseState", PlayerBase(*client.account).state()}}));
    }

    /// "base ranger": all that takes time at that player's base is ready.
    bool order(std::string_view verb, std::string_view player) override {
        // False tells the caller that the order isn't one for bases; an unknown player is an error
        // instead.
        if (verb != "base") return false;
        const Ref<Account> account = _server.accounts().named(player);
        if (!account) throw std::invalid_argument("nobody is called \"" + std::string(player) + "\"");
        PlayerBase(*account).hurry();
        // Sent after hurrying, so that the player's client gets the finished state without asking.
        _server.tell(*account, "KRV_BASE_UPDATE_STATE", Value::object({{"baseState", PlayerBase(*account).state()}}));
        return true;
    }
};
const ServerAreaClass<Bases> BASES;
}
