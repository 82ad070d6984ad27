// The cameras of a level. Whoever wants another one in the picture asks here.
#pragma once

#include "engine/core/Curve.h"
#include "engine/draw/Camera.h"
#include "game/Precompiled.h"
#include "game/foundation/ResetHandler.h"

namespace game {

class CameraHolder : public Component, public IReset {
public:
    Ref<Camera> fpsCloseDistanceCamera;  // sees the world
    Ref<Camera> gunViewCamera;           // sees the gun, in front of the world
    Ref<Camera> killCamCamera;
    Resource<Texture> fakeScopeRT;  // what the scope's glass shows while it opens
    float startFov = 48;

    void Init();
    Ref<Camera> GetFPSCam() const { return fpsCloseDistanceCamera; }
    Ref<Object> GetFPSCamTransform() const { return fpsCloseDistanceCamera->Owner(); }
    void SetFPSCamFov(float fieldOfView);
    void SetStartFOV() { startFov = fpsCloseDistanceCamera->fieldOfView; }

    void HideGameCameras() { SwitchGameCameras(false); }
    void RestoreGameCamera();
    void ResetGameCamera();
    void EnableGUICam();
    void DisableGUICam();
    bool ShowsEnd() const;  // the hunt is decided, and its display still stands
    void ShowPostgameMapCamera();
    void EnableReplacementShader(const std::string& shader);  // on the view of the world
    void DisableReplacementShader() { EnableReplacementShader(""); }
    void RenderFakeWorld(float fieldOfView, float zoom, float progress);

    void ResetToDefault() override;

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    void SwitchGameCameras(bool areOn);

    Ref<Camera> fakeFPSCam;
    Ref<Object> postgameMapCamera;
    Ref<Canvas> display;  // over what the others show
    float minfovFix = 0.9f, maxfovFix = 0.9f;
    Vec3 minPosFix, maxPosFix;
    Curve posCurve, fovCurve;  // of the scope's camera, over the range of zooms
    DESCRIBED(CameraHolder)
};

}
