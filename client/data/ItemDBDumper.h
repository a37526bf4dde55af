#pragma once

#include "client/common/RecordTable.h"
#include "runtime/base/Event.h"
#include "runtime/value/ByteBuffer.h"

#include <vector>

class KrItemData;

/// Writes a catalogue as one text, a few items at a time. Dispatches FINISHED after the last.
class ItemDBDumper final : public EventSource {
public:
    static constexpr const char* FINISHED = "ItemDBDumper_FINISHED";

    explicit ItemDBDumper(const RecordTable<KrItemData>& itemsById);
    bool process(size_t count); ///< answers whether all items are written
    bool isFinished() const { return _next == _items.size(); }
    const std::string& getResult();

private:
    std::vector<Ref<KrItemData>> _items;
    size_t _next = 0;
    ByteWriter _output;
    std::string _result;
};
