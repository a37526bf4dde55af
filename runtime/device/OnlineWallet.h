#pragma once

#include "runtime/device/Wallet.h"
#include "runtime/value/KeyPair.h"

#include <memory>

/// A wallet whose accounts are key pairs, kept encrypted on this device. What they own stands in the books of a network that answers over
/// the web; nothing but addresses and signed payments leaves the device.
///
///     GET  NETWORK/account?addr=…   {"balance": 12.5}, or status 404 before it has been created there
///     GET  NETWORK/fee              {"fee": 100}
///     POST NETWORK/payment          a signed payment; {"transactionID": "…"}
class OnlineWallet final : public Wallet {
public:
    explicit OnlineWallet(std::string address); ///< of the networks "test" and "main"
    ~OnlineWallet() override;

    bool isSupported() const override { return true; }
    void open(bool isTestNetwork, const std::string& applicationID) override;
    std::vector<Ref<WalletAccount>> accounts() const override;
    Ref<WalletAccount> addAccount() override;
    Ref<WalletAccount> restoreAccount(const std::string& backup, const std::string& passphrase) override;
    void deleteAccount(size_t position) override;
    void requestMinimumFee(Answer<WalletResult> fee) override;

private:
    class Account;
    bool save() const; ///< false when the device can't write it

    const std::string _address;
    std::string _network;
    std::vector<Ref<Account>> _accounts;
    struct Questions;
    const std::unique_ptr<Questions> _questions; // that the network hasn't answered yet
};

// Payments as they travel: source, destination, amount, fee, memo, number and the source's signature under all of that.
Value signPayment(const KeyPair& source, const WalletAccount::Payment& payment);
bool isSignedBySource(const Value& payment);
