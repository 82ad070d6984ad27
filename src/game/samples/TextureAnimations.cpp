// Pictures on surfaces that move by themselves: a texture that scrolls, a flip-book, a band of light.
#include "engine/draw/Renderer.h"

#include <cmath>

namespace game {

namespace {

void ShowPart(ShaderValues& values, Vec2 size, Vec2 corner) {
    values.Set("_MainTex_ST", Vec4{size.x, size.y, corner.x, corner.y});
}

class AnimatedTextureOffsets : public Component {
protected:
    void Created() override {
        const auto sprite = Owner().Get<SpriteRenderer>();
        if (!sprite || !sprite->picture || sprite->picture->repeats) return;
        sprite->picture->repeats = true;
        sprite->picture->Replace(sprite->picture->Read());  // others may have drawn it already
    }
    void Started() override {
        const Vec4 shown = Owner().Get<Renderer>()->OwnMaterial().values.Get("_MainTex_ST", Vec4{1, 1, 0, 0});
        size = {shown.x, shown.y};
        currentOffset = {shown.z, shown.w};
        CallLater(&AnimatedTextureOffsets::DoFrame, 0.001f, 1 / fps);
    }

private:
    void DoFrame() {
        const auto wrapped = [](float x) { return x - std::floor(x); };
        currentOffset = {wrapped(currentOffset.x + offsetSpeed.x), wrapped(currentOffset.y + offsetSpeed.y)};
        ShowPart(Owner().Get<Renderer>()->OwnMaterial().values, size, currentOffset);
    }

    Vec2 offsetSpeed;          // of each step
    Vec2 size, currentOffset;  // of the part that is shown; at first as the material has it
    float fps = 1;
    DESCRIBED(AnimatedTextureOffsets)
};
DESCRIBE(AnimatedTextureOffsets, Component) {
    FIELDS(offsetSpeed, fps);
    UNSAVED(currentOffset);
    OPERATIONS(DoFrame);
}

// Cells of one texture, from the upper left one, row by row. All that share its material show the same one.
class AnimatedTextureUV : public Component {
public:
    void Play() {
        if (!playOnAwake || Owner().IsActive()) Begin();
        else Owner().SetActive(true);
    }
    void Stop(bool hide) {
        Component::Stop(run);
        if (hide) Owner().SetActive(false);
    }
    void SetFrame(int shown) {
        const int columns = std::max(colCount, 1);
        const Vec2 size = CellSize();
        ShowPart(SharedValues(), size, {size.x * float(shown % columns), 1 - size.y - size.y * float(shown / columns)});
    }

protected:
    void Created() override {  // now: once it is drawn, a renderer without a material has that of all sprites
        const Renderer& renderer = *Owner().Get<Renderer>();
        if (!renderer.materials.empty()) material = renderer.materials.front();
        const Vec4 shown = SharedValues().Get("_MainTex_ST", Vec4{1, 1, 0, 0});
        ShowPart(SharedValues(), CellSize(), {shown.z, shown.w});  // the material's cell until it plays
    }
    void Enabled() override {
        if (playOnAwake) Begin();
    }
    void Disabled() override { Component::Stop(run); }

private:
    Vec2 CellSize() const { return {1.f / float(std::max(colCount, 1)), 1.f / float(std::max(rowCount, 1))}; }
    ShaderValues& SharedValues() const {
        return material ? material->values : Owner().Get<Renderer>()->OwnMaterial().values;
    }
    void Begin() {
        Component::Stop(run);  // two at once would turn twice as fast
        run = Start(ShowCells());
    }

    Sequence ShowCells() {
        do {
            for (index = 0; index < totalCells;) {
                SetFrame(index);
                frameProgress += FrameTime() * float(fps);
                const float whole = std::floor(frameProgress);
                frameProgress -= whole;
                index += int(whole);
                co_await NextFrame();
            }
        } while (loop && totalCells > 0);
        Owner().SetActive(false);
    }

    int colCount = 4, rowCount = 4, totalCells = 4;
    int fps = 10;  // cells a second
    bool loop = false, playOnAwake = false;
    Resource<Material> material;
    int index = 0;
    float frameProgress = 0;  // of a cell: the next frame goes on with it
    Run run;
    DESCRIBED(AnimatedTextureUV)
};
DESCRIBE(AnimatedTextureUV, Component) {
    FIELDS(colCount, rowCount, totalCells, fps, loop, playOnAwake);
    UNSAVED(index, frameProgress);
    OPERATIONS(Play, Stop, SetFrame);
}

class ShineSweep : public Component {  // over a material with the shader "shine"
public:
    void StartShining() {
        CancelCalls(&ShineSweep::StartShining);
        Stop(sweep);  // else one would cut the other short, again and again
        isShining = true;
        sweep = Start(Sweep());
    }
    void StopShining() {
        if (sweep.IsRunning()) return;  // what is under way goes on
        CancelCalls(&ShineSweep::StartShining);
        isShining = false;
    }

protected:
    void Enabled() override {
        if (isShining) StartShining();
    }
    void Disabled() override { CancelCalls(&ShineSweep::StartShining); }

private:
    Sequence Sweep() {
        constexpr float start = 1.4f, outOfView = -0.4f, rest = 3;
        Renderer& renderer = *Owner().Get<Renderer>();
        for (float passed = 0; passed < shineTime; passed += FrameTime()) {
            renderer.OwnMaterial().values.Set("_Progress", start - passed / shineTime * start);
            co_await NextFrame();
        }
        renderer.OwnMaterial().values.Set("_Progress", outOfView);
        isShining = !stop;
        if (isShining) CallLater(&ShineSweep::StartShining, rest);
    }

    float shineTime = 1;
    bool stop = false;       // after the first one
    bool isShining = false;  // also while it rests, or is switched off
    Run sweep;
    DESCRIBED(ShineSweep)
};
DESCRIBE(ShineSweep, Component) {
    FIELDS(shineTime, stop);
    OPERATIONS(StartShining, StopShining);
}

}

}
