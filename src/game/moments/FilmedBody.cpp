/*
 * Turns a posed body into a set of points in the world with a middle, a head and a snout, and
 * judges from them where a camera should stand and how wide it should look. The points are taken
 * once, when the object is made, and don't follow the model, so a body that has moved since needs
 * a new one. One group of methods finds the distance or field of view that fits the points into
 * the picture; another tells how much of them, or of the picture, is covered. The functions at the
 * end keep the camera itself clear of ground and walls.
 */
#include "game/moments/FilmedBody.h"

#include "engine/draw/Renderer.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"

#include <cmath>
#include <numbers>

namespace game {

// The points come first, because FindSnout needs the middle to know how far the head reaches.
FilmedBody::FilmedBody(const NavPointEnemyController& animal)
    : model(&animal.Owner()), skin(animal.body->GetBodyHitBox()) {
    MeasureBody();
    const Object& skull = *animal.body->GetHitBoxTransform(HitBoxType::HeadShot);
    head = skull.Position();
    face = skull.Parent()->Forward();
    FindSnout();
}

// No bones are asked here: the highest point stands for the head, and the snout is the same point.
FilmedBody::FilmedBody(const Object& man) : model(&man) {
    MeasureBody();
    head = middle;
    for (const Vec3 place : places)
        if (place.y > head.y) head = place;
    snout = head;
}

void FilmedBody::MeasureBody() {
    constexpr std::size_t wanted = 400;  // with the tips of beaks and horns
    for (const auto& part : model->GetAllBelow<SkinnedRenderer>()) {
        const auto& points = part->CurrentPose().positions;
        // Rounded down, so a large part gives from 400 to nearly 800 points: 1000 points with step
        // 2 give 500. A part with fewer than 800 gives all of its own.
        const std::size_t step = std::max<std::size_t>(points.size() / wanted, 1);
        for (std::size_t i = 0; i < points.size(); i += step) places.push_back(points[i]);
    }
    // There must be at least one point: FindMiddle starts from the first, and HiddenPart divides
    // by how many it has tested.
    if (places.empty()) places.push_back(model->Position());
    FindMiddle();
}

// Of a box that is turned as he is: in one along the world's axes it would lie elsewhere on each map.
void FilmedBody::FindMiddle() {
    const Quat turn = model->Rotation(), back = turn.Inverse();
    // Starts at the first point, as a box from zero would stretch to the world's origin.
    Box bounds{back * places.front(), back * places.front()};
    for (const Vec3 place : places) bounds.Include(back * place);
    middle = turn * bounds.Centre();
}

// Only the points and the middle take in the other body; head and snout stay those of this one,
// and the box is still turned as this one is.
void FilmedBody::Add(const FilmedBody& other) {
    places.insert(places.end(), other.places.begin(), other.places.end());
    FindMiddle();
}

void FilmedBody::Sink(float depth) {
    float lowest = middle.y;
    for (const Vec3 place : places) lowest = std::min(lowest, place.y);
    // He goes down to the ground at most: with his lowest point 1.2 above it, a depth of 2 becomes
    // 1.2, and one already below it stays where he is. Where no ground is found, the full depth
    // counts.
    if (const auto ground = FindGround(middle, 300)) depth = Clamp(lowest - ground->point.y, 0, depth);
    for (Vec3& place : places) place.y -= depth;
    for (Vec3* place : {&middle, &head, &snout}) place->y -= depth;
    skin = nullptr;  // it is still where it was
}

// The foremost part of the face.
void FilmedBody::FindSnout() {
    snout = head;
    const float reach = 0.3f * Distance(head, middle);  // there the body begins, perhaps curled up
    float foremost = 0;
    // Over all points, not the chosen ones, since those may have left out the very tip. If none
    // lies ahead of the head within reach, the snout stays at the head.
    for (const auto& part : model->GetAllBelow<SkinnedRenderer>())
        for (const Vec3 place : part->CurrentPose().positions) {
            const Vec3 way = place - head;
            const float ahead = Dot(way, face);
            if (ahead <= foremost || Length(way) > reach) continue;
            foremost = ahead;
            snout = place;
        }
}

// From 0 to 1, half for the body and half for the head. With 5 of 15 tested points hidden it gives
// 0.17 while the face is seen, and 0.67 when it isn't.
float FilmedBody::HiddenPart(Vec3 camera) const {
    constexpr std::size_t tested = 14;
    int hidden = 0, all = 0;
    const auto isHidden = [&](Vec3 place) { return IsHidden(place, camera) || IsBehindAnother(place, camera); };
    for (std::size_t i = 0; i < places.size(); i += std::max<std::size_t>(places.size() / tested, 1), ++all)
        hidden += isHidden(Blend(places[i], middle, 0.2f)) ? 1 : 0;
    const bool isHeadHidden = isHidden(head) || isHidden(Blend(snout, head, 0.4f)) || HidesOwnFace(camera);
    return 0.5f * float(hidden) / float(all) + (isHeadHidden ? 0.5f : 0);
}

// As thick and as long as bodies are, about.
bool FilmedBody::IsBehindAnother(Vec3 place, Vec3 camera) const {
    const Vec3 way = place - camera;
    const float length = Length(way);
    for (const auto& one : Level::Current()->animals->GetEnemiesOnMap()) {
        if (&one->Owner() == model || !one->dinoCenter || !SpawnController::IsInFilm(*one)) continue;
        // Each other animal in the film counts as three balls along its axis: one 10 long has them
        // 2.5 behind, at and 2.5 before its centre, each with a radius of 1.3.
        for (const float along : {-0.25f, 0.f, 0.25f}) {
            const Vec3 to = one->dinoCenter->Position() + one->Owner().Forward() * (along * one->length) - camera;
            const float ahead = Dot(to, way) / length;
            // Only what lies between camera and place can hide it, so a ball whose centre is
            // behind the camera or beyond the place is passed over.
            if (ahead > 0 && ahead < length && Length(to - way * (ahead / length)) < 0.13f * one->length) return true;
        }
    }
    return false;
}

// 0 where the camera is at least a body's length from the others, nearing 1 at the centre of one:
// 2 away from an animal 8 long gives 0.75.
float FilmedBody::FilledByAnother(Vec3 camera) const {
    float most = 0;
    for (const auto& one : Level::Current()->animals->GetEnemiesOnMap())
        if (&one->Owner() != model && one->dinoCenter && SpawnController::IsInFilm(*one))
            most = std::max(most, 1 - Distance(one->dinoCenter->Position(), camera) / one->length);
    return most;
}

bool FilmedBody::HidesOwnFace(Vec3 camera) const {
    if (!skin) return false;
    const Vec3 way = Blend(snout, head, 0.2f) - camera;
    const auto seen = skin->RayCast({camera, Normalized(way)}, Length(way) * 2);
    // A hit close to the snout is the face itself. With 20 to go and a snout 1 from the head, only
    // skin nearer than 19.5 hides it. After Sink there is no skin to ask, and the answer is no.
    return seen && seen->hitDistance < Length(way) - 0.5f * Distance(snout, head);
}

FilmedBody::View FilmedBody::Fit(const Camera& camera, Vec3 towardsCamera, const Frame& frame) const {
    const Vec2 size = camera.Size();
    const float up = std::tan(camera.fieldOfView * std::numbers::pi_v<float> / 360), aside = up * size.x / size.y;
    const Vec3 inPicture = Normalized(Vec3{frame.middle.x * aside, frame.middle.y * up, 1});
    // Only the forward direction of the product is kept and looked along anew, so that the camera
    // isn't left tilted to one side.
    const Quat turn = Quat::Looking(Quat::Looking(-towardsCamera) * Quat::Looking(inPicture).Inverse() * Vec3{0, 0, 1});
    float distance = 1.5f;
    for (const Vec3 place : places) {
        const Vec3 seen = turn.Inverse() * (place - middle);
        const auto needed = [&](float across, float edge, float part, float half) {
            // The distance at which this point just touches the frame's edge. With a centred frame
            // of half 0.5, an edge of 1 and a point 2 across, it is 4: there the picture reaches 4
            // to the side, and half of that is 2. The farthest demand of all points wins.
            return (std::abs(across - part * edge * seen.z) / (half * edge) - seen.z) / inPicture.z;
        };
        distance = std::max({distance, needed(seen.x, aside, frame.middle.x, frame.half.x),
                             needed(seen.y, up, frame.middle.y, frame.half.y)});
    }
    return {middle - turn * inPicture * distance, turn};
}

float FilmedBody::CoveredPart(const Camera& camera, const View& view) const {
    constexpr int columns = 7, rows = 4, covering = 1 | leaves;
    const Vec2 size = camera.Size();
    const float up = std::tan(camera.fieldOfView * std::numbers::pi_v<float> / 360), aside = up * size.x / size.y;
    // The rays stop at three quarters of the way, so that the body and the ground about it don't
    // count as cover.
    const float reach = 0.75f * Distance(view.at, middle);
    int covered = 0;
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row) {
            const Vec2 place{(column + 0.5f) * 2 / columns - 1, (row + 0.5f) * 2 / rows - 1};
            const Vec3 way = view.turn * Normalized(Vec3{place.x * aside, place.y * up, 1});
            // Leaves are also sought from the far end back, for those that the ray meets only from
            // that side. Each ray counts once, so 7 covered of 28 give 0.25.
            covered +=
                CastRay({view.at, way}, reach, covering) || CastRay({view.at + way * reach, -way}, reach, leaves);
        }
    return float(covered) / (columns * rows);
}

