/*
 * Plays the service by the clock: Fetch sets when the answer arrives, Activate takes over the sent
 * values from then on, and Get prefers them to the defaults.
 */
#include "online/config/RemoteConfig.h"

#include "engine/core/Clock.h"

namespace online {

void RemoteConfig::Fetch(double /*oldest*/) { answersAt = engine::global<engine::Clock>().realTime + answerTime; }

bool RemoteConfig::IsFetched() const { return engine::global<engine::Clock>().realTime >= answersAt; }

void RemoteConfig::Activate() {
    if (IsFetched()) active = sent;
}

std::string RemoteConfig::Get(const std::string& key) const {
    for (const Values* values : {&active, &defaults})
        if (const std::string* value = values->Find(key)) return *value;
    return "";
}

}
