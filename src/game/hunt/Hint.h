// A tip on a loading screen, another one each time.
#pragma once

#include "game/Precompiled.h"

namespace game {

class StringLabelTMP;

class Hint : public Component {
public:
    void RandomHint();
    DESCRIBED(Hint)

private:
    Ref<StringLabelTMP> hint;
};

}
