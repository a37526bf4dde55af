/*
 * Reads and writes JSON files as a whole, and looks up entries of a list by an ID field.
 */
#include "localserver/JsonFile.h"

#include "runtime/store/SafeFile.h"
#include "runtime/value/Json.h"

Value readJsonFile(const std::filesystem::path& file) {
    const auto bytes = readFile(file);
    if (!bytes) return {};
    try {
        return readJson({reinterpret_cast<const char*>(bytes->data()), bytes->size()});
    } catch (const JsonError& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

// Absent fields are left out. The opening brace comes with the first field that is written, so
// that an object without one ends up as `{}`.
void writeJsonFile(const std::filesystem::path& file, const Value& object) {
    std::string text;
    for (const auto& [name, value] : object.fields()) {
        if (!value.isAbsent()) text += (text.empty() ? "{\n" : ",\n") + writeJson(name) + ": " + writeJson(value);
    }
    text += text.empty() ? "{}\n" : "\n}\n";
    replaceFile(file, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

const Value& entryOf(const Value& list, std::string_view idName, const Value& id) {
    for (const Value& entry : list.items())
        if (entry[idName] == id) return entry;
    // As a missing entry is absent and no error, callers have to check.
    return Value::absent();
}
