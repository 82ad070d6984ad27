// The words that every journey knows.
#pragma once

#include "engine/program/Journey.h"

namespace engine {

struct JourneyState {
    std::string picturesFolder;
    std::string folder;                       // of the line that is being played
    std::vector<std::string> expectedErrors;  // parts of them; each comes once
};

const std::vector<JourneyWord>& EngineWords();
void SaveJourneyPicture(const std::string& name);     // nothing when no folder was given
std::string ComparePicture(const std::string& file);  // how it differs from the present one; empty when it does not

}
