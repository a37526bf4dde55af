/*
 * Holds the shipped texts, and the checker that judges them, to their rules. Three tests read the
 * real files under assets/texts and compare them with the key table and the server's quests; the
 * other two try single texts on TextChecker and WordList. The paths are relative, so the tests
 * have to run from the folder that holds assets, localserver and tests.
 */
#include "tests/client/texts/TextChecker.h"
#include "client/texts/Texts.h"
#include "localserver/JsonFile.h"
#include "tests/client/texts/WordList.h"

#include <gtest/gtest.h>

namespace {

const TextChecker& checker() {
    // A local static is built at the first call, so the tests share one checker instead of
    // building one each.
    static const TextChecker theChecker("tests/client/texts/text-keys.json", "assets/texts");
    return theChecker;
}

} // namespace

TEST(TextFiles, areSoundInEveryLanguage) {
    for (const auto& language : Texts::languages()) EXPECT_THAT(checker().faultsIn(language), testing::IsEmpty());
}

TEST(TextFiles, lackNothingInEnglish) {
    Texts texts;
    EXPECT_THAT(texts.generateTexts("assets/texts"), testing::IsEmpty());
    for (const auto& [key, placeholders] : checker().placeholdersByKey) {
        const std::string& text = texts.getText(key, 1);
        // Works in both directions: this one key has to be empty, and the other keys of the table
        // mustn't be.
        EXPECT_EQ(text.empty(), key == "confirmation_skipChallenge") << key;
        EXPECT_EQ(text.find_first_of("{}"), std::string::npos) << key << " names an address that addresses.txt lacks";
    }
    EXPECT_EQ(texts.getText("missionWorldMap_chapter7", 1), "OVERLORD\u2019S DEN");
    EXPECT_EQ(texts.getText("missionWorldMap_chapter8", 1), "");
    EXPECT_EQ(texts.getText("confirmation_update", 1), "UPDATE     ");
}

TEST(TextFiles, tellOfTheQuestsThatTheServerHas) {
    Texts texts;
    texts.generateTexts("assets/texts");
    const Value table = readJsonFile("localserver/data/quests.json");
    const Value& quests = table["quests"];
    for (const auto& [key, placeholders] : checker().placeholdersByKey) {
        // "questsData_" has 11 characters, so in "questsData_1001_body", with its last "_" at 15,
        // the ID is the 4 characters from 11 on: "1001". Other keys pass before substr is reached,
        // which would throw on one shorter than 11.
        EXPECT_TRUE(!key.starts_with("questsData_") || quests.has(key.substr(11, key.rfind('_') - 11))) << key;
    }
    for (const auto [id, quest] : quests.fields()) {
        EXPECT_TRUE(table["subTypes"].has(quest["subType"].text())) << id;
        for (const std::string part : {"title", "body"}) {
            // The first three characters, "ID:", are cut off: "ID:1001" leads to the key
            // questsData_1001_title.
            const std::string source = quest[part].toText("ID:" + std::string(id)).substr(3);
            EXPECT_NE(texts.getText("questsData_" + source + "_" + part, 1), "") << id;
        }
        const int next = quest["nextQuestID"].toInt();
        // Links have to agree from both ends; 0 ends a chain and isn't looked up.
        EXPECT_TRUE(next == 0 || quests[next]["previousQuestID"] == id) << id;
    }
}

TEST(TextChecker, findsWhatWritersGetWrong) {
    // An empty fault means that the text passes. Some rows differ in nothing but key or language:
    // a translation may drop %WAVE% where English may not, and a lone </FONT> or ">" passes under
    // certain keys.
    struct {
        const char* key;
        std::uint32_t language;
        const char* text;
        const char* fault;
    } const cases[]{
        {"general_ok", 1, "OK", "nobody knows this key"},
        {"announcer_wave", 1, "WAVE", "its placeholders aren't those of its key"},
        {"announcer_wave", 1, "WAVE %wave%", "its placeholders aren't those of its key"},
        {"announcer_wave", 5, "WELLE", ""},
        {"announcer_wave", 5, "WELLE %LEVEL%", "%LEVEL% isn't replaced here"},
        {"announcer_wave", 5, "WELLE %WAVE% / %WAVE%", "%WAVE% isn't replaced here"},
        {"questsData_1001_body", 5, "%CHAPTER%", ""},
        {"confirmation_missionFailed", 1, "%COLOR%MISSION FAILED", "a tag isn't closed: font"},
        {"confirmation_missionFailed", 1, "%COLOR%<B>MISSION FAILED</FONT></B>", "</FONT> closes nothing"},
        {"confirmation_quitMPBattle", 1, "Your rank !</FONT> Sure?", ""},
        {"general_OK", 1, "<FONT COLOR=\"#00CCFF\">OK</FONT>", "<FONT COLOR=\"#00CCFF\"> is no tag"},
        {"general_OK", 1, "<font color='#00ccff'>OK</font><br>", ""},
        {"general_OK", 1, "OK >", "> is no tag"},
        {"loginAs_continueAsGuest", 1, "Continue >", ""},
        {"general_OK", 9, "D\u043Ebrze", "it has letters of another script"}, // a Cyrillic o
        {"general_OK", 3, "\u0414\u0430 OK", ""},
        {"general_cancel", 5, "NICHT MEHR SUCHEN", ""},
        {"general_cancel", 8, "NO QUIERO BUSCAR MAS RIVALES", "it is too long for its place: about 23 letters fit"},
        {"confirmation_buyItem", 8, "<BR>NO QUIERO BUSCAR MAS RIVALES", ""}, // with a panel to itself
    };
    for (const auto& [key, language, text, fault] : cases) EXPECT_EQ(checker().faultOf({key, text, 1}, language), fault) << text;
    EXPECT_FALSE(TextChecker::hasOwnScript("<BR>Level %LEVEL%", 3));
}

TEST(WordList, knowsItsWordsInCapitalsAndWithAllTheirForms) {
    const WordList turkish("assets/texts/words", {4, "turkish"});
    // Both sides are folded before they are compared, so the capital "İ" has to meet the small "i"
    // of the list.
    EXPECT_EQ(turkish.faultOf("KITS", "KİTLER"), "");
    EXPECT_EQ(turkish.faultOf("Teleport", "IŞINLANMA"), "");
    EXPECT_EQ(turkish.faultOf("SHIELD", "SİPER"), "the list of words has: Kalkan");
    EXPECT_EQ(turkish.faultOf("SHIELD UP", "SİPER"), "") << "only whole texts are words";
}
