/*
 * Runs one animal from its spawning to its return to the pool. UpdateStats gives it its numbers,
 * ReInitialize then clears the last life and sets it on its route, FixedStep leads it on through
 * StepRoute, and damage passes through Take to Death. The steps themselves belong to walk and the
 * derived kinds, while this code decides what follows when a part of the way ends. SetTime stores
 * a scale for each timeline, and GetTimeScale picks from them by enemyState. That choice sets the
 * animator's speed and also decides whether FixedStep and Frame do their work.
 */
#include "game/enemies/NavPointEnemyController.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/EnemyPool.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/HitBoxes.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Lists.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeSmoother.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/player/Lesson.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

// Without a running mission no animal is a target.
bool EnemyStats::IsTargetEnemy() const {
    const GameMissionData* mission = Level::Mission();
    return mission && mission->IsTarget(id);
}

static bool IsLevelOver() { return Phase::IsGameEnded() || Phase::IsEndPending(); }

// Spawning.

void NavPointEnemyController::UpdateStats(int enemyID, bool alerted, const Ref<NavPointRoute>& route,
                                          float reactionDelayAdd, float normalSpeedMult, float alertSpeedMult,
                                          bool inWave) {
    // Looked up before anything is written, so an unknown id throws and leaves the animal as it
    // was.
    const Enemy* row = global<GameDataHolder>().enemies.Find(enemyID);
    if (!row) throw std::runtime_error("no enemy " + std::to_string(enemyID));
    walk.route = route;
    // A multiplier of 0 counts as not given. Taken literally it would bring the animator's speed
    // to 0 through GetSpeedModificator.
    normalSpeedMod = normalSpeedMult != 0 ? normalSpeedMult : 1;
    alertSpeedMod = alertSpeedMult != 0 ? alertSpeedMult : 1;

    const bool isDiver = Type() == EnemyType::Underwater;
    stats = {};
    stats.id = row->id;
    // An animal whose id differs from its prefabID borrows the template of another and counts as a
    // boss. Its name is found by prefabID too, so it bears the name of the animal it looks like.
    stats.isBoss = row->id != row->prefabID;
    stats.type = row->type;
    stats.normalSpeed = isDiver ? 5 : 22;
    stats.actionSpeed = isDiver ? 5 : 100;
    stats.qtePart1SuccsessAngleMod = row->qtePart1SuccsessAngleMod;
    stats.qtePart2SuccsessRadiusMod = row->qtePart2SuccsessRadiusMod;
    stats.qtePart2DropSpeedMod = row->qtePart2DropSpeedMod;
    // Until the lesson of the fight is known, the cooldown is half a second, whatever the row and
    // the mission say.
    stats.alertCooldown = global<Lesson>().knowsFight ? row->reactionDelay + reactionDelayAdd : 0.5f;
    stats.name = StringManager::Get("enemyName_" + std::to_string(row->prefabID));
    Owner().name = stats.name;
    health.Fill(row->hp);
    if (body) body->Init();
    cameWithWave = inWave;
    // Comes last, because it refreshes the animator's speed from the modifiers and the health
    // filled above.
    SetAlerted(alerted);
}

void NavPointEnemyController::ReInitialize() {
    // Reset must come first: its StopAll would end a Roar started before it. The animator is
    // refreshed afterwards, since Reset restores the speed factors without telling it.
    Reset();
    Init();
    RefreshAnimatorSpeed();
    Start(Roar());
}

void NavPointEnemyController::Init() {
    // A presented animal skips its start logic, so it is not put on a route, and reports at once
    // that it sets off.
    if (isShowcase) global<Events>().setsOff.Raise(*this);
    else StartLogic();
}

void NavPointEnemyController::StartLogic() {
    if (enemyAnimator) {
        enemyAnimator->SetTrigger("Move");
        enemyAnimator->SetSpeed(0);
    }
    // The start comes before the ground, which is sought where the animal has been put.
    SetStartData();
    if (!isShowcase) walk.StandOnGround();
}

