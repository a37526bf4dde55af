#pragma once

#include "client/dialogs/Question.h"

#include <optional>

/// The one notification that waits until it may interrupt the player.
class UrgentMessage {
public:
    void set(const Question& question); ///< replaces the one that waits, which still has its effect
    void drop() { _waiting.reset(); }
    std::optional<Question> step(); ///< every tick; answers it when its time has come

private:
    std::optional<Question> _waiting;
    uint32_t _ticks = 0;
};
