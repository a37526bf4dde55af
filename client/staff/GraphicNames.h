#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The names that pictures of such items may have in the libraries: a kind, a model, and for some a letter and a stage. Not all are drawn.
std::vector<std::string> graphicNames(std::string_view itemType);
