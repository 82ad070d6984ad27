// The text of a journey.
#pragma once

#include <string>
#include <vector>

namespace engine {

struct JourneyLine {
    std::string Place() const { return file + ":" + std::to_string(number); }

    std::string file;
    int number = 0;
    std::string text;
    std::vector<std::string> words;  // split at blanks; "several words" in quotes are one
};

// With the lines of the journeys that it includes. Throws with file and line.
std::vector<JourneyLine> ReadJourney(const std::string& file);
std::vector<JourneyLine> ReadTypedLine(const std::string& text);  // it may include a journey, or be empty

}