float FilmedBody::FieldOfView(const Camera& camera, Vec3 at, Vec2 half) const {
    const Vec2 size = camera.Size();
    const Quat turn = Quat::Looking(middle - at);
    float up = 0;
    for (const Vec3 place : places) {
        const Vec3 seen = turn.Inverse() * (place - at);
        // The tangent of half the angle, upright; what is needed sideways is converted by the
        // picture's shape. A point 3 up at a depth of 10 with half.y 0.5 gives 0.6, about 62
        // degrees. A point behind the camera gives negative values and widens nothing.
        up = std::max(
            {up, std::abs(seen.y) / (seen.z * half.y), std::abs(seen.x) / (seen.z * half.x) * size.y / size.x});
    }
    return std::atan(up) * 360 / std::numbers::pi_v<float>;
}

bool StandsClear(Vec3 camera) {
    const auto below = FindGround(camera, 200, sceneLayers | shownGround);
    // Where no ground is found below, the answer is no.
    return below && below->distance > 0.5f;
}

float FreeWay(Vec3 from, Vec3 way, float reach) {
    // Looks 1 farther than asked, to keep that much room before a wall: for a reach of 10, a wall
    // at 10.5 gives 9.5. The result is at least 1, even if the wall is nearer.
    const auto wall = CastRay({from, way}, reach + 1, hidingLayers);
    return wall ? std::max(wall->distance - 1, 1.f) : reach;
}

void LeaveOutNearThings(Camera& camera, float distance) {
    const auto below = FindGround(camera.Owner().Position(), 200, sceneLayers | shownGround);
    // Close to the ground its height is the limit, else the ground before the camera would be cut
    // open: a distance of 6 and a height of 0.8 give 0.8. The 0.1 keeps the plane in front of the
    // camera.
    camera.nearPlane = std::min({2.f, distance / 4, below ? std::max(below->distance, 0.1f) : 2});
}

}
