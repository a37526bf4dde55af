#pragma once

#include "client/common/Singleton.h"
#include "runtime/base/Answer.h"

#include <memory>
#include <string>
#include <string_view>

class Clip;
class Sound;

/// Clips and sounds from the asset libraries "general", "items1", "items2", "items3" and "sound", and from the zip of extra assets; reached
/// as `externalAssetsM`.
class KrExternalAssetsManager final : public Object, public Singleton<KrExternalAssetsManager> {
public:
    static constexpr uint32_t CLIENT_VERSION_ANDROID = 7610, CLIENT_VERSION_PC = 7610;
    static constexpr std::string_view EXTERNAL_LIBRARY_VERSION_FILE_NAME = "version.txt";

    KrExternalAssetsManager();
    ~KrExternalAssetsManager() override;

    /// Loads the libraries one after another. Progress goes from 0 to 100.
    void initialize(std::function<void(double)> progress, Answer<> complete, std::function<void(std::string_view)> status,
                    std::string_view clientVersion);
    void loadGeneralLibraryExtension();
    bool generalLibraryExtensionLoaded() const;
    bool generalLibraryExtensionLoading() const;

    /// A new clip. One from the zip is a placeholder at first (`isLoading`), which the real clip replaces where it then is.
    Ref<Clip> getAsset(std::string_view library, std::string_view name, double width = 0, double height = 0, bool mouseDisabled = false,
                       bool toBitmap = false, bool allowCache = true);
    static bool isLoading(const Clip& asset);
    /// How the real clip takes its placeholder's place; then hands it over.
    Ref<Clip> modifyExternalAssetDuplicationContainer(const Ref<Clip>& placeholder, bool ignoreContainerSize = true, double sizeAddon = 0,
                                                      Answer<Ref<Clip>> loaded = {});
    Ref<Sound> getSound(std::string_view name); ///< an error for an unknown one

    // The zip of extra assets.
    bool shouldLoadExternalLibrary();
    void loadExternalLibrary(std::function<void(double loaded, double total)> progress, Answer<bool> complete); ///< whether it is there now
    void resetExternalLibraryParams();

    // Versions, as the server reports them. Not-a-number asks for none.
    uint32_t getVersionNumber() const { return CLIENT_VERSION_ANDROID; }
    double version_client_android = 0;
    double version_client_ios = 0, version_client_steam = 0, server_version_client_pc = 0;
    double server_version_items1 = 0, server_version_items2 = 0, server_version_items3 = 0;
    double server_version_general = 0, server_version_music = 0, server_version_sound = 0;
    void checkVersions();
    bool versionsUpToDate = false;
    std::string clientNotUpToDateMessage;

private:
    struct State;
    std::unique_ptr<State> _state;
};
