/*
 * Checks ray casts, shape casts, overlap queries and trigger messages against colliders that the
 * tests set up. Ray casts on a mesh are compared with a slow loop over its triangles, and shape
 * casts with overlap queries on the same colliders. Queries follow a change directly, with no
 * frame run in between, so they must answer for the objects as they stand at that moment. Trigger
 * messages do need frames: those tests move a collider, run a few and compare the notes that
 * Sensor left.
 */
#include "engine/physics/Physics.h"
#include "EngineTest.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/program/Areas.h"

#include <cmath>

namespace tests {

namespace {

// Notes who was told and whom he met, as in "Gate<Ball", so that one string shows the messages and
// their order.
class Sensor : public Component {
public:
    bool isForOne = false;

private:
    void TriggerEntered(Object& other) override {
        Note(Owner().name + "<" + other.name);
        // Switches its object off from within the message itself, before whoever came along in the
        // same step has been told of.
        if (isForOne) Owner().SetActive(false);
    }
    DESCRIBED(Sensor)
};
DESCRIBE(Sensor, Component) {}

// Builds a square sheet of (cells + 1)² shared points and two triangles a cell: 40 cells give 1681
// points and 3200 triangles. The heights depend on the cell numbers and not on the size, so a
// larger size stretches the hills without raising them.
std::shared_ptr<Mesh> MakeHills(int cells, float size) {
    auto mesh = std::make_shared<Mesh>();
    for (int z = 0; z <= cells; ++z)
        for (int x = 0; x <= cells; ++x)
            mesh->positions.push_back({float(x) * size, 3 * Noise(float(x) * 0.3f, float(z) * 0.3f), float(z) * size});
    for (int z = 0; z < cells; ++z)
        for (int x = 0; x < cells; ++x) {
            // A row holds one point more than it has cells, hence the step of cells + 1. With 2
            // cells, the first cell has a = 0, b = 1, c = 3, d = 4.
            const auto a = unsigned(z * (cells + 1) + x), b = a + 1, c = a + unsigned(cells) + 1, d = c + 1;
            // Both triangles, a-c-b and b-c-d, wind so that the cross product of their sides
            // points up. PlainCast takes that side for the front; another order would make the
            // ground open to rays from above.
            for (const unsigned corner : {a, c, b, b, c, d}) mesh->indices.push_back(corner);  // seen from above
        }
    return mesh;
}

// Through each triangle in turn, in the plainest way.
std::optional<Hit> PlainCast(const Ray& ray, const Mesh& mesh, const Matrix& toWorld) {
    std::optional<Hit> first;
    for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
        // The corners go into the world before the normal is made, so an uneven scale needs no
        // care of its own.
        const Vec3 a = toWorld.Point(mesh.positions[mesh.indices[i]]),
                   b = toWorld.Point(mesh.positions[mesh.indices[i + 1]]),
                   c = toWorld.Point(mesh.positions[mesh.indices[i + 2]]);
        const Vec3 normal = Cross(b - a, c - a);
        const float facing = Dot(normal, ray.direction);
        // Triangles seen from behind or edge-on are passed over. This also keeps the division
        // below from a zero, which a triangle without area would give too.
        if (facing >= 0) continue;
        // The way to the triangle's plane. From 5 above level ground straight down, with a normal
        // of length 1, it is -5 / -1 = 5. It is a distance only while the ray's direction has
        // length 1.
        const float way = Dot(a - ray.origin, normal) / facing;
        const Vec3 at = ray.At(way);
        // Drops what lies behind the start or no nearer than the hit so far; at equal distance the
        // earlier triangle stays.
        if (way < 0 || (first && way >= first->distance)) continue;
        // The point is inside if it lies on the inner side of the three edges. Zero counts as
        // inside, so a ray through a shared edge can't slip between two neighbours.
        if (Dot(Cross(b - a, at - a), normal) < 0 || Dot(Cross(c - b, at - b), normal) < 0 ||
            Dot(Cross(a - c, at - c), normal) < 0)
            continue;
        // There is no collider to name here, so NameOf must not be given such a hit.
        first = Hit{at, Normalized(normal), way, nullptr, int(i / 3)};
    }
    return first;
}

}

class PhysicsTest : public EngineTest {
protected:
    PhysicsTest() : EngineTest({}, &StartPhysics) {}

