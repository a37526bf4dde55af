/*
 * Turns a dumped text back into items. The constructor undoes Base64 and then zlib, process()
 * parses records from the unpacked bytes, and getResult() gives the list once the input is used
 * up.
 */
#include "client/items/catalogue/ItemDBLoader.h"

#include "client/items/KrItemData.h"
#include "client/utils/OvLogger.h"
#include "runtime/value/Encoding.h"

namespace {
Value::Bytes decode(std::string_view storedText) {
    const auto packed = fromBase64(storedText);
    auto data = packed ? zlibUnpack(*packed) : std::nullopt;
    if (!data) throw std::runtime_error("the stored items are damaged");
    return std::move(*data);
}
}

// _input is built from _data, so _data has to stay declared before it.
ItemDBLoader::ItemDBLoader(std::string_view storedText) : _data(decode(storedText)), _input(_data) {}

bool ItemDBLoader::process(size_t count) {
    if (_isFinished) return true;
    // No item count is read: the end of the bytes ends the list.
    for (; count > 0 && _input.left() > 0; count--) _items.push_back(make<KrItemData>(_input));
    if (_input.left() > 0) return false;
    OvLogger::log("ItemDBLoader :: Items Loaded: " + std::to_string(_items.size()));
    return _isFinished = true;
}

const std::vector<Ref<KrItemData>>& ItemDBLoader::getResult() const {
    if (!_isFinished) throw std::logic_error("Requested loader result when not finished");
    return _items;
}
