/*
 * Sends simulated players through the story missions and prints averages of how they fare at each
 * mission and what they own along the way. main plays the tutorial by a script and starts a
 * Newcomer from the account it leaves. A Career then picks and plays missions for him until he has
 * won the wanted number, is stuck or finds nothing open. All careers add plain sums to one shared
 * Report, which divides by the number of players when it prints, so it is printed after the last
 * career.
 */
#include "robots/Driver.h"
#include "robots/Newcomer.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/time/Loop.h"

#include <algorithm>
#include <iomanip>
#include <iostream>

namespace {
constexpr int MOST_TRIES = 12;                      // who needs more stands before a wall
constexpr std::string_view QUEST_OF_BOXES = "1048"; // counts all that were opened

/// A story in one of its modes.
struct Story {
    uint32_t mode, id;
    auto operator<=>(const Story&) const = default;
};
// A Career that isn't changing takes the first open story in this order. wayThrough recognizes the
// story that the tutorial belongs to as STORIES[0], so the first entry has to stay where it is.
constexpr Story STORIES[]{{0, 0}, {0, 1}, {0, 3}, {1, 0}, {1, 1}, {1, 3}, {2, 0}, {2, 1}, {2, 3}};
// Numbers of won missions at which Report::note takes a sample; at other numbers it does nothing.
constexpr int STAGES[]{0, 1, 5, 10, 20, 30, 40, 50, 75, 100, 125, 150, 200, 300, 400};

/// What the players have met in a mission.
struct MissionReport {
    // players counts whoever has reached the mission, stuck those who gave up there. tries adds up
    // the tries of the winners alone.
    int players = 0, tries = 0, first = 0, second = 0, stuck = 0;
    double strength = 0, level = 0; // sums, at the first try
};
/// What they have after so many missions: sums.
struct StageReport {
    int players = 0, stretch = 0; // the longest without anything new
    double days = 0, level = 0, gold = 0, tokens = 0, strength = 0, mechs = 0, boxes = 0, battles = 0, wins = 0;
    std::array<int, 5> rarities{};
};

/// The missions that lead from boss to boss, in order. The tutorial has played the first ones.
std::vector<CampaignMission> wayThrough(Story story) {
    constexpr uint32_t AFTER_TUTORIAL = 2;
    // Read once, at the first call. The stories share the same slots, except that STORIES[0]
    // leaves out slots 0 and 1.
    static const Value chapters = LocalServer::data("worldMap.json")["chapters"];
    std::vector<CampaignMission> missions;
    for (const Value& chapter : chapters.items())
        for (const Value& slot : chapter["path"].items())
            if (story != STORIES[0] || slot.toUint() >= AFTER_TUTORIAL)
                missions.push_back(CampaignMission::find(story.id, slot.toUint(), story.mode).value());
    return missions;
}

class Report {
public:
    std::map<Story, std::vector<MissionReport>> missions; // in order
    std::map<int, StageReport> stages;
    int stuck = 0;
    int firstEvenings = 0; // that have come to their end
    double firstMissions = 0, firstMinutes = 0;

    void note(const Newcomer& player, int missionsWon, int stretch);
    void print() const;
};

/// Somebody's way through all stories.
class Career {
public:
    // Gives the shared report a place for each mission. Later careers ask for the same sizes, so
    // resize keeps what earlier players have added.
    Career(Newcomer& player, Report& report, bool isChanging) : _player(player), _report(report), _isChanging(isChanging) {
        for (const Story story : STORIES) {
            _ways[story] = wayThrough(story);
            _report.missions[story].resize(_ways[story].size());
        }
    }

