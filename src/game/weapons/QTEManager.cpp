#include "game/weapons/QTEManager.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/level/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/PlayerMoveController.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/SoundQTEManager.h"
#include "game/weapons/Weapon.h"

namespace game {

DESCRIBE(QTEManager, Component) {
    FIELDS(darkness);
    UNSAVED(qteActive);
}

namespace {

constexpr float turnTime = 0.35f;     // seconds until the player faces the attacker
constexpr float biteDistance = 2.5f;  // metres before its body
constexpr float longestRun = 3;       // seconds
constexpr float darkenTime = 0.25f;

}

void QTEManager::Enabled() { ResetHandler::Register(*this); }
void QTEManager::Disabled() { ResetHandler::Unregister(*this); }

void QTEManager::Init() { ResetToDefault(); }

bool QTEManager::IsActive() {
    const auto manager = Instance();
    return manager && manager->qteActive;
}

void QTEManager::PreStart(const Ref<NavPointEnemyController>& enemy) {
    if (qteActive) return;  // one bite is enough
    qteActive = true;
    if (const auto spawner = SpawnController::Instance()) spawner->LockOutlines();
    enemy->PrepareForQTE();
    global<Events>().onQTEStarted.Raise();
    global<SoundQTEManager::Events>().OnQTEStarted.Raise();
    if (const auto weapon = Weapon::Instance()) {
        if (weapon->IsZoomed() || weapon->WantsZoom()) weapon->ResetForQTE();
        else weapon->ForceIdle();
    }
    Start(Attack(enemy));
}

Sequence QTEManager::Attack(Ref<NavPointEnemyController> enemy) {
    const auto aim = FPSController::Instance();
    const auto hero = HeroAim::Instance();
    aim->EnableAimOverride();
    const Quat startTurn = aim->Owner().Rotation();
    const float startAngle = hero ? hero->GetAngle() : 0;
    for (float time = 0; time < longestRun; time += FrameTime()) {
        const Vec3 head = enemy->properties->GetHitBoxTransform(HitBoxType::HeadShot)->Position();
        const float turned = EaseBlend(0, 1, time / turnTime);
        aim->Rotate(startTurn, head, turned);
        if (hero) hero->Aim(Clamp(Blend(startAngle, hero->CalculateAngle(head), turned), -28.5f, 24.5f));
        Vec3 way = head - PlayerMoveController::PlayerPosition();
        way.y = 0;
        if (turned >= 1 && Length(way) < biteDistance) break;
        co_await NextFrame();
    }
    global<SoundQTEManager::Events>().Part1Ended.Raise();
    global<SoundQTEManager::Events>().StartDeathQTEEvent.Raise();
    darkness->FadeTo(1, darkenTime);
    co_await Seconds(darkenTime + 0.5f);
    EndGameplay();
}

void QTEManager::EndGameplay() {
    GameStatusHolder& status = global<GameStatusHolder>();
    status.postGameType = PostGameType::QTEDeath;
    status.loseReason = LoseReason::KilledByPredator;
    qteActive = false;
    const auto hub = GameController::Instance();
    if (hub && hub->TryGoToPostGame(false, 0)) {
        hub->backActionEnabled = false;
        CameraHolder::Instance()->ShowPostgameMapCamera();  // while it is dark
    }
    darkness->FadeTo(0, 0.6f);
}

void QTEManager::ResetToDefault() {
    StopAll();
    qteActive = false;
    if (darkness) darkness->FadeTo(0, 0);
    CameraHolder::ResetGameCamera();
    CameraHolder::HideDeathCam();
    if (const auto aim = FPSController::Instance()) aim->DisableAimOverride();
    if (const auto weapon = Weapon::Instance()) weapon->Owner().SetActive(true);
}

}
