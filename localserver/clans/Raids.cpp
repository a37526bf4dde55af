/*
 * Runs a contest of seven-day weeks, counted from a first day that the world keeps. For an
 * account, refresh() prepares the day's mission, begin() starts it, and win() scores it and notes
 * the week's total on the board in the server's records. Made-up players fight simulated battles
 * for the same board, driven by a timer. turnWeek() closes a board that is over and leaves prizes
 * in the accounts until claim() pays them; whatever reads or writes the board for clients calls it
 * first, so that a week ends even if nobody was there at the time.
 */
#include "localserver/clans/Raids.h"

#include "localserver/ClientLink.h"
#include "localserver/LocalServer.h"
#include "localserver/Rewards.h"
#include "localserver/WorldClock.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/clans/Clans.h"
#include "localserver/missions/EnemyMechs.h"
#include "localserver/missions/Mission.h"
#include "localserver/players/Rankings.h"
#include "runtime/base/Words.h"
#include "runtime/time/Timer.h"

#include <cmath>
#include <random>

namespace {
// Days and tiers count from 0: missions are on days 0 to 5, day 6 is for rest, and tiers go from 0
// to 5.
constexpr int32_t DAYS = 7, DAY_OF_REST = 6, HIGHEST_TIER = 5;
constexpr const char *RAID = "raid", *FIRST_DAY = "raidFirstDay", *BOARD = "raidBoard", *LAST_BOARD = "lastRaidBoard";

/// As layouts name them, and the server does.
constexpr std::pair<std::string_view, std::string_view> KINDS[]{{"JP", "jeep"}, {"TK", "tank"}, {"ME", "mech"}, {"BS", "boss"}};

const Value& rules() {
    static const Value rules = LocalServer::data("raids.json");
    return rules;
}

// Prizes must be listed by rising "upTo". The first one that reaches the rank is taken, and the
// last one serves all ranks beyond. With "upTo" 1, 10 and 50, rank 7 gets the second prize and
// rank 80 the third.
const Value& prizeFor(size_t rank) {
    const Value& prizes = rules()["prizes"];
    size_t place = 0;
    while (place + 1 < prizes.size() && prizes[place]["upTo"].toUint() < rank) ++place;
    return prizes[place];
}

// Takes the share of hit points left, from 0 to 1. If a tier gave 100 and whole mechs 50, tier 2
// won with half the hit points would score 3 * (100 + 25) = 375.
int32_t scoreOf(int32_t tier, double hitPointsLeft) {
    return int32_t(std::ceil((tier + 1) * (rules()["scorePerTier"].toReal() + rules()["scoreForWholeMechs"].toReal() * hitPointsLeft)));
}

/// The same objects stand together: "JP_3_8|BS_20".
std::string layoutOf(const Value& rows) {
    std::map<std::string, std::string, std::less<>> places;
    // Positions count from 1 through all rows without starting again, and empty places count too.
    // A row "JP . BS JP" becomes "BS_3|JP_1_4", as the map sorts the codes.
    uint32_t position = 0;
    for (const Value& row : rows.items())
        for (const std::string_view code : words(row.text()))
            if (++position; code != "." && code != "@") places[std::string(code)] += "_" + std::to_string(position);
    std::string layout;
    for (const auto& [code, positions] : places) layout += (layout.empty() ? "" : "|") + code + positions;
    return layout;
}

/// The best first.
std::vector<std::pair<uint32_t, Value>> ranked(const Value& board) {
    std::vector<std::pair<uint32_t, Value>> players;
    // Who has played but never won has no score, and so no rank and no prize.
    for (const auto& [id, result] : board["players"].fields())
        if (result["score"].toInt() > 0) players.emplace_back(Value(id).toUint(), result);
    std::ranges::stable_sort(players, std::greater(), [](const auto& entry) { return entry.second["score"].toInt(); });
    return players;
}

bool isRaider(const WorldPlayer& player) { return player.id % rules()["shareOfMadeUpRaiders"].toUint() == 0 && player.isReady(1); }

/// The one before this world began. Everybody hears the same: the strong have come further, and luck has its share.
Value firstBoard() {
    std::vector<std::pair<int32_t, uint32_t>> players;
    // Strength is negated so that plain sorting puts the strongest first, and the lower number
    // first among equals.
    for (const WorldPlayer& player : madeUpPlayers())
        if (isRaider(player)) players.emplace_back(-player.strength(), player.id);
    std::ranges::sort(players);
    std::minstd_rand luck(1);
    const auto lot = [&] { return double(luck()) / std::minstd_rand::max(); };
    Value results = Value::object();
    for (size_t place = 0; place < players.size(); ++place) {
        // Skill falls evenly from 1 for the strongest. Among four players it is 1, 0.75, 0.5 and
        // 0.25, which gives them chances of 1, 0.875, 0.75 and 0.625 to win a day. The tier that
        // remains is that of the last day, won or not.
        const double skill = 1 - double(place) / double(players.size());
        int32_t wins = 0, tier = 0, score = 0;
        for (int32_t day = 0; day < DAY_OF_REST; ++day) {
            tier = std::min(wins, HIGHEST_TIER);
            if (lot() > (1 + skill) / 2) continue;
            score += scoreOf(tier, skill * lot());
            ++wins;
        }
        results.set(std::to_string(players[place].second), Value::object({{"score", score}, {"tier", tier}}));
    }
    return Value::object({{"players", results}});
}

const ServerAreaClass<Raids> RAIDS;
}

