// The areas of the engine that take part in each frame.
#pragma once

namespace engine {

class Engine;

void StartAreas(Engine& engine);

// Each area defines its own, and adds its line to StartAreas in the order of the frame.
void StartInput(Engine& engine);
void StartAudio(Engine& engine);
void StartAnimation(Engine& engine);
void StartTouching(Engine& engine);
void StartCanvases(Engine& engine);
void StartPhysics(Engine& engine);
void StartDrawing(Engine& engine);
void StartGui(Engine& engine);

}
