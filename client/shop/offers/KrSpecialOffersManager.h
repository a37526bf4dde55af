#pragma once

#include "client/common/HoldsPlayerData.h"
#include "client/common/ManagerAccess.h"
#include "runtime/display/Geometry.h"

#include <optional>
#include <string_view>
#include <vector>

class Node;
class Timer;

/// The offers that a player has now, in a banner over the main menu or the arena's lobby. It turns to the next one every few seconds.
class KrSpecialOffersManager final : public Object,
                                     public Singleton<KrSpecialOffersManager>,
                                     public HoldsPlayerData,
                                     protected ManagerAccess {
public:
    void forgetPlayer() override;

    static constexpr uint32_t STARTER_PACK_ID = 100, GLOBAL_SALE_ID = 101, POST_MYTHICAL_STARTER_PACK_ID = 102;
    static constexpr double SECONDS_PER_SALE = 10;

    KrSpecialOffersManager();
    ~KrSpecialOffersManager() override;

    void refreshSpecialOffersBoostIDs(); ///< finds out what is on offer
    const std::vector<uint32_t>& specialOfferIDs() const { return _bigOffers; }
    bool hasSpecialOffers() const;
    uint32_t currentOfferID() const { return _slot < _bigOffers.size() ? _bigOffers[_slot] : 0; } ///< 0 for none

    void showBigBanner(const Node& place, double scale = 1);
    void showSmallBanner(const Node& place);
    void removeSpecialOffer();
    void offerArrived(); ///< wherever the player is
    void offerTimerEnded();

    void doCurrentAction(std::string_view source); ///< of a touch on the banner
    void doAction(std::string_view source, uint32_t clickTarget, uint32_t itemID);
    static void trackSpecialOffersEvent(std::string_view action, std::string_view label, uint32_t offer);

    double specialOffersResetTime = 0; ///< in the server's seconds

private:
    void show(const Node& place, double scale, bool isBig);
    void refreshSpecialOffers();
    void turn();
    std::string_view getBanner() const;
    uint32_t trackedOffer() const;

    std::vector<uint32_t> _bigOffers, _smallOffers;
    size_t _slot = 0;
    std::string_view _banner;    // the class of the last one
    std::optional<Point> _place; // while there is a banner
    double _scale = 1;
    bool _isBig = true;
    Ref<Timer> _timer;
};
