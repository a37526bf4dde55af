/*
 * Holds the names seen so far in a set that lives as long as the process, so repeated calls stay
 * silent.
 */
#include "client/common/Unbuilt.h"

#include "client/utils/OvLogger.h"

#include <set>
#include <string>

Nothing unbuilt(std::string_view name) {
    static std::set<std::string, std::less<>> known;
    if (!known.contains(name)) {
        known.emplace(name);
        OvLogger::log("not built yet", name);
    }
    return {};
}
