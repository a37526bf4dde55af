/*
 * Counts holders down and cuts weak references off from an object that goes. The release that
 * leaves no holder hands the object to `Turn::bury`. Turn calls `endLife` before it deletes, and
 * the destructor calls it again for objects that end without a turn.
 */
#include "runtime/base/Object.h"

#include "runtime/base/Names.h"
#include "runtime/base/Turn.h"

#ifdef __SANITIZE_ADDRESS__
#include <execinfo.h>
#include <sanitizer/common_interface_defs.h>
#endif

namespace {
/// The line that followed it, as far as the build can tell: the strict one does.
std::string whereFollowed() {
#ifdef __SANITIZE_ADDRESS__
    void* frames[12];
    const int count = backtrace(frames, std::size(frames));
    for (int i = 0; i < count; ++i) {
        char line[400] = "";
        __sanitizer_symbolize_pc(static_cast<char*>(frames[i]) - 1, " at %s:%l", line, sizeof line);
        const std::string_view where = line;
        const bool isOurs = where.find("/base/Object.") == where.npos && where.find("/common/Singleton.h") == where.npos;
        if (isOurs && where.find(".cpp:") + where.find(".h:") != 2 * where.npos) return line;
    }
#endif
    return "";
}
}

EmptyReference::EmptyReference(const std::type_info& type)
    : logic_error("an empty reference to " + typeName(type) + " was followed" + whereFollowed()) {}

Object::~Object() { endLife(); }

void Object::endLife() const {
    if (!_life) return;
    _life->object = nullptr;
    if (--_life->watchers == 0) delete _life;
    _life = nullptr;
}

ObjectLife* Object::life() const {
    // The object is the first watcher itself, so the record stays until both the object and its
    // last `Weak` are gone.
    if (!_life) _life = new ObjectLife{this, 1};
    return _life;
}

void Object::release() const {
    // An object held again after its burial is still in Turn's list; a second entry would have it
    // deleted twice.
    if (--_holders == 0 && !_isBuried) Turn::bury(this);
}
