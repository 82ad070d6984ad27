// Where the processor draws, its driver translates a shader when something is first drawn with it, and the game would
// stop for up to half a second each time. Other threads do that before, several at once; the driver keeps what they
// made, and until then the draw is left out. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Card.h"
#include "engine/draw/Texture.h"

#include <memory>
#include <vector>

namespace engine {

// What a program has become, to make it again without its text.
struct CompiledProgram {
    CompiledProgram() = default;
    explicit CompiledProgram(GLuint program);
    void LoadInto(GLuint program) const;

    GLenum format = 0;
    std::vector<char> bytes;
};

struct EarlyShaders {
    EarlyShaders();
    ~EarlyShaders();

    // Whether what is set up now can be drawn at once. Else its translation begins.
    bool IsReady();
    void TakeTranslated();  // before the cameras draw: what the others have finished, as far as there is time
    bool AreAllReady() const;

    bool mayLeaveOut = false;  // what is drawn now comes again in a later frame

private:
    struct Parts;
    const std::unique_ptr<Parts> parts;
    Resource<Texture> target;
};

}
