#pragma once

#include "client/common/ManagerArea.h"

#include <array>

class Container;
class KrBaseScreen;
class Node;
class Stage;

/// The five layers that screens are shown in, and the order that follows from them.
class ScreenLayers final : public ManagerArea {
public:
    static constexpr int BOTTOM_LAYER = 0, SEMI_MIDDLE_LAYER = 1, MIDDLE_LAYER = 2, TOP_LAYER = 3, SUPER_TOP_LAYER = 4,
                         ABOVE_ALL_LAYERS = 5; ///< in the screens manager itself

    ScreenLayers();
    ~ScreenLayers() override;

    void setStagePointer(Stage& stage); ///< makes the layers in the root's main holder
    Weak<Stage> stagePointer;
    const Ref<Container>& layer(int index) const { return _layers.at(size_t(index)); }

    void addScreenIntoLayer(std::string_view name);                      ///< on top of its layer; as a rule `addScreen` does it
    void readdScreenIntoTopLayer(std::string_view name);                 ///< above everything in it
    int getDisplayObjectLayer(const Node* node) const;                   ///< -1 outside of the layers
    int sortCompareByLayer(const Node* first, const Node* second) const; ///< -1, 0 or 1, lower layers first

    std::string getTopMostScreenName() const; ///< the one that touches would find first, else ""
    Ref<KrBaseScreen> getTopMostScreen() const;

private:
    std::array<Ref<Container>, 5> _layers;
};
