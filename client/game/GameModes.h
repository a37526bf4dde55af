#pragma once

#include "client/common/ManagerAccess.h"

#include <vector>

/// Playing as a guest or online, the accounts that the player is linked to, and the language.
class GameModes : protected virtual ManagerAccess {
public:
    void initializeLocalMode();
    void initializeOnlineMode();

    // Services are ids of `LoginServices`.
    std::vector<std::string> getConnectedServices() const;
    bool isConnectedToService(std::string_view service) const;
    bool isConnectedToMajorService() const;
    bool canDisconnectFromService(std::string_view service) const;
    bool isGeneratedUser() const;
    bool isNeedToSaveProgress() const;

    static constexpr bool useLanguages = true; ///< the choice is offered
    uint32_t languageID = 1;
    uint32_t recommendedLanguageID = 1; ///< the device's, as far as we know it
    void setLanguageID(uint32_t languageID);
};
