/*
 * Runs the close fight from an animal's attack until the player is back in the hunt or dead.
 * PreStart queues attackers and starts the coroutine Fight for the first; this turns him, brings
 * the attacker in, counts taps and shoots, then goes on to Success, Death or the next in the
 * queue. The coroutines set time scales, camera, colours and GUI frame by frame, so whatever ends
 * the fight has to put the game back in order: RestoreIngame, EndGameplay or ResetToDefault.
 * SetCurrentEnemy must come before the steps, as they use currentQTEEnemy without asking.
 */
#include "game/moments/QTEManager.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "engine/input/Input.h"
#include "game/armory/GunPreview.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/audiovisual/SoundManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyLunge.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/HitBoxes.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Global.h"
#include "game/foundation/Lists.h"
#include "game/foundation/Phase.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCS.h"
#include "game/moments/FightPlaces.h"
#include "game/moments/QTECamera.h"
#include "game/moments/QTEGui.h"
#include "game/moments/SoundQTEManager.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponEffects.h"

#include <cmath>
#include <utility>

namespace game {

DESCRIBE(QTEConfiguration) {
    FIELDS(prePartTime, zoomedPrePartTime, newQTEPreparationTime, readingTime, part1Time, notEnoughDmgPartTime,
           successPartTime, successNextQteTime, deathTime, forceCurve);
}

DESCRIBE(QTEManager, Component) {
    FIELDS(qteGUI, darkness, view, throat, qteConfig);
    OPERATIONS(Lose, QTEButtonTap);
}

namespace {

constexpr float qteEnemySlow = 0.02f;  // of all others
constexpr float timeToNextQTE = 0.5f;  // who is so near fights next
constexpr float turnTime = 0.35f;      // until the player faces the attacker
constexpr float longestRun = 1.5f;
constexpr float slowFall = 0.3f;  // of the beaten one, at first
constexpr float slowTime = 0.6f;  // seconds until it falls at its own pace

float Passed() { return TimeManager::GetDeltaTime(Timelines::Global); }
// Reaches 1 after slowTime and stays there: from 0.3, it is 0.65 after 0.3 seconds.
float SpeedAfterShot(float atFirst, float seconds) { return Blend(atFirst, 1, std::min(seconds / slowTime, 1.f)); }

bool IsTaught() { return global<Lesson>().teachesFight && Level::Current()->fight->QtePossibleToWin(); }

// The lesson's own fight is the first that he wins.
bool IsNewToFights() {
    constexpr int enough = 3;
    return PlayerData::Prefs().totalQteWon < enough && !IsTaught();
}

bool IsLevelWon() { return Level::Current()->progress->IsObjectiveReached(); }
bool IsLost() { return global<GameStatusHolder>().thisMissionQTEResult < 0; }

void SetView(float degrees) { Level::Current()->cameras->SetFPSCamFov(degrees); }

void ShowColours(LutAnimTypes type) {
    const auto colours = SceneLUT::Instance();
    if (!colours) return;
    colours->ChangeCurrentLut(type);
    colours->EndBlendAnimCurrent(0);
}

// The colours are those of the first type, while the seconds are set for asFastAs: Death passes
// the same one there whichever colours it shows beside the hero.
void BlendColours(LutAnimTypes to, float seconds, LutAnimTypes asFastAs) {
    const auto colours = SceneLUT::Instance();
    if (!colours) return;
    colours->PrepareLut(to);
    colours->SetBlendTime(asFastAs, seconds);
}
void BlendColours(LutAnimTypes to, float seconds) { BlendColours(to, seconds, to); }

}

void QTEManager::Created() {
    Level::Current()->fight = this;
    // RestoreIngame and EndGameplay clear isFighting before they enter their phase; otherwise this
    // would run ResetToDefault in the middle of them.
    global<Phase>().onEntered.Add(this, [this] {
        if (isFighting && !IsActive()) ResetToDefault();  // the level has gone on without its end
    });
}
void QTEManager::Enabled() { ResetHandler::Register(*this); }
void QTEManager::Disabled() { ResetHandler::Unregister(*this); }

void QTEManager::Init() { ResetToDefault(); }

bool QTEManager::IsActive() { return Phase::Now() == LevelPhase::CloseFight; }

// Keeps hasty taps from doing something else after the fight: RestoreIngame starts the pause, and
// a new press of a tapping key within it starts it again. With an end at 10.0 seconds and a press
// at 10.3, such keys are taken until 10.65.
bool QTEManager::TakesKey(const std::string& key) {
    constexpr double pause = 0.35;  // seconds, by which he shows that he means something else
    const double now = global<Clock>().realTime;
    const auto fight = Level::Current()->fight;
    if (now > fight->lastTap + pause || std::ranges::find(QTEGui::keys, key) == std::end(QTEGui::keys)) return false;
    if (global<Input>().WentDown(key)) fight->lastTap = now;
    return true;
}

// An enemy already in the queue is left alone. The front of the queue is the attacker being
// fought, and later ones wait behind it in the order in which they came.
void QTEManager::PreStart(const Ref<NavPointEnemyController>& enemy) {
    if (std::ranges::find(queuedEnemies, enemy) != queuedEnemies.end()) return;
    queuedEnemies.push_back(enemy);
    if (isFighting) {
        enemy->ChangeEnemyState(NavPointEnemyController::EnemyState::QTEQueued);
        enemy->SetTime(Timelines::Enemy, 0);
        // Before the fight's own camera is on, the newcomer can stay where it is; Approach moves
        // the waiting ones when it switches the camera.
        if (currentQTEEnemy && view->lens->IsEnabled()) PutAside(*enemy, *currentQTEEnemy);
        return;
    }
    isFighting = true;
    Level::Current()->animals->LockOutlines();
    const auto weapon = Level::Current()->rifle;
    // Has to be read before ResetWeaponState and ForceIdle, as the scope decides which way in
    // Fight takes.
    const bool fromScope = weapon->Scope() != ScopeState::Closed;
    global<Events>().onQTEStarted.Raise();
    weapon->ResetWeaponState();
    weapon->ForceIdle();
    Level::Current()->aim->EnableAimOverride();
    // At 0.02 the other animals live through a fiftieth of a second while one second passes.
    TimeManager::SetTimeScale(Timelines::Enemy, qteEnemySlow);
    SetCurrentEnemy(enemy);
    Start(Fight(fromScope));
}

void QTEManager::SetCurrentEnemy(const Ref<NavPointEnemyController>& enemy) {
    currentQTEEnemy = enemy;
    enemy->isNextQteDino = false;
    enemy->walk.move = Walk::Move::ToPlayer;  // it may have been running past him
    // Approach left this timeline at 0 for the attacker before; the next one has to move again.
    TimeManager::SetTimeScale(Timelines::QTEPart1, 1);
    enemy->ChangeEnemyState(NavPointEnemyController::EnemyState::QTEPart1);

    const GameMissionData* mission = Level::Mission();
    // A mission that asks for a certain place keeps it, even where a shot there can't kill; a
    // zombie takes the brain whatever the mission says. Without a mission, or with one for any hit
    // or the body, PickOrgan chooses.
    selectedTargetHitBox = mission ? mission->killType : HitBoxType::Any;
    if (enemy->stats.IsZombie()) selectedTargetHitBox = HitBoxType::BrainShot;
    else if (selectedTargetHitBox == HitBoxType::Any || selectedTargetHitBox == HitBoxType::BodyShot)
        selectedTargetHitBox = PickOrgan();
    if (const auto sounds = SoundQTEManager::Instance()) sounds->Init(*enemy->voice);
    qteGUI->EnableHPBar(*enemy);
    if (!QtePossibleToWin()) qteGUI->ShowQteGUI(false);  // at once: else he looks for a key
}

// Any where a shot kills; without such a place, any.
HitBoxType QTEManager::PickOrgan() const {
    std::vector<HitBoxType> organs{HitBoxType::BrainShot, HitBoxType::HeartShot, HitBoxType::LungShot};
    const auto withstands = [this](HitBoxType organ) { return !CanKill(organ); };
    // With brain and heart deadly and lungs not, the lungs drop out. If none is deadly, the three
    // stay, since an empty list would leave GetRandom nothing to choose from.
    if (!std::ranges::all_of(organs, withstands)) std::erase_if(organs, withstands);
    return GetRandom(organs);
}

bool QTEManager::CanKill(HitBoxType organ) const {
    return currentQTEEnemy->health.EndsWith(
        HitBoxes::CalculateDamage(*currentQTEEnemy, organ, Level::Current()->player));
}

// Without an attacker the answer is yes, so a caller outside a fight isn't told of a hopeless one.
// It is worked out anew at each call, not stored when the fight begins.
bool QTEManager::QtePossibleToWin() const { return !currentQTEEnemy || CanKill(selectedTargetHitBox); }

bool QTEManager::IsAttackerThere() const { return currentQTEEnemy && currentQTEEnemy->Owner().IsActive(); }

// Whoever takes the animals away ends the fight too, unless it is lost already.
void QTEManager::Frame() {
    // In a lost fight Death is left to run to its end, where EndGameplay takes over.
    if (!isFighting || IsAttackerThere() || IsLost()) return;
    // The coroutine stops first, as it would otherwise go on with an attacker that is gone;
    // Part1Ended is raised here in its stead.
    StopAll();
    global<SoundQTEManager::Events>().Part1Ended.Raise();
    SwitchCamera(false);
    ShowColours(LutAnimTypes::Normal);
    RestoreIngame();
}

Sequence QTEManager::Fight(bool fromScope) {
    if (fromScope) SoundManager::Play("GlassRing");
    else co_await TurnToAttacker();
    global<SoundQTEManager::Events>().OnQTEStarted.Raise();  // it is there: until now he heard it alone
    const float length = fromScope ? qteConfig.zoomedPrePartTime : qteConfig.prePartTime;
    co_await Approach(fromScope ? "FightInScope" : "FightIn", length);
    ++dinoSetAmount;
    if (QtePossibleToWin()) Lesson::Tell(Happened::Attacked);
    for (;;) {
        co_await TapPhase();
        // Skipped when the taps sufficed or the organ isn't deadly. Outside the lesson one try is
        // all he has; in it dinoSetAmount grows with each try, and Struggle makes a tap worth more
        // until he succeeds.
        while (!aimController.GetResult() && QtePossibleToWin()) {
            global<Events>().onTooFewTaps.Raise();
            if (!IsTaught()) break;  // the lesson's fight can't be lost
            ++dinoSetAmount;
            qteGUI->HideMarks();  // the lesson's words would point at a button that still fades
            co_await Until(&TimeManager::IsGlobalTimeActive);  // it stays before his eyes while he reads
            co_await Approach("FightNext", qteConfig.newQTEPreparationTime);
            co_await TapPhase();
        }
        global<SoundQTEManager::Events>().Part1Ended.Raise();
        // The shot hits here though it can't kill: Hit shows the wound and returns before a win is
        // counted.
        if (!QtePossibleToWin()) co_return co_await Death(LutAnimTypes::QTEPart2SuccessQteCam, true);
        if (!aimController.GetResult()) co_return co_await Death(LutAnimTypes::QTEFailQteCam, false);
        Fire(true);
        if (!MoveToNextQTE()) co_return co_await Success();
        qteGUI->HideGUI();
        for (float time = 0; time < qteConfig.successNextQteTime; time += Passed()) {
            TimeManager::SetTimeScale(Timelines::QTEDeath, SpeedAfterShot(slowFall, time));
            BlendColours(LutAnimTypes::QTEPart2SuccessQteCam, time);
            view->Show("FightWon", time);
            co_await NextFrame();
        }
        // The beaten one is moved while currentQTEEnemy still points to it. MoveToNextQTE returned
        // true, so the queue has a front for the line after.
        if (currentQTEEnemy) PutAside(*currentQTEEnemy, *currentQTEEnemy, 180);  // the beaten one
        SetCurrentEnemy(queuedEnemies.front());
        global<SoundQTEManager::Events>().OnQTEStarted.Raise();
        co_await Approach("FightNext", qteConfig.newQTEPreparationTime);
    }
}

// With his own eyes, while it runs up and the day darkens.
Sequence QTEManager::TurnToAttacker() {
    Level::Current()->cameras->RestoreGameCamera();
    currentQTEEnemy->voice->PlayAlarmSound();  // from where it comes
    // Taken before the loop, because LookAtTarget blends from the start in each frame; blending
    // from the already turned view would spoil the easing.
    const Quat startTurn = Level::Current()->aim->Owner().Rotation();
    const float startAngle = Level::Current()->player->body->GetAngle();
    const auto colours = SceneLUT::Instance();
    for (float time = 0; time < longestRun; time += Passed()) {
        if (colours) {
            colours->PrepareLut(LutAnimTypes::QTE);
            colours->SetBlendAmount(time / longestRun);
        }
        LookAtTarget(startTurn, startAngle, EaseBlend(0, 1, time / turnTime));
        // A longer animal ends the run from further away: one of length 2 at 5.6, one of length 5
        // at 6.5. The turn is finished by then, and longestRun limits the wait for one that
        // doesn't come near.
        if (time > turnTime && DistanceToTarget() < 5 + 0.3f * currentQTEEnemy->length) break;
        co_await NextFrame();
    }
}

Sequence QTEManager::Approach(std::string wayIn, float length) {
    const bool isNext = wayIn == "FightNext";
    const Vec3 toAttacker = currentQTEEnemy->Owner().Position() - PlayerMoveController::PlayerPosition();
    // A next attacker comes from ahead of the fight's camera, so the view needn't be turned by
    // Face below; the first keeps the direction from which it ran up.
    PutBeforePlayer(*currentQTEEnemy, isNext ? view->Owner().Forward() * 100 : toAttacker);
    // The lunge begins before the view is switched on, since Enable needs its head length, and the
    // game's cameras are hidden after that.
    const auto lunge = EnemyLunge::Of(*currentQTEEnemy);
    lunge->Begin(view->mouth, throat);
    view->Enable(lunge->HeadLength());
    if (!isNext) view->Face(currentQTEEnemy->Owner().Position());
    SwitchCamera(true);
    for (const auto& waiting : queuedEnemies)
        if (waiting && waiting != currentQTEEnemy) PutAside(*waiting, *currentQTEEnemy);
    ShowColours(LutAnimTypes::QTE);
    currentQTEEnemy->enemyAnimator->PlayAnimAtTime("Attack", 0.15f, 0);
    for (float time = 0; time < length; time += Passed()) {
        // The attacker slows from 0.85 to a stop, while the lunge closes the gap in the time still
        // left: Close gets the whole length at first and nearly 0 at the end.
        TimeManager::SetTimeScale(Timelines::QTEPart1, EaseBlend(0.85f, 0, time / length));
        view->Show(wayIn, time);
        view->Follow(LookPoint());
        lunge->Close(length - time);
        FollowTarget();
        co_await NextFrame();
    }
    TimeManager::SetTimeScale(Timelines::QTEPart1, 0);  // from now on it moves at its own slow pace
}

Sequence QTEManager::TapPhase() {
    const bool canBeWon = QtePossibleToWin();
    taps = 0;
    aimController.Setup(*currentQTEEnemy, canBeWon);
    qteGUI->ShowQteGUI(canBeWon, canBeWon && IsNewToFights());
    qteGUI->Surround(currentQTEEnemy->body->GetHitBoxTransform(selectedTargetHitBox), view->lens);
    if (canBeWon) qteGUI->ShowTapButtonGUI();

    // The part stays 0 and the ring doesn't drain, so he loses nothing by reading. The tap that
    // ends the wait already counts, and without one the phase begins after readingTime.
    if (canBeWon && IsNewToFights())  // he has to read what to do: time waits for his first tap
        for (float time = 0; time < qteConfig.readingTime && !Struggle(0, false); time += Passed())
            co_await NextFrame();
    global<SoundQTEManager::Events>().OnPart1Started.Raise();
    const float length = canBeWon ? qteConfig.part1Time : qteConfig.notEnoughDmgPartTime;
    for (float time = 0; time < length; time += Passed()) {
        Struggle(time / length, true);
        co_await NextFrame();
    }
    qteGUI->FadeGUI(!canBeWon || !aimController.GetResult());
}

// A frame of taps, when that part of their time has passed; whether there were any.
bool QTEManager::Struggle(float part, bool ringDrains) {
    const auto lunge = EnemyLunge::Of(*currentQTEEnemy);
    const int worth = IsTaught() ? dinoSetAmount : 1;  // in the lesson each new try is easier
    // The movement is spread over the phase however long that lasts: with a part1Time of 3
    // seconds, the middle of the phase shows second 1.5, even in a hopeless fight of another
    // length.
    view->Show("FightTaps", part * qteConfig.part1Time);
    view->Follow(LookPoint());
    lunge->Close(0);
    FollowTarget();
    // While time stands still neither source is read, so what has gathered in taps waits for the
    // next frame that moves. At worth 2, one tap from the GUI and one in taps make 4.
    const int counted = Passed() > 0 ? worth * (qteGUI->TakeTaps() + std::exchange(taps, 0)) : 0;
    for (int i = 0; i < counted; ++i) {
        aimController.AddProgress();
        view->Jolt();
        lunge->Knock();
        qteGUI->Beat();
        SoundManager::Tick("Struggle");
    }
    // The drain depends on how full the ring is. It comes after the taps and before the GUI is
    // set, so the ring shows the progress that TapPhase goes by.
    aimController.Update(Passed(), ringDrains ? qteConfig.forceCurve.At(aimController.GetProgress()) : 0);
    qteGUI->SetProgress(aimController.GetProgress(), aimController.GetPassProgress());
    qteGUI->SetTimeLeft(part);
    return counted > 0;
}

void QTEManager::SwitchCamera(bool isBeside) {
    const auto hero = Level::Current()->player->body;
    Level::Current()->steps->ShowSurroundings(!isBeside);
    if (isBeside) {
        Level::Current()->cameras->HideGameCameras();
        hero->ShowHero();
    } else {
        view->Disable();
        qteGUI->HideGUI();
        hero->HideHero();
        SetView(global<Global>().fpsCameraFOV);
        Level::Current()->cameras->RestoreGameCamera();
    }
}

void QTEManager::Fire(bool hits) {
    const auto weapon = Level::Current()->rifle;
    const auto gun = Level::Current()->player->body->fakeGunPreview;
    weapon->Effects()->PlayShootSound();
    gun->SpawnQTEParticles();
    if (hits) Hit(gun->barrelEnd->Position());
    weapon->QTEShoot();  // only now: a crystal bullet is used up
}

void QTEManager::Hit(Vec3 from) {
    currentQTEEnemy->voice->PlayHitSound();
    const Vec3 way = Normalized(TargetPlace() - from);
    auto wound = DRCS::RayCast(DRCRay(from, way), global<Global>().qteRayLenght, true);
    if (wound && wound->drcmObject) {  // walls don't bleed
        wound->hitNormal = way;        // with the bullet: towards the eye it would fill the picture
        currentQTEEnemy->body->ShowHitParticles(*wound);
    }
    if (!QtePossibleToWin()) return;  // it comes on

    GameStatusHolder& status = global<GameStatusHolder>();
    status.SetMissionQTEOccurence(status.GetMissionQTEOccurence() + 1);
    status.thisMissionQTEResult = 1;
    ++PlayerData::Prefs().totalQteWon;
    ++PlayerData::Prefs().totalShots;
    global<SoundQTEManager::Events>().onSilence.Raise(0.12f, 0.3f);  // the shot has deafened him
    currentQTEEnemy->ChangeEnemyState(NavPointEnemyController::EnemyState::Death);
    TimeManager::SetTimeScale(Timelines::QTEDeath, slowFall);
    currentQTEEnemy->ApplyBullet(selectedTargetHitBox, Level::Current()->player);
    qteGUI->UpdateHP(0);
}

bool QTEManager::MoveToNextQTE() {
    // Takes the beaten one off the front. Others may have died or vanished while they waited.
    queuedEnemies.pop_front();
    std::erase_if(queuedEnemies, [](const auto& enemy) { return !enemy || enemy->IsDead(); });
    // Asked before the queue is looked at: once the objective is reached, waiting attackers are
    // left to RestoreIngame.
    if (IsLevelWon()) return false;
    if (!queuedEnemies.empty()) return true;
    // Finds the hunter that would attack soonest: of the times 0.4, 0.2 and 0 it takes 0.2, as 0
    // or less is left out. A nearer one replaces the queue, so at most one remains.
    float soonest = timeToNextQTE;
    for (const auto& hunter : Level::Current()->animals->GetAllHunters())
        if (const float time = hunter->TimeToQTE(); time > 0 && time < soonest) {
            soonest = time;
            queuedEnemies = {hunter};
        }
    return !queuedEnemies.empty();
}

// He is back in play as soon as he sees with his own eyes; only the colours of the fight still fade.
Sequence QTEManager::Success() {
    bool isBreathHeld = true;
    float time = 0;
    // The time is declared outside the loop because the one after RestoreIngame goes on counting
    // from it.
    for (; time < qteConfig.successPartTime; time += Passed()) {
        TimeManager::SetTimeScale(Timelines::QTEDeath, SpeedAfterShot(slowFall, time));
        TimeManager::SetTimeScale(Timelines::Enemy, SpeedAfterShot(qteEnemySlow, time));
        if (time > 0.5f && std::exchange(isBreathHeld, false)) SoundManager::Play("BreathOut");
        BlendColours(LutAnimTypes::QTEPart2SuccessQteCam, time);
        view->Show("FightWon", time);
        if (IsAttackerThere()) view->Follow(LookPoint());
        co_await NextFrame();
    }
    SwitchCamera(false);
    Level::Current()->rifle->Effects()->ReparentParticles(
        Level::Current()->player->body->fakeGunPreview->TakeQTEParticles());
    Level::Current()->rifle->QTEAfterShot();
    ShowColours(LutAnimTypes::Normal);
    if (currentQTEEnemy) {
        LayBeforePlayer(*currentQTEEnemy, view->Owner().Forward());
        FollowTarget(1);
    }
    RestoreIngame();

    const auto colours = SceneLUT::Instance();
    // Stops as soon as a new fight begins, since that sets the colours itself.
    for (; colours && !isFighting && time < colours->qtePart2SuccessLutSettings.Time(); time += Passed()) {
        BlendColours(LutAnimTypes::QTEPart2SuccessGameCam, time);
        co_await NextFrame();
    }
    if (colours && !isFighting) colours->EndBlendAnimCurrent(0);
}

void QTEManager::RestoreIngame() {
    for (const Timelines timeline : {Timelines::Enemy, Timelines::QTEPart1, Timelines::QTEDeath})
        TimeManager::SetTimeScale(timeline, 1);
    SetView(global<Global>().fpsCameraFOV);
    currentQTEEnemy = nullptr;
    isFighting = false;
    // Emptied before the newcomers are announced below, since PreStart ignores an enemy that is
    // still in the queue.
    const auto newcomers = std::exchange(queuedEnemies, {});  // while the beaten one fell
    Level::Current()->aim->DisableAimOverride();
    Level::Current()->animals->UnlockOutlines();
    lastTap = global<Clock>().realTime;
    Level::Current()->rifle->QTEEnded();
    global<Events>().onQTEEnded.Raise();
    Phase::Enter(LevelPhase::Hunt);
    if (Level::Current()->progress->CheckEnd()) TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);  // the level is won
    for (const auto& enemy : newcomers)
        if (enemy && enemy->Owner().IsActive() && !enemy->IsDead()) global<Level::Events>().onAttack.Raise(enemy);
}

