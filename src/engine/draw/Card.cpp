/*
 * Makes one OpenGL object of the asked kind and deletes it with the call that fits, which is why
 * the kind is kept beside the id.
 */
#include "engine/draw/Card.h"

#include "engine/program/Window.h"

namespace engine {

OnCard::OnCard(Kind kind) : kind(kind), card(global<Window>().Card()) {
    switch (kind) {
    case Texture: glGenTextures(1, &id); break;
    case Buffer: glGenBuffers(1, &id); break;
    case Arrays: glGenVertexArrays(1, &id); break;
    case Frame: glGenFramebuffers(1, &id); break;
    case RenderBuffer: glGenRenderbuffers(1, &id); break;
    case Program: id = glCreateProgram(); break;
    case None: break;
    }
}

OnCard::~OnCard() {
    // An id of 0 means an empty or moved-from holder. When the card has gone, its objects went
    // with it and there is nothing left to delete.
    if (!id || card.expired()) return;
    switch (kind) {
    case Texture: glDeleteTextures(1, &id); break;
    case Buffer: glDeleteBuffers(1, &id); break;
    case Arrays: glDeleteVertexArrays(1, &id); break;
    case Frame: glDeleteFramebuffers(1, &id); break;
    case RenderBuffer: glDeleteRenderbuffers(1, &id); break;
    case Program: glDeleteProgram(id); break;
    case None: break;
    }
}

}
