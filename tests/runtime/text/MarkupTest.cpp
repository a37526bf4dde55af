/*
 * Turns markup into styled text on top of a plain format and writes the resulting runs as one
 * string, which is compared with what is expected. The cases go from usual texts through wrong
 * tags and attributes to very long input. None of it may throw: what can't be understood is
 * dropped or shown as it stands.
 */
#include "runtime/text/Markup.h"

#include <gtest/gtest.h>
#include <sstream>

namespace {

// Sets every field, so that each run has a value for all of them and read() may use "*" on them.
const TextFormat PLAIN{"_sans", 12, 0, false, false, 0, Align::Left};

/// Every run as "[what differs from plain]text".
std::string read(std::string_view markup) {
    StyledText text;
    appendMarkup(text, markup, PLAIN);
    std::ostringstream result;
    size_t begin = 0;
    // A run knows only its end; it begins where the one before it ended.
    for (const auto& [end, format, link] : text.runs()) {
        std::ostringstream looks;
        if (format.font != PLAIN.font) looks << *format.font << ' ';
        if (format.size != PLAIN.size) looks << *format.size << ' ';
        // The colour has no leading zeros, so "#1" stays "#1". Later numbers need std::dec again.
        if (format.colour != PLAIN.colour) looks << '#' << std::hex << *format.colour << std::dec << ' ';
        if (format.leading != PLAIN.leading) looks << '+' << *format.leading << ' ';
        if (*format.bold) looks << "b ";
        if (*format.underline) looks << "u ";
        if (!link.empty()) looks << "->" << link << ' ';
        std::string changes = looks.str();
        // Takes off the last blank: "9 b " becomes "[9 b]". A plain run gets no brackets and its
        // text just follows, so a red "quit" before a plain "? yes" reads "[#cc0000]quit? yes".
        if (!changes.empty()) changes = '[' + changes.substr(0, changes.size() - 1) + ']';
        result << changes << text.text().substr(begin, end - begin);
        begin = end;
    }
    return result.str();
}

TEST(Markup, isReadLeniently) {
    // Markup on the left, the result of read() on the right. Note that an end tag closes its own
    // kind even when another was opened later: in "<B><FONT SIZE='9'>a</B>b", the b is no longer
    // bold but keeps size 9.
    const std::pair<const char*, const char*> cases[] = {
        // As the game's texts are written.
        {"one<BR>two<br/>three", "one\ntwo\nthree"},
        {"<FONT FACE='American Captain Eternal' SIZE = '18'>big", "[American Captain Eternal 18]big"},
        {"<TEXTFORMAT LEADING='1.9'><font color=\"#FF6600\">hot</font> cold", "[#ff6600 +1.9]hot[+1.9] cold"},
        {"<B>+<U>10</U></B>     blanks  ", "[b]+[b u]10     blanks  "},
        {"see <A HREF='https://example.com/?a=1&amp;b=2' target='_blank'>the terms</A>.", "see [->https://example.com/?a=1&b=2]the terms."},
        // Open, stray and crossed tags.
        {"<FONT COLOR='#CC0000'>quit</FONT>? </FONT></B>yes", "[#cc0000]quit? yes"},
        {"<B><FONT SIZE='9'>a</B>b</FONT>c", "[9 b]a[9]bc"},
        {"<FONT SIZE='9'><FONT COLOR='#1'>a</FONT>b", "[9 #1]a[9]b"},
        // Attributes of every make.
        {"<font size=14 color=ffcc00 face=_sans>x", "[14 #ffcc00]x"},
        {"<FONT SIZE='big' COLOR='red' FACE=''>x", "x"},
        {"<FONT COLOR='#1234567' SIZE='nan'>x", "x"},
        {"<FONT SIZE='20>x", "[20]x"},
        // What is no tag stays; unknown tags go.
        {"I <3 you > me", "I <3 you > me"},
        {"a <b", "a <b"},
        {"<IMG SRC='http://example.com/x.png'>picture<script>", "picture"},
        {"&lt;B&gt; &amp; &quot;&#65;&#x42;&quot; &such; &#0; & ;", "<B> & \"AB\" &such; &#0; & ;"},
        {"", ""},
        {"<", "<"},
        {"<>", "<>"},
        {"</>", ""},
        {"a\r\nb\rc\u2029d", "a\nb\nc\nd"},
        {"\xFFok\xD0", "\uFFFDok\uFFFD"},
    };
    for (const auto& [markup, expected] : cases) EXPECT_EQ(read(markup), expected) << markup;
}

TEST(Markup, showsEscapedNamesAsTheyAre) {
    const std::string name = "<B>&lt;Rust & Queen</B>";
    // The "&lt;" within the name has to come back as these four characters and not as "<".
    EXPECT_EQ(read("<B>" + escapeMarkup(name) + "</B>!"), "[b]" + name + "!");
}

TEST(Markup, readsHostileTextInNoTime) {
    std::string tags;
    for (int i = 0; i < 100'000; ++i) tags += "<B>x</U><";
    // Each round leaves "x" and "<", which makes 200,000 characters, and 100,000 more "<" follow.
    // No <B> is ever closed, so it is all one bold run with a single "[b]" of 3 characters:
    // 300,003. Looking for a ">" from each of the last "<" to the end would take about
    // 5,000,000,000 steps.
    EXPECT_EQ(read(tags + std::string(100'000, '<')).size(), 100'000 * 2 - 1 + 100'000 + 4u);
}

} // namespace
