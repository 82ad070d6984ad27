// What looks otherwise under heat vision. Whoever switches that vision calls all that are in the scene.
#pragma once

namespace game {

class InfraMatChanger {
public:
    virtual ~InfraMatChanger() = default;
    virtual void InfraOn() = 0;
    virtual void InfraOff() = 0;
};

}
