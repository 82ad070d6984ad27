#include "game/enemies/NavPointEnemyController.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/audiovisual/GameQuality.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/HitBoxes.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/hud/ArrowPointer.h"
#include "game/hud/HPBar.h"
#include "game/hud/HitInfoCloud.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/moments/KillCamManager.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

namespace game {

bool EnemyStats::IsTargetEnemy() const { return MissionProgressController::IsTargetEnemy(id); }

static bool IsLevelOver() { return Phase::IsGameEnded() || Phase::IsEndPending(); }

// Spawning.

void NavPointEnemyController::UpdateStats(int enemyID, bool alerted, const Ref<NavPointRoute>& route,
                                          float reactionDelayAdd, float normalSpeedMult, float alertSpeedMult,
                                          bool freelance) {
    const Enemy* row = global<GameDataHolder>().enemies.Find(enemyID);
    if (!row) throw std::runtime_error("no enemy " + std::to_string(enemyID));
    navPointRoute = route;
    normalSpeedMod = normalSpeedMult != 0 ? normalSpeedMult : 1;
    alertSpeedMod = alertSpeedMult != 0 ? alertSpeedMult : 1;

    const bool isDiver = Type() == EnemyType::Underwater;
    stats = {};
    stats.id = row->id;
    stats.hp = float(row->hp);
    stats.isBoss = row->id != row->prefabID;
    stats.type = row->type;
    stats.normalSpeed = isDiver ? 5 : 22;
    stats.actionSpeed = isDiver ? 5 : 100;
    stats.qtePart1SuccsessAngleMod = row->qtePart1SuccsessAngleMod;
    stats.qtePart2SuccsessRadiusMod = row->qtePart2SuccsessRadiusMod;
    stats.qtePart2DropSpeedMod = row->qtePart2DropSpeedMod;
    stats.alertCooldown = global<Lesson>().knowsFight ? row->reactionDelay + reactionDelayAdd : 0.5f;
    stats.name = StringManager::Get("enemyName_" + std::to_string(row->prefabID));
    Owner().name = stats.name;
    if (properties) properties->Init();

    int dividers = 0;
    if (const GameMissionData* mission = Level::Mission()) {
        stats.hp += float(mission->bonusHP);
        const bool isWeak = Level::Current()->rifle->GetDamage() < float(mission->recommendedDamage);
        if (mission->bonusHPgunDMG > 0 && isWeak) stats.hp += float(mission->bonusHPgunDMG);
        dividers = mission->minimalTargetShots - 1;
    }
    stats.maxHP = stats.hp;
    if (hpBar) hpBar->SetDividers(dividers);
    usingFreelanceRoute = freelance;
    SetAlerted(alerted);
}

void NavPointEnemyController::EnableShadows() {
    if (!properties) return;
    switch (GameQuality::GetShadows()) {
    case GameQuality::Shadows::None: return properties->DisableShadows();
    case GameQuality::Shadows::Blob: return properties->EnableBlobShadows();
    case GameQuality::Shadows::Realtime: return properties->EnableRealTimeShadows();
    }
}

void NavPointEnemyController::OnCreated() {
    if (!enemySounds) enemySounds = Owner().GetBelow<EnemySounds>(true);
    EnableHPBar();
    DisableHPBar();
}

void NavPointEnemyController::ReInitialize() {
    Reset();
    Init();
    RefreshAnimatorSpeed();
    Start(Roar());
}

void NavPointEnemyController::Init() {
    if (isShowcase) return SetupPointingArrow();
    StartLogic();
    if (Level::Current()->rifle->IsZoomed()) DisableShowingHPBar();
}

void NavPointEnemyController::StartLogic() {
    if (enemyAnimator) {
        enemyAnimator->SetTrigger("Move");
        enemyAnimator->SetSpeed(0);
    }
    SetStartData();
    if (!isShowcase) StandOnGround();
}

void NavPointEnemyController::Reset() {
    StopAll();
    initialized = isLying = isLeaving = false;
    enemyState = EnemyState::Normal;
    isStuned = false;
    isNextQteDino = false;
    speedModificator = 1;
    canShowHP = true;
    desiredPosition = Owner().Position();
}

void NavPointEnemyController::StopAll() {
    desiredPosition += desiredRotation * Vec3{std::exchange(sidestep, 0.f), 0, 0};
    Component::StopAll();
    CancelCalls();
    StopMove();
    slowMotionTime = 0;
    isPresented = false;
}

void NavPointEnemyController::ReleasePooledObjects() {
    if (properties) properties->ReleasePooledObjects();
}

void NavPointEnemyController::SetArrowPointer(const Ref<ArrowPointer>& pointer) {
    if (!pointer) return;
    pointer->Owner().SetParent(Owner());
    arrowPointer = pointer;
}

void NavPointEnemyController::SetupPointingArrow() {
    if (!arrowPointer || !hpBar || !IsTargetEnemy()) return;
    arrowPointer->SetupArrow(hpBar->Owner());
    arrowPointer->SetStaying(IsComing());
    arrowPointer->StartTimer();
}

void NavPointEnemyController::Enabled() {
    global<Weapon::Events>().onScopeEnabledStart.Add(this, &NavPointEnemyController::DisableShowingHPBar);
    global<Weapon::Events>().onScopeDisabled.Add(this, &NavPointEnemyController::EnableShowingHPBar);
    global<Level::Events>().onKillCam.Add(this, &NavPointEnemyController::DisableShowingHPBar);
    TimeManager::RegisterItem(Timelines::Enemy, *this, true);
    TimeManager::RegisterItem(Timelines::Global, *this, true);
}

void NavPointEnemyController::Disabled() {
    global<Weapon::Events>().onScopeEnabledStart.Remove(this, &NavPointEnemyController::DisableShowingHPBar);
    global<Weapon::Events>().onScopeDisabled.Remove(this, &NavPointEnemyController::EnableShowingHPBar);
    global<Level::Events>().onKillCam.Remove(this, &NavPointEnemyController::DisableShowingHPBar);
    for (const Timelines timeline :
         {Timelines::QTEDeath, Timelines::QTEPart2, Timelines::QTEPart1, Timelines::Enemy, Timelines::Global})
        TimeManager::UnregisterItem(timeline, *this);
    UnfreezePlayer();
}

void NavPointEnemyController::Destroyed() { Unregister(); }

void NavPointEnemyController::Unregister() {
    SpawnController::RemoveEnemy(*this);
    SpawnController::EnemyDestroyed(*this);
    SetPoints(nullptr, nullptr, nullptr);
}

// Health.

void NavPointEnemyController::ApplyDamage(float damage, HitBoxType hitType, int shotBonus) {
    if (IsDead()) return;
    ++PlayerData::Prefs().shotsInTarget;
    stats.hp -= damage;
    if (hpBar && canShowHP) hpBar->SetHP(GetPrecentHP());
    HitBoxes::RecordShot(hitType, shotBonus, IsDead());
    if (IsDead()) {
        Death(hitType);
        DisableHPBar();
    } else if (enemyAnimator) {
        enemyAnimator->OnHit(GlobalHelper::AngleDir(Owner(), PlayerMoveController::PlayerPosition()));
    }
    global<MissionProgressController::Events>().onChanged.Raise();
}

void NavPointEnemyController::ApplyHit(const Shot& shot, const Ref<Fighter>& source) {
    HitParticles(shot.firstHit.value_or(*shot.bestHit));
    if (IsDead()) return;
    if (!KillCamManager::IsThirdPersonEnd())
        HitInfoCloud::Open(shot.bestHit->hitPoint, shot.type, HitBoxes::GetBonusAmount(shot.type, IsZombie()));
    HitBoxes::AddDamage(*this, shot.type, source);
    if (!IsDead()) HitSound();
    else if (enemyState != EnemyState::Death) ChangeEnemyState(EnemyState::Death);
}

void NavPointEnemyController::Death(HitBoxType hitType) {
    global<KillCamManager::Events>().EndKillCamEvent.Raise();
    const Point::DeathSide side = GetDeathSide();
    StopAll();
    RefreshAnimatorSpeed();
    moveType = MoveType::Death;
    Tumble();
    if (enemyAnimator)
        enemyAnimator->PlayDeathAnimation(GlobalHelper::AngleDir(Owner(), PlayerMoveController::PlayerPosition()),
                                          IsZombie(), side);
    Die(hitType);
}

void NavPointEnemyController::QTEDeath(HitBoxType hitType) {
    StopAll();
    stats.hp = 0;
    moveType = MoveType::Death;
    if (enemyAnimator) enemyAnimator->SetBool("Dead", true);
    Die(hitType);
}

void NavPointEnemyController::Die(HitBoxType hitType) {
    if (isShowcase) desiredPosition = Owner().Position();
    DeathSound();
    if (properties) properties->LoseWarmth();
    MissionProgressController::ReportKill(stats.id);
    SpawnController::RemoveEnemy(*this);
    onDeath.Raise();
    UnfreezePlayer();
    if (arrowPointer) arrowPointer->HideArrow();
    if (const auto progress = MissionProgressController::Instance()) progress->UpdateMissionProgress(stats.id, hitType);
}

void NavPointEnemyController::Lie() {
    isLying = true;
    if (Phase::IsEndPending()) DestroyDino();
    else if (Level::GetMode().animals == Mode::Animals::Waves) Start(LieInCrowd());
}

void NavPointEnemyController::LayOut(Vec3 place, Quat turn, bool onRight) {
    StopAll();
    desiredPosition = PutOnGround(place);
    desiredRotation = rotation = turn;
    Owner().SetPosition(desiredPosition);
    Owner().SetRotation(turn);
    BecameVisible();                 // it lies along the ground, also if nobody has seen it fall
    enemyAnimator->ResetAnimator();  // it may still have to fall
    enemyAnimator->SetBool("Dead", true);
    enemyAnimator->PlayAnimAtTime(onRight ? "LieRight" : "LieLeft", 0, 0);
    enemyAnimator->animator->Update(0);
}

// Where more and more come, bodies would soon lie before them like a wall: it goes when nobody looks, or at last.
Sequence NavPointEnemyController::LieInCrowd() {
    constexpr float longest = 10;  // seconds
    for (float time = 0; time < longest && IsVisible(); time += TimeManager::GetDeltaTime(Timelines::Global))
        co_await NextFrame();
    if (!IsLevelOver()) DestroyDino();  // else it may be shown once more
}

void NavPointEnemyController::DestroyDino() {
    if (moveType != MoveType::Death) return;
    if (Phase::IsEndPending()) Phase::Enter(LevelPhase::Result);
    else if (!returning.IsRunning()) returning = Start(DelayedReturn(Level::HasControl() ? 1 : 3));
}

Sequence NavPointEnemyController::DelayedReturn(float seconds) {
    co_await TimeWait(Timelines::Global, seconds);
    if (!IsLevelOver()) ReturnToPool();
}

void NavPointEnemyController::ReturnToPool() {
    ReleasePooledObjects();
    Unregister();
    if (const auto pools = MissionEnemyBundles::Instance()) pools->ReturnEnemy(*this);
    else Owner().Destroy();
}

void NavPointEnemyController::EnableHPBar() const {
    if (!hpBar || !canShowHP || IsDead()) return;
    hpBar->ShowBar();
    hpBar->SetHP(GetPrecentHP());
}

void NavPointEnemyController::DisableHPBar() {
    if (hpBar) hpBar->HideBar();
}

void NavPointEnemyController::DisableShowingHPBar() {
    DisableHPBar();
    canShowHP = false;
}

void NavPointEnemyController::HitSound() {
    if (enemySounds) enemySounds->PlayHitSound();
}

void NavPointEnemyController::DeathSound() {
    if (enemySounds) enemySounds->PlayDeathSound();
}

void NavPointEnemyController::HitParticles(const DRCHitInfo& hitPoint) {
    if (properties) properties->ShowHitParticles(hitPoint);
}

Sequence NavPointEnemyController::Roar() {
    while (!IsDead()) {
        co_await TimeWait(Timelines::Global, RandomReal(10, 20));
        if (enemySounds) enemySounds->PlayRandomRoarSound();
    }
}

// Who it is and where.

bool NavPointEnemyController::IsBoss() const { return Level::IsBossMission(); }

float NavPointEnemyController::GetDistanceToPlayer() const {
    if (distanceToPlayer < 0) distanceToPlayer = Distance(Owner().Position(), PlayerMoveController::PlayerPosition());
    return distanceToPlayer;
}

bool NavPointEnemyController::IsVisible() const { return em && em->IsVisible(); }
float NavPointEnemyController::GetTimeVisible() const { return em ? em->GetTimeVisible() : 0; }

std::vector<Ref<DRCM>> NavPointEnemyController::GetOrderedHitboxes() const {
    return properties ? properties->GetOrderedHitboxes() : std::vector<Ref<DRCM>>();
}

Ref<DRCM> NavPointEnemyController::GetBodyHitBox() const { return properties ? properties->GetBodyHitBox() : nullptr; }

void NavPointEnemyController::OnFocused() {
    if (properties) properties->EnableOutline();
}

void NavPointEnemyController::OnFocusLost() {
    if (properties) properties->DisableOutline();
}

void NavPointEnemyController::LockOutline() {
    if (properties) properties->LockOutline();
}

void NavPointEnemyController::UnlockOutline() {
    if (properties) properties->UnlockOutline();
}

void NavPointEnemyController::BecameVisible() {
    if (em) em->BecameVisible();
}

void NavPointEnemyController::BecameInvisible() {
    if (em) em->BecameInvisible();
}

void NavPointEnemyController::SetAnimatorTrigger(const std::string& trigger) {
    if (enemyAnimator) enemyAnimator->SetTrigger(trigger);
}

void NavPointEnemyController::ResetTrigger(const std::string& trigger) {
    if (enemyAnimator) enemyAnimator->ResetTrigger(trigger);
}

void NavPointEnemyController::SetAnimatorBool(const std::string& parameter, bool value) {
    if (enemyAnimator) enemyAnimator->SetBool(parameter, value);
}

// Its time and speed.

void NavPointEnemyController::SetTime(Timelines from, float time) {
    constexpr float part2Slow = 0.5f;  // how much slower the second part of a close fight can be
    switch (from) {
    case Timelines::Global: timeScaleGlobal = time; break;
    case Timelines::Enemy: timeScaleEnemy = time; break;
    case Timelines::QTEPart1: timeScaleQTE = Blend(qteSlow, 1, time); break;
    case Timelines::QTEPart2: timeScaleQTE = Blend(qteSlow * part2Slow, qteSlow, time); break;
    case Timelines::QTEDeath: timeScaleDeathQTE = time; break;
    case Timelines::Bullet: break;
    }
    RefreshAnimatorSpeed();
}

float NavPointEnemyController::GetTimeScale() const {
    if (isShowcase && !isBossPresentation) return 1;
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
    return IsDead() ? 1 : (isAlerted ? alertSpeedMod : normalSpeedMod) * speedModificator;
}

float NavPointEnemyController::GetSpeed() const {
    return enemyAnimator ? enemyAnimator->Speed() * enemyAnimator->animationMultiplier * GetSpeedModificator() : 0;
}

void NavPointEnemyController::RefreshAnimatorSpeed() {
    if (enemyAnimator) enemyAnimator->SetAnimatorSpeed(GetTimeScale() * GetSpeedModificator());
}

void NavPointEnemyController::SlowMotion(float time) {
    slowMotionTime = time;
    speedModificator = 0.2f;
    RefreshAnimatorSpeed();
}

void NavPointEnemyController::SetAlerted(bool alerted) {
    isAlerted = alerted;
    if (arrowPointer) arrowPointer->SetStaying(IsComing());
    RefreshAnimatorSpeed();
}

void NavPointEnemyController::ChangeEnemyState(EnemyState newState) {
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
        timeScaleDeathQTE = timeScaleQTE;
        break;
    }
    RefreshAnimatorSpeed();
}

void NavPointEnemyController::StartAttacking() {
    const LevelPhase phase = Phase::Now();
    if (phase == LevelPhase::Hunt || phase == LevelPhase::CloseFight) Attack();
}

void NavPointEnemyController::FreezePlayer() {
    if (!std::exchange(freezesPlayer, true)) Level::Current()->steps->DisableMove();
}

void NavPointEnemyController::UnfreezePlayer() {
    if (std::exchange(freezesPlayer, false)) Level::Current()->steps->EnableMove();
}

DESCRIBE(NavPointEnemyController, Component) {
    FIELDS(em, enemyAnimator, properties, enemySounds, hpBar, dinoCenter, length, qteDistance, qteSlow,
           enemyStartMinTime, enemyStartMaxTime, rotSpeed, positionSmooth, isUnderwater);
    // For states of its animator, and for scenes.
    OPERATIONS(Lie, ApplyDamage, DestroyDino, HitSound, DeathSound, OnFocused, OnFocusLost, SetAnimatorTrigger,
               ResetTrigger, SetAnimatorBool, SlowMotion, StartAttacking, StartMove, StopMove, MoveWithAnim,
               RotateTowardsPlayer, MoveToFirstPoins, RecalculatePoints);
}

}
