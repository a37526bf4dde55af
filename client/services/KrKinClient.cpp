/*
 * Keeps one wallet account in use and turns the wallet's answers and events into messages on the
 * bus. Initializing takes the first account or adds one, then asks for the minimum fee and the
 * account's status. A known account leads to a balance request; an unknown one is funded by a web
 * request on the test network, or announced as needing onboarding elsewhere, after which the
 * status has to be refreshed again. Answers that need the client hold it weakly, so a pending
 * request doesn't keep it alive.
 */
#include "client/services/KrKinClient.h"

#include "client/events/KrPubSub.h"
#include "client/utils/OvLogger.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/Json.h"

namespace {
void log(const std::string& line) { OvLogger::log("KrKinClient - " + line); }
std::string describe(const WalletResult& result) { return std::to_string(result.problemID) + " " + result.problem; }

void paymentFailed(const std::string& error) { KrPubSub::pub(MESSAGE_KIN_ACCOUNT_TRANSACTION_FAIL, Value::object({{"error", error}})); }

std::string bodyOf(const HttpRequest& request) { return {request.answer().begin(), request.answer().end()}; }
}

KrKinClient::KrKinClient() = default;
KrKinClient::~KrKinClient() = default;

void KrKinClient::initialize(bool isTestNetwork) {
    _isTestEnvironment = isTestNetwork;
    // Without support `_account` stays null, so refreshes do nothing and payments report a
    // failure.
    if (!isSupported()) return;
    Wallet& wallet = Wallet::current();
    wallet.open(isTestNetwork, applicationID);
    const auto accounts = wallet.accounts();
    log(accounts.empty() ? "Creating new Kin Account" : "Has account, using existing");
    use(accounts.empty() ? wallet.addAccount() : accounts.front());
    requestMinimumFee();
    refreshAccountStatus();
}

void KrKinClient::use(const Ref<WalletAccount>& account) {
    // An account that has been replaced must not go on changing the balance or reporting its
    // creation.
    if (_account) _account->removeListenersOf(this);
    _account = account;
    _account->on(WALLET_ACCOUNT_CREATED, this, &KrKinClient::accountCreated);
    _account->on(WALLET_BALANCE_CHANGED, this, &KrKinClient::balanceChanged);
    _account->on(WALLET_PAYMENT_SEEN, this, &KrKinClient::paymentSeen);
}

std::string KrKinClient::publicAddress() const { return _account ? _account->address() : ""; }

void KrKinClient::requestMinimumFee() {
    constexpr double PAUSE = 10;
    // A failure tries again after 10 seconds, for as long as the client lives. Until an answer
    // comes, payments go out with the initial fee of 100.
    Wallet::current().requestMinimumFee([itself = Weak<KrKinClient>(this)](const WalletResult& result) {
        const Ref<KrKinClient> client = itself.get();
        if (!client) return;
        if (result.problem.empty()) {
            client->_fee = result.value.toInt();
            return;
        }
        log("Could not get minimum kin fee " + describe(result));
        after(PAUSE, client.get(), &KrKinClient::requestMinimumFee);
    });
}

// Whether the network knows it.

void KrKinClient::refreshAccountStatus() {
    if (!_account) return;
    _postAccountCalled = false;
    log("Refreshing account status");
    // An import may replace the account while the answer is under way. `asked` is only compared,
    // so that news of the old account isn't taken for the new one's.
    _account->requestStatus([itself = Weak<KrKinClient>(this), asked = _account.get()](const WalletResult& result) {
        const Ref<KrKinClient> client = itself.get();
        if (!client || client->_account.get() != asked) return;
        if (!result.problem.empty()) return log("Could not get kin account " + describe(result));
        client->handleStatus(result.value.toBool());
    });
}

void KrKinClient::handleStatus(bool isCreated) {
    // The status answer and the account's creation event both end here, and only the first after a
    // refresh counts. Otherwise a new account could be funded or announced twice.
    if (std::exchange(_postAccountCalled, true)) return;
    if (isCreated) {
        KrPubSub::pub(MESSAGE_KIN_ACCOUNT_LOAD_SUCCESS);
        return refreshBalance();
    }
    if (_isTestEnvironment) return fundAccount();
    log("Production environment onboarding required");
    // Opens the way again for the creation event that onboarding may bring. On the test network it
    // stays shut, because the end of the funding reports the result.
    _postAccountCalled = false;
    KrPubSub::pub(MESSAGE_KIN_ACCOUNT_ONBOARDING_REQUIRED, Value::object({{"publicAddress", publicAddress()}}));
}

void KrKinClient::fundAccount() {
    _funding =
        make<HttpRequest>(URL_CREATE_ACCOUNT + "?addr=" + percentEncoded(publicAddress()) + "&amount=" + std::to_string(FUND_KIN_AMOUNT));
    for (const char* end : {HTTP_COMPLETE, HTTP_FAILED}) _funding->on(end, this, &KrKinClient::accountFunded);
    _funding->get();
}

