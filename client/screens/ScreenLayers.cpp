/*
 * Builds the stack of containers that screens are put into, and answers questions about what lies
 * above what. The screen table decides the layer of a screen and which others must stay over it;
 * the display tree itself holds the resulting order. Finding the topmost screen is left to the
 * touch dispatch, so that both agree.
 */
#include "client/screens/ScreenLayers.h"

#include "client/KrClient.h"
#include "client/screens/KrBaseScreen.h"
#include "client/screens/KrScreensManager.h"
#include "client/screens/ScreenTable.h"
#include "client/screens/TouchDispatch.h"
#include "client/utils/OvLogger.h"
#include "runtime/display/Stage.h"

ScreenLayers::ScreenLayers() = default;
ScreenLayers::~ScreenLayers() = default;

// Needs the manager's `clientPointer`, which `KrScreensManager::initialize` sets.
void ScreenLayers::setStagePointer(Stage& stage) {
    constexpr const char* NAMES[]{"bottomLayer", "semiMiddleLayer", "middleLayer", "topLayer", "superTopLayer"};
    stagePointer = &stage;
    for (size_t i = 0; i < _layers.size(); ++i) {
        _layers[i] = make<Container>();
        _layers[i]->setName(NAMES[i]);
        // The order of adding is the stacking order, from bottom to super top.
        screensM->clientPointer->mcMainHolder.addChild(_layers[i]);
    }
}

void ScreenLayers::addScreenIntoLayer(std::string_view name) {
    OvLogger::log("KrScreensManager - addScreenIntoLayer( " + std::string(name) + " )");
    const int index = layerOfScreen(name);
    Container& holder = index == ABOVE_ALL_LAYERS ? *screensM.get() : *layer(index);
    holder.addChild(screensM->getScreen(name));
    // Adding a child again moves it to the top, so the loop walks over a copy of the list. With
    // K1, X, K2 and the new N, where both K belong above N, the result is X, N, K1, K2.
    const auto shown = holder.children();
    const auto above = screensKeptAbove(name);
    for (const auto& each : std::vector(shown.begin(), shown.end())) // in the order in which they lie
        if (std::ranges::find(above, each->name()) != above.end()) holder.addChild(each);
}

void ScreenLayers::readdScreenIntoTopLayer(std::string_view name) {
    const auto screen = screensM->getScreen(name);
    // A screen that doesn't exist or isn't shown is left alone; this never makes one visible.
    if (screen && screen->parent()) layer(TOP_LAYER)->addChild(screen);
}

// Climbs from the node through its parents until one is a layer, so a deeply nested button gets
// the layer of its screen. A layer itself counts as inside.
int ScreenLayers::getDisplayObjectLayer(const Node* node) const {
    for (; node; node = node->parent())
        for (int index = BOTTOM_LAYER; index <= SUPER_TOP_LAYER; ++index)
            if (layer(index).get() == node) return index;
    OvLogger::log("getDisplayObjectLayer could not resolve!");
    return -1;
}

int ScreenLayers::sortCompareByLayer(const Node* first, const Node* second) const {
    // Nodes outside the layers have -1 and therefore sort before the bottom layer. For layers 1
    // and 3 the difference is -2, which becomes -1.
    const int difference = getDisplayObjectLayer(first) - getDisplayObjectLayer(second);
    return difference < 0 ? -1 : difference > 0;
}

// The last target is the topmost one. The name is copied into a string for the caller.
std::string ScreenLayers::getTopMostScreenName() const {
    const auto targets = screensM->touchDispatch->getTargetScreens();
    return targets.empty() ? "" : std::string(targets.back());
}

Ref<KrBaseScreen> ScreenLayers::getTopMostScreen() const {
    const std::string name = getTopMostScreenName();
    return name.empty() ? Ref<KrBaseScreen>() : screensM->getScreen(name);
}
