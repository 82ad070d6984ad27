// Components that are drawn.
#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"

namespace engine {

class Renderer : public Component {
public:
    std::vector<Resource<Material>> materials;  // one for each part of its mesh; shared with all who name them
    ShaderValues values;                        // of this renderer alone
    bool castsShadow = true;
    int order = 0;  // among those of the same queue: higher is later

    Material& OwnMaterial(int part = 0);  // replaces the shared one by a copy on first use
    virtual Box WorldBounds() const = 0;
    bool IsVisible() const;  // in the picture of any camera of the last frame
    DESCRIBED(Renderer)
};

class MeshRenderer : public Renderer {
public:
    Resource<Mesh> mesh;
    Box WorldBounds() const override;
    DESCRIBED(MeshRenderer)
};

// A mesh that follows bones: objects below `skeleton`, found by the mesh's bone names.
class SkinnedRenderer : public Renderer {
public:
    Resource<Mesh> mesh;
    Ref<Object> skeleton;  // its own object when left out
    Box WorldBounds() const override;

    struct Pose {  // in the world, the renderer's scale included; the same that is drawn
        std::vector<Vec3> positions, normals;
    };
    const Pose& CurrentPose();  // worked out at most once a frame and change
    const std::vector<Ref<Object>>& Bones();

private:
    DESCRIBED(SkinnedRenderer)
};

class SpriteRenderer : public Renderer {  // a flat picture in the world
public:
    Resource<Texture> picture;
    Vec2 size{1, 1};
    Colour colour;
    bool facesCamera = false;
    Box WorldBounds() const override;
    DESCRIBED(SpriteRenderer)
};

class LineRenderer : public Renderer {
public:
    std::vector<Vec3> points;
    float startWidth = 0.1f, endWidth = 0.1f;
    Colour startColour, endColour;
    bool isLoop = false, isInWorld = true;
    Box WorldBounds() const override;
    DESCRIBED(LineRenderer)
};

class TextRenderer : public Renderer {  // 3D text
public:
    std::string text, font;
    float height = 1;  // of a line, in metres
    Colour colour;
    Box WorldBounds() const override;
    DESCRIBED(TextRenderer)
};

}
