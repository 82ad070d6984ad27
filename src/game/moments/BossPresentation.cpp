/*
 * A copy of the boss is set on a stage, which is scaled and turned to suit him, and two clips film
 * him there while his texts appear and he roars. The clips then call in the next parts, first his
 * face and after it the look from the hunter, and each part moves the stage or the boss before the
 * camera uses it. LateFrame makes the picture from what these parts have left: from foot to head
 * at first, from the hunter's side once isFromHunter is set. A key or touch only sets a flag, and
 * the next LateFrame ends the film through OnEnd, as the clip does at its own end.
 */
#include "game/moments/BossPresentation.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/audio/SoundSource.h"
#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/BossLook.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyLunge.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/Ground.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/level/SpawnHolder.h"
#include "game/moments/FilmedBody.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/ui/StringLabelTMP.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/PlayerMoveController.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// His name stands at the lower left: he is moved to the right and up, by parts of the picture's height.
Quat BesideHisName(float fieldOfView, Vec2 way) { return Quat::FromEuler(Vec3{way.y, -way.x, 0} * fieldOfView); }

}

// The stage must have its position and rotation before PlaceBoss, which turns it further and sets
// him on it.
void BossPresentation::StartBossAnimation(const Ref<Object>& bossTemplate, Callback<> onEnd) {
    onAnimEnded = std::move(onEnd);
    Level::Current()->animals->BeginFilm(nullptr);  // they may stand near
    const Object& place = *SpawnHolder::Instance()->bossSpawnPos;
    // The search begins 10 above the marker and reaches 40, so ground from 10 above to 30 below it
    // is found; without any, the marker's own height is kept.
    const auto ground = FindGround(place.Position() + Vec3{0, 10, 0}, 40);
    stage->SetPosition(ground ? ground->point : place.Position());
    stage->SetRotation(place.Rotation());
    PlaceBoss(bossTemplate);
    // A boss without an entry keeps the defaults of BossCamSetup, so he gets close_up1 and
    // FX_cam_1.
    if (const BossCamSetup* known = cameraSetups.Find(Level::GetTargetEnemyID())) setup = *known;
    camPositionAnim->Play("close_up" + std::to_string(setup.positionAnimNo));
    camFovAnim->Play("FX_cam_" + std::to_string(setup.fovAnimNo));
    ShowTexts();
    // Aims the camera at once, so that the first picture doesn't show it where it was before.
    LateFrame();
}

// He walks into the picture: one foot stands a step before the camera.
void BossPresentation::PlaceBoss(const Ref<Object>& bossTemplate) {
    const int id = Level::GetTargetEnemyID();
    const Enemy& row = *global<GameDataHolder>().enemies.Find(id);
    const Ref<Object> shown = Copy(bossTemplate, Owner());
    shown->scale = shown->scale * Constants::bossScale;
    shown->SetActive(true);
    const float least = 0.5f * shown->Get<BossLook>()->GetGrowth();  // else a broad paw fills the picture
    // A boss 5 high or 13.2 long gives a stage of size 1, and the larger claim wins: 6 high and
    // 19.8 long gives max(1.2, 1.5) = 1.5, unless his growth asks for more.
    const float size = std::max({row.height / 5, row.length / 13.2f, least});
    stage->scale = Vec3{1, 1, 1} * size;
    // The places and cameras are in the stage's own units, so its scale has to be set by now. He
    // takes over its rotation only afterwards.
    TurnStage({{0, 0.5f, -1.3f}, {0, 2.5f, 0}, {0, 4.5f, 1}}, {{1.4f, 0.5f, 5.2f}, {1.7f, 0.7f, 7.4f}});

    shown->SetPosition(stage->Position());
    shown->SetRotation(stage->Rotation());
    boss = shown->Get<NavPointEnemyController>();
    boss->isShowcase = boss->isBossPresentation = true;
    boss->UpdateStats(id, false, nullptr, 0, 1, 1, false);
    boss->body->EnableShadows();
    // His root is set back by as much as the foot is ahead of it: with a foot 1.5 ahead, the root
    // comes to stand 1.5 behind the wanted point.
    const Vec3 wanted = stage->ToWorld({0, 0, -2.2f});
    const float ahead = Dot(FindFrontFoot()->Position() - shown->Position(), shown->Forward());
    shown->SetPosition(wanted - shown->Forward() * ahead);
    // A fixed point on the stage, not the bone: the camera looks here while headShare is 0, and he
    // walks on without pulling it along.
    foot = stage->ToWorld({0.3f, 0.45f, -1.3f});
    boss->MoveWithAnim();
}

