/*
 * Answers which login services are on offer and what to call them on screen, from fixed lists that
 * need no setting up. Being offered and having a name are separate: two services have a display
 * name though getActiveServices() leaves them out.
 */
#include "client/account/session/KrLoginServicesManager.h"

#include "client/account/session/LoginServices.h"
#include "client/utils/OvLogger.h"

#include <algorithm>
#include <map>

std::vector<std::string_view> KrLoginServicesManager::getActiveServices() {
    return {LoginServices::FACEBOOK, LoginServices::TORVANE, LoginServices::GOOGLE_PLAY};
}

bool KrLoginServicesManager::isServiceActive(std::string_view id) { return std::ranges::count(getActiveServices(), id) > 0; }

std::string_view KrLoginServicesManager::getServiceDisplayName(std::string_view id) {
    // Built on the first call and kept, so later lookups share it. A new active service needs an
    // entry here too, or its display name comes back empty.
    static const std::map<std::string_view, std::string_view> names{{LoginServices::FACEBOOK, "FACEBOOK"},
                                                                    {LoginServices::TORVANE, "TORVANE"},
                                                                    {LoginServices::GOOGLE_PLAY, "GOOGLE PLAY"},
                                                                    {LoginServices::GAME_CENTER, "GAME CENTER"},
                                                                    {LoginServices::KONGREGATE, "KONGREGATE"}};
    if (const auto found = names.find(id); found != names.end()) return found->second;
    OvLogger::log("getServiceDisplayName() :: Unknown service " + std::string(id));
    return "";
}

std::string_view KrLoginServicesManager::getServiceSubtitle(std::string_view id) { return id == LoginServices::TORVANE ? "ACCOUNT" : ""; }
