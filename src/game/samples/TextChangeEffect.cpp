// Counts a text's number to another one:
//
//     TextChangeEffect: {animCurve: [[0, 0, 1, 1], [1, 1, 1, 1]], animTime: 2, useNumberFormat: true}
//     clicks: "Gold:StartAnim(0, 1500, <sprite=3>)"
#include "engine/core/Curve.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/CoroutineManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

class TextChangeEffect : public Component {  // stands beside a StringLabelTMP
public:
    void StartAnim(int from, int to, std::string suffix) {  // the suffix follows each number: a unit, an icon
        StopAnim();
        counting = CoroutineManager::LaunchCoroutine(Count(from, to, std::move(suffix)));  // also while it is hidden
    }
    void StopAnim() { CoroutineManager::StopC(counting); }

protected:
    void Destroyed() override { StopAnim(); }

private:
    Sequence Count(int from, int to, std::string suffix) {
        const Ref<StringLabelTMP> label = Owner().Get<StringLabelTMP>();
        const auto show = [&](int number) {
            if (label)
                label->RefreshText((useNumberFormat ? ToStringCurrency(number) : std::to_string(number)) + suffix);
        };
        for (float t = 0; t < 1; t += TimeManager::GetDeltaTime(Timelines::Global) / animTime) {
            const float part = Clamp(animCurve.At(t), 0, 1);
            show(int(float(from) + (float(to) - float(from)) * part));
            co_await NextFrame();
        }
        show(to);
    }

    Curve animCurve{{{0, 1}, {1, 1}}};  // how far it has come after this part of the time; at once by default
    float animTime = 1;
    bool useNumberFormat = false;  // 1 500
    Run counting;
    DESCRIBED(TextChangeEffect)
};
DESCRIBE(TextChangeEffect, Component) {
    FIELDS(animCurve, animTime, useNumberFormat);
    OPERATIONS(StartAnim, StopAnim);
}

}
