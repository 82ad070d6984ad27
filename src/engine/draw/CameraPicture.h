// What one camera draws in a frame, in steps, so that all of them can take the same step together: what they see is
// found first, then come all shadows, then the pictures. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"

namespace engine {

struct ShadowMap;

class CameraPicture {
public:
    // `comesAgain`: what its shaders can't draw yet may be left out.
    CameraPicture(const Camera& camera, bool comesAgain, PicturePart part = {});
    void DrawShadows();  // beforehand, unless another camera's wait on the same map
    void KeepShadows();  // those of the frame before
    void Draw();
    bool LiesOver(const CameraPicture& below) const;  // a rifle over the land
    // Draws both into an empty picture. Its own solids come first: they hide much, the less of the other is drawn.
    void DrawOver(CameraPicture& below);

private:
    void Begin();
    void Begin(const ShadowMap* shadowsOnIt);  // none: all lies in the sun
    void DrawRest();
    static void End();

    const Camera& camera;
    const bool comesAgain;
    const std::vector<Renderer*> seen;
    const Resource<Texture> picture;
    ShadowMap* const shadow;
    const PicturePart part;  // that is looked at
    DrawList list;
};

}
