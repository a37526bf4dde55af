#pragma once

#include "client/common/ManagerArea.h"

#include <memory>

/// Adverts: interstitials between battles, for players who never paid, and videos that are watched for a reward.
class Adverts final : public ManagerArea {
public:
    Adverts();
    ~Adverts() override;
    void forgetPlayer() override;
    void newPlayerData() override; ///< what was watched and never paid is asked for again

    bool isShowingAdvertisement() const;

    // Interstitials.
    void loadNextAdvertisement();                ///< ahead of time
    void showAdvertisement();                    ///< if there may be one now
    bool canShowSuperSonicAdvertisement() const; ///< after battles of missions
    void setDelayedAdvertisement();              ///< then, to be shown by the next `showDelayedAdvertisement`
    void showDelayedAdvertisement();

    // Rewarded videos. What one is watched for is told `SCR_WATCH_REWARDED_VIDEO`.
    static constexpr uint32_t TYPE_COMPLETE_MISSION = 1, TYPE_ABORT_MISSION = 2, TYPE_TOKENS_SHOP = 3, TYPE_WIN_PVP = 4, TYPE_LOSE_PVP = 5,
                              TYPE_PRE_CAMPAIGN_MISSION_BONUS = 6, TYPE_OPEN_BOX_EXTRA_CARD = 7;
    std::string rewardedVideo_placement; ///< of the video on offer
    bool isRewardedVideoAvailable(std::string_view placement, bool refusePremium = true) const;
    void showRewardedVideo(std::string_view placement);
    void rewardAnswered(); ///< given, or there is none

private:
    void interstitialCompleted();
    void videoRewarded();
    void videoFailed();
    void videoClosed();
    void endVideo();
    void oweReward();
    void askForReward();

    struct State;
    std::unique_ptr<State> _state;
};
