/*
 * Carries a winning shot from the hero's gun to the result, or back to the hunt. StartKillCam puts
 * away the game's cameras, hangs a marker on the animal and hands it to the sequence with the
 * bullet. That calls KillDino when the bullet arrives, and only there the hit takes effect. Both
 * read the global Shot, so it must stay as it is until then. ShowFppEnd takes the film down, and
 * the pending phase decides whether the scene ends or play goes on.
 */
#include "game/moments/KillCamManager.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/armory/GunPreview.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Phase.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/moments/KillCamSequence.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

namespace game {

DESCRIBE(KillCamManager, Component) {
    FIELDS(killCam);
    OPERATIONS(ShowFppEnd);
}

namespace {

// Seconds until the result, which comes sooner if the animal lies by then.
constexpr float fallTime = 3.2f, sinkTime = 5;

}

void KillCamManager::Created() {
    Level::Current()->film = this;
    global<NavPointEnemyController::Events>().hit.Add(this, [](const NavPointEnemyController::Hit& hit) {
        if (hit.animal.IsDead()) global<Events>().EndKillCamEvent.Raise();
    });
}

void KillCamManager::Enabled() { ResetHandler::Register(*this); }
void KillCamManager::Disabled() { ResetHandler::Unregister(*this); }

bool KillCamManager::IsThirdPersonEnd() {
    const auto level = Level::Current();  // effects are also shown without one
    return level && level->film && level->film->tppKillCam;
}

void KillCamManager::Init() { Level::Current()->cameras->killCamCamera = killCam->killCamCamera; }

void KillCamManager::StartKillCam() {
    const Shot& shot = global<Shot>();
    const DRCHitInfo& hit = *shot.firstHit;
    const auto hero = Level::Current()->player->body;
    const Ref<Object> bulletModel = MakeBullet();
    // Asked before any camera or outline changes, so the short way starts from the player's own
    // view.
    if (!hero->fakeGunPreview || !bulletModel) return HitAtOnce();

    Level::Current()->cameras->DisableGUICam();
    Level::Current()->cameras->HideGameCameras();
    hero->ShowHero();
    ShowSurroundings(false);
    if (const auto colours = SceneLUT::Instance()) colours->SetKillCamLut();
    const Ref<NavPointEnemyController> enemy = hit.drcmObject->enemyController;
    const auto animals = Level::Current()->animals;
    animals->LockOutlines();
    animals->BeginFilm(enemy, true);
    // It hangs on the animal's centre but gets its place from the hit, so the bullet's goal moves
    // along while the bullet is still on its way.
    wound = NewObject("Wound", enemy->dinoCenter);
    wound->SetPosition(hit.hitPoint);
    wound->SetRotation(Quat::Looking(hit.hitNormal));
    killCam->Film(wound, enemy, hero->fakeGunPreview, bulletModel, {this, &KillCamManager::KillDino});
    global<Events>().StartKillCamEvent.Raise();
}

Ref<Object> KillCamManager::MakeBullet() const {
    std::string name = global<GameStatusHolder>().crystalBulletActive ? "CrystalBullet" : "NormalBullet";
    // Only the crystal bullet has a model of its own for water: "CrystalBulletUnderwater". The
    // normal one serves in both. An unknown name gives null, and StartKillCam then does without
    // the film.
    if (Level::IsUnderwater() && name == "CrystalBullet") name += "Underwater";
    const Ref<Object> original = global<Scenes>().FindTemplate(name);
    if (!original) return nullptr;
    return Copy(original, killCam->Owner().FindChild("Bullet"));
}

void KillCamManager::KillDino() {
    // Set before the hit is applied, so that whatever asks IsThirdPersonEnd during the hit already
    // gets true.
    tppKillCam = true;
    TimeManager::SetTimeScale(Timelines::Global, 1);
    Shot shot = global<Shot>();
    shot.firstHit->hitPoint = wound->Position();  // the animal has moved on since the shot
    shot.firstHit->hitNormal = wound->Forward();
    const Ref<NavPointEnemyController> enemy = shot.bestHit->drcmObject->enemyController;
    enemy->ChangeEnemyState(NavPointEnemyController::EnemyState::Death);
    Start(SlowFall());
    global<Events>().BulletHitEvent.Raise();
    enemy->ApplyHit(shot, Level::Current()->player);
    // With the end pending, the result is due after 3.2 on land or 5 under water; else the view
    // goes back after 2.
    if (Phase::IsEndPending()) Level::GoToPostGameDelayed(Level::IsUnderwater() ? sinkTime : fallTime);
    else CallLater(&KillCamManager::ShowFppEnd, 2);  // play goes on
}

// Slowest at the hit; the body comes down with its weight. All others stay slow.
Sequence KillCamManager::SlowFall() {
    // After 0.55 seconds the scale is 0.4 + 0.5 * 0.55 = 0.675. The loop sets it before it asks
    // for the end, so it leaves exactly 0.95 behind.
    constexpr float slowest = 0.4f, fastest = 0.95f, seconds = 1.1f;
    TimeManager::SetTimeScale(Timelines::Enemy, slowest);
    for (float time = 0;; time += FrameTime()) {
        // Which the animal that was hit follows now.
        TimeManager::SetTimeScale(Timelines::QTEDeath, Blend(slowest, fastest, std::min(time / seconds, 1.f)));
        if (time >= seconds) co_return;
        co_await NextFrame();
    }
}

// The slow enemies and the postGameType last only if the end is pending. Otherwise ShowFppEnd
// leads straight to GoOn, which sets both back.
void KillCamManager::HitAtOnce() {
    TimeManager::SetTimeScale(Timelines::Global, 1);
    BulletHelper::DoQuickShot();
    global<GameStatusHolder>().postGameType = PostGameType::CloseWinCam;
    TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);
    if (Phase::IsEndPending()) Level::GoToPostGameDelayed(2.5f);
    else ShowFppEnd();
}

