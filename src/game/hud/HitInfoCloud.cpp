/*
 * Shows a text over a hit and lets it rise until its time is up. Open() takes a cloud from the
 * pool, fills it and places it; LateFrame() then counts down, lifts it and places it again. The
 * position is kept in the world and turned into screen pixels each time, so the text follows the
 * view.
 */
#include "game/hud/HitInfoCloud.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/weapons/CameraHolder.h"

#include <algorithm>

namespace game {

DESCRIBE(HitInfoCloud, PoolObject) { FIELDS(label); }

namespace {

constexpr float cloudTimer = 3;  // seconds

bool PaysGoldPerOrgan() { return !Level::IsMatch() && Level::GetMode().hitPay == Mode::HitPay::Gold; }

StringData TextOf(HitBoxType type, int bonus) {
    constexpr const char* organs[] = {"", "bodyshot", "headshot", "brainshot", "heartshot", "lungshot"};
    // The type's number is the index, so the names must keep the order of HitBoxType.
    const std::string id = std::string("hit_cloud_") + organs[std::size_t(type)];
    // A body shot has no reward text, even in a mode that pays gold per organ.
    if (type == HitBoxType::BodyShot || !PaysGoldPerOrgan()) return StringManager::GetData(id);
    return StringManager::GetData(id + "_reward", {std::string(Constants::greenTextColorHash), bonus});
}

}

void HitInfoCloud::Open(Vec3 pos, HitBoxType type, int bonus) {
    if (type == HitBoxType::Any) return;
    const Ref<PoolObject> taken = GamePrefabHolder::GetPoolableObject(PoolableObject::HitCloud);
    if (!taken) return;
    constexpr float above = 2;  // metres
    auto& cloud = dynamic_cast<HitInfoCloud&>(*taken);
    // A pooled cloud may still hold its last use, so time, places and text are all set anew before
    // it is placed.
    cloud.timer = cloudTimer;
    cloud.organ = pos;
    cloud.hitPosition = pos + Vec3{0, above, 0};
    cloud.label->RefreshText(TextOf(type, bonus));
    cloud.Place();
}

void HitInfoCloud::Created() {
    group = Owner().Get<Group>();
    rectangle = Owner().Get<Rectangle>();
    // A kill camera, the level's end or a close fight sends the cloud back before its time.
    global<Level::Events>().onKillCam.Add(this, &HitInfoCloud::ReturnToPool);
    global<Level::Events>().PostGame.Add(this, &HitInfoCloud::ReturnToPool);
    global<QTEManager::Events>().onQTEStarted.Add(this, &HitInfoCloud::ReturnToPool);
}

void HitInfoCloud::LateFrame() {
    constexpr float rise = 2;  // metres a second
    timer -= FrameTime();
    if (timer <= 0) return ReturnToPool();
    // In its 3 seconds it climbs 6 metres, from 2 to about 8 above the hit.
    hitPosition.y += rise * FrameTime();
    Place();
}

// In the scope it would rise out of the picture at once: it stays below the animal's name while the hit can be seen.
void HitInfoCloud::Place() {
    constexpr float belowName = 168;  // from the picture's upper edge
    const Camera& camera = *Level::Current()->cameras->GetFPSCam();
    const Vec3 seen = camera.ToScreen(hitPosition);
    // On a picture 1080 high with a canvas scale of 1 the limit is 912: a text at 1000 is held at
    // 912 while the organ is below that, and else goes free.
    const float highest = camera.Size().y - belowName * Owner().GetAbove<Canvas>()->Scale();
    const bool isHitSeen = camera.ToScreen(organ).y < highest;
    rectangle->MoveTo({seen.x, isHitSeen ? std::min(seen.y, highest) : seen.y});
    // A point behind the camera also gets screen coordinates, so the text is made clear there.
    group->SetAlpha(seen.z > 0 ? 1 : 0);
}

}
