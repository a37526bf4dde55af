#pragma once

#include <exception>
#include <functional>
#include <string>

class Object;

/// A turn: the runtime takes one event and calls its handlers. Objects whose last holder lets go meanwhile are destroyed when it ends.
class Turn {
public:
    Turn();
    ~Turn();
    Turn(const Turn&) = delete;
    Turn& operator=(const Turn&) = delete;

    static void bury(const Object* object); ///< destroys it after the turn, or at once outside of one
};

// An error that leaves a handler ends that handler and nothing else. It reaches one hook with its original value.
using ErrorHook = std::function<void(std::exception_ptr)>;
void setErrorHook(ErrorHook hook); ///< none writes to the standard error output
void reportError(std::exception_ptr error) noexcept;
std::string describeError(std::exception_ptr error);

/// Calls a handler; answers false when an error left it, which has then been reported.
template<class Handler> bool guarded(Handler&& handler) noexcept {
    try {
        handler();
        return true;
    } catch (...) {
        reportError(std::current_exception());
        return false;
    }
}
