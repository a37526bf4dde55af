/*
 * Acts as if external assets had loaded, without loading any. After initialize the completion is
 * reported, and getAsset serves clips that are already known by name.
 */
#include "client/managers/KrExternalAssetsManager.h"

#include "runtime/display/Clip.h"
#include "runtime/time/Timer.h"

struct KrExternalAssetsManager::State {};
KrExternalAssetsManager::KrExternalAssetsManager() = default;
KrExternalAssetsManager::~KrExternalAssetsManager() = default;
void KrExternalAssetsManager::initialize(std::function<void(double)>, Answer<> complete, std::function<void(std::string_view)>,
                                         std::string_view) {
    // Answers through a timer of zero, not from within the call; the other two callbacks are
    // dropped.
    after(0, this, complete);
}
Ref<Clip> KrExternalAssetsManager::getAsset(std::string_view, std::string_view name, double width, double height, bool, bool, bool) {
    // An unknown name gives an empty clip, so callers get something to place.
    const auto asset = hasClip(name) ? makeClip(name) : make<Clip>();
    // Both sizes must be above 0; otherwise the clip keeps its own.
    if (width > 0 && height > 0) asset->setSize(width, height);
    return asset;
}
void KrExternalAssetsManager::resetExternalLibraryParams() {}
