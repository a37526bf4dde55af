/*
 * Keeps the balances of wallets, with one record for the main network and one for the test
 * network, and a further one for the payments that each has seen. Web requests come in through
 * answer, which picks the network, lets reply do the work and turns a thrown Refusal into an HTTP
 * status. The game skips the web and uses has, balance, create and change on the one network that
 * its settings name. All changes of a balance end in set.
 */
#include "localserver/wallet/KinNetwork.h"

#include "localserver/LocalServer.h"
#include "runtime/base/Words.h"
#include "runtime/device/OnlineWallet.h"
#include "runtime/net/HttpServer.h"
#include "runtime/value/Json.h"

static const ServerAreaClass<KinNetwork> KIN_NETWORK;

namespace {
constexpr int32_t FEE = 1;
constexpr double MOST_FUNDS = 10'000; // of a new account on the test network
constexpr size_t LONGEST_ADDRESS = 64;

// Thrown anywhere below reply and caught in answer, which sends the status and the text as an
// error.
struct Refusal : std::runtime_error {
    Refusal(int status, const char* why) : std::runtime_error(why), status(status) {}
    int status;
};

std::string parameter(std::string_view target, std::string_view name) {
    // When nothing is found, npos + 1 wraps around to 0 and ends the loop.
    while (const size_t start = target.find_first_of("?&") + 1) {
        target.remove_prefix(start);
        // The equals sign must follow at once, so "addr" doesn't match "address=". The value is
        // returned as it stands in the target, without decoding.
        if (target.starts_with(name) && target.substr(name.size()).starts_with('='))
            return std::string(upTo('&', target.substr(name.size() + 1)));
    }
    return "";
}

std::string recordOf(std::string_view network) { return "wallets_" + std::string(network); }

std::string gamesNetwork() {
    static const bool isTest = LocalServer::data("wallet.json")["general"]["generalSettings"]["kinIsTestEnvironment"].toInt() == 1;
    return isTest ? "test" : "main";
}
}

// Over the web.

void KinNetwork::answer(const Ref<IncomingRequest>& request) {
    // What follows PATH is cut at the first slash: "main/account?addr=A" gives the network "main",
    // and the question "account" further down.
    const std::string_view path = upTo('?', request->target), rest = path.substr(PATH.size()), network = upTo('/', rest);
    IncomingRequest::Answer answer{.type = "application/json"};
    Value content;
    try {
        if (network != "main" && network != "test") throw Refusal(404, "there is no such network");
        // Without a slash after the network, the start would lie behind the end and substr would
        // throw. For "main" it is min(5, 4), which leaves an empty question.
        content = reply(*request, network, rest.substr(std::min(network.size() + 1, rest.size())));
        // Saved before the answer goes out, so nobody is told of a payment that wasn't kept.
        if (!_server.keep()) throw Refusal(503, "this can't be kept");
    } catch (const Refusal& refusal) {
        answer.status = refusal.status;
        content = Value::object({{"error", refusal.what()}});
    }
    const std::string text = writeJson(content);
    answer.body = {text.begin(), text.end()};
    request->answer(answer);
}

Value KinNetwork::reply(const IncomingRequest& request, std::string_view network, std::string_view question) {
    const std::string record = recordOf(network), address = parameter(request.target, "addr");
    const Value balances = _server.records()[record];
    if (question == "fee") return Value::object({{"fee", FEE}});
    if (question == "account") {
        // An account with a balance of 0 exists, one without an entry doesn't, and only the latter
        // is refused.
        if (!balances.has(address)) throw Refusal(404, "this account hasn't been created");
        return Value::object({{"balance", balances[address]}});
    }
    if (question == "fund" && network == "test") {
        // An address gets funds once, since it has a balance from then on, even if that is 0.
        if (address.empty() || address.size() > LONGEST_ADDRESS || balances.has(address)) throw Refusal(400, "only new accounts get funds");
        // A missing or negative amount becomes 0, and 50000 becomes 10000.
        const double amount = std::clamp(Value(parameter(request.target, "amount")).toReal(0), 0., MOST_FUNDS);
        set(record, address, amount);
        return Value::object({{"balance", amount}});
    }
    if (question != "payment" || request.method != "POST") throw Refusal(404, "nobody knows what this asks for");
    try {
        return pay(record, readJson({reinterpret_cast<const char*>(request.body.data()), request.body.size()}));
    } catch (const JsonError&) {
        // Unreadable JSON is the sender's mistake, and so becomes a refusal like the others.
        throw Refusal(400, "this is no payment");
    }
}

