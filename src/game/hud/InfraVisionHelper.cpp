/*
 * Spends a budget of seconds on heat vision while the scope is in use. Two flags share the work:
 * infravisionActive says that the look is on now, infraEnabled that the next zoom should bring it
 * back. Scope events, the button, the kill cam and a reset all pass through TurnOnInfravision and
 * TurnOffInravision, which call SwitchLook only when the active flag really changes. Frame drains
 * the budget and ends the look when it is empty.
 */
#include "game/hud/InfraVisionHelper.h"

#include "engine/audio/SoundSource.h"
#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/draw/Material.h"
#include "game/audiovisual/InfraMatChanger.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/Phase.h"
#include "game/hud/GameGUI.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/weapons/Weapon.h"

namespace game {

DESCRIBE(InfraVisionHelper, Component) {
    FIELDS(progress, infra, start, loop, stop, recharge);
    UNSAVED(infravisionTimer, infravisionActive, infraEnabled);
    OPERATIONS(Click, SetInfravisionTimer);
}

void InfraVisionHelper::Created() { Level::Current()->heatVision = this; }
void InfraVisionHelper::Enabled() {
    ResetHandler::Register(*this);
    TimeManager::RegisterItem(Timelines::Global, *this, false);
    global<Weapon::Events>().onScopeEnabled.Add(this, &InfraVisionHelper::TryTurnOn);
    global<Weapon::Events>().onScopeDisabled.Add(this, &InfraVisionHelper::LeaveScope);
    global<Level::Events>().onKillCam.Add(this, &InfraVisionHelper::StartKillCam);
    global<Level::Events>().PostGame.Add(this, &InfraVisionHelper::ResetInfravision);
}

void InfraVisionHelper::Disabled() {
    ResetHandler::Unregister(*this);
    TimeManager::UnregisterItem(Timelines::Global, *this);
    global<Weapon::Events>().onScopeEnabled.Remove(this, &InfraVisionHelper::TryTurnOn);
    global<Weapon::Events>().onScopeDisabled.Remove(this, &InfraVisionHelper::LeaveScope);
    global<Level::Events>().onKillCam.Remove(this, &InfraVisionHelper::StartKillCam);
    global<Level::Events>().PostGame.Remove(this, &InfraVisionHelper::ResetInfravision);
    // The switch is global, so it would outlast this component if it were left on.
    global<GlobalShaderValues>().Switch("INFRA_ON", false);
}

void InfraVisionHelper::SetInfravisionTimer(float seconds) {
    infravisionTimer = infravisionMaxTime = seconds;
    ShowProgress();
}

void InfraVisionHelper::ResetInfravision() {
    // A maximum of zero means that no budget was ever set, so there is neither a sound nor a
    // refill.
    if (infravisionMaxTime == 0) return;  // a match has none
    recharge->group = SoundManager::GroupHere("Effects");
    recharge->Play();
    SetInfravisionTimer(infravisionMaxTime);
}

void InfraVisionHelper::ShowProgress() {
    // The test of the maximum avoids a division by zero; 3 seconds left of 12 fill a quarter.
    if (progress) progress->SetFill(infravisionMaxTime > 0 ? infravisionTimer / infravisionMaxTime : 0);
}

void InfraVisionHelper::Click() {
    if (infravisionActive) return TurnOffInravision(true);
    // The result is kept as the wish: a click outside the scope or on an empty budget leaves it
    // false, so the next zoom starts without heat.
    infraEnabled = TurnOnInfravision();
}

void InfraVisionHelper::TryTurnOn() {
    // LeaveScope keeps the wish, which is how the look returns here; if it can't be turned on, the
    // wish is dropped.
    if (infraEnabled) infraEnabled = TurnOnInfravision();
}

bool InfraVisionHelper::TurnOnInfravision() {
    const auto weapon = Level::Current()->rifle;
    if (!weapon->IsZoomed() || infravisionTimer <= 0) return false;
    Lesson::Tell(Happened::SeenByHeat);
    // True is returned also when the look was already on, but the exchange keeps the sounds from
    // starting again.
    if (!std::exchange(infravisionActive, true)) SwitchLook(true);
    return true;
}

void InfraVisionHelper::TurnOffInravision(bool disableInfraState) {
    if (disableInfraState) infraEnabled = false;
    if (std::exchange(infravisionActive, false)) SwitchLook(false);
}

void InfraVisionHelper::SwitchLook(bool isHeat) {
    // Alpha carries the state to the shaders, 1 for heat and 0 for normal; the colour itself stays
    // the same.
    global<GlobalShaderValues>().Set("_infraColor", Colour{infra.r, infra.g, infra.b, isHeat ? 1.0f : 0.0f});
    global<GlobalShaderValues>().Switch("INFRA_ON", isHeat);
    for (const Ref<InfraMatChanger>& item : FindAll<InfraMatChanger>()) isHeat ? item->InfraOn() : item->InfraOff();
    for (const Ref<SoundSource>& source : {start, loop, stop}) source->group = SoundManager::GroupHere("Effects");
    loop->Stop();
    if (!isHeat) return stop->Play();
    stop->Stop();  // he has changed his mind
    start->Play();
    loop->Play();
}

void InfraVisionHelper::ApplyTime(float scale) {
    timeScale = scale;
    // The loop must follow the timeline, or it would sound on through a pause.
    scale == 0 ? loop->Pause() : loop->Resume();
}

void InfraVisionHelper::Frame() {
    if (!infravisionActive || timeScale == 0 || !Phase::IsPlaying()) return;
    // Costs scaled time: at a scale of 0.5 a frame of 0.02 seconds takes 0.01. The clamp leaves
    // exactly 0, never less.
    infravisionTimer = std::max(0.f, infravisionTimer - timeScale * FrameTime());
    ShowProgress();
    if (infravisionTimer > 0) return;
    TurnOffInravision(true);
    Lesson::Tell(Happened::HeatRanOut);
}

}
