/*
 * Collects coloured, textured triangles in a PaintMesh and draws a range of them with blending.
 * Clear and AddQuad change the lists and mark the mesh as changed; the next Draw that finds a
 * shader copies them to the graphics card, and later ones reuse that copy. Draw leaves blending on
 * and face culling and depth writing off, so whatever is drawn next must set these for itself.
 */
#include "engine/draw/Paint.h"

#include "engine/draw/EarlyShaders.h"
#include "engine/draw/Shader.h"
#include "engine/draw/TextureCard.h"

#include <cstddef>

namespace engine {

struct PaintMesh::Card {
    OnCard arrays{OnCard::Arrays}, points{OnCard::Buffer}, corners{OnCard::Buffer};

    void Fill(const PaintMesh& mesh) const {
        // Bound first, because the vertex array records the index buffer and the attributes set
        // below; Draw then binds nothing else.
        glBindVertexArray(arrays.Id());
        glBindBuffer(GL_ARRAY_BUFFER, points.Id());
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.points.size() * sizeof(PaintPoint)), mesh.points.data(),
                     GL_DYNAMIC_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, corners.Id());
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.corners.size() * sizeof(unsigned)), mesh.corners.data(),
                     GL_DYNAMIC_DRAW);
        const auto attribute = [](GLuint index, GLint size, GLenum type, std::size_t offset) {
            glEnableVertexAttribArray(index);
            // Bytes are normalized, so a shader sees 255 as 1; floats pass unchanged.
            glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(PaintPoint),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 3, GL_FLOAT, offsetof(PaintPoint, at));
        attribute(1, 2, GL_FLOAT, offsetof(PaintPoint, place));
        attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(PaintPoint, colour));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(PaintPoint, effect));
    }
};

std::array<unsigned char, 4> ToBytes(Colour colour) {
    // Adding 0.5 rounds to the nearest byte: 0.5 gives 128.
    const auto part = [](float value) { return static_cast<unsigned char>(Clamp(value, 0, 1) * 255 + 0.5f); };
    return {part(colour.r), part(colour.g), part(colour.b), part(colour.a)};
}

void PaintMesh::Clear() {
    points.clear();
    corners.clear();
    isChanged = true;
}

void PaintMesh::AddQuad(const std::array<PaintPoint, 4>& around) {
    const unsigned first = unsigned(points.size());
    points.insert(points.end(), around.begin(), around.end());
    // Two triangles share the diagonal from 0 to 2, so the points must go around the quad. A
    // second quad gets 4, 5, 6, 4, 6, 7.
    for (const unsigned corner : {0, 1, 2, 0, 2, 3}) corners.push_back(first + corner);
    isChanged = true;
}

void Paint::Draw(const PaintMesh& mesh) const {
    // A negative count means up to the end: of 36 corners, from 6 on, 30 are drawn.
    const int count = cornerCount < 0 ? int(mesh.corners.size()) - firstCorner : cornerCount;
    if (count <= 0) return;
    const ShaderValues* ofMaterial = material ? &material->values : nullptr;
    Shader* shader = Shader::Find(material ? material->shader : "paint", "paint", {values, ofMaterial});
    if (!shader) return;
    if (!mesh.card) mesh.card = std::make_shared<PaintMesh::Card>();
    if (std::exchange(mesh.isChanged, false)) mesh.card->Fill(mesh);

    shader->Use();
    shader->SetAll({values, ofMaterial});
    shader->Set("toScreen", toScreen);
    if (picture) shader->Show("picture", *picture);
    // A camera's picture has been multiplied with its alpha already.
    shader->Set("isMultiplied", picture && picture->card->isTarget ? 1.0f : 0.0f);

    glEnable(GL_BLEND);
    // Expects colours already multiplied with alpha, so the source is added in full.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    if (isHiddenBySolids) glEnable(GL_DEPTH_TEST);
    else glDisable(GL_DEPTH_TEST);
    if (clip) {
        glEnable(GL_SCISSOR_TEST);
        // OpenGL refuses negative sizes; 0 hides everything.
        glScissor(clip->x, clip->y, std::max(clip->width, 0), std::max(clip->height, 0));
    }
    glBindVertexArray(mesh.card->arrays.Id());
    if (global<EarlyShaders>().IsReady())
        glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::size_t(firstCorner) * sizeof(unsigned)));
    if (clip) glDisable(GL_SCISSOR_TEST);
}

// Maps 0 to -1 and the full size to 1: 400 of 800 pixels lands at 400 * 2 / 800 - 1 = 0.
Matrix PixelsToScreen(Vec2 size) { return Matrix::Placed({-1, -1, 0}, {}, {2 / size.x, 2 / size.y, 0}); }

}
