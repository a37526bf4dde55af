/*
 * Follows a text from the characters of a file to its lookup. TextFile turns content into entries
 * and faults; Texts gathers the entries by language, and getText falls back from the language
 * asked for to English (1) and then to an empty string. The first two tests pass the content as
 * strings, while the last writes real files into a temporary folder.
 */
#include "client/texts/Texts.h"
#include "client/texts/TextFile.h"
#include "runtime/store/TemporaryFolder.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

TEST(TextFile, keepsEveryCharacterOfAText) {
    const TextFile file("a.txt", "\xEF\xBB\xBF# comment\r\n"
                                 "a_b = \"  two  \"\r\n"
                                 "\n"
                                 "  c+=\"\\\"x\\\" # \\\\ \\n \\u{A0}\\u{1F600}\" # comment\n"
                                 "d = \"\"");
    EXPECT_THAT(file.faults, testing::IsEmpty());
    ASSERT_EQ(file.entries.size(), 3u);
    EXPECT_EQ(file.entries[0].text, "  two  ");
    EXPECT_EQ(file.entries[1].key, "c+");
    // A "#" within the quotes belongs to the text; the one behind them starts a comment.
    EXPECT_EQ(file.entries[1].text, "\"x\" # \\ \n \u00A0\U0001F600");
    EXPECT_EQ(file.entries[1].line, 4);
    EXPECT_EQ(file.entries[2].text, "");
}

TEST(TextFile, reportsDamagedLinesAndReadsTheOthers) {
    // Besides broken syntax, these are code points that don't exist or are surrogates, and bytes
    // that are no valid UTF-8, such as the overlong C0 80. The last one needs its length, as a
    // plain literal would end at the first zero.
    const std::string damaged[]{
        "= \"x\"",
        "key",
        "key \"x\"",
        "key = x",
        "key = \"x",
        "key = \"x\\\"",
        "key = \"x\" y",
        "key = \"\\x\"",
        "key = \"x\\",
        "key = \"\\u{}\"",
        "key = \"\\u{D800}\"",
        "key = \"\\u{110000}\"",
        "key = \"\\u{41\"",
        "key = \"\\u{000000041}\"",
        "key = \"\xFF\"",
        "key = \"\xC3",
        "key = \"\xC0\x80\"",
        "key = \"\xED\xA0\x80\"",
        "key = \"\xE0\x80\x80\"",
        "key = \"a\tb\"",
        std::string("\0\0", 2),
    };
    for (const auto& line : damaged) {
        // The damaged line is the second of three, so a quote left open there mustn't swallow the
        // line after it.
        const TextFile file("a.txt", "first = \"1\"\n" + line + "\nlast = \"2\"\n");
        EXPECT_EQ(file.entries.size(), 2u) << line;
        EXPECT_THAT(file.faults, testing::ElementsAre(testing::StartsWith("a.txt:2: "))) << line;
    }
}

TEST(Texts, fallBackToEnglish) {
    Texts texts;
    texts.generateSpecificText(1, "twice", "first");
    texts.generateSpecificText(1, "twice", "second");
    // An empty text counts as none and gives way to English, whereas the single space below is a
    // text and stays.
    texts.generateSpecificText(9, "twice", "");
    texts.generateSpecificText(10, "twice", " ");
    texts.generateSpecificText(5, "german", "nur hier");
    EXPECT_EQ(texts.getText("twice", 1), "second");
    EXPECT_EQ(texts.getText("twice", 9), "second");
    EXPECT_EQ(texts.getText("twice", 10), " ");
    EXPECT_EQ(texts.getText("twice", 77), "second");
    EXPECT_EQ(texts.getText("german", 5), "nur hier");
    EXPECT_EQ(texts.getText("german", 1), "");
    EXPECT_EQ(texts.getText("unknown", 1), "");
}

TEST(Texts, comeFromAFolderForEachLanguage) {
    const TemporaryFolder folder;
    const auto write = [&](const char* name, const char* content) {
        // The parent has to exist first, since an ofstream creates no folders.
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << content;
    };
    write("addresses.txt", "site = \"https://a.example\"");
    // Written before a.txt and still the winner: what counts is the order of the names, not of
    // creation.
    write("english/b.txt", "a = \"later file\"\nbroken\n");
    write("english/a.txt", "a = \"earlier file\"\nlink = \"<A>{site}</A>\"");
    write("english/a.txt~", "a = \"an editor's copy\"");
    std::filesystem::create_directories(folder / "english/c.txt");
    write("german/a.txt", "a = \"deutsch\"");

    Texts texts;
    EXPECT_THAT(texts.generateTexts(folder),
                testing::ElementsAre(testing::HasSubstr("b.txt:2: "), testing::HasSubstr("c.txt: can't be read")));
    EXPECT_EQ(texts.getText("a", 1), "later file");
    EXPECT_EQ(texts.getText("a", 5), "deutsch");
    // German has no "link", so the English one comes, with the address already put in.
    EXPECT_EQ(texts.getText("link", 5), "<A>https://a.example</A>");

    std::filesystem::remove_all(folder);
    // The same object is filled again, and what it held before must be gone.
    EXPECT_THAT(texts.generateTexts(folder), testing::SizeIs(2)); // neither addresses nor English
    EXPECT_EQ(texts.getText("a", 1), "");
}
