// The view behind the result of a level, where that leaves room: the hunter with his rifle at the place that each map
// keeps for him, the island behind him, and beside him the animal that fell last. When he has lost he sits there alone,
// and the colours are dull.
#include "game/Precompiled.h"

#include "engine/canvas/Rectangle.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Ground.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/FilmedBody.h"
#include "game/result/PostGameHero.h"
#include "game/weapons/PlayerMoveController.h"

#include <cmath>
#include <numbers>

namespace game {

class PostGameMapCam : public Component {
    void Enabled() override {  // perhaps late in a frame: it is drawn from here at once
        const bool isWon = global<GameStatusHolder>().levelCompleted;
        if (const auto colours = SceneLUT::Instance(); colours && !isWon) {
            colours->ChangeCurrentLut(LutAnimTypes::Lost);
            colours->EndBlendAnimCurrent(0);
        }
        Level::Current()->steps->ShowSurroundings(false);
        hunter->Start(isWon ? hunter->CreateWinHero() : hunter->CreateLoseHero());
        shown = FilmedBody(hunter->Owner());
        const auto spawns = Level::Current()->animals;
        const Ref<NavPointEnemyController> animal = isWon ? spawns->GetLastFallen() : nullptr;
        spawns->BeginFilm(animal);
        if (animal) LayDown(*animal);
        since = global<Clock>().time;
        notesTop = FindNotesTop();
        Frame();
    }

    void Disabled() override {
        if (hunter) hunter->RemoveHero();
        if (groundShade) groundShade->Destroy();
        Level::Current()->animals->EndFilm();
        if (const auto colours = SceneLUT::Instance()) colours->SetNormalLut();
    }

    // Dead on its side on the ground there. A swimmer lies on its back, with its flippers in the sand.
    static void LayOut(NavPointEnemyController& animal, Vec3 place, Quat turn) {
        constexpr float nose = 14, roll = 100;  // degrees, besides those of its clip
        constexpr float inSand = 0.2f;          // of its body
        if (animal.isUnderwater) turn = turn * Quat::FromEuler({nose, 0, -roll});
        animal.StopAll();
        animal.walk.PutAt(PutOnGround(place), turn);
        animal.body->BecameVisible();  // it lies along the ground, also if nobody has seen it fall
        EnemyAnimatorNew& clips = *animal.enemyAnimator;
        clips.ResetAnimator();  // it may still have to fall
        clips.SetBool("Dead", true);
        clips.PlayAnimAtTime("LieLeft", 0, 0);
        clips.animator->Update(0);
        if (!animal.isUnderwater) return;
        const FilmedBody body(animal);
        std::vector<float> heights;
        for (const Vec3 part : body.Places()) heights.push_back(part.y - PutOnGround(part).y);
        const auto lying = heights.begin() + std::ptrdiff_t(inSand * float(heights.size()));
        std::ranges::nth_element(heights, lying);
        animal.walk.PutAt(animal.Owner().Position() - Vec3{0, *lying, 0}, turn);
    }

    // Its head beside him, its body behind it, the longer the more: so he is no dwarf beside the largest. Its legs
    // towards the camera: by its back alone nobody knows it. From hunt to hunt it lies a little more across.
    void LayDown(NavPointEnemyController& animal) {
        constexpr float widths[] = {5, 6.4f, 5.7f};  // metres of the picture that it may fill
        constexpr float room = 0.6f, broad = 0.8f;   // metres between them, and that he needs to each side
        const GameMissionData* mission = Level::Mission();
        const float width = widths[std::size_t(mission ? mission->id : 0) % std::size(widths)];
        const float turned = std::asin(std::min(width / animal.length, 1.f));
        const Vec3 man = hunter->Owner().Position();
        const Quat view = hunter->Owner().Rotation();
        LayOut(animal, man, view);  // to be measured: each kind falls in its own way
        const FilmedBody body(animal);
        const Vec3 ahead = view.Inverse() * (body.Head() - body.Middle());
        const float more = (turned + std::atan2(ahead.x, ahead.z)) * 180 / std::numbers::pi_v<float>;
        const Quat turn = Quat::About({0, 1, 0}, -more);
        float beside = 1e6f, nearest = -1e6f;
        for (const Vec3 place : body.Places()) {
            const Vec3 at = turn * view.Inverse() * (place - man);
            beside = std::min(beside, at.x);
            nearest = std::max(nearest, at.z);
        }
        LayOut(animal, man - view * Vec3{beside - broad, 0, nearest + room}, turn * view);
        const FilmedBody laid(animal);
        if (!animal.isUnderwater) DarkenGround(laid);
        shown.Add(laid);
    }

