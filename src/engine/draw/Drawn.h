// What the cameras go through each frame. For the engine's own files.
#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

struct Drawn {
    std::vector<Renderer*> renderers;  // those that are on, in no order
};

template<class T> void KeepListed(std::vector<T*>& list, T& component, bool& isListed) {
    const bool isOn = component.IsAlive() && component.IsEnabled() && component.Owner().IsActiveInScene();
    if (std::exchange(isListed, isOn) == isOn) return;
    if (isOn) list.push_back(&component);
    else std::erase(list, &component);
}

}
