// The view behind the result of a level, which leaves the right to the reward. It shows the animal that fell last. Where
// none lies, the hunter stands there with his rifle; in grey when he has lost.
#include "game/Precompiled.h"

#include "engine/animation/ClipPlayer.h"
#include "game/armory/GunPreview.h"
#include "game/audiovisual/FilmedBody.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Ground.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/PlayerMoveController.h"
#include "game/level/SpawnHolder.h"
#include "game/weapons/HeroAim.h"

#include <cmath>

namespace game {

class PostGameMapCam : public Component {
    static constexpr FilmedBody::Frame frame{{-0.42f, 0.08f}, {0.5f, 0.55f}};  // between the bars, left of the reward

    void Enabled() override {  // perhaps late in a frame: it is drawn from here at once
        camera = Owner().Get<Camera>();
        since = global<Clock>().time;
        const bool isWon = global<GameStatusHolder>().levelCompleted;
        if (isWon) animal = SpawnController::Instance()->GetLastFallen();
        if (const auto colours = SceneLUT::Instance(); colours && !isWon) {
            colours->ChangeCurrentLut(LutAnimTypes::QTEDeath);
            colours->EndBlendAnimCurrent(0);
        }
        if (const auto player = PlayerMoveController::Instance()) player->ShowSurroundings(false);
        if (animal) {
            way = Body().FindWay(*camera, Owner().Position() - Body().Middle(), frame);
        } else {
            ShowHunter();
            if (man) way = Body().FindWay(*camera, Quat::About({0, 1, 0}, 30) * man->Forward(), frame);
        }
        Look(1);
    }

    void Disabled() override {
        if (man) man->Destroy();
        animal = nullptr;
        if (const auto colours = SceneLUT::Instance()) colours->SetNormalLut();
    }

    void ShowHunter() {
        const auto places = SpawnHolder::Instance();
        const auto hero = HeroAim::Instance();
        if (!places || !hero || !hero->fakeGunPreview) return;
        const auto stand = [&](const std::string& name) {
            const Ref<Object> part = Copy(global<Scenes>().FindTemplate(name), man);
            const auto clips = part->Get<ClipPlayer>();
            clips->AddClip(Resource<Clip>("Hero:Carry"), "Carry");
            clips->Play("Carry");
        };
        man = NewObject("Hunter");
        const Object& place = *places->postGameHeroPos;
        const auto ground = FindGround(place.Position() + Vec3{0, 5, 0}, 20);
        man->SetPosition(ground ? ground->point : place.Position());
        man->SetRotation(place.Rotation());
        stand("HeroBody");
        stand(hero->fakeGunPreview->Owner().name);
    }

    FilmedBody Body() const { return animal ? FilmedBody(*animal) : FilmedBody(*man); }

    void Frame() override { Look(1 - std::exp(-3 * FrameTime())); }

    // It may still fall.
    void Look(float share) {
        if (!animal && !man) return;
        const float turned = std::sin(float(global<Clock>().time - since) * 0.3f) * FilmedBody::swing;
        const auto view = Body().Fit(*camera, Quat::About({0, 1, 0}, turned) * way, frame);
        Owner().SetPosition(Blend(Owner().Position(), view.at, share));
        Owner().SetRotation(Blend(Owner().Rotation(), view.turn, share));
    }

    Ref<Camera> camera;
    Ref<NavPointEnemyController> animal;
    Ref<Object> man;
    Vec3 way;  // from the middle of the body to the camera
    double since = 0;
    DESCRIBED(PostGameMapCam)
};

DESCRIBE(PostGameMapCam, Component) {}

}