// Its days.

double Raids::firstDay() const { return _server.world()[FIRST_DAY].toReal(rules()["firstDay"].toReal()); }
// Rounding down keeps day() from 0 to 6 even before the first day: with first day 5, world day 3
// is in week -1, and its day is -2 + 7 = 5.
int32_t Raids::week() const { return int32_t(std::floor((worldDay() - firstDay()) / DAYS)); }
int32_t Raids::day() const { return int32_t(worldDay() - firstDay() - double(week()) * DAYS); }

/// When a week is over, everybody gets the place that he has, whether he is there or not.
void Raids::turnWeek() {
    if (_server.records()[BOARD]["week"] == week()) return;
    // Made-up players first finish the old week, as their results must be on the board before it
    // is ranked. This can't come back here, since neither playForOne() nor play() turns the week.
    if (_server.records()[BOARD].isObject()) letOthersPlay();
    const Value board = _server.records()[BOARD];
    _server.records().set(BOARD, Value::object({{"week", week()}, {"players", Value::object()}}));
    if (!board.isObject()) return;
    _server.records().set(LAST_BOARD, board);
    uint32_t rank = 0;
    for (const auto& [playerID, result] : ranked(board)) {
        // Made-up players hold their ranks too, so the rank goes up before those without an
        // account are passed over.
        ++rank;
        const Ref<Account> account = _server.accounts().withID(playerID);
        if (!account) continue;
        const Value& prize = prizeFor(rank);
        Value& last = account->state.at(RAID).at("last"); // that of an earlier raid may still be there
        Value& reward = last.at("reward");
        // A prize that nobody has claimed grows: 100 gold left from before and 50 now make 150.
        // Rank and tier are just replaced, and the tier is kept counting from 1.
        for (const char* currency : {"gold", "tokens"}) reward.set(currency, reward[currency].toInt() + prize[currency].toInt());
        last.set("rank", rank);
        last.set("tier", result["tier"].toInt() + 1);
    }
}

/// Whoever is here finds the new mission at once.
void Raids::beginDay() {
    // This is needed even with the refreshing below, which does nothing when nobody is here.
    turnWeek();
    for (const Ref<ClientLink>& link : _server.links())
        if (link->account) tell(*link);
}

