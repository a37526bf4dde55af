/*
 * Checks that tips don't repeat back to back, over 200 draws, and that a "Tip: " prefix comes
 * unless it is declined.
 */
#include "client/texts/KrTipsManager.h"

#include "client/game/KrDataManager.h"
#include "client/texts/KrLanguageManager.h"

#include <gtest/gtest.h>

namespace {
TEST(Tips, neverComeTwiceInARow) {
    KrLanguageManager::gi()->initialize();
    KrTipsManager tips;
    std::string last;
    for (int i = 0; i < 200; i++) {
        const std::string tip = tips.getTip(false);
        EXPECT_FALSE(tip.empty());
        EXPECT_NE(tip, last);
        last = tip;
    }
    EXPECT_TRUE(tips.getTip().starts_with("Tip: "));
    // A language and tip type without tips of their own must still give a text.
    KrDataManager::gi()->languageID = KrLanguageManager::LANGUAGE_POLISH;
    EXPECT_FALSE(tips.getTip(false, KrTipsManager::TIP_TYPE_PVE_LOSS).empty()) << "a general one, in English";
    forgetSingletons();
}
}