// Round its upright axis, as little as it takes: until nothing hides these places from the cameras.
void BossPresentation::TurnStage(const std::vector<Vec3>& places, const std::vector<Vec3>& cameras) const {
    // Each angle is tried on the stage itself, since ToWorld depends on its rotation, and counted
    // from the planned one, not from the last that was tried.
    const Quat planned = stage->Rotation();
    Quat best = planned;
    // One more than there are pairs: with 3 places and 2 cameras it is 7, so the first angle is
    // taken even if all 6 are hidden.
    std::size_t least = places.size() * cameras.size() + 1;
    for (const float angle : {0.f, 20.f, -20.f, 45.f, -45.f, 70.f, 90.f, -70.f, 120.f, -120.f, 180.f}) {
        stage->SetRotation(Quat::About({0, 1, 0}, angle) * planned);
        std::size_t hidden = 0;
        for (const Vec3 from : cameras)
            for (const Vec3 place : places) hidden += IsHidden(stage->ToWorld(place), stage->ToWorld(from)) ? 1 : 0;
        // An equal count doesn't replace the best, so the earlier angle in the list wins a tie,
        // and the planned one stays if nothing is hidden from it.
        if (hidden >= least) continue;
        least = hidden;
        best = stage->Rotation();
    }
    stage->SetRotation(best);
}

// A skeleton without this chain of arm bones gives the toes of the left hind leg instead. It reads
// boss, which PlaceBoss must have set.
Ref<Object> BossPresentation::FindFrontFoot() const {
    const Ref<Object> hips = boss->enemyAnimator->Owner().FindChild("root/hips");
    const Ref<Object> hand = hips->FindChild("spine1/spine2/spine3/arm_left/forearm_left/hand_left/fingers_left");
    return hand ? hand : hips->FindChild("thigh_left/shin_left/foot_left/toes1_left");
}

void BossPresentation::ShowTexts() {
    const GameMissionData& mission = *Level::Mission();
    const Enemy& row = *global<GameDataHolder>().enemies.Find(mission.GetMainTargetEnemyID());
    previewBossNameLabel->RefreshText(row.GetName());
    previewObjectiveLabel->RefreshText(mission.GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Pregame));
    enemyInformationLabel->RefreshText(row.GetInformations());
    EnemyTypeIcon::SetImage(*enemyTypeIcon, row.type);
    // Keyed by the model, so enemies with the same prefabID share a voice, and one without an
    // entry gets BossRoar3.
    const std::string* voice = roars.Find(row.prefabID);
    player->PlayOnce(Resource<Sound>(voice ? *voice : "BossRoar3"));
}

void BossPresentation::ChangeTimeSpeed() { Start(SlowTime()); }

Sequence BossPresentation::SlowTime() {
    for (float t = 0; t < 1; t += FrameTime() / timeSlowMo) {
        TimeManager::SetTimeScale(Timelines::Global, animCurve.At(t));
        co_await NextFrame();
    }
    // The loop ends when t has stepped past 1, so the curve's last value is set here; else the
    // world would keep the pace of the frame before.
    TimeManager::SetTimeScale(Timelines::Global, animCurve.At(1));
}

// The stage shrinks from his body to his head and moves there, so what is placed in its units now
// frames the face. A head 3 long makes it at least 1.5 in size. The length is kept, as LateFrame
// uses it to look a little ahead of the skull.
void BossPresentation::ShowFace() {
    stage->SetPosition(boss->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position());
    headLength = EnemyLunge::Of(*boss)->HeadLength();
    const float size = boss->Owner().Get<BossLook>()->GetHeadSize() * boss->Owner().scale.x / 2.64f;
    stage->scale = Vec3{1, 1, 1} * std::max(size, headLength / 2);  // long jaws and beaks need room
    TurnStage({{0, 0, 0}, {0, 0, 0.7f}}, {{-2.5f, -0.45f, 2.5f}, {-3.3f, -0.85f, 3.5f}});
    boss->enemyAnimator->PlayAnimAtTime("Roar", setup.breath, 0);
}

