/*
 * Switches a level's cameras and draws the picture in the scope's glass. Created makes this the
 * level's camera holder, and Init gives fakeFPSCam the square texture that RenderFakeWorld draws
 * into on request. The world and gun cameras go on and off as a pair, and the map after the game
 * takes their place.
 */
#include "game/weapons/CameraHolder.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "engine/draw/Material.h"
#include "engine/draw/Screen.h"
#include "engine/program/Device.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"
#include "game/weapons/Weapon.h"

namespace game {

DESCRIBE(CameraHolder, Component) {
    FIELDS(fpsCloseDistanceCamera, fakeFPSCam, postgameMapCamera, display, minfovFix, maxfovFix, minPosFix, maxPosFix,
           posCurve, fovCurve);
    OPERATIONS(EnableGUICam, DisableGUICam, EnableReplacementShader, DisableReplacementShader);
}

namespace {

void Switch(const Ref<Camera>& camera, bool isOn) {
    if (camera) camera->SetEnabled(isOn);
}

void Centre(const Ref<Camera>& camera) {
    if (!camera) return;
    camera->Owner().at = {};
    camera->Owner().turn = {};
}

}

void CameraHolder::Created() { Level::Current()->cameras = this; }
void CameraHolder::Enabled() { ResetHandler::Register(*this); }
void CameraHolder::Disabled() { ResetHandler::Unregister(*this); }

void CameraHolder::Init() {
    const int height = global<Device>().height;
    // Half the screen's height, but at most 1024: a height of 1080 gives 540, and 2160 gives 1024
    // instead of 1080.
    const int side = height > 2048 ? 1024 : height / 2;
    fakeScopeRT = Texture::MakeTarget(side, side, true, global<Screen>().Samples());
    if (fakeFPSCam) fakeFPSCam->target = fakeScopeRT;
}

// A scope looks past the rail and the leaves before the player, but not past what would stop his bullet; until it is
// open his own hill is in the picture.
static void SetView(Camera& camera, float fieldOfView) {
    constexpr float widest = 18, beyondRail = 3, atHand = 0.1f;
    const Object& eye = camera.Owner();
    // The near plane moves out to 3 only for a view narrower than 18 with nothing of sceneLayers
    // in the first 3 units ahead. Otherwise it stays at 0.1, or ground that close would be cut out
    // of the picture while it still stops the bullet.
    const bool looksPast = fieldOfView < widest && !CastRay({eye.Position(), eye.Forward()}, beyondRail, sceneLayers);
    camera.fieldOfView = fieldOfView;
    camera.nearPlane = looksPast ? beyondRail : atHand;
}

void CameraHolder::SetFPSCamFov(float fieldOfView) {
    SetView(*fpsCloseDistanceCamera, fieldOfView);
    global<GlobalShaderValues>().Set("_CameraFOV", fieldOfView);  // for a scene's own shaders
}

void CameraHolder::SwitchGameCameras(bool areOn) {
    Switch(fpsCloseDistanceCamera, areOn);
    Switch(gunViewCamera, areOn);
}

void CameraHolder::RestoreGameCamera() {
    // The gun's camera is not among the described fields, so other code has to set it; until then
    // the world camera is left alone too.
    if (!gunViewCamera) return;
    SwitchGameCameras(true);
    ResetGameCamera();
}

void CameraHolder::ResetGameCamera() {
    if (!gunViewCamera) return;
    Centre(fpsCloseDistanceCamera);
    Centre(gunViewCamera);
}

void CameraHolder::EnableGUICam() {
    if (display) display->SetEnabled(true);
}
void CameraHolder::DisableGUICam() {
    if (display) display->SetEnabled(false);
}

// Without a display the phase alone decides.
bool CameraHolder::ShowsEnd() const { return Phase::Now() == LevelPhase::Ending && (!display || display->IsEnabled()); }

void CameraHolder::ShowPostgameMapCamera() {
    if (postgameMapCamera) postgameMapCamera->SetActive(true);
    HideGameCameras();
}

void CameraHolder::EnableReplacementShader(const std::string& shader) { fpsCloseDistanceCamera->replacement = shader; }

void CameraHolder::RenderFakeWorld(float fieldOfView, float zoom, float progress) {
    if (!fakeFPSCam) return;
    // The curves are read over zooms from 2 to 58: a zoom of 2 gives 0, 30 gives 0.5 and 58 gives
    // 1.
    const float place = (zoom - 2) / 56;
    fakeFPSCam->Owner().at = Blend(minPosFix, maxPosFix, posCurve.At(place));
    const float factor = Blend(minfovFix, maxfovFix, fovCurve.At(place));
    // The scope's view already has a share of 0.4 at progress 0 and reaches its full share at
    // about 0.55, since 0.4 + 1.1 * 0.55 is just over 1.
    SetView(*fakeFPSCam, Blend(startFov, factor * fieldOfView, 0.4f + 1.1f * progress));
    fakeFPSCam->Render(true);
}

// Takes back only the kill cam and the map; the world and gun cameras come back through
// RestoreGameCamera.
void CameraHolder::ResetToDefault() {
    Switch(killCamCamera, false);
    if (postgameMapCamera) postgameMapCamera->SetActive(false);
}

}
