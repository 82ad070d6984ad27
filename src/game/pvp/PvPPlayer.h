// A fighter of a match, a person or a bot; a copy of him stands on everybody's machine. His own alone judges his
// health: who hits him reports it there, and hears what came of it.
#pragma once

#include "game/foundation/GamePrefabHolder.h"
#include "game/meshcast/IHittable.h"
#include "game/pvp/BleedingMechanic.h"
#include "game/pvp/DamageType.h"
#include "game/pvp/FairPlay.h"
#include "game/pvp/PlayerStats.h"
#include "online/realtime/Realtime.h"

#include <map>

namespace engine {
class SoundSource;
}

namespace game {

class HPBar;
class PvpAI;

class PvPPlayer : public Component, public IHittable {
public:
    static Ref<PvPPlayer> Local();  // the player's own; none where no match is
    PlayerStats stats;

    void Share(int sharedObject) { object = sharedObject; }  // by its number in the room
    int GetSharedObject() const { return object; }
    void Hear(const online::RemoteCall& call);
    void TakePose(const online::Pose& pose) { sharedPose = pose; }  // as his own machine has it
    void Announce(int id, bool isBot);                              // to everybody, by his own machine

    int GetMultiPlayerID() const { return multiId; }
    int GetSpawnPointNo() const { return nextSpawnIndex; }
    double StandsSince() const { return standsSince; }  // on the service's clock
    bool Occupies(int spawnIndex) const { return spawnIndex == nextSpawnIndex || spawnIndex == spawnIndexNow; }
    Vec3 Position() const;  // with his steps aside, which his object doesn't make
    Vec3 HeadPosition() const;
    bool IsMine() const;
    bool IsLocalPlayer() const;  // and no bot
    void SetCharacterStats(const CharacterStats& characterStats) { stats.SetCharacterStats(characterStats); }
    void ReInitAI();  // his player has left, or the master who played him

    void Fire(PvPPlayer& target, DamageType type, float damage);  // a shot that hits
    void OnShoot(bool hit);                                       // tells everybody that he has fired
    bool ReloadsAtOnce() const;
    bool ApplyDamage(DamageType type, float damage, PvPPlayer& attacker);
    void ExpectPlace(float delay);  // the master has been asked for one
    bool AwaitsPlace() const { return IsDead() && sentBy == Nobody; }
    void ReturnInTime();          // each frame, before anything new is heard
    float TimeToRespawn() const;  // seconds
    void SpawnAt(int spawnIndex, float respawnTime);
    void InstantRespawn();

    Object& GetObject() override { return Owner(); }
    bool IsDead() const override { return !stats.isAlive; }
    std::vector<Ref<DRCM>> GetOrderedHitboxes() const override;
    float GetHitMod(HitBoxType organ) const override;
    void ApplyHit(const Shot& shot, const Ref<Fighter>& source) override;
    DESCRIBED(PvPPlayer)

protected:
    void Created() override;
    void Frame() override;

private:
    void Init(int id, bool isBot);  // once
    void TakeHit(DamageType type, float damage, int attackerId, const std::string& sentPerks);
    void TakeDamage(DamageType type, float amount, int attackerId);
    void TakePerks(const RPCPerkStatsList& reported, const PvPPlayer& attacker);
    bool CanFallTo(int killerId);
    void Die(int killerId, float share, DamageType type);
    void RespawnAt(int spawnIndex, double sentAt, float respawnTime, bool isMasters);
    static bool IsInSight(int here, const PvPPlayer& other);
    bool IsShelteredFrom(const PvPPlayer& other) const;
    bool CanBeHitBy(const PvPPlayer& attacker) const;
    void LocalRespawn();
    void HitAgain();
    void Hit(PvPPlayer& target, DamageType type, float damage, bool isOneOfTwo);
    void ShowShot(bool hit);
    void ShowMiss() const;
    void SharePose();
    void FollowPose();
    void FollowPerk(int id, const RPCPerkStats& perk, bool isActive);
    Sequence TakeRifle();
    void ShowColour();
    void Stagger();
    Sequence Fall();

    Ref<Fighter> fighter;
    Ref<HPBar> hpBar;
    Ref<SoundSource> shotSound;
    PoolableObject hitEffect = PoolableObject::GroundHit;  // where he is hit
    Ref<Object> flash;
    Ref<PvpAI> ai;
    online::Realtime& service = global<online::Realtime>();
    int object = 0, multiId = -1;  // nobody yet
    online::Pose sharedPose = {};  // how far he has turned, how high he aims, how far he has stepped aside
    bool isAI = false;
    int nextSpawnIndex = -1, spawnIndexNow = -1;  // the place where he comes back, and where he still lies; -1: none
    int spawnIndexBefore = -1;
    double standsSince = 0, returnsAt = 0;             // 0: nobody has asked for his return
    enum { Nobody, Himself, Master } sentBy = Nobody;  // to his place, since he was down last
    std::map<int, double> attackers;   // who has told of a hit since then, and when he was seen to hit; 0: never
    float endured = 0;                 // from them, as far as it was reported
    FairClock shots{5}, falls{5, 10};  // he may pay to be back at once
    // How often another one who plays elsewhere may score on him: two allies could fall for each other all the time, but
    // even a good shot rarely hits the same one more often.
    struct Foe {
        FairClock falls{1, 90}, headShots{6, 60};
    };
    std::map<int, Foe> foes;
    Vec3 place;  // where he stands, and which way, when no blow moves him
    Quat stands;
    float struckFor = 0;  // seconds left
    std::vector<BleedingMechanic> activeBleeding;
    struct {
        Ref<PvPPlayer> target;
        DamageType type = {};
        float damage = 0;
    } secondHit;
};

}
