/*
 * Shows notices through the desktop's notification service on the D-Bus session bus and finds out
 * which one was pressed. Show sends a notice and files its id in asked under the serial of the
 * message; when the reply comes, Hear moves the id to shown under the number that the desktop gave
 * it, and later signals are matched by that number. Notices that still wait can be written to a
 * file with Leave, from which ShowLeft goes on showing them when they fall due. Removing that
 * file, as TakeOver does, tells ShowLeft to stop.
 */
#include "engine/program/NoticeService.h"

#include <dbus/dbus.h>

#include <poll.h>
#include <sys/inotify.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>

namespace engine {

namespace {

constexpr const char* service = "org.freedesktop.Notifications";
constexpr const char* path = "/org/freedesktop/Notifications";

using Message = std::unique_ptr<DBusMessage, void (*)(DBusMessage*)>;

// "default" is what a press anywhere on the notice does.
void AddActions(DBusMessageIter& message, const char* name) {
    // The list is made of pairs, a key and the text shown for it.
    DBusMessageIter list;
    const char* press = "default";
    dbus_message_iter_open_container(&message, DBUS_TYPE_ARRAY, "s", &list);
    for (const char** text : {&press, &name}) dbus_message_iter_append_basic(&list, DBUS_TYPE_STRING, text);
    dbus_message_iter_close_container(&message, &list);
}

// The desktop has a sound of that name.
void AddSound(DBusMessageIter& message, const char* sound) {
    DBusMessageIter hints, hint, value;
    const char* name = "sound-name";
    // Hints are an array of entries, each a name with a variant. What was opened last must be
    // closed first, or the message is malformed.
    dbus_message_iter_open_container(&message, DBUS_TYPE_ARRAY, "{sv}", &hints);
    dbus_message_iter_open_container(&hints, DBUS_TYPE_DICT_ENTRY, nullptr, &hint);
    dbus_message_iter_append_basic(&hint, DBUS_TYPE_STRING, &name);
    dbus_message_iter_open_container(&hint, DBUS_TYPE_VARIANT, "s", &value);
    dbus_message_iter_append_basic(&value, DBUS_TYPE_STRING, &sound);
    dbus_message_iter_close_container(&hint, &value);
    dbus_message_iter_close_container(&hints, &hint);
    dbus_message_iter_close_container(&message, &hints);
}

double Now() { return double(std::time(nullptr)); }  // the game's clock stands while the window is minimised

// Where the session's windows connect to: it goes with the session, while the bus may stay for other ones.
std::string DisplayPlace() {
    const auto given = [](const char* name) {
        const char* const value = std::getenv(name);
        return std::string(value ? value : "");
    };
    if (const std::string wayland = given("WAYLAND_DISPLAY"); !wayland.empty())
        return std::filesystem::path(given("XDG_RUNTIME_DIR")) / wayland;
    const std::string display = given("DISPLAY");  // :0 or :0.0
    // For ":0.0" number is 1 and the dot is at 2, which leaves "0" and the socket X0. Without a
    // dot the length is huge, and substr stops at the end.
    const std::size_t number = display.find(':') + 1;
    return "/tmp/.X11-unix/X" + display.substr(number, display.find('.', number) - number);
}

// Each part ends with a zero, which no text has.
std::vector<Notice> ReadLeft(const std::string& file) {
    std::ifstream stream(file);
    const auto next = [&stream] {
        std::string part;
        std::getline(stream, part, '\0');
        return part;
    };
    std::vector<Notice> left;
    // Braces evaluate from left to right, so the four calls read id, time, title and text in the
    // order in which Leave writes them. A file that is not there gives an empty list.
    while (stream.peek() != EOF)
        left.push_back({std::atoi(next().c_str()), {std::atof(next().c_str())}, next(), next()});
    return left;
}

}

bool Notice::IsDue() const { return time.seconds <= Now(); }

// A private connection, because only such a one may be closed by its user, as the destructor does.
// Without a session bus it is null, and the service stays silent.
NoticeService::NoticeService() : connection(dbus_bus_get_private(DBUS_BUS_SESSION, nullptr)) {
    if (!connection) return;
    // By default the library ends the whole process when the bus goes away.
    dbus_connection_set_exit_on_disconnect(connection, false);
    const std::string wanted = std::string("type='signal',interface='") + service + "'";
    // Without a place for an error the call does not wait for the bus to answer.
    dbus_bus_add_match(connection, wanted.c_str(), nullptr);
}

NoticeService::~NoticeService() {
    if (!connection) return;
    dbus_connection_close(connection);
    dbus_connection_unref(connection);
}

// Needs a connection; ShowDue checks for it.
void NoticeService::Show(const Notice& notice) {
    for (const std::string& part : {notice.title, notice.text})  // of a damaged file: the bus library would end us
        if (!dbus_validate_utf8(part.c_str(), nullptr)) return;
    const Message message(dbus_message_new_method_call(service, path, service, "Notify"), &dbus_message_unref);
    const char *program = "Vantor", *icon = "", *title = notice.title.c_str(), *text = notice.text.c_str();
    // 0 asks for a new notice instead of replacing one, and the -1 below leaves the time on show
    // to the desktop. The arguments must be added in the order that Notify prescribes.
    const dbus_uint32_t replaces = 0;
    const dbus_int32_t usualTime = -1;
    DBusMessageIter arguments;
    dbus_message_iter_init_append(message.get(), &arguments);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &program);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_UINT32, &replaces);
    for (const char** part : {&icon, &title, &text}) dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, part);
    AddActions(arguments, title);
    AddSound(arguments, "message-new-instant");
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_INT32, &usualTime);
    dbus_uint32_t number = 0;
    // Sending only queues the message. Its serial is the key by which Hear recognises the reply.
    if (dbus_connection_send(connection, message.get(), &number)) asked[number] = notice.id;
}

