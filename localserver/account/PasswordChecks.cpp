/*
 * Makes and verifies password hashes in the background, one job at a time, and slows down whoever
 * keeps guessing wrong. A question is queued, the first one that is due is handed to the
 * background, and its completion notes the result, starts the next job and then calls back. While
 * all that are queued have to wait, a timer looks again when the earliest pause ends.
 */
#include "localserver/account/PasswordChecks.h"

#include "runtime/base/Utf8.h"
#include "runtime/time/Loop.h"
#include "runtime/time/Timer.h"

#include <cmath>
#include <sodium.h>

namespace {
constexpr size_t MOST_WAITING = 50, MOST_NAMES = 1000;
constexpr int FREE_MISTAKES = 3;
constexpr double LONGEST_PAUSE = 30; // seconds

std::string guesserOf(const PasswordChecks::Question& question) {
    // Mistakes of the player and of other users about one name are counted apart, under a key with
    // "+" and one with "-".
    return (question.isPlayers ? "+" : "-") + plainLetters(question.userName);
}
}

std::string hashOfPassword(std::string_view password) {
    char hash[crypto_pwhash_STRBYTES];
    // A random salt goes into each hash, so the same password gives another string every time and
    // has to be compared by isPassword().
    if (crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE, crypto_pwhash_MEMLIMIT_INTERACTIVE))
        throw std::runtime_error("too little memory to keep a password");
    return hash;
}

bool isPassword(std::string_view password, const std::string& hash) {
    return !hash.empty() && crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0;
}

bool PasswordChecks::ask(const Question& question, Answered answered) {
    if (_waiting.size() >= MOST_WAITING && !question.isPlayers) return false;
    const auto firstOfOthers = std::ranges::find_if(_waiting, [](const Job& other) { return !other.question.isPlayers; });
    // The player's jobs go behind his earlier ones but before the first of the others; the limit
    // above refuses the others alone.
    _waiting.insert(question.isPlayers ? firstOfOthers : _waiting.end(), {question, std::move(answered)});
    workOnNext();
    return true;
}

/// In the loop's milliseconds.
double PasswordChecks::earliest(const Job& job) const {
    const auto known = _mistakes.find(guesserOf(job.question));
    return known == _mistakes.end() ? 0 : known->second.waitUntil;
}

void PasswordChecks::workOnNext() {
    if (_isBusy || _waiting.empty()) return;
    const double now = Loop::current().now();
    const auto next = std::ranges::find_if(_waiting, [&](const Job& job) { return earliest(job) <= now; });
    // Keeps at most one timer pending, whoever called.
    cancel(std::exchange(_nextLook, 0));
    if (next == _waiting.end()) {
        double due = INFINITY;
        for (const Job& job : _waiting) due = std::min(due, earliest(job));
        // Due at 12500 with now at 10000 gives a timer of 2.5 seconds.
        _nextLook = after((due - now) / 1000, this, &PasswordChecks::workOnNext);
        return;
    }
    _isBusy = true;
    const Job job = *next;
    _waiting.erase(next);
    const auto answer = std::make_shared<Answer>();
    const auto work = [question = job.question, answer] {
        if (question.hash.empty())
            answer->hash = hashOfPassword(question.password);
        else
            answer->isRight = isPassword(question.password, question.hash);
    };
    Loop::current().background(work, [checks = Weak<PasswordChecks>(this), job, answer] {
        const Ref<PasswordChecks> self = checks.get();
        if (!self) return; // nor is there anybody to be answered
        self->_isBusy = false;
        self->remember(job.question, *answer);
        // Comes before the callback, which may itself ask again.
        self->workOnNext();
        job.answered(*answer);
    });
}

void PasswordChecks::remember(const Question& question, const Answer& answer) {
    // Without a hash one was made, and nothing was guessed.
    if (question.hash.empty()) return;
    if (answer.isRight) {
        _mistakes.erase(guesserOf(question));
        return;
    }
    if (_mistakes.size() >= MOST_NAMES) _mistakes.clear();
    Mistakes& mistakes = _mistakes[guesserOf(question)];
    if (++mistakes.count < FREE_MISTAKES) return;
    // The third mistake costs 2^0 = 1 second, the fourth 2, the seventh 16; the eighth would cost
    // 32 and is cut to 30.
    const double pause = std::min(std::pow(2, mistakes.count - FREE_MISTAKES), LONGEST_PAUSE);
    mistakes.waitUntil = std::max(mistakes.waitUntil, Loop::current().now()) + pause * 1000;
}
