/*
 * Fills the picture being drawn into with one shader and a single triangle, which takes no vertex
 * data.
 */
#include "engine/draw/FillScreen.h"

#include "engine/draw/EarlyShaders.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Shader.h"
#include "engine/draw/TextureCard.h"

namespace engine {

namespace {

struct EmptyArrays {  // for what is drawn without a mesh
    OnCard arrays;
};

}

void FillScreen(Where where, const std::string& name, const ShaderValues& values, float upwards) {
    Shader* shader = Shader::Find(name, "screen", {&values});
    if (!shader) return;
    shader->Use();
    shader->SetAll({&values});
    shader->Set("upwards", upwards);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    (where == Where::Behind ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(GL_FALSE);
    // What is set up now decides the answer, so the shader, its values and the state above come
    // first.
    if (global<EarlyShaders>().IsReady()) DrawOneTriangle();
}

void DrawOneTriangle() {
    // A vertex array must be bound even for a draw that reads no attributes, so an empty one is
    // made at the first call and kept.
    OnCard& arrays = global<EmptyArrays>().arrays;
    if (!arrays) arrays = OnCard(OnCard::Arrays);
    glBindVertexArray(arrays.Id());
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

void FillPicture(const Resource<Texture>& target, const Material& material) {
    if (!target || !global<Screen>().isWatched) return;
    target->card->DrawInto();
    FillScreen(Where::InFront, material.shader, material.values);
}

}
