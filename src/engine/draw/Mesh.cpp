/*
 * Finds a mesh in its model file, and drops what was worked out from a mesh once its lists change.
 */
#include "engine/draw/Mesh.h"

#include "engine/draw/ModelFile.h"

#include <stdexcept>

namespace engine {

std::shared_ptr<Mesh> Mesh::Load(const std::string& name) {
    // Without a colon this is the whole length, and the first mesh of the model is taken.
    const std::size_t colon = std::min(name.find(':'), name.size());
    const Resource<ModelFile> model(name.substr(0, colon));
    if (!model) return {};
    for (const std::shared_ptr<Mesh>& mesh : model->meshes)
        if (colon == name.size() || mesh->name == name.substr(colon + 1)) return mesh;
    throw std::runtime_error("models/" + name.substr(0, colon) + ".glb has no mesh '" + name.substr(colon + 1) + "'");
}

void Mesh::Changed() {
    if (!positions.empty()) bounds = {positions[0], positions[0]};
    for (const Vec3 position : positions) bounds.Include(position);
    // DrawOrder::Of and Card::Of make these again when next asked.
    order.reset();
    card.reset();
}

}
