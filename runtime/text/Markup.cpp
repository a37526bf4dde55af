/*
 * Turns HTML-like markup into styled text, and escapes plain text for use in it. Reader alternates
 * between a stretch of text, appended in the current format and link, and the tag behind it, which
 * changes them. Open tags are kept in a list, and the current format is always the base format
 * with those tags applied from the outermost to the innermost. Broken markup raises no error: what
 * can't be a tag or an entity stays as text, and unknown tags change nothing.
 */
#include "runtime/text/Markup.h"

#include "runtime/base/Utf8.h"

#include <charconv>
#include <glib.h>

namespace {
constexpr size_t DEEPEST = 64; // tags open at a time; more are a text that wants to keep us busy

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isBlank(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }

std::string capitals(std::string_view text) {
    std::string result(text);
    // Doesn't depend on the locale, so "i" becomes "I" under Turkish settings too.
    for (char& c : result) c = g_ascii_toupper(c);
    return result;
}

// Cuts the matching beginning off the text and returns it; the caller's view then starts behind
// it.
std::string_view takeWhile(std::string_view& text, auto belongs) {
    const size_t end = size_t(std::find_if_not(text.begin(), text.end(), belongs) - text.begin());
    const std::string_view taken = text.substr(0, end);
    text.remove_prefix(end);
    return taken;
}

/// The number at the text's beginning.
template<class Number> std::optional<Number> readNumber(std::string_view text, auto... base) {
    Number number{};
    // Whatever follows the number is ignored: "12px" gives 12. No digits at the start, or a number
    // too large for the type, give none.
    if (std::from_chars(text.data(), text.data() + text.size(), number, base...).ec != std::errc()) return std::nullopt;
    // from_chars() also accepts "inf" and "nan" for a double.
    return std::isfinite(double(number)) ? std::optional(number) : std::nullopt;
}

/// The character that an entity such as "&lt;" or "&#39;" stands for, given without "&" and ";".
std::optional<gunichar> entityCharacter(std::string_view name) {
    constexpr std::pair<std::string_view, gunichar> NAMES[] = {{"lt", '<'},   {"gt", '>'},    {"amp", '&'},
                                                               {"quot", '"'}, {"apos", '\''}, {"nbsp", 0xA0}};
    for (const auto& [known, character] : NAMES)
        if (name == known) return character;
    if (!name.starts_with('#')) return std::nullopt;
    name.remove_prefix(1);
    // "#x27" is read as hexadecimal 27, which is 39, the same apostrophe as "#39".
    const bool isHex = name.starts_with('x') || name.starts_with('X');
    const auto number = isHex ? readNumber<gunichar>(name.substr(1), 16) : readNumber<gunichar>(name);
    // Refuses zero, surrogates and numbers beyond Unicode, which have no proper UTF-8 form.
    return number && *number != 0 && g_unichar_validate(*number) ? number : std::nullopt;
}

std::string resolveEntities(std::string_view text) {
    constexpr size_t LONGEST = 10;
    std::string result;
    while (!text.empty()) {
        const size_t entity = std::min(text.find('&'), text.size());
        result += text.substr(0, entity);
        text.remove_prefix(entity);
        if (text.empty()) break;
        // The ";" must be among the first ten characters, so a lone "&" doesn't cause a search
        // through the whole text. For "&lt;b" it is found at 3, the name is the 2 characters from
        // 1, and 4 are removed.
        const size_t end = text.substr(0, LONGEST).find(';');
        const auto character = end == std::string_view::npos ? std::nullopt : entityCharacter(text.substr(1, end - 1));
        // What is no entity gives a plain "&" and moves on by one character: "&co;" stays as it
        // was written.
        appendUtf8(result, character.value_or('&'));
        text.remove_prefix(character ? end + 1 : 1);
    }
    return result;
}

/// Takes the next `NAME = "value"` off a tag; the value may have other quotes, or none.
std::pair<std::string, std::string> takeAttribute(std::string_view& tag) {
    // Together with the name this takes at least one character off a tag that isn't empty, so the
    // loop in takeTag() comes to an end.
    takeWhile(tag, [](char c) { return !isLetter(c); });
    std::string name = capitals(takeWhile(tag, isLetter));
    takeWhile(tag, isBlank);
    if (!tag.starts_with('=')) return {name, ""};
    tag.remove_prefix(1);
    takeWhile(tag, isBlank);
    const char quote = tag.empty() ? 0 : tag[0];
    if (quote != '\'' && quote != '"') return {name, resolveEntities(takeWhile(tag, [](char c) { return !isBlank(c); }))};
    tag.remove_prefix(1);
    // The closing quote is left in the tag; the next call skips it, as it is no letter.
    return {name, resolveEntities(takeWhile(tag, [quote](char c) { return c != quote; }))};
}

std::optional<Colour> readColour(std::string_view text) {
    // "#FF8000", "0xFF8000" and "FF8000" all give the same colour; more than 24 bits give none.
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.starts_with("0x")) text.remove_prefix(2);
    const auto colour = readNumber<Colour>(text, 16);
    return colour && *colour <= 0xFFFFFF ? colour : std::nullopt;
}

