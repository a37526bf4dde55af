/*
 * Gets the catalogue ready at login in one of two ways, both of which end in
 * continueGetInitialDataAfterItemLoad(). Items in the message are parsed at once, the login goes
 * on in the same call, and a copy is written to the device over the next frames. Without them, the
 * stored catalogue is read a portion a frame, with the message held back until it is there.
 * stopReadingItems() ends the second way only and leaves a writing alone.
 */
#include "client/items/catalogue/CatalogueLoad.h"

#include "client/game/KrDataManager.h"
#include "client/items/KrItemData.h"
#include "client/items/catalogue/ItemCache.h"
#include "client/items/catalogue/ItemCatalogue.h"
#include "client/items/catalogue/ItemCatalogues.h"
#include "client/items/catalogue/ItemDBDumper.h"
#include "client/items/catalogue/ItemDBLoader.h"
#include "client/link/KrRemoteManager.h"
#include "client/link/KrSocketManager.h"
#include "client/link/initialData/InitialData.h"
#include "client/utils/OvLogger.h"
#include "runtime/time/Timer.h"

namespace {
constexpr size_t ITEMS_WRITTEN_PER_FRAME = 100, ITEMS_READ_PER_FRAME = 1000;
constexpr int32_t UNLOCK_LEVEL_MYTHICAL = 3, UNLOCK_LEVEL_NEVER = 999;
constexpr std::string_view BOXES[]{"itemBox1", "itemBox2", "itemBox3"};

void lockSubTypes(ItemSubTypes& subTypes) {
    // The three boxes keep their own level, mythical gets 3 and every other name 999.
    for (auto& [name, kind] : subTypes)
        if (!std::ranges::count(BOXES, name)) kind.unlockLevel = name == "mythical" ? UNLOCK_LEVEL_MYTHICAL : UNLOCK_LEVEL_NEVER;
}

[[noreturn]] void failWithoutCache(const char* problem) {
    ItemCache::gi()->deleteCache(); // the next request then brings the whole catalogue
    throw std::runtime_error(problem);
}
}

CatalogueLoad::CatalogueLoad() = default;
CatalogueLoad::~CatalogueLoad() = default;

void CatalogueLoad::doGetInitialData_setItems(const Value& message) {
    stopReadingItems(); // for an earlier message
    const Value& items = message["items"];
    if (items.isNothing() && !ItemCache::gi()->getVersion().empty()) {
        OvLogger::log("Items are from cache");
        _midWorkData = message;
        return startReadingCache(); // screens that open meanwhile go by the catalogue of the last login
    }
    // Emptied before the check below, so after a failure no items of an earlier login are left.
    dataM->itemCatalogues->itemsDB_online.clear();
    dataM->itemCatalogues->itemsMaxLevelsDB.clear();
    lockSubTypes(dataM->itemCatalogues->subTypeDB);
    if (items.isNothing()) failWithoutCache("No items in request and in cache");
    OvLogger::log("Items are fresh");
    auto catalogue = ItemCatalogue::parse(items, message["itemsDataIsCompact"].toBool());
    dataM->itemCatalogues->itemsDB_online = std::move(catalogue.items);
    dataM->itemCatalogues->itemsMaxLevelsDB = std::move(catalogue.maxLevels);
    const std::string version = message["itemsVersion"].toText();
    // Has to come after the tables are filled, as startDump() takes its copies from them, and
    // before the initial data goes on and may change them. A version the device already has isn't
    // written again.
    if (!version.empty() && version != ItemCache::gi()->getVersion()) startDump(version);
    dataM->itemCatalogues->setItemsCategoriesData(true);
    remoteM->socketM->initialData->continueGetInitialDataAfterItemLoad(message);
}

// To the device, behind the running game.

void CatalogueLoad::startDump(std::string version) {
    itemDBDumper = ItemCache::gi()->getItemDBDumper(dataM->itemCatalogues->itemsDB_online);
    _dump = {std::move(version), dataM->itemCatalogues->itemsMaxLevelsDB, dataM->itemCatalogues->subTypeDB};
    everyFrame(this, &CatalogueLoad::continueProcessingItemDump);
}

void CatalogueLoad::continueProcessingItemDump() {
    // Keeps the dumper alive after the member is cleared below.
    const Ref<ItemDBDumper> dumper = itemDBDumper;
    if (!dumper->process(ITEMS_WRITTEN_PER_FRAME)) return;
    stopEveryFrame(this, &CatalogueLoad::continueProcessingItemDump);
    itemDBDumper = nullptr;
    // The stored catalogue and its version are still the old ones here.
    if (dumper->getResult().empty()) throw std::runtime_error("Unable to dump items");
    ItemCache::gi()->setItems(_dump.version, *dumper, _dump.maxLevels, _dump.subTypes);
}

// From the device.

void CatalogueLoad::startReadingCache() {
    _itemDBLoader = ItemCache::gi()->getItemDBLoader();
    everyFrame(this, &CatalogueLoad::continueProcessingItemLoad);
}

void CatalogueLoad::continueProcessingItemLoad() {
    try {
        if (_itemDBLoader->process(ITEMS_READ_PER_FRAME)) useCache();
    } catch (...) {
        // Also reached by errors from useCache(). Without the stop, the handler would run again in
        // the next frame and fail anew.
        stopReadingItems();
        ItemCache::gi()->deleteCache();
        throw;
    }
}

void CatalogueLoad::useCache() {
    const auto& items = _itemDBLoader->getResult();
    if (items.empty() || !items.front()) throw std::runtime_error("Unable to load items");
    // Only now are the tables of the last login replaced, all of them within one frame.
    dataM->itemCatalogues->itemsDB_online = ItemCache::gi()->getItemsDB(*_itemDBLoader);
    dataM->itemCatalogues->itemsMaxLevelsDB = ItemCache::gi()->getItemsMaxLevelsDB();
    dataM->itemCatalogues->subTypeDB = ItemCache::gi()->getItemsSubTypeDB();
    dataM->itemCatalogues->setItemsCategoriesData(true);
    stopEveryFrame(this, &CatalogueLoad::continueProcessingItemLoad);
    // The login goes on from a handler of its own, outside the try above, so an error there
    // doesn't delete the cache.
    everyFrame(this, &CatalogueLoad::continuAfterItemLoad);
}

void CatalogueLoad::continuAfterItemLoad() {
    // Copied out, since stopReadingItems() empties the member.
    const Value message = _midWorkData;
    stopReadingItems();
    remoteM->socketM->initialData->continueGetInitialDataAfterItemLoad(message);
}

void CatalogueLoad::stopReadingItems() {
    stopEveryFrame(this, &CatalogueLoad::continueProcessingItemLoad);
    stopEveryFrame(this, &CatalogueLoad::continuAfterItemLoad);
    _itemDBLoader = nullptr;
    _midWorkData = {};
}