    // Notes the player before choosing a mission, so the first sample comes at 0 wins and the last
    // one after the final win. Who is stuck after 7 wins is counted in the stages 0, 1 and 5, but
    // not in 10.
    void run(int missions) {
        int stretch = 0, longest = 0;
        for (int won = 0;; ++won) {
            _report.note(_player, won, longest);
            const auto story = next();
            if (won == missions || !story) break;
            const int32_t before = _player.news();
            if (!win(*story)) break;
            // A win that leaves news() unchanged lengthens the stretch, any other sets it back to
            // 0. After three wins without news and one with, stretch has gone 1, 2, 3, 0 and
            // longest stays 3.
            stretch = _player.news() == before ? stretch + 1 : 0;
            longest = std::max(longest, stretch);
        }
        _report.firstEvenings += _player.firstEvening.missions > 0;
        _report.firstMissions += _player.firstEvening.missions;
        _report.firstMinutes += _player.firstEvening.minutes;
    }

private:
    bool isDone(Story story) { return _won[story] == _ways[story].size(); }

    /// Some take the stories one after another, some always the easiest mission that is open.
    std::optional<Story> next() {
        static const Value needed =
            LocalServer::data("general.json")["general"]["generalSettings"]["campaignChaptersReleaseData"]["storiesData"];
        std::optional<Story> chosen;
        int32_t least = 0;
        for (const Story story : STORIES) {
            // Mode 0 asks for the player's level. A higher mode asks for the same story one mode
            // lower: {2, 3} opens once {1, 3} is done.
            const bool isOpen = story.mode == 0 ? _player.level() >= needed[std::to_string(story.id)]["levelRequired"].toInt()
                                                : isDone({story.mode - 1, story.id});
            if (!isOpen || isDone(story)) continue;
            // The story isn't done, so the number of wins is a valid index of its next mission.
            // With too few mechs, the story is passed over for this turn and looked at again after
            // the next win.
            const CampaignMission& mission = _ways[story][_won[story]];
            if (_player.mechs() < mission.mechs()) continue;
            const int32_t rating = mission.terms()["enemyPowerRating"].toInt();
            // Without changing, the first fit stays. With it, only a lower rating replaces the
            // choice: of 40, 35 and 35 the second is taken.
            if (chosen && (!_isChanging || rating >= least)) continue;
            chosen = story;
            least = rating;
        }
        return chosen;
    }

    /// Who loses goes back to the last mission that he has won, and tries again with what that brings.
    bool win(Story story) {
        const size_t number = _won[story];
        const auto& way = _ways[story];
        // The reference stays valid because the lists don't grow after the constructor. Strength
        // and level are added before the first try, so what he gains between tries doesn't shift
        // them.
        MissionReport& report = _report.missions[story][number];
        ++report.players;
        report.strength += _player.strength();
        report.level += _player.level();
        int tries = 1;
        for (; !_player.play(way[number]); ++tries) {
            // Checked after a loss, so the twelfth loss ends the career, and these tries don't
            // enter report.tries.
            if (tries == MOST_TRIES) {
                ++report.stuck;
                ++_report.stuck;
                return false;
            }
            // The result of the replay doesn't matter here. At the first mission of a way there is
            // nothing to go back to, and he just improves.
            if (number > 0) _player.play(way[number - 1]);
            _player.improve();
        }
        report.tries += tries;
        report.first += tries == 1;
        report.second += tries == 2;
        ++_won[story];
        _player.improve();
        return true;
    }

