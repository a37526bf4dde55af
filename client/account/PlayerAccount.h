#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// What somebody has played on last: "1" and "2" are phones. This game always says that it runs on one.
inline constexpr std::string_view DEVICE_PHONE = "2";
inline bool isPhone(std::string_view lastDevice) { return lastDevice == "1" || lastDevice == DEVICE_PHONE; }

/// What the server keeps about a player's account, beside what it owns. Dates are the server's seconds.
struct PlayerAccount {
    std::string geo; ///< country code
    bool isAdmin = false;
    bool facebook = false;
    std::string avatarLink;
    std::string dRegistration;
    std::string lastDevice;
    std::string rateStatus; ///< "V" rated, "D" later, "X" declined, "" never asked
    bool ageVerification = false;
    bool didOptInToBeta = false;
    uint32_t nameChanges = 0;
    bool watchedOpeningSequenceThisSession = false;
    bool allowBattleChatMessages = true;
    bool expandedInventorySortingMessageDisplayed = false;
    uint32_t dailyLoginStreak = 0;
    uint32_t playersJoinedByInvitation = 0;
    double playTime = 0; ///< seconds
    double firstSessionDate = 0;
    double lastNewsID = 0; ///< the start date of the newest news seen
    double lastNewsIDBeforeLogin = 0;
    uint32_t contentPackID = 0;
};
