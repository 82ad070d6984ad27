// Things that look different under heat vision. InfraVisionHelper calls all in the scene when it is switched.
#pragma once

namespace game {

class InfraMatChanger {
public:
    virtual ~InfraMatChanger() = default;
    virtual void InfraOn() = 0;
    virtual void InfraOff() = 0;
};

}
