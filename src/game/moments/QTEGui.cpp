/*
 * Shows a close fight on the screen: a ring that follows a spot in the scene, its fills for taps
 * and time, the button, two texts and the enemy's plate. The calls mostly set timers, flags and
 * fills; Frame turns the timers into alpha and size, and LateFrame puts the ring over its target.
 * ShowQteGUI has to come before ShowTapButtonGUI, since it switches the button off. FadeGUI starts
 * an end that Frame finishes, while HideGUI and HideMarks act at once.
 */
#include "game/moments/QTEGui.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/input/Input.h"
#include "game/audiovisual/AlphaPulse.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/TimeManager.h"
#include "game/ui/EnemyTypeIcon.h"

#include <algorithm>
#include <cmath>

namespace game {

DESCRIBE(GUIAnimConfig) {
    FIELDS(fadeInTime, showAnimsTime, minSize, maxSize, progressBarNormalColor, progressBarSuccessColor, fadeAnim,
           aimFollowDamp);
}
DESCRIBE(TapButtonConfig) { FIELDS(fadeInTime, fadeStartSize, minSize, sizeAnim); }
DESCRIBE(QTEGui, Component) {
    FIELDS(config, tapButtonConfig, tapButtonFadeConfig, all, enemyPlate, aimHolder, ground, rimProgress, successZone,
           timeLeft, hpBar, typeIcon, enemyName, tapButton, hint, hopeless);
}

namespace {

constexpr float tapFadeTime = 0.5f;  // seconds in which the button comes, pulses and goes

// The comparison also covers a length of 0: nothing is divided, and the part is 1 at once.
float PartOf(float seconds, float length) { return seconds < length ? seconds / length : 1; }

void Fill(const Ref<RawImage>& ring, float part) {
    ring->material->values.Set("_Angle", part);
    ring->Changed();
}

}

float TapButtonConfig::SizeAfter(float seconds) const {
    const float part = PartOf(seconds, fadeInTime);
    // At part 1 the curve is left out, so the size ends exactly at minSize whatever its last key
    // says. Without keys, a change from 1 to 0.6 in 0.22 seconds gives 0.8 after 0.11.
    return Blend(fadeStartSize, minSize, part < 1 && !sizeAnim.keys.empty() ? sizeAnim.At(part) : part);
}

void QTEGui::Created() {
    Pixels white(1, 1);
    std::ranges::fill(white.bytes, 255);
    const Resource<Texture> area = Texture::Make(white);
    for (const Ref<RawImage>& ring : {ground, rimProgress, successZone, timeLeft}) {
        ring->material = std::make_shared<Material>(*ring->material);  // each fills by itself
        ring->SetTexture(area);
    }
    HideGUI();
}

void QTEGui::EnableHPBar(const NavPointEnemyController& enemy) {
    enemyPlate->SetActive(true);
    enemyName->SetText(enemy.stats.name);
    EnemyTypeIcon::SetImage(*typeIcon, enemy.stats.type);
    UpdateHP(enemy.health.Share());
}

void QTEGui::ShowQteGUI(bool canBeWon, bool explains) {
    // A call while it is already on view keeps the timers, so an attacker that can't be beaten,
    // shown by SetCurrentEnemy and again by TapPhase, doesn't fade in twice.
    if (!all->Owner().IsActive() || isFading) appeared = blink = 0;
    all->Owner().SetActive(true);
    isFading = false;
    all->SetAlpha(PartOf(appeared, config.fadeInTime));
    hint->SetActive(explains);
    hopeless->SetActive(!canBeWon);
    aimHolder->Owner().SetActive(canBeWon);
    tapButton->Owner().SetActive(false);
    SetTimeLeft(0);
}

void QTEGui::HideGUI() {
    enemyPlate->SetActive(false);
    HideMarks();
}

void QTEGui::HideMarks() {
    all->Owner().SetActive(false);
    target = nullptr;
}

void QTEGui::FadeGUI(bool isLost) {
    isFading = true;
    fade = 0;
    // This colour stays because FadeGUI comes after the last SetProgress, which would choose it
    // anew.
    if (isLost) rimProgress->SetColour(NamedColour("alarm"));
    const auto pulse = tapButton->Owner().Get<AlphaPulse>();
    pulse->SetParams(false, false, tapFadeTime, 0, 0, 1);
    pulse->ForceFadeOut();
}

void QTEGui::ShowTapButtonGUI() {
    tapAppeared = 0;
    tapButton->Owner().Get<Group>()->SetAlpha(0);
    const auto pulse = tapButton->Owner().Get<AlphaPulse>();
    pulse->SetParams(true, true, tapFadeTime, 0.05f, 0.7f, 1);
    pulse->StartAnim();
}

int QTEGui::TakeTaps() {
    const Input& input = global<Input>();
    int taps = 0;
    for (const char* key : keys) taps += input.TimesDown(key);
    // The mouse is left out because its button is among the keys and would count twice. A key
    // counts wherever the pointer is, a finger when it came down on the button.
    for (const Finger& finger : input.fingers)
        if (finger.id != Finger::Mouse && finger.phase == Finger::Began && tapButton->OnScreen().Holds(finger.at))
            taps += finger.taps;
    return taps;
}

bool QTEGui::IsKeyTapped() {
    return std::ranges::any_of(keys, [](const char* key) { return global<Input>().WentDown(key); });
}

void QTEGui::SetProgress(float itsProgress, float passProgress) {
    progress = itsProgress;
    Fill(rimProgress, progress);
    // The zone is what lies beyond the mark: with passProgress 0.7 it covers 0.3 of the ring.
    Fill(successZone, 1 - passProgress);
    const bool isEnough = progress >= passProgress;
    rimProgress->SetColour(isEnough ? config.progressBarSuccessColor : config.progressBarNormalColor);
}

void QTEGui::SetTimeLeft(float part) { Fill(timeLeft, 1 - part); }

void QTEGui::Surround(const Ref<Object>& itsTarget, const Ref<Camera>& itsLens) {
    target = itsTarget;
    lens = itsLens;
    // Without a former place the next LateFrame puts the ring straight on the new target instead
    // of letting it glide over from the old one.
    ringPlace.reset();
    ringVelocity = {};
}

void QTEGui::LateFrame() {
    if (!target) return;
    const Vec3 seen = lens->ToScreen(target->Position());
    const Area ring = aimHolder->OnScreen(), picture = Owner().Get<Rectangle>()->OnScreen();
    const Vec2 half = (ring.high - ring.low) * 0.5f;  // all of the ring stays in the picture, between the words
    const float bottom = hint->IsActive() ? hint->Get<Rectangle>()->OnScreen().high.y : picture.low.y;
    const float top = enemyPlate->Get<Rectangle>()->OnScreen().low.y;
    const Vec3 wanted{Clamp(seen.x, picture.low.x + half.x, picture.high.x - half.x),
                      Clamp(seen.y, bottom + half.y, top - half.y), 0};
    const float damp = isFading ? config.aimFollowDamp : 0.05f;
    ringPlace = ringPlace ? Smooth(*ringPlace, wanted, ringVelocity, damp, FrameTime()) : wanted;
    aimHolder->MoveTo({ringPlace->x, ringPlace->y});
}

void QTEGui::Beat() { beat = 1; }

void QTEGui::Frame() {
    const float time = TimeManager::GetDeltaTime(Timelines::Global);
    fade += time;
    appeared += time;
    tapAppeared += time;
    const float gone = isFading ? PartOf(fade, config.showAnimsTime) : 0;
    // PartOf returns exactly 1 once the time is up, so this comparison is met. The ring is gone by
    // then, but the button may still be fading: in that case the group stays on and the other
    // parts are switched off singly.
    if (gone == 1) {
        if (!tapButton->Owner().IsActive()) return HideMarks();
        for (const Ref<Object>& shown : {hint, hopeless, Ref<Object>(&aimHolder->Owner())}) shown->SetActive(false);
        target = nullptr;
    }
    all->SetAlpha(PartOf(appeared, config.fadeInTime));
    const float button = isFading ? tapButtonFadeConfig.SizeAfter(fade) : tapButtonConfig.SizeAfter(tapAppeared);
    tapButton->Owner().scale = {button, button, 1};
    const float shrunk = config.fadeAnim.keys.empty() ? gone : config.fadeAnim.At(gone);
    // At half progress, sizes 1 and 1.1 give 1.05, and a fresh tap adds 0.06, so 1.11. The last
    // factor takes ring and beat down to nothing together.
    const float size = (Blend(config.minSize, config.maxSize, progress) + 0.06f * beat) * (1 - shrunk);
    aimHolder->Owner().scale = {size, size, 1};
    beat = std::max(0.f, beat - FrameTime() / 0.08f);
    blink = std::fmod(blink + FrameTime(), 0.6f);  // also in a pause
    hopeless->Get<Group>()->SetAlpha(blink < 0.3f ? 1 : 0);
}

void QTEGui::UpdateHP(float part) {
    constexpr float leastSeen = 0.04f;  // of one that lives
    // A living enemy with 0.01 of its health still shows 0.04 of the bar, so an empty bar means
    // that it is dead.
    hpBar->SetFill(part > 0 ? std::max(part, leastSeen) : 0);
}

}
