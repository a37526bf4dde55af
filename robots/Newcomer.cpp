/*
 * Plays missions and arena battles for one account, sending requests straight to the local server
 * and moving the clock on by skips instead of waiting. play opens a mission, walks its squares and
 * fights at each enemy; when the mission can't be opened, leave lets eight hours pass, collects
 * what is due and spends it. fight sets up the client's shared data for this account, lets the
 * client's rules decide the battle and hands the mechs' remaining values back to the mission.
 * Since that data is shared, each battle has to set it anew.
 */
#include "robots/Newcomer.h"

#include "client/battle/BattleState.h"
#include "client/battle/ComputerBattles.h"
#include "client/battle/KrMechBattleData.h"
#include "client/battle/rules/Duel.h"
#include "client/campaign/KrSinglePlayerManager.h"
#include "client/campaign/PlayerCampaign.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/MessageHandlers.h"
#include "client/missions/KrMissionMechStats.h"
#include "localserver/LocalServer.h"
#include "localserver/battle/BattleTactics.h"
#include "localserver/players/LadderBattle.h"
#include "localserver/players/WorldPlayer.h"
#include "localserver/quests/Quests.h"
#include "robots/Seat.h"
#include "runtime/time/Loop.h"

namespace {
// In milliseconds, as the clock of Loop counts them.
constexpr double SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE;
constexpr double TIME_FOR_MAP = 30 * SECOND, TIME_FOR_TURN = 8 * SECOND;

KrDataManager& data() { return *KrDataManager::gi(); }

/// A mech of the user's as the mission has left it.
Ref<KrMissionMechStats> statsOf(const Value& left, const Value& whole) {
    const auto stats = make<KrMissionMechStats>();
    stats->hp = left["hp"].toReal();
    // The only figure from the whole mech; the others are what the mission has left.
    stats->hpMax = whole["hp"].toReal();
    stats->energy = left["energy"].toReal();
    stats->energyRegeneration = left["energyRegeneration"].toReal();
    stats->heat = left["heat"].toReal();
    stats->heatCooling = left["heatCooling"].toReal();
    stats->bullets = left["bullets"].toReal();
    stats->rockets = left["rockets"].toReal();
    return stats;
}

/// Enemies from the entrance on, the boss last.
std::vector<int32_t> wayThrough(const Value& squares) {
    std::vector<int32_t> positions;
    // Positions count from 1, so position - 1 is the index. Of four squares with "BS" at the
    // second, the way is 4, 3, 1, 2.
    for (auto position = int32_t(squares.size()); position > 0; --position) positions.push_back(position);
    std::ranges::stable_partition(positions, [&](int32_t position) { return squares[position - 1] != "BS"; });
    return positions;
}

/// The one with the most left comes first.
void choosePlayersMech(Fight& fight) {
    KrPlayerData& player = fight.player(data().player1PlayerID);
    for (uint32_t mech = 1; mech <= data().battleState->zelmoraPerPlayer; ++mech)
        if (fight.mech(data().player1PlayerID, mech).HP > fight.mech(data().player1PlayerID).HP) player.selectedMechID = mech;
}
}

// _client has to stay declared before _outfitter, whose initializer uses it.
Newcomer::Newcomer(LocalServer& server, const Account& beginner)
    : _client(make<ClientLink>(server, make<Socket>())), _start(Loop::current().date()) {
    _client->account = server.accounts().add("", beginner.state);
}

// What the server answers isn't looked at here; callers read the account's state to see what a
// request has done.
void Newcomer::ask(std::string_view request, const Value& message) { _client->server.answer(*_client, request, message); }

double Newcomer::hours() const { return (Loop::current().date() - _start) / HOUR; }

double Newcomer::strength() const {
    double sum = 0, count = 0;
    for (const Value& item : account().state["inventory"].items()) {
        if (item["equipped"] != 1) continue;
        sum += itemOf(item["itemID"].toInt())["level"].toInt();
        ++count;
    }
    return sum / std::max(count, 1.0);
}

// Counts up to the first mech that isn't ready: with 1 and 3 ready but not 2 the answer is 1.
uint32_t Newcomer::mechs() const {
    uint32_t ready = 0;
    while (ready < 3 && WorldPlayer::of(_client->account).isReady(ready + 1)) ++ready;
    return ready;
}

