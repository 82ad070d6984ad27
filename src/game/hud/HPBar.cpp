/*
 * Shows health as the fill of a sprite's material and keeps that sprite turned to the player's
 * camera. SetHP() is the usual way in: it hides the bar or tries to show it, then fills it.
 * Created() has to keep the starting scale first, since each resizing multiplies that and not the
 * current scale.
 */
#include "game/hud/HPBar.h"

#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/Phase.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/CameraHolder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

DESCRIBE(HPBar, Component) {
    FIELDS(barRenderer, fillPropName, minX, maxX, dividers, multiplier, scaleDistance, canResize, minProgress);
}

void HPBar::Created() {
    barStartScale = Owner().scale;
    // The names cross on purpose: maxX is the empty end and minX the full one, so the defaults
    // give the material 0 and 1.
    barRenderer->values.Set("MinX", maxX);
    barRenderer->values.Set("MaxX", minX);
}

void HPBar::Fill(float value) {
    // With a minProgress of 0.04, a value of 0.01 shows as 0.04, but 0 empties the bar.
    currentPercent = value <= 0 ? 0 : std::clamp(value, minProgress, 1.0f);
    barRenderer->values.Set(fillPropName, currentPercent);
}

void HPBar::SetDividers(int count) {
    const float beside = barRenderer->size.x / 6;
    // On a bar 6 wide, one divider stands at 0, two at 1 and -1. There are only two places, so
    // dividers may hold no more than two.
    const float places[] = {count >= 2 ? beside : 0, -beside};
    for (std::size_t i = 0; i < dividers.size(); ++i) {
        dividers[i]->at.x = places[i];
        dividers[i]->SetActive(int(i) < count);
    }
}

void HPBar::ShowBar() {
    const bool isDecided = Level::IsMatch() ? Phase::Now() == LevelPhase::Result : Phase::IsEndPending();
    // Tested before IsShown(), so a bar already on show is hidden too.
    if (QTEManager::IsActive() || isDecided) return HideBar();
    if (IsShown()) return;
    Owner().SetActive(true);
    ResizeSpriteToScreen();
}

void HPBar::HideBar() { Owner().SetActive(false); }

void HPBar::SetHP(float value) {
    if (value < 0) return HideBar();
    ShowBar();
    Fill(value);
}

void HPBar::SetColour(const Colour& colour) { barRenderer->colour = colour; }

void HPBar::LateFrame() { ResizeSpriteToScreen(); }

// The bar faces the player and, from some distance on, is as large on the screen wherever it stands.
void HPBar::ResizeSpriteToScreen() {
    const auto cameras = Level::Current()->cameras;
    if (!canResize) return;
    const Camera& camera = *cameras->GetFPSCam();
    const float distance = Distance(camera.Owner().Position(), Owner().Position());
    const float halfView = camera.fieldOfView / 2 * std::numbers::pi_v<float> / 180;
    Owner().SetRotation(camera.Owner().Rotation());
    // The view's height at that distance, times multiplier: twice as far makes the bar twice as
    // large, which cancels out on the screen. Below scaleDistance the factor stands still.
    Owner().scale = barStartScale * (std::max(distance, scaleDistance) * 2 * std::tan(halfView) * multiplier);
}

}
