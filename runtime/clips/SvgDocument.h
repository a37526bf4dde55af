#pragma once

#include "runtime/clips/ClipFileError.h"
#include "runtime/clips/StyleSheet.h"

#include <array>
#include <pugixml.hpp>
#include <unordered_map>

/// The elements of a drawing, with the properties that attributes and style sheets give them.
class SvgDocument {
public:
    SvgDocument(std::string_view name, std::string_view svg);

    pugi::xml_node root() const { return _document.document_element(); }
    /// What "#id" or "url(#id)" means; an error of `user` when there is nothing.
    pugi::xml_node find(std::string_view reference, pugi::xml_node user) const;
    /// As browsers look it up: in the "style" attribute, then by class, then in the attribute of that name. "" when nothing says it.
    std::string_view property(pugi::xml_node element, const char* name) const;

    [[noreturn]] void fail(pugi::xml_node element, std::string_view problem) const; ///< throws a ClipFileError
    /// Runs `work`; whatever is wrong there is said to be wrong with the element.
    template<class Work> auto within(pugi::xml_node element, Work work) const {
        try {
            return work();
        } catch (const ClipFileError&) {
            throw;
        } catch (const std::runtime_error& error) {
            fail(element, error.what());
        }
    }

private:
    [[noreturn]] void fail(ptrdiff_t offset, std::string_view problem) const;
    void readStyles();
    void collect(pugi::xml_node element, int depth);

    std::string _name;
    std::string_view _text;
    pugi::xml_document _document;
    StyleSheet _styles;
    std::unordered_map<std::string_view, pugi::xml_node> _byId;
    std::unordered_map<size_t, Properties> _ownStyles; // of the elements that have any
};

/// The properties that an element takes over from those around it.
class SvgLook {
public:
    enum Property {
        FILL,
        FILL_OPACITY,
        FILL_RULE,
        STROKE,
        STROKE_OPACITY,
        STROKE_WIDTH,
        STROKE_LINECAP,
        STROKE_LINEJOIN,
        FONT_FAMILY,
        FONT_SIZE,
        FONT_WEIGHT,
        TEXT_ANCHOR,
        COUNT
    };

    SvgLook inside(const SvgDocument& document, pugi::xml_node element) const;
    std::string_view operator[](Property property) const { return _values[property]; }
    bool is(Property property, std::string_view value) const { return _values[property] == value; }
    double number(Property property) const;
    double fontWeight() const;

private:
    std::array<std::string_view, COUNT> _values{"#000", "1",     "nonzero", "none", "1",      "1",
                                                "butt", "miter", "_sans",   "16",   "normal", "start"};
};
