#pragma once

#include <random>
#include <string>
#include <string_view>
#include <vector>

/// How the Wanderer gets where chance alone would hardly lead: lines for the Driver, of which some may fail. Most are those of the scripts
/// in tests/roads, which know every screen.
class Ways {
public:
    using Lines = std::vector<std::string>;
    Ways();
    const Lines& fromStart(std::mt19937_64& dice) const;                     ///< what a whole script does, in any language
    const Lines* from(std::string_view screen, std::mt19937_64& dice) const; ///< nothing where chance finds its way

private:
    struct Way {
        std::string_view screen;
        Lines lines;
    };
    std::vector<Lines> _fromStart;
    std::vector<Way> _shorter;
};
