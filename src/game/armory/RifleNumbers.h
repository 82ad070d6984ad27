// What a rifle on offer can do, beside the one in his hands.
#pragma once

#include "game/Precompiled.h"

namespace game {

using namespace engine;

class Gun;
class StringLabelTMP;

class RifleNumbers : public Component {
public:
    void Show(const Gun& gun);
    DESCRIBED(RifleNumbers)

private:
    std::vector<Ref<StringLabelTMP>> labels;
};

}
