#include "client/clans/ClanMarks.h"

#include "client/common/ServerLists.h"

#include <ranges>

namespace {
using MedalsByID = std::map<uint32_t, ClanMarks::Medals>;

void addMedal(MedalsByID& medals, int32_t id, size_t place) {
    if (id > 0) ++medals[uint32_t(id)].places.at(place);
}

/// The best three of a list.
void addPodium(MedalsByID& medals, const Value& ids) {
    size_t place = 0;
    for (const int32_t id : splitIntegers<int32_t>(ids) | std::views::take(3)) addMedal(medals, id, ++place);
}
}

std::optional<ClanMarks::Flag> ClanMarks::getClanFlagData(std::string_view flag) {
    const auto numbers = splitIntegers<int32_t>(flag, '_');
    Flag parts;
    const bool isWhole = numbers.size() == parts.size() && std::ranges::all_of(numbers, [](int32_t number) { return number > 0; });
    if (!isWhole) return {};
    std::ranges::copy(numbers, parts.begin());
    return parts;
}

void ClanMarks::createWeeklyWinnersData(const Value& weeks) {
    weeklySoloWinners.clear();
    weeklyClanWinners.clear();
    weeklyTopClans.clear();
    for (const auto& [number, week] : numberedValues(weeks)) {
        addPodium(weeklySoloWinners, week["topList"]);
        if (week["clanRank1PlayerIDs"].isNothing()) continue;
        for (const size_t place : {1, 2, 3}) {
            const Value& players = week["clanRank" + std::to_string(place) + "PlayerIDs"];
            for (const int32_t id : splitIntegers<int32_t>(players)) addMedal(weeklyClanWinners, id, place);
        }
        addPodium(weeklyTopClans, week["topClans"]);
    }
}
