/*
 * Builds nested values from the inside out on two stacks, one of names and one of values. A reader
 * remembers a mark, puts the parts, has all above the mark folded into one value, and can put that
 * in turn. An inner object has to be closed before the outer one, as each takes as many of the
 * last names as it has values.
 */
#include "runtime/value/ValueBuilder.h"

#include "runtime/value/FieldNames.h"

namespace {

constexpr size_t MOST_ROWS = 64; // kept to be compared with the next object

} // namespace

Value ValueBuilder::listSince(size_t mark) { return Value::list(valuesSince(mark)); }

Value ValueBuilder::objectSince(size_t mark) {
    std::vector<Value> values = valuesSince(mark);
    std::span row(_names.end() - ptrdiff_t(values.size()), _names.end());
    Value object;
    if (auto names = sharedNames(row)) {
        object = Value::object(std::move(names), std::move(values));
    } else {
        object = Value::object();
        for (size_t i = 0; i < row.size(); i++) object.set(row[i]->text(), std::move(values[i]));
    }
    // Only now, as row points into _names.
    _names.resize(_names.size() - row.size());
    return object;
}

std::vector<Value> ValueBuilder::valuesSince(size_t mark) {
    auto first = _values.begin() + ptrdiff_t(mark);
    std::vector<Value> values(std::make_move_iterator(first), std::make_move_iterator(_values.end()));
    _values.erase(first, _values.end());
    return values;
}

/// None for a row that has a name twice.
std::shared_ptr<FieldNames> ValueBuilder::sharedNames(std::span<const Value* const> row) {
    // Compares addresses, not texts: the same names kept in another place make a new row.
    auto known = std::ranges::find_if(_rows, [&](const auto& known) { return std::ranges::equal(known.first, row); });
    if (known == _rows.end()) {
        auto names = std::make_shared<FieldNames>();
        for (const Value* name : row) {
            if (names->find(name->text()) != FieldNames::NONE) return {};
            names->add(*name);
        }
        // The last row is the one that has gone unused longest.
        if (_rows.size() == MOST_ROWS) _rows.pop_back();
        known = _rows.insert(_rows.end(), {Row(row.begin(), row.end()), std::move(names)});
    }
    std::rotate(_rows.begin(), known, known + 1);
    return _rows.front().second;
}
