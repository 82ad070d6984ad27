/*
 * Measures two loads on the engine that need no asset files: animated animals with skinned meshes,
 * and rays cast against a large level. Controller, clips, skin and level are built in memory. The
 * animals share one controller and one skin but have bones of their own, so each is animated and
 * posed separately. Both benchmarks abort when the work had no effect, since a time for nothing
 * would look like a good result.
 */
#include "bench/Bench.h"

#include "engine/animation/Animator.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Physics.h"
#include "engine/program/Areas.h"

#include <cmath>

namespace bench {

using namespace engine;

constexpr int boneCount = 60, vertexCount = 5000;

// Bones in five chains; a clip that turns them all and moves the first.
static Resource<Controller> MakeWalk() {
    const auto controller = std::make_shared<Controller>();
    auto& state = controller->layers.emplace_back().states.emplace_back();
    controller->parameters.emplace_back().value = 0.5f;
    state.by = 0;
    for (int clipPlace = 0; clipPlace < 2; ++clipPlace) {
        const auto clip = std::make_shared<Clip>();
        clip->length = 1;
        clip->isLooping = true;
        // 31 moments span 30 intervals of the one second; the last repeats the first, because the
        // sine has gone full circle, so the loop has no jump.
        clip->bones.moments = 31;
        std::string path;
        for (int i = 0; i < boneCount; ++i) {
            // A new chain starts at each multiple of 12: bone 14 gets the path "12/13/14", bone 24
            // just "24".
            path = (i % 12 ? path + "/" : "") + std::to_string(i);
            clip->bones.turned.push_back(path);
        }
        clip->bones.moved.push_back("0");
        for (int moment = 0; moment < 31; ++moment) {
            const float angle = std::sin(float(moment) / 30 * 6.2832f) * 20;
            // Turns are stored moment by moment, with all bones of a moment together in the order
            // of their paths.
            for (int i = 0; i < boneCount; ++i) clip->bones.turns.push_back(Quat::FromEuler({angle, float(i), 0}));
            clip->bones.places.push_back({0, 1, angle * 0.01f});
        }
        state.clips.emplace_back(float(clipPlace), clip);
    }
    return controller;
}

static Resource<Mesh> MakeSkin() {
    const auto mesh = std::make_shared<Mesh>();
    for (int i = 0; i < boneCount; ++i) mesh->bones.push_back(std::to_string(i));
    mesh->bindPoses.resize(boneCount);
    for (int i = 0; i < vertexCount; ++i) {
        mesh->positions.push_back({RandomReal(-1, 1), RandomReal(0, 2), RandomReal(-1, 1)});
        mesh->normals.push_back({0, 1, 0});
        Mesh::Weights weights;
        for (std::size_t k = 0; k < 4; ++k) {
            weights.bones[k] = static_cast<unsigned short>(RandomWhole(0, boneCount));
            weights.shares[k] = 0.25f;
        }
        mesh->weights.push_back(weights);
    }
    // One triangle for each vertex, from it and the next two; the remainder brings the last ones
    // back to the start, so 4999 is joined with 0 and 1.
    for (int i = 0; i < vertexCount; ++i)
        for (int k = 0; k < 3; ++k) mesh->indices.push_back(unsigned(i + k) % vertexCount);
    mesh->Changed();
    return mesh;
}

BENCH(Animals) {
    Engine engine(Engine::Setup{.assets = {}});
    StartAnimation(engine);
    const auto controller = MakeWalk();
    const auto skin = MakeSkin();
    std::vector<Ref<SkinnedRenderer>> renderers;
    for (int animal = 0; animal < 20; ++animal) {
        const Ref<Object> top = NewObject("Animal");
        Ref<Object> parent;
        for (int i = 0; i < boneCount; ++i) {
            parent = NewObject(std::to_string(i), i % 12 ? parent : top);
            parent->at = {0, 0.1f, 0};
        }
        const auto animator = top->Add<Animator>();
        animator->movesInSteps = true;
        animator->controller = controller;
        const auto renderer = NewObject("Skin", top)->Add<SkinnedRenderer>();
        renderer->mesh = skin;
        renderer->skeleton = top;
        renderers.push_back(renderer);
    }
    const Ref<Object> bone = renderers.back()->skeleton->FindChild("48/49/50");
    const double moved = MillisecondsOf([&] {
        const Quat before = bone->turn;
        engine.Frame(1.0 / 60);
        // A bone that kept its turn means that nothing was animated, and the time would be
        // worthless.
        if (bone->turn == before) std::abort();
    });
    const double all = MillisecondsOf([&] {
        engine.Frame(1.0 / 60);
        // Asking every renderer for its pose puts the skinning inside the timed part, on top of
        // the frame.
        for (const auto& renderer : renderers)
            if (renderer->CurrentPose().positions.size() != vertexCount) std::abort();
    });
    Report("20 animals of 60 bones animated", moved, "ms a frame", 0.5);
    Report("20 animals of 60 bones and 5,000 vertices animated and posed", all, "ms a frame", 2);
}

BENCH(Rays) {
    Engine engine(Engine::Setup{.assets = {}});
    const auto mesh = std::make_shared<Mesh>();
    constexpr int cells = 500;
    for (int z = 0; z <= cells; ++z)
        for (int x = 0; x <= cells; ++x)
            mesh->positions.push_back({float(x), 20 * Noise(float(x) * 0.05f, float(z) * 0.05f), float(z)});
    for (unsigned z = 0; z < cells; ++z)
        for (unsigned x = 0; x < cells; ++x) {
            // Corners of one cell, with 501 vertices to a row: x = 2, z = 1 gives a = 503, b =
            // 504, c = 1004 and d = 1005. Two triangles for each of 500 x 500 cells make the
            // 500,000.
            const unsigned a = z * (cells + 1) + x, b = a + 1, c = a + cells + 1, d = c + 1;
            for (const unsigned corner : {a, c, b, b, c, d}) mesh->indices.push_back(corner);
        }
    const auto measure = [](const std::string& name, double limit) {
        constexpr int count = 100'000;
        int hits = 0;
        // Rays are made before the clock starts. They begin at least 50 from the level's edges, at
        // height 30, and mostly point down.
        std::vector<Ray> rays;
        for (int i = 0; i < count; ++i)
            rays.push_back({{RandomReal(50, 450), 30, RandomReal(50, 450)},
                            Normalized({RandomReal(-1, 1), RandomReal(-1, 0.2f), RandomReal(-1, 1)})});
        const double time = MillisecondsOf(
            [&] {
                for (const Ray& ray : rays) hits += bool(CastRay(ray, 500));
            },
            11);
        if (hits == 0) std::abort();
        // Rays per millisecond divided by 1000 are millions per second: 100,000 rays in 100 ms
        // give 1.
        Report(name, count / time / 1000, "million/s", limit);
    };
    NewObject("Level")->Add<MeshCollider>()->mesh = std::make_shared<TriangleTree>(mesh);
    measure("rays against a level of 500,000 triangles", 0.9);
    // The boxes join the level, which stays, so the second figure includes the cost of both.
    for (int i = 0; i < 300; ++i) {
        const Ref<Object> thing = NewObject("Thing");
        thing->SetPosition({RandomReal(0, 500), 20, RandomReal(0, 500)});
        thing->Add<BoxCollider>();
    }
    measure("the same with 300 boxes that may move", 0.1);
}

}
