#include "localserver/Requests.h"

#include <stdexcept>

namespace {
RequestHandlers& known() {
    static RequestHandlers handlers;
    return handlers;
}
}

RequestArea::RequestArea(const RequestHandlers& handlers) {
    for (const auto& [name, handler] : handlers) {
        if (!known().emplace(name, handler).second) throw std::logic_error("two answers to one request: " + std::string(name));
    }
}

const RequestHandlers& RequestArea::all() { return known(); }
