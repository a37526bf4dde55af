#pragma once

#include "runtime/device/Wallet.h"

class HttpRequest;

/// The player's one wallet account on this device. What becomes of anything is told on the bus, in `MESSAGE_KIN_ACCOUNT_…`.
class KrKinClient final : public Object {
public:
    KrKinClient();
    ~KrKinClient() override;
    static bool isSupported() { return Wallet::current().isSupported(); }
    void initialize(bool isTestNetwork = true); ///< with the account that the device has, or a new one
    bool isInitialized() const { return bool(_account); }

    uint32_t balance() const { return _balance; } ///< whole Kin, as last known
    std::string publicAddress() const;            ///< "" before there is an account
    void manuallyUpdateBalance(uint32_t balance); ///< what the player has seen come or go; the network's own follows
    void refreshBalance();
    void refreshAccountStatus();

    void sendKin(const std::string& destination, uint32_t amount, const std::string& memo);
    void buildWhitelistableTransaction(const std::string& destination, uint32_t amount, const std::string& memo);

    std::string exportAccountSecret(const std::string& passphrase) const;
    bool importAccountFromSecret(const std::string& content, const std::string& passphrase); ///< then it is the only one

    // Settings.
    static inline std::string applicationID = "";
    static inline std::string URL_CREATE_ACCOUNT = ""; ///< where the test network gives new accounts their first Kin
    static constexpr uint32_t FUND_KIN_AMOUNT = 10'000;

private:
    void use(const Ref<WalletAccount>& account);
    void requestMinimumFee();
    void accountCreated() { handleStatus(true); }
    void balanceChanged(const Event& event);
    void paymentSeen(const Event& event);
    void handleStatus(bool isCreated);
    void fundAccount();
    void accountFunded();
    void setBalance(const Value& balance);
    bool canPay() const;

    Ref<WalletAccount> _account;
    Ref<HttpRequest> _funding;
    bool _isTestEnvironment = false;
    bool _postAccountCalled = false; // once for each refresh
    uint32_t _balance = 0;
    int32_t _fee = 100;
};
