// Shows the main target of a mission before the hunt begins: alive, in the map's own light, at the place that the map
// keeps for it.
#pragma once

#include "engine/draw/Camera.h"
#include "game/Precompiled.h"

namespace game {

class DinoPresentation : public Component {
public:
    void PrepareShowcase(const Ref<Object>& enemyTemplate);
    void HideShowcase();
    DESCRIBED(DinoPresentation)

protected:
    void Destroyed() override { HideShowcase(); }
    void Frame() override;

private:
    void StandAt(const Ref<Object>& place);
    static void SetMist(float more);
    bool IsInView() const;  // nothing of the map stands before it

    Ref<Camera> camera;
    float mist = 0.003f;  // a metre, besides the map's own
    Ref<Object> shown;
    Vec3 lookAt, base;
    float distance = 7;
    double since = 0;
};

}
