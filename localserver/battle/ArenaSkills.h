#pragma once

#include <cstdint>
#include <map>
#include <string>

class Value;

/// What a player's arena skills add to what its mechs are and do.
class ArenaSkills {
public:
    ArenaSkills() = default;                                      ///< none
    explicit ArenaSkills(const Value& levels);                    ///< in their order
    int32_t improve(std::string_view skill, int32_t value) const; ///< "damage2", say

private:
    std::map<std::string, double, std::less<>> _bonuses; // in per cent, but for hit points
};
