#pragma once

#include <algorithm>
#include <array>

/// The row of a built-in table whose field holds that; nothing when there is none.
template<class Row, std::size_t SIZE, class Field, class Key>
constexpr const Row* rowOf(const std::array<Row, SIZE>& table, Field Row::*field, const Key& key) {
    const auto row = std::ranges::find(table, key, field);
    return row != table.end() ? &*row : nullptr;
}
