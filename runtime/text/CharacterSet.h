#pragma once

#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

/// Characters written as "a-z 0-9": a "-" between two stands for all from one to the other, a "\" takes the next one as it is.
class CharacterSet {
public:
    explicit CharacterSet(std::string_view characters = "");

    bool isEmpty() const { return _ranges.empty(); }
    bool contains(uint32_t character) const;

private:
    std::vector<std::pair<uint32_t, uint32_t>> _ranges;
};
