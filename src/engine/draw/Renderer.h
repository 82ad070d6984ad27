// Components that are drawn: by every camera whose mask holds their object's layer.
#pragma once

#include "engine/draw/Mesh.h"
#include "engine/draw/Paint.h"

namespace engine {

class DrawList;

class Renderer : public Component {
public:
    // One for each part of its mesh, shared with all who name them. Where left out, the mesh names its own.
    std::vector<Resource<Material>> materials;
    ShaderValues values;  // of this renderer alone
    bool castsShadow = true;
    int order = 0;               // among those of the same queue: higher is later
    int lightMap = -1;           // of the scene's Air
    Vec4 lightPart{1, 1, 0, 0};  // its size and place on that light map

    Material& OwnMaterial(int part = 0);  // replaces the shared one by a copy on first use
    virtual Box WorldBounds() const = 0;
    bool IsVisible() const { return isVisible; }  // in the picture of any camera of the last frame
    bool IsMirrored() const;                      // by scales below 0

    // For the engine: adds what a camera or the sun sees of it.
    virtual void Draw(DrawList& list) = 0;

protected:
    void TreeChanged() override;
    const Resource<Material>& MaterialOf(int part);
    virtual std::string MaterialName(int /*part*/) const { return "plain"; }  // where `materials` has none

private:
    bool isVisible = false, isListed = false;
    unsigned lastSeen = 0;    // frame
    Box lastBounds;           // of its shadow
    unsigned appeared = 0;    // frame
    bool hasMoved = false;    // since then
    std::vector<bool> isOwn;  // of the materials
    friend struct Visibility;
    friend struct ShadowMap;
    friend class SeenFromHere;
    DESCRIBED(Renderer)
};

class MeshRenderer : public Renderer {
public:
    Resource<Mesh> mesh;
    Box WorldBounds() const override;
    void Draw(DrawList& list) override;

private:
    std::string MaterialName(int part) const override;
    DESCRIBED(MeshRenderer)
};

// A mesh that follows bones: objects below `skeleton`, found by the mesh's bone names.
class SkinnedRenderer : public Renderer {
public:
    Resource<Mesh> mesh;
    Ref<Object> skeleton;              // its own object when left out
    Box WorldBounds() const override;  // holds all that the bones carry
    void Draw(DrawList& list) override;

    struct Pose {  // in the world, the renderer's scale included; the same that is drawn
        std::vector<Vec3> positions, normals;
    };
    const Pose& CurrentPose();  // worked out only when a bone has moved since the last time
    const std::vector<Ref<Object>>& Bones();

private:
    std::string MaterialName(int part) const override;
    struct Skin;
    Skin& FindSkin() const;
    mutable std::shared_ptr<Skin> skin;
    DESCRIBED(SkinnedRenderer)
};

// Flat pictures in the world. Their points are worked out for each camera that sees them.
class FlatRenderer : public Renderer {
protected:
    FlatRenderer() { castsShadow = false; }
    std::string MaterialName(int /*part*/) const override { return "sprite"; }
    void Show(DrawList& list, const Texture* picture);  // what stands in `flat`
    PaintMesh flat;                                     // in the world's axes
};

class SpriteRenderer : public FlatRenderer {
public:
    Resource<Texture> picture;
    Vec2 size{1, 1};
    Colour colour;
    bool facesCamera = false;
    Box WorldBounds() const override;
    void Draw(DrawList& list) override;
    DESCRIBED(SpriteRenderer)
};

class LineRenderer : public FlatRenderer {  // a band that turns its width to the camera
public:
    std::vector<Vec3> points;
    float startWidth = 0.1f, endWidth = 0.1f;
    Colour startColour, endColour;
    Resource<Texture> picture;  // from the start to the end
    bool isLoop = false, isInWorld = true;
    Box WorldBounds() const override;
    void Draw(DrawList& list) override;
    DESCRIBED(LineRenderer)
};

}
