// What the program runs on.
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Maths.h"

#include <string>

namespace engine {

struct Device {
    int width = 1280, height = 720;                                  // of the picture, never 0
    float dotsPerInch = 160;                                         // never 0
    float safeLeft = 0, safeRight = 0, safeTop = 0, safeBottom = 0;  // pixels that a notch may cover
    std::string language = "en";                                     // two letters
    std::string platform = "linux";
    std::string model, version;
    std::string folder;  // where the program may keep files
    enum class Network { None, Carrier, Local };
    Network network = Network::Local;

    void OpenAddress(const std::string& address);
    void Quit(int status = 0);  // after this frame
    void SetSleep(bool allowed);
    void SetFrameRate(int perSecond);
};

}
