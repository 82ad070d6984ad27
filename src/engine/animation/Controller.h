// A state machine as text: controllers/<name>.yaml. Here a box that opens when it is told to:
//
//     parameters: {Open: trigger, Speed: 1, IsLocked: no}
//     layers:
//       Base:
//         states:                                       # begins with the first
//           Closed:
//             clip: BoxClosed
//             next:                                     # in order: the first whose conditions hold is taken
//             - {to: Opening, when: [Open, not IsLocked], blend: 0.1}
//           Opening:
//             clip: BoxOpens
//             speedBy: Speed                            # a parameter, also for blends to it; or speed: 2
//             OpeningReport: {loudness: 3}              # a state behaviour with its fields
//             next: [{to: Closed, after: 0.9}]          # when 0.9 of the clip have played; 1 without a condition
//         any: [{to: Closed, when: IsLocked}]           # from every state, tried first
//
// Conditions: Name, not Name, Name > 2 (also <, >=, <=, ==, !=). A state may blend clips by a parameter:
// `clips: {0: Idle, 2: Walk, 7: Run}` with `by: Speed`; what two of them call at their own times is called by the one
// that shows more. A further layer lies over those before it, with `weight` and with `mask`, the paths that it moves.
// `root` names the object whose way over the ground is root motion.
// `from: Animal` takes over controllers/Animal.yaml, changed by what stands here. With `model: Deer`, clip: Walk
// is Deer:Walk, unless clips/Walk.yaml exists.
#pragma once

#include "engine/animation/Clip.h"

namespace engine {

struct Controller {
    static std::shared_ptr<Controller> Load(const std::string& name);

    // Parameters and states are found by these numbers.
    static int Hash(std::string_view name);

    struct Parameter {
        int hash = 0;
        float value = 0;
        bool isTrigger = false;
    };
    struct Condition {
        enum Test { Above, Below, AtLeast, AtMost, Equal, Unequal };
        int parameter = 0;
        Test test = Unequal;
        float value = 0;
    };
    struct Transition {
        int to = 0;
        std::vector<Condition> conditions;
        float after = -1;  // in rounds of the clip; below 0: at any time
        float blend = 0;   // seconds
    };
    struct State {
        std::string name;                                     // with that of its layer: "Base.Closed"
        int hash = 0, hashInLayer = 0;                        // of "Base.Closed" and of "Closed"
        std::vector<std::pair<float, Resource<Clip>>> clips;  // by the value that shows them alone
        int by = -1, speedBy = -1;                            // parameters
        float speed = 1;
        std::vector<std::pair<const Type*, std::shared_ptr<Component>>> behaviours;  // to copy
        std::vector<Transition> next;
    };
    struct Layer {
        std::string name;
        float weight = 1;
        std::vector<std::string> mask;
        std::vector<State> states;
        std::vector<Transition> any;
    };

    std::vector<Parameter> parameters;
    std::vector<Layer> layers;
    std::string root;
};

}
