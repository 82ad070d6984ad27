#include "engine/program/Notices.h"

#include "engine/core/Log.h"
#include "engine/program/Window.h"

#include <SDL.h>
#include <dbus/dbus.h>

#include <algorithm>
#include <ctime>
#include <map>

namespace engine {

namespace {

constexpr const char* service = "org.freedesktop.Notifications";
constexpr const char* path = "/org/freedesktop/Notifications";

using Message = std::unique_ptr<DBusMessage, void (*)(DBusMessage*)>;

void OpenList(DBusMessageIter& message, const char* kind, const std::vector<std::string>& texts) {
    DBusMessageIter list;
    dbus_message_iter_open_container(&message, DBUS_TYPE_ARRAY, kind, &list);
    for (const std::string& text : texts) {
        const char* letters = text.c_str();
        dbus_message_iter_append_basic(&list, DBUS_TYPE_STRING, &letters);
    }
    dbus_message_iter_close_container(&message, &list);
}

}

struct Notices::Bus {
    DBusConnection* connection = dbus_bus_get_private(DBUS_BUS_SESSION, nullptr);
    std::map<dbus_uint32_t, int> asked;  // notices by the number of the message that sent them
    std::map<dbus_uint32_t, int> shown;  // and by the desktop's number

    Bus() {
        if (!connection) {
            global<Log>().Write("this desktop shows no notices");
            return;
        }
        dbus_connection_set_exit_on_disconnect(connection, false);
        const std::string wanted = std::string("type='signal',interface='") + service + "',member='ActionInvoked'";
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
        OpenList(arguments, "s", {"default", notice.title});
        OpenList(arguments, "{sv}", {});
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_INT32, &usualTime);
        dbus_uint32_t number = 0;
        if (dbus_connection_send(connection, message.get(), &number)) asked[number] = notice.id;
    }

    // The notice that was pressed since the last time; 0 when there is none.
    int Hear() {
        int heard = 0;
        dbus_connection_read_write(connection, 0);
        while (const Message message{dbus_connection_pop_message(connection), &dbus_message_unref}) {
            dbus_uint32_t number = 0;
            if (!dbus_message_get_args(message.get(), nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID)) continue;
            if (dbus_message_is_signal(message.get(), service, "ActionInvoked")) {
                if (const auto notice = shown.find(number); notice != shown.end()) heard = notice->second;
            } else if (const auto notice = asked.find(dbus_message_get_reply_serial(message.get()));
                       notice != asked.end())
                shown[number] = notice->second;
        }
        return heard;
    }
};

void Notices::Serve() {
    const Date now{double(std::time(nullptr))};  // the game's clock stands while the window is minimised
    const auto isDue = [now](const Notice& notice) { return notice.time.seconds <= now.seconds; };
    if (!bus && std::ranges::any_of(waiting, isDue)) bus = std::make_shared<Bus>();
    if (!bus) return;
    if (bus->connection)
        for (const Notice& notice : waiting)
            if (isDue(notice)) bus->Show(notice);
    std::erase_if(waiting, isDue);
    const int notice = bus->connection ? bus->Hear() : 0;
    if (notice == 0) return;
    if (SDL_Window* const window = global<Window>().Handle()) {
        SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }
    pressed.Raise(notice);
}

}
