// The view behind the result of a level, where that leaves room. It shows the animal that fell last. Where none lies,
// the hunter is there with his rifle; in grey when he has lost.
#include "game/Precompiled.h"

#include "game/audiovisual/FilmedBody.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/MissionInitializer.h"
#include "game/level/PlayerMoveController.h"
#include "game/result/PostGameHero.h"

#include "engine/draw/Light.h"

#include <cmath>

namespace game {

class PostGameMapCam : public Component {
    void Enabled() override {  // perhaps late in a frame: it is drawn from here at once
        camera = Owner().Get<Camera>();
        since = global<Clock>().time;
        const bool isWon = global<GameStatusHolder>().levelCompleted;
        const bool isRanked =
            MissionInitializer::IsFreelanceHunter() || MissionInitializer::IsMode(MissionModes::Extermination);
        const bool isNoted = Length(notedHalf) > 0 && (!isWon || isRanked);
        frame = isNoted ? FilmedBody::Frame{notedMiddle, notedHalf} : FilmedBody::Frame{middle, half};
        if (const auto spawns = SpawnController::Instance()) {
            if (isWon) animal = spawns->GetLastFallen();
            spawns->BeginFilm(animal);
        }
        if (const auto colours = SceneLUT::Instance(); colours && !isWon) {
            colours->ChangeCurrentLut(LutAnimTypes::QTEDeath);
            colours->EndBlendAnimCurrent(0);
        }
        if (const auto player = PlayerMoveController::Instance()) player->ShowSurroundings(false);
        if (shadow) shadow->Owner().SetActive(animal && !animal->isUnderwater);
        bool goesOn = false;
        if (animal) {
            const Vec3 now = Owner().Position() - Body().Middle();
            way = Body().FindWay(*camera, now, frame);
            goesOn = way == Normalized(now);
        } else {
            hunter->Start(isWon ? hunter->CreateWinHero() : hunter->CreateLoseHero());
            way = Body().FindWay(*camera, Quat::About({0, 1, 0}, 30) * hunter->Owner().Forward(), frame);
        }
        if (!goesOn) Look(1);
    }

    void Disabled() override {
        if (hunter) hunter->RemoveHero();
        if (const auto spawns = SpawnController::Instance()) spawns->EndFilm();
        animal = nullptr;
        if (const auto colours = SceneLUT::Instance()) colours->SetNormalLut();
    }

    FilmedBody Body() const { return animal ? FilmedBody(*animal) : FilmedBody(hunter->Owner()); }

    void Frame() override { Look(1 - std::exp(-3 * FrameTime())); }

    // It may still fall.
    void Look(float share) {
        const float turned = std::sin(float(global<Clock>().time - since) * 0.3f) * FilmedBody::swing;
        const FilmedBody body = Body();
        const auto view = body.Fit(*camera, Quat::About({0, 1, 0}, turned) * way, frame);
        Owner().SetPosition(Blend(Owner().Position(), view.at, share));
        Owner().SetRotation(Blend(Owner().Rotation(), view.turn, share));
        if (!shadow || !animal) return;
        shadow->reach = animal->length;
        shadow->Owner().SetPosition(body.Middle());
    }

    Ref<Camera> camera;
    Ref<NavPointEnemyController> animal;
    Ref<PostGameHero> hunter;
    Ref<Lamp> shadow;  // takes light from the ground around the animal: in the shade too it is seen to lie there
    Vec2 middle{-0.42f, 0.08f}, half{0.5f, 0.55f};  // the free part of the picture, whose edges are -1 and 1
    Vec2 notedMiddle, notedHalf;                    // the same where a note about the hunt stands below
    FilmedBody::Frame frame;
    Vec3 way;  // from the middle of the body to the camera
    double since = 0;
    DESCRIBED(PostGameMapCam)
};

DESCRIBE(PostGameMapCam, Component) { FIELDS(hunter, shadow, middle, half, notedMiddle, notedHalf); }

}
