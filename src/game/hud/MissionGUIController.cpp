/*
 * Connects the level's display with the events of weapon, phase, progress and QTE. The phase's
 * rules decide whether the display is shown, and popups hide it for a while, holding control and,
 * outside a match, time. Objective texts are built anew from the mission and its progress at each
 * change, also of language. Two full-screen images serve the effects: one clears after a boss cut,
 * the other flashes for a stun grenade.
 */
#include "game/hud/MissionGUIController.h"

#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/IngameObjective.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Weapon.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

void MissionGUIController::Created() {
    Level::Current()->missionDisplay = this;
    global<Weapon::Events>().onRoundsChanged.Add(this, &MissionGUIController::SetAmmo);
    // The rules of the phase just entered decide, so a display shown by hand lasts at most until
    // the next phase.
    global<Phase>().onEntered.Add(this, [this] { ShowGameGUI(Phase::Rules().display); });
    global<MissionProgressController::Events>().onChanged.Add(this, [] { UpdateObjectiveText(); });
}

void MissionGUIController::Enabled() {
    ResetHandler::Register(*this);
    LangChangeHandler::Register(*this);
    global<QTEManager::Events>().onQTEEnded.Add(this, &MissionGUIController::QTEEnded);
}

void MissionGUIController::Disabled() {
    ResetHandler::Unregister(*this);
    LangChangeHandler::Unregister(*this);
    global<QTEManager::Events>().onQTEEnded.Remove(this, &MissionGUIController::QTEEnded);
}

void MissionGUIController::Init() {
    if (objectiveText) objectiveText->Init();
}

void MissionGUIController::ResetToDefault() {
    // The sequence must end before its image is hidden, or its next steps would go on driving it.
    Stop(flash);
    flashBG->Owner().SetActive(false);
    if (miniPause) miniPause->SetActive(false);
    Level::Current()->cameras->EnableGUICam();
}

void MissionGUIController::RefreshText() { UpdateObjectiveText(); }

void MissionGUIController::ShowGameGUI(bool isShown) {
    if (gameGUI) gameGUI->SetActive(isShown);
}

void MissionGUIController::EnableGameGUI() {
    ShowGameGUI();
    UpdateObjectiveText();
}

void MissionGUIController::UpdateObjectiveText() {
    const GameMissionData* mission = Level::Mission();
    const auto progress = Level::Current()->progress;
    // Static, so it goes through the level's registered display. A level must exist, while a
    // missing mission or objective just ends the update.
    const auto objective = mission ? Level::Current()->missionDisplay->objectiveText : nullptr;
    if (!objective) return;
    objective->SetProgressText(
        mission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Ingame, progress->GetProgress()));
    // Sent in every mode; the objective itself ignores it where waves aren't counted.
    objective->ShowSurvivalWaveProgress(StringManager::GetData(
        "survival_wave_amount", {progress->GetSurvivalCurrentWaveObjective(), int(mission->spawns.waves.size())}));
}

void MissionGUIController::BossFadeIn(Callback<> onEnded) { Start(BossFadeOutIn(std::move(onEnded))); }
void MissionGUIController::QuickFadeOut() { guiBlend->Owner().SetActive(false); }

Sequence MissionGUIController::BossFadeOutIn(Callback<> onEnded) {
    constexpr float seconds = 0.5f;
    guiBlend->Owner().SetActive(true);
    for (float left = seconds; left > 0; left -= FrameTime()) {
        const float alpha = left / seconds;
        guiBlend->SetColour({guiBlend->colour.r, guiBlend->colour.g, guiBlend->colour.b, alpha});
        // Alpha falls from 1 to 0 in half a second, so this comes once a little more than 0.2
        // seconds have passed. The exchange empties the callback, which keeps it to a single call.
        if (alpha < 0.6f && onEnded) std::exchange(onEnded, {})();
        co_await NextFrame();
    }
    if (onEnded) onEnded();  // one slow frame took all of it
    QuickFadeOut();
}

void MissionGUIController::StartStunGrenadeAnim() {
    // A second grenade starts the flash afresh, instead of two sequences setting the same image.
    Stop(flash);
    flash = Start(StunGrenadeAnim());
}

// The flash begins when the popup has closed in which the grenade was used.
Sequence MissionGUIController::StunGrenadeAnim() {
    co_await Until([] { return TimeManager::IsGlobalTimeActive(); });
    flashBG->Owner().SetActive(true);
    // Counted in global time, so a pause in the middle holds the flash where it is.
    for (float t = 0; t < 1; t += TimeManager::GetDeltaTime(Timelines::Global)) {
        flashBG->SetColour({flashBG->colour.r, flashBG->colour.g, flashBG->colour.b, stunFlashCurve.At(t)});
        co_await NextFrame();
    }
    flashBG->Owner().SetActive(false);
}

void MissionGUIController::ShowMiniPause() {
    miniPause->SetActive(true);
    // Selected after the panel is shown, so that keys and pad act on its button.
    global<Focus>().Select(miniPause->GetBelow<UIButton>());
}

void MissionGUIController::ContinueButton() { CallLater(&MissionGUIController::ContinueButtonClick, 0.2f); }

void MissionGUIController::ContinueButtonClick() {
    miniPause->SetActive(false);
    TimeManager::UnFreezeTime();
}

void MissionGUIController::SetAmmo(int left) {
    if (currentAmmo) currentAmmo->SetText(std::to_string(left));
}

void MissionGUIController::OnInGamePopupShow() {
    // A popup may also open where there is no level, and then only time is concerned.
    if (const auto level = Level::Current()) {
        level->missionDisplay->ShowGameGUI(false);
        level->HoldControl();
    }
    if (!Level::IsMatch()) TimeManager::FreezeTime();  // there the others play on
}

void MissionGUIController::OnIngamePopupClose() {
    // With another popup still open, or outside play, control, time and display stay as they are;
    // the last popup to close in play gives them back.
    if (PopupManager::HasActivePopups() || !Phase::IsPlaying()) return;
    Level::Current()->ReturnControlAfterPopup();
    if (TimeManager::CanUnfreeze()) TimeManager::UnFreezeTime();
    // Asks the phase again instead of simply showing the display, since some phases may go without
    // it.
    Level::Current()->missionDisplay->ShowGameGUI(Phase::Rules().display);
}

void MissionGUIController::QTEEnded() { EnableGameGUI(); }

DESCRIBE(MissionGUIController, Component) {
    FIELDS(gameGUI, objectiveText, currentAmmo, guiBlend, flashBG, miniPause, stunFlashCurve);
    OPERATIONS(ContinueButton, ContinueButtonClick);
}

}
