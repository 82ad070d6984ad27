/*
 * Counts kills in a row and shows the count with a bar of the time left. Each counted kill
 * restarts the timer and reports a strike to the level's progress; Frame runs the timer and, past
 * comboTime, ResetCombo clears both. Init decides by mode whether it runs at all.
 */
#include "game/hud/SurvivalCombo.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "game/content/Mode.h"
#include "game/content/SurvivalMission.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/ui/BaseSlider.h"

namespace game {

void SurvivalCombo::Created() {
    Level::Current()->streak = this;
    global<MissionProgressController::Events>().onCounted.Add(this, [this] {
        if (IsEnabled()) EnemyKilled();
    });
}

void SurvivalCombo::Init(MissionModes mode) {
    SetEnabled(Mode::Of(mode).hitPay == Mode::HitPay::Points);
    // After SetEnabled, because RefreshUI shows or hides the panel by IsEnabled.
    ResetCombo();
}

void SurvivalCombo::EnemyKilled() {
    Level::Current()->progress->AddComboStrike();
    ++currentCombo;
    timer = 0;
    RefreshUI();
    // Ends a jump still under way, so that two don't set the scale at once.
    StopAll();
    if (currentCombo > 1) Start(Jump());
}

Sequence SurvivalCombo::Jump() {
    constexpr float seconds = 0.2f;
    for (float time = 0; time < seconds; time += FrameTime()) {
        const float size = 1.2f - 0.2f * time / seconds;
        panel->scale = {size, size, 1};
        co_await NextFrame();
    }
    // The last step of the loop stops short of 1: at 0.15 seconds the size is still 1.05.
    panel->scale = {1, 1, 1};
}

void SurvivalCombo::ResetCombo() {
    currentCombo = 0;
    timer = 0;
    Level::Current()->progress->ResetComboStrike();
    RefreshUI();
}

void SurvivalCombo::Frame() {
    if (currentCombo == 0) return;
    // The slower timeline counts, so slowing either one gives the player longer.
    timer += std::min(TimeManager::GetDeltaTime(Timelines::Global), TimeManager::GetDeltaTime(Timelines::Enemy));
    if (timer > Level::Survival().comboTime) ResetCombo();
    else RefreshUI();
}

void SurvivalCombo::RefreshUI() {
    panel->SetActive(IsEnabled());
    comboTMP->SetText(std::to_string(currentCombo));
    const float left = 1 - timer / std::max(0.1f, Level::Survival().comboTime);
    comboProgress->SetBarProgress(0, currentCombo > 0 ? left : 0);
}

DESCRIBE(SurvivalCombo, Component) {
    FIELDS(panel, comboTMP, comboProgress);
    UNSAVED(currentCombo);
}

}
