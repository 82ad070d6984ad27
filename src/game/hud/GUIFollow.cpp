/*
 * Darkens the surroundings with a black picture whose opacity follows the eye's way to the scope
 * and whose round hole stays on the target glass. UpdateBlend() sets progress, opacity and
 * visibility together. LateFrame() lets progress fall when nobody told it in this frame, then
 * places the hole.
 */
#include "game/hud/GUIFollow.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/draw/Material.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "game/foundation/TimeManager.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"

namespace game {

DESCRIBE(GUIFollow, Component) { FIELDS(startTime, endAlpha, mult); }

void GUIFollow::Created() {
    Pixels black(1, 1);
    black.bytes = {0, 0, 0, 255};
    shade = Owner().Get<RawImage>();
    // A material of its own, because LateFrame() writes _InnerRadius into it and other pictures
    // that share the first one would change too.
    shade->material = std::make_shared<Material>(*shade->material);
    shade->SetTexture(Texture::Make(black));
    DisableFollow();
}

void GUIFollow::UpdateBlend(float now) {
    progress = now;
    toldInFrame = global<Clock>().frame;
    // Nothing shows up to startTime; with 0.4 and 0.8, a progress of 0.7 gives 0.8 * 0.3 / 0.6 =
    // 0.4.
    shade->SetColour({1, 1, 1, endAlpha * std::max(0.f, progress - startTime) / (1 - startTime)});
    Owner().SetActive(progress > startTime && target);
}

void GUIFollow::LateFrame() {
    constexpr float wayBack = 0.3f;  // seconds
    // From 1, progress is back at a startTime of 0.4 after 0.6 * 0.3 = 0.18 seconds.
    if (toldInFrame != global<Clock>().frame)
        UpdateBlend(progress - TimeManager::GetDeltaTime(Timelines::Global) / wayBack);
    const auto cameras = Level::Current()->cameras;
    if (!target || !cameras->gunViewCamera) return DisableFollow();
    const Box glass = target->WorldBounds();
    const Vec3 middle = cameras->gunViewCamera->ToScreen(glass.Centre());
    const Vec3 rim = cameras->gunViewCamera->ToScreen(glass.Centre() + Vec3{0, glass.Size().y / 2, 0});
    shade->Rect().MoveTo({middle.x, middle.y});
    // As a share of the shade's height: a rim 100 pixels from the middle on a shade 1000 high
    // gives 0.1.
    const float radius = std::abs(rim.y - middle.y) / shade->Rect().OnScreen().Size().y;
    shade->material->values.Set("_InnerRadius", mult * radius);
    shade->Changed();
}

}
