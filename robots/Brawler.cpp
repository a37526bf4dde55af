/*
 * Plays a single battle from the menu and back as a player whose choices are rolled, writing each
 * command into a script before the driver carries it out. The seed picks a row of the table of
 * kinds and also starts the dice, so preparations, way and later choices follow from it. brawl()
 * lets begin() lead to the battle, then looks again and again at which screen is open to answer,
 * pick, fight or tap onwards, and ends in goHome(). Commands pass through act(), which turns
 * errors of the game and faults found by the referee into exceptions.
 */
#include "robots/Brawler.h"

#include "client/battle/BattleState.h"
#include "client/battle/KrScreenBattle.h"
#include "client/battle/controls/KrButtonBattle.h"
#include "client/battle/controls/KrScreenBattleInterfaceBottom.h"
#include "client/events/KrPubSub.h"
#include "client/game/GameOptions.h"
#include "client/game/KrDataManager.h"
#include "client/screens/KrScreensManager.h"
#include "robots/Wanderer.h"
#include "runtime/value/Numbers.h"

#include <algorithm>
#include <numeric>

namespace {
using Commands = std::vector<std::string>;
constexpr double LONGEST_BRAWL = 600; // seconds of the game's time; then the player gives it up
constexpr std::string_view CATEGORIES[]{"movement", "weapons", "kits", "specials", "switchMech", "teleport", "back", "cancel"};

// The loop counts milliseconds; LONGEST_BRAWL is in seconds.
double now() { return Loop::current().now() / 1000; }
bool isOpen(std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); }
bool isFlown() { return KrDataManager::gi()->gameOptions->userAutopilot; }

// Whole numbers, so 412.6 and 233.2 become "413 233". The driver takes a word for a coordinate
// only if it starts with a digit; otherwise it looks for a node of that name.
std::string tapAt(Point at) { return numberText(std::round(at.x)) + " " + numberText(std::round(at.y)); }

Commands arena(int mechs, const std::string& opponent) {
    const std::string number = std::to_string(mechs);
    return {"tap mcArenaButton",
            "expect screen screenMultiPlayerLadder",
            "wait 2",
            "tap btn" + number + "V" + number,
            "wait 0.4",
            "tap btnSearchForBattle",
            "wait 1.5",
            "server player " + opponent + " accepts"};
}

// Both players take the same steps, the other one's marked "second ", which the driver waits for.
// The last command starts with "meanwhile" and isn't waited for, so the rival keeps tapping its
// buttons while this player fights.
Commands rival(int mechs) {
    const std::string number = std::to_string(mechs);
    Commands commands{"tap mcArenaButton", "second tap mcArenaButton", "expect screen screenMultiPlayerLadder", "wait 2"};
    for (const std::string who : {"", "second "})
        for (const std::string& command :
             {"tap btn" + number + "V" + number, std::string("wait 0.4"), std::string("tap btnSearchForBattle")})
            commands.push_back(who + command);
    commands.push_back("meanwhile try until screen screenBattleResult btn2 btn3 btn4 btn5 btn6");
    return commands;
}

/// The next one of a campaign, which stands in that row of their list.
Commands campaign(int row) {
    // The row is a height on the stage: campaign(388) taps at 620 388.
    return {"tap mcCampaignButton",
            "wait 1",
            "tap 620 " + std::to_string(row),
            "expect screen screenMissionWorldMap",
            "wait 1.5",
            "tap 400 240",
            "wait 1",
            "tap battleBtn",
            "wait 3"};
}

const std::string HIDDEN = "server set hideBaseMaps 1";
const std::string ON_SERVER = R"(server set pveOnServerRequirements {"clanBoss": true, "minRaidLevel": 0, "minXPLevelForCampaign": 1})";
}

// What a row leaves out is empty. `player` names a file in tests/roads. `opponent` is filled only
// where the opponent can be told to do something, so battles with the computer leave it empty;
// "rival" also means that a second driver is needed.
struct Brawler::Kind {
    std::string_view name, player;
    Commands orders; ///< before the player comes
    Commands way;    ///< from the menu
    std::string opponent;
};

