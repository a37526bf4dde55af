/*
 * Has players come into their game on a simulated device, disturbs them on the way and checks that
 * they end in the same state as without the disturbance. Devices prepares each player's store and
 * plays his way once undisturbed, which yields the list of steps and the world to compare with.
 * main then travels the way again for each interruption and each step where it may come. Every
 * start of the game is a Visit in a process of its own, so what one start has to tell the next, or
 * main, goes through journey.json in the store.
 */
#include <cmath>

#include "client/account/InstallationData.h"
#include "client/game/KrDataManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "localserver/ClientLink.h"
#include "localserver/JsonFile.h"
#include "robots/Books.h"
#include "robots/Driver.h"
#include "robots/OwnProcess.h"
#include "robots/Sight.h"
#include "runtime/base/Chance.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/value/Json.h"

#include <algorithm>
#include <iostream>

namespace {
const std::filesystem::path ROADS = "tests/roads", PICTURES = "build/homecoming";
constexpr const char *GUESTS_STORE = "torvaneGuest", *GUESTS_FILE = "torvaneGuest.store";
constexpr const char *RESTART = "restart", *KILL = "kill", *MENU = "home";

/// Whoever has no user name is a guest.
struct Player {
    std::string_view name;
    std::string_view userName = {}, password = {};
    std::string_view predecessor = {}; ///< who has used the device before, and has logged out
    std::string_view past = {};        ///< what he has done before the tutorial: a script of tests/roads
    bool hasPlayedTutorial = true;     ///< up to its last question: what's your name?
    bool registersInGame = false;      ///< and not before
};
constexpr Player PLAYERS[]{
    {"guest"},
    {"registeredBefore", "anna", "quicksand", "", "parts/tutorialInAccount.txt", false},
    {"registeredDuring", "anna", "quicksand"},
    {"registeredAfter", "anna", "quicksand", "", "", true, true},
    {"nextGuest", "", "", "registeredAfter"},
    {"ranger", "ranger", "torvane", "", "", false},
    {"secondAccount", "apprentice", "torvane", "ranger", "", false},
    {"secondPlayer", "", "", "ranger"},
    {"guestAfterGuest", "", "", "guest"},
};

/// When it comes at a request, the answer is lost, too.
struct Interruption {
    std::string_view name;
    std::vector<std::string> lines; ///< as in scripts
    bool asksForPassword = false;   ///< afterwards, whoever has one
    enum Place { Anywhere, AtRequests, InMenu } place = Anywhere;
};
const Interruption INTERRUPTIONS[]{
    {"unanswered", {"server heal"}, false, Interruption::AtRequests},
    {"closed", {RESTART}},
    {"killed", {KILL}},
    {"linkLost", {"server cut", "wait 100", "server heal"}},
    {"kicked", {"server heal", "server push KRV_ERROR_ALREADY_LOGGED_IN", "server drop"}, true},
    {"loggedOut",
     {"server delay logout 1000", "tap 775 20", "wait 1", "tap btnAccounts", "wait 1", "tap btnLogout", "wait 1", "tap btnConfirm",
      RESTART},
     true,
     Interruption::InMenu},
};

/// Steps are requests, by their names, and what the player does. The last one is the menu.
bool comesAt(const Interruption& interruption, const Player& player, std::string_view step) {
    if (interruption.place == Interruption::InMenu && player.userName.empty()) return false; // guests can't log out
    // Actions are script lines with a space, such as "tap btnLogin", while the names of requests
    // have none. The menu's word has none either, so it is ruled out by name.
    const bool isRequest = step != MENU && step.find(' ') == step.npos;
    return interruption.place == Interruption::Anywhere || (interruption.place == Interruption::InMenu ? step == MENU : isRequest);
}

/// From a start of the game until the player is in his own, with one interruption on the way or none.
struct Journey {
    // Held by reference, as Visit holds the Journey: travel keeps both alive until the last start
    // is over.
    const Player& player;
    const Interruption* interruption;
    size_t step; ///< at which it comes
    std::filesystem::path store;
    std::filesystem::path notes() const { return store / "journey.json"; }
};

/// One start of the game.
class Visit {
public:
    explicit Visit(const Journey& journey) : _journey(journey) {
        // Just the first start takes these notes. Later starts find them in the file, so judge
        // compares with the time before the whole journey and not with the last restart.
        if (!_notes.has("before")) {
            _notes.set("before", accounts());
            _notes.set("guest", Store::open(GUESTS_STORE)->data);
        }
        // isInterruptedAt records whatever it is asked about, so the name is compared first to
        // keep this one request out of the steps. While an interruption waits for play to carry it
        // out, further requests are lost as well.
        _game.server->onArrival = [this](std::string_view request) {
            if (request != "KRV_LOBBY_CLIENT_IS_ALIVE" && isInterruptedAt(request)) _game.server->troubleWith(request).isLost = true;
        };
    }
    void play();
    void playOrShowWhere();

private:
    bool isInterruptedAt(std::string_view step);
    bool follow(const std::vector<std::string>& lines);
    std::vector<std::string> answerTo(std::string_view screen) const;
    bool isHome() const;
    bool isRegistered() const { return bool(_game.server->accounts().named(_player.userName)); }
    Ref<Account> whoIsHere() const;
    Value accounts() const; ///< with what they own
    void judge(const Account& here, const Value& accounts) const;

