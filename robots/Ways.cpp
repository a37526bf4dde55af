/*
 * Gathers lists of script lines once, in the constructor, and then hands out one by chance. Whole
 * scripts from the roads directory serve a fresh start; shorter pieces are tied to the screen they
 * set out from. Those pieces are written out here, made from the player names and the shop data,
 * or cut from the same scripts after their login. The caller brings the dice, so with the same
 * files an equal seed gives equal choices.
 */
#include "robots/Ways.h"

#include "client/screens/ScreenNames.h"
#include "localserver/LocalServer.h"
#include "robots/Script.h"
#include "runtime/value/Json.h"

#include <algorithm>
#include <array>

namespace {
// Relative, so the process has to run in the directory that holds tests; listing a missing
// directory throws in the constructor.
const std::filesystem::path ROADS = "tests/roads";

/// Players of the game's own server who have the same password.
constexpr const char* PLAYERS[]{"ranger", "scout", "patron", "bidder", "bargainer", "hoarder", "oldtimer", "apprentice"};

/// Without pictures, and alone. What is damaged on purpose would be taken for forgotten.
bool isForWanderers(const std::string& command) {
    // The closing space makes a whole word match: "shot " drops that command only. "expect picture
    // " goes, while other expectations stay.
    return std::ranges::none_of(std::array{"shot ", "expect picture ", "second ", "meanwhile ", "open screenMenu", "server damage "},
                                [&](const char* start) { return command.starts_with(start); });
}

Ways::Lines linesOf(Script::const_iterator begin, Script::const_iterator end) {
    Ways::Lines lines;
    for (auto line = begin; line != end; ++line)
        if (isForWanderers(line->command)) lines.push_back(line->command);
    return lines;
}
}

Ways::Ways()
    : _shorter{
          {SCR_ITEM_CARDS,
           {"tap 100 240", "tap 175 240", "tap 250 240", "tap 325 240", "tap 400 240", "tap 475 240", "tap 550 240", "tap 625 240",
            "tap 700 240", "wait 2", "tap 400 430"}},
          {SCR_WELCOME_NEW_EXISITNG, {"tap btnAlreadyHasAccount", "wait 2"}},
          {SCR_WELCOME_NEW_EXISITNG, {"tap btnNewPlayer", "wait 5"}},
          {SCR_WELCOME_LOGIN_AS, {"tap btnTq", "wait 2"}},
          {SCR_WELCOME_LOGIN, {"tap btnRegister"}},
          {SCR_REGISTER,
           {"fill txtInputPassword quicksand", "fill txtInputPasswordRepeat quicksand", "fill txtInputEmail me@localhost",
            "tap mcVMouseHitArea", "tap btnRegister", "wait 10"}},
          {SCR_WORKSHOP, // an item goes to the mech
           {"drag 488 297 316 250", "wait 1", "drag 555 297 316 250", "wait 1", "drag 622 297 316 250", "wait 1"}},
          {SCR_PROFILE_INFO, {"open screenAdminTools", "wait 1"}},
          {SCR_ADMIN_TOOLS, {"tap btnItemTierList", "wait 2"}},
          {SCR_ADMIN_TOOLS, {"tap btnMechGenerator", "wait 2"}},
          {SCR_MISSION_BASE_MAP, {"tap btnAutopilotOn", "wait 60", "tap btnContinue", "wait 3"}},
          {SCR_MISSION_BASE_MAP, {"tap btnAbort", "tap btnAbortWithText", "wait 1", "tap btnConfirm", "wait 3"}},
          {SCR_MISSION_BASE_MAP, // a newcomer's has few squares, and no autopilot
           {"tap 515 140", "wait 3", "tap 420 140", "wait 3", "tap 610 140", "wait 3", "tap 420 235", "wait 3", "tap 515 235", "wait 3",
            "tap 610 235", "wait 3"}},
          {SCR_BATTLE,
           {"tap btn5", "wait 1.5", "tap btn6", "wait 1.5", "tap btn7", "wait 1.5", "tap btn3", "wait 1.5", "tap btn8", "wait 1.5",
            "tap btn2"}},
      } {
    // One way for each player, so that the dice in from() also choose the account.
    for (const char* player : PLAYERS)
        _shorter.push_back({SCR_WELCOME_LOGIN,
                            {std::string("fill txtInputUsername ") + player, "fill txtInputPassword torvane", "tap btnLogin", "wait 10"}});
    // These come seldom, or to few.
    for (const std::string_view screen :
         {SCR_PROFILE_ACCOUNTS, SCR_CHANGE_NAME, SCR_INVENTORY_EXPAND, SCR_CHANGE_MECHS_ORDER, SCR_1V1_TO_2V2_TRANSITION_WARNING})
        _shorter.push_back({SCR_MAIN_MENU, {"open " + std::string(screen), "wait 1"}});
    static const Value packs = LocalServer::data("shop.json")["general"]["starterPacks"];
    for (const Value& pack : packs.items())
        _shorter.push_back(
            {SCR_MAIN_MENU, {"server push KRV_CLAIM_MARKETING_GIFT " + writeJson(Value::object({{"starterPackData", pack}})), "wait 2"}});
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator(ROADS)) files.push_back(file.path());
    // A directory is listed in no particular order; unsorted, the same seed could pick different
    // scripts.
    std::ranges::sort(files);
    // A line's place begins with the file it stands in, which may differ from the file being read.
    // The colon ends the file name.
    const auto isOf = [](const char* road) {
        return [place = (ROADS / road).string() + ":"](const ScriptLine& line) { return line.place.starts_with(place); };
    };
    for (const auto& file : files) {
        const Script script = readScript(file);
        // Only what comes before the first restart is used, or the whole script when there is
        // none.
        const auto end = std::ranges::find(script, "restart", &ScriptLine::command);
        _fromStart.push_back(linesOf(script.begin(), end));
        // Way keeps a mere view of the screen's name, so the text passed here has to outlive this
        // object.
        const auto addAfter = [&](const char* road, std::string_view screen) {
            // Searches backwards for the last line from that road; base() is the line after it, or
            // the script's beginning when none was found. With ten lines and the login at 2 to 5,
            // the way is 6 to 9. When the login comes last nothing is added, yet the road counts
            // as found.
            const auto after = std::find_if(std::make_reverse_iterator(end), script.rend(), isOf(road)).base();
            if (after != script.begin() && after != end) _shorter.push_back({screen, linesOf(after, end)});
            return after != script.begin();
        };
        if (!addAfter("login.txt", SCR_MAIN_MENU)) addAfter("form.txt", SCR_WELCOME_LOGIN); // somebody else's
    }
}

// Needs at least one script, as the remainder is taken by their number.
const Ways::Lines& Ways::fromStart(std::mt19937_64& dice) const { return _fromStart[dice() % _fromStart.size()]; }

// Ways of the same screen are equally likely: with three for the map, a roll of 7 gives index 1,
// the second. The pointer leads into _shorter, which stays unchanged after construction, and is
// valid as long as this object. Without a fitting way the dice aren't rolled.
const Ways::Lines* Ways::from(std::string_view screen, std::mt19937_64& dice) const {
    std::vector<const Lines*> fitting;
    for (const Way& way : _shorter)
        if (way.screen == screen) fitting.push_back(&way.lines);
    return fitting.empty() ? nullptr : fitting[dice() % fitting.size()];
}