    // Below it, where no light of the sky comes: in the shade of houses and cranes nothing else shows that it lies there.
    void DarkenGround(const FilmedBody& body) {
        constexpr float above = 0.03f;  // metres
        constexpr float wide = 5;       // times how far its parts lie from its middle, on the average
        const float share = 1 / float(body.Places().size());
        Vec3 centre;
        for (const Vec3 place : body.Places()) centre = centre + place * share;
        float xx = 0, zz = 0, xz = 0;
        for (const Vec3 place : body.Places()) {
            const Vec3 off = place - centre;
            xx += off.x * off.x * share;
            zz += off.z * off.z * share;
            xz += off.x * off.z * share;
        }
        const float mean = (xx + zz) / 2, more = std::hypot((xx - zz) / 2, xz);
        const float turned = std::atan2(xz, (xx - zz) / 2) * 90 / std::numbers::pi_v<float>;  // its long side
        groundShade = Copy(global<Scenes>().FindTemplate("enemies/PlainShadow"));
        groundShade->SetPosition(PutOnGround(centre) + Vec3{0, above, 0});
        groundShade->SetRotation(Quat::About({0, 1, 0}, -turned) * groundShade->turn);
        groundShade->scale = {wide * std::sqrt(mean + more), wide * std::sqrt(std::max(mean - more, 0.f)), 1};
        groundShade->SetActive(true);
    }

    // From -1, the picture's lower edge, to 1.
    float FindNotesTop() const {
        float top = -1;
        const float height = Owner().Get<Camera>()->Size().y;
        for (const Ref<Object>& note : notes ? notes->Children() : std::vector<Ref<Object>>())
            if (note->IsActiveInScene())
                top = std::max(top, note->Get<Rectangle>()->OnScreen().high.y * 2 / height - 1);
        return top;
    }

    void Frame() override {
        constexpr float swing = 6;  // degrees, to and fro
        // For each metre that it is away. Who has lost is seen from below, before the island and its sky.
        const float height = global<GameStatusHolder>().levelCompleted ? 0.12f : -0.05f;
        const float turned = std::sin(float(global<Clock>().time - since) * 0.3f) * swing;
        const Vec3 way = Quat::About({0, 1, 0}, turned) * hunter->Owner().Rotation() * Vec3{0, height, 1};
        notesTop += (FindNotesTop() - notesTop) * std::min(1.f, 4 * FrameTime());  // some come late
        constexpr float underBar = 0.76f;
        const float low = std::max(middle.y - half.y, notesTop + 0.05f);
        const float high = Clamp(low + 0.7f, middle.y + half.y, underBar);
        const FilmedBody::Frame frame{{middle.x, (low + high) / 2}, {half.x, (high - low) / 2}};
        const auto camera = Owner().Get<Camera>();
        const auto view = shown.Fit(*camera, Normalized(way), frame);
        Owner().SetPosition(view.at);
        Owner().SetRotation(view.turn);
        LeaveOutNearThings(*camera, Distance(view.at, shown.Middle()));
    }

    Ref<PostGameHero> hunter;
    Ref<Object> notes;                              // about the hunt; they cover the lower part of the picture
    Vec2 middle{-0.42f, 0.08f}, half{0.5f, 0.55f};  // the free part of the picture, whose edges are -1 and 1
    FilmedBody shown;
    Ref<Object> groundShade;
    double since = 0;
    float notesTop = -1;
    DESCRIBED(PostGameMapCam)
};

DESCRIBE(PostGameMapCam, Component) { FIELDS(hunter, notes, middle, half); }

}
