// Tells the bosses apart that share a model: each has its own colours, size and marks.
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Object.h"
#include "game/Precompiled.h"

namespace game {

class BossLook : public Component {
public:
    struct Look {
        Vec3 colour{1, 1, 1};  // its herd's are multiplied by that
        float size = 1;
        bool hasScars = true;
        bool hasMarks = true;  // what it wears or carries
        DESCRIBED(Look)
    };

    void Show(int enemyID);
    float GetGrowth() const { return model->scale.x; }  // against its herd
    float GetHeadSize() const { return headSize * GetGrowth(); }
    static Resource<Sprite> TakeHead(int enemyID);  // a small picture, once for each; none for an unknown boss
    static Resource<Sprite> TakeHead(int enemyID, int pixels);  // a new one, so wide and high
    DESCRIBED(BossLook)

protected:
    void Created() override;  // as the boss of the mission in play

private:
    Ref<Object> model;
    float headSize = 1;           // metres that its picture shows
    Vec2 headShift;               // of the picture's middle, in such sizes: towards the nose and up
    Dictionary<int, Look> looks;  // by enemy
};

}
