// The player's place in a level. He can step aside within the bounds of the place where he stands.
#pragma once

#include "engine/core/Event.h"
#include "game/foundation/ResetHandler.h"
#include "game/foundation/TimeManager.h"

namespace engine {
class SoundSource;
}

namespace game {

class PlayerMove;
class WalkSoundPlayer;

class PlayerMoveController : public Component, public ITime, public IReset {
public:
    struct Events {  // global<PlayerMoveController::Events>()
        Event<> onStopped;
        Event<float> onBlocked;  // that side is used up: -1 or 1
    };
    Event<float> onPlayerMove;

    static Vec3 PlayerPosition();                                              // where there is none: 0
    static Vec3 EyePosition() { return PlayerPosition() + Vec3{0, 1.7f, 0}; }  // as he stands, whatever a camera shows

    void Init();
    void SetMoveDistance(const Ref<PlayerMove>& place);
    void ShowSurroundings(bool areShown) const;  // of his place: rails, leaves before his eyes
    void MovePlayer(float delta);                // one frame's step: -1 to 1, right is positive
    void MoveStop();
    void MoveLeft() { Move(-1); }  // each frame while its button is held
    void MoveRight() { Move(1); }
    bool IsMoving() const { return moveLeft || moveRight; }
    void BlockMoveButton() const;  // of a side that is used up
    void DisableMove();
    void EnableMove();
    void ResetToDefault() override;

    void StopTime(Timelines from) override;
    void StartTime(Timelines from, float time) override;
    void SetTime(Timelines from, float time) override;

    DESCRIBED(PlayerMoveController)

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    void Move(float direction);
    void PlaySteps(float pace);

    float speed = 4;
    float maxPosInverter = 1, moveDir = 1;  // for a scene whose player stands turned round
    float maxLeftPos = 0, maxRightPos = 0;  // in the parent's space
    Ref<PlayerMove> thisPlayerMoveData;
    Ref<WalkSoundPlayer> walk;          // step by step
    Ref<SoundSource> stepsAudioSource;  // goes on while he moves
    float stepsPitch = 1;               // its own
    bool moveLeft = false, moveRight = false;
    bool maxLeft = false, maxRight = false;
    bool raycastHeight = false;
    float timeScale = 1;
    int moveLockCounter = 0;
};

}
