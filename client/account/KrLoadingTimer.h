#pragma once

#include "client/common/ManagerAccess.h"

class Timer;

/// Shows that something is being waited for. When nothing comes for too long, it runs the disconnect flow.
class KrLoadingTimer final : public Object, public Singleton<KrLoadingTimer>, protected ManagerAccess {
public:
    KrLoadingTimer();
    ~KrLoadingTimer() override;

    void showLoading(std::string_view title = "", bool withWatchdog = true);
    void updateProgress(uint32_t bytesReceived, uint32_t bytesTotal); ///< of the message that is arriving; more patience
    void hideLoading();
    void deactivateRefreshClientTimer(); ///< ends the waiting, and leaves the screens as they are
    void removeLostConnectionMessage();

private:
    static constexpr int32_t NO_PROGRESS = -1;
    void showTitle();
    void activateRefreshClientTimer();
    void expired();

    Ref<Timer> _refreshClientTimer;
    bool _firstLoading = true; // nothing has taken too long yet
    bool _isLoading = false;
    std::string _title;
    int32_t _progress = NO_PROGRESS;
};
