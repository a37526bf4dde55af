#pragma once

#include "runtime/device/MoneyStore.h"
#include "runtime/value/Value.h"

class LocalServer;

/// A platform's store that takes play money. As a real one does, it tells the server of every sale until the server has heard it.
class PlayMoneyStore final : public MoneyStore {
public:
    explicit PlayMoneyStore(LocalServer& server) : _server(server) {}
    bool isSupported() const override { return true; }
    void buy(const std::string& product, uint32_t buyer, Answer<Outcome> outcome) override;

private:
    LocalServer& _server;
};

/// What was sold reaches the player, once however often the store tells of it. False for a product or a player that doesn't exist: then
/// nobody may be charged.
bool deliverSale(LocalServer& server, const Value& sale); ///< saleID, product, buyer
