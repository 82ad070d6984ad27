// Plays as text scripts, for tests of any screen or level without C++. tests/journeys/README.md describes the words.
#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

struct JourneyWord {
    std::string name, help;
    // Throws what was found instead when an expectation fails.
    Sequence (*run)(std::vector<std::string> arguments);
};

// Plays the file, then ends the program: status 0 when all went as written. To be called before the first scene.
void StartJourney(const std::string& file, const std::string& picturesFolder, std::vector<JourneyWord> words,
                  std::size_t firstStep = 0);
std::size_t PresentJourneyStep();  // to go on there when the program has begun anew

// For words of the game's own. A target is the name or path of an object, or a text that is shown. They throw when
// there is no such target.
Ref<Object> FindTarget(const std::string& target);
Vec2 PlaceOnScreen(const std::string& target);  // "640,360" is a place too
Vec2 PlaceOnScreen(const Object& object);
bool IsShown(const Object& object);
std::string FindTouchObstacle(const std::string& target);  // what keeps the mouse from it; empty when nothing does
std::string FindCutText(const std::string& target);        // a text that has no room there; empty when all have
std::string FindLostWidget(const std::string& target);     // one there that arrow keys don't lead to
std::string FindArrowTo(const std::string& target);  // the next key on the focus's way there; empty when it has arrived

// By what the journey uses now: mouse, pad or finger.
Sequence PressTarget(std::string target, float seconds = 0.05f);
Sequence PressKey(std::string key, float seconds = 0.05f);

// Turns the view until the main camera looks at the target, and follows it for some seconds; or until it is over.
Sequence AimAt(Ref<Object> target, float seconds, std::function<bool()> isOver = [] { return false; });

}