    // Gives back the component; the object is reached through its Owner().
    template<class T> Ref<T> Make(const std::string& name, Vec3 at = {}) {
        const Ref<Object> object = NewObject(name);
        object->SetPosition(at);
        return object->Add<T>();
    }
    // A miss becomes an empty name, so hits and misses can be compared in the same way.
    static std::string NameOf(const std::optional<Hit>& hit) { return hit ? hit->collider->Owner().name : ""; }
};

TEST_F(PhysicsTest, RaysHitTheSameTrianglesAsThePlainLoop) {
    const Ref<MeshCollider> ground = Make<MeshCollider>("Ground", {-20, 5, 3});
    ground->Owner().SetEuler({10, 40, 0});
    // With an uneven scale, lengths and normals differ between the mesh's space and the world, so
    // a cast that mixes up the two is found out.
    ground->Owner().scale = {1, 2, 0.5f};
    const auto mesh = MakeHills(40, 1);
    ground->mesh = std::make_shared<TriangleTree>(mesh);
    const Matrix toWorld = ground->Owner().Placement();
    int hits = 0;
    for (int i = 0; i < 3000; ++i) {
        // Starts are picked in the mesh's own space, around its 40 by 40 extent, and then placed
        // in the world; otherwise most rays might miss the turned ground.
        const Vec3 from = toWorld.Point({RandomReal(0, 40), RandomReal(-2, 12), RandomReal(0, 40)});
        const Ray ray{from, Normalized({RandomReal(-1, 1), RandomReal(-1, 1), RandomReal(-1, 1)})};
        const auto plain = PlainCast(ray, *mesh, toWorld);
        const auto found = CastRay(ray);
        if (bool(plain) != bool(found)) {  // only where it passes the very edge of the mesh
            // Whichever of the two did hit is taken back into the mesh's space, where the borders
            // lie at 0 and 40. A point at x = 39.9995 is 0.0005 from one and passes.
            const Vec3 edge = ground->Owner().ToLocal((plain ? plain : found)->point);
            EXPECT_LT(std::min({edge.x, edge.z, 40 - edge.x, 40 - edge.z}), 0.001f) << i;
            continue;
        }
        if (!plain) continue;
        ++hits;
        EXPECT_NEAR(plain->distance, found->distance, 0.001f) << i;
        // Rounding may give either neighbour at a shared edge. Their normals differ, so just the
        // points are compared then.
        if (plain->triangle != found->triangle) {  // only on the edge that both share
            EXPECT_LT(Distance(plain->point, found->point), 0.001f) << i;
        } else {
            EXPECT_LT(Distance(plain->normal, found->normal), 0.001f) << i;
        }
    }
    // Without this, two casts that miss everything would agree and pass.
    EXPECT_GT(hits, 500);
}

TEST_F(PhysicsTest, EachShapeIsHitWhereItIs) {
    const Ref<BoxCollider> box = Make<BoxCollider>("Box", {0, 0, 10});
    box->size = {2, 2, 2};
    const Ref<SphereCollider> sphere = Make<SphereCollider>("Sphere", {10, 0, 10});
    // The cases expect a round ball of radius 1 in spite of the uneven scale: 0.8 beside its
    // centre the surface lies √(1 - 0.64) = 0.6 in front of it, so the distance is 9.4.
    sphere->Owner().scale = {2, 1, 1};
    const Ref<CapsuleCollider> capsule = Make<CapsuleCollider>("Capsule", {20, 0, 10});
    // Turned on its side, it reaches from x = 17 to 23, so the ray from x = 30 meets it after 7.
    // The last case passes 0.45 beside and 0.45 above the centre of the round end at x = 22.5,
    // which is 0.64 away and beyond the radius of 0.5; a flat end would have been hit.
    capsule->height = 6;
    capsule->Owner().SetEuler({0, 0, 90});  // lies along x
    // An empty name stands for an expected miss; the loop then skips the distance and the normal.
    const struct {
        Ray ray;
        const char* name;
        float distance;
        Vec3 normal;
    } cases[] = {
        {{{0, 0, 0}, {0, 0, 1}}, "Box", 9, {0, 0, -1}},
        {{{0.9f, 5, 10.9f}, {0, -1, 0}}, "Box", 4, {0, 1, 0}},
        {{{0, 0, 10}, {0, 0, 1}}, "", 0, {}},  // begins inside
        {{{0, 1.01f, 0}, {0, 0, 1}}, "", 0, {}},
        {{{10, 0, 0}, {0, 0, 1}}, "Sphere", 9, {0, 0, -1}},
        {{{10.8f, 0, 0}, {0, 0, 1}}, "Sphere", 9.4f, {0.8f, 0, -0.6f}},
        {{{22.4f, 0, 0}, {0, 0, 1}}, "Capsule", 9.5f, {0, 0, -1}},
        {{{30, 0, 10}, {-1, 0, 0}}, "Capsule", 7, {1, 0, 0}},
        {{{22.95f, 0.45f, 0}, {0, 0, 1}}, "", 0, {}},  // past its round end
    };
    for (const auto& one : cases) {
        const auto hit = CastRay(one.ray, 100);
        EXPECT_EQ(NameOf(hit), one.name);
        if (!hit) continue;
        EXPECT_NEAR(hit->distance, one.distance, 0.001f) << one.name;
        EXPECT_LT(Distance(hit->normal, one.normal), 0.01f) << one.name;
        EXPECT_LT(Distance(hit->point, one.ray.At(one.distance)), 0.002f) << one.name;
        // The same ray, cut 0.01 short of its hit, has to miss: the limit is kept.
        EXPECT_FALSE(CastRay(one.ray, one.distance - 0.01f)) << one.name;
    }
}