void QTEManager::Lose() {
    // He can't lose twice, before the fight's view is on, or to an attacker that is already dead.
    if (IsLost() || !view->lens->IsEnabled() || !currentQTEEnemy || currentQTEEnemy->IsDead()) return;
    // Fight has to stop first, or its loop would run on beside Death.
    StopAll();
    qteGUI->FadeGUI(true);
    global<SoundQTEManager::Events>().Part1Ended.Raise();
    Start(Death(LutAnimTypes::QTEPart2SuccessQteCam, false));
}

Sequence QTEManager::Death(LutAnimTypes beside, bool hits) {
    // Set before anything else: from here on Frame and Lose leave the fight alone.
    global<GameStatusHolder>().thisMissionQTEResult = -1;
    Fire(hits);  // its flash is what is seen first
    global<SoundQTEManager::Events>().StartDeathQTEEvent.Raise();
    // The attacker's timeline stood still during the taps and now runs at full speed again.
    TimeManager::SetTimeScale(Timelines::QTEPart1, 1);
    const auto lunge = EnemyLunge::Of(*currentQTEEnemy);
    constexpr float overwhelmed = 0.28f;  // seconds until the picture is that of his own eyes
    constexpr float fallen = 0.45f;       // until he hears nothing more of it
    global<SoundQTEManager::Events>().onSilence.Raise(fallen, 2);
    bool isBeside = true;
    for (float time = 0; time < qteConfig.deathTime; time += Passed()) {
        if (isBeside && time >= overwhelmed) {
            isBeside = false;
            Level::Current()->player->body->HideHero();
            qteGUI->HideGUI();
            view->SeeWithOwnEyes();
            ShowColours(beside);
        }
        view->Show("FightLost", time);
        if (isBeside) BlendColours(beside, time, LutAnimTypes::QTEFailQteCam);
        else BlendColours(LutAnimTypes::QTEFailDeathCam, time - overwhelmed);
        // It darkens from 0.28 seconds on: half at 0.63, wholly at 0.98.
        darkness->FadeTo(Clamp((time - overwhelmed) / 0.7f, 0, 1), 0);  // no further in a pause
        if (IsAttackerThere()) {
            view->Follow(isBeside ? LookPoint() : lunge->HeadPlace());
            lunge->Close(0.1f);
        }
        co_await NextFrame();
    }
    // Makes the darkness full even when deathTime ends before the blend above is through.
    darkness->FadeTo(1, 0);
    lunge->End();
    co_await TimeWait(Timelines::Global, 1.3f);  // until his heart is heard
    EndGameplay();
}

