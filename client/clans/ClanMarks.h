#pragma once

#include "runtime/value/Value.h"

#include <array>
#include <map>
#include <optional>

/// Flags of clans, and the medals that players and clans won in past weeks.
class ClanMarks {
public:
    static constexpr uint32_t CLAN_FLAG_CENTER_FRAMES = 27, CLAN_FLAG_SIDES_FRAMES = 11, CLAN_FLAG_COLORS = 18;
    using Flag = std::array<uint32_t, 5>; ///< shapes of centre and sides, then their colours and the background's
    static std::optional<Flag> getClanFlagData(std::string_view flag); ///< nothing for a text that is none
    static std::string textOf(const Flag& flag);
    static Flag randomFlag();
    static constexpr Flag FLAG_RANGES{CLAN_FLAG_CENTER_FRAMES, CLAN_FLAG_SIDES_FRAMES, CLAN_FLAG_COLORS, CLAN_FLAG_COLORS,
                                      CLAN_FLAG_COLORS};

    struct Medals {
        std::array<uint32_t, 4> places{}; ///< weeks on places 1, 2 and 3
    };
    std::map<uint32_t, Medals> weeklySoloWinners, weeklyClanWinners; ///< by player
    std::map<uint32_t, Medals> weeklyTopClans;                       ///< by clan
    void createWeeklyWinnersData(const Value& weeks);
};