/// A signed payment counts once, however often it comes.
Value KinNetwork::pay(const std::string& network, const Value& payment) {
    const std::string source = payment["source"].toText(), destination = payment["destination"].toText(),
                      number = payment["number"].toText();
    // A negative fee counts as 0 here, so it can't lower the cost.
    const double amount = payment["amount"].toUint(), cost = amount + std::max(payment["fee"].toInt(), 0);
    if (!isSignedBySource(payment) || amount == 0) throw Refusal(400, "this is no payment");
    Value paid = _server.records()[network + "_paid"];
    // Comes before the checks of the balance. A repeated payment gets the same answer even when
    // the source is empty by now.
    if (paid.has(number)) return Value::object({{"transactionID", number}});
    const Value balances = _server.records()[network];
    if (!balances.has(destination) || payment["fee"].toInt() < FEE) throw Refusal(400, "nobody would take this");
    // The source pays amount and fee, and the destination gets the amount alone: 10 with a fee of
    // 1 takes 11 and brings 10. The destination's balance is read after the source has paid, so
    // that a payment to oneself costs just the fee.
    if (balances[source].toReal(0) < cost) throw Refusal(402, "there is too little in this account");
    set(network, source, balances[source].toReal(0) - cost);
    set(network, destination, _server.records()[network][destination].toReal(0) + amount);
    // Marked only once the Kin have moved. A refused payment stays unmarked and may be sent again.
    paid.set(number, true);
    _server.records().set(network + "_paid", paid);
    return Value::object({{"transactionID", number}});
}

// Reads the whole record, changes one balance and puts the record back. A copy of the balances
// that was read earlier doesn't show the change.
void KinNetwork::set(const std::string& network, std::string_view address, double balance) {
    Value balances = _server.records()[network];
    balances.set(address, balance);
    _server.records().set(network, balances);
}

// For the game.

bool KinNetwork::has(std::string_view address) const { return _server.records()[recordOf(gamesNetwork())].has(address); }
// Unknown addresses have 0, so only has can tell them from empty wallets.
double KinNetwork::balance(std::string_view address) const { return _server.records()[recordOf(gamesNetwork())][address].toReal(0); }
// An existing wallet keeps its balance.
void KinNetwork::create(std::string_view address) {
    if (!has(address)) set(recordOf(gamesNetwork()), address, 0);
}
// There is no lower limit here. Callers that take Kin away have to compare with the balance first,
// as takeApproved and order do.
void KinNetwork::change(std::string_view address, double amount) { set(recordOf(gamesNetwork()), address, balance(address) + amount); }

bool KinNetwork::order(std::string_view verb, std::string_view text) {
    if (verb != "wallets") return false;
    // Splits "get 50" into the deed and the number. Without a number the rest is empty, counts as
    // 0 and is refused below.
    const std::string_view deed = upTo(' ', text);
    const double amount = Value(text.substr(std::min(deed.size() + 1, text.size()))).toReal(0);
    if ((deed != "get" && deed != "lose") || amount <= 0) throw std::invalid_argument("wallets get or lose a number of Kin");
    const Value balances = _server.records()[recordOf(gamesNetwork())];
    // Nobody loses more than they have: "lose 50" takes a wallet of 30 down to 0.
    for (const auto& [address, balance] : balances.fields()) change(address, deed == "get" ? amount : -std::min(amount, balance.toReal(0)));
    _server.keepSoon();
    return true;
}
