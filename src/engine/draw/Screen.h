// The picture of each frame: what all cameras see, then what is painted over it. In a window it is drawn each frame;
// without one only when somebody looks.
#pragma once

#include "engine/draw/Texture.h"

namespace engine {

class Screen {
public:
    // Somebody may look later: Camera::Render draws at once. Off in tests of game logic, which need no graphics card.
    bool isWatched = false;

    const Resource<Texture>& Picture();  // in the device's size
    void Draw();

private:
    Resource<Texture> picture;
};

Pixels TakePicture();  // of the frame as it stands now

}
