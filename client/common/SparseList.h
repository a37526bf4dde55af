#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <stdexcept>
#include <utility>
#include <vector>

/// A list that can be read at any position and grows where it is written. Where nobody has written, an item is its type's empty value.
template<class T> class SparseList {
public:
    SparseList() = default;
    SparseList(std::initializer_list<T> items) : _items(items) {}

    template<std::integral Position> const T& operator[](Position position) const {
        static const T nothing{};
        return std::cmp_greater_equal(position, 0) && std::cmp_less(position, _items.size()) ? _items[size_t(position)] : nothing;
    }
    /// To be changed in place; the list grows as far as needed.
    template<std::integral Position> T& at(Position position) {
        if (std::cmp_less(position, 0) || std::cmp_greater_equal(position, MOST_ITEMS)) throw std::out_of_range("no such place in a list");
        if (std::cmp_greater_equal(position, _items.size())) _items.resize(size_t(position) + 1);
        return _items[size_t(position)];
    }
    template<std::integral Position> void set(Position position, T item) { at(position) = std::move(item); }
    void add(T item) { _items.push_back(std::move(item)); }
    void clear() { _items.clear(); }
    size_t size() const { return _items.size(); }
    bool isEmpty() const { return _items.empty(); }

    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    static constexpr size_t MOST_ITEMS = 1 << 20;

private:
    std::vector<T> _items;
};