/// A mission that has begun is played to its end.
void Raids::refresh(Account& account) {
    turnWeek();
    const Mission mission(account);
    if (mission.isRunning() && mission.place().isRaid()) return;
    Value& raid = account.state.at(RAID);
    if (raid["week"] == week() && raid["day"] == day()) return;
    // An account that has never been in a raid has no week, and must count as new whatever number
    // the week has.
    const bool isNewWeek = raid["week"] != week() || raid["week"].isNothing(), hasWon = raid["best"].toInt() > 0;
    // Only a win since the last refresh leads one tier up: tier 2 becomes 3 after a win and stays
    // 2 without one, and 5 stays 5. Days on which he was away add nothing.
    raid.set("tier", isNewWeek ? 0 : std::min(raid["tier"].toInt() + hasWon, HIGHEST_TIER));
    raid.set("attempted", -1); // a new mission waits, also for who has lost the last one
    if (isNewWeek) raid.set("total", 0);
    raid.set("week", week());
    raid.set("day", day());
    raid.set("best", 0);
    const Ref<Account> self(&account);
    const WorldPlayer player = WorldPlayer::of(self);
    // The tier says how many mechs each player brings, but who has fewer ready may come with
    // fewer, down to one.
    uint32_t mechs = rules()["tiers"][raid["tier"].toInt()]["mechs"].toUint();
    while (mechs > 1 && !player.canBring(mechs)) --mechs;
    raid.set("mechs", mechs);
    Value enemies = Value::object(), latest;
    // missionOf() reads tier, day and mechs from the raid, so they must be set by now. The enemies
    // drawn are kept, so that he fights the same ones that he was shown.
    const CampaignMission place = missionOf(raid);
    for (const auto& [code, kind] : KINDS) enemies.set(kind, drawEnemyMechs(self, place, kind, latest));
    raid.set("enemies", enemies);
}

// Only "tier", "day" and "mechs" are read, so play() can pass a raid that belongs to no account.
// Chapters go from 1 on day 0 to 7 on day 6.
CampaignMission Raids::missionOf(const Value& raid) const {
    CampaignMission mission = CampaignMission::find(CampaignMission::RAID, raid["tier"].toUint(), 0).value();
    mission.chapter = raid["day"].toUint() % DAYS + 1;
    mission.raidMechs = raid["mechs"].toUint();
    mission.map = raid["day"].toUint(); // another one than yesterday's, for who has won and for who tries again
    return mission;
}

// For clients.

Value Raids::describe(Account& account) {
    // Refreshing comes before anything is read, or the client would get yesterday's mission.
    refresh(account);
    const Value raid = account.state[RAID];
    const Mission mission(account);
    const bool isRunning = mission.isRunning() && mission.place().isRaid(), hasWon = raid["best"].toInt() > 0;
    const CampaignMission place = missionOf(raid);
    Value enemies = Value::object();
    for (const auto& [code, kind] : KINDS) {
        Value mechs = Value::list();
        for (const Value& mech : raid["enemies"][kind].items()) mechs.add(mech["items"]);
        // A single mech is sent as its items alone, and several as a list of such items.
        enemies.set(code, mechs.size() == 1 ? mechs[0] : mechs);
    }
    // The status is "c" while a mission runs that hasn't been won today, "r" while one runs again
    // after a win, "v" when it is won and "x" when it isn't. Current levels count from 0, while
    // the last raid's level was stored counting from 1.
    Value data = Value::object(
        {{"attemptedLevel", raid["attempted"]},
         {"currentLevel", raid["tier"]},
         {"currentLevelHighestScore", raid["best"]},
         {"missionStatus", isRunning ? (hasWon ? "r" : "c")
                           : hasWon  ? "v"
                                     : "x"},
         {"mechsPerPlayer", raid["mechs"]},
         {"raidDay", day()},
         {"mapLayout", Value::object({{"themeID", place.chapter}, {"layout", Value::object({{"layout", layoutOf(mapOf(place))}})}})},
         {"reward", rules()["tiers"][raid["tier"].toInt()]["reward"]},
         {"enemies", enemies},
         {"lastRaidRank", raid["last"]["rank"].toInt()},
         {"lastRaidLevel", raid["last"]["tier"].toInt()}});
    if (raid["last"]["reward"].isObject()) data.set("lastRaidReward", raid["last"]["reward"]);
    return data;
}

void Raids::tell(ClientLink& client) { client.send("KRV_RAID_GET_DATA", Value::object({{"raidData", describe(*client.account)}})); }

void Raids::addInitialData(ClientLink& client, Value& message) { message.set("raidData", describe(*client.account)); }

Value Raids::board(bool isCurrent) {
    turnWeek();
    Value board = _server.records()[isCurrent ? BOARD : LAST_BOARD];
    // Until a first week has ended there is no last board, and the invented one stands in.
    if (board.isNothing()) board = firstBoard();
    Value rows = Value::list();
    for (const auto& [playerID, result] : ranked(board)) {
        const auto player = findPlayer(_server, playerID);
        if (!player) continue;
        const auto rank = uint32_t(rows.size() + 1);
        rows.add(Value::object({{"playerID", playerID},
                                {"rank", rank},
                                {"score", result["score"]},
                                {"level", result["tier"]},
                                {"name", player->name},
                                {"ladderProgress", player->ladderProgress},
                                {"clanID", _server.area<Clans>().idOf(playerID)},
                                {"gold", prizeFor(rank)["gold"]},
                                {"tokens", prizeFor(rank)["tokens"]},
                                {"geo", player->geo}}));
    }
    return rows;
}

