#pragma once

#include "runtime/base/Object.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

/// Records by id, in the order of their ids. A missing one reads as an empty reference: `itemsDB[itemID]->fullName` is then an error that
/// ends its handler, and `if (auto item = itemsDB[itemID])` asks first. Copies share their list until one of them is changed.
template<class Record, class Id = int32_t> class RecordTable {
public:
    using Key = std::conditional_t<std::is_same_v<Id, std::string>, std::string_view, Id>;

    RecordTable() = default;
    RecordTable(const RecordTable&) = default;
    RecordTable& operator=(const RecordTable&) = default;

    Ref<Record> operator[](Key id) const {
        const auto found = _records->find(id);
        return found != _records->end() ? found->second : Ref<Record>();
    }
    bool has(Key id) const { return _records->contains(id); }
    void set(Key id, Ref<Record> record) { ownRecords().insert_or_assign(Id(id), std::move(record)); }
    void remove(Key id) { ownRecords().erase(Id(id)); }
    void clear() { _records = std::make_shared<Records>(); }
    size_t size() const { return _records->size(); }
    bool isEmpty() const { return _records->empty(); }

    // for (const auto& [id, record] : table)
    auto begin() const { return std::as_const(*_records).begin(); }
    auto end() const { return std::as_const(*_records).end(); }

private:
    using Records = std::map<Id, Ref<Record>, std::less<>>;

    Records& ownRecords() {
        if (_records.use_count() > 1) _records = std::make_shared<Records>(*_records);
        return *_records;
    }

    std::shared_ptr<Records> _records = std::make_shared<Records>();
};
