#include "game/hud/HitInfoCloud.h"

#include "engine/canvas/Label.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/audiovisual/SoundManager.h"
#include "game/enemies/EnemyStats.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/hud/EnemyDetect.h"
#include "game/level/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/MissionInitializer.h"
#include "game/level/MissionProgressController.h"
#include "game/modes/GameMissionData.h"
#include "game/modes/Mode.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/StringManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/QTEManager.h"

#include <algorithm>

namespace game {

DESCRIBE(HitInfoCloud, PoolObject) { FIELDS(label); }

namespace {

constexpr float cloudTimer = 3;  // seconds

bool PaysGoldPerOrgan() {
    return GameStatusHolder::IsCampaign() && Mode::Of(MissionInitializer::MissionType()).hitPay == Mode::HitPay::Gold;
}

std::string NameOf(HitBoxType type) {
    constexpr const char* names[] = {"", "bodyshot", "headshot", "brainshot", "heartshot", "lungshot"};
    return names[std::size_t(type)];
}

// The one that the mission asks for, when this one doesn't count. In his first hunt nobody has told the player of
// organs; its first shot never kills, and must not teach that a heart withstands it.
HitBoxType FindWanted(HitBoxType type) {
    if (!TutorialManager::StepIsDone(TutorialStep::QTEWellDone)) return HitBoxType::Any;
    const auto progress = MissionProgressController::Instance();
    return progress && !progress->IsWantedOrgan(type) ? progress->missionKillType : HitBoxType::Any;
}

// Where it would have hurt much more: a boss has one weak spot, and a husk hardly minds what hits it below the neck.
// Where gold is paid, husks hunt alone.
HitBoxType FindWeakSpot(HitBoxType type) {
    const GameMissionData* mission = MissionInitializer::Mission();
    if (!mission) return HitBoxType::Any;
    if (mission->type == MissionModes::Boss) return type == mission->killType ? HitBoxType::Any : mission->killType;
    const bool isHigh = type == HitBoxType::HeadShot || type == HitBoxType::BrainShot;
    return mission->GetMainTargetEnemyID() == EnemyStats::zombieID && !isHigh ? HitBoxType::HeadShot : HitBoxType::Any;
}

std::string TextOf(HitBoxType type, int bonus) {
    if (!TutorialManager::StepIsDone(TutorialStep::WaitForQTE)) return StringManager::Get("hit_cloud_wounded");
    const std::string id = "hit_cloud_" + NameOf(type);
    if (const HitBoxType wanted = FindWanted(type); wanted != HitBoxType::Any)
        return StringManager::Get("hit_cloud_only_" + NameOf(wanted), {StringManager::Get(id)});
    if (!PaysGoldPerOrgan()) return StringManager::Get(id);
    if (const HitBoxType weak = FindWeakSpot(type); weak != HitBoxType::Any)
        return StringManager::Get("hit_cloud_aim_" + NameOf(weak), {StringManager::Get(id)});
    if (type == HitBoxType::BodyShot || bonus == 0) return StringManager::Get(id);
    return StringManager::Get(id + "_reward", {std::string(Constants::greenTextColorHash), bonus});
}

}

void HitInfoCloud::Open(Vec3 pos, HitBoxType type, int bonus) {
    if (type == HitBoxType::Any) return;
    const bool counts = FindWanted(type) == HitBoxType::Any;
    if (!counts) SoundManager::AnswerShot("Refused");
    Show(pos, TextOf(type, bonus), counts ? "text" : "danger");
}

void HitInfoCloud::OpenMissed() {
    constexpr int beginnersShots = 100;
    const auto aim = EnemyDetect::Instance();
    const auto cameras = CameraHolder::Instance();
    if (!aim || !aim->IsDetected() || !cameras || PlayerData::Prefs().totalShots > beginnersShots) return;
    const Object& eye = *cameras->GetFPSCamTransform();
    Show(eye.Position() + eye.Forward() * aim->GetHitDistance(), StringManager::Get("hit_cloud_missed"), "danger");
}

void HitInfoCloud::Show(Vec3 pos, const std::string& text, const char* colour) {
    const Ref<PoolObject> taken = GamePrefabHolder::GetPoolableObject(PoolableObject::HitCloud);
    if (!taken) return;
    auto& cloud = dynamic_cast<HitInfoCloud&>(*taken);
    cloud.timer = cloudTimer;
    cloud.hitPosition = pos;
    cloud.label->SetColour(NamedColour(colour));
    cloud.label->SetText(text);
    cloud.Place();
}

void HitInfoCloud::Created() {
    group = Owner().Get<Group>();
    rectangle = Owner().Get<Rectangle>();
    global<GameController::Events>().PostGame.Add(this, &HitInfoCloud::ReturnToPool);
    global<QTEManager::Events>().onQTEStarted.Add(this, &HitInfoCloud::ReturnToPool);
}

void HitInfoCloud::LateFrame() {
    timer -= FrameTime();
    if (timer <= 0) ReturnToPool();
    else Place();
}

void HitInfoCloud::Place() {
    const Ref<CameraHolder> cameras = CameraHolder::Instance();
    if (!cameras) return;
    const Camera& camera = *cameras->GetFPSCam();
    const Vec3 onScreen = camera.ToScreen(hitPosition);
    constexpr float rise = 0.18f;  // of the screen's height, in all
    const float gone = 1 - timer / cloudTimer;
    const float height = camera.Size().y * (0.1f + rise * gone);
    rectangle->MoveTo({onScreen.x, onScreen.y + height});
    const float wide = 0.2f * camera.Size().y;  // half of it: the edge would cut it
    const bool isInPicture = onScreen.z > 0 && onScreen.x > wide && onScreen.x < camera.Size().x - wide;
    group->SetAlpha(isInPicture ? std::min(1.0f, timer / 0.4f) : 0);
}

}
