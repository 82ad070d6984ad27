// The desktop's service for notices. It needs nothing else of the engine: a small program of its own shows what an ended
// one has left.
#pragma once

#include "engine/core/Date.h"

#include <map>
#include <string>
#include <vector>

struct DBusConnection;

namespace engine {

struct Notice {
    int id = 0;
    Date time;  // of the device's clock, in UTC
    std::string title, text;

    bool IsDue() const;
};

class NoticeService {
public:
    NoticeService();
    ~NoticeService();
    NoticeService(const NoticeService&) = delete;
    NoticeService& operator=(const NoticeService&) = delete;

    bool HasBus() const { return connection; }
    void ShowDue(std::vector<Notice>& notices);  // and takes them out
    // The notice that was pressed since the last time, or within so many milliseconds; 0: none.
    int Hear(int patience = 0);
    void CloseAll();

    // What waits when a program ends is in a file, for the small program.
    static void Leave(const std::vector<Notice>& waiting, const std::string& file);
    static void TakeOver(const std::string& file);  // the program runs again: the same in a new file
    // The small program waits for the end of that one, which closes this pipe however it ends. Then it shows each notice
    // at its time, until the last one or the desktop's session has gone, or the file has been taken over. Tells which
    // notice was pressed; 0: none.
    static int ShowLeft(const std::string& file, int program);

private:
    void Show(const Notice& notice);
    bool IsThere() const;  // or comes when it is called

    DBusConnection* connection;
    std::map<unsigned, int> asked;  // notices by the number of the message that sent them
    std::map<unsigned, int> shown;  // and by the desktop's number
};

}
