// One shader over a whole picture. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Material.h"

namespace engine {

enum class Where { Behind, InFront };  // only where nothing stands, or everywhere

// Into what is being drawn. `upwards`: half the height of what the camera sees a metre before it.
void FillScreen(Where where, const std::string& shader, const ShaderValues& values, float upwards = 1);

void DrawOneTriangle();  // over all of it, with the shader that is in use

}