// He shows his side. Where something stands before him, the camera comes down to the hunter from above; where he can't
// be seen at all, it shows the place at once.
void BossPresentation::ShowPlace() {
    isFromHunter = true;
    if (const auto itself = Level::Current()->animals->GetFirstTargetEnemyController())
        boss->Owner().SetPosition(itself->Owner().Position());  // from here on one looks for it where it is
    const Vec3 eyes = Level::Current()->cameras->GetFPSCamTransform()->Position();
    Vec3 way = eyes - boss->Owner().Position();
    way.y = 0;
    boss->Owner().SetRotation(Quat::About({0, 1, 0}, 60) * Quat::Looking(way));
    boss->MoveWithAnim();
    // It takes its points from him as he is now and doesn't follow him, so he must already stand
    // and be turned.
    const FilmedBody body(*boss);
    const Vec3 aside = Cross({0, 1, 0}, Normalized(way));
    // The least value wins, and it has to be below 0.6. Each unit up or aside costs 0.004, so a
    // place 10 up and 8 along must hide 0.072 less of him than the hunter's own eyes do. If none
    // qualifies, outlook stays empty.
    float least = 0.6f;
    for (const float up : {0.f, 5.f, 10.f, 18.f})
        for (const float along : {0.f, 8.f, -8.f, 18.f, -18.f}) {
            const Vec3 place = eyes + Vec3{0, up, 0} + aside * along;
            const float value = body.HiddenPart(place) + 0.004f * (up + std::abs(along));
            // The camera later goes straight from the place to the hunter's eyes, so nothing may
            // stand between the two.
            if (value >= least || IsHidden(place, eyes)) continue;
            least = value;
            outlook = place;
        }
    middle = body.Middle();
    narrow = body.FieldOfView(*camera, outlook.value_or(eyes), {0.8f, 0.5f});  // black bars and his name cover some
}

// From the boss, who fills the picture, out to all that the hunter has before him: the hunt begins with this view.
void BossPresentation::LookFromTheHunter() {
    // As placeShare goes from 0 to 1, position, rotation and field of view blend into the hunter's
    // own, so there is no jump when the hunt takes over. Without an outlook the share is 1 from
    // the start.
    const Object& hunter = *Level::Current()->cameras->GetFPSCamTransform();
    const float share = outlook ? placeShare : 1;
    Level::Current()->steps->ShowSurroundings(placeShare > 0.4f);  // not between him and the boss
    const Vec3 at = Blend(outlook.value_or(hunter.Position()), hunter.Position(), share);
    const float wide = global<Global>().fpsCameraFOV;
    // Not wider than the hunter's view even if the boss would need it, so the picture can only
    // widen from here on.
    const float closest = std::min(narrow, wide);
    camera->Owner().SetPosition(at);
    camera->Owner().SetRotation(
        Blend(Quat::Looking(middle - at) * BesideHisName(closest, {0.1f, 0.13f}), hunter.Rotation(), share));
    camera->fieldOfView = Blend(closest, wide, share);
}

void BossPresentation::Frame() {  // any key, button or finger
    const Input& input = global<Input>();
    isSkipped |= !input.KeysThatWentDown().empty() ||
                 std::ranges::find(input.fingers, Finger::Began, &Finger::phase) != input.fingers.end();
}

void BossPresentation::LateFrame() {
    if (isSkipped) return OnEnd();  // not before all others have seen the key: it must not pause the hunt too
    if (!boss) return;
    if (isFromHunter) return LookFromTheHunter();
    const Object& skull = *boss->body->GetHitBoxTransform(HitBoxType::HeadShot);
    // headLength is 0 until ShowFace, so before that the point is the bone itself.
    const Vec3 head = skull.Position() + skull.Parent()->Forward() * (0.2f * headLength);
    eye->SetPosition(Blend(foot, head, headShare));
    camera->Owner().LookAt(eye->Position());
    // After LookAt, which sets the turn anew. With a field of view of 40 and nameShare 1, the
    // camera turns 6.4 degrees aside and 2 down.
    camera->Owner().turn = camera->Owner().turn * BesideHisName(camera->fieldOfView, Vec2{0.16f, 0.05f} * nameShare);
}

// A skip may come while LookFromTheHunter still hides the surroundings, so they are shown again
// here. The callback is taken out before it is called, so it can't run twice.
void BossPresentation::OnEnd() {
    Level::Current()->animals->EndFilm();
    Level::Current()->steps->ShowSurroundings(true);
    std::exchange(onAnimEnded, {})();
}

DESCRIBE(BossCamSetup) { FIELDS(positionAnimNo, fovAnimNo, breath); }

DESCRIBE(BossPresentation, Component) {
    FIELDS(camPositionAnim, camFovAnim, cameraSetups, stage, eye, camera, previewBossNameLabel, previewObjectiveLabel,
           enemyInformationLabel, enemyTypeIcon, player, roars, animCurve, timeSlowMo, headShare, nameShare,
           placeShare);
    // Called by the clip; of these only OnEnd is also called from here, by LateFrame.
    OPERATIONS(ChangeTimeSpeed, ShowFace, ShowPlace, OnEnd);
}

}
