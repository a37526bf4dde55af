/*
 * Checks how language codes, IDs and flag icons map to each other, and what the language manager
 * returns when it has no text. The second test needs a manager that hasn't loaded its texts yet,
 * so it forgets the singletons at its end.
 */
#include "client/texts/KrLanguageManager.h"
#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"

#include <gtest/gtest.h>

TEST(KrLanguageManager, knowsLanguagesByCodeAndId) {
    using Languages = KrLanguageManager;
    for (const uint32_t id : Languages::ALL_LANGUAGES) EXPECT_EQ(Languages::getLanguageIDByCode(Languages::getLanguageCodeByID(id)), id);
    EXPECT_EQ(Languages::getLanguageIDByCode("zh-TW"), Languages::LANGUAGE_CHINESE);
    EXPECT_EQ(Languages::getLanguageIDByCode("hi"), Languages::LANGUAGE_INDIA);
    // Codes that aren't known fall back to English, and "TT" is one of them although LANGUAGE_TT
    // has a flag. Case matters too: "en" is unknown.
    EXPECT_EQ(Languages::getLanguageIDByCode("TT"), Languages::LANGUAGE_ENGLISH);
    EXPECT_FALSE(Languages::isLanguageCodeKnown("en"));
    EXPECT_EQ(Languages::getFlagIconNameByLanguageID(Languages::LANGUAGE_TT), "LanguageFlag_TT");
    EXPECT_EQ(Languages::getFlagIconNameByLanguageID(15), "LanguageFlag_us");
}

TEST(KrLanguageManager, namesWhatHasNoText) {
    const auto* languages = KrLanguageManager::gi();
    EXPECT_EQ(languages->getText("general_loading"), "") << "not loaded yet";
    KrLanguageManager::gi()->initialize();
    EXPECT_NE(languages->getText("general_loading"), "");
    EXPECT_EQ(languages->getGachaMachineName("Rusty Box"), "Rusty Box");

    const auto item = make<KrItemData>();
    item->fullName = "item_unheardOf";
    EXPECT_EQ(languages->getItemNameByItemData(*item), "item_unheardOf");
    item->fullName = "general_loading";
    EXPECT_EQ(languages->getItemNameByItemData(*item), "general_loading") << "a name, although there is such a text";
    forgetSingletons();
}
