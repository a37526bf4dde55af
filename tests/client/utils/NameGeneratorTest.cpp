/*
 * Checks name generation with scripted draws, then with a seeded engine. The first draw decides
 * between a full name and a combination, and the following ones pick the entries.
 */
#include "client/utils/NameGenerator.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>

static std::string generate(std::vector<double> draws) {
    return NameGenerator::GenerateName([&, at = 0u]() mutable { return draws.at(at++); });
}

// Aims at the middle of the entry's share, so rounding can't hit a neighbour; the name must be in
// the list.
static double place(std::span<const std::string_view> names, std::string_view name) {
    return (static_cast<double>(std::ranges::find(names, name) - names.begin()) + .5) / static_cast<double>(names.size());
}

TEST(NameGenerator, drawsAgainUntilTheNamesDiffer) {
    const auto first = place(NameGenerator::firstNames(), "Hunter"), last = place(NameGenerator::lastNames(), "Hunter");
    // Only the last name is drawn again; the first name stays.
    EXPECT_EQ(generate({.9, first, last, last, 0}), "Hunter " + std::string(NameGenerator::lastNames()[0]));
    EXPECT_EQ(generate({.91, .9999999}), NameGenerator::fullNames().back());
}

TEST(NameGenerator, aTenthAreFullNames) {
    std::mt19937 engine(7);
    const auto full = NameGenerator::fullNames();
    int count = 0;
    for (int i = 0; i < 10000; ++i) {
        const auto name = NameGenerator::GenerateName([&] { return std::uniform_real_distribution<>()(engine); });
        count += std::ranges::find(full, name) != full.end();
    }
    EXPECT_NEAR(count, 1000, 100);
}
