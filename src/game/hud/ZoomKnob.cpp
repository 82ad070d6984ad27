#include "game/hud/ZoomKnob.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Global.h"
#include "game/level/GameController.h"
#include "game/weapons/GunController.h"

#include "engine/audio/SoundSource.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

#include <cmath>

namespace game {

namespace {

std::string ZoomText(float zoom) {
    const int tenths = RoundToInt(zoom * 10.);
    std::string text = "x" + std::to_string(tenths / 10);
    if (tenths % 10) text += "." + std::to_string(tenths % 10);
    return text;
}

}

void ZoomKnob::Enabled() {
    const auto weapon = Weapon::Instance();
    if (!weapon) return;
    weapon->onZoomChanged.Add(this, &ZoomKnob::ZoomChanged);
    if (zoomSound) zoomSound->group = SoundManager::GroupHere("Effects");
    SetZoomValue(weapon->GetCurrentZoom());
}

void ZoomKnob::Disabled() {
    if (const auto weapon = Weapon::Instance()) weapon->onZoomChanged.Remove(this, &ZoomKnob::ZoomChanged);
}

bool ZoomKnob::CanClick() const {
    const auto weapon = Weapon::Instance();
    return btnEnabled && global<Global>().InputEnabled() && GameController::InGameControlActive() && weapon &&
           weapon->IsZoomed();
}

void ZoomKnob::OnClick(Vec2 /*touchPos*/) {
    const auto gun = GunController::Instance();
    if (CanClick() && gun) gun->ZoomWithJoystick(0);  // the lesson wants it touched
}

void ZoomKnob::OnRelease(Vec2 /*touchPos*/) {
    if (zoomSound) zoomSound->Stop();
    click = false;
}

void ZoomKnob::RotateKnob(float delta) {
    const auto gun = GunController::Instance();
    const auto weapon = Weapon::Instance();
    if (!CanClick() || !gun || !knob) return;
    const std::string key = "Gun_Zoom_Speed_" + std::to_string(weapon->EquippedGun().gunID);
    const float track = knob->Owner().Parent()->Get<Rectangle>()->OnScreen().Size().y;
    const float range = weapon->GetMaxZoom() - weapon->GetMinimalZoom();
    const float step = ModificatorsManager::GetFloat(key, 1) * range * delta / std::max(track, 1.f);
    if (!gun->ZoomWithJoystick(step)) click = true;
}

// By the wheel too.
void ZoomKnob::ZoomChanged(float value) {
    SetZoomValue(value);
    if (zoomSound && !zoomSound->IsPlaying() && !click && CanClick()) zoomSound->Play();
}

void ZoomKnob::SetZoomValue(float value) {
    const auto weapon = Weapon::Instance();
    const float lowest = weapon ? weapon->GetMinimalZoom() : 2;
    const float highest = weapon ? std::max(weapon->GetMaxZoom(), lowest + 0.1f) : 10;
    if (zoomValue) zoomValue->SetText(ZoomText(value));
    if (lowestZoom) lowestZoom->SetText(ZoomText(lowest));
    if (highestZoom) highestZoom->SetText(ZoomText(highest));
    const float place = std::clamp((value - lowest) / (highest - lowest), 0.f, 1.f);
    if (knob) {
        knob->anchorMin.y = knob->anchorMax.y = place;
        knob->Changed();
    }
    constexpr float covered = 0.1f;  // by the knob, which may be seen through
    if (marks)
        for (const Ref<Object>& mark : marks->Children())
            mark->SetActive(std::abs(mark->Get<Rectangle>()->anchorMin.y - place) > covered);
    if (filled) {
        filled->anchorMax.y = place;
        filled->Changed();
    }
}

DESCRIBE(ZoomKnob, AbstractButton) { FIELDS(knob, marks, filled, zoomValue, highestZoom, lowestZoom, zoomSound); }

}
