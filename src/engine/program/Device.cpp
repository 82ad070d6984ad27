/*
 * Connects the program to a Linux desktop through SDL, files of the kernel and started programs.
 * Learn fills in language, country, model and network, and whatever the desktop doesn't answer
 * keeps its default; WatchNetwork repeats the network part alone. Addresses and the clipboard
 * depend on the clock: in a simulated run no browser starts, and the clipboard is a string kept in
 * Device.
 */
#include "engine/program/Device.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <SDL.h>

#include <fstream>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>

extern char** environ;

namespace engine {

template Device& global<Device>();

namespace {

// Starts a program of the desktop that outlives this one. No shell could read more into the address.
void Open(std::string address) {
    std::string words[] = {"setsid", "--fork", "xdg-open", std::move(address)};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), nullptr};
    pid_t process = 0;
    // With --fork, setsid returns without waiting for the browser, so this wait is short; it keeps
    // a finished child from staying behind as a zombie.
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments, environ) == 0) waitpid(process, nullptr, 0);
}

// A route may stay when its cable is pulled out.
bool IsPluggedIn(const std::string& device) {
    std::string carrier;
    // Only a "0" means unplugged: a device whose carrier file is missing or unreadable counts as
    // plugged in.
    return !std::getline(std::ifstream("/sys/class/net/" + device + "/carrier"), carrier) || carrier != "0";
}

// By the way out of here: a route for every address through a device that is up. One that refuses them names none.
Device::Network FindNetwork() {
    const auto kind = [](const std::string& device) {
        const bool isCarrier = device.starts_with("ww") || device.starts_with("ppp");
        return isCarrier ? Device::Network::Carrier : Device::Network::Local;
    };
    std::string line, device, target;
    std::ifstream routes("/proc/net/route");
    // Each line begins with the device and the destination in hexadecimal, so 00000000 is the
    // default route. The heading line fails that test by itself.
    while (std::getline(routes, line))
        if (std::istringstream(line) >> device >> target; target == "00000000" && device != "*" && IsPluggedIn(device))
            return kind(device);
    std::ifstream newRoutes("/proc/net/ipv6_route");
    while (std::getline(newRoutes, line)) {
        device = line.substr(line.rfind(' ') + 1);
        // Here the destination comes first, as 32 hexadecimal digits and a prefix length; the
        // device stands last.
        if (line.starts_with(std::string(32, '0') + " 00") && device != "lo" && IsPluggedIn(device))
            return kind(device);
    }
    return Device::Network::None;
}

}

void Device::OpenAddress(const std::string& address) {
    const bool isKnown =
        address.starts_with("https://") || address.starts_with("http://") || address.starts_with("mailto:");
    if (!isKnown) return global<Log>().Write("opens no address like " + address);
    global<Log>().Write("opens " + address);
    if (!global<Clock>().isSimulated) Open(address);
}

std::string Device::ReadClipboard() const {
    if (global<Clock>().isSimulated) return clipboard;
    // SDL hands over the ownership of this text, which must go back through SDL_free.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void Device::WriteClipboard(const std::string& text) {
    clipboard = text;
    if (!global<Clock>().isSimulated) SDL_SetClipboardText(text.c_str());
}

void Device::Learn() {
    const std::unique_ptr<SDL_Locale, void (*)(void*)> languages(SDL_GetPreferredLocales(), &SDL_free);
    if (languages && languages->language) language = std::string(languages->language).substr(0, 2);
    if (languages && languages->country) country = std::string(languages->country).substr(0, 2);
    std::string found;
    if (std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), found) && !found.empty()) model = found;
    WatchNetwork();
}

void Device::WatchNetwork() { network = FindNetwork(); }

}