// A player's missions.

bool Raids::begin(Account& account, Mission& mission) {
    refresh(account);
    const Value raid = account.state[RAID];
    // Nobody begins on the day of rest, nor with fewer mechs ready than refresh() has settled on;
    // then nothing is marked as attempted.
    if (day() == DAY_OF_REST || !WorldPlayer::of(&account).canBring(raid["mechs"].toUint())) return false;
    account.state.at(RAID).set("attempted", raid["tier"]);
    mission.begin(missionOf(raid));
    account.mission.set("enemiesByKind", raid["enemies"]);
    return true;
}

Value Raids::win(Account& account, Mission& mission) {
    double left = 0, whole = 0;
    for (const Value& mech : mission.mechs().items()) left += mech["hp"].toInt();
    for (const Value& mech : mission.wholeMechs().items()) whole += mech["hp"].toInt();
    Value& raid = account.state.at(RAID);
    // Without any whole hit points the share is 0, which avoids dividing by zero.
    const int32_t tier = raid["tier"].toInt(), before = raid["best"].toInt(), score = scoreOf(tier, whole > 0 ? left / whole : 0);
    // The week's total adds up the best score of each day. After a best of 300, a score of 375
    // adds 75, and one of 250 adds nothing.
    raid.set("total", raid["total"].toInt() + std::max(score - before, 0));
    raid.set("best", std::max(score, before));
    // A mission begun last week may end in this one. It still pays its reward, but mustn't bring
    // the old total to the new board.
    if (raid["week"] == week()) note(account.id, raid["total"].toInt(), tier);
    // Only the first win of a mission pays; later ones can just raise the score.
    return before == 0 ? giveReward(account, rules()["tiers"][tier]["reward"]) : Value::object();
}

void Raids::note(uint32_t playerID, int32_t score, int32_t tier) {
    turnWeek();
    // The board is changed as a copy and set again as a whole. The score replaces the earlier one,
    // since win() passes the total of the week.
    Value board = _server.records()[BOARD];
    Value& result = board.at("players").at(std::to_string(playerID));
    result.set("score", score);
    result.set("tier", tier);
    _server.records().set(BOARD, board);
}

void Raids::claim(Account& account) {
    Value& last = account.state.at(RAID).at("last");
    const Value reward = last["reward"];
    // The reward is taken out before it is given, so a second claim finds nothing.
    last.remove("reward");
    if (reward.isObject()) giveReward(account, reward);
}

// Made-up players.

void Raids::greet(ClientLink&) {
    // 0 means that no call is waiting, so more clients coming in don't start a second round.
    if (_others == 0) _others = after(1.5, this, &Raids::goOn);
}

void Raids::goOn() {
    constexpr double PAUSE = 300;
    // This call is no longer waiting. If the number stayed when the last player has gone, greet()
    // would never start the round again.
    _others = 0;
    turnWeek();
    letOthersPlay();
    if (std::ranges::any_of(_server.links(), [](const Ref<ClientLink>& link) { return bool(link->account); }))
        _others = after(PAUSE, this, &Raids::goOn);
}

/// They catch up on what they would have done while nobody was here.
void Raids::letOthersPlay() {
    while (!_othersRest && playForOne()) continue;
}

/// Everybody has an hour at which he plays, until the board's week is over. Answers whether somebody has.
bool Raids::playForOne() {
    const double hour = worldTime() / SECONDS_OF_A_DAY - worldDay();
    // Read anew for each player, since play() has changed the board in between.
    const Value board = _server.records()[BOARD];
    // A board of a week that is over has all its six days due, whatever day it is now.
    const int32_t today = board["week"] == week() ? day() : DAY_OF_REST;
    for (const WorldPlayer& player : madeUpPlayers()) {
        if (!isRaider(player)) continue;
        // The number fixes the hour and spreads players over the day: for player 10 it is 530 % 97
        // = 45, and 45 / 97 is about 0.46 of a day. On day 2 he should have played two days before
        // that hour, and three after it.
        const double ownHour = double(player.id * 53 % 97) / 97;
        const int32_t due = std::min(today + (hour >= ownHour ? 1 : 0), DAY_OF_REST),
                      played = board["players"][std::to_string(player.id)]["days"].toInt();
        if (played >= due) continue;
        // This must count one more day as played, or letOthersPlay() would never end.
        play(player.id, played);
        return true;
    }
    return false;
}

