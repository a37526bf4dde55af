/*
 * Plays scripted roads through the game and, at their moments, lets something unexpected happen to
 * a copy of the running program. The main process plans pairs of road and beginning, and its jobs
 * draw them from a counter in shared memory. Road plays the script line by line; after a line
 * meetAll() picks the events, and tryOut() runs each in a process of its own, where judge() sends
 * the player home and notes what there is to see. The notes come back through a JSON file in the
 * road's folder, and faultsOf() weighs them, if need be against a second copy to which nothing
 * happened. The store on disk is shared by road and copy, so it is put back after each try.
 */
#include "client/account/LoginData.h"
#include "client/game/KrDataManager.h"
#include "client/game/KrPlayerData.h"
#include "client/game/KrPlayerProfile.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/shop/IconAndText.h"
#include "client/tutorial/KrTutorialManager.h"
#include "client/upgrade/levels/KrLevelUpData.h"
#include "client/upgrade/levels/KrLevelUpManager.h"
#include "localserver/JsonFile.h"
#include "localserver/shop/ItemBoxes.h"
#include "localserver/shop/Offers.h"
#include "robots/Books.h"
#include "robots/HomeGoer.h"
#include "robots/KeptFolder.h"
#include "robots/OwnProcess.h"
#include "runtime/base/Chance.h"
#include "runtime/net/LocalTraffic.h"
#include "runtime/store/Store.h"
#include "runtime/store/TemporaryFolder.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Numbers.h"

#include <algorithm>
#include <atomic>
#include <iostream>
#include <set>
#include <sys/mman.h>
#include <unistd.h>

