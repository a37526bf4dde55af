#pragma once

#include "client/common/RecordTable.h"
#include "runtime/base/Event.h"
#include "runtime/value/ByteBuffer.h"

class KrItemData;

/// Writes a catalogue as one text, a few items at a time. Dispatches FINISHED after the last.
class ItemDBDumper final : public EventSource {
public:
    static constexpr const char* FINISHED = "ItemDBDumper_FINISHED";

    explicit ItemDBDumper(const RecordTable<KrItemData>& itemsById);
    ~ItemDBDumper() override;
    bool process(size_t count); ///< answers whether all items are written
    bool isFinished() const { return _isFinished; }
    const std::string& getResult();
    const RecordTable<KrItemData>& items() const { return _items; } ///< as they were when the writing began

private:
    const RecordTable<KrItemData> _items;
    decltype(_items.begin()) _next = _items.begin();
    bool _isFinished = false;
    ByteWriter _output;
    std::string _result;
};