void NavPointEnemyController::Reset() {
    // Leaves stats, health, the alarm and the speed modifiers alone, as UpdateStats has already
    // set them for the new animal. The global and enemy time scales stay too, for they belong to
    // the timelines and not to one life.
    StopAll();
    initialized = isLying = hasEndedHunt = false;
    enemyState = EnemyState::Normal;
    isStuned = false;
    isNextQteDino = false;
    speedModificator = timeScaleQTE = timeScaleDeathQTE = 1;
    if (hpBar) hpBar->SetActive(false);
    walk.Reset();
}

void NavPointEnemyController::StopAll() {
    walk.Stop();
    Component::StopAll();
    CancelCalls();
    // Ends the countdown of FixedStep without restoring speedModificator. Reset does that, and
    // GetSpeedModificator ignores the factor for the dead.
    slowMotionTime = 0;
}

void NavPointEnemyController::Enabled() {
    // The timelines of the close fight are joined later, in ChangeEnemyState.
    TimeManager::RegisterItem(Timelines::Enemy, *this, true);
    TimeManager::RegisterItem(Timelines::Global, *this, true);
}

void NavPointEnemyController::Disabled() {
    for (const Timelines timeline :
         {Timelines::QTEDeath, Timelines::QTEPart2, Timelines::QTEPart1, Timelines::Enemy, Timelines::Global})
        TimeManager::UnregisterItem(timeline, *this);
    // An animal that goes in the middle of its attack must not leave the player unable to move.
    UnfreezePlayer();
}

void NavPointEnemyController::Destroyed() { Unregister(); }

void NavPointEnemyController::Unregister() {
    // Death has often called RemoveEnemy before, and Destroyed can come after ReturnToPool, so
    // these calls can reach the same animal more than once.
    SpawnController::RemoveEnemy(*this);
    SpawnController::EnemyDestroyed(*this);
    walk.Leave();
}

// Hits and death.

void NavPointEnemyController::ApplyHit(const Shot& shot, const Ref<Fighter>& source) {
    // bestHit must be set even if firstHit is, because value_or evaluates its argument either way.
    // A dead body still shows the particles, but takes no further damage.
    body->ShowHitParticles(shot.firstHit.value_or(*shot.bestHit));
    if (IsDead()) return;
    ApplyBullet(shot.type, source, shot.bestHit->hitPoint);
    // Death does not change enemyState itself, so a deadly shot does it here, and only once.
    if (!IsDead()) voice->PlayHitSound();
    else if (enemyState != EnemyState::Death) ChangeEnemyState(EnemyState::Death);
}

float NavPointEnemyController::GetHitMod(HitBoxType organ) const {
    const HitBoxes::HitBox* worth = HitBoxes::Get(organ);
    return worth ? worth->GetModifier(stats.IsZombie()) : 1;
}

bool NavPointEnemyController::IsDesired(HitBoxType organ) const { return BulletHelper::IsDesiredShot(organ, stats.id); }

bool NavPointEnemyController::WinsLevel(HitBoxType organ) const {
    // Asks in advance, without taking any health: the shot must both kill and fulfil the mission.
    return !IsDead() && health.EndsWith(HitBoxes::CalculateDamage(*this, organ, Level::Current()->player)) &&
           Level::Current()->progress->CompareKillAndMissionTarget(stats.id, organ);
}

void NavPointEnemyController::ApplyBullet(HitBoxType organ, const Ref<Fighter>& source, std::optional<Vec3> place) {
    Take({*this, organ, HitBoxes::GetBonusAmount(organ, stats.IsZombie()), place},
         HitBoxes::CalculateDamage(*this, organ, source));
}

void NavPointEnemyController::ApplyDamage(float damage, HitBoxType hitType, int shotBonus) {
    Take({*this, hitType, shotBonus, {}}, damage);
}

