// Counts whole real seconds down on a label, and tells them.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "game/ui/IHideable.h"

namespace game {

using namespace engine;

class StringLabelTMP;

class TimerUpdater : public Component, public IHideable {
public:
    enum class Format { DH_HMS_MS_S, DH_HM_MS_S };  // long, or without seconds from an hour on

    Ref<StringLabelTMP> display;  // beside it, when left out; its text's {0} is the time
    Format format = Format::DH_HMS_MS_S;
    bool allowNegative = false;
    bool hideWhenNegative = false;  // else it stays at 0

    void Run(int seconds, Callback<int> onChanged = {});  // the first of them has begun: shows one less
    void SetTimer(int seconds);                           // shown, but standing still
    void Resume();
    void Stop();
    void Disable();
    void TickDown();

    int SecondsRemaining() const { return secondsRemaining; }
    std::string GetTimeFormat() const;
    void Register(Callback<int> listener) { onTimerChanged.Add(std::move(listener)); }
    void Deregister(const Callback<int>& listener) { onTimerChanged.Remove(listener); }

    void Show() override;
    void Hide() override;
    DESCRIBED(TimerUpdater)

protected:
    void Created() override;

private:
    void RefreshDisplay();

    int secondsRemaining = 0;
    double endsAt = 0;  // real time of the engine's clock
    Event<int> onTimerChanged;
};
ENUM_NAMES(TimerUpdater::Format, DH_HMS_MS_S, DH_HM_MS_S)

}
