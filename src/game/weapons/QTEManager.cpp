/*
 * Runs the close fight as one sequence, with a queue for animals that arrive meanwhile. PreStart
 * begins it for the first animal; Fight then lets the animal come near, counts the taps while it
 * attacks, fires, and goes round again as long as MoveToNextQTE finds another. A lost round leads
 * through Death to the post-game, a won fight through Success back to play, and both ways empty
 * the queue. During the rounds the front of the queue is the animal being fought, and separate
 * time scales slow it, the others and its fall.
 */
#include "game/weapons/QTEManager.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/audiovisual/SoundManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/HitBoxes.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Global.h"
#include "game/level/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/MissionInitializer.h"
#include "game/level/MissionProgressController.h"
#include "game/level/PlayerMoveController.h"
#include "game/meshcast/DRCS.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/QTEGui.h"
#include "game/weapons/ShakeHelper.h"
#include "game/weapons/SoundQTEManager.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

namespace game {

DESCRIBE(QTEManager, Component) {
    FIELDS(qteGUI, darkness, part1Time, notEnoughDmgPartTime, successPartTime);
}

namespace {

constexpr float qteEnemySlow = 0.02f;  // of all others
constexpr float timeToNextQTE = 0.5f;  // who is so near fights next
constexpr float turnTime = 0.35f;      // until the player faces the attacker
constexpr float biteDistance = 1.6f;
constexpr float longestRun = 2.5f;
constexpr float nearView = 36;  // degrees, at the end of the tapping
constexpr float darkenTime = 0.2f;

float Passed() { return TimeManager::GetDeltaTime(Timelines::Global); }

void SetView(float degrees) {
    if (const auto cameras = CameraHolder::Instance()) cameras->SetFPSCamFov(degrees);
}

// Its first fight can't be lost.
bool IsLesson() { return TutorialManager::IsBetween(TutorialStep::ShowQTEInfoPopup, TutorialStep::QTEWellDone); }

void ShowColours(LutAnimTypes type) {
    const auto colours = SceneLUT::Instance();
    if (!colours) return;
    colours->ChangeCurrentLut(type);
    colours->EndBlendAnimCurrent(0);
}

}

void QTEManager::Enabled() { ResetHandler::Register(*this); }
void QTEManager::Disabled() { ResetHandler::Unregister(*this); }

void QTEManager::Init() { ResetToDefault(); }

// Judged by the level's phase alone, not by the queue or the present enemy.
bool QTEManager::IsActive() { return GameController::Phase() == LevelPhase::CloseFight; }

void QTEManager::PreStart(const Ref<NavPointEnemyController>& enemy) {
    // An animal that reports twice keeps its first place in the queue.
    if (std::ranges::find(queuedEnemies, enemy) != queuedEnemies.end()) return;
    queuedEnemies.push_back(enemy);
    if (queuedEnemies.size() > 1) {
        // Later ones wait with their time stopped. A second Fight must not start, since both would
        // work on the same currentQTEEnemy.
        enemy->ChangeEnemyState(NavPointEnemyController::EnemyState::QTEQueued);
        enemy->SetTime(Timelines::Enemy, 0);
        return;
    }
    if (const auto spawner = SpawnController::Instance()) spawner->LockOutlines();
    global<Events>().onQTEStarted.Raise();
    global<SoundQTEManager::Events>().OnQTEStarted.Raise();
    if (const auto weapon = Weapon::Instance()) weapon->ForceIdle();
    CameraHolder::RestoreGameCamera();  // the rifle stays in his hands
    FPSController::Instance()->EnableAimOverride();
    // At 0.02 a second of the others' time takes 50; the animal being fought goes by QTEPart1
    // instead.
    TimeManager::SetTimeScale(Timelines::Enemy, qteEnemySlow);
    SetCurrentEnemy(enemy);
    Start(Fight());
}

void QTEManager::SetCurrentEnemy(const Ref<NavPointEnemyController>& enemy) {
    currentQTEEnemy = enemy;
    enemy->PrepareForQTE();
    TimeManager::SetTimeScale(Timelines::QTEPart1, 1);
    enemy->ChangeEnemyState(NavPointEnemyController::EnemyState::QTEPart1);

    const GameMissionData* mission = MissionInitializer::Mission();
    // A mission that names an organ keeps it. Without a mission, or with Any or BodyShot, one is
    // drawn from BrainShot to LungShot; a zombie gets BrainShot whatever the mission says.
    selectedTargetHitBox = mission ? mission->killType : HitBoxType::Any;
    if (enemy->IsZombie()) selectedTargetHitBox = HitBoxType::BrainShot;
    else if (selectedTargetHitBox == HitBoxType::Any || selectedTargetHitBox == HitBoxType::BodyShot)
        selectedTargetHitBox = HitBoxType(RandomWhole(int(HitBoxType::BrainShot), int(HitBoxType::LungShot) + 1));
}

bool QTEManager::QtePossibleToWin() const {
    // One shot at the chosen target must be enough: 100 hp against a damage of 120 can be won, 150
    // can't. No enemy counts as winnable.
    return !currentQTEEnemy ||
           currentQTEEnemy->stats.hp <= HitBoxes::CalculateDamage(*currentQTEEnemy, selectedTargetHitBox);
}

Sequence QTEManager::Fight() {
    bool isFirst = true;
    do {
        co_await Approach();
        // Goes up for the first animal and for each repeated lesson round, not for the animals
        // that follow.
        if (std::exchange(isFirst, false)) ++dinoSetAmount;
        // Has to come before the round is judged: IsLesson looks for the steps from
        // ShowQTEInfoPopup on, and only they allow a lost round to be repeated.
        if (TutorialManager::CurrentStep(TutorialStep::WaitForQTE) && QtePossibleToWin())
            TutorialManager::ChangeStep(TutorialStep::ShowQTEInfoPopup);
        co_await TapPhase();
        // Entered only when the taps, not the damage, fell short. In the lesson the animal is set
        // back, to 9 for a qteDistance of 10, and the round is played again until it succeeds;
        // otherwise the break leads to Death.
        while (!aimController.GetResult() && QtePossibleToWin()) {
            global<Events>().onTooFewTaps.Raise();
            if (!IsLesson()) break;
            ++dinoSetAmount;
            currentQTEEnemy->ResetMoveToPlayer(currentQTEEnemy->qteDistance * 0.9f, 0.02f);
            co_await Approach();
            co_await TapPhase();
        }
        // Enough taps don't save him when the shot is too weak to kill.
        if (!aimController.GetResult() || !QtePossibleToWin()) {
            co_await Death();
            co_return;
        }
        Fire(true);
        co_await TimeWait(Timelines::Global, 0.35f);
    } while (MoveToNextQTE());
    co_await Success();
}

Sequence QTEManager::Approach() {
    const auto aim = FPSController::Instance();
    // Kept from before the loop, so that the blend runs from one fixed view to the target and not
    // from a view it has already turned.
    const Quat startTurn = aim->Owner().Rotation();
    const float startAngle = HeroAim::Instance()->GetAngle();
    for (float time = 0; time < longestRun; time += Passed()) {
        LookAtTarget(startTurn, startAngle, EaseBlend(0, 1, time / turnTime));
        // The turn has to be finished first, even if the animal is near already. A length of 2
        // ends the run at 4.8; if it never gets so near, longestRun does.
        if (time > turnTime && DistanceToTarget() < 4.2f + 0.3f * currentQTEEnemy->length) break;
        co_await NextFrame();
    }
    // SetCurrentEnemy, Death and RestoreIngame set this scale back to 1.
    TimeManager::SetTimeScale(Timelines::QTEPart1, 0);  // from now on it moves at its own slow pace
    currentQTEEnemy->enemyAnimator->PlayAnimAtTime("Attack", 0.15f, 0);
    currentQTEEnemy->enemySounds->PlayQteAttackSound();
    ShowColours(LutAnimTypes::QTE);
}

Sequence QTEManager::TapPhase() {
    // Asked once, so that the display, the length of the phase and the aim agree. A fight that
    // can't be won still shows its display, but no button to tap.
    const bool canBeWon = QtePossibleToWin();
    aimController.Setup(*currentQTEEnemy, canBeWon);
    qteGUI->ShowQteGUI(*currentQTEEnemy, canBeWon);
    if (canBeWon) qteGUI->ShowTapButtonGUI();
    global<SoundQTEManager::Events>().OnPart1Started.Raise();
    const float length = canBeWon ? part1Time : notEnoughDmgPartTime;
    for (float time = 0; time < length; time += Passed()) {
        const float part = time / length;
        FollowTarget();
        SetView(EaseBlend(global<Global>().fpsCameraFOV, nearView, part));
        ShakeHelper::ShakeCam(Vec3{1, 1, 0} * (0.004f + 0.012f * part), 0.2f);
        // Taps are not taken in frames where the global timeline stands still.
        if (Passed() > 0)
            for (int taps = qteGUI->TakeTaps(); taps > 0; --taps) {
                aimController.AddProgress();
                SoundManager::Tick("Struggle");
            }
        aimController.Update(Passed());
        qteGUI->SetProgress(aimController.GetProgress(), aimController.GetPassProgress());
        qteGUI->SetTimeLeft(part);
        // Worked out after the view has turned and narrowed, so that the mark fits this frame's
        // picture.
        qteGUI->UpdateAimPosition([&] {
            const Vec3 place = CameraHolder::Instance()->GetFPSCam()->ToScreen(TargetPlace());
            return Vec2{place.x, place.y};
        }());
        co_await NextFrame();
    }
    qteGUI->HideGUI();
    global<SoundQTEManager::Events>().Part1Ended.Raise();
}

void QTEManager::Fire(bool hits) {
    const auto weapon = Weapon::Instance();
    if (weapon) {
        weapon->ShowShootEfect(0.35f);  // time is slow
        weapon->QTEShoot();
        weapon->QTEAfterShot();
    }
    if (!hits) return;
    // The ray runs from the eye through the chosen hit box itself, so it doesn't depend on how
    // exactly the view follows.
    const Vec3 eye = CameraHolder::Instance()->GetFPSCamTransform()->Position();
    const auto skin = DRCS::RayCast(DRCRay(eye, Normalized(TargetPlace() - eye)), global<Global>().qteRayLenght, true);
    if (skin) HitBoxes::Hit(*skin, &*currentQTEEnemy, false, false, true);
    if (!QtePossibleToWin()) return;  // it comes on

    GameStatusHolder& status = global<GameStatusHolder>();
    status.SetMissionQTEOccurence(status.GetMissionQTEOccurence() + 1);
    status.thisMissionQTEResult = 1;
    ++PlayerData::Prefs().totalQteWon;
    currentQTEEnemy->ChangeEnemyState(NavPointEnemyController::EnemyState::Death);
    TimeManager::SetTimeScale(Timelines::QTEDeath, 0.3f);
    currentQTEEnemy->ApplyHit(selectedTargetHitBox, Fighter::Local());
}

bool QTEManager::MoveToNextQTE() {
    queuedEnemies.pop_front();
    // Those who waited may have died or gone since they were queued.
    std::erase_if(queuedEnemies, [](const auto& enemy) { return !enemy || enemy->IsDead(); });
    const auto progress = MissionProgressController::Instance();
    if (progress && progress->GetCurrentKills() >= progress->targetsToKill) return false;  // the level is won
    // With nobody waiting, a hunter less than half a second away is taken at once, the first one
    // found and not the nearest. Being in the queue already, he is passed over if PreStart is
    // called for him later.
    if (const auto spawner = SpawnController::Instance(); spawner && queuedEnemies.empty())
        for (const auto& hunter : spawner->GetAllHunters())
            if (const float time = hunter->TimeToQTE(); time > 0 && time < timeToNextQTE && queuedEnemies.empty())
                queuedEnemies.push_back(hunter);
    if (queuedEnemies.empty()) return false;
    SetCurrentEnemy(queuedEnemies.front());
    return true;
}

Sequence QTEManager::Success() {
    const float startView = CameraHolder::Instance()->GetFPSCam()->fieldOfView;
    ShowColours(LutAnimTypes::Normal);
    for (float time = 0; time < successPartTime; time += Passed()) {
        const float part = time / successPartTime;
        // Begins at the 0.3 that Fire has set, so nothing jumps; halfway it is 0.65, and the
        // others are at 0.51.
        TimeManager::SetTimeScale(Timelines::QTEDeath, Blend(0.3f, 1, part));
        TimeManager::SetTimeScale(Timelines::Enemy, Blend(qteEnemySlow, 1, part));
        // Twice the part, so the view is wide again after half the time.
        SetView(EaseBlend(startView, global<Global>().fpsCameraFOV, part * 2));
        if (currentQTEEnemy && currentQTEEnemy->Owner().IsActive()) FollowTarget(0.07f);  // as it falls
        co_await NextFrame();
    }
    RestoreIngame();
}

void QTEManager::RestoreIngame() {
    for (const Timelines timeline : {Timelines::Enemy, Timelines::QTEPart1, Timelines::QTEDeath})
        TimeManager::SetTimeScale(timeline, 1);
    SetView(global<Global>().fpsCameraFOV);
    currentQTEEnemy = nullptr;
    queuedEnemies.clear();
    FPSController::Instance()->DisableAimOverride();
    if (const auto spawner = SpawnController::Instance()) spawner->UnlockOutlines();
    global<Events>().onQTEEnded.Raise();
    // Must stay behind the loop above, which would set the Enemy scale back to 1.
    if (GameController::Instance()->CheckPostQTEMissionProgress())
        TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);  // the level is won
}

