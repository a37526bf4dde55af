/*
 * Holds key pairs as accounts and asks a network over HTTP about what they own. Each request
 * becomes a question that lies in a list of its account, or of the wallet for the fee, until it is
 * answered; when the list goes, it lets go of the question, too. open() has to come first: it
 * picks the network and loads that network's secrets from the protected store, and later changes
 * to the accounts write the whole list back. Payments are signed here, so a secret never goes into
 * a request.
 */
#include "runtime/device/OnlineWallet.h"

#include "runtime/net/HttpRequest.h"
#include "runtime/store/Store.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/Json.h"
#include "runtime/value/SecureRandom.h"

namespace {
/// One question to the network.
class Question final : public Object {
public:
    using Open = std::vector<Ref<Question>>;
    /// Goes on until it is answered, or until those that are open go. The field is the one of the answer that counts.
    static void ask(Open& open, const std::string& url, std::string_view field, Answer<WalletResult> answer, const Value& body = {}) {
        const auto question = open.emplace_back(make<Question>(open, url, field, std::move(answer)));
        for (const char* end : {HTTP_COMPLETE, HTTP_FAILED}) question->_request->on(end, question.get(), &Question::ended);
        if (body.isAbsent()) return question->_request->get();
        const std::string text = writeJson(body);
        question->_request->post({text.begin(), text.end()}, "application/json");
    }
    Question(Open& open, const std::string& url, std::string_view field, Answer<WalletResult> answer)
        : _open(open), _request(make<HttpRequest>(url)), _field(field), _answer(std::move(answer)) {}

private:
    void ended() {
        // The list may hold the last reference, so this one keeps the question alive until its
        // answer is given.
        const Ref<Question> itself(this);
        std::erase(_open, itself);
        Value content;
        try {
            content = readJson({reinterpret_cast<const char*>(_request->answer().data()), _request->answer().size()});
        } catch (const JsonError&) {
        }
        const Value& value = content[_field];
        if (_request->status() == 200 && !value.isNothing()) return _answer({.value = value});
        _answer({.problemID = _request->status(), .problem = content["error"].toText(_request->problem())});
    }

    Open& _open;
    Ref<HttpRequest> _request;
    std::string _field;
    Answer<WalletResult> _answer;
};

// The exact text under a signature, one field to a line. Signing and checking both build it here,
// so another order or another field makes earlier signatures invalid. The line ends keep amount 1
// with fee 23 apart from amount 12 with fee 3.
std::string signedText(const Value& payment) {
    std::string text;
    for (const char* field : {"source", "destination", "amount", "fee", "number", "memo"}) text += payment[field].toText() + '\n';
    return text;
}
}

Value signPayment(const KeyPair& source, const WalletAccount::Payment& payment) {
    Value value = Value::object({{"source", source.address},
                                 {"destination", payment.destination},
                                 {"amount", payment.amount},
                                 {"fee", payment.fee},
                                 {"memo", payment.memo},
                                 {"number", randomUuid()}});
    // Comes last because it covers the other fields; the random number among them makes two
    // otherwise equal payments differ.
    value.set("signature", source.sign(signedText(value)));
    return value;
}

// Takes the address to check against from the payment itself. True says who signed, and nothing of
// whether the source can pay.
bool isSignedBySource(const Value& payment) {
    return isSignedBy(payment["source"].text(), signedText(payment), payment["signature"].text());
}

class OnlineWallet::Account final : public WalletAccount {
public:
    Account(std::string network, KeyPair keys) : _network(std::move(network)), _keys(std::move(keys)) {}
    const KeyPair& keys() const { return _keys; }

