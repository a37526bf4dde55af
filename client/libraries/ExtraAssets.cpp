/*
 * Finds an asset by its bare name in the stored zip, where it is kept with ".svg" added; empty
 * bytes mean absence, with or without a zip.
 */
#include "client/libraries/ExtraAssets.h"

#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "runtime/clips/Library.h"

Value::Bytes extraAsset(std::string_view name) {
    const LocalStores& stores = *KrDataManager::gi()->localStores;
    return stores.externalLibraryLocalStoreExists() ? stores.getExternalLibraryFile(std::string(name) + ".svg") : Value::Bytes();
}

bool hasAsset(std::string_view name) { return hasClip(name) || !extraAsset(name).empty(); }
