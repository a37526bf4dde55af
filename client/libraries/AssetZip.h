#pragma once

#include "runtime/base/Answer.h"

class HttpRequest;

/// The zip of assets that are newer than the program, downloaded after the login.
class AssetZip {
public:
    static constexpr std::string_view EXTERNAL_LIBRARY_VERSION_FILE_NAME = "version.txt";

    AssetZip();
    ~AssetZip();
    /// It is missing, older than the server wants, or another one. What can't be had waits for the next start of the game.
    bool shouldLoadExternalLibrary() const;
    /// Downloads and keeps it, if it is due. The answer says whether it is there now.
    void loadExternalLibrary(std::function<void(double loaded, double total)> progress, Answer<bool> complete);
    void resetExternalLibraryParams(); ///< gives up the download

private:
    void progressed();
    void downloaded();
    void failed();
    void finish(bool isThere);

    std::function<void(double, double)> _progress;
    Answer<bool> _complete;
    Ref<HttpRequest> _request;
    std::string _failedAddress;
};
