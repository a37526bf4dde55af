/*
 * Asks pageIn for the HTML and PHP pages of localserver/data/web with several language preferences
 * and checks the language that comes back.
 */
#include "localserver/menu/PageTexts.h"
#include "runtime/base/Words.h"
#include "runtime/store/SafeFile.h"

#include <gmock/gmock.h>

TEST(PageTextsTest, everyPageSpeaksTheFirstLanguageThatItKnows) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator("localserver/data/web")) {
        if (entry.path().extension() != ".html" && entry.path().extension() != ".php") continue;
        const Value::Bytes file = *readFile(entry.path());
        const std::string page(file.begin(), file.end()), german = pageIn("fr-FR, de-DE;q=0.8, en;q=0.5", page);
        EXPECT_EQ(pageIn("en-GB,de;q=0.8", page), page);
        EXPECT_THAT(pageIn("hi-IN", page), testing::HasSubstr("<html lang=\"hi\">"));
        for (const std::string_view part : partsOf(page, '>')) {
            const std::string_view text = upTo('<', part);
            // Text without a space is let through, since a single word may well be the same in
            // both languages. Longer text must be gone from the German page.
            EXPECT_TRUE(text.find(' ') == text.npos || german.find(text) == german.npos) << entry.path() << ": " << text;
        }
    }
}
