#pragma once

#include "runtime/device/LocalNotifications.h"

#include <filesystem>
#include <map>

/// Notifications of a desktop. They come while the game is closed, too: what is planned lies in a file, and a small process of ours, the
/// `reminder`, shows it when its time has come and ends with the last one.
class DesktopNotifications final : public LocalNotifications {
public:
    /// A tap on one starts `game`, or is told to the one that runs.
    DesktopNotifications(const std::filesystem::path& folder, std::filesystem::path reminder, std::filesystem::path game);
    ~DesktopNotifications() override;

    bool isSupported() const override; ///< there is a desktop that could show them
    Authorization authorization() const override { return Authorization::Granted; }
    void post(const Notification& notification) override;
    void cancel(int32_t id) override;

private:
    struct Planned {
        int64_t time; // seconds since 1970
        std::string title, body;
    };
    void read();
    void writeSoon();
    void write();
    void startReminder() const;
    void lookForTaps();

    const std::filesystem::path _plan, _reminder, _game;
    const int _sign; // held while the game runs
    std::map<int32_t, Planned> _planned;
    bool _isChanged = false;
};
