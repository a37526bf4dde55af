/*
 * Tests desktop notifications with the real reminder program, which lies beside the test's own
 * executable, and a private session bus. Desktop plays the notification service on that bus: it
 * notes each text it is asked to show and can send back the signals for a tap or a closed
 * notification. The game posts through DesktopNotifications, and the reminder shows what is due
 * and starts the game on a tap when it is closed. The test and the reminder are separate
 * processes, so results are awaited with waitFor(), and the virtual loop is first set to the
 * machine's clock.
 */
#include "runtime/device/DesktopNotifications.h"
#include "runtime/store/TemporaryFolder.h"

#include <fcntl.h>
#include <fstream>
#include <gio/gio.h>
#include <gmock/gmock.h>
#include <sys/file.h>

namespace {
constexpr const char* NAME = "org.freedesktop.Notifications";
constexpr const char* METHODS = R"(<node><interface name="org.freedesktop.Notifications"><method name="Notify">
    <arg type="s" direction="in"/><arg type="u" direction="in"/><arg type="s" direction="in"/><arg type="s" direction="in"/>
    <arg type="s" direction="in"/><arg type="as" direction="in"/><arg type="a{sv}" direction="in"/><arg type="i" direction="in"/>
    <arg type="u" direction="out"/></method></interface></node>)";

/// A desktop of the test's own, which notes what it shows.
struct Desktop {
    // The bus must be up before the connection is asked for, because starting it sets the address
    // that the connection uses. The object is registered before the name is taken, so whoever sees
    // the name can call it at once.
    Desktop() {
        g_test_dbus_up(daemon);
        bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
        // Otherwise GLib would end the whole test process when the private bus goes down.
        g_dbus_connection_set_exit_on_close(bus, false);
        GDBusNodeInfo* const node = g_dbus_node_info_new_for_xml(METHODS, nullptr);
        static const GDBusInterfaceVTable table{notify, nullptr, nullptr, {}};
        g_dbus_connection_register_object(bus, "/org/freedesktop/Notifications", node->interfaces[0], &table, this, nullptr, nullptr);
        g_dbus_node_info_unref(node);
        owner = g_bus_own_name_on_connection(bus, NAME, G_BUS_NAME_OWNER_FLAGS_NONE, nullptr, nullptr, nullptr, nullptr);
    }
    ~Desktop() {
        hideNotifications();
        // Given back before the bus is stopped, since g_test_dbus_down() waits for the shared
        // connection to disappear.
        g_object_unref(bus);
        g_test_dbus_down(daemon);
        g_object_unref(daemon);
    }
    void hideNotifications() {
        // Sets owner to 0 while giving the name back, so a second call, such as the one in the
        // destructor, does nothing.
        if (owner) g_bus_unown_name(std::exchange(owner, 0));
    }
    static void notify(GDBusConnection*, const char*, const char*, const char*, const char*, GVariant* parameters,
                       GDBusMethodInvocation* call, void* desktop) {
        const char* body = nullptr;
        // The text is the fifth argument of Notify. "&s" lends a pointer into the message, so the
        // text is copied into shown before the call is answered.
        g_variant_get_child(parameters, 4, "&s", &body);
        auto& shown = static_cast<Desktop*>(desktop)->shown;
        shown.push_back(body);
        // The answer is the notification's id on this desktop: the first one shown gets 1,
        // whatever id the game has given it.
        g_dbus_method_invocation_return_value(call, g_variant_new("(u)", uint32_t(shown.size())));
    }
    void tell(const char* signal, GVariant* message) {
        g_dbus_connection_emit_signal(bus, nullptr, "/org/freedesktop/Notifications", NAME, signal, message, nullptr);
    }
    // Asks up to 3000 times with 10 ms between, so about 30 seconds at most. Handling the waiting
    // events in each round is necessary, as notify() is called from there; without it the desktop
    // would never answer.
    static bool waitFor(const std::function<bool()>& isSo) {
        for (int tries = 0; tries < 3000 && !isSo(); ++tries) {
            while (g_main_context_iteration(nullptr, false)) {
            }
            g_usleep(10'000);
        }
        return isSo();
    }

    GTestDBus* const daemon = g_test_dbus_new(G_TEST_DBUS_NONE);
    GDBusConnection* bus = nullptr;
    guint owner = 0;
    std::vector<std::string> shown;
};

struct Watcher final : Object {
    void tapped() { ++taps; }
    int taps = 0;
};
}

