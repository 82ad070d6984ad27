// A tip on a loading screen, another one each time.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Label;
}

namespace game {

class Hint : public Component {
public:
    void RandomHint();
    DESCRIBED(Hint)

private:
    Ref<Label> hint;
};

}
