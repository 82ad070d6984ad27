// What a scene's camera shows: an animal or a man as he stands or lies now. It tells from where nothing hides him, and
// how to hold the camera so that all of him has room.
#pragma once

#include "engine/draw/Camera.h"
#include "game/Precompiled.h"

namespace game {

class DRCM;
class NavPointEnemyController;

class FilmedBody {
public:
    explicit FilmedBody(const NavPointEnemyController& animal);
    explicit FilmedBody(const Object& man);
    FilmedBody() = default;

    void Add(const FilmedBody& other);  // both together have room then
    void Sink(float depth);             // moves it to where it will be, at most down to the ground
    Vec3 Middle() const { return middle; }
    Vec3 Head() const { return head; }
    const std::vector<Vec3>& Places() const { return places; }  // all over him

    // 0 to 1: how much of him something hides. The head counts as much as all the rest; leaves and other animals hide
    // him too.
    float HiddenPart(Vec3 camera) const;
    // 0 to 1: how much of the picture is filled by another animal that lies there since the shots before.
    float FilledByAnother(Vec3 camera) const;

    struct Frame {  // part of the picture, whose edges are -1 and 1
        Vec2 middle, half;
    };
    struct View {
        Vec3 at;
        Quat turn;
    };
    // From there, so near that he fills the frame.
    View Fit(const Camera& camera, Vec3 towardsCamera, const Frame& frame) const;
    // 0 to 1: how much of the picture is covered by what stands or grows before him.
    float CoveredPart(const Camera& camera, const View& view) const;

    // The field of view of a camera that stands there and looks at his middle, so that he fills the frame.
    float FieldOfView(const Camera& camera, Vec3 at, Vec2 half) const;

private:
    void MeasureBody();
    void FindMiddle();
    void FindSnout();
    bool HidesOwnFace(Vec3 camera) const;
    bool IsBehindAnother(Vec3 place, Vec3 camera) const;

    const Object* model = nullptr;
    Ref<DRCM> skin;  // an animal's
    std::vector<Vec3> places;
    Vec3 middle, head, snout;
    Vec3 face;  // where the head looks
};

// Neither under the ground, nor so low that ground or water fill the picture.
bool StandsClear(Vec3 camera);

// How far a camera can stand away without touching anything.
float FreeWay(Vec3 from, Vec3 way, float reach);

// A branch or a snowflake right before the camera would cross the whole picture. The ground isn't cut off.
void LeaveOutNearThings(Camera& camera, float distance);  // of what it shows

}
