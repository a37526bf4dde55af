#pragma once

#include "runtime/base/Object.h"

#include <filesystem>
#include <vector>

/// Tells the player once, as soon as a screen waits for him, which saved files were damaged, or that nothing can be saved.
void tellOfSaves(const std::vector<std::filesystem::path>& putAsideByServer, Object& owner);
