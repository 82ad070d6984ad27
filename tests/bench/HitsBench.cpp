/*
 * Times a ray against ten animals in a row, each with a skinned mesh for the body and three organ
 * meshes, 40 in all. The first figure leaves the animals still; the second turns them before each
 * shot, so it also contains the cost of bringing the meshes up to date.
 */
#include "bench/Bench.h"

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Renderer.h"
#include "engine/program/Areas.h"
#include "game/meshcast/DRCMesh.h"
#include "game/meshcast/SRCMesh.h"

namespace bench {

using namespace engine;
using namespace game;

// A shot through ten animals that stand one behind the other, all in new poses.
BENCH(ShotThroughAHerd) {
    Engine engine({.assets = {"assets", "build/assets"}});
    StartAreas(engine);
    std::vector<Ref<DRCM>> meshes;
    std::vector<Ref<Object>> herd;
    const char* kinds[] = {"CrestedGrazer", "PackRunner", "Shieldhorn", "Ridgeback"};
    for (int i = 0; i < 10; ++i) {
        const Ref<Object> animal = Copy(global<Scenes>().FindTemplate(std::string("model:") + kinds[i % 4]));
        // The animals stand 12 apart along z, from 20 to 128, in the path of a ray that starts at
        // z = 0.
        animal->SetPosition({0, 0, 20.0f + 12 * float(i)});
        animal->SetEuler({0, 90, 0});
        meshes.push_back(animal->GetBelow<SkinnedRenderer>()->Owner().Add<DRCMesh>());
        // Organs are found by name in the whole scene. Renaming each one once it has its mesh
        // makes the next animal's search find its own organ and not this one again.
        for (const char* organ : {"Brain", "Heart", "Lung"})
            meshes.push_back(FindObject(organ)->Add<SRCMesh>()), FindObject(organ)->name += " found";
        herd.push_back(animal);
    }
    Dictionary<int, DRCHitInfo> hits;
    float turn = 0;
    Report("shot through ten animals", MillisecondsOf([&] {
               for (const Ref<DRCM>& mesh : meshes) {
                   hits.Clear();
                   mesh->RayCastMultiHit(DRCRay({0, 2, 0}, {0, 0, 1}), 500, hits);
               }
           }),
           "ms", 0.3);
    Report("the same, all posed anew", MillisecondsOf([&] {
               // The angle grows with every animal and round, by 0.1 degrees a round in all, so no
               // pose repeats and nothing kept from the last shot fits.
               for (const Ref<Object>& animal : herd) animal->SetEuler({0, 90 + (turn += 0.01f), 0});
               for (const Ref<DRCM>& mesh : meshes) {
                   hits.Clear();
                   mesh->RayCastMultiHit(DRCRay({0, 2, 0}, {0, 0, 1}), 500, hits);
               }
           }),
           "ms", 1.5);
}

}
