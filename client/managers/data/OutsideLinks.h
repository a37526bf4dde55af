#pragma once

#include "client/common/ManagerAccess.h"

#include <memory>

class KrAvatarImage;

/// What lies outside the game: links, pictures of players, adverts and the rating prompt.
class OutsideLinks : protected virtual ManagerAccess {
public:
    OutsideLinks();
    ~OutsideLinks();

    void openURL(std::string_view address, std::string_view target = "_blank");
    void goToDownloadOldClintPage();
    void refreshClient();
    void emailTorvane();
    void openSupportForm(std::string_view subject);

    Ref<KrAvatarImage> getAvatarImage(std::string_view countryCode);
    /// Loads each address once and hands the picture to everybody who asked.
    void applyForNewAvatarImage(const Ref<KrAvatarImage>& requester, std::string_view address, double width, double height);

    void loadNextAdvertisement();
    void showAdvertisement();
    bool canShowSuperSonicAdvertisement() const; ///< after battles of missions
    void setDelayedAdvertisement();              ///< then, to be shown by the next `showDelayedAdvertisement`
    void showDelayedAdvertisement();
    bool isShowingAdvertisement() const;
    std::string rewardedVideo_placement;
    bool isRewardedVideoAvailable(std::string_view placement, bool refusePremium = true) const;
    void showRewardedVideo(std::string_view placement);

    void rateBox_initializeAndDisplay();
    void rateBox_showRatingDialog();

private:
    struct State;
    std::unique_ptr<State> _state;
};
