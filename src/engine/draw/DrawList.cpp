#include "engine/draw/DrawList.h"

#include "engine/draw/Screen.h"

#include <algorithm>
#include <cstddef>
#include <tuple>

namespace engine {

namespace {

struct Copy {  // one of many drawn in a call
    float rows[3][4];
    Vec4 lightPart;
};

// Shared by all draws.
struct CopyBuffer {
    OnCard buffer;
    std::vector<Copy> copies;
};

bool HasValues(const Renderer& renderer) { return !renderer.values.items.empty() || !renderer.values.keywords.empty(); }

}

void DrawList::Put(Item item, Vec3 centre) {
    item.distance = Dot(centre - view.eye, view.ahead);
    (item.material->queue < Material::SeeThrough ? solids : seeThrough).push_back(item);
}

// Shadows need no materials: parts that lie side by side in a mesh become one.
void DrawList::PutMesh(Item item, Vec3 centre) {
    if (!view.isShadow) return Put(item, centre);
    if (!item.material->castsShadow || item.material->queue >= Material::SeeThrough) return;
    if (item.material->values.Get<float>("wind") == 0) item.material = &global<Material>();
    if (!solids.empty()) {
        Item& last = solids.back();
        if (last.renderer == item.renderer && last.arrays == item.arrays && last.material == item.material &&
            last.firstIndex + last.indexCount == item.firstIndex) {
            last.indexCount += item.indexCount;
            return;
        }
    }
    Put(item, centre);
}

void DrawList::Add(const Renderer& renderer, const Material& material, const Mesh& mesh, int part,
                   const Matrix& placement) {
    const Mesh::Part& range = mesh.parts[std::size_t(part)];
    PutMesh({.renderer = &renderer,
             .material = &material,
             .arrays = Mesh::Card::Of(mesh).arrays.Id(),
             .firstIndex = range.firstIndex,
             .indexCount = range.indexCount,
             .placement = placement},
            placement.Point(mesh.bounds.Centre()));
}

void DrawList::Add(const Renderer& renderer, const Material& material, const Mesh& mesh, int part,
                   const PosedCard& posed) {
    const Mesh::Part& range = mesh.parts[std::size_t(part)];
    PutMesh({.renderer = &renderer,
             .material = &material,
             .arrays = posed.arrays.Id(),
             .firstIndex = range.firstIndex,
             .indexCount = range.indexCount},
            renderer.Owner().Position());
}

void DrawList::Add(const Renderer& renderer, const Material& material, const PaintMesh& flat, const Texture* picture) {
    if (flat.points.empty() || view.isShadow) return;
    Put({.renderer = &renderer, .material = &material, .flat = &flat, .picture = picture}, flat.points.front().at);
}

void DrawList::DrawSolids() {
    const auto key = [](const Item& item) {  // the address comes last, so that two runs draw the same picture
        return std::tuple(item.material->queue, item.renderer->order, item.arrays, item.firstIndex, item.material);
    };
    std::stable_sort(solids.begin(), solids.end(), [&](const Item& a, const Item& b) { return key(a) < key(b); });
    Draw(solids);
}

void DrawList::DrawSeeThrough() {
    std::stable_sort(seeThrough.begin(), seeThrough.end(), [](const Item& a, const Item& b) {
        return std::tuple(a.material->queue, a.renderer->order, -a.distance) <
               std::tuple(b.material->queue, b.renderer->order, -b.distance);
    });
    Draw(seeThrough);
}

bool DrawList::Item::IsOneDrawWith(const Item& other) const {
    return !flat && !other.flat && arrays == other.arrays && firstIndex == other.firstIndex &&
           material == other.material && renderer->lightMap == other.renderer->lightMap && !HasValues(*renderer) &&
           !HasValues(*other.renderer);
}

void DrawList::Draw(std::vector<Item>& items) {
    for (std::size_t first = 0, last = 0; first < items.size(); first = last) {
        while (++last < items.size() && items[first].IsOneDrawWith(items[last])) {}
        ++global<Screen>().drawCalls;
        if (items[first].flat) DrawFlat(items[first]);
        else DrawMeshes(&items[first], items.data() + last);
    }
}

void DrawList::DrawFlat(const Item& item) const {
    Paint{.toScreen = view.toScreen,
          .picture = item.picture,
          .material = item.material,
          .values = &item.renderer->values,
          .isHiddenBySolids = item.material->queue < Material::Overlay}
        .Draw(*item.flat);
}

bool DrawList::UseShader(const std::string& name, const Item& item) const {
    const Shader::Lists values = {&item.renderer->values, &item.material->values};
    Shader* shader = Shader::Find(name, "surface", values);
    if (!shader) return false;
    shader->Use();
    shader->SetAll(values);
    shader->Set("toScreen", view.toScreen);
    const auto& airs = global<Drawn>().airs;
    const std::size_t lightMap = std::size_t(item.renderer->lightMap);  // -1: none
    if (!airs.empty() && lightMap < airs.front()->lightMaps.size() && airs.front()->lightMaps[lightMap]) {
        shader->Show("lightMap", *airs.front()->lightMaps[lightMap]);
        shader->Set("hasLightMap", 1.0f);
    }
    return true;
}

static void PutCopies(const std::vector<Copy>& copies) {
    OnCard& buffer = global<CopyBuffer>().buffer;
    if (!buffer) buffer = OnCard(OnCard::Buffer);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Id());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(copies.size() * sizeof(Copy)), copies.data(), GL_STREAM_DRAW);
    for (GLuint part = 0; part < 4; ++part) {
        glEnableVertexAttribArray(5 + part);
        glVertexAttribPointer(5 + part, 4, GL_FLOAT, GL_FALSE, sizeof(Copy),
                              reinterpret_cast<const void*>(part * sizeof(Vec4)));
        glVertexAttribDivisor(5 + part, 1);
    }
}

void DrawList::DrawMeshes(const Item* first, const Item* last) {
    const Material& material = *first->material;
    const std::string& name = view.isShadow ? "shadow" : view.replacement.empty() ? material.shader : view.replacement;
    if (!UseShader(name, *first)) return;

    const bool isSeeThrough = material.queue >= Material::SeeThrough;
    const bool isTwoSided = view.isShadow || material.values.Get<float>("twoSided") > 0;
    (isSeeThrough ? glEnable : glDisable)(GL_BLEND);
    (isTwoSided ? glDisable : glEnable)(GL_CULL_FACE);
    (material.queue < Material::Overlay ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(!isSeeThrough);

    std::vector<Copy>& copies = global<CopyBuffer>().copies;
    copies.clear();
    for (const Item* item = first; item != last; ++item) {
        Copy& copy = copies.emplace_back();
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 4; ++column) copy.rows[row][column] = item->placement.m[column * 4 + row];
        copy.lightPart = item->renderer->lightPart;
    }
    glBindVertexArray(first->arrays);
    PutCopies(copies);
    const auto draw = [&] {
        glDrawElementsInstanced(GL_TRIANGLES, first->indexCount, GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(std::size_t(first->firstIndex) * sizeof(unsigned)),
                                GLsizei(last - first));
    };
    draw();
    if (view.isShadow || !Shader::IsThere(name + "-behind") || !UseShader(name + "-behind", *first)) return;
    glEnable(GL_CULL_FACE);
    glCullFace(GL_FRONT);
    draw();
    glCullFace(GL_BACK);
}

}
