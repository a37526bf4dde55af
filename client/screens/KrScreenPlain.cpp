/*
 * Shows a title made from the screen's name, a text that it is yet to come, and one button. A
 * function handed over through call is kept in _wayOn until backClicked uses it up. Without one,
 * backClicked chooses the way by what is still open and whether the player is in the game.
 */
#include "client/screens/KrScreenPlain.h"

#include "client/account/KrLoginManager.h"
#include "client/common/Handler.h"
#include "client/kit/buttons/KrBasicButton.h"
#include "client/screens/KrScreenTransitionsManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ReturnToLogin.h"
#include "client/screens/TouchDispatch.h"
#include "client/texts/KrLanguageManager.h"
#include "runtime/base/Answer.h"
#include "runtime/input/PointerEvent.h"

namespace {
// The answer is copied into the function, so it outlives the argument. An empty result tells call
// to pass over that argument.
std::function<void()> functionIn(const Argument& argument) {
    if (const auto* answer = argument.thing<Answer<>>()) return [answer = *answer]() mutable { answer(); };
    if (const auto* handler = argument.thing<Handler<>>()) return *handler;
    return {};
}

/// Texts of the menus that lead there.
constexpr std::pair<std::string_view, std::string_view> TITLES[]{{SCR_PROFILE_OPTIONS, "options_title"},
                                                                 {SCR_PROFILE_INFO, "options_info"}};

/// "screenNews" has the text "news_title"; without one, "screenMainMenu" is "MAIN MENU".
std::string titleOf(std::string_view screenName) {
    // The name must begin with "screen", as these six characters are cut off unseen.
    const std::string_view name = screenName.substr(std::string_view("screen").size());
    const auto found = std::ranges::find(TITLES, screenName, &std::pair<std::string_view, std::string_view>::first);
    std::string key = found != std::end(TITLES) ? std::string(found->second) : std::string(name) + "_title";
    key.front() = char(std::tolower(key.front()));
    std::string title = KrLanguageManager::gi()->getText(key);
    if (!title.empty()) return title;
    // "MainMenu" gets a space before its second capital only, because the title is still empty at
    // the first.
    for (const char letter : name) {
        if (std::isupper(letter) && !title.empty()) title += ' ';
        title += char(std::toupper(letter));
    }
    return title;
}
}

KrScreenPlain::KrScreenPlain() : mcButton(child("mcButton")) {
    handler("initialize", &KrScreenPlain::initialize);
    handler("backClicked", &KrScreenPlain::backClicked);
    mcButton.on(POINTER_CLICK, this, &KrScreenPlain::backClicked); // also where the tutorial allows no HIT
}

void KrScreenPlain::initialize() {
    KrBaseScreen::initialize();
    updateTextInBox(txtTitle, titleOf(name()));
    updateTextInBox(txtDesc, getGeneralText("comingSoon"));
    mcButton.setText(getGeneralText("back"));
}

Argument KrScreenPlain::call(std::string_view operation, Operations::Arguments arguments) {
    for (const Argument& argument : arguments) {
        auto wayOn = functionIn(argument);
        if (!wayOn) continue;
        // If several arguments are functions, the last one counts.
        _wayOn = wayOn;
        mcButton.setText(getGeneralText("OK"));
    }
    // An operation without a handler ends quietly with an empty result, so callers need not know
    // that the real screen is absent.
    return has(operation) ? KrBaseScreen::call(operation, arguments) : Argument();
}

void KrScreenPlain::backClicked() {
    removeMe();
    // The function is taken out before it runs, so one that opens this screen again and hands over
    // a new way on doesn't lose it.
    if (auto wayOn = std::exchange(_wayOn, nullptr)) return wayOn();
    // The top bar alone is no place to stay, so it doesn't count as a screen beneath.
    const auto isArea = [](std::string_view screen) { return screen != SCR_TOP_BAR; };
    if (std::ranges::any_of(screensM->touchDispatch->getTargetScreens(), isArea)) return; // it lay over another
    if (!loginM->isInGame()) return screensM->returnToLogin->forceBackToLoginScreen();
    // The way to the main menu would lead straight back here if this screen stands in for it.
    if (name() == SCR_MAIN_MENU)
        screensM->screenTransitionsManager()->profileAccountsClicked(); // where the log-out is
    else
        screensM->screenTransitionsManager()->mainMenu();
}
