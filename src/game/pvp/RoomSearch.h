// Finds a room for the player's league, or makes one, and waits there for others. Its master closes it once all are
// there or he has waited long enough; then the match begins.
#pragma once

#include "online/realtime/Realtime.h"

#include "game/Precompiled.h"

#include <set>

namespace game {

class RoomSearch : public Component {
public:
    Event<online::Failure> onGivenUp;  // the service has no room left, however often he asks

    void Begin(int seatCount);
    void LoadAtOnce() { loadsAtOnce = true; }  // waits for nobody
    void WaitForPlayers();                     // in the room that he has entered
    void Lead();                               // its master has left it to him
    void AvoidRoom();                          // its master doesn't begin, or doesn't wait: he searches on
    void Pause() { Stop(run); }
    void End();
    bool IsOn() const { return isOn; }  // until the player has left for good
    DESCRIBED(RoomSearch)

protected:
    void Created() override;

private:
    Sequence Search(float pause);
    std::string FindRoom() const;
    void EntryFailed(online::Failure failure);
    Sequence Wait();
    void CloseRoom();

    online::Realtime& service = global<online::Realtime>();
    bool isOn = false;
    int seats = 0;
    int failures = 0;
    float roomWaitTime = 0;                                  // seconds for others to come, as the master
    bool loadsAtOnce = false;                                // as the master
    std::set<std::string> badRooms;                          // whose masters don't begin, or don't wait
    std::optional<std::vector<online::RoomState>> roomList;  // as asked for last
    Run run;
};

}
