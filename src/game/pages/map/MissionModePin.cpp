/*
 * Draws and runs one marker on the map, while subclasses decide its status, its note and whether
 * it invites. Init ties it to the pane and must come before any click. Refresh works out the
 * status from the map's progress, then the note, and draws at the end. Select and Deselect change
 * only the look and the size; a click asks the pane to choose the mode.
 */
#include "game/pages/map/MissionModePin.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/Mode.h"
#include "game/pages/map/StagePane.h"
#include "game/player/Lesson.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"

#include <cmath>
#include <numbers>

namespace game {

using Status = MissionModePin::MissionModeStatus;

void MissionModePin::Init(const Ref<StagePane>& pane) {
    stagePane = pane;
    // Puts this pin's opening where others can look it up by its mode.
    global<Openings>().byMode[mode] = GetOpening();
    Owner().Get<UIButton>()->AddListener({this, &MissionModePin::Clicked});
}

void MissionModePin::Refresh(const TierProgress& tier) {
    // Both are needed: an open map and a lesson that has come far enough. Otherwise the pin is
    // hidden, and the rest of its look is left as it was.
    const bool isThere = tier.unlocked && global<Lesson>().reached >= tutorialUnlockStep;
    modeStatus = isThere ? FindStatus(tier) : Status::Hidden;
    // Comes after the status, so a pin that is locked, completed or hidden never invites, whatever
    // its subclass says.
    invites = modeStatus == Status::Available && Invites(tier);
    Owner().SetActive(isThere);
    if (!isThere) return;
    // Cleared before the note is written, because ShowNote may set it again when a prize waits.
    // The status must be known by now, as the note's colour depends on it.
    SetWaits(false);
    if (modeStatus == Status::Disabled) SetNote(WhyLocked());
    else ShowNote(tier);
    Draw();
}

// Knows only locked and available. Subclasses whose hunts can be completed or switched off bring
// their own.
Status MissionModePin::FindStatus(const TierProgress& tier) const {
    return tier.Locks(GetOpening()) ? Status::Disabled : Status::Available;
}

std::string MissionModePin::WhyLocked() const {
    return StringManager::Get("pin_locked", {unlockStoryMission, StringManager::Get(NameInLock())});
}

const char* MissionModePin::NameInLock() const { return Mode::Of(mode).name; }

void MissionModePin::Clicked() {
    // A second click on the chosen pin doesn't choose it again but hands the keys on.
    if (selected) return stagePane->LeadKeysOn();
    // Refuses completed pins as well as locked ones.
    if (modeStatus != Status::Available) return SoundManager::Play("Refused");
    SoundManager::Play("ChangeGameMode");
    stagePane->SelectMode(mode);
    if (mode == MissionModes::DailyHunting) Lesson::Tell(Happened::DailyHuntChosen);
}

void MissionModePin::Select() {
    selected = true;
    Draw();
    // Ends an earlier Grow, so that only one at a time writes the scale.
    StopAll();
    Start(Grow());
}

void MissionModePin::Deselect() {
    selected = false;
    // Before the scale is reset, else a Grow still running would make the pin large again.
    StopAll();
    Owner().scale = {1, 1, 1};
    if (modeStatus != Status::Hidden) Draw();
}

// The pin rocks on its tip, twice, and rests.
void MissionModePin::Frame() {
    constexpr double period = 2.4, rocking = 1.2;
    const double time = std::fmod(global<Clock>().realTime, period);
    const bool moves = (selected || invites) && time < rocking;
    // The sine runs through two full turns in 1.2 seconds: at 0.15 the head leans 7 degrees, at
    // 0.6 and 1.2 it is upright, so it stops without a jerk. Then it rests until 2.4. The time is
    // the shared clock's, so all pins rock in step.
    const double angle = moves ? 7 * std::sin(time / rocking * 4 * std::numbers::pi) : 0;
    Owner().FindChild("Head")->turn = Quat::FromEuler({0, 0, float(angle)});
}

Sequence MissionModePin::Grow() {
    constexpr float size = 1.1f, duration = 0.15f;
    // From the present size, so a growth that was broken off goes on smoothly.
    const float before = Owner().scale.x;
    for (float time = 0; time < duration; time += FrameTime()) {
        const float now = std::lerp(before, size, time / duration);
        Owner().scale = {now, now, 1};
        co_await NextFrame();
    }
    Owner().scale = {size, size, 1};
}

void MissionModePin::Draw() {
    const bool isOpen = modeStatus == Status::Available, isLocked = modeStatus == Status::Disabled;
    const auto pick = [&](const char* ofChosen, const char* ofOpen, const char* ofOthers) {
        // Being chosen outweighs the status; among the others an open pin stands out from the
        // locked and completed ones.
        return NamedColour(selected ? ofChosen : isOpen ? ofOpen : ofOthers);
    };
    Colour ground = pick("accent", "panel", "panel");
    // The chosen pin keeps the alpha of its named colour.
    if (!selected) ground.a = isOpen ? 0.95f : 0.7f;
    Part<Image>("Head")->SetColour(ground);
    Part<Image>("Head/Rim")->SetColour(pick("accentText", "text", "quietFrame"));
    const Ref<Image> icon = Part<Image>("Head/Icon");
    const bool isDone = !isOpen && !isLocked && Mode::Of(mode).huntsPerMap > 0;  // others are only switched off
    icon->SetSprite(Resource<Sprite>(isLocked ? "icons/lock" : isDone ? "icons/check" : Mode::Of(mode).icon));
    icon->SetColour(pick("textOnAccent", "text", "quietText"));
    Part<Image>("Plate")->SetColour(NamedColour(isLocked ? "lockedPlate" : "plate"));
    Part<StringLabelTMP>("Plate/Name")->SetColor(pick("accent", "text", "quietText"));
    Owner().FindChild("Plate/Name")->SetActive(!isLocked);  // why it is locked names it too
    Owner().FindChild("Glow")->SetActive(selected);
}

void MissionModePin::SetGlow(const Colour& colour) { Part<Image>("Glow")->SetColour(colour); }

void MissionModePin::SetNote(const std::string& text) {
    // A countdown still running would write over the new text. An empty text hides the note
    // altogether.
    Part<TimerUpdater>("Plate/Note")->Stop();
    Part<StringLabelTMP>("Plate/Note")->RefreshText(text);
    Owner().FindChild("Plate/Note")->SetActive(!text.empty());
}

// The new day draws the map anew.
void MissionModePin::CountDown(double seconds) { Part<TimerUpdater>("Plate/Note")->Run(int(seconds)); }

// A prize replaces whatever the note said, a countdown too, since SetNote stops it. Without a
// prize only the colour changes and the text stays. Call it after the note has been set, or the
// prize's text is lost.
void MissionModePin::SetWaits(bool hasPrize) {
    Owner().FindChild("Head/Waits")->SetActive(hasPrize);
    const bool isLocked = modeStatus == Status::Disabled;
    Part<StringLabelTMP>("Plate/Note")
        ->SetColor(NamedColour(hasPrize   ? "good"
                               : isLocked ? "textOnLocked"
                                          : "quietText"));
    if (hasPrize) SetNote(StringManager::Get("claim_rewards"));
}

DESCRIBE(MissionModePin, Component) {
    FIELDS(mode, page, tutorialUnlockStep, unlockStoryMission, unlockBossMission, animAlwaysOn);
}

}
