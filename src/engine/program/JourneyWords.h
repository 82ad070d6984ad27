// The words that every journey knows.
#pragma once

#include "engine/input/Input.h"
#include "engine/program/Journey.h"

namespace engine {

struct JourneyState {
    std::string picturesFolder;
    std::size_t step = 0;                     // that is being played
    std::string folder;                       // of its file
    std::vector<std::string> expectedErrors;  // parts of them; each comes once
    Input::Device hand = Input::Desk;         // presses, drags and aims; at a desk the mouse does
};

const std::vector<JourneyWord>& EngineWords();
void SaveJourneyPicture(const std::string& name);     // nothing when no folder was given
std::string ComparePicture(const std::string& file);  // how it differs from the present one; empty when it does not

}
