// Motion of objects and fields over time, with calls at set times. "Deer:Walk" is the action Walk of
// models/Deer.glb; others stand in clips/<name>.yaml:
//
//     length: 1.5                        # seconds; up to the last key or call when left out
//     loops: yes
//     tracks:
//       Lid:                             # the object's path below the player; "." is the player's own
//         turn: [[0, [0, 0, 0]], [0.5, [0, 0, 90]]]           # keys as in curves, here with three numbers
//         at.y: [[0, 0], [0.5, 1]]                            # one of the numbers
//         active: [[0, yes], [1, no]]                         # holds until the next key
//         Image.colour.a: [[0, 0, 0, 2], [0.5, 1, 2, 0]]      # a field of a component; with slopes
//         Image.picture: [[0, flash1], [0.1, flash2]]         # holds too, like all that is no number
//     calls: [[0.3, Step], [0.5, "Open(2)"]]                  # of a component on the player's object
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Maths.h"
#include "engine/core/Resource.h"

namespace engine {

struct Clip {
    static std::shared_ptr<Clip> Load(const std::string& name);

    struct Track {
        enum What { At, Turn, Scale, Active, Field };
        std::string path;
        What what = At;
        const Type* component = nullptr;  // that has the field
        const engine::Field* field = nullptr;
        int first = 0;              // of the numbers that it moves; turns always have three, in degrees
        std::vector<Curve> curves;  // one for each number; an empty one leaves it at rest
        std::vector<std::pair<float, Value>> steps;  // in place of curves, for what is no number
        bool holds = false;                          // until the next key
    };
    struct Call {
        float time = 0;
        std::string operation;
        std::vector<Value> arguments;
    };

    // Of imported clips: the same moments of many objects.
    struct Bones {
        float rate = 30;  // moments a second
        int moments = 0;
        std::vector<std::string> turned, moved, scaled;  // paths
        std::vector<Quat> turns;                         // moment after moment, each as long as `turned`
        std::vector<Vec3> places, scales;
    };

    std::string name;
    float length = 0;  // seconds
    bool isLooping = false;
    std::vector<Track> tracks;
    Bones bones;
    std::vector<Call> calls;  // by time
};

}
