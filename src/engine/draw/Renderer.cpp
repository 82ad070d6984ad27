#include "engine/draw/DrawList.h"

#include "engine/core/Describe.h"

namespace engine {

DESCRIBE(Renderer, Component) { FIELDS(materials, castsShadow, order, lightMap, lightPart); }

void Renderer::TreeChanged() {
    Drawn& drawn = global<Drawn>();
    Drawn::Keep(drawn.renderers, *this, isListed);
    if (isVisible && !isListed && IsAlive()) drawn.switchedOff.emplace_back(*this);
}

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
    if (!isOwn[place] || isFromFile) materials[place] = std::make_shared<Material>(*shared);
    isOwn[place] = true;
    return *materials[place];
}

Box Moved(const Box& box, const Matrix& placement) {
    Box moved;
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 at = placement.Point({corner & 1 ? box.high.x : box.low.x, corner & 2 ? box.high.y : box.low.y,
                                         corner & 4 ? box.high.z : box.low.z});
        if (corner == 0) moved = {at, at};
        moved.Include(at);
    }
    return moved;
}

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
