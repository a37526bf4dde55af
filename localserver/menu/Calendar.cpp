/*
 * Adds to a client's first data what the season brings to the main menu: something falling, and a
 * picture. Both come from yearly periods in `calendar.json`, of which currentOf() picks the one
 * that today lies in. When none is on, the setting is left out of the message altogether.
 */
#include "localserver/LocalServer.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"

#include <chrono>

namespace {
using namespace std::chrono;

/// The one of them that is on, with the moment when it began. Some begin in one year and end in the next.
Value currentOf(const Value& times) {
    const sys_days today{days(int(worldDay()))};
    const year thisYear = year_month_day(today).year();
    for (const Value& time : times.items()) {
        const month_day from = month(time["from"][0].toUint()) / day(time["from"][1].toUint());
        // Last year's beginning is tried too: on 10 January a period of 30 days from 20 December
        // has not begun this year, but last year's began 21 days ago and is still on.
        for (const year begun : {thisYear, thisYear - years(1)}) {
            const sys_days start{begun / from.month() / from.day()};
            // The end is exclusive, so those 30 days last until 18 January. Where periods overlap,
            // the earlier in the list wins.
            if (today < start || today >= start + days(time["days"].toInt())) continue;
            // A copy, as the list itself is kept for all later calls and has no year in it.
            Value current = time;
            current.set("startTime", double(start.time_since_epoch().count()) * SECONDS_OF_A_DAY);
            return current;
        }
    }
    return {};
}

/// The seasons of the year, as the main menu shows them.
class Calendar final : public ServerArea {
public:
    using ServerArea::ServerArea;

    void addInitialData(ClientLink&, Value& message) override {
        static const Value data = LocalServer::data("calendar.json");
        Value& settings = message.at("general").at("generalSettings");
        if (const Value falling = currentOf(data["falling"]); !falling.isNothing())
            settings.set(
                "snowFlakesData",
                Value::object({{"startTime", falling["startTime"]}, {"durationInDays", falling["days"]}, {"effect", falling["effect"]}}));
        // Here the client is given hours, unlike the days above: 30 days become 720.
        if (const Value picture = currentOf(data["pictures"]); !picture.isNothing())
            settings.set("specialEventImagesData", Value::object({{"startTime", picture["startTime"]},
                                                                  {"durationInHours", picture["days"].toInt() * 24},
                                                                  {"mainMenu", picture["mainMenu"]}}));
    }
};
const ServerAreaClass<Calendar> CALENDAR;
}
