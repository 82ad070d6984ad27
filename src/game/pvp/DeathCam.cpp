// Who is taken down sees who it was: his view turns there and comes nearer.
#include "engine/core/Curve.h"
#include "game/level/Level.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/Roster.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"

namespace game {

// Works by events while it is enabled: the local player's death starts the turn, his next spawn
// stops it and gives him back his aim. The turn runs as a sequence over many frames.
class DeathCam : public Component {
protected:
    void Enabled() override {
        global<GameEvents>().onKill.Add(this, &DeathCam::OnKill);
        global<GameEvents>().onEnemySpawn.Add(this, &DeathCam::OnEnemySpawn);
        global<GameEvents>().onGameEnded.Add(this, &DeathCam::StopAll);  // his view stays where it is
    }
    void Disabled() override {
        global<GameEvents>().onKill.Remove(this, &DeathCam::OnKill);
        global<GameEvents>().onEnemySpawn.Remove(this, &DeathCam::OnEnemySpawn);
        global<GameEvents>().onGameEnded.Remove(this, &DeathCam::StopAll);
    }

private:
    static bool IsPlayer(int id) { return id == PvPPlayer::Local()->GetMultiPlayerID(); }

    void OnKill(int killer, int victim, float, DamageType) {
        if (IsPlayer(victim)) Start(RotateTowardsKiller(killer));
    }
    void OnEnemySpawn(int id) {
        if (!IsPlayer(id)) return;
        // Before the override is lifted: a turn still waiting in its delay would otherwise switch
        // it on again after the spawn.
        StopAll();
        // The turn ends without lifting the override itself, so the view stays on the killer until
        // this call.
        Level::Current()->aim->DisableAimOverride();
    }

    Sequence RotateTowardsKiller(int killerId) {
        const auto killer = global<Roster>().GetPlayer(killerId);
        const auto view = Level::Current()->aim;
        const auto hero = Level::Current()->player->body;
        const auto cameras = Level::Current()->cameras;
        // Without a killer in the roster, or without his figure, the view is left alone.
        if (!killer || !killer->playerInterface) co_return;
        // Taken once, before the delay: the view turns to where the killer was then, even if he
        // moves on.
        const Vec3 chest = killer->playerInterface->Position() + Vec3{0, 1.3f, 0};
        // Every frame blends from these fixed starts, not from the frame before, so the turn
        // follows the curve at any frame rate.
        const Quat startRotation = view->Owner().Rotation();
        const float startAngle = hero->GetAngle();
        co_await Seconds(delay);
        // Read after the delay, so a zoom that changed meanwhile is the one the blend starts from.
        const float fov = cameras->GetFPSCam()->fieldOfView;
        view->EnableAimOverride();
        for (float time = 0;; time += FrameTime()) {
            // Held at 1 past the end, so the last round lands on the target: with frames of 0.4 s
            // the times are 0, 0.4, 0.8 and 1.2, the last counting as 1. An aimTime of 0 goes
            // straight to 1 without the division.
            const float part = aimCurve.At(time < aimTime ? time / aimTime : 1);
            view->Rotate(startRotation, chest, part);
            hero->Aim(EaseBlend(startAngle, hero->CalculateAngle(chest), part));
            cameras->SetFPSCamFov(Blend(fov, deathFov, part));
            // Asked only after the view has been set, or the final position would be missed.
            if (time >= aimTime) co_return;
            co_await NextFrame();
        }
    }

    Curve aimCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};  // part of the turn, over that of its time
    float delay = 0.5f, aimTime = 1;               // seconds
    float deathFov = 35;                           // degrees
    DESCRIBED(DeathCam)
};

DESCRIBE(DeathCam, Component) { FIELDS(aimCurve, delay, aimTime, deathFov); }

}
