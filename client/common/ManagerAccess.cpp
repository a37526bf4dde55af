/*
 * Gives its heirs their manager pointers, taken from each class's gi(), and the texts, whose keys
 * it puts together before asking the language manager.
 */
#include "client/common/ManagerAccess.h"

#include "client/account/KrLoginManager.h"
#include "client/effects/KrEffecstManager.h"
#include "client/game/KrDataManager.h"
#include "client/kit/tooltip/KrToolTip.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/link/KrRemoteManager.h"
#include "client/screens/KrDraggingManager.h"
#include "client/screens/KrKeyboardManager.h"
#include "client/screens/KrScreensManager.h"
#include "client/sound/KrSoundManager.h"
#include "client/texts/KrLanguageManager.h"
#include "client/tutorial/KrTutorialManager.h"

void ManagerAccess::generateSingletonClassesPointers(std::string_view skipName) {
    // T is deduced from the pointer's type, so the name serves only for the comparison. A skipped
    // pointer keeps what it held.
    const auto fill = [skipName]<class T>(Manager<T>& manager, std::string_view name) {
        if (name != skipName) manager = T::gi();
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
    // These two are filled whatever skipName says.
    keyboardM = KrKeyboardManager::gi();
    soundM = KrSoundManager::gi();
}

// On a screen named "shop", "title" is looked up as "shop_title"; before any screen name is set,
// as "_title".
std::string ManagerAccess::getScreenText(std::string_view name) const { return getSpecificText(_screenName + "_" + std::string(name)); }

std::string ManagerAccess::getGeneralText(std::string_view name) const { return getSpecificText("general_" + std::string(name)); }

// Goes through languageM, which has to be filled before the first text is asked for.
std::string ManagerAccess::getSpecificText(std::string_view key) const { return languageM->getText(key); }
