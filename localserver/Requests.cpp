/*
 * Gathers the handlers of all request areas in one table, which is made at its first use, so that
 * constants in different files can register in whatever order they are constructed.
 */
#include "localserver/Requests.h"

#include <set>
#include <stdexcept>

namespace {
RequestHandlers& known() {
    static RequestHandlers handlers;
    return handlers;
}
std::set<std::string_view>& forAnybody() {
    static std::set<std::string_view> names;
    return names;
}
}

RequestArea::RequestArea(const RequestHandlers& handlers, Who who) {
    for (const auto& [name, handler] : handlers) {
        if (who == Who::Anybody) forAnybody().insert(name);
        // Names are only viewed: their text must outlive the table.
        if (!known().emplace(name, handler).second) throw std::logic_error("two answers to one request: " + std::string(name));
    }
}

const RequestHandlers& RequestArea::all() { return known(); }
bool RequestArea::isForAnybody(std::string_view name) { return forAnybody().contains(name); }
