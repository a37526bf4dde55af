#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <vector>

struct ScriptLine {
    std::string command;
    std::string place; ///< "tests/roads/login.txt:3"
};

/// What the driver is to do. `play login.txt` stands for the lines of another script, which lies beside this one.
using Script = std::vector<ScriptLine>;
bool hasSecondPlayer(std::span<const ScriptLine> script);

Script readScript(const std::filesystem::path& file);
