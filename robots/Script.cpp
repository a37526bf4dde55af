/*
 * Reads a script into a flat list of commands, each with the place it came from, and tells whether
 * a list needs a second player. Played scripts are expanded recursively, with paths relative to
 * the script that names them.
 */
#include "robots/Script.h"

#include <algorithm>
#include <fstream>

namespace {
constexpr std::string_view PLAY = "play ", SECOND = "second ", MEANWHILE = "meanwhile ";
}

bool hasSecondPlayer(std::span<const ScriptLine> script) {
    return std::ranges::any_of(
        script, [](const ScriptLine& line) { return line.command.starts_with(SECOND) || line.command.starts_with(MEANWHILE); });
}

Script readScript(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    Script script;
    std::string line;
    for (int number = 1; std::getline(stream, line); ++number) {
        // The prefix passes on to all lines of a played script: "second play login.txt" turns its
        // "tap 1 2" into "second tap 1 2".
        const std::string_view who = line.starts_with(SECOND) ? SECOND : "";
        if (line.substr(who.size()).starts_with(PLAY)) {
            // The place stays that of the inner line, so that an error points into the played
            // script.
            for (const ScriptLine& other : readScript(file.parent_path() / line.substr(who.size() + PLAY.size())))
                script.push_back({std::string(who) + other.command, other.place});
        } else if (!line.empty() && !line.starts_with('#')) {
            script.push_back({line, file.string() + ":" + std::to_string(number)});
        }
    }
    return script;
}