    Newcomer& _player;
    Report& _report;
    const bool _isChanging;
    std::map<Story, std::vector<CampaignMission>> _ways;
    std::map<Story, size_t> _won;
};

void Report::note(const Newcomer& player, int missionsWon, int stretch) {
    if (std::ranges::count(STAGES, missionsWon) == 0) return;
    // A stage comes into being with its first player, so print has at least one to divide by.
    StageReport& stage = stages[missionsWon];
    const Value& state = player.account().state;
    ++stage.players;
    stage.stretch = std::max(stage.stretch, stretch);
    stage.days += player.hours() / 24;
    stage.level += player.level();
    stage.gold += state["playerProfile"]["gold"].toInt();
    stage.tokens += state["playerProfile"]["bonusTokens"].toInt();
    stage.strength += player.strength();
    stage.mechs += player.mechs();
    stage.boxes += state["questBook"]["progress"][QUEST_OF_BOXES].toInt();
    stage.battles += player.arena.battles;
    stage.wins += player.arena.wins;
    // Counts the equipped copies by the specialStatus of their item; at() throws if that is above
    // 4.
    for (const Value& copy : state["inventory"].items())
        if (copy["equipped"] == 1) ++stage.rarities.at(itemOf(copy["itemID"].toInt())["specialStatus"].toUint());
}

void Report::print() const {
    // fixed and setprecision stay set on std::cout, so the plain numbers of the first evening are
    // printed with the digits of the last column before them.
    const auto column = [](int width, double value, int digits = 0) {
        std::cout << std::setw(width) << std::fixed << std::setprecision(digits) << value;
    };
    std::cout << "story  mode mission  enemies  parts  level  first try  second  tries  stuck\n";
    for (const auto& [story, reports] : missions) {
        const auto way = wayThrough(story);
        // Missions are won in order, so nobody has been beyond the first one without players.
        for (size_t i = 0; i < reports.size() && reports[i].players > 0; ++i) {
            const MissionReport& report = reports[i];
            column(5, story.id);
            column(6, story.mode);
            column(6, way[i].slot);
            std::cout << (way[i].isBoss ? " B" : "  ");
            column(9, way[i].terms()["enemyPowerRating"].toInt());
            column(8, report.strength / report.players, 1);
            column(7, report.level / report.players, 1);
            column(9, 100.0 * report.first / report.players);
            std::cout << " %";
            column(6, 100.0 * report.second / report.players);
            std::cout << " %";
            // Whoever is stuck has no tries in the sum and is taken from the divisor, too: 10
            // players, 2 of them stuck, and 12 tries give 1.5. If all are stuck, max avoids a
            // division by zero.
            column(7, double(report.tries) / std::max(report.players - report.stuck, 1), 1);
            column(7, report.stuck);
            std::cout << "\n";
        }
    }
    std::cout << "\nafter missions  players   day  level    gold  tokens  boxes  mechs  parts  common/rare/epic/legendary  arena won  "
                 "nothing new for\n";
    for (const auto& [won, stage] : stages) {
        const double count = stage.players;
        column(14, won);
        column(9, count);
        column(6, stage.days / count, 1);
        column(7, stage.level / count, 1);
        column(8, stage.gold / count);
        column(8, stage.tokens / count);
        column(7, stage.boxes / count, 1);
        column(7, stage.mechs / count, 1);
        column(7, stage.strength / count, 1);
        for (size_t rarity = 0; rarity < 4; ++rarity) column(rarity ? 6 : 9, stage.rarities[rarity] / count, 1);
        column(9, 100 * stage.wins / std::max(stage.battles, 1.0));
        std::cout << " %";
        column(12, stage.stretch);
        std::cout << " missions\n";
    }
    if (firstEvenings > 0)
        std::cout << "\nThe first evening: " << firstMissions / firstEvenings << " missions in " << firstMinutes / firstEvenings
                  << " minutes\n";
}
}

/// days [PLAYERS] [MISSIONS] [SEED]: lets players who have just finished the tutorial fight their way through the stories.
int main(int count, char** arguments) {
    const auto argument = [&](int number, int usual) { return count > number ? std::stoi(arguments[number]) : usual; };
    const int players = argument(1, 30), missions = argument(2, 30);
    const TemporaryFolder folder;
    Report report;
    Store::useFolder(folder);
    seedChance(uint64_t(argument(3, 1)));
    {
        // The inner block ends the game and the loop before the temporary folder, which the store
        // uses, goes away.
        Loop loop(Loop::Time::Virtual);
        Game game(LocalServer::Ports::Free);
        Driver(game, folder / "pictures").run(readScript("tests/roads/tutorialEnd.txt"));
        const Ref<Account> beginner = game.server->accounts().all().back();
        for (int i = 0; i < players; ++i) {
            const Turn turn;
            Newcomer player(*game.server, *beginner);
            // Players with odd numbers change between the stories, the others take them in order:
            // 15 and 15 of the usual 30.
            Career(player, report, i % 2 == 1).run(missions);
        }
        report.print();
    }
    return report.stuck > 0;
}
