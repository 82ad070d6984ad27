// What stands in models/<name>.glb, in the engine's own axes: nodes, meshes, and actions that move the nodes.
// "model:Deer" is a template with the nodes of models/Deer.glb as objects, and a renderer for each mesh.
#pragma once

#include "engine/core/Value.h"
#include "engine/draw/Mesh.h"

#include <optional>

namespace engine {

struct ModelFile {
    static std::shared_ptr<ModelFile> Load(const std::string& name);  // throws with file, place and reason
    static std::shared_ptr<ModelFile> Read(std::string_view glb);

    struct Node {
        std::string name;
        int parent = -1;  // stands before its children
        Vec3 at;
        Quat turn;
        Vec3 scale{1, 1, 1};
        int mesh = -1;
    };
    struct Track {
        enum Kind { At, Turn, Scale };
        enum Blend { Straight, Steps, Curved };
        int node = 0;
        Kind kind = At;
        Blend blend = Straight;
        std::vector<float> times;
        std::vector<Vec4> values;  // one a time; curved: three, the slope before, the value, the slope after
    };
    struct Action {
        std::string name;
        float length = 0;
        bool isLooping = false;
        std::vector<std::pair<float, std::string>> calls;  // seconds, and what a clip calls then
        std::vector<Track> tracks;
    };

    std::vector<Node> nodes;
    std::vector<std::shared_ptr<Mesh>> meshes;
    std::vector<Action> actions;

    std::string PathOf(int node) const;  // below the template's top: "root/hips/head"
    static std::optional<Value> MakeTemplate(const std::string& name);
};

}
