// A desktop of the test's own, on a private bus.
#include "engine/program/Notices.h"

#include "EngineTest.h"

#include <dbus/dbus.h>

#include <csignal>
#include <cstdio>
#include <future>
#include <thread>

namespace tests {

// Starts a message bus for the test and takes the name of the desktop's notification service on
// it. So the test receives what the code under test wants shown, and can answer, press and watch
// for closing like a desktop.
class NoticesTest : public EngineTest {
protected:
    static constexpr const char* service = "org.freedesktop.Notifications";

    NoticesTest() {
        // The daemon goes into the background and prints its address and process number, so the
        // pipe can be closed while the bus lives on.
        std::FILE* const started = popen("dbus-daemon --session --fork --print-address=1 --print-pid=1", "r");
        char address[512] = "";
        // The width of 511 leaves room for the closing zero. Unless both values were read there is
        // no bus, which a daemon of 0 stands for.
        if (std::fscanf(started, "%511s %d", address, &daemon) != 2) daemon = 0;
        pclose(started);
        // Has to be set before the connection is made, since the library looks here for the
        // session's bus.
        setenv("DBUS_SESSION_BUS_ADDRESS", address, 1);
        if (daemon == 0) return;
        // A private connection isn't shared with other users of the library in this process, so
        // their messages don't mix. In return it has to be closed by hand.
        desktop = dbus_bus_get_private(DBUS_BUS_SESSION, nullptr);
        // Without queueing, the name is either owned now or not at all, and the tests can skip
        // themselves.
        hasName = desktop && dbus_bus_request_name(desktop, service, DBUS_NAME_FLAG_DO_NOT_QUEUE, nullptr) ==
                                 DBUS_REQUEST_NAME_REPLY_PRIMARY_OWNER;
    }
    ~NoticesTest() override {
        // The engine goes first, while the bus is still there; then the connection, and the daemon
        // last.
        running.reset();
        if (desktop) {
            dbus_connection_close(desktop);
            dbus_connection_unref(desktop);
        }
        // A kill with process number 0 would hit the test's own process group.
        if (daemon != 0) kill(daemon, SIGTERM);
    }

