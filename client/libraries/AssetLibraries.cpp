/*
 * Loads the start libraries one at a time and the extension on its own, and finds clips and sounds
 * by name. The number of loaded libraries drives the start: it is the index of the next one in
 * START_LIBRARIES, so a failure, which adds nothing, leads to the same one again. initialize has
 * to run first and only once, as the extension needs its status function and client version too.
 * _startLoad and _extensionLoad hold a load until its library is taken.
 */
#include "client/libraries/AssetLibraries.h"

#include "client/account/session/KrDomainResolver.h"
#include "client/common/KrvClientLaunchVars.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/libraries/LibraryLoad.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/sound/Sound.h"
#include "runtime/store/SafeFile.h"
#include "runtime/store/Store.h"
#include "runtime/time/Timer.h"

namespace {
using Vars = KrvClientLaunchVars;

struct StartLibrary {
    std::string_view name;
    std::string Vars::*path;
    const char* status;
};
// The order counts: loadNext goes by it, and makeAsset uses the place of a name here as the index
// into _libraries.
constexpr std::array<StartLibrary, 5> START_LIBRARIES{{
    {"general", &Vars::generalLibraryPath, "Loading general assets..."},
    {"items1", &Vars::itemsLibrary1Path, "Loading items (1/3)..."},
    {"items2", &Vars::itemsLibrary2Path, "Loading items (2/3)..."},
    {"items3", &Vars::itemsLibrary3Path, "Loading items (3/3)..."},
    {"sound", &Vars::soundsLibraryPath, "Loading sounds..."},
}};
constexpr double PROGRESS_OF_EACH = 100. / START_LIBRARIES.size();
// A finished library gives ceil(100 / 6) = 17 of its 20, so the last report is 97 at most, and the
// next library starts at a round 20, 40 and so on.
constexpr double PARTS_OF_PROGRESS = 6; // the end isn't reported as progress
constexpr std::string_view OWN_FILES = "build/libraries/";
constexpr double SECONDS_UNTIL_RETRY = 5;
// It is a part of the file's name, so with another number the kept file isn't found and a new one
// is downloaded.
constexpr uint32_t GENERAL_LIBRARY_EXTENSION_VERSION = 7200;

std::filesystem::path keptExtension() {
    return Store::cacheFolder() / ("generalLibraryExtension" + std::to_string(GENERAL_LIBRARY_EXTENSION_VERSION) + ".zip");
}
}

AssetLibraries::AssetLibraries() = default;
AssetLibraries::~AssetLibraries() = default;

Ref<LibraryLoad> AssetLibraries::load(std::string address, std::string_view status, Listener progressed, Listener loaded, Listener failed) {
    // A path on the disk gets no query, since it would become a part of the file name.
    if (address.starts_with("http")) address += "?version=" + _clientVersion;
    auto load = make<LibraryLoad>(address);
    Object* whole = KrExternalAssetsManager::gi();
    load->addListener(LIBRARY_PROGRESS, Callback(whole, this, progressed));
    load->addListener(LIBRARY_LOADED, Callback(whole, this, loaded));
    load->addListener(LIBRARY_FAILED, Callback(whole, this, failed));
    _status(status);
    return load;
}

// The libraries of the start.

void AssetLibraries::initialize(std::function<void(double)> progress, Answer<> complete, std::function<void(std::string_view)> status,
                                std::string_view clientVersion) {
    OvLogger::log("KrExternalAssetsManager initialized");
    _progress = std::move(progress);
    _complete = std::move(complete);
    _status = std::move(status);
    _clientVersion = clientVersion;
    loadNext();
}

void AssetLibraries::loadNext() {
    const StartLibrary& next = START_LIBRARIES[_libraries.size()];
    Vars vars;
    const std::string& folder = vars.resourceURL.empty() ? std::string(OWN_FILES) : vars.resourceURL;
    _startLoad = load(folder + vars.*next.path + ".zip", next.status, &AssetLibraries::libraryProgressed, &AssetLibraries::libraryLoaded,
                      &AssetLibraries::libraryFailed);
}

void AssetLibraries::libraryProgressed(const Event& event) {
    const double loaded = event.data["loaded"].toReal(), total = event.data["total"].toReal();
    // Half of the third library gives 2 * 20 + ceil(50 / 6) = 49. While the total is 0, the
    // progress stays at the library's start.
    const double progress = total > 0 ? std::ceil(loaded / total * 100 / PARTS_OF_PROGRESS) : 0;
    _progress(double(_libraries.size()) * PROGRESS_OF_EACH + std::clamp(progress, 0., PROGRESS_OF_EACH));
}