/// What a tag changes for the text behind it.
struct Tag {
    std::string name;
    TextFormat format;
    std::string link;

    // Expects the attribute in capitals, as takeAttribute() returns it. Pairs that don't belong to
    // this tag are ignored.
    void set(const std::string& attribute, const std::string& value) {
        if (name == "FONT" && attribute == "FACE" && !value.empty()) format.font = value;
        if (name == "FONT" && attribute == "SIZE") format.size = readNumber<double>(value);
        if (name == "FONT" && attribute == "COLOR") format.colour = readColour(value);
        if (name == "TEXTFORMAT" && attribute == "LEADING") format.leading = readNumber<double>(value);
        if (name == "A" && attribute == "HREF") link = value;
    }
};

class Reader {
public:
    // The markup and the format are referred to and not copied, so both must outlive the reader.
    Reader(StyledText& to, std::string_view markup, const TextFormat& format)
        : _to(to), _markup(markup), _lastEnd(markup.rfind('>')), _base(format), _format(format) {}

    void read() {
        for (size_t at = 0; at < _markup.size();) {
            const size_t tag = findTag(at);
            // Comes before the tag is taken: the text in front of it still has the old format. In
            // "a<b>c</b>", "a" is appended plain, and "c" while B is open.
            _to.append(resolveEntities(_markup.substr(at, tag - at)), _format, _link);
            if (tag == _markup.size()) return;
            // Always finds one, since findTag() returns only tags that begin before the last ">".
            const size_t end = _markup.find('>', tag);
            takeTag(_markup.substr(tag + 1, end - tag - 1));
            at = end + 1;
        }
    }

private:
    size_t findTag(size_t from) const {
        if (_lastEnd == std::string_view::npos) return _markup.size();
        // A "<" counts only with a letter or "/" behind it, so "1 < 2" stays text. Stopping before
        // the last ">" also keeps the look at the next character inside the markup.
        for (size_t at = _markup.find('<', from); at < _lastEnd; at = _markup.find('<', at + 1))
            if (isLetter(_markup[at + 1]) || _markup[at + 1] == '/') return at;
        return _markup.size();
    }

    void takeTag(std::string_view text) {
        const bool isClosing = text.starts_with('/');
        if (isClosing) text.remove_prefix(1);
        Tag tag{capitals(takeWhile(text, isLetter))};
        // Handled before closing tags, so that "</br>" breaks the row as well, and BR never waits
        // in the list for its end.
        if (tag.name == "BR") return _to.append("\n", _format, _link);
        if (isClosing) return close(tag.name);
        if (_open.size() == DEEPEST) return;
        if (tag.name == "B") tag.format.bold = true;
        if (tag.name == "U") tag.format.underline = true;
        while (!text.empty()) {
            const auto [attribute, value] = takeAttribute(text);
            tag.set(attribute, value);
        }
        // Unknown tags are kept too, so that their closing tags find them.
        _open.push_back(std::move(tag));
        apply(_open.back());
    }

    /// Closes the last tag of that name and leaves those inside it open.
    void close(const std::string& name) {
        // In "<b><u>x</b>y</u>", "y" is no longer bold but still underlined. A closing tag that
        // matches none is ignored.
        const auto last = std::find_if(_open.rbegin(), _open.rend(), [&](const Tag& tag) { return tag.name == name; });
        if (last == _open.rend()) return;
        // base() points one behind the element that the reverse iterator stands for.
        _open.erase(last.base() - 1);
        // A tag doesn't record what it replaced, so the format is built anew from the base and the
        // tags still open.
        _format = _base;
        _link.clear();
        for (const Tag& tag : _open) apply(tag);
    }

    void apply(const Tag& tag) {
        _format.apply(tag.format);
        // The innermost link wins; an A without HREF keeps the one around it.
        if (!tag.link.empty()) _link = tag.link;
    }

    StyledText& _to;
    std::string_view _markup;
    size_t _lastEnd;
    const TextFormat& _base;
    TextFormat _format; // of the text that follows
    std::string _link;
    std::vector<Tag> _open;
};
} // namespace

void appendMarkup(StyledText& to, std::string_view markup, const TextFormat& format) { Reader(to, markup, format).read(); }

// The counterpart of resolveEntities() for text that must show as it is: "a<b" becomes "a&lt;b",
// which appendMarkup() shows as "a<b" again.
std::string escapeMarkup(std::string_view text) {
    std::string result;
    for (const char c : text) {
        if (c == '<')
            result += "&lt;";
        else if (c == '>')
            result += "&gt;";
        else if (c == '&')
            result += "&amp;";
        else
            result += c;
    }
    return result;
}
