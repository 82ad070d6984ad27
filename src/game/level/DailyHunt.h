// Which of the daily hunts is this player's today.
#pragma once

namespace game {

struct GameMissionData;

GameMissionData SelectDailyHunt();  // the same until it is played or its rifle is bought
int GetDailyHuntUnlockSecondsLeft();
void SetCurrentDailyHuntingMission(int id);

}
