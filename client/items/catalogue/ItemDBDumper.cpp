/*
 * Writes item records into one byte buffer over repeated process() calls, and packs that buffer
 * with zlib and Base64 when getResult() is first asked.
 */
#include "client/items/catalogue/ItemDBDumper.h"

#include "client/items/KrItemData.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Encoding.h"

ItemDBDumper::ItemDBDumper(const RecordTable<KrItemData>& itemsById) : _items(itemsById) {}
ItemDBDumper::~ItemDBDumper() = default;

bool ItemDBDumper::process(size_t count) {
    for (; count > 0 && _next != _items.end(); count--) (_next++)->second->writeExternal(_output);
    // The exchange lets FINISHED go out once, however often process() is called after the end.
    if (_next == _items.end() && !std::exchange(_isFinished, true)) dispatch(FINISHED);
    return _isFinished;
}

const std::string& ItemDBDumper::getResult() {
    if (_result.empty()) {
        OvLogger::log("ItemDBLoader :: Dumped " + std::to_string(_items.size()) + " Items...");
        _result = toBase64(zlibPack(_output.bytes()));
    }
    return _result;
}
