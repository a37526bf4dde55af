/*
 * Turns the server's personal offer into what the client's offers service hands out. connect
 * stores the player, the clock and the common fields, so it has to run before requestOffers, which
 * looks up the account by them. The list then holds one product or none, and listeners are told in
 * either case.
 */
#include "localserver/shop/PersonalOffers.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/Requests.h"
#include "localserver/WorldClock.h"
#include "localserver/shop/Offers.h"

#include <cmath>

namespace {
void knowDevice(ClientLink&, const Value&) {} // a real service would count devices by it
const RequestArea DEVICES({{"KRV_GAME_OF_WHALES_DATA", knowDevice}});
}

void PersonalOffers::connect(const Settings& settings) {
    _userID = Value(settings.userID).toUint();
    _playersClock = settings.clock;
    _offers = Value::list();
    _common = Value::object({{"locale", settings.locale},
                             {"platform", settings.platform},
                             {"store", settings.store},
                             {"version", "1"},
                             {"country", settings.country}});
    tell(OFFERS_VERSION_KNOWN);
}

void PersonalOffers::requestOffers() {
    constexpr double MILLISECONDS = 1000;
    // Without an account the earlier list stays and nobody is told.
    const Ref<Account> account = _server.accounts().withID(_userID);
    if (!account) return;
    Value offer;
    _server.act("offer", [&] { offer = nextPersonalOffer(*account); });
    _server.keep();
    _offers = Value::list();
    // The player's clock may be a moment behind. Clients count whole seconds, and show nothing that is still to come.
    const double now = _playersClock ? std::floor(_playersClock() / MILLISECONDS) : worldTime();
    // Seconds become milliseconds here. With a start of 1005 and a player's clock at 1003.7, `now`
    // is 1003 and activatedAt 1003000, so the offer shows at once. Box 7 is sold as "buyGacha7".
    if (offer.isObject())
        _offers.add(Value::object({{"product", "buyGacha" + offer["boxID"].toText()},
                                   {"priceFactor", offer["priceFactor"]},
                                   {"countFactor", 1},
                                   {"activatedAt", std::min(offer["start"].toReal(), now) * MILLISECONDS},
                                   {"finishedAt", offer["end"].toReal() * MILLISECONDS}}));
    tell(OFFERS_RECEIVED);
}
