// Before the match: whom the player meets, and the seconds until it starts.
#pragma once

#include "game/Precompiled.h"

namespace game {

class GenericItemList;
class StringLabelTMP;

class PregamesPlayersWindow : public Component {
public:
    void SetTimer(float timer);  // seconds
    DESCRIBED(PregamesPlayersWindow)

protected:
    void Created() override;

private:
    void Refresh();
    Sequence CountDown(float timer);

    Ref<GenericItemList> playersList;
    Ref<StringLabelTMP> startTimerTMP;
    Ref<Object> count, wait;
};

}
