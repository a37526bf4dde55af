/*
 * Keeps the catalogue in a store on the device as text plus two small tables, under the server's
 * version and the code's own. setItems() writes all of it; reading goes from getVersion() over
 * getItemDBLoader(), whose loader the caller runs to its end, to getItemsDB(). The finished table
 * is also held in memory, so a further login in the same run needn't build it again.
 */
#include "client/items/catalogue/ItemCache.h"

#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemDBDumper.h"
#include "client/items/catalogue/ItemDBLoader.h"
#include "client/utils/OvLogger.h"
#include "client/utils/StoreUtils.h"
#include "runtime/store/Store.h"

namespace {
/// To be raised whenever the stored form of an item changes.
constexpr std::string_view CODE_VERSION = "14";

Value toValue(const ItemMaxLevels& levels) {
    Value stored = Value::object();
    for (const auto& [category, level] : levels) stored.set(category, level);
    return stored;
}

// getItemsSubTypeDB() reads these names back, so both have to change together.
Value toValue(const ItemSubTypes& subTypes) {
    Value stored = Value::object();
    for (const auto& [name, kind] : subTypes) {
        stored.set(
            name,
            Value::object(
                {{"ID", kind.ID}, {"source", kind.source}, {"name", kind.name}, {"unlockLevel", kind.unlockLevel}, {"text", kind.text}}));
    }
    return stored;
}
}

ItemCache::ItemCache() : _store(Store::open("net/zelmora/data/ItemCache")) {}
ItemCache::~ItemCache() = default;

std::string ItemCache::getVersion() const {
    const std::string codeVersion = _store->data["codeVersion"].toText();
    // Stored data of another form counts as none; a new device, without any codeVersion, ends here
    // as well.
    if (codeVersion != CODE_VERSION) {
        OvLogger::log("ItemCache :: codeVersion mismatch: found " + codeVersion + " expected: " + std::string(CODE_VERSION));
        return "";
    }
    return _store->data["version"].toText();
}

Ref<ItemDBDumper> ItemCache::getItemDBDumper(const RecordTable<KrItemData>& itemsById) const { return make<ItemDBDumper>(itemsById); }

void ItemCache::setItems(std::string_view version, ItemDBDumper& dumper, const ItemMaxLevels& itemsMaxLevelsDB,
                         const ItemSubTypes& subTypeDB) {
    const std::string& text = dumper.getResult();
    OvLogger::log("ItemCache :: rawItemDB Size " + std::to_string(text.size()));
    _items = dumper.items(); // the game state's table has the overrides of this login by now
    // It was made from the text that is replaced below.
    _loader = nullptr;
    _store->data.set("itemsDB", text);
    _store->data.set("itemsMaxLevelsDB", toValue(itemsMaxLevelsDB));
    _store->data.set("subTypeDB", toValue(subTypeDB));
    _store->data.set("version", version);
    _store->data.set("codeVersion", CODE_VERSION);
    // Comes after the data and both versions are set, so that one flush covers them all.
    StoreUtils::flush(*_store, "ItemCache");
    OvLogger::log("ItemCache :: setItems settings version to " + std::string(version));
}

Ref<ItemDBLoader> ItemCache::getItemDBLoader() {
    // Kept, so a later call gets the same loader with whatever it has read already.
    if (_loader) return _loader;
    try {
        return _loader = make<ItemDBLoader>(_store->data["itemsDB"].text());
    } catch (...) {
        deleteCache(); // else the server would take it for current at every login
        throw;
    }
}

RecordTable<KrItemData> ItemCache::getItemsDB(const ItemDBLoader& loader) {
    // With a table from setItems() or an earlier call, the loader isn't looked at. Otherwise it
    // must have finished, or the table kept here would be short.
    if (_items.isEmpty()) {
        for (const auto& item : loader.getResult()) _items.set(item->itemID, item);
    }
    return _items;
}

ItemMaxLevels ItemCache::getItemsMaxLevelsDB() const {
    ItemMaxLevels levels;
    for (const auto& [category, level] : _store->data["itemsMaxLevelsDB"].fields()) levels.emplace(category, level.toInt());
    return levels;
}

ItemSubTypes ItemCache::getItemsSubTypeDB() const {
    ItemSubTypes subTypes;
    for (const auto& [name, kind] : _store->data["subTypeDB"].fields()) {
        subTypes.emplace(name, ItemSubType{.ID = kind["ID"].toInt(),
                                           .source = kind["source"].toText(),
                                           .name = kind["name"].toText(),
                                           .unlockLevel = kind["unlockLevel"].toInt(),
                                           .text = kind["text"].toText()});
    }
    return subTypes;
}

void ItemCache::deleteCache() {
    // The code version and the stored text stay. The changed version is enough for
    // doGetInitialData_setItems() to write the next fresh catalogue, even one that was stored
    // before.
    _store->data.set("version", "deleted");
    _items.clear();
    _loader = nullptr;
    StoreUtils::flush(*_store, "ItemCache");
}