TEST_F(PhysicsTest, KnowsAtOnceWhatHasMovedChangedOrGone) {
    const Ref<Object> carrier = NewObject("Carrier");
    const Ref<BoxCollider> box = Make<BoxCollider>("Box");
    box->Owner().SetParent(carrier);
    const Ref<SphereCollider> behind = Make<SphereCollider>("Behind", {0, 0, 20});
    behind->Owner().layer = 17;
    const Ray ray{{0, 0, -10}, {0, 0, 1}};
    EXPECT_EQ(NameOf(CastRay(ray)), "Box");
    // Both colliders lie on the ray, and this cast doesn't stop at the first.
    EXPECT_EQ(CastRayThrough(ray).size(), 2u);
    EXPECT_EQ(NameOf(CastRay(ray, anyDistance, 1 << 17)), "Behind");
    // The ball's centre is 30 from the ray's start, out of reach of 20.
    EXPECT_FALSE(CastRay(ray, 20, 1 << 17));

    // The box hangs under the carrier, so moving the parent has to move the collider too.
    carrier->at.x = 5;
    EXPECT_EQ(NameOf(CastRay(ray)), "Behind");
    // From its centre at x = 5 the box now spans -5 to 15 and covers the ray at x = 0 again.
    box->size.x = 20;
    EXPECT_EQ(NameOf(CastRay(ray)), "Box");
    box->SetEnabled(false);
    EXPECT_EQ(NameOf(CastRay(ray)), "Behind");
    box->SetEnabled(true);
    // The box's own object stays switched on; its parent being off is enough to hide it.
    carrier->SetActive(false);
    EXPECT_EQ(NameOf(CastRay(ray)), "Behind");
    carrier->SetActive(true);
    box->isTrigger = true;
    EXPECT_EQ(NameOf(CastRay(ray)), "Behind");
    // A trigger is passed through unless the cast asks for triggers. The -1 has the bits of all
    // layers set.
    EXPECT_EQ(NameOf(CastRay(ray, anyDistance, -1, Triggers::Take)), "Box");
    box->isTrigger = false;
    // The box goes with its parent, and at once, not at the end of a frame.
    carrier->Destroy();
    EXPECT_EQ(NameOf(CastRay(ray)), "Behind");
    behind->Destroy();
    EXPECT_FALSE(CastRay(ray));
}

