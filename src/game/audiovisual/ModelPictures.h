// Pictures of single rifles and clothes for the menu. One is taken in each frame, so that a page full of them opens
// without a stop; until its turn a picture is clear.
#pragma once

#include "game/foundation/SingleInstances.h"

#include "engine/draw/Texture.h"

#include <deque>

namespace game {

class ModelPictures : public PersistentComponent<ModelPictures> {
public:
    // By the place's "Camera". The place goes afterwards.
    Resource<Texture> Take(const Ref<Object>& place, int width, int height);
    DESCRIBED(ModelPictures)

protected:
    void Frame() override;

private:
    void TakeNext();

    std::deque<Ref<Object>> places;
    unsigned lastTaken = 0;  // frame
};

}
