// Prepares the level of a match, as far as each step of the start wants it, and makes the copies of its fighters.
#pragma once

#include "online/realtime/Realtime.h"

namespace game {

class PvPPlayer;

class PvPSceneInitializer : public Component {
public:
    static Ref<PvPSceneInitializer> Current();  // none where no match is
    void SpawnHumanPlayer();
    bool IsEntered() const { return isEntered; }  // somebody stands in it
    void PrepareGame();
    void StartGame(float delta);                    // in so many seconds, by the service's clock
    Ref<PvPPlayer> FindFighter(int multiId) const;  // none when there is no such
    DESCRIBED(PvPSceneInitializer)

protected:
    void Created() override;
    void Started() override;

private:
    Sequence SetUp();
    void ShowHour();
    Sequence SpawnPvPPlayerGun(int object);
    Sequence FinishPreparing();
    void MakeFighter(const online::SharedObject& object);
    Sequence BeginMatch(float delta);

    online::Realtime& service = global<online::Realtime>();
    bool isEntered = false;
    std::map<int, Ref<PvPPlayer>> fighters;  // by their objects in the room
};

}
