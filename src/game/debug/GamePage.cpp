// How the program stands, and the ends of a hunt.
#include "engine/program/Device.h"
#include "engine/program/Window.h"
#include "game/content/StringData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/debug/DebugMenu.h"
#include "game/debug/DebugPages.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/GameController.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/player/PlaytimeTimer.h"
#include "game/weapons/Weapon.h"

namespace game {

// Each entry is a label, a value and a line break, put together by add. It can be called without a
// level: the weapon lines are simply left out then.
std::string GetDebugString() {
    std::string text;
    const auto add = [&](const std::string& what, const TextArgument& value) { text += what + value.text + "\n"; };
    const Device& device = global<Device>();
    // Width comes before height, so 1920 and 1080 give "1920x1080".
    const auto size = [](int width, int height) { return std::to_string(width) + "x" + std::to_string(height); };
    const auto [width, height] = global<engine::Window>().ScreenSize();
    add("Screen ", size(device.width, device.height));
    add("Dpi ", TextArgument(device.dotsPerInch).text + " screen res " + size(width, height));
    add("IsGlobalTimeActive ", TrueOrFalse(TimeManager::IsGlobalTimeActive()));
    for (const auto& [name, timeline] : {std::pair("Global", Timelines::Global),
                                         {"Bullet", Timelines::Bullet},
                                         {"Enemy", Timelines::Enemy},
                                         {"QTE", Timelines::QTEPart1}})
        add(std::string(name) + " Time ", TimeManager::GetTimeScale(timeline));
    add("GameController.inGameControlActive ", TrueOrFalse(Level::HasControl()));
    add("GameController.backActionEnabled ", TrueOrFalse(Phase::Rules().backKey));
    // Turned round on purpose: the line reads true while no QTE is active.
    add("GameController.canRunAction (single QTE lock) ", TrueOrFalse(!QTEManager::IsActive()));
    const auto level = Level::Current();
    // Outside a level there is no rifle to ask, and a level may have none either; both cases end
    // in a null weapon here.
    if (const auto weapon = level ? level->rifle : nullptr) {
        add("Weapon.zoomStatus ", weapon->IsZoomed() ? "Zoomed" : "UnZoomed");
        add("Weapon.weaponState ", NameOf(weapon->GetState()));
    }
    add("Global.animationCounter ", global<Global>().GetAnimationCounter());
    add("Global.inputEnabled ", TrueOrFalse(global<Global>().InputEnabled()));
    return text;
}

namespace {

// Needs a current level, which it doesn't check; GamePage offers the buttons that lead here only
// in the phase Hunt.
void EndHunt(bool isWon) {
    global<DebugMenu>().isOpen = false;
    const auto progress = Level::Current()->progress;
    constexpr int badges = 10'000;
    // Where a mode counts badges, a win made by hand first gets 10,000 of them as a body shot
    // bonus. This comes before the step to the end of the hunt, so that they are already counted
    // there.
    if (isWon && Level::GetMode().counts == Mode::Counts::Badges)
        progress->AddShotBonus(HitBoxType::BodyShot, badges, true);
    // TryGoToPostGame may refuse; progress waits for the rifle to unzoom only when it agrees.
    if (Level::TryGoToPostGame(isWon, 0)) progress->WaitForWeaponUnzoomed();
}

// How long something takes, without pauses: the button is pressed before and after.
void ShowPlayTime() {
    constexpr const char* name = "debug";
    // A negative stamp means that none is set under this name.
    const float stamp = PlaytimeTimer::GetTimeStamp(name);
    std::string text = "Played " + PlaytimeTimer::FormatTimeWithLetter(PlaytimeTimer::GetWholeTime()) +
                       ", in this run " + FormatSeconds(PlaytimeTimer::GetTime());
    if (stamp >= 0) text += ", since the stamp " + FormatSeconds(PlaytimeTimer::GetTime() - stamp);
    DebugLabel(text);
    // The first press sets the stamp. When AddTimeStamp refuses, the old one is read and moved to
    // now: a stamp at 40 seconds and a press at 100 write 60 to the log.
    if (DebugButton("Stamp") && !PlaytimeTimer::AddTimeStamp(name)) {
        const float last = PlaytimeTimer::GetTimeStampAndUpdate(name);
        global<Log>().Write("From stamp to stamp " + FormatSeconds(PlaytimeTimer::GetTime() - last));
    }
    if (stamp >= 0 && DebugButton("Remove the stamp")) PlaytimeTimer::RemoveTimeStamp(name);
    DebugRow();
}

}

void GamePage() {
    ShowPlayTime();
    if (Phase::Now() == LevelPhase::Hunt) {
        if (DebugButton("Win")) EndHunt(true);
        if (DebugButton("Lose")) EndHunt(false);
        if (DebugButton("Lose with a kill")) {
            // Has to be set before EndHunt, which already leads out of the hunt.
            Level::Current()->progress->SetCurrentKills(1);
            EndHunt(false);
        }
        DebugRow();
    }
    // A status that was held is shown in place of the live one until it is empty again.
    const std::string& held = global<DebugMenu>().heldStatus;
    DebugLabel(held.empty() ? GetDebugString() : held);
}

}
