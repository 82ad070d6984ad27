// What the player keeps between runs.
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/trial/Persistent.h"

#include <optional>

namespace game {

enum class Language { English, German, Turkish };

struct Trophy {
    std::string animal;
    float weight = 0;
    DESCRIBED(Trophy)
};

struct Profile {
    int coins = 100;
    Language language = Language::English;
    float volume = 0.8f;
    std::vector<Trophy> trophies;
    Dictionary<std::string, int> shots;  // by rifle
    std::optional<double> lastDelivery;
    bool isDailyRewardSeen = false;
    DESCRIBED(Profile)
};

class ProfileKeeper : public Persistent<ProfileKeeper> {
public:
    Profile profile;
    Event<int> coinsChanged;

    void AddCoins(int amount);
    void SaveSoon();  // several changes of one frame are written once
    std::string written;

private:
    Sequence SaveAtEndOfFrame();

    Run saving;
    DESCRIBED(ProfileKeeper)
};

}
