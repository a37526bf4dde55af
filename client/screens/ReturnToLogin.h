#pragma once

#include "client/common/ManagerArea.h"

/// Back to the login. All that the player had open is closed, and whoever holds something of the player's forgets it.
class ReturnToLogin final : public ManagerArea {
public:
    void resetClient();               ///< without showing the login
    void forceBackToLoginScreen();    ///< under the black cover
    void forceBackToLoginScreenSub(); ///< at once

private:
    void resetScreens();
    void closeArea();
};
