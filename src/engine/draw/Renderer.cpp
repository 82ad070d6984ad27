/*
 * Keeps renderers listed for drawing, finds their materials and hands the parts of meshes to a
 * DrawList. Material slots are filled only when first asked for: MaterialOf asks the virtual
 * MaterialName for a name where none was given, and OwnMaterial builds on it to swap a shared
 * material for a private copy.
 */
#include "engine/draw/DrawList.h"

#include "engine/core/Describe.h"

namespace engine {

DESCRIBE(Renderer, Component) { FIELDS(materials, castsShadow, order, lightMap, lightPart); }

void Renderer::TreeChanged() {
    Drawn& drawn = global<Drawn>();
    Drawn::Keep(drawn.renderers, *this, isListed);
    if (isVisible && !isListed && IsAlive()) drawn.switchedOff.emplace_back(*this);
}

// The reference points into materials, so it holds only until that list grows.
const Resource<Material>& Renderer::MaterialOf(int part) {
    const std::size_t place = std::size_t(part);
    if (materials.size() <= place) materials.resize(place + 1);
    if (!materials[place]) materials[place] = Resource<Material>(MaterialName(part));
    if (!materials[place]) materials[place] = std::make_shared<Material>();  // it has no file, or a faulty one
    return materials[place];
}

Material& Renderer::OwnMaterial(int part) {
    const std::size_t place = std::size_t(part);
    const Resource<Material>& shared = MaterialOf(part);
    if (isOwn.size() <= place) isOwn.resize(place + 1);
    const bool isFromFile = !shared.Name().empty();  // given since the last copy was made
    // The copy is finished before the slot that shared refers to is overwritten.
    if (!isOwn[place] || isFromFile) materials[place] = std::make_shared<Material>(*shared);
    isOwn[place] = true;
    return *materials[place];
}

// Gives the upright box around the turned one: absolute values add up the greatest reach along an
// axis. Half sizes of 2, 1, 1 become 1, 2, 1 after a quarter turn about z.
Box Moved(const Box& box, const Matrix& placement) {
    const Vec3 middle = placement.Point(box.Centre()), half = box.Size() * 0.5f;
    const auto reach = [&](int row) {
        const float* const m = placement.m + row;
        return std::abs(m[0] * half.x) + std::abs(m[4] * half.y) + std::abs(m[8] * half.z);
    };
    const Vec3 around{reach(0), reach(1), reach(2)};
    return {middle - around, middle + around};
}

// Two negative scales cancel out: -1, -1, 1 is a half turn, not a mirroring.
bool Renderer::IsMirrored() const {
    const Vec3 scale = Owner().Scale();
    return scale.x * scale.y * scale.z < 0;
}

static std::string MaterialIn(const Resource<Mesh>& mesh, int part) {
    return mesh && std::size_t(part) < mesh->parts.size() ? mesh->parts[std::size_t(part)].material : "plain";
}

DESCRIBE(MeshRenderer, Renderer) { FIELDS(mesh); }

Box MeshRenderer::WorldBounds() const { return mesh ? Moved(mesh->bounds, Owner().Placement()) : Box(); }

void MeshRenderer::Draw(DrawList& list) {
    if (!mesh) return;
    const Matrix placement = Owner().Placement();
    for (int part = 0; part < int(mesh->parts.size()); ++part)
        list.Add(*this, *MaterialOf(part), *mesh, part, placement);
}

std::string MeshRenderer::MaterialName(int part) const { return MaterialIn(mesh, part); }
std::string SkinnedRenderer::MaterialName(int part) const { return MaterialIn(mesh, part); }

}