void NavPointEnemyController::Take(const Hit& hit, float damage) {
    if (IsDead()) return;
    // Health falls before hit is raised, so listeners can already ask whether the animal is dead.
    // The event died follows from Death, after hit.
    health.Take(damage);
    global<Events>().hit.Raise(hit);
    if (IsDead()) Death(hit.organ);
    else if (enemyAnimator)
        enemyAnimator->OnHit(GlobalHelper::AngleDir(Owner(), PlayerMoveController::PlayerPosition()));
}

void NavPointEnemyController::Death(HitBoxType hitType) {
    // Asked before StopAll, which also stops the walk that a derived kind may consult.
    const Point::DeathSide side = GetDeathSide();
    StopAll();
    // The dead have a speed modifier of 1, so an animal killed in slow motion falls without that
    // factor.
    RefreshAnimatorSpeed();
    // Set after StopAll, which stops the walk. StepRoute needs this move to carry the body on, and
    // DestroyDino refuses an animal without it.
    walk.move = Walk::Move::Death;
    walk.Tumble();
    if (enemyAnimator)
        enemyAnimator->PlayDeathAnimation(GlobalHelper::AngleDir(Owner(), PlayerMoveController::PlayerPosition()),
                                          stats.IsZombie(), side);
    // A presented animal falls where it stands, whatever Tumble has added to its place.
    if (isShowcase) walk.place = Owner().Position();
    if (voice) voice->PlayDeathSound();
    if (body) body->LoseWarmth();
    // Taken off the list before died is raised, so its listeners find it gone from there.
    SpawnController::RemoveEnemy(*this);
    UnfreezePlayer();
    global<Events>().died.Raise(*this, hitType);
    // Read after died, because a listener may end the hunt on hearing it. Lie uses the answer once
    // the clip has ended.
    hasEndedHunt = Phase::IsEndPending();
}

void NavPointEnemyController::Lie() {
    isLying = true;
    const bool isNearWin = global<GameStatusHolder>().postGameType == PostGameType::CloseWinCam;  // set by the shot
    if (hasEndedHunt && !isNearWin) Level::GoToPostGameDelayed(Level::IsUnderwater() ? 0.5f : 0);
    else if (Level::GetMode().animals == Mode::Animals::Waves) Start(LieInCrowd());
}

// Where more and more come, bodies would soon lie before them like a wall: it goes when nobody looks, or at last.
Sequence NavPointEnemyController::LieInCrowd() {
    constexpr float longest = 10;  // seconds
    // The loop can end at its first check if the body is already out of sight.
    for (float time = 0; time < longest && body->IsVisible(); time += TimeManager::GetDeltaTime(Timelines::Global))
        co_await NextFrame();
    if (!IsLevelOver()) DestroyDino();  // else it may be shown once more
}

void NavPointEnemyController::DestroyDino() {
    if (walk.move != Walk::Move::Death) return;
    // A second request while the first still waits is ignored, else the animal could go into its
    // pool twice. The wait is 1 second while the player has control, otherwise 3.
    if (!returning.IsRunning()) returning = Start(DelayedReturn(Level::HasControl() ? 1 : 3));
}

Sequence NavPointEnemyController::DelayedReturn(float seconds) {
    co_await TimeWait(Timelines::Global, seconds);
    // Asked again, since the level may have ended during the wait.
    if (!IsLevelOver()) ReturnToPool();
}

void NavPointEnemyController::ReturnToPool() {
    StopAll();
    if (body) body->ReleasePooledObjects();
    Unregister();
    Owner().SetActive(false);
    // Without a pool the object is destroyed for good. With one, Push comes last, since from then
    // on the animal can be given out again.
    if (!pool) return Owner().Destroy();
    Owner().SetPosition({1000, 1000, 1000});
    pool->Push(*this);
}

Sequence NavPointEnemyController::Roar() {
    while (!IsDead()) {
        // Each pause is drawn anew, from 10 to 20 seconds. Death ends the wait through StopAll, so
        // no check is needed before the sound.
        co_await TimeWait(Timelines::Global, RandomReal(10, 20));
        if (voice) voice->PlayRandomRoarSound();
    }
}

