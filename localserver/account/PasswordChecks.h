#pragma once

#include "runtime/base/Object.h"

#include <deque>
#include <functional>
#include <map>
#include <string>

// Both take a moment and much memory on purpose: whoever guesses pays it, too. They may be called in any thread.
std::string hashOfPassword(std::string_view password); ///< an error when there is too little memory
bool isPassword(std::string_view password, const std::string& hash);

/// Works on passwords beside the game's loop, one after the other, so that nobody's guesses take the machine from the player. Who is often
/// wrong about a name has to wait, other users of the machine longer and apart from the player.
class PasswordChecks final : public Object {
public:
    struct Question {
        std::string userName, password, hash; ///< without a hash it is made
        bool isPlayers = true;                ///< and not another user's of the machine
    };
    struct Answer {
        bool isRight = false;
        std::string hash;
    };
    using Answered = std::function<void(const Answer& answer)>;
    bool ask(const Question& question, Answered answered); ///< false when too many are waiting

private:
    struct Job {
        Question question;
        Answered answered;
    };
    struct Mistakes {
        int count = 0;
        double waitUntil = 0; // in the loop's milliseconds
    };
    double earliest(const Job& job) const;
    void workOnNext();
    void remember(const Question& question, const Answer& answer);

    std::deque<Job> _waiting; // the player's own first
    bool _isBusy = false;
    uint64_t _nextLook = 0; // when all have to wait
    std::map<std::string, Mistakes> _mistakes;
};
