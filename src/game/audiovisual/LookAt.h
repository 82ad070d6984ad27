// Keeps its object turned to another one.
#pragma once

#include "game/Precompiled.h"

namespace game {

class LookAt : public Component {
public:
    void SetPoint(const Ref<Object>& wanted);  // turns to it at once

protected:
    void LateFrame() override;

private:
    Ref<Object> point;
    DESCRIBED(LookAt)
};

}
