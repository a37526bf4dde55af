/*
 * Holds the parsed file and answers what the reader asks of it: which element a reference means,
 * which value a property has, and at which line a fault lies. Ids and style attributes are
 * collected once at the start, followed by the style sheets. SvgLook uses these answers to carry
 * inherited properties from element to element.
 */
#include "runtime/clips/SvgDocument.h"

#include "runtime/base/Words.h"
#include "runtime/clips/Library.h"
#include "runtime/clips/SvgValues.h"

namespace {
constexpr int DEEPEST = 60; // nested elements
// The order has to match SvgLook::Property, because values are stored by the index here and
// fetched by the enumerator.
constexpr std::array<const char*, SvgLook::COUNT> PROPERTIES{"fill",           "fill-opacity", "fill-rule",      "stroke",
                                                             "stroke-opacity", "stroke-width", "stroke-linecap", "stroke-linejoin",
                                                             "font-family",    "font-size",    "font-weight",    "text-anchor"};

/// What stands in quotes after `name=`.
std::string_view quoted(std::string_view text, std::string_view name) {
    const size_t begin = text.find(name);
    const size_t quote = begin == text.npos ? text.npos : text.find_first_of("\"'", begin);
    if (quote == text.npos) return {};
    // Without a closing quote, the rest of the text is taken.
    return text.substr(quote + 1, text.find(text[quote], quote + 1) - quote - 1);
}
} // namespace

SvgDocument::SvgDocument(std::string_view name, std::string_view svg) : _name(name), _text(svg) {
    // By default pugixml drops processing instructions, and readStyles would find no
    // xml-stylesheet.
    const auto result = _document.load_buffer(svg.data(), svg.size(), pugi::parse_default | pugi::parse_pi, pugi::encoding_utf8);
    if (!result) fail(result.offset, result.description());
    if (root().name() != std::string_view("svg")) fail(root(), "this is no <svg>");
    collect(root(), 0);
    readStyles();
}

void SvgDocument::collect(pugi::xml_node element, int depth) {
    if (depth > DEEPEST) fail(element, "too many elements lie in each other");
    // If an id occurs twice, emplace keeps the first element.
    if (const auto id = element.attribute("id")) _byId.emplace(id.value(), element);
    if (const auto style = element.attribute("style"))
        _ownStyles[element.hash_value()] = within(element, [&] { return readProperties(style.value()); });
    for (const auto child : element.children()) collect(child, depth + 1);
}

// Linked sheets come first, so the file's own <style> elements override them property by property.
void SvgDocument::readStyles() {
    for (const auto node : _document.children()) {
        if (node.name() != std::string_view("xml-stylesheet")) continue;
        const std::string_view file = quoted(node.value(), "href");
        const std::string* css = findFile(file.substr(file.rfind('/') + 1));
        if (!css) fail(node, "there is no style sheet \"" + std::string(file) + '"');
        within(node, [&] { _styles.include(StyleSheet(*css)); });
    }
    for (const auto style : root().children("style")) within(style, [&] { _styles.include(StyleSheet(style.text().get())); });
}

pugi::xml_node SvgDocument::find(std::string_view reference, pugi::xml_node user) const {
    std::string_view id = reference;
    // "url(#a)" has 7 characters; 2 of them from position 4 are "#a".
    if (id.starts_with("url(") && id.ends_with(')')) id = id.substr(4, id.size() - 5);
    const auto found = id.starts_with('#') ? _byId.find(id.substr(1)) : _byId.end();
    if (found == _byId.end()) fail(user, '"' + std::string(reference) + "\" isn't in this file");
    return found->second;
}

// The style attribute wins, then the classes, then the plain attribute. Among several classes the
// one written last decides: with class="title small", a font-size in both comes from "small". The
// result is empty when nobody sets the property.
std::string_view SvgDocument::property(pugi::xml_node element, const char* name) const {
    if (const auto own = _ownStyles.find(element.hash_value()); own != _ownStyles.end())
        if (const auto found = own->second.find(name); found != own->second.end()) return found->second;
    std::string_view found;
    for (const auto one : words(element.attribute("class").value())) {
        const Properties* properties = _styles.find(one);
        if (!properties) fail(element, "there is no class \"" + std::string(one) + '"');
        if (const auto property = properties->find(name); property != properties->end()) found = property->second;
    }
    return found.empty() ? element.attribute(name).value() : found;
}

void SvgDocument::fail(pugi::xml_node element, std::string_view problem) const { fail(element.offset_debug(), problem); }

void SvgDocument::fail(ptrdiff_t offset, std::string_view problem) const {
    const auto end = _text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(_text.size()));
    throw ClipFileError(_name + ".svg:" + std::to_string(1 + std::count(_text.begin(), end, '\n')) + ": " + std::string(problem));
}

// An empty value keeps what was inherited, so a group's fill reaches the shapes in it that don't
// set their own.
SvgLook SvgLook::inside(const SvgDocument& document, pugi::xml_node element) const {
    SvgLook look = *this;
    for (size_t i = 0; i < COUNT; ++i)
        if (const auto value = document.property(element, PROPERTIES[i]); !value.empty()) look._values[i] = value;
    return look;
}

double SvgLook::number(Property property) const { return svgNumber(_values[property]); }

double SvgLook::fontWeight() const { return is(FONT_WEIGHT, "normal") ? 400 : is(FONT_WEIGHT, "bold") ? 700 : number(FONT_WEIGHT); }
