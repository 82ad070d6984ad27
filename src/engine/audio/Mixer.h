// The groups that sounds play through, in assets/mixer.yaml, each inside another:
//
//     - name: Sounds
//       value: VolumeSound        # decibels that the game reads and writes by this name; `decibels` is the first
//       groups:
//       - {name: Weapon, decibels: -3}
//       - {name: Weapon under water, treble: 0.05}  # what is left of the high tones
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Type.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct MixerGroup {
    std::string name, value;
    float decibels = 0, treble = 1;
    std::vector<MixerGroup> groups;
    DESCRIBED(MixerGroup)
};

class Mixer {
public:
    void Set(std::string_view value, float decibels);
    std::optional<float> Get(std::string_view value) const;  // none when no group has such a value
    void Reset(std::string_view value);                      // to what the file says

    struct Effect {
        float gain = 1, treble = 1;
    };
    Effect EffectOf(const std::string& group) const;  // with all groups around it

    Mixer();
    void Read();  // the file, when the engine starts

private:
    struct Parts;
    const std::shared_ptr<Parts> parts;
};

}
