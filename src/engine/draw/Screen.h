// The picture of each frame: what all cameras see, then what is painted over it. In a window it is drawn each frame;
// without one only when somebody looks.
#pragma once

#include "engine/draw/Texture.h"

namespace engine {

struct Screen {
    Resource<Texture> picture;  // of the last frame that was drawn, in the device's size

    void Draw();
};

Pixels TakePicture();  // of the frame as it stands now

}
