/*
 * Reads simple CSS into a map of properties for each class. Rules are split at braces, commas and
 * semicolons once the comments are gone, and properties merge one by one, so the later value wins
 * within a sheet and after include.
 */
#include "runtime/clips/StyleSheet.h"

#include "runtime/base/Words.h"

#include <stdexcept>

namespace {
std::string withoutComments(std::string_view css) {
    std::string left;
    while (true) {
        const size_t begin = css.find("/*");
        left += css.substr(0, begin);
        const size_t end = begin == css.npos ? css.npos : css.find("*/", begin + 2);
        if (end == css.npos) return left;
        css.remove_prefix(end + 2);
    }
}
} // namespace

Properties readProperties(std::string_view declarations) {
    Properties properties;
    for (const auto declaration : partsOf(declarations, ';')) {
        const size_t colon = declaration.find(':');
        if (colon == declaration.npos) throw std::runtime_error("no value for \"" + std::string(declaration) + "\"");
        // Split at the first colon, so a value may contain more of them.
        properties[std::string(trimmed(declaration.substr(0, colon)))] = trimmed(declaration.substr(colon + 1));
    }
    return properties;
}

StyleSheet::StyleSheet(std::string_view css) {
    const std::string rules = withoutComments(css);
    for (const auto rule : partsOf(rules, '}')) {
        // Without a brace the whole rule counts as selectors and has no properties; both limits
        // keep substr within the text.
        const size_t brace = std::min(rule.find('{'), rule.size());
        const Properties properties = readProperties(rule.substr(std::min(brace + 1, rule.size())));
        for (const auto selector : partsOf(rule.substr(0, brace), ',')) {
            if (selector[0] != '.' || selector.find_first_of(" .:#>[", 1) != selector.npos)
                throw std::runtime_error("\"" + std::string(selector) + "\" isn't a class");
            for (const auto& [name, value] : properties) _classes[std::string(selector.substr(1))][name] = value;
        }
    }
}

void StyleSheet::include(const StyleSheet& other) {
    for (const auto& [name, properties] : other._classes)
        for (const auto& [property, value] : properties) _classes[name][property] = value;
}

const Properties* StyleSheet::find(std::string_view className) const {
    const auto found = _classes.find(className);
    return found == _classes.end() ? nullptr : &found->second;
}
