// Parts of the interface that answer to touches in a way of their own.
#include "engine/canvas/Graphics.h"
#include "engine/core/Binding.h"
#include "engine/core/Curve.h"
#include "engine/draw/Material.h"
#include "engine/input/Input.h"
#include "game/foundation/Global.h"
#include "game/hud/AbstractButton.h"
#include "game/moments/QTEGui.h"
#include "game/ui/EscapeButtonHandler.h"

#include <algorithm>

namespace game {

namespace {

class StepSwapper : public Component {  // the next press, wherever it is, leads on; then it waits to be armed again
public:
    void Enable() { isArmed = true; }
    void Disable() { isArmed = false; }

protected:
    void Enabled() override { Enable(); }
    void Frame() override {
        // While input is disabled presses are passed over, but it stays armed for the first one
        // afterwards.
        if (!isArmed || !global<Global>().InputEnabled() || !IsPressed()) return;
        // Disarmed before the actions run, because one of them may call Enable for the next step;
        // the other way round, that would be undone at once.
        isArmed = false;
        CallAll(actionToRun);
    }

private:
    bool IsPressed() const {
        const Input& input = global<Input>();
        // Only a finger that has just come down counts, not one that still rests there from the
        // step before.
        const bool isTouched = std::ranges::find(input.fingers, Finger::Began, &Finger::phase) != input.fingers.end();
        if (isTouched || input.WentDown("mouse left")) return true;
        // If the press that leads back falls into the same frame as another key, neither counts.
        return checkAnyKey && !input.KeysThatWentDown().empty() && !EscapeButtonHandler::WentDown();
    }

    std::vector<Binding> actionToRun;
    bool checkAnyKey = true;  // but the one that leads back; else only a touch counts
    bool isArmed = false;
    DESCRIBED(StepSwapper)
};
DESCRIBE(StepSwapper, Component) {
    FIELDS(actionToRun, checkAnyKey);
    UNSAVED(isArmed);
    OPERATIONS(Enable, Disable);
}

class SingleFingerButton : public AbstractButton {  // a second finger on it does nothing
public:
    void Clicked(Vec2 touchPos, int fingerId) override {
        // The first finger holds the button until its own release; Clicked from others is dropped
        // until then.
        if (lastfingerId) return;
        lastfingerId = fingerId;
        OnClick(touchPos);
    }
    void Released(Vec2 /*touchPos*/, int fingerId) override {
        // The release of a finger that was turned away must not free the button for the one still
        // on it.
        if (lastfingerId == fingerId) lastfingerId.reset();
    }
    void OnClick(Vec2 /*touchPos*/) override { CallAll(onClick); }

protected:
    void Created() override { holding = Holding::Place; }

private:
    std::vector<Binding> onClick;
    // Empty while no finger is on it, so that a finger with the number 0 can be told from none.
    std::optional<int> lastfingerId;
    DESCRIBED(SingleFingerButton)
};
DESCRIBE(SingleFingerButton, AbstractButton) { FIELDS(onClick); }

// It keeps two values: progress takes each push at once, and smoothValue runs after it. The
// picture, the colour and the result all go by smoothValue, so the player is judged by what is
// seen.
class QTEBar : public Component {  // taps fill it while it empties; or it fills by itself and is stopped at its mark
public:
    void StartMultiTap(float successValue) { Begin(false, successValue, most); }
    // Here the bar fills in Frame without taps; the caller calls End to stop it and then asks
    // GetResult.
    void StartSingleTap(float startPos, float endPos) { Begin(true, startPos, endPos); }
    void MoveTowards() { AddForce(clickForce); }
    void AddForce(float amount) {
        progress = Clamp(progress + amount, 0, most);
        smoothValue = Smooth(smoothValue, progress, velocity, damp, FrameTime());
        Draw();
    }
    bool GetResult() const { return smoothValue >= passSectionStart; }
    void End() { isRunning = false; }
    // End comes before Draw: on a running bar whose mark starts at 0, the empty bar would already
    // count as passed and be coloured so.
    void Reset() {
        End();
        progress = smoothValue = velocity = 0;
        Draw();
    }
    void Show() { Owner().SetActive(true); }
    void Hide() {
        Reset();
        Owner().SetActive(false);
    }

protected:
    void Created() override { Draw(); }
    void Frame() override {
        if (!isRunning) return;
        const float step = descreaseSpeed * FrameTime();
        // With a speed of 2 and a frame of 0.02 s, step is 0.04. A single tap bar gains 0.01, half
        // a bar a second. The other loses 0.012 without a curve, 0.6 a second, so at 0.2 a tap it
        // takes three taps a second to hold it.
        AddForce(isSingle ? step / 4 : -step * (forceCurve.keys.empty() ? 0.3f : forceCurve.At(smoothValue)));
    }

private:
    // Somewhat more than full. Draw shows 1 at most, so a bar tapped up to the limit looks full
    // for a moment longer while it empties.
    static constexpr float most = 1.1f;

