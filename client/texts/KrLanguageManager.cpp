/*
 * Looks up texts by key and language, and translates between language IDs and the codes that
 * devices and flag pictures use. initialize has to load the texts before the lookups can find any.
 * An empty text is treated as missing, and the name lookups then give back what they were given;
 * unknown codes and IDs lead to English.
 */
#include "client/texts/KrLanguageManager.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/texts/Texts.h"
#include "client/utils/OvLogger.h"

namespace {
constexpr std::string_view TEST_LANGUAGE_CODE = "TT"; // no device has it

/// Each language by its own code, and by others that devices have for it.
constexpr std::pair<std::string_view, uint32_t> LANGUAGE_ID_BY_CODE[]{
    {"us", KrLanguageManager::LANGUAGE_ENGLISH},      {"cn", KrLanguageManager::LANGUAGE_CHINESE},
    {"ru", KrLanguageManager::LANGUAGE_RUSSIAN},      {"tr", KrLanguageManager::LANGUAGE_TURKISH},
    {"de", KrLanguageManager::LANGUAGE_GERMAN},       {"it", KrLanguageManager::LANGUAGE_ITALIAN},
    {"pt", KrLanguageManager::LANGUAGE_PORTUGUESE},   {"es", KrLanguageManager::LANGUAGE_SPANISH},
    {"pl", KrLanguageManager::LANGUAGE_POLISH},       {"hu", KrLanguageManager::LANGUAGE_HUNGARIAN},
    {"ar", KrLanguageManager::LANGUAGE_SAUDI_ARABIA}, {"in", KrLanguageManager::LANGUAGE_INDIA},
    {"zh", KrLanguageManager::LANGUAGE_CHINESE},      {"zh-CN", KrLanguageManager::LANGUAGE_CHINESE},
    {"zh-TW", KrLanguageManager::LANGUAGE_CHINESE},   {"hi", KrLanguageManager::LANGUAGE_INDIA},
};
}

KrLanguageManager::KrLanguageManager() : _texts(std::make_unique<Texts>()) {}
KrLanguageManager::~KrLanguageManager() = default;

void KrLanguageManager::initialize() {
    OvLogger::log("KrLanguageManager initialized");
    for (const std::string& fault : _texts->generateTexts("assets/texts")) OvLogger::log(fault);
}

std::string KrLanguageManager::getText(std::string_view key, uint32_t languageID) const {
    // 0 stands for the language now set in KrDataManager.
    return _texts->getText(key, languageID != 0 ? languageID : KrDataManager::gi()->languageID);
}

std::string KrLanguageManager::getItemNameByItemData(const KrItemData& item) const {
    // Only names that begin with "item_" are keys; others are already the name to show.
    const std::string text = item.fullName.starts_with("item_") ? getText(item.fullName) : "";
    return text.empty() ? item.fullName : text;
}

std::string KrLanguageManager::getGachaMachineName(std::string_view keyOrName) const {
    const std::string text = getText(keyOrName);
    return text.empty() ? std::string(keyOrName) : text;
}

uint32_t KrLanguageManager::getLanguageIDByCode(std::string_view code) {
    // Compares the whole code, including case: "zh-TW" is found, but "zh-HK" is not and gives
    // English.
    const auto found = std::ranges::find(LANGUAGE_ID_BY_CODE, code, &std::pair<std::string_view, uint32_t>::first);
    return found != std::end(LANGUAGE_ID_BY_CODE) ? found->second : LANGUAGE_ENGLISH;
}

bool KrLanguageManager::isLanguageCodeKnown(std::string_view code) {
    // English is also the answer for unknown codes, so that result alone proves nothing. "us"
    // passes by the second test, while "fr" gives English without being its code and fails.
    return getLanguageIDByCode(code) != LANGUAGE_ENGLISH || code == getLanguageCodeByID(LANGUAGE_ENGLISH);
}

std::string_view KrLanguageManager::getLanguageCodeByID(uint32_t languageID) {
    if (languageID == LANGUAGE_TT) return TEST_LANGUAGE_CODE;
    // Takes the first entry with this ID, so the order of the table matters: Chinese has to have
    // "cn" before "zh" to keep its code and its flag's name.
    const auto found = std::ranges::find(LANGUAGE_ID_BY_CODE, languageID, &std::pair<std::string_view, uint32_t>::second);
    // The call for English ends the search, because the table has an entry for it; without that
    // entry it would go on calling itself.
    return found != std::end(LANGUAGE_ID_BY_CODE) ? found->first : getLanguageCodeByID(LANGUAGE_ENGLISH);
}

std::string KrLanguageManager::getFlagIconNameByLanguageID(uint32_t languageID) {
    // Chinese gives "LanguageFlag_cn", and an unknown ID "LanguageFlag_us".
    return "LanguageFlag_" + std::string(getLanguageCodeByID(languageID));
}