namespace {
using Commands = std::vector<std::string>;
const std::filesystem::path ROADS = "tests/roads", PICTURES = "build/meetings";
constexpr std::string_view RESTARTED = "--restarted", RESTART = "restart", KILL = "kill";
// The copy of the program writes FOUND and the road reads it. AGAIN is a copy of STORE for a
// program that is started anew.
constexpr const char *STORE = "store", *AGAIN = "again", *FOUND = "found.json"; // in a road's own folder
constexpr unsigned LONGEST_CASE = 200;                                          // of the machine's own seconds
constexpr double DAY = 86'400, SOON = 5;                                        // seconds: what ends, ends so soon

// What may happen.

Ref<Account> playersAccount(Game& game) {
    // Null without a server, or while the client doesn't use its socket. Most events take that as
    // no occasion.
    const bool isOnline = game.server && KrRemoteManager::gi()->useSocket();
    return isOnline ? game.server->accounts().withID(KrDataManager::gi()->loginData->userID) : nullptr;
}
/// As long as the tutorial lasts, the player's things aren't the account's.
bool isOfGuest() { return KrDataManager::gi()->player1PlayerID != KrDataManager::ONLINE_PLAYER_ID; }
/// None before there is a player.
const KrPlayerProfile* profile() {
    const KrDataManager& data = *KrDataManager::gi();
    return data.hasPlayerProfile() ? data.myProfile().get() : nullptr;
}

/// The player looks at the same thing meanwhile, or the device sleeps when it takes too long.
Commands waitUntil(double end) {
    constexpr double LONGEST_LOOK = 1500;
    // Stops 5 seconds early, and the last wait of 20 then crosses the end. An end 1000 seconds
    // away gives "wait 995"; one 43,205 seconds away is beyond 1500 and gives "sleep 0.5", as
    // sleep counts in days. An end that is already near or past gives 0.
    const double seconds = std::max(end - worldTime() - SOON, 0.);
    return {seconds > LONGEST_LOOK ? "sleep " + numberText(seconds / DAY) : "wait " + numberText(seconds), "wait 20"};
}

double midnight() { return (worldDay() + 1) * DAY; }
/// The player hears of it with the next login.
Commands untilSaleBegins(const Account&) { return {"sleep " + numberText((midnight() + SOON - worldTime()) / DAY), "server drop"}; }

/// Of a sale, or of a box at a lower price for this player: what ends first.
Commands untilSaleEnds(const Account& account) {
    // Infinity stands for nothing that ends.
    double end = std::numeric_limits<double>::infinity();
    const auto consider = [&](double time) {
        // What is over already doesn't count; a missing date is read as 0 and drops out here, too.
        if (time > worldTime()) end = std::min(end, time);
    };
    // The duration is in hours: a start at 1000 with a duration of 2 ends at 8200.
    if (const Value sale = saleFor(account); sale.isObject()) consider(sale["startDate"].toReal(0) + 3600 * sale["duration"].toReal(0));
    if (const Value offer = personalOffer(account); offer.isObject()) consider(offer["end"].toReal(0));
    // No commands mean to tryOut() that there is no occasion for the event.
    return std::isinf(end) ? Commands() : waitUntil(end);
}

Commands saleEnds(const Account& player) {
    return topScreen() == SCR_GLOBAL_SHOP || topScreen() == SCR_SHOP_ITEM_INFO ? untilSaleEnds(player) : Commands();
}
/// The player looks at what is in it.
Commands saleEndsOverCard(const Account& player) {
    Commands commands = topScreen() == SCR_GLOBAL_SHOP ? untilSaleEnds(player) : Commands();
    // Goes in front, so that the card is open during the wait. That wait was reckoned before:
    // these commands use up 3 of the 5 seconds that SOON leaves, and the card still opens before
    // the end.
    if (!commands.empty()) commands.insert(commands.begin(), {"drag 700 300 100 300", "wait 2", "tap 700 300", "wait 1"});
    return commands;
}
/// Where the player can.
Commands chooseLanguage() {
    // During the tutorial a single clip may be the only one to react, and then the taps through
    // the options would lead nowhere.
    if (topScreen() == SCR_MAIN_MENU && !KrTutorialManager::gi()->onlyClickableClip)
        return {"tap mcOptionsButton", "wait 1.5", "tap btnSettings", "wait 1", "tap btnLanguages", "wait 1",
                "tap btnLang5",        "wait 1",   "tap btnBack",     "wait 1", "tap btnBack"};
    const bool isOffered = topScreen() == SCR_PROFILE_OPTIONS || topScreen() == SCR_WELCOME_NEW_EXISITNG;
    return isOffered ? Commands{"tap btnLanguages", "wait 1", "tap btnLang5", "wait 1"} : Commands();
}

/// The server doesn't know of it.
void levelUp(Game&, const Account&) {
    // Needs a profile, whose level it raises by one. Only the client is told, which is why
    // faultsOf() doesn't compare the amounts after this event.
    KrLevelUpManager::gi()->keep(KrLevelUpData::create(
        Value::object({{"newLevel", profile()->level + 1}, {"battleCreditsMax", 20}, {"reward", Value::object({{"gold", 1500}})}})));
}
void giveBox(Game& game, Account& player) {
    // The account gets the box before the client hears of it, so the client can ask for it at
    // once.
    addUnclaimedBox(player, 1, 1);
    game.server->tell(player, "KRV_CLAN_WIN_REWARD", Value::object({{"rewardType", "boost"}, {"rewardValue", 1}}));
}

/// How the road could have begun: what comes before its first line.
const std::vector<std::pair<std::string_view, Commands>> BEGINNINGS{
    {"plain", {}},
    {"registered", {}}, // before the tutorial
    {"member", {"server member ranger asks Iron Choir", "server clan Iron Choir accepts ranger"}},
    {"evening", {"sleep 0.985"}},
    {"goldSale", {"sleep 3.985"}},
    {"boxSale", {"sleep 10.985"}},
    {"beforeGoldSale", {"sleep 1.985"}},
    {"beforeMechSale", {"sleep 5.985"}},
    {"beforeBoxSale", {"sleep 8.985"}},
    {"beforePremiumSale", {"sleep 11.985"}},
};

/// It doesn't happen where it has no commands.
struct Event {
    std::string_view name;
    // The event is tried only on roads that are played from one of these; plan() drops a beginning
    // that no wanted event names.
    std::vector<std::string_view> beginnings;
    // Asked in the copy at the very moment, and may change the game itself before it answers.
    std::function<Commands(Game&)> commands; ///< for the Driver
    bool makesPlayerBuy = false;             ///< afterwards, at the prices that stand there
};

Commands toOnlinePlayer(Game& game, const std::function<Commands(Account&)>& commands) {
    const Ref<Account> player = playersAccount(game);
    return player ? commands(*player) : Commands();
}
// This and the next three turn commands or functions into what an Event holds. They capture by
// copy, because the result lives on in EVENTS after the argument is gone.
auto always(const Commands& commands) {
    return [=](Game&) { return commands; };
}
auto online(const Commands& commands) {
    return [=](Game& game) { return playersAccount(game) ? commands : Commands(); };
}
// Does its work directly on the game instead of through the Driver. It still answers a command
// that does nothing, since an empty answer would mean that nothing happened.
template<class Deed> auto deed(const Deed& deed) {
    return [=](Game& game) {
        return toOnlinePlayer(game, [&](Account& player) {
            deed(game, player);
            return Commands{"wait 0"};
        });
    };
}
// For commands that depend on the account or the time, and so can't be written down before the
// moment has come.
template<class Choice> auto where(const Choice& choice) {
    return [=](Game& game) { return toOnlinePlayer(game, choice); };
}

/// The server closes whatever it can while the player is there.
const Commands CLOSING{"server set raidEnabled 0",
                       "server set kinEnabled 0",
                       "server set enableBaseBuilding 0",
                       "server set clanBossEnabled 0",
                       "server set clanWarsEnabled 0",
                       "server set showClanButtonInMainMenu 0",
                       "server set mechBuildsMinXPLevel 999",
                       "server set useMechsShop 0",
                       "server set useCampaignChat 0",
                       "server set use3V3Campaign 0",
                       "server set enableAutopilot 0",
                       "server drop"};

// CLOSING is copied when this table is built, so it has to stay above it. The names double as
// words for the command line and have to differ from each other. RESTART is more than its
// commands: tryOut() knows it by name and starts the program anew.
const Event EVENTS[]{
    {"back", {"plain", "registered"}, always({"key back"})},
    {"backTwice", {"plain"}, always({"key back", "wait 1", "key back"})},
    {"relogin", {"plain", "registered"}, always({"server cut", "wait 4", "server heal"})},
    {"blink", {"plain", "registered"}, always({"server drop"})}, // what was on its way goes on during the login
    {"closed", {"plain", "member"}, online(CLOSING)},
    {"lostForGood", {"plain", "registered"}, always({"server cut", "wait 130", "server heal", "wait 2", "try tap btnRefresh"})},
    {RESTART, {"plain", "registered"}, always({"wait 0"})}, // until the server has written down what it has just done
    {"background", {"plain"}, always({"device appDeactivated", "device appSuspended", "sleep 0.01", "device appActivated"})},
    {"sleep", {"plain"}, always({"sleep 0.375"})},
    {"pause", {"plain"}, always({"wait 1200"})},
    {"language", {"plain"}, [](Game&) { return chooseLanguage(); }},
    {"notice", {"plain"}, online({R"(server push KRV_SERVER_MESSAGE {"text": "There will be a tournament tonight"})"})},
    {"restartNotice", {"plain"}, where([](const Account&) -> Commands {
         return {"server push SERVER_RESTART_TIME_UPDATE {\"serverRestartTimeDisplay\": " + numberText(worldTime() + 300) + "}"};
     })},
    {"invitation", {"plain"}, online({"server player Comet invites"})},
    {"levelUp", {"plain"}, deed(levelUp)},
    {"gift", {"plain"}, deed(giveBox)},
    {"kicked", {"member"}, where([](const Account& player) -> Commands { return {"server clan Iron Choir kicks " + player.userName}; })},
    {"midnight", {"evening"}, where([](const Account&) { return waitUntil(midnight()); })},
    {"saleBegins", {"beforeGoldSale", "beforeMechSale", "beforeBoxSale", "beforePremiumSale"}, where(untilSaleBegins), true},
    {"saleEnds", {"goldSale", "boxSale"}, where(saleEnds), true},
    {"saleEndsOverCard", {"goldSale", "boxSale"}, where(saleEndsOverCard), true},
};

// What becomes of it.

/// What the account has, or the guest on this device.
Value possessions(Game& game) {
    // Empty before there is a player. Level and items come from the server's books once the
    // account owns them, and before that from the client; the tutorial's level is the client's in
    // both cases.
    const KrDataManager& data = *KrDataManager::gi();
    if (!profile() || !data.myPlayerData()) return {};
    const Ref<Account> account = playersAccount(game);
    const Value books = account && !isOfGuest() ? booksOfServer(*game.server)[account->userName] : Value();
    return Value::object({{"who", account ? account->userName : ""},
                          {"level", books.isObject() ? books["level"] : Value(profile()->level)},
                          {"tutorial", profile()->tutorialLevel},
                          {"items", books.isObject() ? int(books["items"].size()) : int(data.myPlayerData()->items.size())}});
}

std::string wrongAmounts(Game& game) {
    const Ref<Account> account = playersAccount(game);
    // An empty answer means that nothing is wrong, which includes that there is nothing to
    // compare.
    if (!account || isOfGuest()) return "";
    if (!KrDataManager::gi()->myPlayerData()) return "the player has nothing";
    return differences(booksOfServer(*game.server)[account->userName], booksOfClient());
}

// Listens from its making on and refers to the player, who has to outlive it; judge() therefore
// makes the player first.
struct Errors final : Object {
    explicit Errors(const HomeGoer& player) : _player(player) { KrPubSub::sub(MESSAGE_UNCAUGHT_ERROR, this, &Errors::failed); }
    std::string text;

private:
    void failed(const std::string& error) {
        // Keeps the first error only, together with where it happened, as later ones may just
        // follow from it.
        if (text.empty()) text = error + ", after \"" + _player.lastTap() + "\" on " + whatIsOpen();
    }
    const HomeGoer& _player;
};

/// What an open card costs has to be what the server takes. Answers what isn't so.
std::string buyOpenCard(Game& game, const Account& account, HomeGoer& player) {
    if (!KrScreensManager::gi()->isScreenOpened(SCR_SHOP_ITEM_INFO)) return "";
    std::string price = KrScreensManager::gi()->getScreen(SCR_SHOP_ITEM_INFO)->find<IconAndText>("mcPriceWithIcon")->textField.text();
    // "1,200" has to become "1200" before it can be compared as a number.
    std::erase(price, ',');
    const Value before = booksOfServer(*game.server)[account.userName];
    player.tryTaps({"btnBuy"}, 3);
    const Value after = booksOfServer(*game.server)[account.userName];
    const int tokens = before["tokens"].toInt() - after["tokens"].toInt(), gold = before["gold"].toInt() - after["gold"].toInt();
    // Tokens count first. Gold counts only when it became less, since a purchase may also bring
    // some: from 100 to 400 is -300 and becomes 0.
    const int paid = tokens != 0 ? tokens : std::max(gold, 0);
    // With nothing paid there is nothing to compare, as when the purchase didn't come about. A
    // card that shows 250 while the gold falls from 500 to 300 gives "250 shown, 200 paid; ".
    return paid == 0 || Value(price).toInt() == paid ? "" : price + " shown, " + std::to_string(paid) + " paid; ";
}

/// An open card, else one of each of the shop's sections.
std::string buyAsShown(Game& game, HomeGoer& player) {
    const Ref<Account> account = playersAccount(game);
    const auto isOpen = [](std::string_view screen) { return KrScreensManager::gi()->isScreenOpened(screen); };
    // With a card open, just that one is bought: its price is what the event may have made out of
    // date.
    if (!account || isOpen(SCR_SHOP_ITEM_INFO)) return account ? buyOpenCard(game, *account, player) : "";
    std::string wrong;
    for (const char* section : {"350 75", "655 75", "503 75", "275 75"}) {
        // A purchase can lead out of the shop, and the places below mean something else on other
        // screens.
        if (!isOpen(SCR_GLOBAL_SHOP)) break;
        player.tryTaps({section, "330 300"}, 1.5);
        wrong += buyOpenCard(game, *account, player);
        // Puts away what the purchase has left open, before the next section is tapped.
        player.tryTaps({"btnOKOnly", "btnClose", "btnNo"}, 1);
    }
    return wrong;
}

/// Goes home, and notes what there is to be seen.
void judge(Game& game, Driver& driver, Value& found) {
    constexpr double PATIENCE = 8;
    const auto show = [&](const std::string& beginning) {
        // Only tryOut() with a certain place sets a picture's name; otherwise nothing is drawn.
        if (found.has("picture")) driver.carryOut("shot " + beginning + found["picture"].toText());
    };
    HomeGoer player(game, driver);
    const auto errors = make<Errors>(player);
    // An event like "lostForGood" or the road itself may have cut the connection; the way home is
    // judged with a working one.
    if (game.server) game.server->heal(); // of the road's own troubles
    player.act("wait " + numberText(PATIENCE));
    found.set("after", whatIsOpen());
    show("");
    // Has to come before the way home, which would leave the shop or the open card.
    if (found["isBuying"].toBool()) found.set("prices", buyAsShown(game, player));
    const bool isHome = player.goHome();
    found.set("isHome", isHome);
    if (isHome) {
        // A difference is looked at twice: client and server may just be exchanging something, and
        // only what remains after 20 seconds is noted below.
        if (!wrongAmounts(game).empty()) player.act("wait 20"); // something may be under way
        found.set("has", possessions(game));
        found.set("amounts", wrongAmounts(game));
    } else
        found.set("end", whatIsOpen());
    show("end.");
    // Empty when the player finds nothing to tap; faultsOf() reads that as being stuck.
    found.set("wayOn", isHome ? player.wayOn() : player.helpfulTap());
    // Noted last, so that errors on the way home are in it as well.
    found.set("errors", errors->text);
}

/// What is wrong, and isn't so when nothing happens.
std::string faultsOf(const Value& found, const Value& usual) {
    // An empty usual is the strictest measure, as it excuses nothing. meetAll() asks that way
    // first, and once more with the control run when there are faults.
    std::string faults;
    const auto add = [&](const std::string& fault) { faults += (faults.empty() ? "" : "; ") + fault; };
    // An error or a wrong price counts only when the control run has none of its own; the texts
    // needn't be the same.
    const auto isNew = [&](const char* name) { return !found[name].text().empty() && usual[name].text().empty(); };
    // Nothing after the stop was noted, so the rest can't be judged. When the control run stops as
    // well, the event isn't to blame.
    if (found.has("stopped")) return usual.has("stopped") ? "" : found["stopped"].toText();
    const bool isHome = found["isHome"].toBool(), leadsOn = !found["wayOn"].text().empty();
    // Without a control run the player is expected to get home and to find a way on from there.
    const bool isUsuallyHome = !usual.has("isHome") || usual["isHome"].toBool();
    const bool usuallyLeadsOn = !usual.has("isHome") || !usual["wayOn"].text().empty();
    // Not getting home is a fault if it works otherwise. If it never does from here, as in the
    // midst of a battle, it is still one when nothing leads on although something usually does.
    if (!isHome && (isUsuallyHome || (!leadsOn && usuallyLeadsOn)))
        add((leadsOn ? "no way home from " : "stuck at ") + found["end"].toText());
    if (isHome && !leadsOn && usuallyLeadsOn) add("nothing leads on from home");
    if (isNew("prices")) add("wrong prices: " + found["prices"].toText());
    if (isNew("errors")) add(found["errors"].toText());
    if (!isHome || !found["has"].isObject()) return faults; // who logs out is home, too

    const bool knowsServer = found["event"].text() != "levelUp";
    if (knowsServer && isNew("amounts")) add("the player sees wrong amounts: " + found["amounts"].toText());
    // Compares what was there before the event with what is there at home. A level that goes from
    // 5 to 4 is a fault, unless the control run ends below 5, too.
    const Value &had = found["had"], &has = found["has"];
    for (const char* name : {"level", "tutorial"})
        if (has[name].toInt() < had[name].toInt() && (!usual.has("has") || usual["has"][name].toInt() >= had[name].toInt()))
            add(std::string(name) + " " + had[name].toText() + " is now " + has[name].toText());
    // A guest has an empty name and may become somebody; a player with a name has to keep it.
    if (!had["who"].text().empty() && has["who"].text() != had["who"].text() &&
        (!usual.has("has") || usual["has"]["who"].text() == had["who"].text()))
        add(had["who"].toText() + " is now " + has["who"].toText());
    return faults;
}

/// In a copy of the program, which ends with it.
[[noreturn]] void judgeAndEnd(Game& game, Driver& driver, Value found, const std::filesystem::path& folder) {
    try {
        judge(game, driver, found);
    } catch (const std::exception& error) {
        // What was noted until then stays in found, but faultsOf() looks at the stop first.
        found.set("stopped", error.what());
    }
    writeJsonFile(folder / FOUND, found);
    // Leaves without destructors: the copy holds the same objects as the road, such as its
    // TemporaryFolder, and the road still needs what they stand for.
    std::_Exit(0);
}

/// The program as it starts after it was killed: nothing is left but what it has stored.
[[noreturn]] void startAgain(const std::filesystem::path& folder, const std::filesystem::path& pictures, Value found) {
    // An earlier restart on this road may have left its folder, and its files must not mix with
    // the new ones.
    std::filesystem::remove_all(folder / AGAIN);
    std::filesystem::copy(folder / STORE, folder / AGAIN, std::filesystem::copy_options::recursive);
    // The new program keeps nothing of the memory, so what was noted before the event travels in
    // the file that later takes the result.
    writeJsonFile(folder / FOUND, found);
    // Takes the place of this process under the same number, so the road goes on waiting for it
    // and the alarm set in tryOut() still runs. The arguments make the count of 4 that main()
    // looks for. It returns only when it fails.
    execl("/proc/self/exe", "meetings", RESTARTED.data(), folder.c_str(), pictures.c_str(), nullptr);
    throw std::system_error(errno, std::generic_category(), "the program can't start again");
}
[[noreturn]] void goOnAfterStart(const std::filesystem::path& folder, const std::filesystem::path& pictures) {
    // The store has to be chosen before the Game is made, as in playPart().
    Store::useFolder(folder / AGAIN);
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, pictures);
    judgeAndEnd(game, driver, readJsonFile(folder / FOUND), folder);
}

