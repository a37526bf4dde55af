#pragma once

#include <span>
#include <string>
#include <string_view>

/// Makes up names of players: for computer opponents that pose as players, and for a player who has none yet.
class NameGenerator {
public:
    /// A new name. `random` gives reals from 0 up to but not including 1.
    template<typename Random> static std::string GenerateName(Random&& random) {
        if (random() > 0.9) return std::string(pick(fullNames(), random()));
        const auto first = pick(firstNames(), random());
        auto last = pick(lastNames(), random());
        while (last == first) last = pick(lastNames(), random());
        return std::string(first) + " " + std::string(last);
    }

    // A name that stands twice in its list is drawn twice as often.
    static std::span<const std::string_view> firstNames();
    static std::span<const std::string_view> lastNames();
    static std::span<const std::string_view> fullNames();

private:
    static std::string_view pick(std::span<const std::string_view> names, double random) {
        return names[static_cast<std::size_t>(random * static_cast<double>(names.size()))];
    }
};
