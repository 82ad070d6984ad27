// The library of a network that sends advertisements. Each placement is loaded, then shown; what becomes of it is told
// on threads of the network's own. No network serves a game that runs from its sources: this stand-in lets the game
// draw the advertisements itself.
#pragma once

#include "online/Attempt.h"

#include <functional>
#include <memory>
#include <string>

namespace online {

class AdPlacement {
public:
    enum class Notice { Loaded, FailedToLoad, Rewarded, Closed };
    using Listener = std::function<void(Notice)>;  // called on any thread

    AdPlacement(const std::string& unit, bool isRewarded, Listener listener);  // the network knows it by its unit
    void Load(const std::string& maxContentRating);
    bool IsLoaded() const;
    void Show(const std::string& pays = "");

private:
    struct State;
    std::shared_ptr<State> state;
};

struct AdNetwork {
    Attempt load;                 // how each request is answered
    double nextVideoAfter = 600;  // seconds; networks run dry, and the game pays diamonds for each rewarded one

    // Shows one, and tells whether it was seen to its end.
    std::function<void(bool isRewarded, const std::string& pays, std::function<void(bool)> onClosed)> draw;
};

}
