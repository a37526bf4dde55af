#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// What links that open the game leave for later screens. Taking empties, except for gift keys.
class KrMarketingManager {
public:
    KrMarketingManager() = delete;
    static void addGiftKey(std::string_view key);
    /// To be claimed. They stay until the server has answered, for a second try after a lost link; there is no third.
    static std::vector<std::string> takeGiftKeys();
    static void giftKeysAnswered();
    static void setTargetScreen(int32_t id);
    static int32_t getTargetScreenAndClear(); ///< 0 for none
    static void addUnseenNotification(std::string_view id);
    static std::vector<std::string> getUnseenNotificationsAndClear();
};
