// What the program runs on.
#pragma once

#include "engine/core/Global.h"

#include <optional>
#include <string>

namespace engine {

struct Device {
    int width = 1280, height = 720;                                  // of the picture, never 0
    float dotsPerInch = 160;                                         // never 0
    float safeLeft = 0, safeRight = 0, safeTop = 0, safeBottom = 0;  // pixels that a notch may cover
    std::string language = "en";                                     // two letters
    std::string country = "GB";                                      // two capital letters
    std::string platform = "linux", model = "PC";
    std::string version = "1.0";  // of the program
    std::string folder;           // where the program may keep files; none are kept when empty

    enum class Network { None, Carrier, Local };
    Network network = Network::Local;  // watched

    int frameRate = 60;    // at most; a simulated run always has it
    bool maySleep = true;  // the screen, while nobody touches anything

    void OpenAddress(const std::string& address);  // in the browser; web and mail addresses alone
    std::string ReadClipboard() const;
    void WriteClipboard(const std::string& text);

    void Quit(int status = 0) { quitStatus = status; }   // after this frame
    void Restart() { quitStatus = 0, restarts = true; }  // the program begins anew, with what it has kept
    std::optional<int> quitStatus;
    bool restarts = false;

    // For the main loop: asks the desktop. A simulated run keeps what stands above.
    void Learn();
    void WatchNetwork();

private:
    std::string clipboard;  // of a simulated run
};
extern template Device& global<Device>();

}
