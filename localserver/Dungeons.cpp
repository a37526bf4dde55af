/*
 * Works out from the world's day when each dungeon opened last; no schedule is stored. An account
 * remembers the opening it has seen, and welcome() clears the marks of a dungeon when a different
 * one has begun. The same start goes to the client and decides in isOpen() whether the time is
 * over.
 */
#include "localserver/Dungeons.h"

#include "localserver/Campaign.h"
#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"

#include <cmath>

namespace {
constexpr double SECONDS_OF_AN_HOUR = 3600;

const Value& all() {
    static const Value dungeons = LocalServer::data("worldMap.json")["dungeons"];
    return dungeons;
}

/// When it opened last.
double startOf(const Value& dungeon) {
    // With a first day of 3 and a period of 7, day 12 gives (12 - 3 + 7) mod 7 = 2, so it opened
    // on day 10. The added period keeps the remainder from being negative up to one period before
    // the first day.
    const double every = dungeon["everyDays"].toReal(), since = std::fmod(worldDay() - dungeon["firstDay"].toReal() + every, every);
    return (worldDay() - since) * SECONDS_OF_A_DAY;
}

class Dungeons final : public ServerArea {
public:
    using ServerArea::ServerArea;

    /// Whenever one opens, it is new.
    void welcome(Account& account) override {
        for (const auto& [number, dungeon] : all().fields()) {
            Value& known = account.state.at("dungeonDates").at(number);
            const double start = startOf(dungeon);
            // Without this, each welcome would wipe what the player has done since the opening.
            // Several missed openings are made up for by one clearing.
            if (known == start) continue;
            known = start;
            for (uint32_t mode = 0; mode < 3; ++mode) setMissionMark(account, 0, Value(number).toUint(), mode, MissionMark::None);
        }
    }

    /// Those that have closed, too: a player may still be inside.
    void addInitialData(ClientLink& client, Value& message) override {
        if (!isFirstChapterDone(*client.account)) return;
        Value& announced = message.at("general").at("dungeonsData");
        for (const auto& [number, dungeon] : all().fields())
            announced.set(number, Value::object({{"name", dungeon["name"]},
                                                 {"location", dungeon["location"]},
                                                 {"themeID", dungeon["themeID"]},
                                                 {"campaignID", Value(number).toUint()},
                                                 {"startDate", startOf(dungeon)},
                                                 {"duration", dungeon["hours"]},
                                                 {"bossID", dungeon["bossID"]}}));
    }
};
const ServerAreaClass<Dungeons> DUNGEONS;
}

// Both cases look into the static table, so the reference outlives the call.
const Value& dungeons::find(uint32_t storyID, uint32_t number) { return all()[storyID == 0 ? std::to_string(number) : ""]; }
// The start is the latest one, so only the end needs checking. Opened on day 10 for 48 hours, it
// is closed from the first second of day 12.
bool dungeons::isOpen(const Value& dungeon) { return worldTime() < startOf(dungeon) + dungeon["hours"].toReal() * SECONDS_OF_AN_HOUR; }
