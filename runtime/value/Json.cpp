/*
 * Reads JSON by recursive descent and writes values by recursion into one string. The reading
 * methods share _position: next() skips blanks up to the next character without taking it, and a
 * method that reads a value leaves the position behind it. Fields and items gather in the one
 * _builder, from a mark taken at the start of their object or list. The first problem throws a
 * JsonError with the position reached.
 */
#include "runtime/value/Json.h"

#include "runtime/base/Utf8.h"
#include "runtime/value/Encoding.h"
#include "runtime/value/Numbers.h"
#include "runtime/value/ValueBuilder.h"

#include <charconv>
#include <ostream>

namespace {

class JsonReader {
public:
    explicit JsonReader(std::string_view text) : _text(text) {}

    Value readAll() {
        Value value = read();
        // next() answers zero at the end, but also for a zero byte within the text, so the
        // position is checked as well.
        if (next() != '\0' || _position < _text.size()) fail("more text behind the value");
        return value;
    }

private:
    Value read() {
        switch (next()) {
        case '{':
            return readObject();
        case '[':
            return readList();
        case '"':
            return readText();
        case 't':
            return readWord("true", true);
        case 'f':
            return readWord("false", false);
        case 'n':
            return readWord("null", nullptr);
        default:
            return readNumber();
        }
    }

    Value readObject() {
        size_t mark = _builder.mark();
        readRow('}', [&] {
            if (next() != '"') fail("a name is missing");
            std::string name = readText();
            // Each different name is made into a Value once, and later fields of that name use it
            // again.
            _builder.name(_names.try_emplace(name, name).first->second);
            if (next() != ':') fail("':' is missing");
            _position++;
            _builder.put(read());
        });
        return _builder.objectSince(mark);
    }

    Value readList() {
        size_t mark = _builder.mark();
        readRow(']', [&] { _builder.put(read()); });
        return _builder.listSince(mark);
    }

    /// What lies between two brackets, parted by commas.
    template<class ReadItem> void readRow(char end, ReadItem readItem) {
        // Lists and objects are read by recursion, so this limit also bounds the use of the stack.
        if (++_level > Value::MOST_LEVELS) fail("too many levels");
        _position++;
        if (next() != end) {
            readItem();
            // After a comma another item has to follow, so {"a":1,} fails because a name is
            // missing.
            for (; next() == ','; readItem()) _position++;
            if (next() != end) fail(std::string("'") + end + "' is missing");
        }
        _position++;
        _level--;
    }

    std::string readText() {
        std::string text;
        for (_position++;; _position++) {
            // Copies everything up to the next quote or backslash in one go. Without either, the
            // end becomes that of the text, and the check below fails.
            size_t end = std::min(_text.find_first_of("\"\\", _position), _text.size());
            text += _text.substr(_position, end - _position);
            _position = end;
            if (_position == _text.size()) fail("a text doesn't end");
            if (_text[_position] == '"') break;
            readEscape(text);
        }
        _position++;
        return text;
    }

    /// Stops at its last character.
    void readEscape(std::string& text) {
        // Both texts run in parallel: the letter at one position stands for the character at the
        // same position of the other.
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        // At the end of the text the letter is zero, which isn't among the letters and so fails as
        // an unknown escape.
        char letter = ++_position < _text.size() ? _text[_position] : '\0';
        if (letter == 'u') {
            appendUtf8(text, readCharacter());
        } else if (size_t found = letters.find(letter); found != letters.npos) {
            text += meanings[found];
        } else {
            fail("an unknown escape");
        }
    }

    char32_t readCharacter() {
        char32_t first = readHexadecimal();
        size_t behindFirst = _position;
        // The position is on the last digit of the first half. Two further on is the second "u",
        // where readHexadecimal expects to start.
        if (isHalf(first) && _text.substr(_position + 1).starts_with("\\u")) {
            _position += 2;
            char32_t second = readHexadecimal();
            // For D83D and DE00 this is 0x10000 + (0x3D << 10) + 0x200, which gives 0x1F600.
            if (first < 0xDC00 && second >= 0xDC00 && isHalf(second)) return 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
            // The second escape doesn't complete the first, so it is left to be read on its own.
            // The first half alone becomes the replacement character.
            _position = behindFirst;
        }
        return isHalf(first) ? 0xFFFD : first;
    }

    /// Characters beyond 16 bits are written as two halves.
    static bool isHalf(char32_t character) { return character >= 0xD800 && character < 0xE000; }

    char32_t readHexadecimal() {
        std::string_view digits = _text.substr(std::min(_position + 1, _text.size()), 4);
        uint32_t number = 0;
        // Comparing the end refuses digits such as "12G4", where from_chars would be content with
        // the first two.
        if (digits.size() < 4 || std::from_chars(digits.begin(), digits.end(), number, 16).ptr != digits.end())
            fail("four digits are missing");
        _position += 4;
        return number;
    }

