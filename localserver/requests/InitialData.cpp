/*
 * Takes a client from its session to the full message with which the game starts. begin() ties the
 * link to an account and may take over a guest's progress, two short steps follow, and finish()
 * sends the items, if the client's are outdated, and then the message. That message is put
 * together in layers: the data files, the world, the account's state, and at last the values
 * worked out for this player. Later layers replace earlier ones, so their order matters.
 */
#include "localserver/ClientLink.h"
#include "localserver/Conversions.h"
#include "localserver/Growth.h"
#include "localserver/ItemBoxes.h"
#include "localserver/LocalServer.h"
#include "localserver/Mechs.h"
#include "localserver/Mounting.h"
#include "localserver/Offers.h"
#include "localserver/Packs.h"
#include "localserver/Quests.h"
#include "localserver/Requests.h"
#include "localserver/WorldClock.h"
#include "localserver/players/PastWeeks.h"
#include "localserver/players/Rankings.h"
#include "localserver/players/Seasons.h"
#include "localserver/players/WinRewards.h"
#include "runtime/value/Json.h"

namespace {
constexpr int32_t TUTORIAL_COMPLETED = 14;

/// Each holds a part of the message, under the names that it has there.
constexpr const char* PARTS[]{"general.json", "progress.json", "campaign.json", "shop.json",
                              "skills.json",  "base.json",     "news.json",     "achievements.json"};

/// The catalogue changes when its file does.
struct Catalogue {
    const Value items = LocalServer::data("items.json");
    // A hash of the whole text, so a change to an item gives another version without anybody
    // counting it up. It is only compared for equality with what the client sent.
    const std::string version = std::to_string(std::hash<std::string>()(writeJson(items)));