const std::vector<Brawler::Kind>& Brawler::kinds() {
    const Commands raid{"tap mcRaidButton", "wait 2", "try tap btnBattle_short", "try tap btnBattle2v2And3v3_short", "wait 3"};
    const Commands titan{"server boss wants 0", "wait 1", "tap mcClanButton", "wait 2", "tap 410 25", "wait 1",
                         "tap btnBattle",       "wait 3", "tap btnBattle",    "wait 2"};
    const Commands titanComes{"server member ranger asks Iron Choir", "server clan Iron Choir accepts ranger", "server boss arrives",
                              "server boss waits"};
    // Works on a copy of the list, so the same steps can serve another row without the addition.
    const auto with = [](Commands commands, const std::string& last) { return commands.push_back(last), commands; };
    // A seed finds its row by the remainder: with 19 rows, seed 24 gives row 5 counted from 0, "a
    // person, 1 VS 1". Adding, removing or moving rows therefore changes what old seeds play. The
    // list is static because every Brawler keeps a reference into it.
    static const std::vector<Kind> kinds{
        {"a bot, 1 VS 1", "login", {}, arena(1, "computer")},
        {"a mission on its map", "mission"},
        {"somebody made up, 1 VS 1", "login", {}, arena(1, "Nova"), "Nova"},
        {"a bot, 2 VS 2", "login", {}, arena(2, "computer")},
        {"a raid of one mech", "login", {"server raid day 2"}, raid},
        {"a person, 1 VS 1", "login", {}, rival(1), "rival"},
        {"a mission without its map", "mission", {HIDDEN}},
        {"a bot, 3 VS 3", "login", {}, arena(3, "computer")},
        {"the Titan", "login", titanComes, titan},
        {"somebody made up, 3 VS 3", "login", {}, arena(3, "Nova"), "Nova"},
        {"a mission of two mechs", "login", {"server campaign ranger 1 5"}, campaign(388)},
        {"a raid of two mechs without a map", "login", {HIDDEN, "server raid day 2", "server raid tier ranger 3"}, raid},
        {"a person, 2 VS 2", "login", {}, rival(2), "rival"},
        {"a mission that the server leads", "mission", {ON_SERVER}},
        {"somebody made up, 2 VS 2", "login", {}, arena(2, "Nova"), "Nova"},
        {"a raid of three mechs", "login", {"server raid day 4", "server raid tier ranger 5"}, raid},
        {"a mission of two mechs without its map", "login", {HIDDEN, "server campaign ranger 1 5"}, campaign(388)},
        {"the Titan, led by the server", "login", with(titanComes, ON_SERVER), titan},
        {"a person, 3 VS 3", "login", {}, rival(3), "rival"},
    };
    return kinds;
}

// Weights count against their sum, not against 100: here it is 99, so tapAction comes 50 times in
// 99.
const Brawler::Habit Brawler::IN_OWN_TURN[]{
    {50, &Brawler::tapAction},      {16, &Brawler::tapTwice},    {4, &Brawler::tapAnyAction}, {8, &Brawler::tapField},
    {5, &Brawler::switchAutopilot}, {6, &Brawler::waitForClock}, {1, &Brawler::askToLeave},   {8, &Brawler::idle},
    {1, &Brawler::loseOpponent},
};
const Brawler::Habit Brawler::IN_OTHERS_TURN[]{
    {40, &Brawler::idle},      {15, &Brawler::tapAnyAction}, {15, &Brawler::tapField},     {5, &Brawler::switchAutopilot},
    {1, &Brawler::askToLeave}, {1, &Brawler::loseOpponent},  {2, &Brawler::delayOpponent},
};

std::string_view Brawler::kindOf(uint64_t seed) { return kinds()[seed % kinds().size()].name; }
// Tells the caller before a Brawler exists whether the driver must have a second one; without it
// the "second" commands of such a battle are unknown to the driver.
bool Brawler::needsSecond(uint64_t seed) { return kinds()[seed % kinds().size()].opponent == "rival"; }

Brawler::Brawler(Game& game, Driver& driver, uint64_t seed, std::ostream& script)
    : _game(game), _driver(driver), _kind(kinds()[seed % kinds().size()]), _dice(seed), _script(script), _referee(make<Referee>(game)) {
    KrPubSub::sub(MESSAGE_UNCAUGHT_ERROR, this, &Brawler::gameFailed);
}

// Only notes the first error; act() throws it once the command is done.
void Brawler::gameFailed(const std::string& error) {
    if (_error.empty()) _error = error;
}

// The line is written and flushed first, so the script also holds the command that failed. The
// checks come after the driver has returned, which is why a "try" in the command can't hide an
// error of the game or a fault of the referee.
void Brawler::act(const std::string& command) {
    _script << command << std::endl;
    _driver.carryOut(command);
    if (!_error.empty()) throw std::runtime_error(_error);
    if (!_referee->fault().empty()) throw std::runtime_error(_referee->fault());
}

