// A boss makes his entrance: his feet, his height, his eye, his roar with his name, and then his place before the
// hunter. Any key or touch ends it.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/Dictionary.h"
#include "engine/draw/Camera.h"
#include "game/ui/EscapeButtonHandler.h"

namespace engine {
class ClipPlayer;
class Image;
class SoundSource;
}

namespace game {

class NavPointEnemyController;
class StringLabelTMP;

struct BossCamSetup {  // of the clips close_up1 ... and FX_cam_1 ...
    int positionAnimNo = 1, fovAnimNo = 1;
    float breath = 0.26f;  // part of his roar with which his face is shown first: his head is up, and his jaws open
    DESCRIBED(BossCamSetup)
};

class BossPresentation : public Component, public IEscapeBackable {
public:
    void StartBossAnimation(const Ref<Object>& bossTemplate, Callback<> onEnd);
    void EscapeButtonAction() override { isSkipped = true; }
    DESCRIBED(BossPresentation)

protected:
    void Enabled() override { EscapeButtonHandler::Register(*this); }
    void Disabled() override { EscapeButtonHandler::Deregister(*this); }
    void Frame() override;
    void LateFrame() override;

private:
    void PlaceBoss(const Ref<Object>& bossTemplate);
    void ShowTexts();
    void TurnStage(const std::vector<Vec3>& places, const std::vector<Vec3>& cameras) const;
    Ref<Object> FindFrontFoot() const;

    // Called by the clip.
    void ChangeTimeSpeed();
    void ShowFace();
    void ShowPlace();
    void OnEnd();

    Sequence SlowTime();
    void LookFromTheHunter();

    Ref<ClipPlayer> camPositionAnim, camFovAnim;
    Dictionary<int, BossCamSetup> cameraSetups;  // by the boss's id
    Ref<Object> stage;                           // what the camera moves in: as large as the boss, later as his head
    Ref<Object> eye;                             // what the camera looks at
    Ref<Camera> camera;
    Ref<StringLabelTMP> previewBossNameLabel, previewObjectiveLabel, enemyInformationLabel;
    Ref<Image> enemyTypeIcon;
    Ref<SoundSource> player;
    Dictionary<int, std::string> roars;  // his voice, by his model
    Curve animCurve;                     // the pace of the world, over all of the entrance
    float timeSlowMo = 5.4f;             // seconds of it
    float headShare = 0;                 // 0: the camera looks at his foot, 1: at his head
    float nameShare = 0;                 // 1: his head leaves room for his name
    float placeShare = 0;                // 0: the hunter sees him alone, 1: the whole place

    Ref<NavPointEnemyController> boss;
    BossCamSetup setup;
    Vec3 foot;
    float headLength = 0;         // known once his face is shown
    std::optional<Vec3> outlook;  // over the place, from where the hunter's look at him begins
    Vec3 middle;                  // of the boss, then
    float narrow = 0;             // the field of view that he fills there
    Callback<> onAnimEnded;
    bool isSkipped = false;
    bool isFromHunter = false;
};

}