    // The order of these members matters, as they are initialized from top to bottom: _player and
    // _notes need _journey, and _driver needs _game and _player.
    const Journey& _journey;
    const Player& _player = _journey.player;
    Game _game{LocalServer::Ports::Free};
    Driver _driver{_game, PICTURES / _player.name};
    Value _notes = readJsonFile(_journey.notes());
    bool _isInterruptedNow = false;
};

// The name has to be in PLAYERS, because the result of the search is dereferenced without a check.
const Player& playerNamed(std::string_view name) { return *std::ranges::find(PLAYERS, name, &Player::name); }

std::string_view openScreen() {
    if (const std::string_view area = topScreen(); !area.empty()) return area;
    for (const std::string_view dialog : {SCR_PROFILE_ACCOUNTS, SCR_EXTRA_OPTIONS}) // whose buttons listen for themselves
        if (KrScreensManager::gi()->isScreenOpened(dialog)) return dialog;
    return "";
}

/// What the player does where he is.
std::vector<std::string> Visit::answerTo(std::string_view screen) const {
    static const std::map<std::string_view, std::vector<std::string>> ALWAYS{
        {SCR_LOST_CONNECTION, {"tap btnRefresh"}},    {SCR_YES_NO_POPUP, {"key back"}},
        {SCR_WELCOME_LOGIN_AS, {"tap btnTq"}},        {SCR_NEWS, {"tap btnBack"}},
        {SCR_MISSION_WORLD_MAP, {"try tap btnBack"}}, // which the tutorial hides
    };
    if (screen == SCR_CONFIRMATION) {
        const auto guests =
            KrDataManager::gi()->installationData->guests(); // at the first screen, he may be asked whether he is the last one
        // Confirms only if the newest guest on the device bears his name. Otherwise he would go on
        // in the game of the guest before him.
        const bool isHe = !guests.empty() && guests.back().name == _player.name;
        if (KrScreensManager::gi()->isScreenOpened(SCR_WELCOME_NEW_EXISITNG))
            return {isHe ? "try tap btnConfirm" : "try tap btnCancel", "try tap btnOKOnly"};
        return {"try fill txtInput1 " + std::string(_player.name), "try tap btnOKOnly"};
    }
    const std::string name(_player.userName), password(_player.password);
    const Ref<Account> here = whoIsHere();
    // Who registers in the game comes in as a guest first. Once the server knows his user name,
    // wantsToRegister turns false and the same screens get other answers.
    const bool wantsToRegister = _player.registersInGame && !isRegistered(), isGuest = name.empty() || wantsToRegister;
    if (screen == SCR_WELCOME_NEW_EXISITNG) {
        // The account that is already linked may be somebody else's, so it has to bear his name
        // before he goes on with it.
        if (!isGuest && !(here && here->userName == name)) return {"tap btnAlreadyHasAccount"};
        return {"tap btnNewPlayer"};
    }
    if (screen == SCR_WELCOME_LOGIN && name.empty()) return {"tap btnBack"}; // it asks for who was here before
    // The first time, the server doesn't know him yet and he registers. When he comes to this
    // screen again, after an interruption for example, he logs in.
    if (screen == SCR_WELCOME_LOGIN && !isRegistered()) return {"tap btnRegister"};
    if (screen == SCR_WELCOME_LOGIN) return {"fill txtInputUsername " + name, "fill txtInputPassword " + password, "tap btnLogin"};
    if (screen == SCR_REGISTER)
        return {"fill txtInputUsername " + name,
                "fill txtInputPassword " + password,
                "fill txtInputPasswordRepeat " + password,
                "fill txtInputEmail " + name + "@localhost",
                "tap mcVMouseHitArea",
                "tap btnRegister"};
    // The tutorial goes first: until it is over, the main menu gets this answer even from somebody
    // who still wants to register.
    if (screen == SCR_MAIN_MENU && KrTutorialManager::gi()->isTutorialActive()) return {"tap mcCampaignButton"};
    if (screen == SCR_MAIN_MENU && wantsToRegister) return {"tap 775 20"};
    if (screen == SCR_EXTRA_OPTIONS) return {wantsToRegister ? "tap btnAccounts" : "tap btnBack"};
    if (screen == SCR_PROFILE_ACCOUNTS) return {wantsToRegister ? "tap 635 170" : "tap btnBack"};
    const auto found = ALWAYS.find(screen);
    // A screen without an answer gets no lines. play then just lets time pass, until the screen
    // changes or the longest way is exceeded.
    return found == ALWAYS.end() ? std::vector<std::string>() : found->second;
}

Ref<Account> Visit::whoIsHere() const {
    for (const Ref<ClientLink>& link : _game.server->links())
        if (link->account) return link->account;
    return nullptr;
}

bool Visit::isHome() const {
    // Being at the main menu isn't enough: the black screen has to be gone, the socket in use and
    // the tutorial over. Who registers in the game isn't home before the server knows him.
    return openScreen() == SCR_MAIN_MENU && !KrScreensManager::gi()->screenBlack()->isActive() && KrRemoteManager::gi()->useSocket() &&
           !KrTutorialManager::gi()->isTutorialActive() && (!_player.registersInGame || isRegistered());
}

// Both judge and main compare these books, so whatever may differ between two runs by time alone
// has to be left out here. Of the password, it says only whether there is one.
Value Visit::accounts() const {
    Value books = booksOfServer(*_game.server);
    for (const Ref<Account>& account : _game.server->accounts().all()) {
        Value& book = books.at(account->userName);
        for (const char* name : {"battleCredits", "base", "clan", "ladderProgress"}) book.remove(name); // what changes with time
        book.set("name", account->profile()["name"]);
        book.set("email", account->email);
        book.set("hasPassword", !account->hashedPassword().empty());
    }
    return books;
}

/// What has to hold for everybody, whatever has happened on the way.
void Visit::judge(const Account& here, const Value& accounts) const {
    // A guest has to be in an account without a password that wasn't there before the journey.
    // Anybody else has to be in the one with his user name.
    const bool isNew = here.hashedPassword().empty() && !_notes["before"].has(here.userName);
    const bool isRight = _player.userName.empty() ? isNew : here.userName == _player.userName;
    if (!isRight) throw std::runtime_error("he is in the game of " + here.userName);
    // The mark is taken away by "tap btnLogin" alone. If it is still there, he has come in without
    // logging in again.
    if (_notes.has("mustLogIn")) throw std::runtime_error("nobody has asked for the password");
    for (const auto& [name, before] : _notes["before"].fields())
        if (const std::string change = differences(before, accounts[name]); name != here.userName && !change.empty())
            throw std::runtime_error(std::string(name) + " isn't the same: " + change);
    // A lower limit: he may have more XP and items than the guest's store had at the first start,
    // but not less.
    const Value &guest = _notes["guest"], &book = accounts[here.userName];
    if (book["XP"].toInt() < guest["profile"]["XP"].toInt() || book["items"].size() < guest["items"].size())
        throw std::runtime_error("what the tutorial has brought is lost");
}

// Adds the step to the notes and says whether an interruption is due. Steps count from 1, over all
// starts of the journey. The number fits once, so an interruption at step 3 doesn't come again
// after a restart, when the notes already hold three steps. Step 0, as used for the undisturbed
// way, never fits.
bool Visit::isInterruptedAt(std::string_view step) {
    _notes.at("steps").add(step);
    const bool isNow = _journey.interruption && _notes["steps"].size() == _journey.step;
    return _isInterruptedNow = _isInterruptedNow || isNow;
}

/// Until the game is closed: then it's false.
bool Visit::follow(const std::vector<std::string>& lines) {
    for (const std::string& line : lines) {
        // The notes have to be written before the game ends, since the next start knows nothing
        // else of this one. At KILL the process ends on the spot, without any destructors.
        if (line == RESTART || line == KILL) writeJsonFile(_journey.notes(), _notes);
        if (line == KILL) std::_Exit(0);
        if (line == RESTART) return false;
        if (line == "tap btnLogin") _notes.remove("mustLogIn");
        _driver.carryOut(line);
    }
    return true;
}

void Visit::play() {
    constexpr double TICK = 29, LONGEST_WAY = 300'000;
    constexpr int TICKS_BETWEEN_TAPS = 35;
    const double start = Loop::current().now();
    // As soon as he is home, the condition itself records the menu as a step. If an interruption
    // is due there, the loop goes on and he has to find his way home again.
    for (int ticks = 1; !isHome() || isInterruptedAt(MENU); ++ticks) {
        if (Loop::current().now() > start + LONGEST_WAY)
            throw std::runtime_error("the way ends at \"" + std::string(openScreen()) + "\", after " + writeJson(_notes["steps"]));
        // Takes the interruption and clears the mark at once, so that it is carried out a single
        // time.
        if (std::exchange(_isInterruptedNow, false)) {
            const Interruption& interruption = *_journey.interruption;
            const Ref<Account> here = whoIsHere();
            // Has to be noted before the lines are followed, because they may end with a restart,
            // which writes the notes.
            if (interruption.asksForPassword && here && !here->hashedPassword().empty()) _notes.set("mustLogIn", true);
            if (!follow(interruption.lines)) return;
        }
        Loop::current().advance(TICK);
        // He looks at the screen at every 35th tick, which is after 35 * 29 = 1015 of the loop's
        // time, and does nothing while the black screen is active.
        if (ticks % TICKS_BETWEEN_TAPS != 0 || KrScreensManager::gi()->screenBlack()->isActive()) continue;
        const auto lines = answerTo(openScreen());
        if (!lines.empty() && !follow(lines)) return;
        // Of an answer with several lines, just the last one counts as a step. Filling in a form
        // and sending it is one step, named after the tap that sends it.
        if (!lines.empty()) isInterruptedAt(lines.back());
    }
    const Value accounts = this->accounts();
    judge(*whoIsHere(), accounts);
    // "world" is the sign of arrival: travel starts the game again as long as the notes lack it.
    _notes.set("world", Value::object({{"accounts", accounts}, {"here", whoIsHere()->userName}}));
    writeJsonFile(_journey.notes(), _notes);
}

/// The last picture shows what went wrong.
void Visit::playOrShowWhere() {
    try {
        play();
    } catch (...) {
        // The picture is taken while the game still exists. Then the exception goes on, so that
        // the failure isn't hidden from inGame.
        _driver.carryOut("shot failed.png");
        throw;
    }
}

// The process keeps the shared state of one start from reaching the next; what has to last goes
// into the store. The fixed seed makes chance the same in each start, so that a step's number in
// the undisturbed way fits the interrupted one.
bool inGame(const std::filesystem::path& store, const std::function<void()>& play) {
    return inOwnProcess([&] {
        Store::useFolder(store);
        seedChance(1);
        const Loop loop(Loop::Time::Virtual);
        play();
    });
}

bool playRoad(const std::filesystem::path& road, const std::filesystem::path& store) {
    return inGame(store, [&] {
        Game game(LocalServer::Ports::Free);
        Driver(game, PICTURES / road.stem()).run(readScript(ROADS / road));
    });
}

// Empties the target first, so nothing of an earlier journey stays behind. If the source doesn't
// exist, the target is an empty folder.
void copyFolder(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::remove_all(to);
    std::filesystem::create_directories(to);
    if (std::filesystem::exists(from)) std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

/// The device as each player finds it, and his game as it is without an interruption.
class Devices {
public:
    std::filesystem::path before(const Player& player);
    const Value& home(const Player& player);
    Value travel(const Player& player, const Interruption* interruption, size_t step); ///< the world at the end; absent if he is lost

private:
    std::filesystem::path tutorial();

    const TemporaryFolder _folder;
    // The keys are views of the names in PLAYERS, which last as long as the program. Adding to a
    // map moves no other entry, so references from home() stay valid.
    std::map<std::string_view, Value> _homes;
};

/// Played once. What a guest has reached lies in a store of its own, whoever has used the device before.
std::filesystem::path Devices::tutorial() {
    const auto folder = _folder / "tutorial";
    // The folder itself is the sign that the tutorial has been played, so later calls go straight
    // to the file.
    const bool isPlayed = std::filesystem::exists(folder) || playRoad("parts/tutorial.txt", folder);
    if (!isPlayed) throw std::runtime_error("the tutorial can't be played");
    return folder / GUESTS_FILE;
}

std::filesystem::path Devices::before(const Player& player) {
    const auto folder = _folder / player.name / "before";
    if (std::filesystem::exists(folder)) return folder;
    if (!player.predecessor.empty()) {
        // Makes sure that the predecessor's "home" folder has been played before it is copied.
        // This can lead through home, travel and before again, so predecessors must not form a
        // circle.
        home(playerNamed(player.predecessor));
        copyFolder(_folder / player.predecessor / "home", folder);
        playRoad(playerNamed(player.predecessor).userName.empty() ? "parts/rangerAfterGuest.txt" : "parts/unheardLogout.txt", folder);
    }
    if (!player.past.empty()) playRoad(player.past, folder);
    // A player without predecessor and past, such as "ranger", has no folder until now. It is
    // needed for copying the file, and its existence spares the next call all this work.
    std::filesystem::create_directories(folder);
    // Comes last and overwrites, because the predecessor's device may hold a guest's store of its
    // own.
    if (player.hasPlayedTutorial)
        std::filesystem::copy_file(tutorial(), folder / GUESTS_FILE, std::filesystem::copy_options::overwrite_existing);
    return folder;
}

const Value& Devices::home(const Player& player) {
    const auto known = _homes.find(player.name);
    // An absent result is kept, too, so a way that has failed isn't played again.
    return known != _homes.end() ? known->second : _homes[player.name] = travel(player, nullptr, 0);
}

Value Devices::travel(const Player& player, const Interruption* interruption, size_t step) {
    constexpr int MOST_STARTS = 4;
    const Journey journey{player, interruption, step, _folder / player.name / (interruption ? "interrupted" : "home")};
    // The folder is used again for each interruption, so every journey begins with a fresh copy of
    // the device.
    copyFolder(before(player), journey.store);
    // A copy of a predecessor's home brings his journey.json along. With it, the steps and the
    // world of the wrong player would count.
    std::filesystem::remove(journey.notes());
    // A start that ends without "world" was closed or killed on the way, and the next one goes on
    // from its notes. "killed" at step 3 takes two starts if all goes well: one up to the kill,
    // one to the menu.
    for (int start = 0; start < MOST_STARTS; ++start) {
        if (!inGame(journey.store, [&] { Visit(journey).playOrShowWhere(); })) return {};
        const Value notes = readJsonFile(journey.notes());
        if (notes.has("world")) return notes;
    }
    std::cerr << "he starts the game again and again" << std::endl;
    return {};
}
}

/// homecoming [PLAYER [INTERRUPTION [STEP]]]: has players come into their game, and interrupts each of them at each step of the way.
/// Afterwards everybody has to be in his own game, with all that he owns, and nobody else has lost anything.
int main(int count, char** arguments) {
    // A word that isn't given chooses everything. Without arguments, all players meet all
    // interruptions at each step where these may come.
    const auto isChosen = [&](int place, const auto& name) { return count <= place || arguments[place] == std::string(name); };
    if (std::ranges::none_of(PLAYERS, [&](const Player& player) { return isChosen(1, player.name); })) {
        std::cout << "nobody of that name comes; the players are";
        for (const Player& player : PLAYERS) std::cout << " " << player.name;
        std::cout << std::endl;
        return 2;
    }
    Devices devices;
    int failures = 0, interrupted = 0;
    const auto tell = [&](const std::string& what, const std::string& fault) {
        std::cout << what << (fault.empty() ? ": fine" : ": FAILED: " + fault) << std::endl;
        failures += !fault.empty();
    };
    for (const Player& player : PLAYERS) {
        if (!isChosen(1, player.name)) continue;
        const Value& home = devices.home(player);
        tell(std::string(player.name), home.isAbsent() ? "doesn't get there" : "");
        // Without his undisturbed way there are neither steps to interrupt nor a world to compare
        // with.
        if (home.isAbsent()) continue;
        for (const Interruption& interruption : INTERRUPTIONS) {
            if (!isChosen(2, interruption.name)) continue;
            const Value& steps = home["steps"];
            for (size_t step = 1; step <= steps.size(); ++step) {
                if (!comesAt(interruption, player, steps[step - 1].text())) continue;
                // The step may be given by its number or by its text, and a text chooses each step
                // that reads the same.
                if (!isChosen(3, std::to_string(step)) && !isChosen(3, steps[step - 1].toText())) continue;
                ++interrupted;
                const Value there = devices.travel(player, &interruption, step);
                tell(std::string(player.name) + " " + std::string(interruption.name) + " " + std::to_string(step) + " (" +
                         steps[step - 1].toText() + ")",
                     there.isAbsent() ? "doesn't get there" : differences(home["world"], there["world"]));
            }
        }
    }
    // If the undisturbed way has failed, there was nothing to interrupt, so the failure is
    // reported and not the choice of names.
    if (interrupted == 0 && failures == 0) {
        std::cout << "nothing of that name interrupts him there; the interruptions are";
        for (const Interruption& interruption : INTERRUPTIONS) std::cout << " " << interruption.name;
        std::cout << std::endl;
        return 2;
    }
    // 1 after any failure, 0 if all went well; 2 is kept for words that choose nothing.
    return failures > 0;
}
