#pragma once

#include "client/kit/widgets/KrBar.h"
#include "client/screens/KrBaseScreen.h"
#include "runtime/base/Answer.h"

/// Covers everything while the zip of extra assets is downloaded, and closes itself. A download that is over at once is never seen.
class KrScreenLoadExternalLibrary final : public KrBaseScreen {
public:
    KrScreenLoadExternalLibrary();
    void initialize() override;                                              ///< begins the download
    void setCallback(Answer<> callback) { _callback = std::move(callback); } ///< once it is there

private:
    void progressed(double loaded, double total);
    void completed(bool isThere);
    void close();

    TextField& txtTitle = child("txtTitle");
    TextField& txtDesc = child("txtDesc");
    TextField& txtLoadingInfo = child("txtLoadingInfo");
    KrBar& mcBar = child("mcBar");
    Answer<> _callback;
    bool _isComplete = false;
};