void KillCamManager::ShowSurroundings(bool areShown) { Level::Current()->steps->ShowSurroundings(areShown); }

void KillCamManager::ShowFppEnd() {
    // SlowFall must be over before GoOn sets the QTEDeath scale to 1, or its next frame would
    // overwrite that.
    StopAll();
    ShowSurroundings(true);
    // Comes without a film too, after HitAtOnce; End asks whether there is a bullet model or a
    // target before it destroys them.
    TryDisableKillCam();
    Level::Current()->cameras->RestoreGameCamera();
    Level::Current()->player->body->HideHero();
    Level::Current()->rifle->ShowFPSEnd();
    Level::Current()->animals->EndFilm();
    Phase::IsEndPending() ? EndBeforeHisEyes() : GoOn();
}

void KillCamManager::EndBeforeHisEyes() {
    Level::Current()->rifle->PlayPutDownAnim();
    TimeManager::SetTimeScale(Timelines::Enemy, 0.2f);
    CallLater(&KillCamManager::ShowResult, 1.5f);  // unless it comes sooner anyway
}

void KillCamManager::ShowResult() { Phase::Enter(LevelPhase::Result); }

// Undoes what StartKillCam and KillDino changed: the GUI camera, the locked outlines and the
// slowed timelines. The global scale is touched only if the hunt really begins; a refused phase
// leaves it alone.
void KillCamManager::GoOn() {
    tppKillCam = false;
    global<GameStatusHolder>().postGameType = PostGameType::Undefined;
    Level::Current()->cameras->EnableGUICam();
    Level::Current()->animals->UnlockOutlines();
    TimeManager::SetTimeScale(Timelines::Enemy, 1);
    TimeManager::SetTimeScale(Timelines::QTEDeath, 1);
    if (Phase::Enter(LevelPhase::Hunt)) TimeManager::SetTimeScale(Timelines::Global, 1);
}

void KillCamManager::TryDisableKillCam() { killCam->End(); }

void KillCamManager::ResetToDefault() {
    // Drops a ShowFppEnd or ShowResult that still waits, which would otherwise change cameras or
    // phase after the reset.
    CancelCalls();
    StopAll();
    tppKillCam = false;
    TryDisableKillCam();
}

}
