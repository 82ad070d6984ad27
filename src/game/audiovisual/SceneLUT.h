// The colours of a level's picture. Each situation has its own cube of colours; the picture blends over to it and back.
//
//     sceneLUT->PrepareLut(LutAnimTypes::Shoot);             // where to
//     sceneLUT->SetBlendTime(LutAnimTypes::Shoot, seconds);  // in each frame
//     sceneLUT->EndBlendAnimCurrent(0);
#pragma once

#include "engine/core/Curve.h"
#include "engine/draw/Material.h"
#include "game/foundation/SingleInstances.h"

namespace game {

enum class LutAnimTypes {
    Normal,
    Zooming,
    Zoomed,
    Shoot,
    CustomsShoot,
    QTE,
    QTEPart1Success,
    QTEPart2SuccessQteCam,
    QTEPart2SuccessGameCam,
    QTEFailQteCam,
    QTEFailDeathCam,
    QTEDeath,
    KillCamPart1,
    Lost
};
ENUM_NAMES(LutAnimTypes, Normal, Zooming, Zoomed, Shoot, CustomsShoot, QTE, QTEPart1Success, QTEPart2SuccessQteCam,
           QTEPart2SuccessGameCam, QTEFailQteCam, QTEFailDeathCam, QTEDeath, KillCamPart1, Lost)

class SceneLUT : public SceneComponent<SceneLUT> {
public:
    struct LutBlendSetup {
        Resource<Texture> lutTex;
        Curve blendCurve;  // how far over it is after so many seconds
        float Time() const { return blendCurve.keys.empty() ? 0 : blendCurve.keys.back().time; }
        DESCRIBED(LutBlendSetup)
    };
    LutBlendSetup defaultLutSettings, killCamPart1LutSettings, blurCamLutSettings, zoomedLutSettings, shootLutSettings,
        customsShootLutSettings, qteLutSettings, qtePart1SuccessLutSettings, qteFailLutSettings, qteDeathLutSettings,
        qtePart2SuccessLutSettings, lostLutSettings;

    void PrepareLut(LutAnimTypes type);  // what to blend to
    void ChangeCurrentLut(LutAnimTypes type) { currentLUT = type; }
    void SetLutTexture();  // shows the current situation's
    void SetBlendTime(LutAnimTypes type, float time);
    void SetBlendAmount(float amount) { blendAmount = amount; }
    void EndBlendAnimCurrent(int amount);  // goes on with the current situation
    void EndBlendAnim(LutAnimTypes type, int amount);
    void SetNormalLut();
    void SetKillCamLut();
    void Mix();  // makes what lies between two; the first time takes a while
    void ResetToDefault() { SetNormalLut(); }
    bool IsCalm() const { return currentLUT == LutAnimTypes::Normal || currentLUT == LutAnimTypes::Zoomed; }

    static Resource<Texture> Unchanged();  // leaves all colours as they are

protected:
    void Enabled() override { SetNormalLut(); }
    void Disabled() override;
    void LateFrame() override;

private:
    const LutBlendSetup& TargetSetup(LutAnimTypes type) const;
    const LutBlendSetup& CurrentSetup() const;
    void Show(const Resource<Texture>& cube);

    LutAnimTypes currentLUT = LutAnimTypes::Normal;
    float blendAmount = 0;            // 0: `lut`, 1: `blendLut`
    Resource<Texture> lut, blendLut;  // none: colours as they are
    Resource<Texture> mix, shown;
    float mixedAmount = 0;
    std::array<Resource<Texture>, 2> mixed;  // what `mix` was made of
    DESCRIBED(SceneLUT)
};

}
