#pragma once

#include "runtime/base/Object.h"
#include "runtime/value/ByteBuffer.h"

#include <string_view>
#include <vector>

class KrItemData;

/// Reads the catalogue that an `ItemDBDumper` has written, a few items at a time. Damaged texts are an error.
class ItemDBLoader final : public Object {
public:
    explicit ItemDBLoader(std::string_view storedText);
    bool process(size_t count);                            ///< answers whether all items are read
    const std::vector<Ref<KrItemData>>& getResult() const; ///< an error before they are

private:
    Value::Bytes _data;
    ByteReader _input;
    std::vector<Ref<KrItemData>> _items;
    bool _isFinished = false;
};
