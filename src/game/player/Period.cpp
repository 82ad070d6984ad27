#include "game/player/Period.h"

#include "engine/core/Settings.h"

namespace game {

bool IsOver(const std::string& period, Date& end, Date next) {
    if (end == next) return false;
    Settings& settings = global<Settings>();
    const std::string key = period + "EndAhead";
    if (end > next) {  // the clock that set it was ahead, or this one is behind: a later start will tell
        settings.SetText(key, end.Text());
        end = next;
        return false;
    }
    const bool wasBehind = settings.GetText(key) == next.Text();
    settings.Remove(key);
    if (wasBehind) end = next;
    return !wasBehind;
}

}