// Missions.

bool Newcomer::play(const CampaignMission& place) {
    Account& account = *_client->account;
    Mission mission(account);
    const Value request = Value::object({{"storyID", place.storyID}, {"missionSlot", place.slot}, {"mode", place.mode}});
    ask("KRV_MISSION_CREATE", request);
    if (!mission.isRunning()) { // out of fuel
        leave();
        ask("KRV_MISSION_CREATE", request);
    }
    if (!mission.isRunning()) throw std::runtime_error("mission " + std::to_string(place.slot) + " can't be entered");
    // Counted on entry, so lost missions are in it too.
    ++_missions;
    Loop::current().skip(TIME_FOR_MAP);
    for (const int32_t position : wayThrough(account.mission["squares"])) {
        if (!mission.enemyAt(position).empty()) {
            repair(mission);
            // After a loss there is one more try at the same enemy, if revive succeeds; a second
            // loss ends the mission.
            if (!fight(mission, position) && !(revive() && fight(mission, position))) {
                ask("KRV_MISSION_ABORT");
                ++_lostInARow;
                return false;
            }
        }
        if (mission.clear(position)) mission.collect(mission.contentOf(position));
    }
    ask("KRV_MISSION_COMPLETE");
    _lostInARow = 0;
    return true;
}

/// Whoever has lost a few times pays for a repair on the spot.
bool Newcomer::revive() {
    constexpr int PATIENCE = 2;
    const int32_t tokens = account().state["playerProfile"]["bonusTokens"].toInt();
    // Two missions lost in a row are needed: the first lost battle of the third one is the
    // earliest that is paid for.
    if (_lostInARow < PATIENCE) return false;
    ask("KRV_MISSION_REVIVE");
    // Fewer tokens than before are the sign that the server has granted the revival.
    return account().state["playerProfile"]["bonusTokens"].toInt() < tokens;
}

void Newcomer::repair(Mission& mission) const {
    // A mech with 50 of 100 HP gets the upgrade, one with 70 doesn't.
    constexpr double WORTH_A_REPAIR = 0.6;
    const Value &left = account().mission["mechs"], &whole = account().mission["wholeMechs"];
    for (const std::string_view upgrade : {"EN", "HT"}) mission.useUpgrade(upgrade, 1);
    for (size_t mech = 0; mech < left.size(); ++mech)
        if (left[mech]["hp"].toReal() < whole[mech]["hp"].toReal() * WORTH_A_REPAIR) mission.useUpgrade("HP", uint32_t(mech + 1));
}

bool Newcomer::fight(Mission& mission, int32_t position) {
    const Ref<Account>& account = _client->account;
    const CampaignMission place = mission.place();
    const std::string kind(mission.enemyAt(position));
    sitDown(*account);
    PlayerCampaign& campaign = *data().myProfile()->campaign;
    campaign.currentStoryID = int32_t(place.storyID);
    campaign.setCurrentMissionSlot(int32_t(place.slot));
    campaign.missionID = 1;
    campaign.mission_difficulty = place.difficulty;
    // Figures of the battle before would otherwise stay in front of the new ones.
    campaign.mission_mechStats.clear();
    for (size_t mech = 0; mech < place.mechs(); ++mech)
        campaign.mission_mechStats.push_back(statsOf(account->mission["mechs"][mech], account->mission["wholeMechs"][mech]));

    // The battle has to be allowed within the next two calls: the callback refers to this local
    // variable, which is checked right after the handler has been called by hand with a message
    // made here.
    bool hasStarted = false;
    data().computerBattles->startBattleVSComputer({.type = KrSinglePlayerManager::BATTLE_TYPE_MISSION, .subType = kind},
                                                  [&](bool isAllowed) { hasStarted = isAllowed; });
    (*MessageHandlers::all().find("KRV_LOBBY_STARTED_BATTLE_VS_COMPUTER"))(
        Value::object({{"status", true},
                       {"computerBattleID", position},
                       {"difficultyMultiplier", place.terms()["difficultyMultipliers"]},
                       {"computerMechStructures", mission.enemysMechs(position)}}));
    if (!hasStarted) throw std::runtime_error("a battle hasn't started");

    Fight fight;
    prepareSides(fight);
    choosePlayersMech(fight);
    const bool isWon = fightToTheEnd(fight) == data().player2PlayerID;
    // Ten turns take 80 seconds of the clock.
    Loop::current().skip(fight.turn * TIME_FOR_TURN);
    Value left = Value::list();
    for (uint32_t number = 1; number <= place.mechs(); ++number) {
        const MechFigures& mech = fight.mech(data().player1PlayerID, number);
        left.add(Value::object({{"hp", mech.HP}, {"bullets", mech.bullets}, {"rockets", mech.rockets}}));
    }
    // Before the result is looked at, so that the damage of a lost battle stays with the mechs as
    // well.
    mission.takeValues(left);
    if (!isWon) return false;
    mission.battleWon(position);
    Value& wins = account->profile().at("winsVSComputer");
    wins = wins.toInt() + 1;
    account->did("pveWins");
    return true;
}

