#pragma once

#include "runtime/value/Value.h"

#include <map>

/// The pictures of `data/web/news`, with words written on them: players read them in twelve languages.
class NewsPictures {
public:
    std::string keyFor(const std::string& words, const std::string& number);           ///< the part of the address behind "?"
    Value::Bytes withWords(const Value::Bytes& picture, const std::string& key) const; ///< as it is for an unknown key

private:
    struct Words {
        std::string words, number;
    };
    std::map<std::string, Words, std::less<>> _words;
};