// Who it is and where.

float NavPointEnemyController::GetDistanceToPlayer() const {
    // A negative value means not yet measured in this frame. No real distance is negative, so the
    // mark can't be mistaken, and LateFrame sets it again.
    if (distanceToPlayer < 0) distanceToPlayer = Distance(Owner().Position(), PlayerMoveController::PlayerPosition());
    return distanceToPlayer;
}

std::vector<Ref<DRCM>> NavPointEnemyController::GetOrderedHitboxes() const {
    return body ? body->GetOrderedHitboxes() : std::vector<Ref<DRCM>>();
}

// Its time and speed.

void NavPointEnemyController::SetTime(Timelines from, float time) {
    constexpr float part2Slow = 0.5f;  // how much slower the second part of a close fight can be
    switch (from) {
    case Timelines::Global: timeScaleGlobal = time; break;
    case Timelines::Enemy: timeScaleEnemy = time; break;
    // A stopped fight timeline slows the animal but doesn't halt it. With qteSlow 0.1, times 0 to
    // 1 give 0.1 to 1 in the first part and 0.05 to 0.1 in the second.
    case Timelines::QTEPart1: timeScaleQTE = Blend(qteSlow, 1, time); break;
    case Timelines::QTEPart2: timeScaleQTE = Blend(qteSlow * part2Slow, qteSlow, time); break;
    case Timelines::QTEDeath: timeScaleDeathQTE = time; break;
    case Timelines::Bullet: break;
    }
    RefreshAnimatorSpeed();
}

float NavPointEnemyController::GetTimeScale() const {
    // A presented animal ignores all timelines, except in the presentation of a boss.
    if (isShowcase && !isBossPresentation) return 1;
    // The slower of two scales wins. With global 1, enemy 0 and a fight scale of 0.1, the animal
    // in the close fight moves at 0.1 while those in the normal state stand still.
    switch (enemyState) {
    case EnemyState::QTEPart1:
    case EnemyState::QTEPart2: return std::min(timeScaleGlobal, timeScaleQTE);
    case EnemyState::Death: return std::min(timeScaleGlobal, timeScaleDeathQTE);
    default: return std::min(timeScaleGlobal, timeScaleEnemy);
    }
}

float NavPointEnemyController::GetTimeScale(Timelines timeline) const {
    switch (timeline) {
    case Timelines::Global: return timeScaleGlobal;
    case Timelines::Enemy: return timeScaleEnemy;
    case Timelines::QTEPart1: return timeScaleQTE;
    case Timelines::QTEDeath: return timeScaleDeathQTE;
    default: return 1;
    }
}

float NavPointEnemyController::GetSpeedModificator() const {
    // With an alert modifier of 1.5, slow motion at 0.2 gives 0.3.
    return IsDead() ? 1 : (isAlerted ? alertSpeedMod : normalSpeedMod) * speedModificator;
}

float NavPointEnemyController::GetSpeed() const {
    return enemyAnimator ? enemyAnimator->Speed() * enemyAnimator->animationMultiplier * GetSpeedModificator() : 0;
}

void NavPointEnemyController::RefreshAnimatorSpeed() {
    if (enemyAnimator) enemyAnimator->SetAnimatorSpeed(GetTimeScale() * GetSpeedModificator());
}

void NavPointEnemyController::SlowMotion(float time) {
    // A second call starts the time afresh and doesn't add to what is left.
    slowMotionTime = time;
    speedModificator = 0.2f;
    RefreshAnimatorSpeed();
}

// A calm one may, too: its round can lead past him.
bool NavPointEnemyController::IsComing() const {
    const bool turnsToHim = walk.Next() && walk.Next()->Type() == Point::PointType::Attack;
    return stats.type == TypesOfEnemies::Hunter && (isAlerted || turnsToHim);
}

