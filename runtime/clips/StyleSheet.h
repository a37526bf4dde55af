#pragma once

#include <map>
#include <string>
#include <string_view>

/// Properties by their names, "fill" to "#FFF3D9".
using Properties = std::map<std::string, std::string, std::less<>>;
Properties readProperties(std::string_view declarations); ///< "fill: #FFF; stroke: none"

/// The looks that designs give a name: `.title, .caption { font-size: 24px }`. Other selectors than classes are an error.
class StyleSheet {
public:
    StyleSheet() = default;
    explicit StyleSheet(std::string_view css);

    void include(const StyleSheet& other);
    const Properties* find(std::string_view className) const;

private:
    std::map<std::string, Properties, std::less<>> _classes;
};