// A body that is cast ends where it touches: a little less is free, a little more is not.
TEST_F(PhysicsTest, CastsAndOverlapsAgree) {
    const Ref<MeshCollider> ground = Make<MeshCollider>("Ground", {-20, 0, -20});
    ground->mesh = std::make_shared<TriangleTree>(MakeHills(40, 1));
    for (int i = 0; i < 10; ++i) {
        const Vec3 at{RandomReal(-15, 15), RandomReal(1, 5), RandomReal(-15, 15)};
        const Quat turn = Quat::FromEuler({RandomReal(0, 360), RandomReal(0, 360), 0});
        const Ref<Object> thing = NewObject("Thing");
        thing->SetPosition(at);
        thing->SetRotation(turn);
        if (i % 3 == 0) thing->Add<BoxCollider>()->size = {1, 2, 3};
        else if (i % 3 == 1) thing->Add<CapsuleCollider>();
        else thing->Add<SphereCollider>();
    }
    int hits = 0;
    for (int i = 0; i < 300; ++i) {
        const Ray ray{{RandomReal(-15, 15), RandomReal(6, 9), RandomReal(-15, 15)},
                      Normalized({RandomReal(-1, 1), RandomReal(-1, 0), RandomReal(-1, 1)})};
        const bool isBall = i % 2;
        const Quat turn = Quat::FromEuler({RandomReal(0, 360), RandomReal(0, 360), 0});
        const Vec3 half{0.2f, 0.3f, 0.4f};
        // Asks for the very shape that is cast below, with the same size and turn; the two would
        // not be comparable otherwise.
        const auto touches = [&](float way) {
            return !(isBall ? FindInSphere(ray.At(way), 0.3f) : FindInBox(ray.At(way), half, turn)).empty();
        };
        const auto hit = isBall ? CastSphere(ray, 0.3f, 30) : CastBox(ray, half, turn, 30);
        const float end = hit ? hit->distance : 30;
        // Samples the way in steps of 0.25, so a cast that went through something thin and stopped
        // later is likely to be noticed. After a miss the whole 30 must be free.
        for (float way = 0; way < end - 0.01f; way += 0.25f) EXPECT_FALSE(touches(way)) << i << " at " << way;
        if (!hit) continue;
        ++hits;
        EXPECT_FALSE(touches(end - 0.01f)) << i;
        EXPECT_TRUE(touches(end + 0.01f)) << i;
        // The normal points back against the flight, whatever shape was touched.
        EXPECT_LT(Dot(hit->normal, ray.direction), 0) << i;
    }
    EXPECT_GT(hits, 100);
}

TEST_F(PhysicsTest, ABodyMayFlyAnyDistance) {
    // The hills lie 90,000 below, where neighbouring floats are already about 0.008 apart. The
    // cast starts over the middle of the sheet, which spans -20 to 20.
    const Ref<MeshCollider> ground = Make<MeshCollider>("Ground", {-20, -90000, -20});
    ground->mesh = std::make_shared<TriangleTree>(MakeHills(40, 1));
    EXPECT_TRUE(CastSphere({{}, {0, -1, 0}}, 0.3f, anyDistance));
    EXPECT_FALSE(CastSphere({{}, {0, 1, 0}}, 0.3f, anyDistance));
}

TEST_F(PhysicsTest, TriggersTellBothOnceOnEntering) {
    const Ref<BoxCollider> gate = Make<BoxCollider>("Gate");
    gate->isTrigger = true;
    gate->Owner().Add<Sensor>();
    Make<BoxCollider>("Floor", {0, -0.9f, 0})->Owner().Add<Sensor>();  // has always stood in it
    const Ref<SphereCollider> ball = Make<SphereCollider>("Ball", {5, 0, 0});
    ball->Owner().Add<Sensor>();
    // Runs three frames after the move and takes the notes, so each expectation sees just what its
    // own move brought.
    const auto moveTo = [&](float x) {
        ball->Owner().at.x = x;
        Frames(3);
        return TakeNotes();
    };
    EXPECT_EQ(moveTo(5), "");
    EXPECT_EQ(moveTo(0.7f), "Gate<Ball Ball<Gate");
    EXPECT_EQ(moveTo(0.5f), "");
    // Leaving tells nobody, but it counts: the next move enters anew and both are told again.
    EXPECT_EQ(moveTo(3), "");
    EXPECT_EQ(moveTo(0), "Gate<Ball Ball<Gate");
}

TEST_F(PhysicsTest, ATriggerThatTheFirstSwitchesOffMissesWhoComesWithHim) {
    const Ref<BoxCollider> trap = Make<BoxCollider>("Trap");
    trap->isTrigger = true;
    trap->Owner().Add<Sensor>()->isForOne = true;
    const Ref<SphereCollider> first = Make<SphereCollider>("First", {5, 0, 0});
    const Ref<SphereCollider> second = Make<SphereCollider>("Second", {9, 0, 0});
    // Both balls are first seen outside, so the move below is an entering and not a standing there
    // from the start.
    Frames(3);
    // Both enter within the same frame. The trap switches itself off on the first message, so the
    // second must not reach it.
    first->Owner().at.x = second->Owner().at.x = 0;
    Frames(3);
    EXPECT_EQ(TakeNotes(), "Trap<First");
}

}
