/*
 * Keeps the planned notifications in a map and copies it to a text file, from which a separate
 * process shows them. Posting and cancelling change the map and ask for one write in a later turn;
 * that write drops old entries, replaces the file and starts the process if anything is left to
 * show. Taps come back through a second file, the sign, which is opened and locked at construction
 * and looked at twice a second.
 */
#include "runtime/device/DesktopNotifications.h"

#include "runtime/store/SafeFile.h"

#include <fcntl.h>
#include <iostream>
#include <spawn.h>
#include <sstream>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
int64_t secondsSince1970() { return int64_t(Loop::current().date() / 1000); }

/// The plan has a line for each, and a tab between its parts.
std::string onOneLine(std::string text) {
    // Bytes are compared unsigned: those of a UTF-8 letter beyond ASCII can be negative as char
    // and would turn into blanks.
    std::ranges::replace_if(
        text, [](char letter) { return uint8_t(letter) < ' '; }, ' ');
    return text;
}

int openLocked(const std::filesystem::path& path) {
    std::filesystem::create_directories(path.parent_path());
    // O_CLOEXEC keeps the reminder from inheriting the file and with it the lock, which would then
    // outlast the game.
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file >= 0) flock(file, LOCK_SH | LOCK_NB);
    return file;
}
}

DesktopNotifications::DesktopNotifications(const std::filesystem::path& folder, std::filesystem::path reminder, std::filesystem::path game)
    : _plan(folder / "notifications"), _reminder(std::move(reminder)), _game(std::move(game)), _sign(openLocked(_plan.string() + ".game")) {
    read();
    if (_sign >= 0) lookForTaps();
}

DesktopNotifications::~DesktopNotifications() {
    // The write that waits for a later turn may not come once this object is gone.
    if (_isChanged) write();
    if (_sign >= 0) close(_sign);
}

bool DesktopNotifications::isSupported() const {
    const char *address = getenv("DBUS_SESSION_BUS_ADDRESS"), *folder = getenv("XDG_RUNTIME_DIR");
    const bool isDesktop = (address && *address) || (folder && std::filesystem::exists(std::filesystem::path(folder) / "bus"));
    return isDesktop && std::filesystem::exists(_reminder);
}

void DesktopNotifications::post(const Notification& notification) {
    const int64_t time = secondsSince1970() + int64_t(notification.secondsLeft());
    _planned[notification.id] = {time, onOneLine(notification.title), onOneLine(notification.body)};
    writeSoon();
}

void DesktopNotifications::cancel(int32_t id) {
    if (_planned.erase(id)) writeSoon();
}

void DesktopNotifications::read() {
    const auto file = readFile(_plan);
    if (!file) return;
    std::istringstream lines(std::string(file->begin(), file->end()));
    int32_t id = 0;
    Planned planned;
    // A line holds time, blank, id, tab, title, tab and body; ignore() skips the tab after the id.
    // The first line that doesn't fit ends the reading.
    while (lines >> planned.time >> id && lines.ignore() && std::getline(lines, planned.title, '\t') && std::getline(lines, planned.body))
        _planned[id] = planned;
}

/// Many are planned together.
void DesktopNotifications::writeSoon() {
    if (!std::exchange(_isChanged, true)) after(0, this, &DesktopNotifications::write);
}

void DesktopNotifications::write() {
    constexpr int64_t SURELY_SHOWN = 120;
    _isChanged = false;
    // One due at 1000 stays in the plan up to 1120 and goes from 1121 on, so one whose time has
    // just passed can still be found there.
    std::erase_if(_planned, [](const auto& each) { return each.second.time < secondsSince1970() - SURELY_SHOWN; });
    std::ostringstream lines;
    for (const auto& [id, planned] : _planned) lines << planned.time << ' ' << id << '\t' << planned.title << '\t' << planned.body << '\n';
    const std::string text = lines.str();
    try {
        replaceFile(_plan, {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
        if (!_planned.empty() && isSupported()) startReminder();
    } catch (const std::exception& error) {
        std::cerr << "notifications can't be planned: " << error.what() << std::endl;
    }
}

/// The reminder writes into the game's sign.
void DesktopNotifications::lookForTaps() {
    constexpr double PAUSE = 0.5;
    after(PAUSE, this, &DesktopNotifications::lookForTaps);
    struct stat sign {};
    if (fstat(_sign, &sign) == 0 && sign.st_size > 0 && ftruncate(_sign, 0) == 0) dispatch(NOTIFICATION_TAPPED);
}

/// One that runs already sees the new plan, and the second one ends.
void DesktopNotifications::startReminder() const {
    std::string words[]{_reminder, _plan, _game};
    char* arguments[]{words[0].data(), words[1].data(), words[2].data(), nullptr};
    pid_t process = 0;
    if (posix_spawn(&process, words[0].c_str(), nullptr, nullptr, arguments, environ) != 0)
        throw std::runtime_error(words[0] + " doesn't start");
    // Collects the ended child, which would stay a zombie otherwise; the game waits here until it
    // has ended.
    waitpid(process, nullptr, 0); // it goes on by itself
}