void Brawler::brawl() {
    begin();
    const double end = now() + LONGEST_BRAWL;
    // Goes on until the referee has counted a battle and both the battle and the mission's map are
    // closed. When the time is up, goHome() still follows.
    while (_referee->battles() == 0 || isOpen(SCR_BATTLE) || isOpen(SCR_MISSION_BASE_MAP)) {
        if (now() > end) break;
        // Questions come before the other cases, because one may be open over a battle. Seven
        // times in eight the answer is to cancel.
        if (isOpen(SCR_CONFIRMATION))
            act(pick(8) ? "try tap btnCancel" : "try tap btnConfirm"), act("try tap btnOKOnly"), act("wait 1");
        else if (isOpen(SCR_VS))
            pickMechs();
        else if (_referee->isFighting())
            fight();
        else
            leadOn();
    }
    goHome();
}

// To the battle, and from it.

void Brawler::begin() {
    // Plays a prepared road line by line, with `who` before each command, and leaves out those
    // that take pictures.
    const auto play = [this](const std::string& road, const std::string& who) {
        for (const ScriptLine& line : readScript("tests/roads/" + road + ".txt"))
            if (!line.command.starts_with("shot ")) act(who + line.command);
    };
    for (const std::string& order : _kind.orders) act(order);
    play(std::string(_kind.player), "");
    if (_kind.opponent == "rival") {
        play("rival", "second ");
        _referee->ignoreRequests();
    }
    // From 0 to 99 ticks, which at the driver's 0.029 seconds is at most 2.871 seconds.
    act("ticks " + std::to_string(pick(100))); // the game's own chance goes another way each time
    for (const std::string& command : _kind.way) act(command);
}

// One hasty round: a mech is tapped two times in three, "ready" one time in three. brawl() comes
// back here as long as the screen stays open.
void Brawler::pickMechs() {
    if (pick(3)) act("try tap player1PickMech" + std::to_string(1 + pick(3)) + "Button");
    if (!pick(3)) act("try tap btnReady");
    act("wait " + numberText(pick(10) / 10.0));
}

void Brawler::leadOn() {
    static const Commands WAYS{"btnContinue", "btnClose", "btnBuy", "btn1", "btn5"};
    if (isOpen(SCR_MISSION_BASE_MAP) && !isFlown()) act("try tap btnAutopilotOn");
    for (const std::string& way : WAYS) act("try tap " + way);
    // Taps on buttons that aren't there take no time, so without this wait the limit in brawl()
    // might not be reached.
    act("wait 1");
}

/// What the battle has brought is what the server says.
void Brawler::goHome() {
    // The battle is still open here if the time ran out. The buttons are tapped in turn until it
    // closes: autopilot off, quit, confirm and so on.
    if (isOpen(SCR_BATTLE)) act("until no screen screenBattle btnAutopilotOff btnQuit btnConfirm btnContinue btnClose btnAbort btnOKOnly");
    act("until screen screenMainMenu btnContinue btnClose btnAbort btnAbortWithText btnConfirm btnOKOnly btnCancel btnBack");
    act("wait 2");
    Value notes = Value::object();
    if (_kind.opponent != "rival") make<Wanderer>(_game, _driver, 1, _script, notes)->compareBooks();
}

// A battle.

void Brawler::fight() {
    follow(_referee->isOwnTurn() ? std::span<const Habit>(IN_OWN_TURN) : std::span<const Habit>(IN_OTHERS_TURN));
    constexpr double PAUSES[]{0, 0, 0.1, 0.3, 0.6, 1, 2};
    act("wait " + numberText(PAUSES[pick(int(std::size(PAUSES)))]));
}

// Walks along the weights: in the own turn a roll of 60 loses the 50 of tapAction, and the
// remaining 10 is below 16, so it is tapTwice. The roll is less than the sum, so the walk ends
// within the list; the sum must be above zero.
void Brawler::follow(std::span<const Habit> habits) {
    const int all = std::accumulate(habits.begin(), habits.end(), 0, [](int sum, const Habit& habit) { return sum + habit.weight; });
    auto habit = habits.begin();
    for (int chosen = pick(all); chosen >= habit->weight; ++habit) chosen -= habit->weight;
    (this->*habit->follow)();
}

