#pragma once

#include "runtime/device/DeviceService.h"

constexpr const char* OFFERS_DIAGNOSTIC = "offersDiagnostic"; ///< text
constexpr const char* OFFERS_VERSION_KNOWN = "offersVersionKnown";
constexpr const char* OFFERS_RECEIVED = "offersReceived";

/// Hears of what the player earns and spends, and makes offers in return. What is reported early is held until the service has answered.
class OffersService : public DeviceService<OffersService> {
public:
    struct Settings {
        std::string gameKey;
        std::string userID;
        std::string country;
        std::string platform;
        std::string store;
        std::string locale;
        std::function<double()> clock; ///< milliseconds, the stamps of all reports
    };

    virtual void connect(const Settings&) {} ///< in place of an earlier connection
    virtual void reportLogin() {}
    virtual void reportProfile(const Value&) {}
    virtual void reportConversion(const Value& /*amounts*/, const std::string& /*place*/) {}
    virtual void reportExpense(uint32_t /*amount*/, const std::string& /*resource*/, const std::string& /*sink*/,
                               const std::string& /*place*/) {}
    virtual void reportGain(uint32_t /*amount*/, const std::string& /*resource*/, const std::string& /*source*/,
                            const std::string& /*place*/) {}
    virtual void requestOffers() {}
    virtual Value offers() const { return Value::list(); }
    virtual Value common() const { return Value::object(); } ///< locale, platform, store, version, country
};
