#pragma once

#include "client/common/ManagerArea.h"

#include <memory>

class KrAvatarImage;

/// What lies outside the game: links, the support, pictures from the web, and the rating prompt.
class OutsideLinks final : public ManagerArea {
public:
    OutsideLinks();
    ~OutsideLinks() override;

    // Settings. Pages open in the system's browser.
    static inline std::string webSite = "https://www.example.com";     ///< the game's
    static inline std::string makerSite = "https://maker.example.com"; ///< with the terms of service
    static inline std::string wiki = "https://wiki.example.com";
    static inline std::string supportHost = webSite; ///< takes letters to the support
    static inline std::string imageHost = "https://images.example.com/";
    static inline std::string videoChannel = "https://videos.example.com/torvane"; ///< where battles can be watched
    static inline std::string walletHelp = "https://www.example.com/wallet";       ///< what the wallet's money is
    static inline std::string storeID = "com.example.torvane";                     ///< of the game in the platform's store

    void openURL(std::string_view address);
    void openTermsOfUse();
    void goToDownloadOldClintPage();
    void emailTorvane();
    void openSupportForm(std::string_view subject);

    Ref<KrAvatarImage> getAvatarImage(std::string_view countryCode); ///< the flag
    /// Loads each address once and hands the picture to everybody who asked.
    void applyForNewAvatarImage(const Ref<KrAvatarImage>& requester, std::string_view address);

    bool userDeclinedRatingForThisSession = false; ///< "later"
    void rateBox_initializeAndDisplay();
    void rateBox_showRatingDialog();

private:
    void ratingAccepted();
    void ratingPostponed();
    void ratingDeclined();
    void setRateStatus(std::string_view status);

    struct State;
    std::unique_ptr<State> _state;
};
