/*
 * Holds one constant row of facts for each kind of hunt, and looks rows up by their type. Callers
 * get a reference to a row and ask it for its facts, for whether a player's progress still locks
 * the mode, and for the text that explains the lock.
 */
#include "game/level/Mode.h"

#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/player/TierProgress.h"

#include <algorithm>

namespace game {

namespace {

using enum MissionModes;
using Pay = Mode::HitPay;
using Alarm = Mode::Alarm;
using TimeUp = Mode::TimeUp;
using Constants::ENERGY_ID, Constants::EXTERMINATION_ENERGY_ID;

// clang-format off
constexpr Mode modes[] = {
    // type         name                  icon                        energy                   a hit pays    alarm           time is up       presents target, can go on, opens after
    {Mission,       "mode_story",         "icons/mode-story",         ENERGY_ID,               Pay::Gold,    Alarm::ByShot,  TimeUp::Lost,    true,  true,  0, 0},
    {Boss,          "mode_boss",          "icons/mode-boss",          ENERGY_ID,               Pay::Gold,    Alarm::ByShot,  TimeUp::Ignored, false, true,  0, 0},
    {Wanted,        "mode_wanted",        "icons/mode-wanted",        ENERGY_ID,               Pay::Gold,    Alarm::ByRoute, TimeUp::Lost,    true,  true,  0, 0},
    {DailyHunting,  "mode_daily_hunt",    "icons/mode-daily",         ENERGY_ID,               Pay::Nothing, Alarm::AtOnce,  TimeUp::Lost,    false, false, 6, 3},
    {Survival,      "mode_survival",      "icons/mode-survival",      ENERGY_ID,               Pay::Points,  Alarm::AtOnce,  TimeUp::Ignored, false, false, 12, 4},
    {Extermination, "mode_extermination", "icons/mode-extermination", EXTERMINATION_ENERGY_ID, Pay::Badges,  Alarm::AtOnce,  TimeUp::Won,     false, false, 18, 5},
    {PvP,           "pvp_arena",          "icons/mode-arena",         ENERGY_ID,               Pay::Nothing, Alarm::ByShot,  TimeUp::Ignored, false, false, 24, 6},
    {None,          "",                   "icons/mode-story",         ENERGY_ID,               Pay::Nothing, Alarm::ByShot,  TimeUp::Lost,    false, false, 0, 0},
};
// clang-format on

}

// A lock applies in tier 1 only, and not to modes with 0 in opensAfterStory. It holds while both
// numbers are within their limits: Survival (12, 4) is locked at story mission 12 with boss 4, and
// opens at story mission 13 or boss 5, whichever is reached first.
bool Mode::IsLockedOn(const TierProgress& tier) const {
    return tier.tier == 1 && opensAfterStory > 0 && tier.tierStoryMissionNo <= opensAfterStory &&
           tier.tierBossMissionNo <= opensAfterBoss;
}

StringData Mode::TellLock() const {
    return StringManager::GetData("pin_locked", {opensAfterStory, StringManager::Get(name)});
}

// A type without a row of its own gets the last one, so None has to stay at the end of the table.
// Thanks to this the result is always a valid row.
const Mode& Mode::Of(MissionModes type) {
    const auto* found = std::ranges::find(modes, type, &Mode::type);
    return found == std::end(modes) ? *std::prev(std::end(modes)) : *found;
}

}
