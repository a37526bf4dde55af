/*
 * Reads a script into steps that remember their file and row, and puts the steps of a played
 * script in place of its "play" line.
 */
#include "program/Script.h"

#include <fstream>

namespace {
constexpr std::string_view PLAY = "play ";
}

Script readScript(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error(file.string() + " can't be read");
    Script script;
    std::string line;
    for (int number = 1; std::getline(stream, line); ++number) {
        if (line.starts_with(PLAY)) {
            // Relative to this script's folder: "play b.txt" in roads/a.txt reads roads/b.txt.
            const Script other = readScript(file.parent_path() / line.substr(PLAY.size()));
            script.insert(script.end(), other.begin(), other.end());
        } else if (!line.empty() && !line.starts_with('#')) {
            script.push_back({line, file.string() + ":" + std::to_string(number)});
        }
    }
    return script;
}
