/*
 * Reports a failed write in the log instead of to the caller; clear replaces the data in memory
 * before it writes.
 */
#include "client/utils/StoreUtils.h"

#include "client/utils/OvLogger.h"
#include "runtime/store/Store.h"

void StoreUtils::flush(Store& store, std::string_view owner) {
    if (const auto problem = store.flush()) OvLogger::log(std::string(owner) + " :: unable to write: " + *problem);
}

void StoreUtils::clear(Store& store, std::string_view owner) {
    store.data = Value::object();
    flush(store, owner);
}
