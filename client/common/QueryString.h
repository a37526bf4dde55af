/*
 * Splits an address once, in the constructor, and afterwards only hands out references to the
 * parts, which are valid as long as the object lives and isn't assigned to.
 */
#pragma once

#include <map>
#include <string>
#include <string_view>

/// An address and its parameters.
class QueryString {
public:
    explicit QueryString(std::string_view text = "");
    const std::string& url() const { return _url; }
    const std::string& location() const { return _location; }    ///< before the "?"
    const std::string& getQueryString() const { return _query; } ///< after it
    const std::map<std::string, std::string, std::less<>>& parameters() const { return _parameters; }

private:
    std::string _url, _location, _query;
    std::map<std::string, std::string, std::less<>> _parameters;
};
