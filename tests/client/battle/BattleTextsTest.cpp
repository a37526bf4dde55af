/*
 * Checks that no help, info or tooltip text is empty, and which of them follow a change of
 * language.
 */
#include "client/battle/BattleTexts.h"
#include "client/texts/KrLanguageManager.h"
#include "tests/client/TestGame.h"

TEST(BattleTexts, areThereInEveryLanguage) {
    TestGame game;
    KrLanguageManager::gi()->initialize();
    game.data.initialize();
    BattleTexts& texts = *game.data.battleTexts;
    texts.createHelpData();
    EXPECT_FALSE(texts.helpDB.empty());
    for (const auto& [type, name, tip] : texts.helpDB) EXPECT_FALSE(name.empty() || tip.empty()) << type;
    for (const auto& [name, text] : texts.infoTextDB) EXPECT_FALSE(text.empty()) << name;
    for (const auto& [name, text] : texts.battleInterfaceToolTipDB) EXPECT_FALSE(text.title.empty() || text.text.empty()) << name;

    // Each text looked up in this language reads "TT". Info texts and tooltips change at once, but
    // helpDB keeps the old words until createHelpData runs again.
    game.data.setLanguageID(KrLanguageManager::LANGUAGE_TT);
    EXPECT_EQ(texts.infoTextDB["walkLeft"], "TT");
    EXPECT_EQ(texts.battleInterfaceToolTipDB["HP"].title, "TT");
    EXPECT_NE(texts.helpDB.front().name, "TT") << "made anew by the help screen";
}
