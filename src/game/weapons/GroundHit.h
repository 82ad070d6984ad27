// Where a bullet ends that has met no animal: dust, chips or a splash in the colours of the place, and the sound of it
// as soon as that is back at the player. It stands in a pool of the level.
#pragma once

#include "engine/physics/Physics.h"
#include "game/Precompiled.h"

namespace engine {
class Particles;
class SoundSource;
}

namespace game {

class GroundHit : public Component {
public:
    static bool IsWater(const Hit& place);
    static void Show(const Hit& place, float nearDistance = 110);  // farther away it is heard less

private:
    void Play(const Hit& place, float nearDistance);
    void Grow(float wanted);

    Ref<Particles> dust, chips;  // take the colour of the ground
    Ref<SoundSource> sound;
    float grown = 1;
    DESCRIBED(GroundHit)
};

}
