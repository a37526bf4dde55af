/*
 * Answers what a player could see and touch at this moment, from the open screens and the tree of
 * display nodes. Touchable things come from two sources: the members that a screen's touch table
 * names, and nodes anywhere on the stage that listen for pointers themselves. Both pass through
 * the same cut to the stage's edges.
 */
#include "robots/Sight.h"

#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreenBlack.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/TouchDispatch.h"
#include "client/screens/TouchTable.h"
#include "runtime/input/PointerEvent.h"
#include "runtime/text/TextField.h"
#include "runtime/value/Numbers.h"

namespace {
// An input field counts without any listener, because touching it is enough to begin typing.
bool listens(const Node& node) {
    const auto* field = dynamic_cast<const TextField*>(&node);
    return (field && field->isInput()) || node.hasListener(POINTER_CLICK) || node.hasListener(POINTER_DOWN) || node.hasListener(POINTER_UP);
}

// Climbs from the inner node towards the root; a node counts as being in itself.
bool isIn(const Node* inner, const Node& outer) {
    while (inner && inner != &outer) inner = inner->parent();
    return inner != nullptr;
}
}

std::string_view topScreen() {
    const auto open = KrScreensManager::gi()->touchDispatch->getTargetScreens();
    // Takes the first target screen that isn't the top bar, and "" when there is no other.
    const auto area = std::ranges::find_if(open, [](std::string_view screen) { return screen != SCR_TOP_BAR; });
    return area == open.end() ? "" : *area;
}

bool isAtStart() {
    // The right screen isn't enough: while the black one is active, something still lies over it.
    const std::string_view top = topScreen();
    return (top == SCR_MAIN_MENU || top == SCR_WELCOME_NEW_EXISITNG) && !KrScreensManager::gi()->screenBlack()->isActive();
}

std::string question() {
    if (!KrScreensManager::gi()->isScreenOpened(SCR_CONFIRMATION)) return "";
    std::string text;
    // Hidden branches are skipped, so only texts in visible ones are joined, as in "Sell it? | Yes
    // | No".
    lookAtAll(*KrScreensManager::gi()->getScreen(SCR_CONFIRMATION), [&](const Node& node) {
        const auto* field = dynamic_cast<const TextField*>(&node);
        if (field && !field->text().empty()) text += (text.empty() ? "" : " | ") + field->text();
    });
    return text;
}

std::string whatIsOpen() {
    std::string open;
    for (const std::string& screen : KrScreensManager::gi()->getOpenedScreens()) open += (open.empty() ? "" : " ") + screen;
    if (KrScreensManager::gi()->screenBlack()->isActive()) open += " (black)";
    const std::string asked = question();
    return asked.empty() ? open : open + " [" + asked + "]";
}

bool isShown(const Node& node) {
    // A node's own flag says nothing about its parents, and one hidden parent hides everything
    // below it.
    for (const Node* shown = &node; shown; shown = shown->parent())
        if (!shown->isVisible()) return false;
    return node.isOnDisplay();
}

std::vector<TouchablePlace> touchablePlaces(Stage& stage, bool withCovered) {
    std::vector<TouchablePlace> found;
    const auto add = [&](const Node& node, std::string_view name) {
        const Rect box = node.bounds(nullptr);
        // Cuts the box to the stage: one from x = -20 with a width of 100 becomes 0 and 80. What
        // lies wholly outside gets a width or height of 0 or less and is dropped.
        const double left = std::max(box.x, 0.0), top = std::max(box.y, 0.0);
        const double width = std::min(box.right(), STAGE_WIDTH) - left, height = std::min(box.bottom(), STAGE_HEIGHT) - top;
        // Whatever fills the whole stage after the cut is left out, as it would offer every point
        // as its place.
        const bool isEverywhere = width == STAGE_WIDTH && height == STAGE_HEIGHT;
        if (width > 0 && height > 0 && !isEverywhere) found.push_back({{left, top, width, height}, std::string(name)});
    };
    const KrScreensManager& screens = *KrScreensManager::gi();
    // These members needn't have listeners of their own, so the search through the stage below
    // could miss them. They are listed even when covered, whatever withCovered says.
    for (const std::string_view name : screens.touchDispatch->getTargetScreens()) {
        const ScreenTouches* touches = touchesOf(name);
        const auto screen = screens.getScreen(name);
        if (!touches || !screen) continue;
        for (const Touchable& thing : touches->things) {
            const Node* member = screen->getMember(thing.name);
            if (member && isShown(*member)) add(*member, thing.name);
        }
    }
    const auto isCovered = [&](const Node& node) {
        // Only the middle is probed, so a node counts as covered when something lies over just
        // that point.
        const Node* touched = stage.inputAt(middleOf(node));
        // A hit on a child or on a parent of the node is no cover, since both belong to the same
        // branch.
        return !touched || !(isIn(touched, node) || isIn(&node, *touched));
    };
    // A node that listens and is also named in a touch table appears twice in the result.
    lookAtAll(stage, [&](const Node& node) {
        if (listens(node) && (withCovered || !isCovered(node))) add(node, node.name());
    });
    return found;
}

// Rounds to whole units: (12.6, 40.2) becomes "13 40".
std::string textOf(Point place) { return numberText(std::round(place.x)) + " " + numberText(std::round(place.y)); }
