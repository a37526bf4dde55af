#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

/// Records by id, in the order of their ids. A missing one reads as an empty reference: `itemsDB[itemID]->fullName` is then an error that
/// ends its handler, and `if (auto item = itemsDB[itemID])` asks first.
template<class Record, class Id = int32_t> class RecordTable {
public:
    using Key = std::conditional_t<std::is_same_v<Id, std::string>, std::string_view, Id>;

    Ref<Record> operator[](Key id) const {
        const auto found = _records.find(id);
        return found != _records.end() ? found->second : Ref<Record>();
    }
    bool has(Key id) const { return _records.contains(id); }
    void set(Key id, Ref<Record> record) { _records.insert_or_assign(Id(id), std::move(record)); }
    void remove(Key id) { _records.erase(Id(id)); }
    void clear() { _records.clear(); }
    size_t size() const { return _records.size(); }
    bool isEmpty() const { return _records.empty(); }

    // for (const auto& [id, record] : table)
    auto begin() const { return _records.begin(); }
    auto end() const { return _records.end(); }

private:
    std::map<Id, Ref<Record>, std::less<>> _records;
};
