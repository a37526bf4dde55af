#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Stage.h"

// What a player can see and touch, whatever the screens are called.

std::string_view topScreen(); ///< the bar above the areas is none itself
bool isAtStart();             ///< where everything else can be reached from, with nothing over it
std::string question();       ///< the texts of the box that asks, when there is one
std::string whatIsOpen();     ///< for comparisons, and for people
bool isShown(const Node& node);

template<class Look> void lookAtAll(const Node& node, const Look& look) {
    if (!node.isVisible()) return;
    look(node);
    if (const auto* container = dynamic_cast<const Container*>(&node))
        for (int i = 0; i < container->childCount(); ++i) lookAtAll(*container->childAt(i), look);
}

struct TouchablePlace {
    Rect box;
    std::string name;
};
/// What the screens offer, and whatever listens for itself.
std::vector<TouchablePlace> touchablePlaces(Stage& stage, bool withCovered);

std::string textOf(Point place); ///< as scripts name it
inline Point middleOf(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }
inline Point middleOf(const Node& node) { return middleOf(node.bounds(nullptr)); }
