#pragma once

#include <string_view>
#include <vector>

/// Which login services the game offers, and how they are called on screen. Ids are those of `LoginServices`.
class KrLoginServicesManager {
public:
    KrLoginServicesManager() = delete;
    static std::vector<std::string_view> getActiveServices();
    static bool isServiceActive(std::string_view id);
    static std::string_view getServiceDisplayName(std::string_view id); ///< "" for an unknown one
    static std::string_view getServiceSubtitle(std::string_view id);    ///< "" for most
};