void NavPointEnemyController::SetAlerted(bool alerted) {
    isAlerted = alerted;
    RefreshAnimatorSpeed();
}

void NavPointEnemyController::ChangeEnemyState(EnemyState newState) {
    // Set before the refresh below, which chooses its time scale by this state.
    enemyState = newState;
    switch (newState) {
    case EnemyState::Normal: break;
    case EnemyState::QTEQueued: isNextQteDino = true; break;
    case EnemyState::QTEPart1: TimeManager::RegisterItem(Timelines::QTEPart1, *this, true); break;
    case EnemyState::QTEPart2:
        TimeManager::UnregisterItem(Timelines::QTEPart1, *this);
        TimeManager::RegisterItem(Timelines::QTEPart2, *this, false);
        break;
    case EnemyState::Death:
        TimeManager::UnregisterItem(Timelines::QTEPart2, *this);
        TimeManager::RegisterItem(Timelines::QTEDeath, *this, false);
        // The death goes on at the pace the fight had, without a jump. Outside a fight that is the
        // 1 from Reset.
        timeScaleDeathQTE = timeScaleQTE;
        break;
    }
    RefreshAnimatorSpeed();
}

// During a film it waits, and attacks if the hunt goes on.
void NavPointEnemyController::StartAttacking() {
    const LevelPhase phase = Phase::Now();
    hasAttacked = phase == LevelPhase::Hunt || phase == LevelPhase::CloseFight;
    if (hasAttacked) Attack();
}

void NavPointEnemyController::Attack() {
    enemyAnimator->SetTrigger("AttackAnimationOn");
    enemyAnimator->SetTrigger("Attack");
    global<Level::Events>().onAttack.Raise(this);
}

void NavPointEnemyController::FreezePlayer() {
    // The flag makes each animal disable the player's steps once, however often it is called, so
    // the one EnableMove in UnfreezePlayer matches it.
    if (!std::exchange(freezesPlayer, true)) Level::Current()->steps->DisableMove();
}

void NavPointEnemyController::UnfreezePlayer() {
    // Does nothing unless this animal holds the player, so both Death and Disabled may call it.
    if (std::exchange(freezesPlayer, false)) Level::Current()->steps->EnableMove();
}

// Its way, a step at a time.

void NavPointEnemyController::SetStartData() {
    if (body) boundSize = body->GetBoundSize();
    walk.Begin();
}

Ref<Point> NavPointEnemyController::GetNextPoint(const Ref<Point>& point, const Ref<Point>& bannedPoint) const {
    // A null point gives null, so the point after the next can be asked for without checking the
    // next one first.
    if (!point) return nullptr;
    std::vector<Ref<Point>> candidates;
    if (auto* walked = point->As<NavPoint>()) {
        if (walked->nextPoints.empty()) candidates = walked->attackPoints;
        for (const Ref<Point>& next : walked->nextPoints)
            if (next->IsIdlePoint() && next != bannedPoint) candidates.push_back(next);
    }
    // A dead end leads back. Coming from A to a point whose only neighbour is A, the ban leaves no
    // candidate, and the fallback allows A again.
    if (candidates.empty()) candidates = point->nextPoints;
    return candidates.empty() ? nullptr : GetRandom(candidates);
}

void NavPointEnemyController::RecalculatePoints() {
    if (walk.IsTurning() || !walk.Next()) return;
    walk.Redraw();
    // An animal at z 10 heading for larger z, whose new goal lies at z 8, gets a negative product
    // and is not sent forward again.
    const bool isPastGoal = Dot(walk.goal - walk.place, walk.direction) <= 0;  // then it turns at once
    if (walk.IsMoving() && !isPastGoal) BeginForward();
}

void NavPointEnemyController::RotateTowardsPlayer() { walk.TurnToPlayer(); }

void NavPointEnemyController::MoveToFirstPoins() {
    if (!walk.route || walk.route->points.empty()) return;
    const Object& first = walk.route->points.front()->Owner();
    walk.PutAt(first.Position(), first.Rotation());
    walk.StandOnGround();
}

