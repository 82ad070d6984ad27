// The numbers of a rifle on offer beside those of the equipped one.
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