// Which moments.

/// What all that play roads know together.
struct Progress {
    // Lies in memory that several processes share, so its counters are atomic. nextRoad is an
    // index into the plan.
    std::atomic<size_t> nextRoad, cases, faults;
    // About four million counters, found by a hash. Two different moments can fall on the same
    // one, and then the later may be passed over.
    std::array<std::atomic<uint8_t>, 1 << 22> met; ///< how often an event has come at moments that look alike
    // Has to be called before the first process is started: those started later inherit the
    // mapping, while one made in a child would be its own. Fresh anonymous memory is zero, so the
    // counters start at 0 without a constructor.
    static Progress& shared() {
        static void* const memory = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        return *static_cast<Progress*>(memory);
    }
};

/// Without numbers, which may count.
std::string wordsOf(std::string text) {
    // "Ends in 12:30" and "Ends in 9:05" both become "Ends in ", so a clock that runs doesn't make
    // a new moment.
    std::erase_if(text, [](char letter) { return std::string_view("0123456789,.%:").find(letter) != std::string_view::npos; });
    return text;
}

/// What tells one moment from another. After a tap something is just beginning.
std::string looks(const std::string& command) {
    // Screens that don't make a moment a different one, whether they are open or not.
    static const std::set<std::string_view> BESIDE{SCR_BLACK, SCR_TOP_BAR, SCR_QUEST_STATUS_UPDATE, SCR_SPECIAL_OFFERS};
    // Sorted, so that the order in which the screens were opened makes no difference.
    std::set<std::string> open;
    for (const std::string& screen : KrScreensManager::gi()->getOpenedScreens())
        if (!BESIDE.contains(screen)) open.insert(screen);
    // Other commands, such as "wait 3", leave this empty: moments after them look alike when the
    // screens do.
    std::string looks = command.starts_with("tap ") || command.starts_with("key ") ? command : "";
    for (const std::string& screen : open) looks += " " + screen;
    const Ref<Node> shown = KrTutorialManager::gi()->onlyClickableClip;
    return looks + " " + wordsOf(question()) + (shown ? " " + shown->name() : "");
}

