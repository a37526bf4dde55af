#pragma once

#include "client/common/Singleton.h"
#include "client/libraries/AssetClips.h"
#include "client/libraries/AssetLibraries.h"
#include "client/libraries/AssetZip.h"

/// Clips and sounds from the libraries "general", "items1", "items2", "items3" and "sound", and newer ones from a zip; reached as
/// `externalAssetsM`.
class KrExternalAssetsManager final : public Object,
                                      public Singleton<KrExternalAssetsManager>,
                                      public AssetLibraries, // what the program's own files and the extension hold
                                      public AssetClips,     // clips for whoever shows them
                                      public AssetZip {      // what came out after the program
public:
    static constexpr uint32_t CLIENT_VERSION_ANDROID = 7610, CLIENT_VERSION_PC = 7610;
    uint32_t getVersionNumber() const { return CLIENT_VERSION_ANDROID; }

    // Versions, as the server reports them. Not-a-number asks for none.
    double version_client_android = 0;
    double version_client_ios = 0, version_client_steam = 0, server_version_client_pc = 0;
    double server_version_items1 = 0, server_version_items2 = 0, server_version_items3 = 0;
    double server_version_general = 0, server_version_music = 0, server_version_sound = 0;
    void checkVersions();
    bool versionsUpToDate = false;
    std::string clientNotUpToDateMessage;
};
