/*
 * Works out when the dungeons that come again and again are open, and keeps each account's marks
 * for them. The start of an opening follows from the world's clock and the dungeon's data, so
 * nothing has to be reset: marks are saved with the opening that they belong to, and read as
 * absent once another has begun. The server area adds the dungeons that a player can enter, and
 * his progress there, to the client's initial data.
 */
#include "localserver/campaign/Dungeons.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"

#include <cmath>

namespace {
constexpr const char *MARKS = "dungeonMarks", *OPENED = "opened";
constexpr double SECONDS_OF_AN_HOUR = 3600;

const Value& dungeons() {
    static const Value dungeons = LocalServer::data("worldMap.json")["dungeons"];
    return dungeons;
}

std::string nameFor(const Account& player, const Value& dungeon) {
    static const Value names = LocalServer::data("worldMap.json")["dungeonName"];
    const Value& name = names[player.state["language"].toText()];
    // A language without a name of its own gets the one under "us".
    return (name.isNothing() ? names["us"] : name).toText() + " " + dungeon["zone"].toText();
}

/// When it has opened the last time.
double openingOf(const Value& dungeon) {
    const double first = dungeon["firstDay"].toReal(), period = dungeon["everyDays"].toReal();
    // Rounds down to whole periods: with a first day of 10 and a period of 7, day 26 gives 10 + 2
    // * 7 = 24. The answer is in seconds, and never later than now.
    return (first + std::floor((worldDay() - first) / period) * period) * SECONDS_OF_A_DAY;
}

/// Those of earlier openings don't count.
const Value& marksOf(const Account& account, uint32_t slot) {
    const Value& marks = account.state[MARKS][std::to_string(slot)];
    // Both numbers come from the same calculation, so they are equal during one opening and differ
    // from the next one on.
    return marks[OPENED] == openingOf(Dungeon::at(slot)) ? marks : Value::absent();
}

class Dungeons final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void addInitialData(ClientLink& client, Value& message) override {
        static const Value bosses = LocalServer::data("enemies.json")["bosses"]["0"];
        Value open = Value::object(), progress = Value::object();
        for (const auto& [id, dungeon] : dungeons().fields()) {
            const uint32_t slot = Value(id).toUint();
            const bool isPlayedHere = client.account->state["currentMissionSlot"] == slot; // he may finish what he has begun
            if (!Dungeon::isOpen(slot) && !isPlayedHere) continue;
            // Chapters count from 1 but the list of bosses from 0, which is why one is taken off
            // for the boss.
            open.set(id, Value::object({{"name", nameFor(*client.account, dungeon)},
                                        {"location", dungeon["location"]},
                                        {"themeID", dungeon["chapter"]},
                                        {"campaignID", slot},
                                        {"startDate", openingOf(dungeon)},
                                        {"duration", dungeon["hours"]},
                                        {"bossID", bosses[dungeon["chapter"].toUint() - 1]}}));
            // The opening's date lies among the marks and isn't one, so it's skipped. The others
            // go out under slot and mode, such as "1000_0".
            for (const auto& [mode, mark] : marksOf(*client.account, slot).fields())
                if (mode != OPENED) progress.set(std::string(id) + "_" + std::string(mode), mark);
        }
        message.at("general").set("dungeonsData", open);
        message.set("playerDungeonsData", progress);
    }
};
const ServerAreaClass<Dungeons> DUNGEONS;
}

const Value& Dungeon::at(uint32_t slot) { return dungeons()[std::to_string(slot)]; }

bool Dungeon::isOpen(uint32_t slot) {
    const Value& dungeon = at(slot);
    // Needs no look at the beginning, as the last opening is never in the future. With 48 hours
    // and a period of 7 days, a dungeon is open for the first two days of each week.
    return dungeon.isObject() && worldTime() < openingOf(dungeon) + dungeon["hours"].toReal() * SECONDS_OF_AN_HOUR;
}

MissionMark Dungeon::mark(const Account& account, uint32_t slot, uint32_t mode) {
    const std::string_view mark = marksOf(account, slot)[std::to_string(mode)].text();
    return mark.empty() ? MissionMark::None : MissionMark(mark.front());
}

void Dungeon::setMark(Account& account, uint32_t slot, uint32_t mode, MissionMark mark) {
    // The first mark of a new opening starts afresh with its date, and thereby replaces those of
    // an earlier one.
    Value marks = marksOf(account, slot).isObject() ? marksOf(account, slot) : Value::object({{OPENED, openingOf(at(slot))}});
    marks.set(std::to_string(mode), std::string(1, char(mark)));
    account.state.at(MARKS).set(std::to_string(slot), marks);
}
