// The dial beside the scope: two wheels that turn as the zoom changes, by a drag up or down or by the mouse's wheel.
#include "game/audiovisual/SoundManager.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/StringManager.h"
#include "game/foundation/Global.h"
#include "game/hud/AbstractButton.h"
#include "game/level/Level.h"
#include "game/weapons/GunController.h"

#include "engine/audio/SoundSource.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

#include <cmath>

namespace game {

class ZoomKnob : public AbstractButton {
public:
    void RotateKnob(float delta);  // pixels upwards

    void OnClick(Vec2 touchPos) override;
    void OnTouchDrag(Vec2 pos) override { RotateKnob(pos.y); }
    void OnRelease(Vec2 touchPos) override;
    DESCRIBED(ZoomKnob)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void ZoomChanged(float value);
    void SetZoomValue(float value);
    void Turn(float steps);
    bool CanClick() const;
    static float ZoomOfStep();  // with this rifle

    Ref<Image> knob1, knob2;
    std::vector<Resource<Sprite>> knob1Anims, knob2Anims;  // as they turn, from notch to notch
    float animTime = 0;                                    // of their pictures, 0 to 100
    float animSpeed = 0;                                   // how far they run on with each step
    float shownZoom = 0;
    Ref<Label> zoomValue;
    Ref<SoundSource> zoomSound;
    bool click = false;  // this touch has been heard
};

void ZoomKnob::Enabled() {
    const auto weapon = Level::Current()->rifle;
    if (!weapon) return;  // the level is still loading
    weapon->onZoomChanged.Add(this, &ZoomKnob::ZoomChanged);
    if (zoomSound) zoomSound->group = SoundManager::GroupHere("Effects");
    SetZoomValue(weapon->GetCurrentZoom());
}

void ZoomKnob::Disabled() {
    const auto level = Level::Current();  // it may end
    if (level && level->rifle) level->rifle->onZoomChanged.Remove(this, &ZoomKnob::ZoomChanged);
}

bool ZoomKnob::CanClick() const {
    return btnEnabled && global<Global>().InputEnabled() && Level::HasControl() && Level::Current()->rifle->IsZoomed();
}

void ZoomKnob::OnClick(Vec2 /*touchPos*/) {
    if (CanClick()) Level::Current()->hands->ZoomWithJoystick(0);  // the lesson wants it touched
}

void ZoomKnob::OnRelease(Vec2 /*touchPos*/) {
    if (zoomSound) zoomSound->Stop();
    click = false;
}

void ZoomKnob::RotateKnob(float delta) {
    const auto gun = Level::Current()->hands;
    if (delta == 0 || !CanClick()) return;
    constexpr float stepLength = 40;  // in the display's own pixels, on each screen
    const auto place = Owner().Get<Rectangle>();
    const float pixel = place->OnScreen().Size().y / place->Size().y;
    if (!gun->ZoomWithJoystick(ZoomOfStep() * delta / (stepLength * pixel))) click = true;
}

float ZoomKnob::ZoomOfStep() {
    const int rifle = Level::Current()->rifle->EquippedGun().gunID;
    return std::max(0.01f, ModificatorsManager::GetFloat("Gun_Zoom_Speed_" + std::to_string(rifle), 1));
}

// By the mouse's wheel too.
void ZoomKnob::ZoomChanged(float value) {
    Turn((value - shownZoom) / ZoomOfStep());
    SetZoomValue(value);
    if (zoomSound && !zoomSound->IsPlaying() && !click && CanClick()) zoomSound->Play();
}

void ZoomKnob::SetZoomValue(float value) {
    shownZoom = value;
    if (zoomValue) zoomValue->SetText(StringManager::WriteNumber(std::nearbyint(value * 10) / 10, 2) + "X");
}

void ZoomKnob::Turn(float steps) {
    constexpr float round = 100;
    animTime = std::fmod(std::fmod(animTime + animSpeed * steps, round) + round, round);
    const auto show = [this](const Ref<Image>& wheel, const std::vector<Resource<Sprite>>& pictures) {
        if (!wheel || pictures.empty()) return;
        const auto shown = std::size_t(animTime / round * float(pictures.size()));
        wheel->SetSprite(pictures[std::min(shown, pictures.size() - 1)]);
    };
    show(knob1, knob1Anims);
    show(knob2, knob2Anims);
}

DESCRIBE(ZoomKnob, AbstractButton) { FIELDS(knob1, knob2, knob1Anims, knob2Anims, animSpeed, zoomValue, zoomSound); }

}
