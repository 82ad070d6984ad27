/*
 * Runs one endless sequence for a fighter: choose a direction, turn there while looking for
 * somebody, aim, then shoot until the target is down or the match phase ends. The stages hand over
 * through currentTargetEnemy, which Decide clears, the scan fills and HasTarget tests. Turning
 * goes through Turn, which keeps yaw and pitch as the start of the next blend. SetupAIData should
 * come before OnSpawn or TakeOver, since these start the sequence with whatever numbers are set.
 */
#include "game/pvp/PvpAI.h"

#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/PvpAIData.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/BotProfile.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/Roster.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMove.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

// An unknown difficulty gets a row by chance, and null comes back just for an empty table. The
// offset has to stay below the row count, as the end of the table has no value.
const PvpAIData* FindProfile(int difficulty) {
    const auto& rows = std::as_const(global<GameDataHolder>().aiData);
    if (const PvpAIData* row = rows.Find(difficulty)) return row;
    if (rows.Count() == 0) return nullptr;
    return &std::next(rows.begin(), RandomWhole(0, int(rows.Count())))->value;
}

}

void PvpAI::Created() {
    player = Owner().Get<PvPPlayer>();
    body = Owner().GetBelow<HeroAim>(true);
    // Disabling leads to Disabled, which stops the running sequence, so that he neither turns nor
    // shoots after the end.
    global<GameEvents>().onGameEnded.Add(this, [this] { SetEnabled(false); });  // he stands as he stood
}

// Without a profile the fields keep their former values and the answer is empty stats. The damage
// is worked out here once from the rifle's stats and then handed to each hit.
CharacterStats PvpAI::SetupAIData(int difficulty) {
    const PvpAIData* profile = FindProfile(difficulty);
    if (!profile) return {};
    fieldOfView = profile->fov;
    scanRotationTime = profile->scanningRotationTime;
    aimingTime = profile->aimingTime;
    aimIdleTime = profile->scanDelay;
    timeBetweenShots = profile->shotDelay;
    minMoveYAngle = profile->minScanAngle;
    maxMoveYAngle = profile->maxScanAngle;
    weaponDamage = Gun::CalculatePvPDamage(WeaponStats::GetOwnedWeaponStats(GetRifle(*profile)).gunStats.damage);
    return DrawStats(*profile);
}

// Stops what runs before it starts anew; two Fight sequences at once would both turn him and
// shoot.
void PvpAI::StartAi() {
    StopAll();
    SetEnabled(true);
    Start(Fight());
}

void PvpAI::Disabled() { StopAll(); }

void PvpAI::OnSpawn(const Ref<PlayerMove>& itsPlace) {
    place = itsPlace;
    newYAngle = place ? place->startYRot : 0;
    Turn(newYAngle, 0);
    reloadSpeed = 1;
    rotateRight = RandomWhole(0, 2) == 0;
    StartAi();
}

// He goes on from where he looks: the others see no jerk.
void PvpAI::TakeOver(const Ref<PlayerMove>& itsPlace) {
    place = itsPlace;
    // Taken as a signed difference from 0, since limits to the left are negative. The body itself
    // is not moved here: yaw and pitch just take over what it shows.
    yaw = AngleFromTo(0, body->Owner().turn.ToEuler().y);
    newYAngle = 0;
    pitch = body->GetAngle();
    StartAi();
}

void PvpAI::Turn(float newYaw, float newPitch) {
    yaw = newYaw;
    pitch = newPitch;
    body->Owner().turn = Quat::FromEuler({0, yaw, 0});
    body->Aim(pitch);
}

// Further round, within what his place allows, and somewhere up or down.
void PvpAI::Decide() {
    aiState = AiState::DecidingTarget;
    currentTargetEnemy = nullptr;
    const float left = place ? -place->botLeftMaxRotation : -180, right = place ? place->botRightMaxRotation : 180;
    const float down = place ? -place->botDownMaxRotation : -10, up = place ? place->botUpMaxRotation : 10;
    // The sum may pass the limit, and the clamp below holds back the look itself. With a right
    // limit of 40, 30 and a step of 25 give 55: he looks to 40 and turns back. The next step of 25
    // leads to 30.
    newYAngle += RandomReal(minMoveYAngle, maxMoveYAngle) * (rotateRight ? 1.0f : -1.0f);
    if (newYAngle > right) rotateRight = false;
    else if (newYAngle < left) rotateRight = true;
    wantedYaw = std::clamp(newYAngle, left, right);
    wantedPitch = Blend(down, up, decidingCurve.At(RandomReal(0, 1)));
}

