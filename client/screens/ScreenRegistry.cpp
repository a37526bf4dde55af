/*
 * Keeps the screens by name and, apart from them, the list of those that are open. `addScreen`
 * creates a screen on first use and puts it into its layer; `removeScreen` takes it off and,
 * except for two kept ones, forgets it. Both then refresh the battle flags in `ScreenNavigation`
 * and make `TouchDispatch` ignore taps that were meant for what lay there before. A screen can
 * exist without being open, so `getScreen` and `isScreenOpened` may differ.
 */
#include "client/screens/ScreenRegistry.h"

#include "client/dialogs/KrScreenConfirmation.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenClass.h"
#include "client/screens/ScreenLayers.h"
#include "client/screens/ScreenNavigation.h"
#include "client/screens/ScreenTable.h"
#include "client/screens/TouchDispatch.h"

// The order counts: when several are open, `getBuyStarterPackScreenName` answers the one that
// stands first here.
const std::array<std::string_view, 13> ScreenRegistry::allStarterPackScreenNames{
    SCR_BUY_STARTER_PACK_BOXES_AND_CURRENCY,
    SCR_BUY_STARTER_PACK_BOXES_ONLY,
    SCR_BUY_STARTER_PACK_MECH_ONLY,
    SCR_BUY_STARTER_PACK_MECH_AND_CURRENCY,
    SCR_BUY_STARTER_PACK_IMPROVE_YOUR_MECH,
    SCR_BUY_STARTER_PACK_TOKENS,
    SCR_BUY_STARTER_PACK_GOLD,
    SCR_BUY_STARTER_PACK_GOLD_WITH_BADGE,
    SCR_BUY_STARTER_PACK_TOKENS_WITH_BADGE,
    SCR_BUY_STARTER_PACK_GOLD_AND_TOKENS,
    SCR_BUY_STARTER_PACK_ITEM_AND_TOKENS,
    SCR_BUY_STARTER_PACK_GUARANTEED_LEGENDARY_BOX,
    SCR_BUY_STARTER_PACK_BUNDLE,
};

namespace {
/// These two are only hidden when they are removed.
bool isKept(std::string_view name) { return name == SCR_CONFIRMATION || name == SCR_DEBUGGER; }

/// The banner comes and goes by itself at the edge: the next shot in a battle is still meant.
bool changesWhatIsTapped(std::string_view name) { return name != SCR_QUEST_STATUS_UPDATE; }

// Replaces the first letter by "KrS", so a name like "screenExample" gives "KrScreenExample".
// Classes that don't follow this pattern must be passed to `addScreen`.
std::string defaultClassName(std::string_view name) { return "KrS" + std::string(name.substr(1)); }
}

ScreenRegistry::ScreenRegistry() = default;
ScreenRegistry::~ScreenRegistry() = default;

// `className` and `argument` matter only when the screen is created here; for one that exists they
// are ignored.
void ScreenRegistry::addScreen(std::string_view name, bool show, std::string_view className, const Argument& argument) {
    if (!getScreen(name)) createScreen(name, className, argument);
    const auto screen = getScreen(name);
    // A screen that already has a parent keeps its place in the order of opening, and no taps are
    // ignored for it.
    if (!show || screen->parent()) return;
    screensM->screenLayers->addScreenIntoLayer(name);
    std::erase(_openedScreens, name); // it may have left the display by itself
    _openedScreens.emplace_back(name);
    screensM->screenNavigation->refreshSecondaryBattleScreensCheck();
    // Priced screens get the stricter treatment, because a tap that was meant for something else
    // could pay at once.
    if (isScreenPriced(name))
        screensM->touchDispatch->ignoreUnseenPrices();
    else if (changesWhatIsTapped(name))
        screensM->touchDispatch->ignoreSecondTap();
}

