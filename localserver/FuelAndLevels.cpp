/*
 * Keeps the fuel and the experience of accounts up to date. Fuel isn't added by a timer: refuel()
 * works out what has come since the last time, when a player is welcomed or pays. Experience
 * passes through gainExperience(), which raises the level and gives tokens, fuel, room and a box
 * for it. Skills change the limit, the waiting time and the winnings through skillBonus().
 */
#include "localserver/FuelAndLevels.h"

#include "localserver/Accounts.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerArea.h"
#include "localserver/WorldClock.h"
#include "localserver/WorldSettings.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/Offers.h"

#include <cmath>

namespace {
// A negative amount adds nothing, so gold and experience can't be lost this way.
void add(Value& sum, int32_t amount) { sum = sum.toInt() + std::max(amount, 0); }

class Fuel final : public ServerArea {
public:
    using ServerArea::ServerArea;
    void welcome(Account& account) override { refuel(account); }
};
const ServerAreaClass<Fuel> FUEL;

class Levels final : public ServerArea {
public:
    using ServerArea::ServerArea;
    /// "level 8": that far get all players who are here. They have to come back to see it.
    bool order(std::string_view verb, std::string_view text) override {
        if (verb != "level") return false;
        static const Value beginnings = LocalServer::data("progress.json")["experience"];
        // Level 8 begins at entry 7. Whoever has more experience already gets a negative
        // difference, which add() ignores, and so keeps it.
        const int32_t wanted = beginnings[Value(text).toInt() - 1].toInt();
        for (const Ref<Account>& account : _server.accounts().all()) {
            if (!_server.isOnline(*account)) continue;
            gainExperience(*account, wanted - account->profile()["XP"].toInt());
        }
        return true;
    }
};
const ServerAreaClass<Levels> LEVELS;
}

bool isPremium(const Account& account) { return account.state["playerProfile"]["dPremium"].toReal(0) > worldTime(); }

int32_t mostFuel(const Account& account) {
    return LocalServer::general()["battleCreditsMax"].toInt() + int32_t(skillBonus(account, "battleCreditsMax"));
}

int32_t levelFor(int32_t experience) {
    static const Value beginnings = LocalServer::data("progress.json")["experience"];
    // With beginnings at 0, 100 and 250, an experience of 120 passes two of them and gives level
    // 2. The size of the table is the highest level.
    int32_t level = 0;
    while (size_t(level) < beginnings.size() && beginnings[level].toInt() <= experience) ++level;
    return level;
}

double skillBonus(const Account& account, std::string_view type) { return skillBonus(account.state["skillsData"], type); }

double skillBonus(const Value& levels, std::string_view type) {
    static const Value skills = LocalServer::data("skills.json")["general"]["playerSkillsDB"]["skills"];
    // The place of a skill in the list is also its number in the player's levels. Levels count
    // from 1 and the table from 0, so level 3 reads entry 2.
    for (size_t id = 0; id < skills.size(); ++id)
        if (skills[id]["type"] == type) return skills[id]["levels"][levels[id].toInt() - 1]["bonus"].toReal(0);
    return 0;
}

int32_t withSkill(const Account& account, std::string_view type, int32_t won) {
    // The bonus is a percentage, and fractions count for the player: 15 with a bonus of 10 makes
    // 16.5, so 17.
    return int32_t(std::ceil(won * (100 + skillBonus(account, type)) / 100));
}

void gainGold(Account& account, int32_t gold) {
    add(account.profile().at("gold"), gold);
    account.did("earnGold", gold);
}

