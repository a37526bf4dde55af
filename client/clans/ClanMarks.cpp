/*
 * Turns clan flags into text and back, and counts the medals of past weeks by player and by clan.
 * createWeeklyWinnersData empties the three maps and goes through the weeks, while addPodium and
 * addMedal raise the count at the index of the place, so places[0] stays 0.
 */
#include "client/clans/ClanMarks.h"

#include "client/common/ServerLists.h"
#include "runtime/base/Chance.h"

#include <ranges>

namespace {
using MedalsByID = std::map<uint32_t, ClanMarks::Medals>;

void addMedal(MedalsByID& medals, int32_t id, size_t place) {
    if (id > 0) ++medals[uint32_t(id)].places.at(place);
}

/// The best three of a list.
void addPodium(MedalsByID& medals, const Value& ids) {
    size_t place = 0;
    // The place moves on even when addMedal skips an id of 0 or less: of 7, 0, 9 the first gets
    // place 1 and the last place 3.
    for (const int32_t id : splitIntegers<int32_t>(ids) | std::views::take(3)) addMedal(medals, id, ++place);
}
}

std::optional<ClanMarks::Flag> ClanMarks::getClanFlagData(std::string_view flag) {
    const auto numbers = splitIntegers<int32_t>(flag, '_');
    Flag parts;
    // All five parts must be above 0: 3_4_5_6 is one short and 3_4_5_6_0 ends in 0, so both give
    // nothing.
    const bool isWhole = numbers.size() == parts.size() && std::ranges::all_of(numbers, [](int32_t number) { return number > 0; });
    if (!isWhole) return {};
    std::ranges::copy(numbers, parts.begin());
    return parts;
}

std::string ClanMarks::textOf(const Flag& flag) {
    std::string text;
    for (const uint32_t part : flag) text += (text.empty() ? "" : "_") + std::to_string(part);
    return text;
}

ClanMarks::Flag ClanMarks::randomFlag() {
    Flag flag;
    std::ranges::transform(FLAG_RANGES, flag.begin(), [](uint32_t most) { return 1 + uint32_t(chance(int(most))); });
    return flag;
}

void ClanMarks::createWeeklyWinnersData(const Value& weeks) {
    weeklySoloWinners.clear();
    weeklyClanWinners.clear();
    weeklyTopClans.clear();
    for (const auto& [number, week] : numberedValues(weeks)) {
        addPodium(weeklySoloWinners, week["topList"]);
        // Such a week counts for the solo winners only, and its topClans are passed over too.
        if (week["clanRank1PlayerIDs"].isNothing()) continue;
        for (const size_t place : {1, 2, 3}) {
            const Value& players = week["clanRank" + std::to_string(place) + "PlayerIDs"];
            for (const int32_t id : splitIntegers<int32_t>(players)) addMedal(weeklyClanWinners, id, place);
        }
        addPodium(weeklyTopClans, week["topClans"]);
    }
}