void ScreenRegistry::createScreen(std::string_view name, std::string_view className, const Argument& argument) {
    auto screen = makeScreen(className.empty() ? defaultClassName(name) : className);
    if (!screen) throw std::logic_error("no class is known for " + std::string(name));
    // Stored before `initialize`, so that the screen can already be found by name while it sets
    // itself up.
    _screens.insert_or_assign(std::string(name), screen);
    screen->setName(name);
    if (argument.isAbsent())
        screen->initialize();
    else
        screen->call("initialize", {&argument, 1});
    // Sent on creation, also for screens that stay hidden. `addScreen` lists the screen as open
    // only afterwards, so listeners still get false from `isScreenOpened`.
    KrPubSub::pub(MESSAGE_SCREEN_OPENED, Value::object({{"screen", name}}));
}

void ScreenRegistry::addIfNotOpened(std::string_view name, bool show) {
    if (!isScreenOpened(name)) addScreen(name, show);
}

void ScreenRegistry::removeScreen(std::string_view name, bool dropNextClick) {
    // This reference keeps the screen alive to the end of the method, even after it is erased from
    // `_screens`.
    const auto screen = getScreen(name);
    if (!screen) return;
    const std::string removed(name); // the caller's may go with the screen
    // Hidden screens cover nothing, so removing them leaves taps alone.
    if (isScreenOpened(name) && changesWhatIsTapped(name)) {
        // Looks at all other open screens, not just the one directly beneath: with a priced screen
        // anywhere in the list, the stricter rule applies.
        const bool uncoversPrices =
            std::ranges::any_of(_openedScreens, [name](const std::string& other) { return other != name && isScreenPriced(other); });
        uncoversPrices ? screensM->touchDispatch->ignoreUnseenPrices() : screensM->touchDispatch->ignoreSecondTap();
    }
    // The screen hears of its removal while it is still on display and still listed as open.
    screen->notifyRemoved();
    screen->removeFromParent();
    std::erase(_openedScreens, removed);
    screensM->screenNavigation->refreshSecondaryBattleScreensCheck();

    // A kept screen stays in `_screens`, so the next `addScreen` shows the same object without a
    // new `initialize` or opening message.
    if (!isKept(removed))
        _screens.erase(removed);
    else if (const auto confirmation = screensM->screenConfirmation())
        confirmation->removeMe();
    // Listeners come last and find the screen gone from the open list.
    KrPubSub::pub(MESSAGE_SCREEN_CLOSED, Value::object({{"screen", removed}}));
    // Stays set until the end of a `ScreenTick::tick`, which clears it.
    if (dropNextClick) screensM->touchDispatch->disableNextClickForMobile = true;
}

bool ScreenRegistry::isScreenOpened(std::string_view name) const { return std::ranges::find(_openedScreens, name) != _openedScreens.end(); }

// Answers a copy, so callers can open and close screens while they go through it.
std::vector<std::string> ScreenRegistry::getOpenedScreens(const std::vector<std::string_view>& except) const {
    std::vector<std::string> opened;
    std::ranges::copy_if(_openedScreens, std::back_inserter(opened),
                         [&](const std::string& name) { return std::ranges::find(except, name) == except.end(); });
    return opened;
}

Ref<KrBaseScreen> ScreenRegistry::getScreen(std::string_view name) const {
    const auto found = _screens.find(name);
    if (found != _screens.end()) return found->second;
    // Called only for its error. An empty answer therefore means a known screen that doesn't exist
    // at present.
    layerOfScreen(name); // refuses names that no screen has
    return {};
}

// A missing screen gives an absent `Argument`, which `ask` then converts to its result type.
Argument ScreenRegistry::callScreen(std::string_view name, std::string_view operation, Operations::Arguments arguments) {
    const auto screen = getScreen(name);
    return screen ? screen->call(operation, arguments) : Argument();
}

std::string_view ScreenRegistry::getBuyStarterPackScreenName() const {
    const auto found = std::ranges::find_if(allStarterPackScreenNames, [this](std::string_view name) { return isScreenOpened(name); });
    return found != allStarterPackScreenNames.end() ? *found : "";
}

Ref<KrBaseScreen> ScreenRegistry::getBuyStarterPackScreen() const {
    const std::string_view name = getBuyStarterPackScreenName();
    return name.empty() ? Ref<KrBaseScreen>() : getScreen(name);
}