Sequence QTEManager::Death() {
    // He fires in any case, but hits only if he tapped enough; then the shot was merely too weak.
    Fire(aimController.GetResult());
    global<GameStatusHolder>().thisMissionQTEResult = -1;
    global<SoundQTEManager::Events>().StartDeathQTEEvent.Raise();
    ShowColours(LutAnimTypes::QTEDeath);
    TimeManager::SetTimeScale(Timelines::QTEPart1, 1);
    // The time limit lets the bite come even if the animal is held up on its way.
    for (float time = 0; time < 0.8f && DistanceToTarget() > biteDistance; time += Passed()) {
        FollowTarget();
        co_await NextFrame();
    }
    ShakeHelper::ShakeCam({0.12f, 0.12f, 0}, 0.4f);
    darkness->FadeTo(1, darkenTime);
    // 0.7 seconds in all: the picture has been dark for half a second when EndGameplay changes the
    // camera.
    co_await Seconds(darkenTime + 0.5f);
    EndGameplay();
}

void QTEManager::EndGameplay() {
    GameStatusHolder& status = global<GameStatusHolder>();
    status.postGameType = PostGameType::QTEDeath;
    status.loseReason = LoseReason::KilledByPredator;
    queuedEnemies.clear();
    SetView(global<Global>().fpsCameraFOV);
    ShowColours(LutAnimTypes::Normal);
    CameraHolder::Instance()->ShowPostgameMapCamera();  // while it is dark
    GameController::Instance()->GoToPostGame();
    darkness->FadeTo(0, 0.6f);
}