// The buttons as they are at this moment, without those that have no type or whose middle lies
// below the stage. Without a bar the result is empty. The places are copies and may be outdated
// after the next command.
std::vector<Brawler::Place> Brawler::actions() const {
    std::vector<Place> found;
    const auto bar = KrScreensManager::gi()->getScreen<KrScreenBattleInterfaceBottom>(SCR_BATTLE_INTERFACE_BOTTOM);
    for (int number = 1; bar && number <= 10; ++number) {
        const auto* button = dynamic_cast<const KrButtonBattle*>(bar->getMember("btn" + std::to_string(number)));
        if (!button || !button->isOnDisplay() || button->type.empty()) continue;
        const Rect box = button->bounds(nullptr);
        const Point middle{box.x + box.width / 2, box.y + box.height / 2};
        if (middle.y < STAGE_HEIGHT)
            found.push_back({middle, button->type, button->buttonCore->isButtonEnabled(), button->isButtonBlocked()});
    }
    return found;
}

void Brawler::tap(const Place& place) {
    // Must come before the tap, since act() looks for a fault right afterwards. Categories aren't
    // deeds. A disabled button counts as one, for the bar may be unlocked by the time the tap
    // lands.
    if (!place.isBlocked && !std::ranges::count(CATEGORIES, place.type)) _referee->allowDeed();
    // The driver reads just the two numbers; the rest is a note for people.
    act("tap " + tapAt(place.at) + " # " + place.type);
}

// With the autopilot on, it is switched off one time in three. While a step is being chosen, three
// taps in four go to the field. If no button can be used, nothing happens and fight() just waits.
void Brawler::tapAction() {
    if (isFlown() && !pick(3)) return switchAutopilot();
    auto places = actions();
    std::erase_if(places, [](const Place& place) { return place.isBlocked || !place.isEnabled; });
    if (isChoosingStep() && pick(4)) return tapField();
    if (!places.empty()) tap(places[size_t(pick(int(places.size())))]);
}

void Brawler::tapTwice() {
    constexpr double PAUSES[]{0.03, 0.08, 0.15};
    auto places = actions();
    if (places.empty()) return;
    const Place place = places[size_t(pick(int(places.size())))];
    tap(place);
    act("wait " + numberText(PAUSES[pick(int(std::size(PAUSES)))]));
    // Not a second "tap", because Driver::press() would first wait until 320 milliseconds have
    // passed since the last one on this place.
    act("down " + tapAt(place.at));
    act("lift");
}

/// Also one that can't be used now.
void Brawler::tapAnyAction() {
    const auto places = actions();
    if (!places.empty()) tap(places[size_t(pick(int(places.size())))]);
}

bool Brawler::isChoosingStep() const {
    const auto bar = KrScreensManager::gi()->getScreen<KrScreenBattleInterfaceBottom>(SCR_BATTLE_INTERFACE_BOTTOM);
    return bar && bar->isMoveMechToStepActive();
}

// Heights from 190 to 339, across the whole width. It is a deed only while a step is being chosen.
void Brawler::tapField() {
    constexpr int TOP = 190, HEIGHT = 150;
    if (isChoosingStep()) _referee->allowDeed();
    act("tap " + tapAt({double(pick(int(STAGE_WIDTH))), double(TOP + pick(HEIGHT))}) + " # the field");
}

void Brawler::switchAutopilot() { act(isFlown() ? "try tap btnAutopilotOff" : "try tap btnAutopilotOn"); }

/// Until it has run out, or nearly.
void Brawler::waitForClock() {
    constexpr int TENTHS = 30;
    // In tenths of a second: with 12.34 left and a roll of 7, 123.4 - 7 is rounded to 116, a wait
    // of 11.6. Small rolls may round to just after the end, and near the end the wait is cut to 0.
    if (const double left = _referee->secondsLeft(); left > 0)
        act("wait " + numberText(std::max(0., std::round(10 * left - pick(TENTHS)) / 10)));
    tapAction();
}

// Only asks; the question that opens is answered by brawl(), while the battle may go on in
// between.
void Brawler::askToLeave() {
    act("try tap btnQuit");
    act("wait " + numberText(pick(30) / 10.0));
}

void Brawler::idle() { act("wait " + numberText(pick(25) / 10.0)); }

// What the opponent does.

void Brawler::loseOpponent() {
    // It may have left already, hence "try".
    if (!_kind.opponent.empty()) act("try server player " + _kind.opponent + " leaves");
}

void Brawler::delayOpponent() {
    if (_kind.opponent == "Nova") act("try server player Nova waits");
}
