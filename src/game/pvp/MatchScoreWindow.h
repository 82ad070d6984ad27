// How the match stands, while a key asks for it or the player is down: then also when he is back, and the way back for
// diamonds.
#pragma once

#include "game/Precompiled.h"

#include "engine/input/Input.h"

namespace game {

class GenericItemList;
class StringLabelTMP;
class UIButton;

class MatchScoreWindow : public Component {
public:
    void ShowWindow();
    void HideWindow();
    void InstantRespawnPlayer();
    DESCRIBED(MatchScoreWindow)

protected:
    void Created() override;
    void Frame() override;

private:
    static bool Stands();
    void Refresh();

    Ref<Object> window;
    Ref<GenericItemList> content;
    Ref<StringLabelTMP> respawnTimerTMP;
    Ref<UIButton> respawnButton;
    bool isAsked = false;  // by the key
    Input::Device shownFor = Input::Desk;
};

}
