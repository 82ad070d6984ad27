/*
 * Keeps the differences between the kinds of hunt in one constant table, so that other code can
 * ask for a fact instead of comparing types. A row sets only some fields, and the rest come from
 * the defaults in Mode, so changing a default changes the rows that leave it out. Lookups go by
 * type and give a row or a neutral fallback.
 */
#include "game/content/Mode.h"

#include <algorithm>

namespace game {

namespace {

using enum MissionModes;
using Animals = Mode::Animals;
using Counts = Mode::Counts;
using HitPay = Mode::HitPay;
using Alarm = Mode::Alarm;
using TimeUp = Mode::TimeUp;

// clang-format off
constexpr Mode modes[] = {
    {.type = Mission, .name = "mode_story", .icon = "icons/mode-story",
     .hitPay = HitPay::Gold,
     .presentsTarget = true, .canGoOn = true, .huntsPerMap = Constants::MISSIONS_PER_TIER},

    {.type = Boss, .name = "mode_boss", .icon = "icons/mode-boss",
     .animals = Animals::Boss, .hitPay = HitPay::Gold, .timeUp = TimeUp::Ignored,
     .canGoOn = true, .huntsPerMap = Constants::BOSSES_PER_TIER},

    {.type = Wanted, .name = "mode_wanted", .icon = "icons/mode-wanted",
     .hitPay = HitPay::Gold, .alarm = Alarm::ByRoute,
     .presentsTarget = true, .canGoOn = true},

    {.type = DailyHunting, .name = "mode_daily_hunt", .icon = "icons/mode-daily",
     .alarm = Alarm::AtOnce,
     .lendsRifle = true},

    {.type = Survival, .name = "mode_survival", .icon = "icons/mode-survival",
     .animals = Animals::Waves, .counts = Counts::Waves, .hitPay = HitPay::Points,
     .alarm = Alarm::AtOnce, .timeUp = TimeUp::Ignored},

    {.type = Extermination, .name = "mode_extermination", .icon = "icons/mode-extermination",
     .energy = Constants::EXTERMINATION_ENERGY_ID,
     .animals = Animals::Waves, .counts = Counts::Badges, .hitPay = HitPay::Badges,
     .alarm = Alarm::AtOnce, .timeUp = TimeUp::Won},

    {.type = PvP, .name = "pvp_arena", .icon = "icons/mode-arena",
     .timeUp = TimeUp::Ignored},
};
// clang-format on

constexpr Mode none;

}

// Comes in the order of the table, not of the enum, and without the fallback.
std::span<const Mode> Mode::All() { return modes; }

const Mode& Mode::Of(MissionModes type) {
    // The type can't serve as an index, since the numbers have gaps: PvP is 100 but stands in the
    // seventh row.
    const auto* found = std::ranges::find(modes, type, &Mode::type);
    // None has no row and gets the fallback with its empty name, so callers need no null check.
    // Both results are static, so the reference stays valid.
    return found == std::end(modes) ? none : *found;
}

}
