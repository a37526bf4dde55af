/*
 * Keeps a table from class names to the constants that can make those screens. Each constant
 * enters itself when constructed and remembers the one it displaced, so entries of the same name
 * form a chain with the newest in use.
 */
#include "client/screens/ScreenClass.h"

namespace {
/// Made when the first constant asks for it, whichever source file that stands in.
std::map<std::string, const ScreenClassBase*, std::less<>>& screenClasses() {
    static std::map<std::string, const ScreenClassBase*, std::less<>> all;
    return all;
}
}

// `_className` is declared before `_older` and so is ready as the key here. A first entry finds
// null in the table.
ScreenClassBase::ScreenClassBase(std::string className)
    : _className(std::move(className)), _older(std::exchange(screenClasses()[_className], this)) {}
// The map was finished before the constant that first asked for it, so it is destroyed later and
// can still be used here. When no older entry exists, the name stays with null.
ScreenClassBase::~ScreenClassBase() { screenClasses()[_className] = _older; }

Ref<KrBaseScreen> makeScreen(std::string_view className) {
    return hasScreenClass(className) ? screenClasses().find(className)->second->make() : Ref<KrBaseScreen>();
}

// A name can be present with a null entry after its constant has gone, so finding it isn't enough.
bool hasScreenClass(std::string_view className) {
    const auto found = screenClasses().find(className);
    return found != screenClasses().end() && found->second;
}