    Value readWord(std::string_view word, Value meaning) {
        // What follows the word isn't checked here. In "truex" the caller finds the x where the
        // value should have ended.
        if (!_text.substr(_position).starts_with(word)) fail("an unknown word");
        _position += word.size();
        return meaning;
    }

    Value readNumber() {
        std::string_view digits = _text.substr(_position);
        // Takes all characters that can occur in a number and leaves it to parseNumber whether
        // they form one.
        digits = digits.substr(0, digits.find_first_not_of("+-.0123456789eE"));
        auto number = parseNumber(digits);
        // JSON knows no leading plus. An empty run has no number, so digits[0] isn't reached for
        // it.
        if (!number || digits[0] == '+') fail("no value");
        _position += digits.size();
        if (auto whole = wholeNumber(*number)) return *whole;
        return *number;
    }

    /// The next character that isn't blank, without taking it.
    char next() {
        _position = std::min(_text.find_first_not_of(" \t\r\n", _position), _text.size());
        return _position < _text.size() ? _text[_position] : '\0';
    }

    [[noreturn]] void fail(const std::string& problem) const { throw JsonError(problem, _position); }

    std::string_view _text;
    size_t _position = 0;
    size_t _level = 0;
    std::unordered_map<std::string, Value> _names;
    ValueBuilder _builder;
};

void writeText(std::string& out, std::string_view text) {
    out += '"';
    for (char c : text) {
        if (uint8_t(c) < ' ') {
            constexpr std::string_view digits = "0123456789abcdef";
            out += {'\\', 'u', '0', '0', digits[uint8_t(c) >> 4], digits[c & 15]};
        } else {
            if (c == '"' || c == '\\') out += '\\';
            out += c;
        }
    }
    out += '"';
}

void write(std::string& out, const Value& value);

// Also serves lists with named fields, whose items get their positions as names: the item 5 and
// the field "a" of 1 become {"0":5,"a":1}. Absent fields are left out.
void writeFields(std::string& out, const Value& value) {
    char separator = '{';
    auto writeField = [&](std::string_view name, const Value& field) {
        if (field.isAbsent()) return;
        // The first field puts out the opening bracket and later ones a comma. If the separator is
        // still the bracket at the end, nothing was written and both brackets are due.
        out += std::exchange(separator, ',');
        writeText(out, name);
        out += ':';
        write(out, field);
    };
    for (size_t i = 0; i < value.items().size(); i++) writeField(std::to_string(i), value[i]);
    for (auto [name, field] : value.fields()) writeField(name, field);
    out += separator == '{' ? "{}" : "}";
}

void writeItems(std::string& out, std::span<const Value> items) {
    char separator = '[';
    for (const Value& item : items) {
        out += std::exchange(separator, ',');
        // An absent item is written as null rather than left out, so that those behind it keep
        // their positions.
        write(out, item);
    }
    out += separator == '[' ? "[]" : "]";
}

void write(std::string& out, const Value& value) {
    switch (value.kind()) {
    case Value::Kind::Absent:
    case Value::Kind::Null:
        out += "null";
        break;
    case Value::Kind::Boolean:
    case Value::Kind::Integer:
        out += value.toText();
        break;
    case Value::Kind::Real:
    case Value::Kind::Date:
        // JSON has no infinity and no NaN, so they become null. A date is written as a bare number
        // and is read back as one.
        out += std::isfinite(value.toReal()) ? numberText(value.toReal()) : "null";
        break;
    case Value::Kind::Text:
        writeText(out, value.text());
        break;
    case Value::Kind::Bytes:
        // Base64 in a text carries no sign of its kind, so readJson gives back a text, not bytes.
        writeText(out, toBase64(value.toBytes()));
        break;
    case Value::Kind::List:
        if (value.fields().empty()) {
            writeItems(out, value.items());
            break;
        }
        [[fallthrough]];
    case Value::Kind::Object:
        writeFields(out, value);
        break;
    }
}

} // namespace

JsonError::JsonError(const std::string& problem, size_t position)
    : std::runtime_error("JSON, byte " + std::to_string(position) + ": " + problem), position(position) {}

Value readJson(std::string_view text) { return JsonReader(text).readAll(); }

std::string writeJson(const Value& value) {
    std::string out;
    write(out, value);
    return out;
}

// Tells absent from null, which writeJson writes alike.
std::ostream& operator<<(std::ostream& out, const Value& value) { return out << (value.isAbsent() ? "absent" : writeJson(value)); }
