#pragma once

#include <string>
#include <string_view>

/// What people can see of a name or a line that others read: no control characters, no invisible ones, none that turn the direction of
/// writing, and one blank at a time.
std::string visibleText(std::string_view text);
