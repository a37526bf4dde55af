#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

/// Rules of the web portals that have the game on their pages, known by their marketing campaigns.
class KrAffiliatesHelper {
public:
    KrAffiliatesHelper() = delete;
    static constexpr uint32_t YEPI_CAMPAIGN_ID = 851, Y8_CAMPAIGN_ID = 724, MINIJUEGOS_CAMPAIGN_ID = 395, ARMOR_GAMES_CAMPAIGN_ID = 655;

    static constexpr uint32_t getAffiliateCampaignID() { return 0; } ///< an installed program is on no page
    static constexpr bool canAffiliateUseExternalLogins() { return !isOnPortal(); }
    static constexpr bool doesAffiliateAllowMobileVersionAds() { return !isOnPortal(); }

private:
    static constexpr bool isOnPortal() {
        constexpr std::array portals{YEPI_CAMPAIGN_ID, Y8_CAMPAIGN_ID, MINIJUEGOS_CAMPAIGN_ID, ARMOR_GAMES_CAMPAIGN_ID};
        return std::ranges::find(portals, getAffiliateCampaignID()) != portals.end();
    }
};
