#pragma once

#include "client/dialogs/Question.h"

#include <optional>
#include <vector>

/// Notifications that wait until they may interrupt the player, and for each other.
class UrgentMessage {
public:
    void set(const Question& question); ///< the last in line, unless one that waits can tell of both
    void drop() { _waiting.clear(); }
    std::optional<Question> step(); ///< every tick; answers the one whose time has come

private:
    struct Waiting {
        Question question;
        uint32_t ticks;
    };
    std::vector<Waiting> _waiting;
};
