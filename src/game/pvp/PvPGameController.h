// The match in its level: who stands where, who comes back when, what brings points, and how long it still goes on.
#pragma once

#include "game/economy/Deal.h"
#include "game/pvp/DamageType.h"
#include "game/pvp/PvPLeague.h"
#include "game/ui/EscapeButtonHandler.h"
#include "online/realtime/Realtime.h"

namespace game {

class MatchScoreWindow;
class PregamesPlayersWindow;
class PvPGUIController;
class PvPPlayer;
class ShootInfoClouds;

class PvPGameController : public Component, public IEscapeBackable {
public:
    static Ref<PvPGameController> Current();  // none where no match is

    Ref<PvPGUIController> display;
    Ref<PregamesPlayersWindow> lineUp;
    Ref<MatchScoreWindow> board;
    Ref<ShootInfoClouds> clouds;
    float matchDuration = 0;  // seconds, as the league had it when the match began
    bool multiShot = false;   // the hit that is dealt now is one of a perk's two: no luck adds to it

    void SpawnBots();    // for the seats that nobody has taken
    void RespawnBots();  // at once
    void StartGame();
    void ForceEnd();            // at once, by the room's master
    float GetTimeLeft() const;  // seconds
    int GetShownTime() const;   // the same as all countdowns show it: the second that has begun is gone

    static bool HasPlace(int index);
    int GetSpawnPoint(int multiId) const;  // a free one for this fighter
    void SpawnPlayerMultiplayer(int playerNr, float respawnTime);

    void PlayerDied(PvPPlayer& player);  // who belongs to this machine
    void RespawnPlayer();
    Deal ReturnAtOnce() const;  // for diamonds
    void InstantRespawnPlayer() { ReturnAtOnce().Do(); }
    static void SeePoints(PvPPlayer& attacker, std::initializer_list<PvPLeague::PvPEventPoints> events);
    void AddPoints(PvPLeague::PvPEventPoints type, PvPPlayer& attacker, PvPPlayer& victim);
    static StringData GetHitText(PvPLeague::PvPEventPoints type, int points);

    void EscapeButtonAction() override;
    void ExitGame();
    DESCRIBED(PvPGameController)

protected:
    void Created() override;
    void Disabled() override;
    void Frame() override;

private:
    void OnKill(int killerId, int victimId, float share, DamageType type);
    void FollowMastersTime(const online::Properties& properties);
    void EndGame();
    Sequence ShowResult();
    void ShowScoreBoard();

    online::Realtime& service = global<online::Realtime>();
    double matchStartTime = 0, ownStartTime = 0;  // on the service's clock
    bool gameStarted = false, endSynced = false;
};

}
