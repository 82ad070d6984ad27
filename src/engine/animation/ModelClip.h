// Clips from the actions of models. For Clip::Load.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

std::shared_ptr<Clip> LoadModelClip(const std::string& model, const std::string& action);

}
