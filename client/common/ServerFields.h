#pragma once

#include "runtime/value/Value.h"

#include <stdexcept>
#include <variant>

// A value as a field's type needs it.
inline void convert(const Value& value, int32_t& number) { number = value.toInt(); }
inline void convert(const Value& value, uint32_t& number) { number = value.toUint(); }
inline void convert(const Value& value, double& number) { number = value.toReal(); }
inline void convert(const Value& value, bool& flag) { flag = value.toBool(); }
inline void convert(const Value& value, std::string& text) { text = value.toText(); }

/// What a server, or a store, calls a field, and where a record keeps it, for tables:
///
///     constexpr ServerField<KrBoostData> FIELDS[]{{"costGold", &KrBoostData::costGold}, …};
///     copyFields(message, *boost, FIELDS);
template<class Record> struct ServerField {
    std::string_view name;
    std::variant<int32_t Record::*, uint32_t Record::*, double Record::*, bool Record::*, std::string Record::*> member;

    void copy(const Value& value, Record& to) const {
        std::visit([&](auto field) { convert(value, to.*field); }, member);
    }
    Value read(const Record& from) const {
        return std::visit([&](auto field) { return Value(from.*field); }, member);
    }
};

/// Absent ones become 0, "" or, as reals, not-a-number.
template<class Record> void copyFields(const Value& from, Record& to, const auto& fields) {
    for (const ServerField<Record>& field : fields) field.copy(from[field.name], to);
}
/// Absent ones leave what was there.
template<class Record> void copyPresentFields(const Value& from, Record& to, const auto& fields) {
    for (const ServerField<Record>& field : fields)
        if (from.has(field.name)) field.copy(from[field.name], to);
}

/// A flag is on when the server sends a 1. Without one, some go off and others stay as they are. Answers whether it was sent as 1.
inline bool readFlag(const Value& value, bool& flag, bool goesOff = false) {
    const bool isOn = value.toInt() == 1;
    if (isOn || goesOff) flag = isOn;
    return isOn;
}

/// For what nothing can go on without.
inline const Value& required(const Value& object, std::string_view name) {
    const Value& value = object[name];
    if (value.isNothing()) throw std::runtime_error("the server's data lacks " + std::string(name));
    return value;
}
