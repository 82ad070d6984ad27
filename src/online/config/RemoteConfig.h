// Values by key that the makers can change without a new version of the game. This stand-in for the service knows
// none but the defaults; tests and journeys let it send some, late or never.
#pragma once

#include "engine/core/Dictionary.h"

#include <limits>
#include <string>

namespace online {

class RemoteConfig {
public:
    using Values = engine::Dictionary<std::string, std::string>;

    void SetDefaults(Values values) { defaults = std::move(values); }
    void Fetch(double oldest);  // values no older than this, in seconds
    bool IsFetched() const;
    void Activate();  // what has been fetched so far holds from now on
    std::string Get(const std::string& key) const;

    static constexpr double never = std::numeric_limits<double>::infinity();
    Values sent;            // what the service answers
    double answerTime = 0;  // seconds that it takes

private:
    Values defaults, active;
    double answersAt = never;
};

}