TEST(DesktopNotifications, comeWhileTheGameIsClosedAndATapOpensIt) {
    const TemporaryFolder folder;
    setenv("XDG_CONFIG_HOME", (folder / "config").c_str(), 1);
    Desktop desktop;
    // Stands for the game: when it is started it leaves a file named "opened", which the test can
    // see.
    std::ofstream(folder / "game") << "#!/bin/sh\ntouch " << folder / "opened"
                                   << "\n";
    std::filesystem::permissions(folder / "game", std::filesystem::perms::owner_all);
    const auto autostart = folder / "config/autostart/torvane-reminder.desktop";
    Loop loop{Loop::Time::Virtual};
    loop.skip(double(g_get_real_time()) / 1000 - loop.date()); // the reminder has the machine's clock
    const auto open = [&] {
        return make<DesktopNotifications>(folder, std::filesystem::read_symlink("/proc/self/exe").parent_path() / "reminder",
                                          folder / "game");
    };
    std::ofstream(folder / "notifications.reminder") << 4'000'000'000 << "\n"; // what it has shown by a clock that was far ahead
    {
        const auto game = open();
        EXPECT_TRUE(game->isSupported());
        // Due in a week, 7 * 86400 seconds, so it must not be shown during the test.
        game->post({1, "Torvane", "In a\nweek", "", 1, 7 * 86'400});
        game->post({2, "Torvane", "Old", "", 1, 0});
        // Has the same id as the one before and replaces it, so "Old" is never shown.
        game->post({2, "Torvane", "Tom & Ann", "", 1, -4820, 1});
        loop.settle();
        EXPECT_TRUE(Desktop::waitFor([&] { return !desktop.shown.empty() && std::filesystem::exists(autostart); }));
        // A second object on the same folder can cancel what the first one has posted, because the
        // notifications are kept there and not just in memory.
        open()->cancel(1); // as the next start of the game
    }
    // The desktop reads the text as markup, so the & has to arrive escaped.
    EXPECT_THAT(desktop.shown, testing::ElementsAre("Tom &amp; Ann"));
    // The game's object is gone by now, so the tap has to reach the reminder, which starts the
    // script. The 1 is the desktop's id, not the 2 of the post.
    desktop.tell("ActionInvoked", g_variant_new("(us)", 1u, "default"));
    EXPECT_TRUE(Desktop::waitFor([&] { return std::filesystem::exists(folder / "opened"); }));
    {
        const auto game = open();
        const auto watcher = make<Watcher>();
        game->on(NOTIFICATION_TAPPED, watcher.get(), &Watcher::tapped);
        desktop.tell("ActionInvoked", g_variant_new("(us)", 1u, "default"));
        EXPECT_TRUE(Desktop::waitFor([&] {
            // The game hears of the tap in its own loop, whose time stands still unless each try
            // moves it on.
            loop.advance(1000);
            return watcher->taps > 0;
        })) << "it hears of a tap while it runs";
        // Five more seconds, in which the same tap must not be told a second time.
        loop.advance(5000);
        EXPECT_EQ(watcher->taps, 1);
    }
    // Nothing is left to show or to wait for after this, so the reminder takes its entry out of
    // the autostart folder.
    desktop.tell("NotificationClosed", g_variant_new("(uu)", 1u, 2u));
    EXPECT_TRUE(Desktop::waitFor([&] { return !std::filesystem::exists(autostart); })) << "it ends with the last one";
}

TEST(DesktopNotifications, leaveNoReminderBehindWhereNothingShowsThem) {
    const TemporaryFolder folder;
    setenv("XDG_CONFIG_HOME", (folder / "config").c_str(), 1);
    Desktop desktop;
    desktop.hideNotifications();
    Loop loop{Loop::Time::Virtual};
    // The loop is a minute behind the machine, so what is posted for now is already late for the
    // reminder.
    loop.skip(double(g_get_real_time()) / 1000 - loop.date() - 60'000); // it was due a minute ago
    const auto reminder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "reminder";
    const auto game = make<DesktopNotifications>(folder, reminder, folder / "game");
    game->post({1, "Torvane", "Due", "", 1, 0});
    loop.settle();
    // Opened separately, since a lock taken with flock() belongs to the open file: this descriptor
    // competes with the one of the reminder.
    const int lock = open((folder / "notifications.reminder").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Waits for the first content before trying the lock, which could otherwise be free just
    // because nobody has taken it yet.
    EXPECT_TRUE(Desktop::waitFor([&] { return std::filesystem::file_size(folder / "notifications.reminder") > 0; }));
    // LOCK_NB makes each try return at once, so waitFor() can go on asking. Success means that no
    // other process holds the file any more.
    EXPECT_TRUE(Desktop::waitFor([&] { return flock(lock, LOCK_EX | LOCK_NB) == 0; })) << "the next one would find its place taken";
    close(lock);
}
