/*
 * Offers a single access point for the rotating banners' offers; its methods pass their own names
 * to unbuilt and use none of their arguments, and the reset time is its only state of its own.
 */
#pragma once

#include "client/common/ManagerAccess.h"
#include "client/common/Unbuilt.h"

// A declaration is enough here, as Node is only taken by reference.
class Node;

/// Offers in the rotating banners.
class KrSpecialOffersManager final : public Object, public Singleton<KrSpecialOffersManager>, protected ManagerAccess {
public:
    double specialOffersResetTime = 0; ///< in the server's seconds
    void refreshSpecialOffersBoostIDs() { unbuilt("KrSpecialOffersManager.refreshSpecialOffersBoostIDs"); }
    void showSmallBanner(const Node&) { unbuilt("KrSpecialOffersManager.showSmallBanner"); }
    void removeSpecialOffer() { unbuilt("KrSpecialOffersManager.removeSpecialOffer"); }
    void doCurrentAction(std::string_view) { unbuilt("KrSpecialOffersManager.doCurrentAction"); }
    void trackSpecialOffersEvent(std::string_view, std::string_view, uint32_t) {
        unbuilt("KrSpecialOffersManager.trackSpecialOffersEvent");
    }
};
