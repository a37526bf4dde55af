/*
 * Turns a file of quoted texts into entries and a list of faults. Both constructors end in read,
 * which cuts the content into lines and hands each one that isn't blank or a comment to readLine.
 * That function consumes its view of the line from the front, with readEscape for backslashes and
 * utf8Length to check the other characters. A fault costs only its own line.
 */
#include "client/texts/TextFile.h"

#include "runtime/base/Utf8.h"

#include <algorithm>
#include <fstream>
#include <system_error>
#include <utility>

namespace {

constexpr std::string_view BLANKS = " \t";

bool isKeyCharacter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '+'; }

std::string_view withoutLeadingBlanks(std::string_view text) {
    // Text that is all blanks gives npos, which min turns into the full length, so nothing is
    // left.
    text.remove_prefix(std::min(text.find_first_not_of(BLANKS), text.size()));
    return text;
}

// Zero, the surrogates and numbers above 0x10FFFF are refused, whether written as bytes or as an
// escape.
bool isCharacter(char32_t code) { return code != 0 && code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF); }

/// The bytes of the character that the text begins with, or 0 when they are no UTF-8.
std::size_t utf8Length(std::string_view text) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    // The text must not be empty; readLine asks only while bytes are left.
    const unsigned char first = byte(0);
    // Bytes 0x80 to 0xBF only continue a character, and 0xC0 and 0xC1 could only begin one that is
    // longer than needed.
    const std::size_t length = first < 0x80 ? 1 : first < 0xC2 ? 0 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : first < 0xF5 ? 4 : 0;
    if (length == 0 || length > text.size()) return 0;
    // Drops the length bits of the first byte. "ä" is C3 A4: 0xC3 & 0x1F is 3, and 3 << 6 | 0x24
    // gives 0xE4.
    char32_t code = length == 1 ? first : first & (0x7F >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return 0;
        code = code << 6 | (byte(i) & 0x3F);
    }
    // Two-byte forms need no check here, as a first byte from 0xC2 on already means 0x80 or more.
    const bool tooLong = (length == 3 && code < 0x800) || (length == 4 && code < 0x10000);
    return isCharacter(code) && !tooLong ? length : 0;
}

/// Reads what follows a backslash and takes it off the line; false when it means nothing.
bool readEscape(std::string_view& line, std::string& text) {
    const char kind = line.empty() ? '\0' : line.front();
    if (kind == '"' || kind == '\\' || kind == 'n') {
        text += kind == 'n' ? '\n' : kind;
        line.remove_prefix(1);
        return true;
    }
    const std::size_t end = line.find('}');
    // The digits begin at 2, so an end from 3 to 8 means one to six of them, which can't overflow
    // the code.
    if (!line.starts_with("u{") || end == std::string_view::npos || end < 3 || end > 8) return false;
    char32_t code = 0;
    for (const char c : line.substr(2, end - 2)) {
        const std::size_t digit = std::string_view("0123456789ABCDEFabcdef").find(c);
        if (digit == std::string_view::npos) return false;
        // Small letters stand at 16 to 21 and become 10 to 15. For "A0" the code goes from 10 to
        // 160.
        code = code * 16 + static_cast<char32_t>(digit < 16 ? digit : digit - 6);
    }
    if (!isCharacter(code)) return false;
    appendUtf8(text, code);
    line.remove_prefix(end + 1);
    return true;
}

/// Fills the entry from the line; returns what is wrong with it, or nothing.
std::string readLine(std::string_view line, TextFile::Entry& entry) {
    std::size_t keyLength = 0;
    while (keyLength < line.size() && isKeyCharacter(line[keyLength])) ++keyLength;
    if (keyLength == 0) return "a key is expected";
    entry.key = line.substr(0, keyLength);

    line = withoutLeadingBlanks(line.substr(keyLength));
    if (!line.starts_with('=')) return "\"=\" is expected after the key " + entry.key;
    line = withoutLeadingBlanks(line.substr(1));
    if (!line.starts_with('"')) return "the text of " + entry.key + " doesn't begin with a quotation mark";
    line.remove_prefix(1);

    while (!line.empty() && line.front() != '"') {
        if (line.front() == '\\') {
            line.remove_prefix(1);
            if (!readEscape(line, entry.text)) return "the text of " + entry.key + " has a backslash that means nothing";
            continue;
        }
        // Plain characters are gathered up to the next quotation mark or backslash and copied in
        // one go. Stepping by whole characters keeps end off the middle of one.
        std::size_t end = 0;
        while (end < line.size() && line[end] != '"' && line[end] != '\\') {
            const std::size_t length = utf8Length(line.substr(end));
            if (length == 0) return "the text of " + entry.key + " isn't UTF-8";
            if (static_cast<unsigned char>(line[end]) < ' ') return "the text of " + entry.key + " has a control character";
            end += length;
        }
        entry.text.append(line.substr(0, end));
        line.remove_prefix(end);
    }
    if (line.empty()) return "the text of " + entry.key + " doesn't end with a quotation mark";
    line = withoutLeadingBlanks(line.substr(1));
    if (!line.empty() && line.front() != '#') return "something follows the text of " + entry.key;
    return {};
}

} // namespace

TextFile::TextFile(const std::filesystem::path& path) : _name(path.string()) {
    // With the error code a missing file doesn't throw; it becomes a fault and an empty content.
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    std::string content(error ? 0 : size, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    if (error || !file) faults.push_back(_name + ": can't be read");
    // Cuts off the zero bytes that a short read would leave at the end.
    content.resize(static_cast<std::size_t>(file.gcount()));
    read(content);
}

TextFile::TextFile(std::string name, std::string_view content) : _name(std::move(name)) { read(content); }

void TextFile::read(std::string_view content) {
    // A byte order mark isn't a key character and would spoil the first line.
    if (content.starts_with("\xEF\xBB\xBF")) content.remove_prefix(3);
    for (int number = 1; !content.empty(); ++number) {
        const std::size_t end = std::min(content.find('\n'), content.size());
        std::string_view line = content.substr(0, end);
        // The last line may have no line break; then end + 1 would lie past the content.
        content.remove_prefix(std::min(end + 1, content.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        line = withoutLeadingBlanks(line);
        if (line.empty() || line.front() == '#') continue;

        // Made anew for each line, so what readLine filled in before a fault is dropped with it.
        Entry entry{{}, {}, number};
        if (const std::string fault = readLine(line, entry); fault.empty())
            entries.push_back(std::move(entry));
        else
            faults.push_back(_name + ":" + std::to_string(number) + ": " + fault);
    }
}
