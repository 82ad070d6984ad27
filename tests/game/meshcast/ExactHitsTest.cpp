/*
 * Casts random rays at animal models and checks that the game's mesh hit tests name the same
 * triangle, distance and tag as an independent loop over the drawn triangles. The fixture copies a
 * model's template, puts a DRCMesh on the object of its skinned renderer and makes rays that aim
 * into its bounds. Tests either ask that mesh directly or go through the static DRCS casts, which
 * take their settings from a DRCS component in the scene. Others cover caching within a frame,
 * mirrored scale, points that follow the skin, and hits sorted by tag on a handmade mesh.
 */
#include "WholeEngine.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Random.h"
#include "engine/draw/ModelFile.h"
#include "engine/draw/Renderer.h"
#include "game/meshcast/DRCMesh.h"
#include "game/meshcast/DRCS.h"
#include "game/meshcast/SRCMesh.h"

using namespace tests;
using namespace game;

namespace {

// The defaults mean a miss: the tests also write -1 for an absent hit, so both sides agree when
// nothing is met, and 1e30 lets the first triangle in front of the ray win.
struct Expected {
    int triangle = -1;
    double distance = 1e30;
};

// Every triangle as it is drawn, one after the other, by volumes: nothing in common with the game's own way.
Expected FindByPlainLoop(const DRCRay& ray, const std::vector<Vec3>& points, const std::vector<unsigned>& corners) {
    Expected nearest;
    const double d[3] = {ray.P1.x, ray.P1.y, ray.P1.z};
    for (std::size_t i = 0; i < corners.size(); i += 3) {
        double p[3][3];
        for (std::size_t k = 0; k < 3; ++k) {
            const Vec3& point = points[corners[i + k]];
            // The cast to double comes before the subtraction, so moving the origin to the ray's
            // start adds no float rounding.
            p[k][0] = double(point.x) - ray.P0.x, p[k][1] = double(point.y) - ray.P0.y;
            p[k][2] = double(point.z) - ray.P0.z;
        }
        // The product a · (b × c), whose sign tells on which side of the plane through b and c the
        // vector a points.
        const auto volume = [](const double* a, const double* b, const double* c) {
            return a[0] * (b[1] * c[2] - b[2] * c[1]) + a[1] * (b[2] * c[0] - b[0] * c[2]) +
                   a[2] * (b[0] * c[1] - b[1] * c[0]);
        };
        // One volume for each edge as seen along the ray. For corners (0,0,0), (0,0,2), (2,0,0)
        // and a ray from (0.5,3,0.5) straight down they are -1, -2 and -1; the corners' own volume
        // is -12, so the distance is -12 / -4 = 3.
        const double ab = volume(d, p[0], p[1]), bc = volume(d, p[1], p[2]), ca = volume(d, p[2], p[0]);
        // A single zero is let through, so a ray through an edge still hits. A sum of zero means a
        // ray along the plane or a triangle without area, and would divide by zero below.
        if (ab > 0 || bc > 0 || ca > 0 || ab + bc + ca == 0) continue;  // beside it, or seen from behind
        const double distance = volume(p[0], p[1], p[2]) / (ab + bc + ca);
        // Distances count in lengths of P1, which are world units for the unit directions used
        // here. Of two triangles equally far away the earlier one stays.
        if (distance > 0 && distance < nearest.distance) nearest = {int(i / 3), distance};
    }
    return nearest;
}

class ExactHitsTest : public WholeEngine, public testing::WithParamInterface<const char*> {
protected:
    ExactHitsTest() {
        animal = Copy(global<Scenes>().FindTemplate(std::string("model:") + GetParam()));
        skin = animal->GetBelow<SkinnedRenderer>();
        body = skin->Owner().Add<DRCMesh>();
        // Moved, turned and tilted, so that world and local coordinates differ and mixing them up
        // would show in the results.
        animal->SetPosition({30, 4, 90});
        animal->SetEuler({0, 140, 6});
    }
    // Draws points in a cube until one lies in the unit ball, then stretches it to length 1.
    // Keeping the cube's corners would favour diagonal directions, and a point near the centre
    // would be divided by almost nothing.
    static Vec3 AnyDirection() {
        for (;;) {
            const Vec3 way{RandomReal(-1, 1), RandomReal(-1, 1), RandomReal(-1, 1)};
            if (const float length = Length(way); length > 0.1f && length <= 1) return way * (1 / length);
        }
    }
    // Aims at a point up to 0.4 of the box's size from its centre on each axis and starts 20 to
    // 300 before it, so a cast of 500 reaches past the target. Rays may still miss the skin, hence
    // the tests count their hits.
    DRCRay AnyRayAtIt() const {
        const Box box = skin->WorldBounds();
        const Vec3 size = box.Size(),
                   target = box.Centre() + Vec3{size.x * RandomReal(-0.4f, 0.4f), size.y * RandomReal(-0.4f, 0.4f),
                                                size.z * RandomReal(-0.4f, 0.4f)};
        const Vec3 way = AnyDirection();
        return {target - way * RandomReal(20, 300), way};
    }

