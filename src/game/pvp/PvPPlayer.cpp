#include "game/pvp/PvPPlayer.h"

#include "engine/audio/SoundSource.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Renderer.h"
#include "game/armory/GunPreview.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/PvPLeagueAI.h"
#include "game/enemies/HitBoxes.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/Ground.h"
#include "game/foundation/ObjectStream.h"
#include "game/foundation/Phase.h"
#include "game/hud/HPBar.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCMesh.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/MatchItems.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/PvPGUIController.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPSceneInitializer.h"
#include "game/pvp/PvpAI.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GroundHit.h"
#include "game/weapons/GunController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/PlayerSpawnHelper.h"

namespace game {

namespace {

constexpr int shownRifle = 3;         // in everybody else's hands
constexpr float staggerTime = 0.45f;  // seconds, after a hit
constexpr double longestLag = 10;     // seconds, of what others tell
constexpr double patience = 2;        // seconds, with a master who doesn't answer

int DrawBotDifficulty() {  // for the player's league
    const PvPLeagueAI* league = std::as_const(global<GameDataHolder>().leagueAI).Find(PvPLeague::GetPlayerLeagueNo());
    return league ? league->RandomDifficulty() : 1;
}

}

Ref<PvPPlayer> PvPPlayer::Local() {
    const auto level = Level::Current();
    return level ? level->player->Owner().Get<PvPPlayer>() : nullptr;
}

void PvPPlayer::Created() {
    fighter = Owner().Get<Fighter>();
    ai = Owner().Get<PvpAI>();
    global<GameEvents>().onPerkActivated.Add(
        this, [this](int id, std::shared_ptr<RPCPerkStats> perk) { FollowPerk(id, *perk, true); });
    global<GameEvents>().onPerkEnded.Add(
        this, [this](int id, std::shared_ptr<RPCPerkStats> perk) { FollowPerk(id, *perk, false); });
    if (!fighter->isLocal) return;
    global<Weapon::Events>().PostShoot.Add(this, [this] {
        if (!global<Shot>().bestHit) OnShoot(false);
    });
}

// Cold hands are slow.
void PvPPlayer::FollowPerk(int id, const RPCPerkStats& perk, bool isActive) {
    if (id != multiId || perk.type != PerkTypes::FreezingShot) return;
    const float warmth = isActive ? std::max(1 - perk.effect / 100, 0.1f) : 1;
    if (ai) ai->SetSpeed(warmth);
    if (IsLocalPlayer())
        Level::Current()->rifle->SetSpeeds(stats.characterStats.GetCamouflageFirerateMod() * warmth, warmth);
}

Vec3 PvPPlayer::Position() const { return fighter->body->Owner().Position(); }
Vec3 PvPPlayer::HeadPosition() const { return Position() + Vec3{0, 1.66f, 0}; }
bool PvPPlayer::IsMine() const { return object != 0 && service.IsMine(object); }
bool PvPPlayer::IsLocalPlayer() const { return fighter->isLocal; }

void PvPPlayer::Announce(int id, bool isBot) { service.Call(object, "InitRPC", {id, isBot}); }

// What a call says is believed only from whom it may come.
void PvPPlayer::Hear(const online::RemoteCall& call) {
    if (!service.Room()) return;  // he has dropped out
    const bool isMasters = call.caller == service.Room()->Master();
    const bool isOwners = call.caller == service.Room()->OwnerOf(object);
    const online::Items& items = call.parameters;
    const bool isOver = global<Roster>().HasReached(call.caller, PlayerState::GameState::MatchOver);
    if (isOver && (call.name == "OnDamageReceived" || call.name == "OnDeath")) return;  // he has told of all before
    if (call.name == "OnDamageReceived") {
        if (const auto hit = ReadItems<int, float, int, std::string>(items)) {
            const auto& [type, damage, attackerId, perks] = *hit;
            if (Roster::SpeaksFor(call.caller, attackerId)) TakeHit(DamageType(type), damage, attackerId, perks);
        }
    } else if (call.name == "RespawnAt" && (isOwners || isMasters)) {
        if (const auto given = ReadItems<int, double, float>(items))
            std::apply([&](auto... it) { RespawnAt(it..., isMasters); }, *given);
    } else if (!isOwners) {
        return;
    } else if (call.name == "InitRPC") {
        if (const auto who = ReadItems<int, bool>(items)) {
            const auto& [id, isBot] = *who;
            const bool isFree = multiId < 0 && !PvPSceneInitializer::Current()->FindFighter(id);
            if (isFree && Roster::SpeaksFor(call.caller, id)) Init(id, isBot);
        }
    } else if (call.name == "SendShootEventRPC") {
        if (const auto hits = ReadItems<bool>(items)) ShowShot(std::get<0>(*hits));
    } else if (call.name == "SendHpRpc") {
        if (const auto hp = ReadItems<float>(items)) stats.UpdateHP(std::get<0>(*hp));
    } else if (call.name == "OnDeath") {
        if (const auto death = ReadItems<int, float, int>(items))
            Die(std::get<0>(*death), std::get<1>(*death), DamageType(std::get<2>(*death)));
    } else if (call.name == "InstantRespawnRPC" && IsDead() && spawnIndexNow >= 0 && !online::IsOfRoom(object)) {
        LocalRespawn();
    }
}

void PvPPlayer::Init(int id, bool isBot) {
    multiId = id;
    isAI = isBot;
    Owner().name = "Player_" + std::to_string(id) + (isBot ? "_AI" : "");
    const auto client = PvPMultiplayerClient::Instance();
    if (!IsLocalPlayer()) Start(TakeRifle());
    if (isBot && IsMine()) {
        const int difficulty = DrawBotDifficulty();
        client->SendBotDataEvent(id, difficulty, ai->SetupAIData(difficulty));
        ai->StartAi();
    }
    if (const auto player = global<Roster>().GetPlayer(id)) {
        player->playerInterface = this;
        SetCharacterStats(player->characterStats);
    }
}

Sequence PvPPlayer::TakeRifle() {
    WeaponStats rifle;
    rifle.gunID = shownRifle;
    rifle.scopeID = 1;
    co_await fighter->body->Start(fighter->body->SpawnGun({}, rifle));
    fighter->body->ShowHero();
}

void PvPPlayer::ReInitAI() {
    isAI = true;
    Owner().name = "Player_" + std::to_string(multiId) + "_AI";
    ai->SetupAIData(DrawBotDifficulty());
    if (stats.isAlive) ai->TakeOver(PlayerSpawnHelper::FindPlace(nextSpawnIndex));
    else if (sentBy == Nobody) PvPGameController::Current()->PlayerDied(*this);  // the old master hasn't answered
}

void PvPPlayer::Frame() {
    if (hpBar && hpBar->IsShown()) hpBar->SetHP(stats.HPPercentage());
    if (!stats.isAlive) return;
    // Who has come where the player stands, against the rules, doesn't fill his view.
    if (const auto player = Local(); player && !IsLocalPlayer())
        fighter->body->Owner().SetActive(player->spawnIndexNow != spawnIndexNow);
    if (struckFor > 0) Stagger();
    if (!IsMine()) return FollowPose();
    SharePose();
    stats.UpdatePerks(multiId);
    std::vector<BleedingMechanic> hurting;  // one of them may be the last
    for (BleedingMechanic& wound : activeBleeding)
        if (wound.Tick(FrameTime())) hurting.push_back(wound);
    std::erase_if(activeBleeding, [](const BleedingMechanic& wound) { return wound.tickLeft <= 0; });
    for (const BleedingMechanic& wound : hurting)
        if (stats.isAlive) TakeDamage(DamageType::Bleeding, wound.damagePerTick, wound.dmgPlayerId);
}

void PvPPlayer::SharePose() {
    const Object& body = fighter->isLocal ? fighter->aim->Owner() : fighter->body->Owner();
    service.Stream(object, {body.turn.ToEuler().y, fighter->body->GetAngle(),
                            fighter->isLocal ? fighter->steps->Owner().at.x : 0});
}

// What comes ten times a second shall not be seen as steps.
void PvPPlayer::FollowPose() {
    constexpr float smoothing = 0.1f;  // seconds
    const auto& [yaw, pitch, step] = sharedPose;
    const float part = 1 - std::exp(-FrameTime() / smoothing);
    Object& body = fighter->body->Owner();
    body.turn = Blend(body.turn, Quat::FromEuler({0, yaw, 0}), part);
    body.at.x += (std::clamp(step, -5.0f, 5.0f) - body.at.x) * part;
    HeroAim& hero = *fighter->body;
    hero.Aim(Blend(hero.GetAngle(), hero.AsFarAsItBends(pitch), part));
}

// Firing. What his perks do to a shot stands here, for players and bots.

void PvPPlayer::Fire(PvPPlayer& target, DamageType type, float damage) {
    const bool comesTwice = target.CanBeHitBy(*this) && stats.characterStats.ProcMultiShot(multiId, -1);
    Hit(target, type, damage, comesTwice);
    if (!comesTwice) return;
    secondHit = {target, type, damage};
    CallLater(&PvPPlayer::HitAgain, 0.1f);
}

void PvPPlayer::HitAgain() {
    if (IsDead() || !secondHit.target || secondHit.target->IsDead()) return;  // one of them is down: this is no miss
    Hit(*secondHit.target, secondHit.type, secondHit.damage, true);
}

// Two hits by a perk are enough luck for the player; bots keep theirs.
void PvPPlayer::Hit(PvPPlayer& target, DamageType type, float damage, bool isOneOfTwo) {
    const auto match = PvPGameController::Current();
    match->multiShot = isOneOfTwo && !isAI;
    OnShoot(target.ApplyDamage(type, damage, *this));
    match->multiShot = false;
}

bool PvPPlayer::ReloadsAtOnce() const { return stats.characterStats.ProcInstantReload(multiId, -1); }

void PvPPlayer::OnShoot(bool hit) { service.Call(object, "SendShootEventRPC", {hit}); }

// The player's own rifle has been seen and heard already.
void PvPPlayer::ShowShot(bool hit) {
    if (!IsMine() && !shots.Allows(service.Time())) return;
    global<GameEvents>().onPlayerShoot.Raise(multiId, hit);
    if (IsLocalPlayer()) return;
    if (shotSound) shotSound->Play();
    const Ref<GunPreview> rifle = fighter->body->fakeGunPreview;
    const Ref<Object> original = global<Scenes>().FindTemplate("effects/FighterShot");
    if (!rifle || !original) return;
    if (!flash) flash = Copy(original, rifle->barrelEnd);
    for (const Ref<Particles>& part : flash->GetAllBelow<Particles>()) part->Play();
    if (!hit) ShowMiss();
}

// On the cover, say, behind which somebody has just stepped. Near it that is loud.
void PvPPlayer::ShowMiss() const {
    const Quat aim = fighter->body->Owner().Rotation() * Quat::FromEuler({-fighter->body->GetAngle(), 0, 0});
    if (const auto met = CastRay({HeadPosition(), aim * Vec3{0, 0, 1}}, global<Global>().firstRayLenght, sceneLayers))
        GroundHit::Show(*met, 0.14f);
}

// His cap and scarf; the tables show the same colour.
void PvPPlayer::ShowColour() {
    if (const Ref<Object> cap = Owner().FindChild("Hero/FighterBody/Colours"))
        cap->Get<Renderer>()->values.Set("_Color", GetFighterColour(multiId));
}

// Being hit.

std::vector<Ref<DRCM>> PvPPlayer::GetOrderedHitboxes() const { return Owner().GetAllBelow<DRCM>(); }

float PvPPlayer::GetHitMod(HitBoxType organ) const {
    const HitBoxes::HitBox* worth = HitBoxes::Get(organ);
    return worth ? worth->damageModifier : 1;
}

void PvPPlayer::ApplyHit(const Shot& shot, const Ref<Fighter>& source) {
    const auto attacker = source->Owner().Get<PvPPlayer>();
    if (IsShelteredFrom(*attacker)) return attacker->OnShoot(false);
    const DRCHitInfo& skin = shot.firstHit.value_or(*shot.bestHit);
    if (const auto effect = GamePrefabHolder::GetPoolableObject(hitEffect, skin.hitPoint))
        effect->Owner().SetRotation(Quat::Looking(skin.hitNormal));
    const float damage = Gun::CalculatePvPDamage(source->rifle->CurrentGun->GetDamage()) *
                         attacker->stats.characterStats.GetCamouflageDamageMod();
    attacker->Fire(*this, shot.type == HitBoxType::HeadShot ? DamageType::HeadShot : DamageType::BodyShot, damage);
}

bool PvPPlayer::CanBeHitBy(const PvPPlayer& attacker) const {
    return !IsDead() && !IsShelteredFrom(attacker) && Phase::Now() == LevelPhase::Match;
}

// A critical hit counts as one in the head. False when nothing can hurt him now.
bool PvPPlayer::ApplyDamage(DamageType type, float damage, PvPPlayer& attacker) {
    if (!CanBeHitBy(attacker)) return false;
    const CharacterStats& effects = attacker.stats.characterStats;
    const bool isCritical = type == DamageType::HeadShot || (!PvPGameController::Current()->multiShot &&
                                                             effects.ProcCriticalHitPerk(attacker.multiId, multiId));
    if (isCritical) damage *= ModificatorsManager::GetFloat("pvp_crit_multiplier", 1.5f);
    global<GameEvents>().onPlayerDamage.Raise(type, damage, attacker, *this);
    RPCPerkStatsList perks;
    effects.TryTriggerActivePerks(perks, attacker.multiId, multiId);
    service.Call(object, "OnDamageReceived", {int(type), damage, attacker.multiId, ObjectStream::Serialize(perks)});
    if (hpBar && attacker.IsLocalPlayer() && stats.isAlive) hpBar->SetHP(stats.HPPercentage());
    return true;
}

// Everybody hears of it; his own machine judges it. Who doesn't admit that he is down is so for all others when he has
// taken far more than anybody can. Who hasn't heard yet that somebody fell shoots on: it brings him points at home, so
// they count here too, also when that one stands elsewhere by now.
void PvPPlayer::TakeHit(DamageType type, float damage, int attackerId, const std::string& sentPerks) {
    const auto attacker = global<Roster>().GetPlayer(attackerId);
    if (!attacker || !attacker->playerInterface) return;
    PvPPlayer& shooter = *attacker->playerInterface;
    const bool isInSight = shooter.IsMine() || IsInSight(spawnIndexNow, shooter);
    double& seenAt = attackers[attackerId];
    if (isInSight) seenAt = service.Time();
    if (!isInSight && !(service.Time() < standsSince + longestLag && IsInSight(spawnIndexBefore, shooter))) return;
    if (!shooter.IsMine()) {
        if (!attacker->hits.Allows(service.Time())) return;
        if (type == DamageType::HeadShot && damage >= FairPlay::WeakestHeadShot() &&
            (IsMine() || foes[attackerId].headShots.Allows(service.Time())))
            PvPGameController::SeePoints(shooter, {PvPLeague::PvPEventPoints::event_headshot});
        if (!isInSight || IsShelteredFrom(shooter)) return;
        damage = std::clamp(damage, 0.0f, FairPlay::StrongestHit(attacker->characterStats));
    }
    if (IsDead() || shooter.IsDead()) return;
    if (!IsLocalPlayer()) struckFor = staggerTime;
    else PvPGameController::Current()->display->ShowDamage(shooter);
    if (IsMine()) {
        TakeDamage(type, stats.characterStats.ApplyPerkDamageReduction(damage, multiId, multiId), attackerId);
        const auto perks = ObjectStream::Deserialize<RPCPerkStatsList>(sentPerks);
        if (stats.isAlive && perks) TakePerks(*perks, shooter);
    } else if ((endured += damage) > 3 * stats.maxHP) {
        Die(attackerId, 0, type);
    }
}

// Nobody is hit through the map's walls, nor by one who stands in him.
bool PvPPlayer::IsInSight(int here, const PvPPlayer& other) {
    const int there = other.spawnIndexNow;
    return here >= 0 && there >= 0 && here != there &&
           PlayerSpawnHelper::FindPlace(there)->Glimpses(*PlayerSpawnHelper::FindPlace(here));
}

// Who has just begun or come back can look round before somebody from another machine harms him.
bool PvPPlayer::IsShelteredFrom(const PvPPlayer& other) const {
    constexpr double lookRound = 2;  // seconds
    if (IsMine() && other.IsMine()) return false;
    return service.Time() < std::max(standsSince, global<Roster>().startsAt) + lookRound;
}

void PvPPlayer::TakeDamage(DamageType type, float amount, int attackerId) {
    if (Phase::Now() != LevelPhase::Match) return;  // it came too late
    const bool isDead = stats.ApplyDamage(amount);
    service.Call(object, "SendHpRpc", {stats.hp});
    if (isDead) service.Call(object, "OnDeath", {attackerId, amount / stats.maxHP, int(type)});
}

// One hit brings one perk of a kind, which the attacker has, and as strong as it is.
void PvPPlayer::TakePerks(const RPCPerkStatsList& reported, const PvPPlayer& attacker) {
    const int attackerId = attacker.multiId;
    const PerkStats& known = attacker.stats.characterStats.perkStats;
    for (const Stats& has : {known.bleeding, known.freezingShot}) {
        if (!has.available || !has.contentData) continue;
        const RPCPerkStats perk(*has.contentData, attackerId);
        if (std::ranges::find(reported.perks, perk.type, &RPCPerkStats::type) == reported.perks.end()) continue;
        if (perk.type == PerkTypes::Hemorrage) {
            const float tickTime = ModificatorsManager::GetFloat("hemmorage_tick_period", 2);
            const auto wound = BleedingMechanic::Make(attackerId, perk.effect, perk.duration, tickTime);
            const auto same = std::ranges::find(activeBleeding, attackerId, &BleedingMechanic::dmgPlayerId);
            if (same != activeBleeding.end()) {
                same->RefreshInstance(wound.tickLeft, wound.damagePerTick);
                stats.RefreshPerk(perk);
                continue;
            }
            activeBleeding.push_back(wound);
        }
        stats.AddPerk(multiId, perk);
    }
}

bool PvPPlayer::CanFallTo(int killerId) {
    if (IsMine()) return true;
    const double now = service.Time();
    if (!falls.Allows(now)) return false;  // more often nobody can who is away and sheltered in between
    const auto killer = global<Roster>().GetPlayer(killerId);
    const bool isHere = killer && killer->playerInterface && killer->playerInterface->IsMine();
    return isHere || foes[killerId].falls.Allows(now);
}

void PvPPlayer::Die(int killerId, float share, DamageType type) {
    if (!std::exchange(stats.isAlive, false)) return;
    // Who names somebody that has told of no hit lies: it was the last one who was seen to hit him.
    if (!attackers.contains(killerId) && !attackers.empty())
        killerId = std::ranges::max_element(attackers, {}, &std::pair<const int, double>::second)->first;
    if (attackers[killerId] == 0 || !CanFallTo(killerId)) killerId = -1;  // nobody has seen him do it, or it's a lie
    attackers.clear();
    sentBy = Nobody;
    returnsAt = 0;
    stats.EndPerks(multiId);
    activeBleeding.clear();
    if (ai) ai->SetEnabled(false);
    if (!IsLocalPlayer()) {
        if (hpBar) hpBar->HideBar();
        struckFor = 0;
        Stagger();
        Start(Fall());
    } else {
        for (const auto& [id, player] : global<Roster>().players)  // he comes back to a view without health bars
            if (const Ref<PvPPlayer>& other = player->playerInterface; other && other->hpBar) other->hpBar->HideBar();
    }
    global<GameEvents>().onEnemyDeath.Raise(multiId);
    global<GameEvents>().onKill.Raise(killerId, multiId, share, type);
    if (!IsMine()) return;
    service.Stream(object, {});  // he comes back to where his place is
    PvPGameController::Current()->PlayerDied(*this);
}

// The blow goes through all of him.
void PvPPlayer::Stagger() {
    constexpr float tilt = 11, sinks = 0.07f;  // degrees, metres
    struckFor = std::max(struckFor - FrameTime(), 0.0f);
    const float left = struckFor / staggerTime, blow = left * left * std::min((1 - left) * 8, 1.0f);
    const Vec3 aside = fighter->body->Owner().turn * Vec3{1, 0, 0};
    Owner().turn = stands * Quat::About(aside, -tilt * blow);
    Owner().at = place - Vec3{0, sinks * blow, 0};
}

// Then he is gone until he comes back.
Sequence PvPPlayer::Fall() {
    constexpr float lies = 2.5f;  // seconds
    for (float time = 0; fighter->body->PoseFall(time); time += FrameTime()) co_await NextFrame();
    if (shotSound) shotSound->PlayOnce(Resource<Sound>("BodyFall"));
    co_await Seconds(lies);
    Owner().SetActive(false);
}

// Coming back, by the service's clock: however slow a machine is, he stands there when he does everywhere else.

void PvPPlayer::ExpectPlace(float delay) { returnsAt = service.Time() + double(delay) + Constants::syncDelay; }

void PvPPlayer::ReturnInTime() {
    if (!IsDead() || returnsAt == 0) return;
    const double late = service.Time() - returnsAt;
    if (sentBy == Nobody) {
        if (late >= patience && IsMine()) SpawnAt(PvPGameController::Current()->GetSpawnPoint(multiId), 0);
    } else if (late >= 0) {
        LocalRespawn();
        if (IsLocalPlayer() && !IsDead()) InstantRespawn();  // there too where he would still have to wait
    }
}

float PvPPlayer::TimeToRespawn() const { return float(std::max(returnsAt - service.Time(), 0.0)); }

void PvPPlayer::SpawnAt(int spawnIndex, float respawnTime) {
    service.Call(object, "RespawnAt", {spawnIndex, service.Time(), respawnTime});
}

// Who has taken a place himself goes where the master sends him after all, once: else he would stand at one place here
// and at another there. A way back that is running gets no longer, and a late answer keeps him no longer than none.
void PvPPlayer::RespawnAt(int spawnIndex, double sentAt, float respawnTime, bool isMasters) {
    const bool isAwaited = sentBy == Master ? isMasters && IsDead() : isMasters || IsDead();
    if (!isAwaited || !PvPGameController::HasPlace(spawnIndex)) return;
    const double now = service.Time(), longest = IsDead() ? global<MatchSettings>().respawnTime : 0;
    const double at = now + std::clamp(sentAt - now + double(respawnTime) + Constants::syncDelay, 0.0, longest);
    const double longer = sentBy == Nobody ? patience + Constants::syncDelay : 0;  // than he counts on
    returnsAt = IsDead() && returnsAt > 0 ? std::min(at, returnsAt + longer) : at;
    sentBy = isMasters ? Master : Himself;
    nextSpawnIndex = spawnIndex;
    if (returnsAt <= now) LocalRespawn();
}

void PvPPlayer::InstantRespawn() { service.Call(object, "InstantRespawnRPC"); }

void PvPPlayer::LocalRespawn() {
    const auto places = Level::Current()->places;
    if (Phase::IsEndPending()) return;
    StopAll();
    Owner().SetActive(true);
    fighter->body->Owner().turn = {};
    fighter->body->Owner().at.x = 0;
    if (!IsLocalPlayer()) fighter->body->ShowHero();  // upright again
    spawnIndexBefore = std::exchange(spawnIndexNow, nextSpawnIndex);
    ShowColour();
    if (fighter->aim) fighter->aim->ResetToDefault();
    places->SpawnPlayerOn(*fighter, nextSpawnIndex);
    place = Owner().at;
    stands = Owner().turn;
    struckFor = 0;
    stats.ResetStats();
    standsSince = service.Time();
    endured = 0;
    if (IsLocalPlayer()) PvPGameController::Current()->RespawnPlayer();
    else if (isAI && IsMine()) ai->OnSpawn(places->FindPlace(nextSpawnIndex));
    global<GameEvents>().onEnemySpawn.Raise(multiId);
}

DESCRIBE(PvPPlayer, Component) {
    FIELDS(hpBar, shotSound, hitEffect);
    UNSAVED(multiId, isAI, nextSpawnIndex);
}

}