void QTEManager::EndGameplay() {
    GameStatusHolder& status = global<GameStatusHolder>();
    status.postGameType = PostGameType::QTEDeath;
    status.loseReason = LoseReason::KilledByPredator;
    isFighting = false;
    queuedEnemies.clear();
    global<Level::Events>().onDecided.Raise();
    SwitchCamera(false);
    ShowColours(LutAnimTypes::Normal);
    Level::Current()->cameras->ShowPostgameMapCamera();  // while it is dark
    Phase::Enter(LevelPhase::Result);
    darkness->FadeTo(0, 0.6f);
}

Vec3 QTEManager::TargetPlace() const {
    return currentQTEEnemy->body->GetHitBoxTransform(selectedTargetHitBox)->Position();
}

float QTEManager::DistanceToTarget() const {
    Vec3 way = currentQTEEnemy->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position() -
               PlayerMoveController::PlayerPosition();
    // Height doesn't count: an animal 3 across, 4 along and 2 below is 5 away.
    way.y = 0;
    return Length(way);
}

// Between head and organ. With his own eyes the rifle fills the right: the attacker stands left of it.
Vec3 QTEManager::LookPoint() const {
    const Vec3 head = currentQTEEnemy->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
    if (view->lens->IsEnabled()) return Blend(head, TargetPlace(), 0.2f);
    const Vec3 between = Blend(head, TargetPlace(), 0.4f);
    // The shift grows with the level distance, so the angle to the attacker stays the same as it
    // comes nearer: 10 away it is 1.3, 5 away 0.65.
    return between + Cross({0, 1, 0}, between - PlayerMoveController::PlayerPosition()) * 0.13f;
}