void NavPointEnemyController::StartMove() {
    // Raised even for an animal that then stays where it is.
    global<Events>().setsOff.Raise(*this);
    if (!walk.Next()) return;  // it has nowhere to go
    walk.move = Walk::Move::Forward;
    BeginForward();
}

void NavPointEnemyController::StopMove() { walk.Stop(); }

void NavPointEnemyController::MoveWithAnim() { walk.Present(); }

void NavPointEnemyController::FixedStep() {
    const bool isSlowed = slowMotionTime > 0 && TimeManager::IsGlobalTimeActive();  // also while it awaits its fight
    // Counted in fixed steps and not by its own time scale, so slowness doesn't prolong itself.
    if (isSlowed && (slowMotionTime -= Clock::stepTime) <= 0) {
        speedModificator = 1;
        isStuned = false;
        RefreshAnimatorSpeed();
    }
    // A stunned animal stands until slow motion ends, but a dead one must still finish its fall.
    if (IsTimeActive() && (!isStuned || IsDead())) StepRoute();
}

void NavPointEnemyController::StepRoute() {
    using Move = Walk::Move;
    switch (walk.move) {
    case Move::None: walk.StepPresented(); break;
    case Move::Forward:
        if (!MoveForward()) break;
        if (walk.NextTurn()) {
            walk.move = Move::Turning;
            BeginTurning();
        } else {
            // Cleared before OnMoveEnd, which may begin a new move. Afterwards it would cancel the
            // approach or the run to cover.
            walk.move = Move::None;
            OnMoveEnd();
        }
        break;
    case Move::Turning:
        if (!Turning()) break;
        walk.move = Move::Forward;
        // The points move up before BeginForward, so that it aims at the corner after this one.
        walk.Advance();
        BeginForward();
        break;
    case Move::ToPlayer:
        if (MoveToPlayer()) walk.move = Move::None;
        break;
    case Move::Death: walk.StepDead(); break;
    }
}

void NavPointEnemyController::OnMoveEnd() {
    // A hunter needs an attack point at the end of its way. A zombie among the hunters comes from
    // any end.
    const bool canAttack = walk.From() && walk.Next() && walk.Next()->Type() == Point::PointType::Attack;
    if (stats.type == TypesOfEnemies::Hunter && (canAttack || stats.IsZombie())) {
        walk.Approach();
        hasAttacked = false;
        FreezePlayer();
    } else if (walk.RunToCover()) {
        BeginForward();
    } else {
        // The escape is told while the animal is still whole: ReturnToPool unregisters and
        // deactivates it.
        SpawnController::Escaped(*this);
        global<Events>().escaped.Raise(*this);
        ReturnToPool();
    }
}

void NavPointEnemyController::Frame() {
    // Route steps are taken in FixedStep, while the visible object follows here each frame, over
    // the smoothed frame time.
    if (IsTimeActive()) walk.MoveAnimal(TimeSmoother::Instance()->SmoothDeltaTime());
}

void NavPointEnemyController::LateFrame() { distanceToPlayer = -1; }

DESCRIBE(NavPointEnemyController, Component) {
    // Listed by hand because the described names differ from the members body and voice.
    type.Add({{"properties", offsetof(Described, body), &fieldKind<Ref<EnemyProperties>>, "properties"},
              {"enemySounds", offsetof(Described, voice), &fieldKind<Ref<EnemySounds>>, "enemySounds"}});
    FIELDS(em, enemyAnimator, hpBar, dinoCenter, length, qteDistance, qteSlow, enemyStartMinTime, enemyStartMaxTime,
           rotSpeed, positionSmooth, isUnderwater);
    // For states of its animator, and for scenes.
    OPERATIONS(Lie, ApplyDamage, DestroyDino, SlowMotion, StartAttacking, StartMove, StopMove, MoveWithAnim,
               RotateTowardsPlayer, MoveToFirstPoins, RecalculatePoints);
}

}
