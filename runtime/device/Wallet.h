#pragma once

#include "runtime/device/DeviceService.h"

/// What became of a request to the wallet's network: a value, or a problem.
struct WalletResult {
    Value value;
    int problemID = 0;
    std::string problem = ""; ///< "" without one
};

constexpr const char* WALLET_ACCOUNT_CREATED = "walletAccountCreated";
constexpr const char* WALLET_BALANCE_CHANGED = "walletBalanceChanged"; ///< value
constexpr const char* WALLET_PAYMENT_SEEN = "walletPaymentSeen";       ///< createdAt, destination, source, amount, hash, memo, fee

/// One account on the wallet's network.
class WalletAccount : public EventSource {
public:
    struct Payment {
        std::string destination;
        uint32_t amount;
        int32_t fee;
        std::string memo;
    };

    virtual std::string address() const = 0;
    virtual std::string backup(const std::string& passphrase) const = 0;
    virtual void requestStatus(Answer<WalletResult> isCreated) = 0;
    virtual void requestBalance(Answer<WalletResult> balance) = 0;
    virtual void pay(const Payment& payment, Answer<WalletResult> transactionID) = 0;
    virtual void preparePayment(const Payment& payment, Answer<WalletResult> signedPayment) = 0; ///< for somebody else to sign and send
};

/// The player's accounts of a cryptocurrency on this device.
class Wallet : public DeviceService<Wallet> {
public:
    virtual void open(bool /*isTestNetwork*/, const std::string& /*applicationID*/) {}
    virtual std::vector<Ref<WalletAccount>> accounts() const { return {}; }
    virtual Ref<WalletAccount> addAccount() { return nullptr; }
    virtual Ref<WalletAccount> restoreAccount(const std::string& /*backup*/, const std::string& /*passphrase*/) { return nullptr; }
    virtual void deleteAccount(size_t /*position*/) {}
    virtual void requestMinimumFee(Answer<WalletResult> fee) { reply(std::move(fee), WalletResult{.problem = "not supported"}); }
};