// The part is applied to fixed start values, so view and body turn in step and a repeated call
// adds nothing; the body stops where it can't bend further.
void QTEManager::LookAtTarget(Quat startTurn, float startAngle, float part) {
    const Vec3 target = LookPoint();
    Level::Current()->aim->Rotate(startTurn, target, part);
    const auto hero = Level::Current()->player->body;
    hero->Aim(hero->AsFarAsItBends(Blend(startAngle, hero->CalculateAngle(target), part)));
}

void QTEManager::FollowTarget(float share) { Level::Current()->aim->LookTowards(LookPoint(), share); }

// Doesn't rely on a fight being on: Init calls it beforehand, and the handler in Created in the
// middle of one. StopAll comes first, so that no coroutine sets view, colours or time after they
// are put back. View, GUI, darkness, colours and rifle are tested, as they may be absent.
void QTEManager::ResetToDefault() {
    StopAll();
    global<SoundQTEManager::Events>().Part1Ended.Raise();
    isFighting = false;
    queuedEnemies.clear();
    currentQTEEnemy = nullptr;
    if (view) view->Disable();
    if (qteGUI) qteGUI->HideGUI();
    if (darkness) darkness->FadeTo(0, 0);
    if (const auto colours = SceneLUT::Instance()) colours->ResetToDefault();
    Level::Current()->cameras->ResetGameCamera();
    Level::Current()->aim->DisableAimOverride();
    if (const auto weapon = Level::Current()->rifle) weapon->Owner().SetActive(true);
}

}
