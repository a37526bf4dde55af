#pragma once

#include "runtime/device/OffersService.h"

class LocalServer;

/// An offers service of our own. What it hears stays here; what it offers, the server sells.
class PersonalOffers final : public OffersService {
public:
    explicit PersonalOffers(LocalServer& server) : _server(server) {}
    bool isSupported() const override { return true; }
    void connect(const Settings& settings) override;
    void requestOffers() override;
    Value offers() const override { return _offers; }
    Value common() const override { return _common; }

private:
    LocalServer& _server;
    uint32_t _userID = 0;
    std::function<double()> _playersClock;
    Value _offers = Value::list(), _common = Value::object();
};