    // Sets the mark but leaves progress as it is; Reset or Hide is what empties the bar between
    // two rounds.
    void Begin(bool single, float from, float to) {
        Show();
        isSingle = single;
        isRunning = true;
        passSectionStart = from;
        mark->anchorMin.x = Clamp(from, 0, 1);
        mark->anchorMax.x = Clamp(to, 0, 1);
        mark->Changed();
    }
    void Draw() {
        bar->SetFill(Clamp(smoothValue, 0, 1));
        bar->SetColour(isRunning && GetResult() ? Colour() : normalColor);
    }

    Ref<Image> bar;
    Ref<Rectangle> mark;
    Curve forceCurve;  // how fast it empties, by how full it is
    float descreaseSpeed = 2, clickForce = 0.2f, damp = 0.1f;
    Colour normalColor{0.95f, 0.66f, 0.23f, 1};
    bool isSingle = false, isRunning = false;
    float progress = 0, smoothValue = 0, velocity = 0;
    float passSectionStart = 0;
    DESCRIBED(QTEBar)
};
DESCRIBE(QTEBar, Component) {
    FIELDS(bar, mark, forceCurve, descreaseSpeed, clickForce, damp, normalColor);
    UNSAVED(smoothValue);
    OPERATIONS(StartMultiTap, StartSingleTap, MoveTowards, AddForce, End, Reset, Show, Hide);
}

class QTECircle : public Component {  // closes in on its mark; who shoots once it fits has done well
public:
    // isClosing must be set before Frame is called, which otherwise returns at once. The call
    // itself shows the circle at its new size right away, instead of one frame later.
    void ShowPart2Circle(float wantedSize) {
        desiredSize = wantedSize;
        time = 0;
        isClosing = true;
        Show(mark, desiredSize);
        ShowShootButton();
        Frame();
    }
    void Shoot() {
        if (!isClosing) return;
        // This also stops Frame, which would paint over the colour that tells the result. A second
        // shot in the same round does nothing.
        isClosing = false;
        // With a desired size of 0.4 and a tolerance of 0.1, a radius up to 0.44 passes. Only too
        // large a circle fails.
        SetPart2SuccessZoneColor(radius <= desiredSize * (1 + tolerance));
        shootButton->SetActive(false);
    }
    void SetPart2SuccessZoneColor(bool success) { circle->SetColour(success ? passColor : baseColor); }

protected:
    void Created() override {
        Pixels white(1, 1);
        std::ranges::fill(white.bytes, 255);
        for (const Ref<RawImage>& ring : {circle, mark}) {
            ring->material = std::make_shared<Material>(*ring->material);  // each has a size of its own
            ring->SetTexture(Texture::Make(white));
            // Size 0 switches the ring off until a round begins.
            Show(ring, 0);
        }
        shootButton->SetActive(false);
    }
    void Frame() override {
        if (!isClosing) return;
        // Stops at 1 but does not end the round: the circle rests at its last size, and isClosing
        // stays on until the shot.
        time = std::min(time + FrameTime() / showAnimTime, 1.f);
        radius = desiredSize * Blend(2, 1, sizeAnim.keys.empty() ? time : sizeAnim.At(time));
        Colour colour = Blend(baseColor, passColor, colorAnim.keys.empty() ? time : colorAnim.At(time));
        // Fades in over the first half of the time, and no further than the alpha of baseColor: at
        // 0.25 it is 0.5.
        colour.a = std::min(2 * time, baseColor.a);
        circle->SetColour(time < 1 ? colour : baseColor);
        Show(circle, radius);
    }

private:
    static void Show(const Ref<RawImage>& ring, float size) {
        ring->SetEnabled(size > 0);
        ring->material->values.Set("_Radius", size);
        ring->Changed();
    }
    void ShowShootButton() {
        shootButton->SetActive(true);
        // A Grow left from the round before would go on writing its own scale and alpha to the
        // same button.
        StopAll();
        Start(Grow());
    }
    Sequence Grow() {
        constexpr float fadeTime = 0.5f;
        const auto group = shootButton->Get<Group>();
        // Size and alpha are set before the end is checked, so the last pass leaves both at their
        // final values. It runs for the longer of the two times, since either may end first.
        for (float grown = 0;; grown += FrameTime()) {
            const float size = shootButtonConfig.SizeAfter(grown);
            shootButton->scale = {size, size, 1};
            if (group) group->SetAlpha(std::min(grown / fadeTime, 1.f));
            if (grown >= std::max(shootButtonConfig.fadeInTime, fadeTime)) co_return;
            co_await NextFrame();
        }
    }

    Ref<RawImage> circle, mark;
    Ref<Object> shootButton;
    TapButtonConfig shootButtonConfig{2.5f, 1.4f, 1};
    Curve sizeAnim, colorAnim;  // evenly when left out
    float showAnimTime = 1.5f, tolerance = 0.1f;
    Colour baseColor{0.95f, 0.66f, 0.23f, 1}, passColor{0.37f, 0.75f, 0.48f, 1};
    float desiredSize = 0, radius = 0, time = 0;
    bool isClosing = false;
    DESCRIBED(QTECircle)
};
DESCRIBE(QTECircle, Component) {
    FIELDS(circle, mark, shootButton, shootButtonConfig, sizeAnim, colorAnim, showAnimTime, tolerance, baseColor,
           passColor);
    UNSAVED(radius, isClosing);
    OPERATIONS(ShowPart2Circle, Shoot, SetPart2SuccessZoneColor);
}

}

}