    // Takes over the message: it is released here and must not be used afterwards. The flush
    // writes it out now, as nothing else may drive the connection for a while.
    void Send(DBusMessage* message) const {
        dbus_connection_send(desktop, message, nullptr);
        dbus_connection_flush(desktop);
        dbus_message_unref(message);
    }
    // What is shown next, which gets this number.
    std::string Show(dbus_uint32_t number) const {
        // Waits up to 1000 times 10 ms, about ten seconds, and passes over messages that aren't a
        // request to show something.
        for (int tries = 0; tries < 1000; ++tries) {
            dbus_connection_read_write(desktop, 10);
            while (DBusMessage* const message = dbus_connection_pop_message(desktop)) {
                if (!dbus_message_is_method_call(message, service, "Notify")) continue;
                const char *program = "", *icon = "", *title = "";
                dbus_uint32_t replaces = 0;
                // Reads the first four arguments; the rest aren't needed. The strings belong to
                // the message, so the title is copied on return.
                dbus_message_get_args(message, nullptr, DBUS_TYPE_STRING, &program, DBUS_TYPE_UINT32, &replaces,
                                      DBUS_TYPE_STRING, &icon, DBUS_TYPE_STRING, &title, DBUS_TYPE_INVALID);
                DBusMessage* const reply = dbus_message_new_method_return(message);
                // The sender learns the number from this reply, and a later Press or IsClosed
                // refers to it.
                dbus_message_append_args(reply, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
                Send(reply);
                return title;
            }
        }
        return "";
    }
    void Press(dbus_uint32_t number) const {
        const char* action = "default";
        DBusMessage* const press = dbus_message_new_signal("/org/freedesktop/Notifications", service, "ActionInvoked");
        dbus_message_append_args(press, DBUS_TYPE_UINT32, &number, DBUS_TYPE_STRING, &action, DBUS_TYPE_INVALID);
        Send(press);
    }

    // The first request to close decides: true if it is for this number, false for another or if
    // none comes within about two seconds.
    bool IsClosed(dbus_uint32_t number) const {
        for (int tries = 0; tries < 200; ++tries) {
            dbus_connection_read_write(desktop, 10);
            while (DBusMessage* const message = dbus_connection_pop_message(desktop)) {
                dbus_uint32_t closed = 0;
                if (dbus_message_is_method_call(message, service, "CloseNotification") &&
                    dbus_message_get_args(message, nullptr, DBUS_TYPE_UINT32, &closed, DBUS_TYPE_INVALID))
                    return closed == number;
            }
        }
        return false;
    }

    int daemon = 0;
    DBusConnection* desktop = nullptr;
    bool hasName = false;
};

TEST_F(NoticesTest, WhatIsDueIsShownAndAPressOnItIsHeard) {
    ASSERT_NE(daemon, 0);
    if (!hasName) GTEST_SKIP() << "the bus library keeps the address that an earlier test gave it";
    auto& notices = global<Notices>();
    notices.pressed.Add(nullptr, [](int id) { Note(std::to_string(id)); });
    const Date now{double(std::time(nullptr))};
    // One is a second overdue and the other is due in 1000 seconds, so a single Serve shows one
    // and leaves one waiting.
    notices.waiting = {{1305, now - 1, "Delivered: Magazine", "Ready when you are."}, {4, now + 1000, "Later", ""}};
    notices.Serve();
    EXPECT_EQ(notices.waiting.size(), 1u);
    EXPECT_EQ(Show(77), "Delivered: Magazine");
    // No notice was given this number, so the press must be passed over; just 77 leads back to the
    // notice 1305.
    Press(5);
    Press(77);
    // The press arrives over the bus at some later moment, so Serve is repeated for about a
    // second; the assertion inside fails the last try.
    for (int tries = 0; tries < 100 && TakeNotes() != "1305"; ++tries) {
        ASSERT_LT(tries, 99);
        notices.Serve();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
}

TEST_F(NoticesTest, WhatAnEndedProgramLeavesIsShownUntilItRunsAgainOrTheSessionEnds) {
    if (!hasName) GTEST_SKIP() << "the bus library keeps the address that an earlier test gave it";
    const std::string file = testing::TempDir() + "notices" + std::to_string(getpid()), display = file + "-display";
    setenv("WAYLAND_DISPLAY", display.c_str(), 1);
    std::ofstream(display) << "where windows connect to";
    // Stands for the running program: its end of the pipe is open as long as it runs, and closing
    // it tells the waiting side that it has ended.
    int program[2];
    ASSERT_EQ(pipe(program), 0);
    const auto show = [&] { return NoticeService::ShowLeft(file, program[0]); };
    const auto leave = [&file] {
        const Date now{double(std::time(nullptr))};  // a whole second: what is due in one may be due at once
        // Four kinds at once: one already due when the program left, one whose text isn't valid
        // UTF-8, which D-Bus doesn't carry, one that can be shown, and one far off. The first
        // title to arrive must be the third.
        NoticeService::Leave({{3, now - 1, "Seen before", ""},
                              {8, now + 2, "Damaged: \xff", ""},
                              {1305, now + 2, "Delivered: \"Magazine\"", "Ready when you are."},
                              {4, now + 1000, "Later", ""}},
                             file);
    };
    const auto showNext = [&](dbus_uint32_t number) {
        const std::string title = Show(number);
        // Ends ShowLeft in the other thread; otherwise a notice that fails to come would leave the
        // test waiting in get() for good.
        if (title.empty()) NoticeService::TakeOver(file);  // or nothing ends the wait
        return title;
    };
    leave();
    NoticeService::TakeOver(file);
    auto pressed = std::async(std::launch::async, show);
    // Nothing may come of it while the pipe's other end is open, even when it is given time.
    EXPECT_EQ(pressed.wait_for(std::chrono::milliseconds(100)), std::future_status::timeout) << "the program runs";
    leave();
    close(program[1]);
    EXPECT_EQ(showNext(77), "Delivered: \"Magazine\"");
    Press(77);
    EXPECT_EQ(pressed.get(), 1305);

    // Two ways to end the wait: the program takes the file over, or the display's file vanishes
    // with the session. Either way the result is 0 and the shown notice is closed. The display
    // comes last since its file isn't made again.
    for (const std::string& end : {file, display}) {
        leave();
        pressed = std::async(std::launch::async, show);
        EXPECT_EQ(showNext(78), "Delivered: \"Magazine\"");
        end == file ? NoticeService::TakeOver(file) : void(std::filesystem::remove(end));
        EXPECT_EQ(pressed.get(), 0);
        EXPECT_TRUE(IsClosed(78));
    }
    NoticeService::Leave({}, file);
    EXPECT_EQ(show(), 0) << "nothing waits";
    close(program[0]);
    std::filesystem::remove(file);
}

}