    std::string address() const override { return _keys.address; }
    std::string backup(const std::string& passphrase) const override {
        return writeJson(Value::object({{"pkey", _keys.address}, {"locked", toBase64(lockWithPassphrase(_keys.secret, passphrase))}}));
    }
    // Asks for the balance only to see whether there is one: an account that is found gives true,
    // status 404 becomes false without a problem, and other problems pass through unchanged.
    void requestStatus(Answer<WalletResult> isCreated) override {
        constexpr int UNKNOWN = 404;
        Question::ask(_questions, accountUrl(), "balance", [isCreated](WalletResult result) mutable {
            if (result.problem.empty() || result.problemID == UNKNOWN) result = {.value = result.problem.empty()};
            isCreated(result);
        });
    }
    void requestBalance(Answer<WalletResult> balance) override { Question::ask(_questions, accountUrl(), "balance", std::move(balance)); }
    void pay(const Payment& payment, Answer<WalletResult> transactionID) override {
        Question::ask(_questions, _network + "/payment", "transactionID", std::move(transactionID), signPayment(_keys, payment));
    }
    // Signs at once, sends nothing and answers in a later turn.
    void preparePayment(const Payment& payment, Answer<WalletResult> signedPayment) override {
        after(0, this, [answer = std::move(signedPayment), value = signPayment(_keys, payment)]() mutable { answer({.value = value}); });
    }

private:
    std::string accountUrl() const { return _network + "/account?addr=" + _keys.address; }
    const std::string _network;
    const KeyPair _keys;
    Question::Open _questions;
};

// Wraps the list so that the header gets along without Question, which is known only here.
struct OnlineWallet::Questions {
    Question::Open open;
};

OnlineWallet::OnlineWallet(std::string address) : _address(std::move(address)), _questions(std::make_unique<Questions>()) {}
OnlineWallet::~OnlineWallet() = default;

void OnlineWallet::open(bool isTestNetwork, const std::string&) {
    // save() tells by this ending under which name the secrets are stored, so both have to change
    // together.
    _network = _address + (isTestNetwork ? "/test" : "/main");
    _accounts.clear();
    for (const Value& secret : Store::openProtected("Wallet")->data[isTestNetwork ? "test" : "main"].items())
        if (auto keys = KeyPair::of(secret.toBytes())) _accounts.push_back(make<Account>(_network, std::move(*keys)));
}

bool OnlineWallet::save() const {
    Value secrets = Value::list();
    for (const auto& account : _accounts) secrets.add(Value::bytes(account->keys().secret));
    const auto store = Store::openProtected("Wallet");
    store->data.set(_network.ends_with("/test") ? "test" : "main", secrets);
    return !store->flush();
}

std::vector<Ref<WalletAccount>> OnlineWallet::accounts() const { return {_accounts.begin(), _accounts.end()}; }

Ref<WalletAccount> OnlineWallet::addAccount() {
    const auto account = _accounts.emplace_back(make<Account>(_network, KeyPair::create()));
    save();
    return account;
}

/// What can't be kept isn't restored.
Ref<WalletAccount> OnlineWallet::restoreAccount(const std::string& backup, const std::string& passphrase) {
    std::optional<KeyPair> keys;
    try {
        // Bad Base64, a wrong passphrase and a secret that makes no key pair all leave the keys
        // empty, as broken JSON does.
        if (const auto locked = fromBase64(readJson(backup)["locked"].text()))
            if (auto secret = unlockWithPassphrase(*locked, passphrase)) keys = KeyPair::of(std::move(*secret));
    } catch (const JsonError&) {
    }
    if (!keys) return nullptr;
    // An account that is already here is given back as it is, so restoring it again adds no second
    // entry.
    for (const auto& known : _accounts)
        if (known->address() == keys->address) return known;
    const auto account = _accounts.emplace_back(make<Account>(_network, std::move(*keys)));
    if (save()) return account;
    _accounts.pop_back();
    return nullptr;
}

void OnlineWallet::deleteAccount(size_t position) {
    // Positions are those of accounts(): deleting 0 of three moves 1 and 2 down to 0 and 1. One
    // beyond the end does nothing.
    if (position >= _accounts.size()) return;
    _accounts.erase(_accounts.begin() + std::ptrdiff_t(position));
    save();
}

void OnlineWallet::requestMinimumFee(Answer<WalletResult> fee) {
    Question::ask(_questions->open, _network + "/fee", "fee", std::move(fee));
}
