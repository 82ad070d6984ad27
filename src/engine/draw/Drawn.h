// What the cameras go through each frame. For the engine's own files.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

namespace engine {

Box Moved(const Box& box, const Matrix& placement);  // around it where it then stands

struct Drawn {  // those that are on, in the order of switching on
    std::vector<Renderer*> renderers;
    std::vector<Ref<Renderer>> switchedOff;  // while they were seen: their neighbours are still to learn it
    std::vector<Camera*> cameras;
    std::vector<Sun*> suns;
    std::vector<Lamp*> lamps;
    std::vector<Air*> airs;

    template<class T> static void Keep(std::vector<T*>& list, T& component, bool& isListed) {
        const bool isOn = component.IsAlive() && component.IsEnabled() && component.Owner().IsActiveInScene();
        if (std::exchange(isListed, isOn) == isOn) return;
        if (isOn) list.push_back(&component);
        else std::erase(list, &component);
    }
};

}
