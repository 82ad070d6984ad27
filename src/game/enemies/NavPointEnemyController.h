// An animal of a level. It walks from point to point of its route until the alarm; then the kinds derived from it
// run: hunters at the player, all others for an exit. Its parts know their own matters: body, voice, health and walk.
// What joins them is here: its state, its own time, hits, the attack, and what it tells others.
//
// Its object comes from a pool and goes back there: UpdateStats and ReInitialize make a new animal of it.
#pragma once

#include "game/content/HitBoxType.h"
#include "game/enemies/EnemyStats.h"
#include "game/enemies/Health.h"
#include "game/enemies/Walk.h"
#include "game/foundation/TimeManager.h"
#include "game/meshcast/IHittable.h"

namespace game {

class EnemyAnimatorNew;
class EnemyMovement;
class EnemyPool;
class EnemyProperties;
class EnemySounds;

struct RouteData {  // points in the order in which it walks them
    std::vector<Ref<Point>> pointList;
};

class NavPointEnemyController : public Component, public ITime, public IHittable {
public:
    enum class EnemyState { Normal, QTEQueued, QTEPart1, QTEPart2, Death };

    // What animals tell: global<NavPointEnemyController::Events>()
    struct Hit {
        NavPointEnemyController& animal;  // perhaps dead now
        HitBoxType organ;
        int bonus;                  // gold, badges or points, by the mission's mode
        std::optional<Vec3> place;  // none in the close fight
    };
    struct Events {
        Event<const Hit&> hit;  // and then, if it was deadly:
        Event<NavPointEnemyController&, HitBoxType> died;
        Event<NavPointEnemyController&> setsOff, escaped;
    };

    // Set by its template.
    Ref<EnemyProperties> body;
    Ref<EnemySounds> voice;
    Ref<EnemyMovement> em;
    Ref<EnemyAnimatorNew> enemyAnimator;
    Ref<Object> hpBar;       // over its back
    Ref<Object> dinoCenter;  // of the body, for cameras and blood
    float length = 3;        // of the body, in metres
    float qteDistance = 12;  // from the player, where it attacks
    float qteSlow = 0.1f;
    float enemyStartMinTime = 0.2f, enemyStartMaxTime = 1.5f;  // seconds from the start of the hunt to its first step
    float rotSpeed = 50;                                       // degrees a second
    float positionSmooth = 0.1f;
    bool isUnderwater = false;

    EnemyStats stats;
    Health health;
    Walk walk{*this};
    float boundSize = 0;        // volume of its body
    bool cameWithWave = false;  // else it was there when the hunt began
    Ref<EnemyPool> pool;
    bool isShowcase = false;  // presented, not playing
    bool isBossPresentation = false;
    bool isNextQteDino = false;
    bool tutorialCanMove = true;

    // Spawning, in this order.
    void UpdateStats(int enemyID, bool isAlerted, const Ref<NavPointRoute>& route, float reactionDelayAdd,
                     float normalSpeedMult, float alertSpeedMult, bool inWave);
    virtual void ReInitialize();
    virtual void StartLogic();
    virtual void Reset();
    void StopAll();
    void ReturnToPool();

    // Hits and death.
    void ApplyDamage(float damage, HitBoxType hitType, int shotBonus);
    void ApplyBullet(HitBoxType organ, const Ref<Fighter>& source, std::optional<Vec3> place = {});
    bool IsDead() const override { return health.IsOver(); }
    virtual void Death(HitBoxType hitType);
    void Lie();          // its death clip has ended: it stays there, or the result follows
    void DestroyDino();  // its pool needs it
    bool IsLying() const { return isLying; }
    Object& GetObject() override { return Owner(); }
    void ApplyHit(const Shot& shot, const Ref<Fighter>& source) override;

    // Who it is and where.
    virtual EnemyType Type() const { return EnemyType::Ground; }
    float GetDistanceToPlayer() const;  // as of this frame
    std::vector<Ref<DRCM>> GetOrderedHitboxes() const override;
    float GetHitMod(HitBoxType organ) const override;
    bool IsDesired(HitBoxType organ) const override;
    bool WinsLevel(HitBoxType organ) const override;
    virtual void MoveWithAnim();  // straight on, to be presented

    // Its time and speed.
    void StopTime(Timelines from) override { SetTime(from, 0); }
    void StartTime(Timelines from, float time) override { SetTime(from, time); }
    void SetTime(Timelines from, float time) override;
    virtual float GetTimeScale() const;
    float GetTimeScale(Timelines timeline) const;
    bool IsTimeActive() const { return GetTimeScale() > 0; }
    virtual float GetSpeed() const;  // metres a second
    virtual float GetSpeedModificator() const;
    // The same once it runs from an alarm.
    virtual float GetAlarmedSpeedModificator() const { return alertSpeedMod * speedModificator; }
    void SlowMotion(float time);

    // The close fight.
    void ChangeEnemyState(EnemyState newState);
    virtual float TimeToQTE() const = 0;  // seconds until it attacks; -1: it can't
    virtual void ResetMoveToPlayer(float /*distance*/, float /*animTime*/) {}
    void StartAttacking();
    void FreezePlayer();  // until it is dead

    // The alarm.
    bool IsAlerted() const { return isAlerted; }
    bool IsComing() const;  // for the player
    void SetAlerted(bool alerted);
    virtual void Alert(const std::vector<Ref<Point>>& /*pointList*/, float /*reactionTime*/,
                       float /*additionalAlertCooldown*/) {}
    virtual std::vector<RouteData> GetAlertRoutes() { return {}; }
    virtual void StartAlertRoute() {}

    // Walking.
    void StartMove();
    void StopMove();
    void RotateTowardsPlayer();  // at once
    void MoveToFirstPoins();     // of its route, turned as that point is
    void RecalculatePoints();    // where it goes after the next one, drawn anew
    virtual Ref<Point> GetNextPoint(const Ref<Point>& point, const Ref<Point>& bannedPoint) const;

protected:
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;
    void FixedStep() override;
    void Frame() override;
    void LateFrame() override;

    // Its way, one step at a time: straight on, round the corner, and at the end perhaps at the player. True at the
    // end of each part.
    virtual void BeginForward() {}
    virtual bool MoveForward() = 0;
    virtual void BeginTurning() {}
    virtual bool Turning() = 0;
    virtual bool MoveToPlayer() { return true; }
    virtual Point::DeathSide GetDeathSide() const { return Point::DeathSide::Both; }

    void SetStartData();  // at the start of its route
    void RefreshAnimatorSpeed();

    EnemyState enemyState = EnemyState::Normal;
    bool isAlerted = false;
    bool isStuned = false;
    bool initialized = false;                     // its start logic has run
    bool isLying = false;                         // dead
    bool hasEndedHunt = false;                    // by its death
    float normalSpeedMod = 1, alertSpeedMod = 1;  // of this animal, from the mission
    float speedModificator = 1;                   // lower in slow motion
    bool hasAttacked = false;                     // in this run at the player

private:
    void Init();
    void StepRoute();
    void OnMoveEnd();
    void Take(const Hit& hit, float damage);
    void Unregister();
    void UnfreezePlayer();
    void Attack();
    Sequence Roar();
    Sequence DelayedReturn(float seconds);
    Sequence LieInCrowd();

    float slowMotionTime = 0;  // left
    bool freezesPlayer = false;
    float timeScaleGlobal = 1, timeScaleEnemy = 1, timeScaleQTE = 1, timeScaleDeathQTE = 1;
    mutable float distanceToPlayer = -1;
    Run returning;
    DESCRIBED(NavPointEnemyController)
};

}
