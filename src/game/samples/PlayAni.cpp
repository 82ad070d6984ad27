// A stroke of claws over something, with what flies off it.
#include "engine/animation/ClipPlayer.h"
#include "engine/draw/Particles.h"
#include "game/foundation/SingleInstances.h"

namespace game {

// Example plays the stroke and Reset hides it again. The clip gets a head start of 0.1 seconds
// before its sprite is shown and the debris flies; any of the three debris may be left out. The
// clip's object must also carry a SpriteRenderer.
class PlayAni : public SceneComponent<PlayAni> {
public:
    Sequence Example() {
        animation->SetEnabled(true);
        animation->Play("Clawn_anim");
        co_await Seconds(0.1f);
        animation->Owner().Get<SpriteRenderer>()->SetEnabled(true);
        for (const Ref<Particles>& debris : {debris1, debris2, debris3})
            if (debris) debris->Play();
        co_await NextFrame();
    }
    void Reset() {
        animation->SetEnabled(false);
        animation->Owner().Get<SpriteRenderer>()->SetEnabled(false);
    }

private:
    Ref<ClipPlayer> animation;
    Ref<Particles> debris1, debris2, debris3;
    DESCRIBED(PlayAni)
};
DESCRIBE(PlayAni, Component) {
    FIELDS(animation, debris1, debris2, debris3);
    OPERATIONS(Example, Reset);
}

}