void AssetLibraries::libraryLoaded(const Event&) {
    const std::string name(START_LIBRARIES[_libraries.size()].name);
    OvLogger::log("KrExternalAssetsManager >> " + name + " library loading complete");
    _libraries.push_back(_startLoad->library());
    // Has to happen before loadNext, which puts the new load into the same member.
    _startLoad = nullptr;
    _libraries.size() < START_LIBRARIES.size() ? loadNext() : _complete();
}

void AssetLibraries::libraryFailed(const Event& event) {
    OvLogger::log("A library can't be loaded, and is tried again soon: " + event.data["problem"].toText());
    // There is no limit to the tries, and libraries that are there already stay.
    after(SECONDS_UNTIL_RETRY, KrExternalAssetsManager::gi(), [this] { loadNext(); });
}

// The extension.

void AssetLibraries::loadGeneralLibraryExtension() {
    const bool isKept = std::filesystem::exists(keptExtension());
    OvLogger::log(isKept ? "Loading general library extension from local storage" : "General library extension not found in storage");
    // It stays at Loading through failures and the pauses between them, until the library is
    // there.
    _extensionState = ExtensionState::Loading;
    const std::string address = KrDomainResolver::getHttpDomain() + "/resources/general/" + Vars().generalLibraryExtensionPath + ".zip";
    _extensionLoad = load(isKept ? keptExtension().string() : address, START_LIBRARIES[0].status, &AssetLibraries::extensionProgressed,
                          &AssetLibraries::extensionLoaded, &AssetLibraries::extensionFailed);
}

void AssetLibraries::extensionProgressed(const Event& event) {
    KrScreensManager::gi()->tell(SCR_WELCOME_BACKGROUND, "onGeneralExtensionLoadingOnEnterFrame", event.data["loaded"],
                                 event.data["total"]);
}

void AssetLibraries::extensionLoaded(const Event&) {
    _extension = _extensionLoad->library();
    // Set before the screen is told, so that it finds the extension loaded if it asks.
    _extensionState = ExtensionState::Loaded;
    KrScreensManager::gi()->tell(SCR_WELCOME_BACKGROUND, "onGeneralExtensionLoadingComplete");
    // keepExtension reads from the load, so it comes before that is dropped.
    if (!_extensionLoad->download().empty()) keepExtension();
    _extensionLoad = nullptr;
}

void AssetLibraries::keepExtension() const {
    OvLogger::log("KrExternalAssetsManager >> saving general library extension to cacheDirectory");
    try {
        std::filesystem::create_directories(Store::cacheFolder());
        replaceFile(keptExtension(), _extensionLoad->download());
        OvLogger::log("KrExternalAssetsManager >> general library extension saved to cacheDirectory");
    } catch (const std::system_error& error) { // it is loaded all the same, and downloaded again next time
        OvLogger::log("The general library extension can't be saved: " + std::string(error.what()));
    }
}

void AssetLibraries::extensionFailed(const Event&) {
    OvLogger::log("KrExternalAssetsManager >> general library extension loading failed. retrying in 5 seconds...");
    std::error_code ignored;
    // With the file gone, the next try goes to the host. The error code is passed because after a
    // failed download there may be no file to remove, which mustn't throw.
    std::filesystem::remove(keptExtension(), ignored); // if it was this file, it would fail for ever
    after(SECONDS_UNTIL_RETRY, KrExternalAssetsManager::gi(), [this] { loadGeneralLibraryExtension(); });
}

// What they hold.

/// Names count in all libraries together, so that the extension can have newer clips for any of them. Only where a weapon and its shot have
/// the same name, the library counts.
Ref<Clip> AssetLibraries::makeAsset(std::string_view library, std::string_view name) {
    const auto wanted = std::ranges::find(START_LIBRARIES, library, &StartLibrary::name);
    if (wanted == START_LIBRARIES.end()) throw std::out_of_range("there is no library \"" + std::string(library) + '"');
    const auto& loaded = KrExternalAssetsManager::gi()->_libraries;
    const auto has = [name](const Ref<Library>& one) { return one->hasClip(name); };
    const auto position = size_t(wanted - START_LIBRARIES.begin());
    const bool isNamedTwice = std::ranges::count_if(loaded, has) > 1;
    // With a name in items1 and items2, a call for "items2" takes the third library, even if the
    // extension has the name too. The size is checked because the libraries arrive one by one and
    // the wanted one may not be there yet.
    return isNamedTwice && position < loaded.size() && has(loaded[position]) ? loaded[position]->makeClip(name) : makeClip(name);
}

Ref<Sound> AssetLibraries::getSound(std::string_view name) {
    if (const auto known = _sounds.find(name); known != _sounds.end()) return known->second;
    const std::string* file = findFile(std::string(name) + ".ogg");
    if (!file) throw std::out_of_range("there is no sound \"" + std::string(name) + '"');
    // Kept under its name, so later calls share this one Sound instead of reading the file again.
    return _sounds[std::string(name)] = Sound::read(*file);
}
