/*
 * Builds small trees of named containers for tests and writes down the events their nodes get. A
 * test lets a NodeLog follow some nodes, sends input, and compares what take() returns.
 */
#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Graphics.h"

/// A container with a filled rectangle.
inline Ref<Container> box(Rect rect, std::string_view name = "", double lineWidth = 0) {
    auto made = make<Container>();
    if (!name.empty()) made->setName(name);
    // Fill and line come before the rectangle, as they apply to what is drawn after them.
    made->graphics().fill(0xFF0000);
    if (lineWidth > 0) made->graphics().line(lineWidth, 0);
    made->graphics().rect(rect);
    return made;
}

inline Ref<Container> holder(std::initializer_list<Ref<Container>> children, std::string_view name = "") {
    auto made = make<Container>();
    if (!name.empty()) made->setName(name);
    for (const auto& child : children) made->addChild(child);
    return made;
}

/// Notes what nodes are told, as "node:event".
class NodeLog final : public Object {
public:
    void follow(std::initializer_list<Ref<Container>> nodes, std::initializer_list<const char*> types) {
        for (const auto& node : nodes)
            for (const char* type : types) node->on(type, this, &NodeLog::note);
    }
    void note(const Event& event) {
        if (!_notes.empty()) _notes += " ";
        // Names the node that is being told, not the target, so one event shows up once for each
        // node followed on its way.
        _notes += dynamic_cast<Node&>(*event.current).name() + ":" + event.type;
    }
    // Empties the log, so that the next check sees only what came later.
    std::string take() { return std::exchange(_notes, ""); }

private:
    std::string _notes;
};