    static const Catalogue& get() {
        // Made at the first call and kept while the server runs; a changed file is seen after a
        // restart.
        static const Catalogue catalogue;
        return catalogue;
    }
};

void addPart(Value& message, const Value& part) {
    for (const auto& [name, value] : part.fields()) {
        // These two are merged field by field, as several parts contribute to them. Any other name
        // replaces what an earlier part has set, even if both are objects.
        if (name == "general" || name == "generalSettings")
            addPart(message.at(name), value);
        else
            message.set(name, value);
    }
}

/// Tables among the settings travel as JSON texts.
Value settingsToSend(const Value& settings) {
    // A new object is filled, so the settings passed in stay as they are. Plain values go over
    // unchanged.
    Value sent = Value::object();
    for (const auto& [name, value] : settings.fields())
        sent.set(name, value.isList() || value.isObject() ? Value(writeJson(value)) : value);
    return sent;
}

/// A player who comes back on another day gets that day's reward of the streak. Who leaves out a day begins anew.
Value streakBonus(Account& account, const Value& rewards) {
    const double today = worldDay();
    // This makes the last day equal to today, so the first visit gives no reward; the streak can
    // start on the next day.
    if (!account.state.has("lastStreakDay")) account.state.set("lastStreakDay", today); // there was no day before
    const double last = account.state["lastStreakDay"].toReal();
    int32_t day = account.profile()["dailyLoginStreak"].toInt();
    // Until the tutorial is done the last day isn't moved on either.
    const bool isNewDay = today != last && account.profile()["tutorialLevel"].toInt() >= TUTORIAL_COMPLETED;
    Value reward;
    if (isNewDay) {
        // Days run from 1 to the number of rewards and then begin again. With 5 rewards, day 3 is
        // followed by 4 and day 5 by 5 % 5 + 1 = 1. After a gap it is 1 whatever the day was.
        day = today == last + 1 ? day % int32_t(rewards.size()) + 1 : 1;
        account.profile().set("dailyLoginStreak", day);
        // Noting the day is what keeps a second login on the same day from being paid again.
        account.state.set("lastStreakDay", today);
        reward = giveReward(account, rewards[std::to_string(day)]);
        account.save();
    }
    // The next bonus is due when the next day of the world begins, whether or not there was one
    // today.
    Value bonus = Value::object({{"dailyLoginStreak", day}, {"nextBonusTime", (today + 1) * SECONDS_OF_A_DAY}});
    if (isNewDay) bonus.set("reward", reward);
    if (account.state.has("vipStatusEndTime")) {
        bonus.set("vipStatusEndTime", account.state["vipStatusEndTime"]);
        bonus.set("vipReward", subscriptionReward(account));
    }
    return bonus;
}

Value initialData(ClientLink& client) {
    Value message = Value::object({{"status", true}, {"general", Value::object()}});
    for (const char* part : PARTS) addPart(message, LocalServer::data(part));
    // Needs the files' general part, where the rewards are, and has to come before the account's
    // state is added, since it changes the streak and may give things. The same goes for
    // refuelling below.
    const Value streak = streakBonus(*client.account, message["general"]["dailyLoginStreakData"]);
    refuel(*client.account);
    message.set("weeklyResetEras", pastWeeks());
    message.set("questsData", LocalServer::data("quests.json")["quests"]);
    // The world comes after the files, so that what administrators have changed replaces
    // shop.json. The account's own state follows and wins over both.
    addPart(message, client.server.world());
    addPart(message, client.account->state);
    addPart(message, questsOf(*client.account));
    addBoxes(message, *client.account);
    addOffers(message, *client.account);
    message.set("dailyLoginStreakBonus", streak);
    message.set("pvpWinningRewardPrediction", predictWinReward(*client.account));
    message.set("usersStatistics", usersStatistics(client.server));
    // Worked out once and used for both fields, so they can't differ. It is set after the
    // account's state, which could otherwise replace it.
    const uint32_t place = placeOf(client.account->id, client.server);
    message.at("playerProfile").set("rankingListPosition", place);
    message.set("overallRank", place);
    message.set("topRankings", rankingList(rankPlayers(client.server), client.server));
    Value& general = message.at("general");
    general.set("currentTime", worldTime());
    general.set("dailyQuestsLastResetTime", worldDay() * SECONDS_OF_A_DAY);
    // Only now are the settings complete. Turned into texts any earlier, tables from later parts
    // would be added unconverted.
    Value settings = settingsToSend(general["generalSettings"]);
    settings.set("topRankBattlesMechsPerPlayer", client.server.seasons().mechsOfTopRanks());
    settings.set("externalLibraryURL", "https://" + client.server.webDomain() + "/resources/external/external.zip");
    general.set("generalSettings", settings);
    return message;
}

/// What a guest has achieved becomes the new account's, once. The tokens of a new account are a present on top.
void takeGuestData(Account& account, const Value& guest) {
    constexpr const char* TAKEN = "tookGuestData";
    static const Value limits = LocalServer::data("guestLimits.json");
    // An account that has begun the tutorial has progress of its own, which a guest's must not
    // replace.
    if (account.profile()["tutorialLevel"].toInt() > 0 || account.state[TAKEN].toBool()) return;
    account.state.set(TAKEN, true);
    // The numbers come from the device, so each is kept between 0 and its limit. With a limit of
    // 500, a claim of 9000 counts as 500 and one of -5 as 0.
    const auto number = [&](std::string_view name) { return std::clamp(guest[name].toInt(), 0, limits["numbers"][name].toInt()); };
    Value& profile = account.profile();
    for (const char* name : {"gold", "battlesVSComputer", "winsVSComputer", "missionsCompleted", "tutorialLevel"})
        profile.set(name, number(name));
    // Added to what the account has, while the numbers above replace it.
    profile.set("bonusTokens", profile["bonusTokens"].toInt() + number("bonusTokens"));
    profile.set("XP", number("xp"));
    // The level follows from the limited XP and isn't asked of the guest; it is at least 1.
    profile.set("level", std::max(levelFor(number("xp")), 1));
    profile.set("mapProgress", guest["mapProgress"].text().substr(0, limits["placesOnTheMap"].toUint()));
    account.setName(guest["name"]);
    Value inventory = Value::list(), mounted = Value::list();
    for (const Value& owned : guest["items"].items()) {
        const Value& item = itemOf(owned["itemID"].toInt());
        const bool isPossible = !item.isAbsent() && item["displayLevel"].toInt() <= limits["levelOfItems"].toInt() &&
                                item["specialStatus"].toInt() <= limits["rarityOfItems"].toInt();
        // Items that are unknown, too high in level or too rare are left out, and so is everything
        // after the inventory has reached its limit.
        if (!isPossible || std::cmp_equal(inventory.size(), limits["items"].toInt())) continue;
        // The list starts empty, so the IDs run 1, 2, 3 without gaps. The guest's own IDs aren't
        // used; mounted refers to the new ones.
        const auto playerItemID = uint32_t(inventory.size() + 1);
        // Power can't exceed what the item needs for its upgrade.
        const int32_t power = std::clamp(owned["power"].toInt(), 0, item["powerToUpgrade"].toInt());
        inventory.add(Value::object({{"playerItemID", playerItemID},
                                     {"itemID", item["itemID"]},
                                     {"equipped", 0},
                                     {"slotName", ""},
                                     {"power", power},
                                     {"colorID", 0}}));
        if (owned["equipped"].toInt() > 0)
            mounted.add(Value::object({{"playerItemID", playerItemID}, {"equipped", owned["equipped"]}, {"slotName", owned["slotName"]}}));
    }
    // The inventory has to be in the state before anything is mounted, because mounting changes
    // the items there.
    account.state.set("inventory", inventory);
    mountItems(account, mounted, {1, 2, 3});
    account.save();
}

// The client asks for the data in steps, each when the one before is done.

/// A link belongs to one player: battles and the chat know it.
void begin(ClientLink& client, const Value& request) {
    const Ref<Account> account = client.server.accounts().inSession(request["sessionID"].text());
    if (!account) client.send("KRV_ERROR_NOT_LOGGED_IN");
    // Comes after the error message but before the return: a link that already has a player is
    // closed both for another account and for a session that isn't known. A new link just stays
    // without an account and can try again.
    if (client.account && client.account != account) return client.close();
    if (!account) return;
    client.account = account;
    // The account must be set by now, as the server is given only the link.
    client.server.loggedIn(client);
    // Kept until finish(), which compares it with the catalogue's version.
    client.itemsVersion = request["itemsVersion"].toText();
    if (request["guestData"].isObject()) takeGuestData(*client.account, request["guestData"]);
    client.send("KRV_SETUP_PHASE_1_IS_DONE", Value::object({{"general", LocalServer::data("general.json")["general"]}}));
}

/// For a player who has played the tutorial on the device although there is an account.
void beginAfterTutorial(ClientLink& client, const Value& request) {
    begin(client, request);
    if (client.account) client.confirm("KRV_LOBBY_CHANGE_NAME");
}

void goOnToPhase3(ClientLink& client, const Value&) { client.send("KRV_SETUP_PHASE_2_IS_DONE"); }

void goOnToPhase4(ClientLink& client, const Value&) {
    client.send("KRV_SETUP_PHASE_3_IS_DONE", Value::object({{"hasNotificationBox", false}}));
}

void finish(ClientLink& client, const Value&) {
    // When the player is asked about a conversion, the data isn't sent now.
    if (askForGoldConversion(client)) return;
    const Catalogue& catalogue = Catalogue::get();
    if (client.itemsVersion != catalogue.version) client.send("KRV_COMPACT_ITEM_DATA", Value::object({{"items", catalogue.items}}));
    Value message = initialData(client);
    message.set("itemsVersion", catalogue.version);
    client.account->save(); // what has come with time
    client.send("KRV_GET_INITIAL_DATA", message);
}

// Open to anybody, because a link has no account until begin() has given it one. The later steps
// use the account without a test and so are in an area of their own.
const RequestArea BEGINNING({{"KRV_GET_INITIAL_DATA", begin}, {"KRV_GET_INITIAL_DATA_AFTER_TUTORIAL", beginAfterTutorial}},
                            RequestArea::Who::Anybody);
const RequestArea INITIAL_DATA({{"KRV_GET_INITIAL_DATA_SETUP_PHASE_2", goOnToPhase3},
                                {"KRV_GET_INITIAL_DATA_SETUP_PHASE_3", goOnToPhase4},
                                {"KRV_GET_INITIAL_DATA_SETUP_PHASE_4", finish}});
}