// Due notices leave the list even when there is no connection to show them.
void NoticeService::ShowDue(std::vector<Notice>& notices) {
    std::erase_if(notices, [this](const Notice& notice) {
        if (!notice.IsDue()) return false;
        if (connection) Show(notice);
        return true;
    });
}

// Waits up to patience milliseconds for traffic, also writes out what is queued, and then handles
// all messages that have come. Returns the id of the notice pressed last, or 0 for none.
int NoticeService::Hear(int patience) {
    if (!connection) return 0;
    int heard = 0;
    dbus_connection_read_write(connection, patience);
    while (const Message message{dbus_connection_pop_message(connection), &dbus_message_unref}) {
        dbus_uint32_t number = 0;
        const bool hasNumber =
            dbus_message_get_args(message.get(), nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        // A reply settles its entry in asked in any case; only one that has a number makes the
        // notice count as shown.
        if (const auto answered = asked.extract(dbus_message_get_reply_serial(message.get()))) {
            if (hasNumber) shown[number] = answered.mapped();
        } else if (dbus_message_is_signal(message.get(), service, "ActionInvoked")) {
            // The signals also tell of other programs' notices, whose numbers are not in shown.
            if (const auto notice = shown.find(number); notice != shown.end()) heard = notice->second;
        } else if (dbus_message_is_signal(message.get(), service, "NotificationClosed")) {
            shown.erase(number);
        }
    }
    return heard;
}

void NoticeService::CloseAll() {
    if (!connection) return;
    for (const auto& [number, notice] : shown) {
        const Message message(dbus_message_new_method_call(service, path, service, "CloseNotification"),
                              &dbus_message_unref);
        dbus_message_append_args(message.get(), DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        dbus_connection_send(connection, message.get(), nullptr);
    }
    // The messages are only queued until now, and the connection may be closed right after this.
    dbus_connection_flush(connection);
}

bool NoticeService::IsThere() const {
    // If nobody offers the service yet, the bus is asked to start it.
    return connection && (dbus_bus_name_has_owner(connection, service, nullptr) ||
                          dbus_bus_start_service_by_name(connection, service, 0, nullptr, nullptr));
}

void NoticeService::Leave(const std::vector<Notice>& waiting, const std::string& file) {
    std::ofstream left(file);
    for (const Notice& notice : waiting)
        for (const std::string& part :
             {std::to_string(notice.id), std::to_string(notice.time.seconds), notice.title, notice.text})
            left << part << '\0';
}

void NoticeService::TakeOver(const std::string& file) {
    const std::vector<Notice> left = ReadLeft(file);
    std::error_code ignored;
    // Whoever watches the old file in ShowLeft is woken by its removal. It must be read before,
    // and Leave then writes the same notices to a new file of that name.
    std::filesystem::remove(file, ignored);
    Leave(left, file);
}

int NoticeService::ShowLeft(const std::string& file, int program) {
    const int ends = inotify_init1(IN_CLOEXEC);
    const auto watch = [ends](const std::string& place) {
        return inotify_add_watch(ends, place.c_str(), IN_DELETE_SELF | IN_MOVE_SELF) >= 0;
    };
    pollfd first[] = {{ends, POLLIN, 0}, {program, POLLIN, 0}};
    // Sleeps without limit until the file is removed or moved, or something happens on the program
    // descriptor. Only then is the file read, so the list is the latest one.
    if (watch(file)) poll(first, std::size(first), -1);
    std::vector<Notice> left = ReadLeft(file);
    std::erase_if(left, std::mem_fn(&Notice::IsDue));  // they were shown before, or he was there
    NoticeService desktop;
    // The folder and the display's socket join the same inotify descriptor, so the loss of either
    // ends the loop below just as the loss of the file does.
    bool isWanted = first[0].revents == 0 && !left.empty() && watch(std::filesystem::path(file).parent_path()) &&
                    watch(DisplayPlace()) && desktop.IsThere();
    int pressed = 0;
    while (isWanted) {
        desktop.ShowDue(left);
        pressed = desktop.Hear();
        // Done only when nothing waits, no reply is due and no notice is still on show that could
        // be pressed.
        const bool isDone = left.empty() && desktop.asked.empty() && desktop.shown.empty();
        if (pressed != 0 || isDone || !dbus_connection_get_is_connected(desktop.connection)) break;
        double pause = 60;  // seconds; the computer may have slept
        // A notice due in 25 seconds gives a pause of 25, one due in 300 the full 60.
        for (const Notice& notice : left) pause = std::min(pause, notice.time.seconds - Now());
        pollfd news[] = {{ends, POLLIN, 0}, {-1, POLLIN, 0}};
        dbus_connection_get_unix_fd(desktop.connection, &news[1].fd);
        // Never negative, as poll would then wait for ever; an overdue notice gives 0 and is shown
        // in the next round.
        poll(news, std::size(news), int(std::max(pause, 0.0) * 1000));
        isWanted = news[0].revents == 0;
    }
    // Notices are withdrawn only when the wait was called off; after a press they stay on show.
    if (!isWanted) {
        if (!desktop.asked.empty()) desktop.Hear(5000);  // the number of one that was just shown
        desktop.CloseAll();
    }
    close(ends);
    return pressed;
}

}
