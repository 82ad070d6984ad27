/*
 * Keeps two colour cubes, `lut` and `blendLut`, and an amount between them. Callers change these
 * through the blend methods, and LateFrame then shows one of the two or a mix in the shader value
 * that the whole scene shares. A blend needs its target prepared before the amount leaves 0.
 * Ending it forgets the target and settles on a cube again.
 */
#include "game/audiovisual/SceneLUT.h"

#include "engine/core/Describe.h"
#include "engine/draw/Screen.h"

namespace game {

namespace {

constexpr int cubeSide = 32;

struct UnchangedColours {
    Resource<Texture> cube;
    UnchangedColours() {
        // The cube lies flat as 32 tiles in a row, one for each step of blue, with red across a
        // tile and green over the rows. Red 31, green 0, blue 2 is at x 2 * 32 + 31 = 95, y 0, and
        // holds 255, 0, 16.
        Pixels pixels(cubeSide * cubeSide, cubeSide);
        for (int blue = 0; blue < cubeSide; ++blue)
            for (int green = 0; green < cubeSide; ++green)
                for (int red = 0; red < cubeSide; ++red) {
                    unsigned char* pixel = pixels.At(blue * cubeSide + red, green);
                    const auto byte = [](int step) { return static_cast<unsigned char>(step * 255 / (cubeSide - 1)); };
                    pixel[0] = byte(red), pixel[1] = byte(green), pixel[2] = byte(blue), pixel[3] = 255;
                }
        cube = Texture::Make(std::move(pixels));
    }
};

// All colour cubes have the same kind, mixed ones too: where the processor draws, another kind would translate all
// shaders anew.
Resource<Texture> OrUnchanged(const Resource<Texture>& cube) {
    const Resource<Texture>& chosen = cube ? cube : global<UnchangedColours>().cube;
    chosen->isShrunk = false;
    return chosen;
}

}

const SceneLUT::LutBlendSetup& SceneLUT::TargetSetup(LutAnimTypes type) const {
    switch (type) {
    case LutAnimTypes::Normal: return defaultLutSettings;
    case LutAnimTypes::Zooming: return blurCamLutSettings;
    case LutAnimTypes::Zoomed: return zoomedLutSettings;
    case LutAnimTypes::Shoot: return shootLutSettings;
    case LutAnimTypes::CustomsShoot: return customsShootLutSettings;
    case LutAnimTypes::QTE: return qteLutSettings;
    case LutAnimTypes::QTEPart1Success: return qtePart1SuccessLutSettings;
    case LutAnimTypes::QTEPart2SuccessQteCam:
    case LutAnimTypes::QTEPart2SuccessGameCam: return qtePart2SuccessLutSettings;
    case LutAnimTypes::QTEFailQteCam: return qteFailLutSettings;
    case LutAnimTypes::QTEFailDeathCam:
    case LutAnimTypes::QTEDeath: return qteDeathLutSettings;
    case LutAnimTypes::KillCamPart1: return killCamPart1LutSettings;
    case LutAnimTypes::Lost: return lostLutSettings;
    }
    return defaultLutSettings;
}

// What to rest on, where TargetSetup tells what to blend to. For Shoot that one gives the shot's
// cube and this one the normal cube, so the picture comes back after the shot.
const SceneLUT::LutBlendSetup& SceneLUT::CurrentSetup() const {
    switch (currentLUT) {
    case LutAnimTypes::Zooming:  // these pass, and leave the normal colours behind
    case LutAnimTypes::Shoot:
    case LutAnimTypes::CustomsShoot:
    case LutAnimTypes::QTEPart2SuccessGameCam: return defaultLutSettings;
    default: return TargetSetup(currentLUT);
    }
}

Resource<Texture> SceneLUT::Unchanged() { return OrUnchanged(nullptr); }

// A setup without a cube leaves this empty, and the blend then goes to unchanged colours.
void SceneLUT::PrepareLut(LutAnimTypes type) { blendLut = TargetSetup(type).lutTex; }

void SceneLUT::SetLutTexture() { lut = CurrentSetup().lutTex; }

// The curve gives the amount, so one that rises and falls again leads there and back without a
// second call.
void SceneLUT::SetBlendTime(LutAnimTypes type, float time) { blendAmount = TargetSetup(type).blendCurve.At(time); }

void SceneLUT::EndBlendAnimCurrent(int amount) {
    blendAmount = float(amount);
    blendLut = nullptr;
    SetLutTexture();
    LateFrame();  // a cut may come after it
}

// Rests on the cube of the given situation, even a passing one, and leaves currentLUT as it is.
// The change is seen from the next LateFrame on.
void SceneLUT::EndBlendAnim(LutAnimTypes type, int amount) {
    blendAmount = float(amount);
    blendLut = nullptr;
    lut = TargetSetup(type).lutTex;
}

void SceneLUT::SetNormalLut() {
    // This must be set first, since the call below picks the cube by it.
    currentLUT = LutAnimTypes::Normal;
    EndBlendAnimCurrent(0);
}

void SceneLUT::SetKillCamLut() {
    currentLUT = LutAnimTypes::KillCamPart1;
    EndBlendAnimCurrent(0);
}

void SceneLUT::LateFrame() {
    // At exactly 0 or 1 a cube is shown as it is, and no mixing is needed.
    if (blendAmount == 0) return Show(lut);
    if (blendAmount == 1) return Show(blendLut);
    Mix();
    Show(mix);
}

void SceneLUT::Mix() {
    // The shader reads two cubes, so an empty one is replaced by unchanged colours.
    const std::array<Resource<Texture>, 2> both{OrUnchanged(lut), OrUnchanged(blendLut)};
    if (!mix) mix = Texture::MakeTarget(cubeSide * cubeSide, cubeSide, false);
    // Nothing is drawn when the amount and both cubes are those of the last time. The new amount
    // is stored in either case.
    if (std::exchange(mixedAmount, blendAmount) == blendAmount && mixed == both) return;
    mixed = both;
    Material material;
    material.shader = "mix-looks";
    material.values.Set("_RgbTex", both[0]);
    material.values.Set("_LerpRgbTex", both[1]);
    material.values.Set("_LerpAmount", blendAmount);
    FillPicture(mix, material);
}

void SceneLUT::Show(const Resource<Texture>& cube) {
    const Resource<Texture> next = OrUnchanged(cube);
    // While a blend runs, `mix` stays the same texture and only its content changes, so the shared
    // value need not be set again.
    if (shown == next) return;
    shown = next;
    global<GlobalShaderValues>().Set("_LutTex", shown);
}

void SceneLUT::Disabled() {  // the next scene has colours of its own
    // Forgotten so that Show sets the shared value anew when this is enabled again; otherwise it
    // would take the same cube for already shown.
    shown = nullptr;
    global<GlobalShaderValues>().Remove("_LutTex");
}

DESCRIBE(SceneLUT::LutBlendSetup) { FIELDS(lutTex, blendCurve); }

DESCRIBE(SceneLUT, Component) {
    FIELDS(defaultLutSettings, killCamPart1LutSettings, blurCamLutSettings, zoomedLutSettings, shootLutSettings,
           customsShootLutSettings, qteLutSettings, qtePart1SuccessLutSettings, qteFailLutSettings, qteDeathLutSettings,
           qtePart2SuccessLutSettings, lostLutSettings);
    OPERATIONS(PrepareLut, ChangeCurrentLut, SetLutTexture, SetBlendTime, SetBlendAmount, EndBlendAnimCurrent,
               EndBlendAnim, SetNormalLut, SetKillCamLut, ResetToDefault);
}

}
