/*
 * Runs in the background and shows planned notifications over D-Bus when their time comes.
 * Reminder::run takes a lock, writes an autostart entry and calls look, which shows what is due,
 * notes how far it got and sets a timer for the next look. The GLib main loop then alternates
 * between that timer and the desktop's signals, which arrive in heard and open the game or look
 * again. When nothing is planned any more and no notification is left open, end removes the
 * autostart entry and stops the loop.
 */
#include <gio/gio.h>

#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <sys/file.h>
#include <unistd.h>
#include <utility>
#include <vector>

// Shows what the game has planned (see DesktopNotifications.h) while it is closed: `reminder PLAN GAME`. It ends with the last one. Until
// then the desktop starts it again at the next login.

namespace {
// The longest pause between two looks, even if the next planned time is further away.
constexpr int64_t LOOK_AGAIN = 30;      // seconds: the machine may sleep, and the plan may change
// Measured back from the newest one that is due: if that is at 10000, one at 9401 is still shown
// and one at 9400 isn't.
constexpr int64_t STILL_NEWS = 10 * 60; // seconds before the newest one

struct Planned {
    int64_t time;
    std::string title, body;
};

// Just the body goes through this, not the title. "Tom & <b>" becomes "Tom &amp; &lt;b>".
std::string escaped(const std::string& text) { // desktops read markup
    std::string safe;
    for (const char letter : text) safe += letter == '&' ? "&amp;" : letter == '<' ? "&lt;" : std::string(1, letter);
    return safe;
}

// The file PLAN.reminder serves twice: its lock lets one reminder work at a time, and its text
// holds the time up to which the plan has been shown.
class Reminder {
public:
    Reminder(const std::string& plan, const std::string& game)
        : _plan(plan), _game(game), _lock(open((plan + ".reminder").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)),
          _autostart(std::filesystem::path(g_get_user_config_dir()) / "autostart" / "torvane-reminder.desktop") {}

    // The plan is read again after each unlocking. A second reminder that was started while this
    // one held the lock has given up, so its work would be lost if this one didn't look once more.
    void run() {
        while (hasWork() && flock(_lock, LOCK_EX | LOCK_NB) == 0) { // else another one does it
            if (!connect()) return;
            // Belongs inside the loop, because end removes the entry each time.
            keepForNextLogin();
            look();
            // Quitting a loop that doesn't run yet has no effect, so running it after end would
            // wait forever. A timer that is set tells that look wants to go on.
            if (_timer) g_main_loop_run(_loop); // it may have ended already, where nothing can show what was due
            flock(_lock, LOCK_UN);              // the game may have planned something meanwhile
        }
    }

private:
    bool connect() {
        if (!_bus) _bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr); // the program ends with the desktop
        if (!_bus || _isListening) return _bus;
        // run may come here several times, but a second subscription would let heard get each
        // signal twice.
        _isListening = true;
        for (const char* signal : {"ActionInvoked", "NotificationClosed"})
            g_dbus_connection_signal_subscribe(_bus, SERVICE, SERVICE, signal, PATH, nullptr, G_DBUS_SIGNAL_FLAGS_NONE, heard, this,
                                               nullptr);
        return true;
    }

    // What is planned, and until when it has been shown.

    std::vector<Planned> plan() const {
        // A line holds the time, an id, one separating character, the title, a tab and the body.
        // Reading stops at the first line that doesn't fit, and a missing file gives an empty
        // plan.
        std::vector<Planned> all;
        std::ifstream lines(_plan);
        Planned planned;
        int32_t id = 0;
        while (lines >> planned.time >> id && lines.ignore() && std::getline(lines, planned.title, '\t') &&
               std::getline(lines, planned.body))
            all.push_back(planned);
        return all;
    }
    // What is planned for second 100 is therefore due when the clock shows 101.
    static int64_t now() { return g_get_real_time() / G_USEC_PER_SEC - 1; } // in this second, more may be planned
    // Takes the later of the file and the memory, but no later than now. With 5000 noted and a
    // clock set back to 4000 it gives 4000, so that something planned for 4500 isn't skipped. An
    // empty file counts as 0.
    int64_t shownUntil() const {
        char text[32] = "";
        const int64_t noted = pread(_lock, text, sizeof text - 1, 0) > 0 ? std::atoll(text) : 0;
        return std::min(std::max(noted, _shownUntil), now()); // the clock may have been ahead
    }
    void setShownUntil(int64_t time) {
        _shownUntil = time; // also where the disk is full
        // The file isn't shortened, so the line break has to end the number: 999 written over
        // "1000" would otherwise be read as 9990.
        const std::string text = std::to_string(time) + "\n";
        if (pwrite(_lock, text.data(), text.size(), 0) < 0) g_printerr("the reminder may say things twice\n");
    }
    bool hasWork() const {
        const auto all = plan();
        return std::ranges::any_of(all, [last = shownUntil()](const Planned& planned) { return planned.time > last; });
    }

