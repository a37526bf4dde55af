#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

/// The parts of the first link in a text. All are empty where there is none.
struct URLParser {
    explicit URLParser(std::string_view text);

    std::string protocol, host, port, path;
    std::optional<std::map<std::string, std::string, std::less<>>> parameters; ///< nothing for a link that ends with its path
};
