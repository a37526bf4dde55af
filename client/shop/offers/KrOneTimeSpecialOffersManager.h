#pragma once

#include "client/common/ManagerAccess.h"

#include <vector>

class KrStarterPackData;
class Value;

/// A starter pack that is offered now and then outside of the shop.
struct OneTimeSpecialOffersData {
    std::string id; ///< "2-1": the segment of players, and its first or second offer; "5-1" and "5-2" are for all
    int32_t starterPackId = 0;
    std::string text; ///< what makes it special
};

/// Decides when a one-time offer is shown, and which. How far a player has come lies in a store of the device, and so do the waits: they
/// count by the device's clock.
class KrOneTimeSpecialOffersManager final : public Object, public Singleton<KrOneTimeSpecialOffersManager>, protected ManagerAccess {
public:
    KrOneTimeSpecialOffersManager();
    ~KrOneTimeSpecialOffersManager() override;

    void parseData(const Value& settings);
    bool tryShowOfferInCampaign(); ///< answers whether one was due
    void tryShowOfferInWorkshop();
    void debugShowOffer(); ///< the next in the list

private:
    bool canShowOffers() const;
    void showOffer();
    const OneTimeSpecialOffersData* chooseOffer(); // nothing when the list has none for the player
    void show(const OneTimeSpecialOffersData& offer);
    bool holdsOneKindOfItem(const KrStarterPackData& pack) const;
    int32_t spentSegment() const;
    const OneTimeSpecialOffersData* offerWithID(std::string_view id) const;

    double _shortWait = 30'000, _longWait = 60'000; // milliseconds
    int32_t _workshopEntries = 2;
    std::vector<OneTimeSpecialOffersData> _offers;
    size_t _debugOffer = 0;
};
