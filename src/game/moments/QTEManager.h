// The close fight with an animal that has reached the player. It runs up, then time nearly stands still: who taps the
// ring full in time shoots it, else it bites and the level is lost. Others that arrive meanwhile wait and come next.
#pragma once

#include "engine/core/Curve.h"
#include "engine/core/SharedEvent.h"
#include "game/foundation/ResetHandler.h"
#include "game/moments/QTEAimController.h"

#include <deque>

namespace engine {
class Graphic;
}

namespace game {

enum class HitBoxType;
enum class LutAnimTypes;
class NavPointEnemyController;
class QTECamera;
class QTEGui;

struct QTEConfiguration {  // seconds; the clips of the same names as the parts hold what is seen in them
    float prePartTime = 0.85f, zoomedPrePartTime = 1, newQTEPreparationTime = 1.05f;  // three ways in
    float readingTime = 5;  // at most: in the first fights the taps' time begins with the first of them
    float part1Time = 3.2f, notEnoughDmgPartTime = 1.8f;  // of taps, or to read why there are none
    float successPartTime = 0.9f, successNextQteTime = 0.55f;
    float deathTime = 1.33f;
    Curve forceCurve{{{0, 1}}};  // how fast the ring drains, by how full it is
    DESCRIBED(QTEConfiguration)
};

class QTEManager : public Component, public IReset {
public:
    struct Events {  // global<QTEManager::Events>()
        SharedEvent<> onQTEStarted;
        SharedEvent<> onTooFewTaps;  // for an attacker that could have been beaten
        SharedEvent<> onQTEEnded;    // won, play goes on
    };

    static bool IsActive();
    static bool TakesKey(const std::string& key);  // also when it has just ended, and the player taps on

    void Init();  // a step of the level's set-up
    void PreStart(const Ref<NavPointEnemyController>& enemy);
    bool QtePossibleToWin() const;   // one shot of this rifle is enough
    void Lose();                     // a fight that has begun
    void QTEButtonTap() { ++taps; }  // by another button than the fight's own
    void ResetToDefault() override;

    int dinoSetAmount = 0;  // rounds of taps begun, without those against the next ones of a row

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

private:
    Sequence Fight(bool fromScope);
    Sequence TurnToAttacker();
    Sequence Approach(std::string wayIn, float length);
    Sequence TapPhase();
    bool Struggle(float part, bool ringDrains);
    Sequence Success();
    Sequence Death(LutAnimTypes beside, bool hits);  // the colours until he sees with his own eyes

    void SetCurrentEnemy(const Ref<NavPointEnemyController>& enemy);
    HitBoxType PickOrgan() const;
    bool CanKill(HitBoxType organ) const;
    bool IsAttackerThere() const;
    bool MoveToNextQTE();
    void Fire(bool hits);
    void Hit(Vec3 from);
    void SwitchCamera(bool isBeside);  // the rifle, else in play
    void LookAtTarget(Quat startTurn, float startAngle, float part);
    void FollowTarget(float share = 0.3f);  // of the way in a frame
    void RestoreIngame();
    void EndGameplay();
    Vec3 TargetPlace() const;
    Vec3 LookPoint() const;
    float DistanceToTarget() const;  // over the ground

    Ref<QTEGui> qteGUI;
    Ref<Graphic> darkness;  // over the whole picture
    Ref<QTECamera> view;
    Ref<Object> throat;  // where it bites
    QTEConfiguration qteConfig;

    QTEAimController aimController;
    std::deque<Ref<NavPointEnemyController>> queuedEnemies;  // the first one is fought
    int taps = 0;                                            // by others, since the last frame
    double lastTap = -1000;                                  // real time, after a fight
    bool isFighting = false;                                 // until he is back in play
    Ref<NavPointEnemyController> currentQTEEnemy;
    HitBoxType selectedTargetHitBox{};
    DESCRIBED(QTEManager)
};

}
