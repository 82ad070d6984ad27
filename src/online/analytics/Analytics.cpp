/*
 * Keeps the newest events in memory and, unless that is switched off, appends them as lines of
 * JSON to a log in the device's folder. Send writes an event before moving it into the queue, then
 * drops the oldest beyond the limit. A log that has grown too long is closed, renamed and begun
 * anew.
 */
#include "online/analytics/Analytics.h"

#include "engine/core/Date.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"

#include <filesystem>

namespace online {

void Analytics::Send(Event event) {
    Write(event);
    sent.push_back(std::move(event));
    if (sent.size() > most) sent.pop_front();
}

void Analytics::Write(const Event& event) {
    const std::string& folder = engine::global<engine::Device>().folder;
    if (folder.empty() || engine::global<engine::Settings>().GetInt("KeepsEventLog", 1) == 0) return;
    const std::string file = folder + "/events.log";
    if (log.is_open() && log.tellp() > mostBytes) {
        log.close();
        std::error_code ignored;
        // If the rename fails, the log goes on in the same file.
        std::filesystem::rename(file, folder + "/events.old.log", ignored);
    }
    if (!log.is_open()) log.open(file, std::ios::app);
    engine::Value line = engine::Value::OfKind(engine::Value::Named), parameters = line;
    for (const auto& [name, value] : event.parameters) parameters.Add(name, value);
    line.Add("time", engine::Date::Now().Text());
    line.Add("event", event.name);
    line.Add("parameters", parameters);
    // endl flushes, so the line outlasts a crash of the game.
    log << ToJson(line) << std::endl;
}

}