/// What decides the day is its last enemy, whom he meets as the others have left him.
void Raids::play(uint32_t playerID, int32_t day) {
    const WorldPlayer player = *findPlayer(_server, playerID);
    Value board = _server.records()[BOARD];
    Value& result = board.at("players").at(std::to_string(playerID));
    // Each win leads one tier up, so three wins make him fight in tier 3; a lost day is tried
    // again in the same tier.
    const int32_t tier = std::min(result["wins"].toInt(), HIGHEST_TIER);
    uint32_t mechs = rules()["tiers"][tier]["mechs"].toUint();
    while (mechs > 1 && !player.canBring(mechs)) --mechs;
    const CampaignMission place = missionOf(Value::object({{"tier", tier}, {"day", day}, {"week", week()}, {"mechs", mechs}}));
    std::vector<BattleMech> own;
    for (uint32_t mech = 1; mech <= mechs; ++mech) {
        BattleMech& fighter = own.emplace_back(player.fighter(mech));
        fighter.hitPoints = int32_t(fighter.hitPointsMax * rules()["madeUpRaidersHitPoints"].toReal(1));
    }
    const Value enemies = drawEnemyMechs(raidersLevel(player, place), place, "boss");
    Battle battle = Battle::somewhere(std::move(own), enemyFighters(enemies, place.terms()["difficultyMultipliers"].toReal()));
    fightOut(battle);
    double left = 0, whole = 0;
    for (const BattleMech& mech : battle.side(0).mechs) {
        // A mech that ends below 0 counts as 0, so it takes nothing away from what the others have
        // left.
        left += std::max(mech.hitPoints, 0);
        whole += mech.hitPointsMax;
    }
    const bool isWon = battle.isOver() && battle.winner() == 0;
    // The day is used up whether he has won or not, but only a battle that is over and won by side
    // 0 adds to wins and score.
    result.set("days", day + 1);
    result.set("tier", tier);
    result.set("wins", result["wins"].toInt() + isWon);
    result.set("score", result["score"].toInt() + (isWon ? scoreOf(tier, left / whole) : 0));
    _server.records().set(BOARD, board);
}

bool Raids::order(std::string_view verb, std::string_view text) {
    if (verb != "raid") return false;
    const auto parts = words(text);
    const std::string_view deed = parts.empty() ? "" : parts[0];
    if (deed == "day" && parts.size() == 2) {
        // Moving the first day makes today the day asked for: if the raid began on day 100 and it
        // is 103, "raid day 5" moves the beginning to 98.
        _server.world().set(FIRST_DAY, firstDay() + day() - Value(parts[1]).toInt());
        _server.keepWorld();
    } else if (deed == "week") {
        // Today becomes the first day of the next week: from 100, on day 103, the beginning moves
        // to 96, seven days back. turnWeek() below then closes the old board.
        _server.world().set(FIRST_DAY, firstDay() + day() - DAYS);
        _server.keepWorld();
    } else if (deed == "tier" && parts.size() == 3) {
        const Ref<Account> account = _server.accounts().named(parts[1]);
        // This brings the account into the current week first; otherwise the second refresh would
        // take the week for new and put the tier back to 0.
        refresh(*account);
        Value& raid = account->state.at(RAID);
        raid.set("tier", Value(parts[2]).toInt() - 1);
        // With a win left here, refreshing would lead one tier further than asked.
        raid.set("best", 0);
        raid.set("day", -1); // and today's enemies come anew
        refresh(*account);
        raid.set("tier", Value(parts[2]).toInt() - 1);
    } else if (deed == "rests") {
        _othersRest = true;
    } else {
        throw std::invalid_argument("no raid does that");
    }
    turnWeek();
    return true;
}