Vec3 QTEManager::TargetPlace() const {
    return currentQTEEnemy->properties->GetHitBoxTransform(selectedTargetHitBox)->Position();
}

float QTEManager::DistanceToTarget() const {
    Vec3 way = currentQTEEnemy->properties->GetHitBoxTransform(HitBoxType::HeadShot)->Position() -
               PlayerMoveController::PlayerPosition();
    // Only the way over the ground counts, so a high head doesn't make the animal seem farther
    // off.
    way.y = 0;
    return Length(way);
}

// The rifle fills the right: the attacker stands left of it, head and organ in the picture.
Vec3 QTEManager::LookPoint() const {
    const Vec3 head = currentQTEEnemy->properties->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
    const Vec3 between = Blend(head, TargetPlace(), 0.4f);
    // The cross product points to the right of the line of sight and grows with the distance: 0.65
    // aside at 5 away. So the attacker stands about 7 degrees to the left at any distance.
    return between + Cross({0, 1, 0}, between - PlayerMoveController::PlayerPosition()) * 0.13f;
}

void QTEManager::LookAtTarget(Quat startTurn, float startAngle, float part) {
    const Vec3 target = LookPoint();
    FPSController::Instance()->Rotate(startTurn, target, part);
    const auto hero = HeroAim::Instance();
    // The turn and the tilt are set apart, and only the tilt has limits.
    hero->Aim(Clamp(Blend(startAngle, hero->CalculateAngle(target), part), -28.5f, 24.5f));
}

void QTEManager::FollowTarget(float share) {
    // Starts from the present view each time, so the share is taken of what is still left. With
    // 0.07 a still target is about half reached after ten frames.
    LookAtTarget(FPSController::Instance()->Owner().Rotation(), HeroAim::Instance()->GetAngle(), share);
}

void QTEManager::ResetToDefault() {
    // Comes first, as a Fight left running would go on with no currentQTEEnemy.
    StopAll();
    queuedEnemies.clear();
    currentQTEEnemy = nullptr;
    if (qteGUI) qteGUI->HideGUI();
    if (darkness) darkness->FadeTo(0, 0);
    CameraHolder::ResetGameCamera();
    if (const auto aim = FPSController::Instance()) aim->DisableAimOverride();
    if (const auto weapon = Weapon::Instance()) weapon->Owner().SetActive(true);
}

}
