#include "client/common/ManagerAccess.h"

#include "client/managers/KrDraggingManager.h"
#include "client/managers/KrKeyboardManager.h"
#include "client/managers/KrLanguageManager.h"
#include "client/managers/assets/KrExternalAssetsManager.h"
#include "client/managers/data/KrDataManager.h"
#include "client/managers/effects/KrEffecstManager.h"
#include "client/managers/login/KrLoginManager.h"
#include "client/managers/screens/KrScreensManager.h"
#include "client/managers/socket/KrRemoteManager.h"
#include "client/managers/sound/KrSoundManager.h"
#include "client/managers/tutorial/KrTutorialManager.h"
#include "client/mobiles/tooltip/KrToolTip.h"

void ManagerAccess::generateSingletonClassesPointers(std::string_view skipName) {
    const auto fill = [skipName]<class T>(Manager<T>& manager, std::string_view name) {
        if (name != skipName) manager = T::getInstance();
    };
    fill(tutorialM, "tutorialManager");
    fill(remoteM, "remoteManager");
    fill(loginM, "loginManager");
    fill(dataM, "dataManager");
    fill(screensM, "screensManager");
    fill(externalAssetsM, "externalAssetsManager");
    fill(draggingM, "draggingManager");
    fill(effectsM, "effectsManager");
    fill(tooltip, "tooltip");
    fill(languageM, "languageManager");
    keyboardM = KrKeyboardManager::getInstance();
    soundM = KrSoundManager::getInstance();
}

std::string ManagerAccess::getScreenText(std::string_view name) const { return getSpecificText(_screenName + "_" + std::string(name)); }

std::string ManagerAccess::getGeneralText(std::string_view name) const { return getSpecificText("general_" + std::string(name)); }

std::string ManagerAccess::getSpecificText(std::string_view key) const { return languageM->getText(key); }
