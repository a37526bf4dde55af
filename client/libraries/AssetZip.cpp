/*
 * Downloads the zip of extra assets when the stored copy is out of date, and saves its files
 * through localStores. loadExternalLibrary either answers at once or starts a request, whose end
 * leads through downloaded or failed to finish, which clears the state and then answers. A new
 * request cancels the one before and drops its callbacks, so that one gets no answer.
 */
#include "client/libraries/AssetZip.h"

#include "client/game/KrDataManager.h"
#include "client/game/LocalStores.h"
#include "client/libraries/KrExternalAssetsManager.h"
#include "client/libraries/LibraryLoad.h"
#include "client/screens/KrScreensManager.h"
#include "client/utils/OvLogger.h"
#include "runtime/net/HttpRequest.h"
#include "runtime/value/ZipArchive.h"

namespace {
constexpr std::string_view VERSION_SETTING = "version_externalLibrary";

// The version is a part of it, so a new one also lifts the block that _failedAddress puts on the
// old address.
std::string addressOfWanted() {
    const auto dataM = KrDataManager::gi();
    return dataM->localStores->externalLibraryURL() + "?version=" + dataM->getGeneralSetting(VERSION_SETTING, 0).toText();
}

// Without a slash find_last_of gives npos, and npos + 1 wraps to 0, so the whole address is the
// name.
std::string_view getURLFileName(std::string_view address) { return address.substr(address.find_last_of("/\\") + 1); }
}

AssetZip::AssetZip() = default;
AssetZip::~AssetZip() = default;

bool AssetZip::shouldLoadExternalLibrary() const {
    if (_failedAddress == addressOfWanted()) return false; // or nobody would get past a host that lacks it
    const auto dataM = KrDataManager::gi();
    if (!dataM->localStores->externalLibraryLocalStoreExists()) {
        OvLogger::log("> > > > > EXTERNAL LIBRARY DOES NOT EXIST");
        return true;
    }
    const auto version = dataM->localStores->getExternalLibraryFile(EXTERNAL_LIBRARY_VERSION_FILE_NAME);
    const uint32_t stored = Value(std::string(version.begin(), version.end())).toUint();
    const uint32_t wanted = dataM->getGeneralSetting(VERSION_SETTING, 0).toUint();
    OvLogger::log("> > > > > EXTERNAL LIBRARY VERSION: " + std::to_string(stored) + " DATABASE VERSION: " + std::to_string(wanted));
    // Only file names are compared, so another host or folder with the same name needs no reload,
    // and neither does a stored version above the wanted one.
    const bool isDue = stored < wanted || getURLFileName(dataM->localStores->storedExternalLibraryURL()) !=
                                              getURLFileName(dataM->localStores->externalLibraryURL());
    OvLogger::log(isDue ? "> > > > > MUST RELOAD EXTERNAL LIBRARY" : "> > > > > EXTERNAL LIBRARY IS UP TO DATE");
    return isDue;
}

void AssetZip::loadExternalLibrary(std::function<void(double, double)> progress, Answer<bool> complete) {
    // True says that there is nothing to load now; that is also the answer after this address has
    // failed before.
    if (!shouldLoadExternalLibrary()) return complete(true);
    resetExternalLibraryParams();
    _progress = std::move(progress);
    _complete = std::move(complete);
    _request = make<HttpRequest>(addressOfWanted());
    Object* whole = KrExternalAssetsManager::gi();
    _request->addListener(HTTP_PROGRESS, Callback(whole, this, &AssetZip::progressed));
    _request->addListener(HTTP_COMPLETE, Callback(whole, this, &AssetZip::downloaded));
    _request->addListener(HTTP_FAILED, Callback(whole, this, &AssetZip::failed));
    _request->setTimeout(LONGEST_PAUSE);
    _request->get();
}

void AssetZip::resetExternalLibraryParams() {
    if (_request) _request->cancel();
    _request = nullptr;
    _progress = nullptr;
    _complete = {};
}

void AssetZip::progressed() {
    if (_progress) _progress(_request->loaded(), _request->total());
}

void AssetZip::downloaded() {
    std::vector<ZipEntry> files;
    try {
        // A damaged zip counts as a failed download, and what is stored stays untouched.
        files = readZip(_request->answer());
    } catch (const std::runtime_error&) {
        return failed();
    }
    OvLogger::log("> > > > > SAVING EXTERNAL LIBRARY");
    KrDataManager::gi()->localStores->saveExternalLibraryLocalStoreData(files);
    finish(true);
}

void AssetZip::finish(bool isThere) {
    // Taken out first, since the reset empties it, and called last, so that it can begin another
    // load.
    auto complete = std::move(_complete);
    resetExternalLibraryParams();
    complete(isThere);
}

void AssetZip::failed() {
    OvLogger::log("> > > > > EXTERNAL LIBRARY LOADING FAILED!");
    // Noted before finish, so that a load begun from its answer doesn't ask for the same address
    // again.
    _failedAddress = addressOfWanted();
    finish(false);
    KrScreensManager::gi()->openRefreshed(SCR_LOST_CONNECTION);
}
