#pragma once

#include <functional>
#include <sys/types.h>

/// Does the work in a process of its own, so that the next start of the game knows only what was stored. Answers whether it ended well; an
/// error that leaves the work is printed.
bool inOwnProcess(const std::function<void()>& work);

// The same in two steps, for somebody who has other things to do meanwhile.
pid_t startProcess(const std::function<void()>& work);
bool hasEndedWell(pid_t process); ///< waits for its end
