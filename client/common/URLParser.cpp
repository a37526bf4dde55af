/*
 * Splits the first link in a text by cutting pieces off the front of one view, in the order host,
 * port, path, parameters. Each cut leaves the separator at the front of the rest, and the next
 * step relies on that.
 */
#include "client/common/URLParser.h"

#include "runtime/base/Words.h"

namespace {
constexpr std::string_view LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ", DIGITS = "0123456789", MARK = "://";

/// Cuts off what stands before the place, or everything.
std::string_view take(std::string_view& text, size_t place) {
    const std::string_view taken = text.substr(0, place);
    // Uses the size taken, since place may be npos, which stands for the whole text.
    text.remove_prefix(taken.size());
    return taken;
}
}

URLParser::URLParser(std::string_view text) {
    size_t mark = text.find(MARK);
    while (mark != text.npos && (mark == 0 || LETTERS.find(text[mark - 1]) == text.npos)) mark = text.find(MARK, mark + 1);
    if (mark == text.npos) return;

    protocol = text.substr(0, mark);
    protocol.erase(0, protocol.find_last_not_of(LETTERS) + 1);
    std::string_view rest = text.substr(mark + MARK.size());
    rest = rest.substr(0, rest.find_first_of("\r\n"));
    host = take(rest, rest.find_first_of(":/?"));
    // Without a digit after it, the colon stays and becomes the start of the path.
    if (rest.size() > 1 && rest[0] == ':' && DIGITS.find(rest[1]) != rest.npos)
        port = take(rest, rest.find_first_not_of(DIGITS, 1)).substr(1);
    path = take(rest, rest.find('?'));
    if (rest.empty()) return;

    parameters.emplace();
    while (!rest.empty()) {
        rest.remove_prefix(1); // "?" or "&"
        std::string_view piece = take(rest, rest.find('&'));
        const std::string_view key = take(piece, piece.find('='));
        // A key without "=" leaves the piece empty, and substr(1) would throw on it.
        const std::string_view value = piece.substr(std::min<size_t>(piece.size(), 1));
        parameters->insert_or_assign(std::string(key), upTo('=', value));
    }
}
