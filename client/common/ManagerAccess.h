#pragma once

#include "client/common/Singleton.h"

#include <string>
#include <string_view>

class KrDataManager;
class KrDraggingManager;
class KrEffecstManager;
class KrExternalAssetsManager;
class KrKeyboardManager;
class KrLanguageManager;
class KrLoginManager;
class KrRemoteManager;
class KrScreensManager;
class KrSoundManager;
class KrToolTip;
class KrTutorialManager;

/// The managers and the texts, as screens, widgets and the managers themselves reach them.
class ManagerAccess {
protected:
    /// Fills the pointers below; a manager leaves out its own. Managers that don't exist yet are made, not initialised.
    void generateSingletonClassesPointers(std::string_view skipName = "");
    void setLanguageManagerScreenName(std::string_view name) { _screenName = name; }
    std::string getScreenText(std::string_view name) const;  ///< by the key SCREEN_name
    std::string getGeneralText(std::string_view name) const; ///< by the key general_name
    std::string getSpecificText(std::string_view key) const;

    Manager<KrRemoteManager> remoteM;
    Manager<KrLoginManager> loginM;
    Manager<KrDataManager> dataM;
    Manager<KrScreensManager> screensM;
    Manager<KrExternalAssetsManager> externalAssetsM;
    Manager<KrDraggingManager> draggingM;
    Manager<KrEffecstManager> effectsM;
    Manager<KrToolTip> tooltip;
    Manager<KrKeyboardManager> keyboardM;
    Manager<KrSoundManager> soundM;
    Manager<KrLanguageManager> languageM;
    Manager<KrTutorialManager> tutorialM;

private:
    std::string _screenName;
};
