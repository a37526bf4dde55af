/*
 * Gets back to the start of the game by tapping what can be seen, and finds out which tap leads on
 * from a screen. Each command goes through act to the Driver; goHome repeats takeStep, which looks
 * at the top screen and picks a tap, partly by dice with a fixed seed. wayOn and helpfulTap
 * instead try taps in a fixed order and compare what is open before and after. A listener for the
 * exit of the program only sets a flag, which comeBack later turns into a return to the game.
 */
#include "robots/HomeGoer.h"

#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/tutorial/KrTutorialManager.h"
#include "runtime/device/Application.h"

namespace {
using Names = std::vector<std::string>;
constexpr int MOST_STEPS = 300; // a battle has to be fought

// The search minds upper and lower case, so both spellings of a word have to be listed where both
// occur.
bool hasWord(std::string_view name, std::initializer_list<std::string_view> words) {
    return std::ranges::any_of(words, [&](std::string_view word) { return name.find(word) != name.npos; });
}
bool leadsOut(std::string_view name) {
    return hasWord(name, {"OK", "Confirm", "Close", "Back", "Cancel", "Continue", "continue", "Exit", "exit", "Refresh", "Collect", "btnNo",
                          "Skip", "Abort", "WorldMap"});
}
/// Whoever logs out is home at once, and has seen nothing.
bool leavesGame(std::string_view name) {
    const bool isOfGame = name == "btnQuit" && !topScreen().starts_with(SCR_BATTLE); // there it gives up the battle
    return isOfGame || hasWord(name, {"Logout", "LogOut", "SwitchAccount", "ExitBeta", "exitBeta"});
}
}

HomeGoer::HomeGoer(Game& game, Driver& driver) : _game(game), _driver(driver) {
    Application::current().on(APP_EXITING, _leaver.get(), &Leaver::leave);
}

// Waits are left out, so lastTap still names the command before a pause; drags and device commands
// are remembered as well.
void HomeGoer::act(const std::string& command) {
    if (!command.starts_with("wait")) _lastTap = command;
    _driver.carryOut(command);
}

void HomeGoer::tryTaps(const Names& things, double pause) {
    for (const std::string& thing : things) {
        act("try tap " + thing);
        act("wait " + std::to_string(pause));
    }
}

/// Leaving the game is no way on: the device brings back the program that it has kept.
void HomeGoer::comeBack() {
    if (std::exchange(_leaver->isLeft, false)) act("device appActivated");
}

bool HomeGoer::goHome() {
    for (int step = 0; step < MOST_STEPS; ++step) {
        if (isAtStart()) act("wait 1.5"); // an offer may open there
        if (isAtStart()) return true;
        takeStep();
    }
    return false;
}

void HomeGoer::takeStep() {
    static const Names BATTLE{"btnAutopilotOn", "btn5", "btn6", "btn7", "btn3", "btn8", "btn2"};
    static const Names CARDS{"100 240", "175 240", "250 240", "325 240", "400 240", "475 240", "550 240", "625 240", "700 240", "400 430"};
    comeBack();
    const std::string_view top = topScreen();
    // pick(2) is 0 or 1, so this happens in half of the steps. There is no return: the same step
    // still looks for a button afterwards.
    if (top == SCR_ITEM_CARDS && pick(2)) tryTaps(CARDS, 1.5);
    if (top == SCR_SELECT_ACCOUNT) return tryTaps({"btnBack"}, 2); // the others lead to somebody else's home
    // Seven steps in eight fight; the eighth falls through to the common taps below.
    if (top.starts_with(SCR_BATTLE) && top != SCR_BATTLE_RESULT && pick(8)) return tryTaps(BATTLE, 1.5);
    const bool isOnMap = top == SCR_MISSION_BASE_MAP || top == SCR_MISSION_WORLD_MAP;
    if (isOnMap && pick(2)) { // a newcomer's has no other way than to go on
        act("tap " + textOf({double(pick(size_t(STAGE_WIDTH))), double(pick(size_t(STAGE_HEIGHT)))}));
        return act("wait 3");
    }
    if (top == SCR_WORKSHOP && !pick(3)) { // nor does a newcomer leave without what the lesson asks for
        for (const char* item : {"488 297", "554 297", "620 297", "488 363"}) {
            act("drag " + std::string(item) + " 316 250");
            act("wait 1");
        }
        return;
    }
    auto places = touchablePlaces(*_game.stage, true);
    std::erase_if(places, [](const TouchablePlace& place) { return leavesGame(place.name); });
    const auto out = waysOut(places);
    // With a tutorial clip and ways out both present, the clip gets 3/4 of the steps, a way out
    // 3/16 and any touchable place 1/16. The dice keep a button that does nothing from being
    // tapped over and over.
    const Ref<Node> shown = KrTutorialManager::gi()->onlyClickableClip;
    if (shown && isShown(*shown) && pick(4))
        act("tap " + textOf(middleOf(*shown)));
    else if (!out.empty() && pick(4))
        act("tap " + textOf(out[size_t(pick(out.size()))]));
    else if (!places.empty())
        act("tap " + textOf(middleOf(places[size_t(pick(places.size()))].box)));
    act("wait 2");
}

/// Some buttons listen with a part of theirs, which has another name.
std::vector<Point> HomeGoer::waysOut(const std::vector<TouchablePlace>& places) const {
    std::vector<Point> found;
    for (const TouchablePlace& place : places)
        if (leadsOut(place.name)) found.push_back(middleOf(place.box));
    // A button found by both searches is listed twice, which only makes it likelier to be picked.
    const KrScreensManager& screens = *KrScreensManager::gi();
    for (const std::string& screen : screens.getOpenedScreens())
        for (const char* name :
             {"btnBack", "btnClose", "btnOK", "btnOKOnly", "btnNo", "btnCancel", "btnContinue", "continueBtn", "btnRefresh"}) {
            const Node* member = screens.getScreen(screen)->getMember(name);
            if (member && isShown(*member)) found.push_back(middleOf(*member));
        }
    return found;
}

std::string HomeGoer::wayOn() {
    if (topScreen() == SCR_WELCOME_NEW_EXISITNG) {
        tryTaps({"btnNewPlayer"}, 20);
        return KrScreensManager::gi()->screenBlack()->isActive() || topScreen().empty() ? "" : "btnNewPlayer";
    }
    for (const char* way : {"mcOptionsButton", "mcCampaignButton", "mcShopButton", "mcWorkshopButton", "mcArenaButton", "mcBaseButton",
                            "mcUpgradeButton", "mcUpgradeSmallButton"}) {
        const std::string before = whatIsOpen();
        tryTaps({way}, 2);
        if (whatIsOpen() != before) return way;
    }
    return helpfulTap();
}

std::string HomeGoer::helpfulTap() {
    const std::string before = whatIsOpen();
    // Middles of touchable places come first, then a grid over the whole stage: 40 30, 120 30 and
    // so on, with the next row at 100. The list is complete before the first tap, and the text of
    // a place serves as command and as answer.
    Names taps;
    for (const TouchablePlace& place : touchablePlaces(*_game.stage, true)) taps.push_back(textOf(middleOf(place.box)));
    for (int y = 30; y < int(STAGE_HEIGHT); y += 70)
        for (int x = 40; x < int(STAGE_WIDTH); x += 80) taps.push_back(textOf({double(x), double(y)}));
    for (const std::string& tap : taps) {
        tryTaps({tap}, 0.8);
        // A tap may have left the game; it has to be back before the screens are compared.
        comeBack();
        if (whatIsOpen() != before) return tap;
    }
    return "";
}