    Ref<Object> animal;
    Ref<SkinnedRenderer> skin;
    Ref<DRCMesh> body;
};

TEST_P(ExactHitsTest, MeetTheTriangleThatIsDrawn) {
    const Ref<ClipPlayer> player = animal->Add<ClipPlayer>();
    int hits = 0;
    const std::shared_ptr<ModelFile> file = ModelFile::Load(GetParam());
    for (const ModelFile::Action& action : file->actions) {
        // Clips are resources named by model and action with a colon between them; sampling at
        // half the length bends the skin away from the clip's first pose.
        player->AddClip(Resource<Clip>(GetParam() + (":" + action.name)), action.name);
        player->Sample(action.name, action.length / 2);
        for (int i = 0; i < 1000; ++i) {
            const DRCRay ray = AnyRayAtIt();
            const Expected expected = FindByPlainLoop(ray, skin->CurrentPose().positions, skin->mesh->indices);
            const std::optional<DRCHitInfo> hit = body->RayCast(ray, 500);
            // Stops at the first difference, since the checks below use expected.triangle as an
            // index and need both sides to have hit.
            ASSERT_EQ(hit ? hit->triangleIndex : -1, expected.triangle) << action.name << " ray " << i;
            if (!hit) continue;
            ++hits;
            EXPECT_NEAR(hit->hitDistance, expected.distance, 0.001);
            EXPECT_LT(Distance(hit->hitPoint, ray.GetPoint(float(expected.distance))), 0.001f);
            EXPECT_EQ(hit->drcTag,
                      skin->mesh->tags[std::size_t(expected.triangle)] == DRCS::HEAD_TAG ? "HeadShot" : "BodyShot");
        }
    }
    // Guards against a test that passes because nearly all rays missed.
    EXPECT_GT(hits, 2000);
}

TEST_P(ExactHitsTest, ASimplerSkinThatNobodySeesCanTakeTheHits) {
    // A copy, because the drawn mesh must stay whole. There is one tag and three indices per
    // triangle, so 7 tags would leave 3 triangles and 9 indices. The positions are untouched,
    // which lets the remaining indices still point into the renderer's pose.
    const auto simple = std::make_shared<Mesh>(*skin->mesh);
    const std::size_t triangles = simple->tags.size() / 2;
    simple->tags.resize(triangles);
    simple->indices.resize(3 * triangles);
    body->useLODMesh = true;
    body->LODMesh = simple;
    int hits = 0;
    for (int i = 0; i < 500; ++i) {
        const DRCRay ray = AnyRayAtIt();
        const Expected expected = FindByPlainLoop(ray, skin->CurrentPose().positions, simple->indices);
        const std::optional<DRCHitInfo> hit = body->RayCast(ray, 500);
        ASSERT_EQ(hit ? hit->triangleIndex : -1, expected.triangle) << "ray " << i;
        hits += hit.has_value();
    }
    EXPECT_GT(hits, 20);

    const auto boneless = std::make_shared<Mesh>(*simple);
    boneless->bones.clear();
    // With useLODMesh set, a substitute without bones or a null one gives no hit at all; the cast
    // doesn't fall back to the drawn mesh.
    for (const auto& substitute : {boneless, std::shared_ptr<Mesh>()}) {  // neither has a pose
        body->LODMesh = substitute;
        for (int i = 0; i < 100; ++i) EXPECT_FALSE(body->RayCast(AnyRayAtIt(), 500));
    }
}

TEST_P(ExactHitsTest, ThreadsFindTheSame) {
    Frames(1, 0.02);
    const Ref<DRCS> settings = NewObject("Hits")->Add<DRCS>();
    const auto cast = [&](bool useMT) {
        settings->useMT = useMT;
        // The same random state before both runs gives the same rays, so the two lists can be
        // compared entry by entry.
        global<Random>().state = 7;
        std::vector<int> triangles;
        for (int i = 0; i < 300; ++i) {
            const DRCRay ray = AnyRayAtIt();
            const auto hit = DRCS::RayCast(ray, 500);
            const auto touched = DRCS::SphereCast(0.2f, ray.GetPoint(0), ray.GetPoint(400));
            triangles.push_back(hit ? hit->triangleIndex : -1);
            triangles.push_back(touched.empty() ? -1 : touched.front().triangleIndex);
        }
        return triangles;
    };
    const std::vector<int> alone = cast(false);
    EXPECT_EQ(alone, cast(true));
    // Each run makes 600 entries, two per ray, so fewer than 500 misses means that more than 100
    // casts hit.
    EXPECT_LT(std::ranges::count(alone, -1), 500);
}

// The second component takes over as soon as the first is destroyed, with no frame in between.
// Both values are tried so that a fixed default can't pass, and both objects go at the end of a
// round, or the next round's first wouldn't be the first.
TEST_F(WholeEngine, OfSeveralHitSettingsTheFirstHoldAsLongAsTheyAreThere) {
    for (const bool useMT : {true, false}) {
        const Ref<DRCS> first = NewObject("First")->Add<DRCS>(), second = NewObject("Second")->Add<DRCS>();
        first->useMT = useMT;
        second->useMT = !useMT;
        EXPECT_EQ(DRCS::UseMT(), useMT);
        first->Owner().Destroy();
        EXPECT_EQ(DRCS::UseMT(), !useMT);
        second->Owner().Destroy();
    }
}

TEST_P(ExactHitsTest, OneThatIsOffIsMetByASingleRayAlone) {
    Frames(1, 0.02);
    // Rays are drawn until one surely hits, so that a later miss can only come from the way of
    // casting or from the disabled mesh.
    DRCRay ray = AnyRayAtIt();
    while (!body->RayCast(ray, 500)) ray = AnyRayAtIt();
    const Ref<DRCS> settings = NewObject("Hits")->Add<DRCS>();
    const auto findWays = [&] {
        std::string met;
        for (const bool useMT : {false, true}) {
            settings->useMT = useMT;
            const std::string with = useMT ? " with threads" : "";
            if (DRCS::RayCast(ray, 500)) met += "ray" + with + ", ";
            if (!DRCS::SphereCast(0.1f, ray.P0, ray.GetPoint(500)).empty()) met += "sphere" + with + ", ";
        }
        return met;
    };
    EXPECT_EQ(findWays(), "ray, sphere, ray with threads, sphere with threads, ");
    body->SetEnabled(false);
    // Once disabled, the mesh is still met by the ray without threads, but by neither sphere cast
    // nor by the threaded ray.
    EXPECT_EQ(findWays(), "ray, ");
}

TEST_P(ExactHitsTest, ARayForTheSameGroupsIsCastOnceAFrameWhereThatIsWanted) {
    WriteFile("templates/Hits", "{name: Hits, DRCS: {cachingRays: yes}}");
    Copy(global<Scenes>().FindTemplate("Hits"));
    Frames(1, 0.02);
    DRCRay ray = AnyRayAtIt();
    while (!body->RayCast(ray, 500)) ray = AnyRayAtIt();
    const auto isHit = [&](const char* group) { return DRCS::RayCast(ray, 500, false, {group}).has_value(); };
    EXPECT_TRUE(isHit("default"));
    // Some 850 away from its old place, while the ray starts at most 300 from there and reaches
    // 500. A hit after this can only be the remembered one.
    animal->SetPosition({300, 4, 900});
    EXPECT_TRUE(isHit("default")) << "as it was in this frame";
    // The remembered answer belongs to the ray together with its groups: another group, or none
    // given, doesn't receive it.
    EXPECT_FALSE(isHit("others"));
    EXPECT_FALSE(DRCS::RayCast(ray, 500));
    Frames(1, 0.02);
    EXPECT_FALSE(isHit("default"));
}

TEST_P(ExactHitsTest, ASpotStaysOnTheSkinThatMoves) {
    const Ref<ClipPlayer> player = animal->Add<ClipPlayer>();
    const std::shared_ptr<ModelFile> file = ModelFile::Load(GetParam());
    const ModelFile::Action& run = file->actions.front();
    player->AddClip(Resource<Clip>(GetParam() + (":" + run.name)), run.name);
    std::optional<DRCHitInfo> hit;
    while (!hit) hit = body->RayCast(AnyRayAtIt(), 500);
    const auto found = [&] {
        return body->GetPointOnSkinnedMesh(hit->triangleIndex, hit->barycentricCoordinate)->point;
    };
    EXPECT_LT(Distance(found(), hit->hitPoint), 0.001f);
    const Matrix before = animal->Placement();
    animal->scale = {-1, 1, 1};
    // The inverse of the old placement takes the hit into the animal's own space, and the new
    // placement brings it back out mirrored.
    const Vec3 mirrored = (animal->Placement() * before.Inverse()).Point(hit->hitPoint);
    EXPECT_LT(Distance(found(), mirrored), 0.001f) << "in a mirror, too";
    animal->scale = {1, 1, 1};

    player->Sample(run.name, run.length / 2);
    Frames(1, 0.02);
    const unsigned* corners = &skin->mesh->indices[3 * std::size_t(hit->triangleIndex)];
    const std::vector<Vec3>& now = skin->CurrentPose().positions;
    const Vec3 shares = hit->barycentricCoordinate;
    // The barycentric x, y and z weigh the triangle's first, second and third corner, in index
    // order. The pose is read after the frame has run, so it is the one that found() sees.
    const Vec3 spot = now[corners[0]] * shares.x + now[corners[1]] * shares.y + now[corners[2]] * shares.z;
    EXPECT_LT(Distance(found(), spot), 0.001f);
    EXPECT_GT(Distance(spot, hit->hitPoint), 0.001f) << "it has moved";
    EXPECT_LT(Distance(body->GetClosestBone(hit->triangleIndex, shares)->Position(), spot),
              skin->WorldBounds().Size().z);

    // One below the first triangle and one past the last: both give an empty result.
    for (const int none : {-1, int(skin->mesh->tags.size())}) {
        EXPECT_FALSE(body->GetPointOnSkinnedMesh(none, shares));
        EXPECT_FALSE(body->GetClosestBone(none, shares));
    }

    const std::shared_ptr<Mesh> head = body->GetTrianglesFromTag(DRCS::HEAD_TAG);
    EXPECT_EQ(head->indices.size(), 3u * std::size_t(std::ranges::count(skin->mesh->tags, DRCS::HEAD_TAG)));
    // A tag that no triangle has yields a mesh without indices, not a null pointer.
    EXPECT_EQ(body->GetTrianglesFromTag(99)->indices.size(), 0u);
}

TEST_P(ExactHitsTest, AMirroredAnimalIsHitWhereTheRayInTheMirrorHitsIt) {
    const Ref<Object> organ = NewObject("Organ", animal);
    organ->Add<MeshRenderer>()->mesh = std::make_shared<Mesh>(*skin->mesh);
    // The skinned mesh and a rigid copy of it on a child object are tested through their common
    // base.
    const Ref<DRCM> meshes[] = {Ref<DRCM>(body), Ref<DRCM>(organ->Add<SRCMesh>())};
    const Matrix before = animal->Placement();
    int hits = 0;
    for (int i = 0; i < 300; ++i) {
        const DRCRay ray = AnyRayAtIt();
        for (const Ref<DRCM>& mesh : meshes) {
            const auto find = [&](const DRCRay& cast) {
                const auto hit = mesh->RayCast(cast, 500);
                const auto touched = mesh->SphereCast(0.1f, cast.P0, cast.GetPoint(400));
                return std::pair(hit ? hit->hitDistance : -1, touched ? touched->hitDistance : -1);
            };
            const auto expected = find(ray);
            animal->scale = {-1, 1, 1};
            // Carries world points from the unmirrored animal to the mirrored one. It is a pure
            // reflection, so lengths hold and the distances must agree, although the corners now
            // run the other way round.
            const Matrix mirror = animal->Placement() * before.Inverse();
            const auto found = find({mirror.Point(ray.P0), mirror.Direction(ray.P1)});
            animal->scale = {1, 1, 1};
            EXPECT_NEAR(found.first, expected.first, 0.01f) << i;
            EXPECT_NEAR(found.second, expected.second, 0.01f) << i;
            hits += found.first > 0;
        }
    }
    EXPECT_GT(hits, 20);
}

INSTANTIATE_TEST_SUITE_P(All, ExactHitsTest, testing::Values("CrestedGrazer", "PackRunner", "Shieldhorn", "Ridgeback"),
                         [](const auto& tested) { return tested.param; });

using MultiHitTest = WholeEngine;

TEST_F(MultiHitTest, ASkinGivesEachTagItsNearestTriangleAHeadAndAnOrganTheirFirst) {
    const auto mesh = std::make_shared<Mesh>();
    // Five parallel triangles face the ray, numbered 0 to 4 in this order and not by distance.
    for (const auto& [distance, tag] : {std::pair(3.0f, DRCS::BODY_TAG),
                                        {1.0f, DRCS::BODY_TAG},
                                        {5.0f, DRCS::HEAD_TAG},
                                        {4.0f, DRCS::HEAD_TAG},
                                        {0.5f, DRCS::SKIPPED_TAG}}) {
        for (const Vec3 corner : {Vec3{-1, -1, distance}, {-1, 3, distance}, {3, -1, distance}}) {
            mesh->indices.push_back(unsigned(mesh->positions.size()));
            mesh->positions.push_back(corner);
        }
        mesh->tags.push_back(static_cast<unsigned char>(tag));
    }
    mesh->bones = {"Bone"};
    mesh->bindPoses = {Matrix()};
    // Every corner hangs with full weight on bone 0, whose bind pose is the identity, so the
    // skinned triangles stay where they were put.
    mesh->weights.resize(mesh->positions.size(), {{}, {1}});
    mesh->Changed();

    const auto hit = [](DRCM& tested) {
        Dictionary<int, DRCHitInfo> hits;
        EXPECT_TRUE(tested.RayCastMultiHit({{0, 0, 0}, {0, 0, 1}}, 100, hits));
        std::string triangles;
        for (const auto& [tag, found] : hits) triangles += std::to_string(found.triangleIndex) + " ";
        return triangles;
    };
    const Ref<Object> bone = NewObject("Bone"), organ = NewObject("Organ");
    bone->Add<SkinnedRenderer>()->mesh = mesh;
    organ->Add<MeshRenderer>()->mesh = mesh;
    // For the body, triangle 1 at distance 1 beats triangle 0 at 3. For the head, triangle 2 at 5
    // stays although 3 at 4 is nearer. The skipped triangle at 0.5 never appears.
    EXPECT_EQ(hit(*bone->Add<DRCMesh>()), "1 2 ");
    // The rigid mesh reports a single entry, the first triangle it meets in mesh order.
    EXPECT_EQ(hit(*organ->Add<SRCMesh>()), "0 ");
}

}
