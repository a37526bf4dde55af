#pragma once

#include "localserver/ServerArea.h"

class IncomingRequest;

/// The books of the wallet's network: what each address owns, in Kin that exist on this server alone. Wallets ask it over the web
/// (see runtime/device/OnlineWallet.h).
class KinNetwork final : public ServerArea {
public:
    using ServerArea::ServerArea;

    static constexpr std::string_view PATH = "/wallet/";
    void answer(const Ref<IncomingRequest>& request);

    // For the game, on the network that its settings name.
    bool has(std::string_view address) const;
    void create(std::string_view address); ///< with nothing in it, unless it exists
    double balance(std::string_view address) const;
    void change(std::string_view address, double amount);

    /// "wallets get 500": all that there are. "wallets lose 500": as far as they have it.
    bool order(std::string_view verb, std::string_view text) override;

private:
    Value reply(const IncomingRequest& request, std::string_view network, std::string_view question);
    Value pay(const std::string& network, const Value& payment);
    void set(const std::string& network, std::string_view address, double balance);
};
