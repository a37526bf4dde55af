#pragma once

#include "client/common/ManagerAccess.h"

class Timer;

/// Shows that something is being waited for. When nothing comes for too long, it runs the disconnect flow.
class KrLoadingTimer final : public Object, public Singleton<KrLoadingTimer>, protected ManagerAccess {
public:
    KrLoadingTimer();
    ~KrLoadingTimer() override;

    void showLoading(std::string_view title = "", bool withWatchdog = true);
    void updateProgress(uint32_t bytesReceived, uint32_t bytesTotal);
    void hideLoading();
    void activateRefreshClientTimer();
    void deactivateRefreshClientTimer();
    void removeLostConnectionMessage();

private:
    void expired();
    void refreshText();

    Ref<Timer> _refreshClientTimer;
    bool _firstLoading = true;
    bool _isLoading = false;
    std::string _title;
    int32_t _progress = -1;
};
