#pragma once

#include "client/common/Singleton.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class KrItemData;
class Texts;

/// Every text that is shown, by key and language, reached as `languageM`.
class KrLanguageManager final : public Object, public Singleton<KrLanguageManager> {
public:
    static constexpr uint32_t LANGUAGE_ENGLISH = 1, LANGUAGE_CHINESE = 2, LANGUAGE_RUSSIAN = 3, LANGUAGE_TURKISH = 4, LANGUAGE_GERMAN = 5,
                              LANGUAGE_ITALIAN = 6, LANGUAGE_PORTUGUESE = 7, LANGUAGE_SPANISH = 8, LANGUAGE_POLISH = 9,
                              LANGUAGE_HUNGARIAN = 10, LANGUAGE_SAUDI_ARABIA = 11, LANGUAGE_INDIA = 12, LANGUAGE_TT = 20;
    static constexpr std::array<uint32_t, 12> ALL_LANGUAGES{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 12, 11}; ///< as they are offered

    KrLanguageManager();
    ~KrLanguageManager() override;
    void initialize();

    /// The text in that language (0 is the current one), else in English, else "".
    std::string getText(std::string_view key, uint32_t languageID = 0) const;
    std::string getItemNameByItemData(const KrItemData& item) const;
    std::string getGachaMachineName(std::string_view keyOrName) const;

    static uint32_t getLanguageIDByCode(std::string_view code); ///< English for an unknown one
    static bool isLanguageCodeKnown(std::string_view code);
    static std::string_view getLanguageCodeByID(uint32_t languageID); ///< "us" for an unknown one
    static std::string getFlagIconNameByLanguageID(uint32_t languageID);

    bool offerUserToSwitchToDetectedLanguage = true; ///< until the player or the device has chosen

private:
    std::unique_ptr<Texts> _texts;
};
