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

    // A program ends: what waits goes into a file, for the small program. False when nothing does.
    static bool Leave(const std::vector<Notice>& waiting, const std::string& file);
    // That one shows it at its time, until the last notice or the desktop's session has gone, or the program runs again
    // and has taken the file away. Tells which notice was pressed; 0: none.
    static int ShowLeft(const std::string& file);

private:
    void Show(const Notice& notice);
    bool IsThere() const;  // or comes when it is called

    DBusConnection* connection;
    std::map<unsigned, int> asked;  // notices by the number of the message that sent them
    std::map<unsigned, int> shown;  // and by the desktop's number
};

}
