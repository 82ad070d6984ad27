// Motion of objects and fields over time, with calls at set times.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Resource.h"

namespace engine {

struct Clip {
    // "Deer:Walk" is the action Walk of models/Deer.glb; others are clips/<name>.yaml.
    static std::shared_ptr<Clip> Load(const std::string& name);

    struct Track {                  // found by name when played
        std::string path;           // of the object, below the player
        std::string field;          // "at", "turn", "scale", "active" or "Component.field"
        std::vector<Curve> curves;  // one for each number of the field
    };
    struct Call {
        float time = 0;
        std::string operation;  // of any component on the player's object
        std::vector<Value> arguments;
    };

    std::string name;
    float length = 0;
    bool isLooping = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // by time

    struct Bones;  // sampled poses of imported clips
    std::shared_ptr<const Bones> bones;
};

}
