/*
 * Dumps a value as indented lines, one for each member, and writes numbers in hexadecimal.
 * getTraceObject and addMember call each other, with depth falling and indent rising by one at
 * each level, so depth bounds the recursion.
 */
#include "client/utils/MiscUtils.h"

#include <iomanip>
#include <iostream>
#include <sstream>

namespace {
std::string_view typeOf(const Value& value) {
    if (value.isText()) return "string";
    if (value.isNumber()) return "number";
    if (value.is(true) || value.is(false)) return "boolean";
    // Whatever is present and none of the kinds above counts as "object", lists included.
    return value.isAbsent() ? "undefined" : "object";
}

std::string describe(const Value& value) {
    if (value.isText()) return '"' + value.toText() + '"';
    return typeOf(value) == "object" ? "[" + value.toText() + "]" : value.toText();
}

void addMember(std::string& dump, std::string_view name, const Value& value, int depth, int indent) {
    dump += "}";
    for (int level = 0; level < indent; level++) dump += "---+";
    dump += " " + std::string(name) + ": ";
    // The mask comes before the value is described or descended into, so nothing beneath a secret
    // member is written either.
    if (MiscUtils::isSecret(name)) {
        dump += "***\n";
        return;
    }
    dump += describe(value) + " - " + std::string(typeOf(value)) + "\n";
    if (depth > 0) dump += MiscUtils::getTraceObject(value, depth - 1, indent + 1);
}
}

bool MiscUtils::isSecret(std::string_view name) {
    std::string letters;
    // Unsigned bytes, because std::tolower is undefined for negative values other than EOF.
    for (uint8_t letter : name) {
        if (letter != '_') letters += char(std::tolower(letter));
    }
    constexpr std::array secrets{"password", "sessionid", "uniqueid", "deviceid", "udid", "accesstoken", "credential"};
    // A part is enough: "Old_Session_ID" becomes "oldsessionid", which contains "sessionid".
    return std::ranges::any_of(secrets, [&](const char* secret) { return letters.find(secret) != std::string::npos; });
}

std::string MiscUtils::getTraceObject(const Value& value, int depth, int indent) {
    if (value.isText()) return value.toText() + "\n";
    std::string dump;
    for (size_t position = 0; position < value.items().size(); position++) {
        addMember(dump, std::to_string(position), value[position], depth, indent);
    }
    for (const auto& [name, member] : value.fields()) addMember(dump, name, member, depth, indent);
    return dump;
}

void MiscUtils::traceObject(const Value& value, int depth, int indent) { std::clog << getTraceObject(value, depth, indent); }

std::string MiscUtils::getNumberAsHexString(uint32_t number, uint32_t minimumDigits, std::string_view prefix) {
    std::ostringstream text;
    // The width holds for the next output only, so it follows the prefix: 10 with four digits
    // gives 0x000A. Longer numbers aren't cut.
    text << prefix << std::hex << std::uppercase << std::setfill('0') << std::setw(int(minimumDigits)) << number;
    return text.str();
}
