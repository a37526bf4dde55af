#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <string>

/// A friendship of the local player, asked for or accepted.
class KrFriendshipData final : public Object {
public:
    static constexpr uint32_t STATUS_ASKED = 0, STATUS_ACCEPTED = 1;

    uint32_t friendshipID = 0;
    uint32_t playerID = 0;
    std::string playerName;
    uint32_t overallRank = 0;
    uint32_t XP = 0;
    uint32_t level = 0;
    bool friendshipSentByMe = false;
    uint32_t friendshipStatus = STATUS_ASKED;
    bool facebook = false;
    bool isOnline = false;
    bool battleInvitation = false; ///< one is open
};
