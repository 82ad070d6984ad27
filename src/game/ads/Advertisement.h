// The game's own card where an advertisement would stand: a rifle, and what people say about it, for a few seconds.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class Advertisement : public Popup {
public:
    // Tells `onClosed` once whether it was seen to its end. A rewarded card says what it pays, and asks before it is
    // closed early.
    static void Show(bool isRewarded, const std::string& pays, Callback<bool> onClosed);

    void Leave();
    void EscapeButtonAction() override { Leave(); }

    Ref<Image> rifle, passed;
    Ref<StringLabelTMP> words, seconds, amount;
    Ref<Object> pays;
    DESCRIBED(Advertisement)

private:
    void ShowRifle();
    Sequence Play();

    bool isRewarded = false, isWatched = false;
};

}