// What comes with time.

void Newcomer::leave() {
    constexpr double HOURS_AWAY = 8;
    // Only the first time, and before the hours away are skipped, so that the minutes are those
    // until the fuel was gone.
    if (_evenings++ == 0) firstEvening = {_missions, hours() * 60};
    Loop::current().skip(HOURS_AWAY * HOUR);
    ask("KRV_GET_INITIAL_DATA_SETUP_PHASE_4"); // which gives the day's present
    // The battles come before the claims, and spending comes last, so that what they bring can be
    // used on the same evening.
    for (int battle = 0; battle < 2; ++battle) meetInArena();
    takeWhatWaits();
    improve();
}

/// Boxes, gold of former missions, and what quests have brought.
void Newcomer::takeWhatWaits() {
    constexpr int MOST_FREE_BOXES = 2;
    static const Value chapters = LocalServer::data("worldMap.json")["chapters"];
    static const Value fields = LocalServer::data("general.json")["general"]["generalSettings"]["singlePlayerHarvestingData"];
    for (int box = 0; box < MOST_FREE_BOXES; ++box) ask("KRV_GET_FREE_ITEM_BOX");
    for (const char* part : {"daily", "achievements"}) {
        const Value quests = account().state["questBook"][part];
        for (const auto& [number, quest] : quests.fields())
            if (quest["completed"].toBool() && !quest["rewarded"].toBool())
                ask("KRV_QUEST_CLAIM_REWARD", Value::object({{"playerQuestID", number}}));
    }
    // Asked for every chapter of these stories without checking whether a box waits; the answers
    // are ignored.
    for (const uint32_t storyID : {0, 1, 3})
        for (const Value& chapter : chapters.items())
            ask("KRV_MISSION_CLAIM_ITEM_BOX", Value::object({{"storyID", storyID}, {"missionSlot", chapter["itemBox"]}}));
    for (const Value& field : fields.items()) ask("KRV_HARVEST_MISSION", Value::object({{"missionSlot", field["slot"]}}));
    // stoi reads the digits up to the first other character, so "4,9" claims 4. The loop relies on
    // each claim taking its boost from the list.
    while (!account().state["freeBoosts"].text().empty())
        ask("KRV_CLAIM_FREE_BOOST", Value::object({{"boostID", std::stoi(account().state["freeBoosts"].toText())}}));
}

/// Against whom the arena finds when nobody else searches.
void Newcomer::meetInArena() {
    const WorldPlayer own = WorldPlayer::of(_client->account);
    // Only the first mech of each side fights. The newcomer is the first side, hence winner 0
    // below.
    auto battle = Battle::somewhere({BattleMech(own.items(1))}, {BattleMech(findMadeUpOpponent(own).items(1))});
    while (!battle.isOver()) {
        // A refused action is replaced by an empty one, so that the battle doesn't hang on it.
        if (battle.act(battle.current(), chooseAction(battle)) != Battle::Refusal::None) battle.act(battle.current(), {});
        battle.takeCalls();
    }
    const bool isWon = battle.winner() == 0;
    ++arena.battles;
    arena.wins += isWon;
    settle(_client->server, *_client->account, {.isWon = isWon});
    countDeeds(*_client);
}