void KrKinClient::accountFunded() {
    // Emptying the member ends the funding, while the local reference keeps the request alive
    // until its answer has been read.
    const Ref<HttpRequest> funding = std::exchange(_funding, nullptr);
    if (funding->problem().empty()) {
        log("On-boarding succeeded" + bodyOf(*funding));
        refreshBalance();
        return KrPubSub::pub(MESSAGE_KIN_ACCOUNT_LOAD_SUCCESS);
    }
    const std::string error = writeJson(Value::object({{"status", funding->status()}, {"message", funding->problem()}}));
    log("Error during on-boarding account: " + error);
    KrPubSub::pub(MESSAGE_KIN_ACCOUNT_LOAD_FAIL, Value::object({{"error", error}}));
    refreshBalance();
}

// What is in it.

void KrKinClient::refreshBalance() {
    if (!_account) return;
    _account->requestBalance([itself = Weak<KrKinClient>(this), asked = _account.get()](const WalletResult& result) {
        const Ref<KrKinClient> client = itself.get();
        if (!client || client->_account.get() != asked) return;
        // The last known balance stays when the network can't tell.
        if (!result.problem.empty()) return log("Error in updateBalanceFromServer: " + describe(result));
        client->setBalance(result.value);
    });
}

void KrKinClient::setBalance(const Value& balance) {
    _balance = balance.toUint();
    KrPubSub::pub(MESSAGE_KIN_ACCOUNT_BALANCE_UPDATED);
}

void KrKinClient::manuallyUpdateBalance(uint32_t balance) {
    // An equal balance causes neither a message nor a request. Going from 50 to 70 shows 70 at
    // once, and the network's answer then replaces it.
    if (balance == _balance) return;
    setBalance(balance);
    refreshBalance();
}

void KrKinClient::balanceChanged(const Event& event) { setBalance(event.data["value"]); }
void KrKinClient::paymentSeen(const Event& event) { log("Payment " + event.data["hash"].toText()); }

// Payments.

bool KrKinClient::canPay() const {
    // Whoever waits for a payment message gets the failure at once, before the call returns.
    if (!_account) paymentFailed("NOT INITIALIZED");
    return bool(_account);
}

void KrKinClient::sendKin(const std::string& destination, uint32_t amount, const std::string& memo) {
    if (!canPay()) return;
    _account->pay({destination, amount, _fee, memo}, [itself = Weak<KrKinClient>(this)](const WalletResult& result) {
        if (!result.problem.empty()) return paymentFailed(describe(result));
        KrPubSub::pub(MESSAGE_KIN_ACCOUNT_TRANSACTION_SUCCESS, Value::object({{"transactionID", result.value.toText()}}));
        // The result is published even if the client has gone; only the new balance needs it.
        if (const Ref<KrKinClient> client = itself.get()) client->refreshBalance();
    });
}

void KrKinClient::buildWhitelistableTransaction(const std::string& destination, uint32_t amount, const std::string& memo) {
    if (!canPay()) return;
    // This payment is only prepared, with a fee of 0, and handed on in the message. Nothing has
    // been paid when that message goes out.
    _account->preparePayment({destination, amount, 0, memo}, [](const WalletResult& result) {
        if (!result.problem.empty()) return paymentFailed(describe(result));
        KrPubSub::pub(MESSAGE_KIN_ACCOUNT_BUILD_WHITELISTABLE_TRANSACTION_SUCCESS,
                      Value::object({{"whitelistableTransaction", result.value}}));
    });
}

// Backups.

std::string KrKinClient::exportAccountSecret(const std::string& passphrase) const { return _account->backup(passphrase); }

bool KrKinClient::importAccountFromSecret(const std::string& content, const std::string& passphrase) {
    std::string expected;
    try {
        // The public key is legible without the passphrase. If it can't be read, `expected` stays
        // empty and a restored account with an address is turned down.
        expected = readJson(content)["pkey"].toText();
    } catch (const JsonError& error) {
        log(std::string("Could not find expected public key : ") + error.what());
    }
    Wallet& wallet = Wallet::current();
    const size_t known = wallet.accounts().size();
    const Ref<WalletAccount> account = wallet.restoreAccount(content, passphrase);
    if (!account) return false;
    if (account->address() != expected) {
        log("Public address mismatch (Probably password error) : Expected " + expected + " but found " + account->address());
        // The count from before tells an added account from one that was there already. With 1
        // known account, an added one is at index 1, and only that is deleted.
        if (wallet.accounts().size() > known) wallet.deleteAccount(known); // a failure leaves nothing behind
        return false;
    }
    // Going backwards keeps the indices still to come valid after a deletion, and an empty list
    // ends the loop at once.
    for (size_t i = wallet.accounts().size(); i-- > 0;)
        if (wallet.accounts()[i]->address() != expected) wallet.deleteAccount(i);
    use(account);
    refreshBalance();
    refreshAccountStatus(); // this network may not know it yet
    return true;
}
