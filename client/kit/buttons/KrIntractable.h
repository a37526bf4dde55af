#pragma once

#include "client/common/KrClip.h"

constexpr const char* UP = "UP";
constexpr const char* DOWN = "DOWN";
constexpr const char* HIT = "HIT"; ///< a click that counts

/// A clip that listens to touches itself and dispatches UP, DOWN and HIT while it is enabled and neither the tutorial nor the screens
/// director is in the way.
class KrIntractable : public KrClip {
public:
    KrIntractable();

    void enableMe();
    void disableMe();
    bool isEnabled() const { return _enabled; }
    void ignoreScreensDirectorTasks() { _ignoreScreensDirectorTasks = true; } ///< for good
    void injectClick() { dispatchIfAllowed(HIT); }                            ///< as if it had been clicked

protected:
    virtual void onEnableMe() {}
    virtual void onDisableMe() {}

private:
    void pressed() { dispatchIfAllowed(DOWN); }
    void released() { dispatchIfAllowed(UP); }
    void dispatchIfAllowed(const char* type);

    bool _enabled = true;
    bool _ignoreScreensDirectorTasks = false;
};
