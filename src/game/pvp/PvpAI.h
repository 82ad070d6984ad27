// Plays a fighter: he looks round, and whom he sees he aims at and shoots until one of them is down.
#pragma once

#include "engine/core/Curve.h"
#include "game/character/CharacterStats.h"

namespace game {

class HeroAim;
class PlayerMove;
class PvPPlayer;

class PvpAI : public Component {
public:
    enum class AiState { NotInitialized, DecidingTarget, Scanning, AimTarget, Shooting };

    // As difficult as that row of the bots; what a new one can is the answer.
    CharacterStats SetupAIData(int difficulty);
    void StartAi();
    void OnSpawn(const Ref<PlayerMove>& place);
    void TakeOver(const Ref<PlayerMove>& place);  // one who was played elsewhere
    void SetSpeed(float speed) { reloadSpeed = speed; }

protected:
    void Created() override;
    void Disabled() override;

private:
    void Decide();
    Sequence Fight();
    Sequence AimAt(Vec3 target, float seconds);
    Sequence Fire();
    bool HasTarget() const;  // who still stands
    bool Sees(const PvPPlayer& other) const;
    bool IsFree(const PvPPlayer& target) const;
    Ref<PvPPlayer> FindTarget() const;
    void Turn(float yaw, float pitch);

    Ref<HeroAim> body;
    Ref<PvPPlayer> player;
    Ref<PlayerMove> place;
    AiState aiState = AiState::NotInitialized;
    Ref<PvPPlayer> currentTargetEnemy;

    // Of a template: how he turns, and how high he looks between the lowest and the highest that his place allows, by
    // chance. Both from 0 to 1.
    Curve aimCurve{{{0, 0}, {1, 1}}}, decidingCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};

    float fieldOfView = 20, scanRotationTime = 1, aimingTime = 1, aimIdleTime = 1, timeBetweenShots = 3;
    float minMoveYAngle = 20, maxMoveYAngle = 35, weaponDamage = 147;
    float reloadSpeed = 1;
    bool rotateRight = true;
    float yaw = 0, pitch = 0;  // from the way that his place looks; up is positive
    float newYAngle = 0;       // where he has come to in looking round; may lie beyond his place's limits
    float wantedYaw = 0, wantedPitch = 0;
    DESCRIBED(PvpAI)
};
ENUM_NAMES(PvpAI::AiState, NotInitialized, DecidingTarget, Scanning, AimTarget, Shooting)

}
