// Pictures of single rifles and clothes for the menu. One is taken in each frame once their page stands, so that a page
// full of them opens without a stop; until its turn a picture is clear.
#pragma once

#include "game/foundation/SingleInstances.h"

#include "engine/draw/Texture.h"

#include <deque>
#include <functional>

namespace game {

class ModelPictures : public PersistentComponent<ModelPictures> {
public:
    using MakePlace = std::function<Ref<Object>()>;  // with a "Camera"; it goes when the picture is taken

    static Resource<Texture> Take(MakePlace makePlace, int width, int height);
    DESCRIBED(ModelPictures)

protected:
    void Frame() override;

private:
    struct Order {
        MakePlace makePlace;
        Resource<Texture> picture;
        unsigned firstFrame;  // when it may be taken
    };
    std::deque<Order> orders;
    Resource<Texture> drawn;  // one for all, since smooth edges take much memory
};

}