// The answers don't matter here, only whether the calls throw. Until they work, events and
// possessions() have nothing to ask.
bool hasGameBegun() {
    try {
        topScreen();
        KrRemoteManager::gi()->useSocket();
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

struct Wish {
    std::vector<std::filesystem::path> roads;
    std::string place; ///< "tests/roads/shop.txt:12", or any
    std::set<std::string_view> events;
    // Without effect when a place is given, where moments aren't counted.
    int each = 1; ///< of the moments that look alike

    bool wants(const Event& event) const { return events.empty() || events.contains(event.name); }
};

/// A road from one of its beginnings. At each moment the program is copied, and something happens to the copy; the road goes on as if
/// nothing had been.
class Road {
public:
    Road(const Wish& wish, std::filesystem::path file, std::string_view beginning)
        : _wish(wish), _file(std::move(file)), _beginning(beginning), _script(readScript(_file)) {
        if (_beginning == "registered") beginRegistered();
        // The beginning has to be one of BEGINNINGS, as plan() makes sure, for the result of the
        // search is used unchecked. Counting _before up while inserting keeps the commands in
        // their order, ahead of the road's own lines.
        for (const std::string& command : std::ranges::find(BEGINNINGS, _beginning, &std::pair<std::string_view, Commands>::first)->second)
            _script.insert(_script.begin() + _before++, {command, "the beginning"});
    }
    void play();

private:
    void beginRegistered();
    void playPart(int begin, int end);
    void meetAll(Game& game, Driver& driver, const ScriptLine& line);
    Value tryOut(Game& game, Driver& driver, const ScriptLine& line, const Event& event, bool happens);

    std::filesystem::path pictures() const { return PICTURES / _file.stem(); }

    const Wish& _wish;
    const std::filesystem::path _file;
    const std::string_view _beginning;
    Script _script;
    int _before = 0; ///< so many lines come before the road's own
    // One for the whole road: its parts run in different processes and find in it what the part
    // before has stored.
    const TemporaryFolder _folder;
};

/// Roads of newcomers only. The one of the registration goes on with somebody else after a restart.
void Road::beginRegistered() {
    const auto isOfGuests = [](const ScriptLine& line) { return line.place.find("newPlayer.txt") != std::string::npos; };
    // A script without lines from newPlayer.txt isn't a newcomer's. It is emptied, and play() then
    // has nothing to do.
    if (std::erase_if(_script, isOfGuests) == 0) return _script.clear();
    Script registration = readScript(ROADS / "register.txt");
    // Keeps the registration up to its first restart; without one it stays whole.
    registration.erase(std::ranges::find(registration, RESTART, &ScriptLine::command), registration.end());
    _script.insert(_script.begin(), registration.begin(), registration.end());
    // These lines are played to get there, but no event is tried at them.
    _before = int(registration.size());
}

void Road::play() {
    // Restart and kill lines cut the script into parts, each played by a new process. With 10
    // lines and a restart at index 4, the parts are 0 to 3 and 5 to 9; the line itself is never
    // run.
    const auto isEnd = [](const ScriptLine& line) { return line.command == RESTART || line.command == KILL; };
    for (int begin = 0; begin < int(_script.size());) {
        const int end = int(std::find_if(_script.begin() + begin, _script.end(), isEnd) - _script.begin());
        if (!inOwnProcess([&] { playPart(begin, end); })) break; // another beginning may lead elsewhere
        begin = end + 1;
    }
    if (!_script.empty()) std::cout << _file.string() + " (" + std::string(_beginning) + "): played\n" << std::flush;
}

void Road::playPart(int begin, int end) {
    Store::useFolder(_folder / STORE);
    // The same seed for each part and each restart, so that a road takes the same course when it
    // is played again.
    seedChance(1);
    Loop loop(Loop::Time::Virtual);
    Game game(LocalServer::Ports::Free);
    Driver driver(game, pictures());
    for (int i = begin; i < end; ++i) {
        const ScriptLine& line = _script[size_t(i)];
        // The road's own pictures are of no use here, and a picture makes no new moment.
        if (line.command.starts_with("shot ")) continue;
        driver.run({&line, 1});
        // Lines of the beginning are run, but aren't moments of this road.
        const bool isWanted = i >= _before && (_wish.place.empty() || _wish.place == line.place);
        if (isWanted && hasGameBegun()) meetAll(game, driver, line);
    }
    // A kill leaves without destructors, so the game can't store anything on its way out; a
    // restart ends in the ordinary way.
    if (size_t(end) < _script.size() && _script[size_t(end)].command == KILL) std::_Exit(0);
}

void Road::meetAll(Game& game, Driver& driver, const ScriptLine& line) {
    Progress& progress = Progress::shared();
    const std::string looks = ::looks(line.command);
    std::map<bool, Value> usual; // when nothing happens, with and without a purchase: looked at only where something is wrong
    for (const Event& event : EVENTS) {
        // Left out before anything is counted, so it doesn't use up a moment.
        if (!_wish.wants(event) || std::ranges::count(event.beginnings, _beginning) == 0) continue;
        const size_t kind = std::hash<std::string>()(std::string(event.name) + " " + std::string(_beginning) + looks);
        // Compares the count before this time: with each = 1 the first moment sees 0 and is tried,
        // the second sees 1 and is passed over. The count is shared by the jobs, and it also rises
        // when there turns out to be no occasion.
        if (_wish.place.empty() && progress.met[kind % progress.met.size()]++ >= _wish.each) continue;
        const Value found = tryOut(game, driver, line, event, true);
        if (found.isAbsent()) continue; // there was no occasion for it
        ++progress.cases;
        // First without excuses. The costly control run below is needed only if this finds
        // something.
        std::string faults = faultsOf(found, {});
        // Kept apart by purchase, as buying changes where the player ends up. A control run serves
        // the later events at this moment, too.
        Value& before = usual[event.makesPlayerBuy];
        if (!faults.empty() && before.isAbsent()) before = tryOut(game, driver, line, event, false);
        if (!faults.empty()) faults = faultsOf(found, before);
        // What went well is told only when somebody asks for a certain place.
        if (faults.empty() && _wish.place.empty()) continue;
        progress.faults += !faults.empty();
        // Put together first and written in one piece, since several jobs share the output.
        std::cout << _file.string() + " " + line.place + " " + std::string(event.name) +
                         (faults.empty() ? ": fine" : ": FAILED: " + faults) + "\n"
                  << std::flush;
    }
}

Value Road::tryOut(Game& game, Driver& driver, const ScriptLine& line, const Event& event, bool happens) {
    Loop::current().settle(); // the copy takes nothing along that is under way
    // The copy writes to the same store on disk as the road; this keeps its state until restore()
    // below.
    const KeptFolder kept(_folder / STORE);
    // An old result must not pass for this one: a copy that ends without an occasion writes none,
    // and meetAll() goes on with the next event.
    std::filesystem::remove(_folder / FOUND);
    const bool hasEnded = inOwnProcess([&] {
        // Counts real time, which a hanging copy uses up even when its virtual clock stands still.
        // The signal ends the process, and that shows as hasEnded being false.
        alarm(LONGEST_CASE);
        Loop::current().part<LocalTraffic>().separate();
        // Has to be noted before the event, for faultsOf() compares it with what is there
        // afterwards.
        Value found = Value::object({{"event", event.name}, {"had", possessions(game)}, {"isBuying", event.makesPlayerBuy}});
        // For "tests/roads/shop.txt:12" and the event "back" the name is "shop.txt:12.back.png";
        // the control run has "nothing" in place of the event.
        if (!_wish.place.empty())
            found.set("picture",
                      std::filesystem::path(line.place).filename().string() + "." + std::string(happens ? event.name : "nothing") + ".png");
        try {
            driver.carryOut("lift");
            // The control run gets a command that does nothing and otherwise goes the same way, so
            // the two differ by the event alone.
            const Commands commands = happens ? event.commands(game) : Commands{"wait 0"};
            if (commands.empty()) std::_Exit(0);
            for (const std::string& command : commands) driver.carryOut(command);
        } catch (const std::exception&) { // it can't be now
            // A command that can't be carried out at this moment means no occasion, not a fault:
            // the copy ends well, but without a result.
            std::_Exit(0);
        }
        // Only now, after the commands, is the store as it should be found; the control run goes
        // on without a restart.
        if (happens && event.name == RESTART) startAgain(_folder, pictures(), found);
        judgeAndEnd(game, driver, found, _folder);
    });
    // Needed also when the copy has died, or the road would go on with what the event has stored.
    kept.restore();
    return hasEnded ? readJsonFile(_folder / FOUND) : Value::object({{"stopped", "it hangs, or has died"}});
}

Wish readWish(std::span<char*> arguments) {
    Wish wish;
    for (const std::string_view argument : arguments) {
        // The order of the tests counts: "shop.txt" is a road, "tests/roads/shop.txt:12" a place,
        // and the rest are looked up among the events. Of several places the last one holds.
        const auto event = std::ranges::find(EVENTS, argument, &Event::name);
        if (argument.ends_with(".txt"))
            wish.roads.emplace_back(argument);
        else if (argument.find(".txt:") != argument.npos)
            wish.place = argument;
        else if (argument.starts_with("each="))
            wish.each = Value(argument.substr(5)).toInt();
        else if (event != std::end(EVENTS))
            wish.events.insert(event->name);
        else
            throw std::runtime_error("neither a road nor an event: " + std::string(argument));
    }
    if (wish.roads.empty())
        for (const auto& file : std::filesystem::directory_iterator(ROADS))
            if (file.path().extension() == ".txt") wish.roads.push_back(file.path());
    // A folder lists its files in no certain order; sorted, the plan is the same each time.
    std::ranges::sort(wish.roads);
    std::erase_if(wish.roads, [](const auto& road) { return hasSecondPlayer(readScript(road)); }); // who can't be copied
    return wish;
}

/// Roads with the beginnings that the events need.
std::vector<std::pair<std::filesystem::path, std::string_view>> plan(const Wish& wish) {
    std::vector<std::pair<std::filesystem::path, std::string_view>> plan;
    // Goes through the roads once for each beginning. Only beginnings of wanted events count: with
    // "midnight" alone, each road is planned just once, with "evening".
    for (const auto& [beginning, commands] : BEGINNINGS)
        if (std::ranges::any_of(EVENTS,
                                [&](const Event& event) { return wish.wants(event) && std::ranges::count(event.beginnings, beginning); }))
            for (const auto& road : wish.roads) plan.emplace_back(road, beginning);
    return plan;
}
}

/// meetings [ROAD...] [PLACE] [EVENT...] [each=N]: lets things happen that no road expects, one at a time, at each of its moments. From
/// there the player has to find the way home by taps alone, and to see what is true. JOBS roads are played at once.
int main(int count, char** arguments) {
    // Comes first, because these arguments are neither roads nor events. It doesn't return.
    if (count == 4 && arguments[1] == RESTARTED) goOnAfterStart(arguments[2], arguments[3]);
    try {
        const Wish wish = readWish({arguments + 1, arguments + count});
        const auto plan = ::plan(wish);
        // Makes the shared memory while there is still one process, so that the jobs below count
        // in the same one.
        Progress& progress = Progress::shared();
        const auto playRoads = [&] {
            // Reading and raising the counter is one step, so no two jobs get the same road. A job
            // ends when its number lies beyond the plan.
            for (size_t next = progress.nextRoad++; next < plan.size(); next = progress.nextRoad++)
                Road(wish, plan[next].first, plan[next].second).play();
        };
        const char* jobs = std::getenv("JOBS");
        std::vector<pid_t> players;
        // One job when JOBS isn't set. With a value that gives 0 none is started, and the lack of
        // cases makes the result a failure.
        for (int job = 0; job < (jobs ? std::atoi(jobs) : 1); ++job) players.push_back(startProcess(playRoads));
        // Waits for the jobs, so the totals below are final.
        const auto failed = std::ranges::count_if(players, [](pid_t player) { return !hasEndedWell(player); });
        std::cout << progress.cases << " cases, " << progress.faults << " FAILED" << std::endl;
        // 1 also when not a single case was tried, since that proves nothing; 2 is for a call that
        // can't be understood or other errors in this process.
        return failed > 0 || progress.cases == 0 || progress.faults > 0;
    } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
        return 2;
    }
}