Sequence PvpAI::Fight() {
    for (;;) {
        Decide();
        // He decides before the match, but neither turns nor looks for anybody until its phase has
        // come.
        co_await Until([] { return Phase::Now() == LevelPhase::Match; });
        aiState = AiState::Scanning;
        const float fromYaw = yaw, fromPitch = pitch;
        const float seconds = scanRotationTime + aimIdleTime;
        float time = 0;
        do {  // at least a frame, whatever the tables say
            // Reaches 1 after scanRotationTime and stays there for aimIdleTime, so he rests at the
            // end of the turn and still looks for targets. With 1 second for both, he turns during
            // the first and waits during the second. The lower bound keeps a zero in the table
            // from dividing.
            const float part = std::min(time / std::max(scanRotationTime, 0.1f), 1.0f);
            Turn(Blend(fromYaw, wantedYaw, aimCurve.At(part)), Blend(fromPitch, wantedPitch, part));
            currentTargetEnemy = FindTarget();
            co_await NextFrame();
            time += FrameTime();
        } while (time < seconds && !currentTargetEnemy);
        if (!currentTargetEnemy) continue;
        aiState = AiState::AimTarget;
        // The position is taken once, so he aims at where the target stood when found. If the
        // target falls meanwhile, Fire ends at once and the loop decides anew.
        co_await AimAt(currentTargetEnemy->Position(), aimingTime);
        aiState = AiState::Shooting;
        co_await Fire();
    }
}

// Who falls meanwhile comes back elsewhere: there he has to be found anew.
Sequence PvpAI::AimAt(Vec3 target, float seconds) {
    const float fromYaw = yaw, fromPitch = pitch;
    // Adding the difference to the present yaw keeps the blend on the short way: from 170, a
    // target 20 further right gives 190, not -170.
    const float toYaw = fromYaw + GlobalHelper::AngleDir(body->Owner(), target);
    const float toPitch = body->CalculateAngle(target + Vec3{0, 1.4f, 0});
    for (float part = 0; part < 1; part += FrameTime() / std::max(seconds, 0.1f)) {
        if (!HasTarget()) co_return;
        Turn(Blend(fromYaw, toYaw, part), Blend(fromPitch, toPitch, part));
        co_await NextFrame();
    }
    // The loop ends before it has drawn a part of 1, so the exact direction is set here.
    Turn(toYaw, toPitch);
}

Sequence PvpAI::Fire() {
    while (HasTarget() && Phase::Now() == LevelPhase::Match) {
        // Damage is dealt directly to the target, without a bullet that could miss. Behind cover
        // he still shoots, but nobody is hit, and the same wait follows.
        if (IsFree(*currentTargetEnemy)) player->Fire(*currentTargetEnemy, DamageType::HeadShot, weaponDamage);
        else player->OnShoot(false);
        float wait = player->ReloadsAtOnce() ? ModificatorsManager::GetFloat("perk_ai_instant_reload_delay", 0)
                                             : timeBetweenShots;
        do {  // at least a frame, whatever the tables say
            co_await NextFrame();
            // The speed shortens the wait: 3 seconds at a speed of 2 are over after 1.5. The death
            // of the target ends it early.
            wait -= FrameTime() * reloadSpeed;
        } while (wait > 0 && HasTarget());
    }
}

bool PvpAI::HasTarget() const { return currentTargetEnemy && !currentTargetEnemy->IsDead(); }

// Who steps behind his cover in time is not hit through it.
bool PvpAI::IsFree(const PvPPlayer& target) const {
    const Vec3 eye = player->HeadPosition(), way = target.HeadPosition() - eye;
    // The ray ends 0.3 before the other head, so that what lies right at the head doesn't count as
    // cover.
    return !CastRay({eye, Normalized(way)}, Length(way) - 0.3f, sceneLayers);
}

// What a camera at his eyes would show, if only a part of the other one. Nothing hides him but the map, and that is
// known for each two of its places.
bool PvpAI::Sees(const PvPPlayer& other) const {
    if (&other == &*player || other.IsDead() || !other.Owner().IsActiveInScene()) return false;
    if (place && !place->Sees(other.GetSpawnPointNo())) return false;
    constexpr float shape = 16.0f / 9, halfWidth = 0.35f, halfHeight = 0.9f;  // of the picture, and of him
    // Pitch counts upwards and the Euler angle the other way, hence the minus. The inverse below
    // brings the other one into the view's own axes, with z as the distance ahead.
    const Quat eyes = body->Owner().Rotation() * Quat::FromEuler({-pitch, 0, 0});
    const Vec3 middle = other.Position() + Vec3{0, halfHeight, 0};
    const Vec3 seen = eyes.Inverse() * (middle - player->HeadPosition());
    // Half the angle of view, in radians: dividing by 360 halves and converts in one. At 20
    // degrees and a distance of 10 this is about 1.76, so his middle may lie up to 2.66 above or
    // below and 3.48 to the side.
    const float upwards = seen.z * std::tan(fieldOfView * std::numbers::pi_v<float> / 360);
    return seen.z > 0 && std::abs(seen.x) < upwards * shape + halfWidth && std::abs(seen.y) < upwards + halfHeight;
}

// Of those in sight, who has stood there longest.
Ref<PvPPlayer> PvpAI::FindTarget() const {
    Ref<PvPPlayer> target;
    for (const auto& [id, state] : global<Roster>().players) {
        const Ref<PvPPlayer>& other = state->playerInterface;
        // An earlier time means a longer stand; at equal times the first found stays.
        if (other && Sees(*other) && (!target || other->StandsSince() < target->StandsSince())) target = other;
    }
    return target;
}

DESCRIBE(PvpAI, Component) {
    FIELDS(aimCurve, decidingCurve);
    UNSAVED(aiState, currentTargetEnemy);
}

}
