#pragma once

#include "client/common/ManagerArea.h"

/// After a defeat, proposes to boost an item of the first mech with the power kits at hand. The server sets when:
/// `KrOneClickBoostProperties`.
class KrMechBoostRecommender final : public ManagerArea {
public:
    KrMechBoostRecommender() { generateSingletonClassesPointers(); }
    void forgetPlayer() override {
        _isNextRecommendationAllowed = false;
        removeActiveRecommendation();
    }

    static constexpr uint32_t NO_RECOMMENDATION = 0, ORIGIN_CAMPAIGN = 1, ORIGIN_PVP = 2;

    void allowNextRecommendationByClient() { _isNextRecommendationAllowed = true; } ///< the player has lost
    void showBoostRecommendation(uint32_t origin); ///< if there is one; whoever accepts it goes to the upgrade screen, and back here
    uint32_t getRecommendedPlayerItemIDForBoost(); ///< uses the permission up

    // The accepted one, until the upgrade screen has gone.
    void setActiveRecommendation(uint32_t playerItemID, uint32_t origin);
    void removeActiveRecommendation() { _activeRecommendationPlayerItemID = NO_RECOMMENDATION; }
    uint32_t activeRecommendationPlayerItemID() const { return _activeRecommendationPlayerItemID; }
    uint32_t recommendationOrigin() const { return _recommendationOrigin; }

private:
    bool isRecommendationDue();

    bool _isNextRecommendationAllowed = false;
    uint32_t _activeRecommendationPlayerItemID = NO_RECOMMENDATION;
    uint32_t _recommendationOrigin = ORIGIN_CAMPAIGN;
};
