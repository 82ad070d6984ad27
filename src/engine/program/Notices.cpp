#include "engine/program/Notices.h"

#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "engine/program/Window.h"

#include <SDL.h>
#include <dbus/dbus.h>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <fstream>
#include <map>
#include <sstream>

namespace engine {

namespace {

constexpr const char* service = "org.freedesktop.Notifications";
constexpr const char* path = "/org/freedesktop/Notifications";

using Message = std::unique_ptr<DBusMessage, void (*)(DBusMessage*)>;

// "default" is what a press anywhere on the notice does.
void AddActions(DBusMessageIter& message, const char* name) {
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

}

struct Notices::Bus {
    DBusConnection* connection = dbus_bus_get_private(DBUS_BUS_SESSION, nullptr);
    std::map<dbus_uint32_t, int> asked;  // notices by the number of the message that sent them
    std::map<dbus_uint32_t, int> shown;  // and by the desktop's number

    Bus() {
        if (!connection) return;
        dbus_connection_set_exit_on_disconnect(connection, false);
        const std::string wanted = std::string("type='signal',interface='") + service + "'";
        dbus_bus_add_match(connection, wanted.c_str(), nullptr);
    }
    ~Bus() {
        if (!connection) return;
        dbus_connection_close(connection);
        dbus_connection_unref(connection);
    }
    Bus(const Bus&) = delete;
    Bus& operator=(const Bus&) = delete;

    void Show(const Notice& notice) {
        const Message message(dbus_message_new_method_call(service, path, service, "Notify"), &dbus_message_unref);
        const char *program = "Vantor", *icon = "", *title = notice.title.c_str(), *text = notice.text.c_str();
        const dbus_uint32_t replaces = 0;
        const dbus_int32_t usualTime = -1;
        DBusMessageIter arguments;
        dbus_message_iter_init_append(message.get(), &arguments);
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &program);
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_UINT32, &replaces);
        for (const char** part : {&icon, &title, &text})
            dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, part);
        AddActions(arguments, title);
        AddSound(arguments, "message-new-instant");
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_INT32, &usualTime);
        dbus_uint32_t number = 0;
        if (dbus_connection_send(connection, message.get(), &number)) asked[number] = notice.id;
    }

    void ShowDue(std::vector<Notice>& notices) {
        const auto isDue = [now = Now()](const Notice& notice) { return notice.time.seconds <= now; };
        if (connection)
            for (const Notice& notice : notices)
                if (isDue(notice)) Show(notice);
        std::erase_if(notices, isDue);
    }

    void CloseAll() {
        for (const auto& [number, notice] : shown) {
            const Message message(dbus_message_new_method_call(service, path, service, "CloseNotification"),
                                  &dbus_message_unref);
            dbus_message_append_args(message.get(), DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
            dbus_connection_send(connection, message.get(), nullptr);
        }
        if (connection) dbus_connection_flush(connection);
    }

    // The notice that was pressed since the last time, or within so many milliseconds; 0 when there is none.
    int Hear(int patience = 0) {
        int heard = 0;
        dbus_connection_read_write(connection, patience);
        while (const Message message{dbus_connection_pop_message(connection), &dbus_message_unref}) {
            dbus_uint32_t number = 0;
            const bool hasNumber =
                dbus_message_get_args(message.get(), nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
            if (const auto answered = asked.extract(dbus_message_get_reply_serial(message.get()))) {
                if (hasNumber) shown[number] = answered.mapped();
            } else if (dbus_message_is_signal(message.get(), service, "ActionInvoked")) {
                if (const auto notice = shown.find(number); notice != shown.end()) heard = notice->second;
            } else if (dbus_message_is_signal(message.get(), service, "NotificationClosed")) {
                shown.erase(number);
            }
        }
        return heard;
    }
};

void Notices::Serve() {
    if (!bus && std::ranges::any_of(waiting, [](const Notice& notice) { return notice.time.seconds <= Now(); })) {
        bus = std::make_shared<Bus>();
        if (!bus->connection) global<Log>().Write("this desktop shows no notices");
    }
    if (!bus) return;
    bus->ShowDue(waiting);
    const int notice = bus->connection ? bus->Hear() : 0;
    if (notice == 0) return;
    if (SDL_Window* const window = global<Window>().Handle()) {
        SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }
    pressed.Raise(notice);
}

void Notices::Clear() {
    waiting.clear();
    if (bus) bus->CloseAll();
}

bool Notices::Leave(const std::string& file) const {
    if (waiting.empty()) return false;
    Value all = Value::OfKind(Value::List);
    for (const Notice& notice : waiting) {
        Value& left = all.items.emplace_back(Value::OfKind(Value::Named));
        left.Add("id", notice.id);
        left.Add("time", notice.time.seconds);
        left.Add("title", notice.title);
        left.Add("text", notice.text);
    }
    return bool(std::ofstream(file) << ToJson(all) << std::flush);
}

int Notices::ShowLeft(const std::string& file) {
    const int kept = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (kept < 0) return 0;
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    std::vector<Notice> left;
    for (const Value& notice : ParseJson(text.str()).items)
        left.push_back({std::stoi(notice.items.at(0).text),
                        {std::stod(notice.items.at(1).text)},
                        notice.items.at(2).text,
                        notice.items.at(3).text});

    const auto isWanted = [kept] {
        struct stat state{};
        return fstat(kept, &state) == 0 && state.st_nlink > 0;
    };
    constexpr double longest = 60;  // seconds; the computer may have slept, or the program run again
    int pressed = 0;
    Bus bus;
    while (pressed == 0 && isWanted() && !(left.empty() && bus.asked.empty() && bus.shown.empty())) {
        if (!bus.connection || !dbus_connection_get_is_connected(bus.connection)) break;
        bus.ShowDue(left);
        double pause = longest;
        for (const Notice& notice : left) pause = std::min(pause, notice.time.seconds - Now());
        pressed = bus.Hear(int(std::max(pause, 0.0) * 1000));
    }
    if (!isWanted()) bus.CloseAll();
    close(kept);
    return pressed;
}

}
