#pragma once

#include <functional>

/// Does the work in a process of its own, so that the next start of the game knows only what was stored. Answers whether it ended well; an
/// error that leaves the work is printed.
bool inOwnProcess(const std::function<void()>& work);
