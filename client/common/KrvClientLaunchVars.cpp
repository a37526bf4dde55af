/*
 * Turns start parameters into typed members and back into a record. Both directions go through one
 * table of names and member pointers, so a new parameter needs a member and an entry there;
 * without the entry its text lands in others and the member keeps its default.
 */
#include "client/common/KrvClientLaunchVars.h"

#include "runtime/base/Words.h"
#include "runtime/value/Numbers.h"

#include <variant>

namespace {
using Vars = KrvClientLaunchVars;
using Field = std::variant<std::string Vars::*, bool Vars::*, uint32_t Vars::*>;

const std::map<std::string_view, Field> fields{
    {"soName", &Vars::soName},
    {"clientPath", &Vars::clientPath},
    {"mcamp_id", &Vars::mcamp_id},
    {"gift_key", &Vars::gift_key},
    {"version", &Vars::version},
    {"disableFB", &Vars::disableFB},
    {"clientType", &Vars::clientType},
    {"resourceURL", &Vars::resourceURL},
    {"generalLibraryPath", &Vars::generalLibraryPath},
    {"generalLibraryExtensionPath", &Vars::generalLibraryExtensionPath},
    {"itemsLibrary1Path", &Vars::itemsLibrary1Path},
    {"itemsLibrary2Path", &Vars::itemsLibrary2Path},
    {"itemsLibrary3Path", &Vars::itemsLibrary3Path},
    {"soundsLibraryPath", &Vars::soundsLibraryPath},
    {"port", &Vars::port},
    {"authServicePort", &Vars::authServicePort},
};

void read(const std::string& text, std::string& field) { field = text; }

// Any other text means false, even where the default is true: "disableFB=yes" switches disableFB
// off.
void read(const std::string& text, bool& field) { field = text == "1" || lowerCase(text) == "true"; }

/// The numbers are ports; what is none leaves the default.
void read(const std::string& text, uint32_t& port) {
    // Text that is no number counts as 0 and so fails the range check: "9010" is taken, while
    // "abc" and "70000" change nothing.
    const double number = parseNumber(text).value_or(0);
    if (number >= 1 && number <= 65535) port = uint32_t(number);
}
}

KrvClientLaunchVars::KrvClientLaunchVars(const Parameters& parameters) {
    for (const auto& [name, text] : parameters) {
        if (const auto field = fields.find(name); field != fields.end())
            std::visit([&](auto member) { read(text, this->*member); }, field->second);
        else
            others.emplace(name, text);
    }
}

Value KrvClientLaunchVars::record() const {
    Value record = Value::object();
    for (const auto& [name, field] : fields) std::visit([&](auto member) { record.set(name, this->*member); }, field);
    for (const auto& [name, text] : others) record.set(name, text);
    return record;
}

// Only the first "=" separates, so "a=b=c" gives a the text "b=c". Arguments without one are
// skipped, and of two with the same name the later wins.
KrvClientLaunchVars::Parameters KrvClientLaunchVars::parseArguments(std::span<const char* const> arguments) {
    Parameters parameters;
    for (const std::string_view argument : arguments) {
        const size_t sign = argument.find('=');
        if (sign != std::string_view::npos) parameters.insert_or_assign(std::string(argument.substr(0, sign)), argument.substr(sign + 1));
    }
    return parameters;
}