Value gainExperience(Account& account, int32_t experience) {
    constexpr int32_t LEVEL_WITH_MORE_TOKENS = 3;
    Value& profile = account.profile();
    add(profile.at("XP"), experience);
    // A limit of 0 or less means none.
    if (const int32_t most = generalSetting("maxXPAllowed").toInt(); most > 0) profile.set("XP", std::min(profile["XP"].toInt(), most));
    // A missing level counts as 1, so reaching the first one pays nothing. A level above what the
    // experience gives is left as it is.
    const int32_t before = std::max(profile["level"].toInt(), 1), now = levelFor(profile["XP"].toInt());
    if (now <= before) return {};
    const Value& general = LocalServer::general();
    int32_t tokens = 0;
    // Pays for each level passed, not just the last: from 2 to 4 it adds the amount for level 3
    // and one usual amount.
    for (int32_t level = before + 1; level <= now; ++level)
        tokens += general[level == LEVEL_WITH_MORE_TOKENS ? "bonusTokensForLevel3" : "bonusTokensPerLevelUp"].toInt();
    profile.set("level", now);
    add(profile.at("bonusTokens"), tokens);
    const int32_t fuel = profile["battleCredits"].toInt();
    const bool isHalfRefill = generalSetting("giveHalfBattleCreditsOnLevelUp").toBool();
    // Half a refill comes on top and may exceed the limit: a setting of 25 adds 12. A full one
    // raises the fuel to the limit, but takes nothing from whoever has more.
    profile.set("battleCredits", isHalfRefill ? fuel + general["battleCreditsMax"].toInt() / 2 : std::max(fuel, mostFuel(account)));
    const int32_t room = growInventory(account, now - before);
    Value reward = giveBoxForLevels(account, before, now);
    reward.set("tokens", tokens);
    return Value::object(
        {{"reward", reward}, {"battleCreditsMax", general["battleCreditsMax"]}, {"inventorySlots", room}, {"newLevel", now}});
}

/// Who has spent tokens that were bought waits less, and so does everybody by a skill.
static int32_t secondsForFuel(const Account& account) {
    const bool isSupporter = account.state["playerProfile"]["tokensSpent"].toReal(0) > 0;
    const double seconds =
        LocalServer::general()[isSupporter ? "secondsForNewBattleCredit_supporters" : "secondsForNewBattleCredit"].toReal();
    // Rounded up to whole seconds: 250 with a bonus of 5 makes 237.5, so 238.
    return int32_t(std::ceil(seconds * (100 - skillBonus(account, "battleCreditsRegen")) / 100));
}

static void addFuel(Account& account, double until, int32_t secondsForOne) {
    const int32_t period = std::max(secondsForOne, 1);
    Value& profile = account.profile();
    const double since = profile["lastBattleCreditAddon"].toReal(worldTime());
    // With a period of 300, a last time of 1000 and an end at 1700, two come in. An end before the
    // last time gives 0, which changes neither fuel nor time.
    const double credits = std::max(std::floor((until - since) / period), 0.0);
    const int32_t before = profile["battleCredits"].toInt(), missing = std::max(mostFuel(account) - before, 0);
    profile.set("battleCredits", before + int32_t(std::clamp(credits, 0.0, double(missing))));
    // Moves on by whole periods, here to 1600, so that the other 100 seconds count next time.
    // Credits that found no room are included, or a full player would save up waiting time for
    // later.
    profile.set("lastBattleCreditAddon", since + credits * period);
}

/// What has come in a sale stays when it is over.
void refuel(Account& account) {
    const int32_t period = secondsForFuel(account);
    // The time up to the end of the sale has to be counted first, at its shorter period. The
    // second call moves the last time up to now and would leave nothing for it.
    if (const EndedSale sale = endedSale(account, FuelTime); sale.end > 0) addFuel(account, sale.end, reducedBy(sale.effect, period));
    addFuel(account, worldTime(), priceInSale(account, FuelTime, period));
}

bool payFuel(Account& account, int32_t price) {
    // Brings in what is due before comparing, so nobody is refused for fuel that has already come.
    // That stays added even when it is too little.
    refuel(account);
    const int32_t credits = account.profile()["battleCredits"].toInt();
    if (credits < price) return false;
    account.profile().set("battleCredits", credits - price);
    return true;
}
