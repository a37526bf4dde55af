#include "program/Driver.h"
#include "program/Newcomer.h"
#include "runtime/base/Chance.h"
#include "runtime/base/Turn.h"
#include "runtime/store/Store.h"
#include "runtime/time/Loop.h"

#include <iomanip>
#include <iostream>
#include <unistd.h>

namespace {
constexpr int MOST_TRIES = 12; // who needs more stands before a wall

/// What the players have met in a mission.
struct Report {
    int players = 0, tries = 0, first = 0, second = 0, stuck = 0;
    double strength = 0, level = 0; // sums, at the first try
};

/// The way that leads from boss to boss, in order.
std::vector<CampaignMission> firstMissions(size_t count) {
    constexpr uint32_t AFTER_TUTORIAL = 2;
    static const Value chapters = LocalServer::data("worldMap.json")["chapters"];
    std::vector<CampaignMission> missions;
    for (const Value& chapter : chapters.items())
        for (const Value& slot : chapter["path"].items())
            if (slot.toUint() >= AFTER_TUTORIAL && missions.size() < count)
                missions.push_back(CampaignMission::find(0, slot.toUint(), 0).value());
    return missions;
}

/// Who loses goes back to the last mission that he has won, and tries again with what that brings.
void playThrough(Newcomer& player, const std::vector<CampaignMission>& missions, std::vector<Report>& reports) {
    for (size_t i = 0; i < missions.size(); ++i) {
        Report& report = reports[i];
        ++report.players;
        report.strength += player.strength();
        report.level += player.level();
        int tries = 1;
        for (; !player.play(missions[i]); ++tries) {
            if (tries == MOST_TRIES) {
                ++report.stuck;
                return;
            }
            if (i > 0) player.play(missions[i - 1]);
            player.improve();
        }
        report.tries += tries;
        report.first += tries == 1;
        report.second += tries == 2;
        player.improve();
    }
}

void print(const std::vector<CampaignMission>& missions, const std::vector<Report>& reports) {
    std::cout << "mission  enemies  parts  level  first try  second  tries  stuck\n" << std::fixed << std::setprecision(1);
    for (size_t i = 0; i < missions.size(); ++i) {
        const Report& report = reports[i];
        if (report.players == 0) break;
        const auto mean = [&](double sum) { return sum / report.players; };
        const int through = report.players - report.stuck;
        std::cout << std::setw(5) << missions[i].slot << (missions[i].isBoss ? " B" : "  ") << std::setw(9)
                  << missions[i].terms()["enemyPowerRating"].toInt() << std::setw(7) << mean(report.strength) << std::setw(7)
                  << mean(report.level) << std::setw(9) << int(mean(report.first * 100)) << " %" << std::setw(6)
                  << int(mean(report.second * 100)) << " %" << std::setw(7) << double(report.tries) / std::max(through, 1) << std::setw(7)
                  << report.stuck << "\n";
    }
}
}

/// days [PLAYERS] [MISSIONS] [SEED]: lets players who have just finished the tutorial fight their way through the first missions.
int main(int count, char** arguments) {
    const auto argument = [&](int number, int usual) { return count > number ? std::stoi(arguments[number]) : usual; };
    const int players = argument(1, 30);
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("torvane-days-" + std::to_string(getpid()));
    int stuck = 0;
    Store::useFolder(folder);
    seedChance(uint64_t(argument(3, 1)));
    {
        Loop loop(Loop::Time::Virtual);
        Game game(LocalServer::Ports::Free);
        Driver(game, folder / "pictures").run(readScript("tests/roads/login.txt")); // the client learns the server's settings
        const auto missions = firstMissions(size_t(argument(2, 30)));
        std::vector<Report> reports(missions.size());
        for (int i = 0; i < players; ++i) {
            const Turn turn;
            Newcomer player(*game.server);
            playThrough(player, missions, reports);
        }
        print(missions, reports);
        for (const Report& report : reports) stuck += report.stuck;
    }
    std::filesystem::remove_all(folder);
    return stuck > 0;
}