    static gboolean lookAgain(void* reminder) {
        auto& self = *static_cast<Reminder*>(reminder);
        // GLib removes this source by the value returned below. With the number still set, look
        // would remove it as well, and a new timer set by look would be lost if this came
        // afterwards.
        self._timer = 0;
        self.look();
        return G_SOURCE_REMOVE;
    }
    void look() {
        // heard calls this too, while a timer is waiting; there must not be two.
        if (_timer) g_source_remove(std::exchange(_timer, 0));
        const int64_t now = Reminder::now(), last = shownUntil();
        int64_t newest = 0, next = now + LOOK_AGAIN;
        bool isMoreToCome = false;
        const auto all = plan();
        for (const Planned& planned : all) {
            if (planned.time <= now) newest = std::max(newest, planned.time);
            if (planned.time <= now) continue;
            next = std::min(next, planned.time);
            isMoreToCome = true;
        }
        // Needs the newest due time, hence the second pass over the plan.
        for (const Planned& planned : all) // after a long sleep, the last ones count
            if (planned.time > last && planned.time <= now && planned.time > newest - STILL_NEWS) show(planned);
        // Also covers those that were too old or couldn't be shown, so they aren't tried again.
        setShownUntil(now);
        // As long as a notification is open the program has to stay, or nobody would hear the tap
        // on it.
        if (!isMoreToCome && _shown.empty()) return end();
        // With the next one in 12 seconds it waits 12, with the next one in an hour it waits 30.
        _timer = g_timeout_add_seconds(guint(std::max<int64_t>(next - now, 1)), lookAgain, this);
    }
    void end() {
        std::error_code ignored;
        std::filesystem::remove(_autostart, ignored);
        g_main_loop_quit(_loop);
    }

    // The desktop.

    void show(const Planned& planned) {
        // The desktop runs in another folder and needs the whole path. It holds because the
        // working folder is kept by daemon and written into the autostart entry.
        const std::string icon = (std::filesystem::current_path() / "assets/start/gameIcon.svg").string();
        GVariantBuilder actions, hints;
        g_variant_builder_init(&actions, G_VARIANT_TYPE("as"));
        for (const char* word : {"default", "Torvane"}) g_variant_builder_add(&actions, "s", word); // a tap anywhere on it
        g_variant_builder_init(&hints, G_VARIANT_TYPE("a{sv}"));
        // Waits for the answer, as it brings the id by which heard recognizes the notification.
        // The 0 asks for a new one instead of replacing another, and the last -1 leaves it to the
        // desktop how long it stays.
        GVariant* answer = g_dbus_connection_call_sync(_bus, SERVICE, PATH, SERVICE, "Notify",
                                                       g_variant_new("(susssasa{sv}i)", "Torvane", 0u, icon.c_str(), planned.title.c_str(),
                                                                     escaped(planned.body).c_str(), &actions, &hints, -1),
                                                       G_VARIANT_TYPE("(u)"), G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr);
        if (!answer) return; // a desktop without notifications
        uint32_t id = 0;
        g_variant_get(answer, "(u)", &id);
        g_variant_unref(answer);
        _shown.insert(id);
    }
    // Both signals begin with the id, and they also come for notifications of other programs,
    // which are passed over. A tap leaves the id in _shown; it goes when the notification is
    // closed, and then look may end the program.
    static void heard(GDBusConnection*, const char*, const char*, const char*, const char* signal, GVariant* message, void* reminder) {
        auto& self = *static_cast<Reminder*>(reminder);
        uint32_t id = 0;
        g_variant_get_child(message, 0, "u", &id);
        if (!self._shown.contains(id)) return;
        if (signal == std::string_view("ActionInvoked")) return self.openGame();
        self._shown.erase(id);
        self.look();
    }
    // If the lock on PLAN.game can be had, no game holds it and one is started. Otherwise the
    // running game gets a sign in that file.
    void openGame() const {
        const int sign = open((_plan + ".game").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        const bool isOpen = flock(sign, LOCK_EX | LOCK_NB) != 0;
        if (isOpen && write(sign, "!", 1) < 0) g_printerr("the game can't be called\n"); // it looks for this, and comes to the front
        // Also gives back the lock, which has to be free before the new game starts.
        close(sign);
        std::string game = _game;
        char* arguments[]{game.data(), nullptr};
        if (!isOpen) g_spawn_async(nullptr, arguments, nullptr, G_SPAWN_DEFAULT, nullptr, nullptr, nullptr, nullptr);
    }
    void keepForNextLogin() const {
        // An Exec line is unescaped twice, so a $ needs two backslashes before it, and a percent
        // sign is doubled because a single one begins a field code.
        const auto quoted = [](const std::filesystem::path& path) {
            std::string text = "\"";
            for (const char letter : path.string())
                text += strchr("\"`$\\", letter) ? std::string("\\\\") + letter : letter == '%' ? "%%" : std::string(1, letter);
            return text + "\"";
        };
        std::error_code ignored;
        const auto program = std::filesystem::read_symlink("/proc/self/exe", ignored);
        std::filesystem::create_directories(_autostart.parent_path(), ignored);
        std::ofstream(_autostart) << "[Desktop Entry]\nType=Application\nName=Torvane\nNoDisplay=true\nTryExec=" << program.string()
                                  << "\nPath=" << std::filesystem::current_path().string() << "\nExec=" << quoted(program) << ' '
                                  << quoted(_plan) << ' ' << quoted(_game) << "\n";
    }

    static constexpr const char *SERVICE = "org.freedesktop.Notifications", *PATH = "/org/freedesktop/Notifications";
    const std::string _plan, _game;
    const int _lock;
    const std::filesystem::path _autostart;
    GMainLoop* const _loop = g_main_loop_new(nullptr, false);
    GDBusConnection* _bus = nullptr;
    bool _isListening = false;
    guint _timer = 0;
    int64_t _shownUntil = 0;
    // The ids of the notifications that are still open.
    std::set<uint32_t> _shown;
};
}

int main(int count, char** arguments) {
    if (count != 3) return 2;
    close_range(3, ~0u, 0); // whatever the game has open
    // Keeps the working folder, which the relative paths need, and sends the standard streams to
    // /dev/null. It has to come before the Reminder, because a fork doesn't take along the thread
    // on which GLib's D-Bus connection works.
    if (daemon(true, false) != 0) return 1;
    Reminder(arguments[1], arguments[2]).run();
}
