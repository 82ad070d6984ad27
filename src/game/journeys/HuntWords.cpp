#include "game/journeys/HuntWords.h"

#include "game/content/GameDataHolder.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Global.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Phase.h"
#include "game/hud/KeyHint.h"
#include "game/hud/KeySign.h"
#include "game/hunt/BaseLoader.h"
#include "game/journeys/HuntTrial.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/moments/QTEManager.h"
#include "game/pages/MenuActions.h"
#include "game/pages/map/MissionLaunch.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/PvPLeague.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/BulletHelper.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/program/Window.h"

namespace game {

namespace {

constexpr float aiming = 1;  // seconds: nobody shoots sooner

struct NamedOrgan {
    const char* name;
    HitBoxType organ;
};
constexpr NamedOrgan organs[] = {{"any", HitBoxType::Any},         {"body", HitBoxType::BodyShot},
                                 {"head", HitBoxType::HeadShot},   {"brain", HitBoxType::BrainShot},
                                 {"heart", HitBoxType::HeartShot}, {"lung", HitBoxType::LungShot}};

HitBoxType FindOrgan(const std::string& name) {
    for (const NamedOrgan& known : organs)
        if (name == known.name) return known.organ;
    throw std::runtime_error("there is no organ '" + name + "'");
}

// Whether a shot in that direction goes into that organ now, of that animal or of any.
bool WouldHit(HitBoxType organ, Vec3 direction, const Ref<NavPointEnemyController>& animal = nullptr) {
    BulletHelper::DetectCollision(Camera::Main()->Owner().Position(), direction);
    const auto& shot = global<Shot>();
    return shot.bestHit && (organ == HitBoxType::Any || shot.type == organ) &&
           (!animal || shot.bestHit->drcmObject->enemyController == animal);
}

// The nearest target whose organ lies open; when none does, the nearest.
Ref<NavPointEnemyController> FindTarget(HitBoxType organ) {
    SpawnController::Enemies targets = Level::Current()->animals->GetTargetEnemies();
    std::erase_if(targets, [](const auto& enemy) { return !enemy || enemy->IsDead(); });
    if (targets.empty()) throw std::runtime_error("there is no target");
    std::ranges::sort(targets, {}, [](const auto& enemy) { return enemy->GetDistanceToPlayer(); });
    const Vec3 eye = Camera::Main()->Owner().Position();
    const auto open = std::ranges::find_if(targets, [&](const auto& enemy) {
        return WouldHit(organ, Normalized(enemy->body->GetHitBoxTransform(organ)->Position() - eye), enemy);
    });
    return open == targets.end() ? targets.front() : *open;
}

// Of a hundred shots, so many go where he aims; the others go beside it.
Sequence Shoot(float chance) {
    if (RandomReal(0, 1) > chance) {
        const auto view = Level::Current()->aim;
        int turns = 0;
        do {
            view->SetRotationY(view->GetRotationY() + 4);
            co_await NextFrame();
        } while (++turns < 5 && WouldHit(HitBoxType::Any, Camera::Main()->Owner().Forward()));  // a long animal
    }
    Level::Current()->rifle->TryShoot();  // at once: in the next frame something else may lie there
    co_await NextFrame();
}

// One tap of the close fight. Where few frames are shown, the tap takes a single one.
Sequence Tap(int frames) {
    constexpr float longFrame = 0.04f;
    const bool isOneFrame = FrameTime() > longFrame;
    for (const auto kind : {Input::Report::KeyDown, Input::Report::KeyUp}) {
        global<Input>().Tell({.kind = kind, .name = "space"});
        for (int frame = 0; frame < frames && !isOneFrame; ++frame) co_await NextFrame();
    }
    if (isOneFrame) co_await NextFrame();
}

// Follows a target and shoots once the organ lies open. An attack ends it: the player needs his hands.
Sequence TryToShoot(HitBoxType organ, bool* hasShot, float chance = 1) {
    constexpr float patience = 5;
    const double start = global<Clock>().time;
    const auto isOpen = [organ] { return WouldHit(organ, Camera::Main()->Owner().Forward()); };
    bool hasAimed = true;
    try {
        const Ref<Object> place = FindTarget(organ)->body->GetHitBoxTransform(organ);
        co_await AimAt(place, aiming, [start, organ, isOpen] {
            const double passed = global<Clock>().time - start;
            return QTEManager::IsActive() || PopupManager::HasActivePopups() || passed > patience ||
                   (passed > aiming && organ != HitBoxType::Any && isOpen()) ||
                   (organ == HitBoxType::BodyShot && isOpen());  // on the way to the heart
        });
    } catch (const std::runtime_error&) {
        hasAimed = false;  // it ran out of sight, or the next ones are still to come
    }
    if (!hasAimed || QTEManager::IsActive() || PopupManager::HasActivePopups()) co_return co_await NextFrame();
    const auto weapon = Level::Current()->rifle;
    if (!weapon->CanShoot() || !isOpen()) co_return co_await NextFrame();
    *hasShot = true;
    co_await Shoot(chance);
}

// The head of the nearest fighter whom the player could hit from here; none when all are hidden or down.
Ref<Object> FindOpponent() {
    const Vec3 eye = Camera::Main()->Owner().Position();
    Ref<Object> nearest;
    for (const auto& [id, state] : global<Roster>().players) {
        const Ref<PvPPlayer>& other = state->playerInterface;
        if (!other || other->IsLocalPlayer() || other->IsDead()) continue;
        const Ref<Object> head = other->Owner().FindChild("Hero/FighterBody/root/hips/spine1/spine2/spine3/neck/head");
        if (!head || !head->IsActiveInScene()) continue;
        const float distance = Distance(eye, head->Position());
        if (nearest && distance > Distance(eye, nearest->Position())) continue;
        if (!CastRay({eye, Normalized(head->Position() - eye)}, distance, sceneLayers)) nearest = head;
    }
    return nearest;
}

bool IsHuntOver() { return Phase::IsGameEnded() || Phase::Now() == LevelPhase::Result; }

}

Sequence FightOn(float chance, bool* hasShot) {
    const auto weapon = Level::Current()->rifle;
    const auto player = PvPPlayer::Local();
    const bool canLook = weapon->IsInState(Weapon::WeaponState::Idle) && !player->IsDead();
    if (canLook) weapon->Zoom();  // without the scope shots stray
    const bool canShoot = weapon->IsZoomed() && weapon->CanShoot() && !player->IsDead();
    const Ref<Object> head = canShoot ? FindOpponent() : nullptr;
    if (!head) co_return co_await NextFrame();
    const auto hasEnded = [player] { return player->IsDead() || IsHuntOver(); };
    bool hasAimed = true;
    try {
        co_await AimAt(head, aiming, hasEnded);
    } catch (const std::runtime_error&) {
        hasAimed = false;  // beyond what can be aimed at from here
    }
    if (!hasAimed || hasEnded()) co_return co_await NextFrame();
    if (hasShot) *hasShot = true;
    co_await Shoot(chance);
}

namespace {

Sequence ShootAt(std::vector<std::string> words) {
    const bool misses = !words.empty() && words[0] == "beside";
    const HitBoxType organ = FindOrgan(words.empty() || misses ? "any" : words[0]);
    const double end = global<Clock>().time + 60;
    for (bool hasShot = false; !hasShot;) {
        if (Phase::Now() == LevelPhase::Match) co_await FightOn(misses ? 0 : 1, &hasShot);
        else co_await TryToShoot(organ, &hasShot, misses ? 0 : 1);
        if (global<Clock>().time > end) throw std::runtime_error("no such shot in a minute");
    }
}

}

// Who comes near is beaten in the close fight.
Sequence HuntOn(float chance) {
    if (QTEManager::IsActive()) co_return co_await Tap(1);
    bool hasShot = false;
    const auto weapon = Level::Current()->rifle;
    if (weapon->IsInState(Weapon::WeaponState::Idle)) weapon->Zoom();  // without the scope shots stray
    if (weapon->IsZoomed()) co_await TryToShoot(Level::Current()->progress->missionKillType, &hasShot, chance);
    else co_await NextFrame();
}

Sequence HuntToTheEnd(std::vector<std::string> words) {
    const float chance = words.empty() ? 1 : float(std::atoi(words[0].c_str())) / 100;
    const bool isMatch = Phase::Now() == LevelPhase::Match;
    if (!isMatch && !Level::Current()) throw std::runtime_error("there is no hunt");
    if (!global<Window>().IsOpen()) global<Screen>().isWatched = false;  // until the next line: it is a long way
    constexpr double longest = 300, patience = 5;                        // until somebody answers a popup
    const double end = global<Clock>().time + longest;
    double free = global<Clock>().time;
    while (!IsHuntOver()) {
        co_await (isMatch ? FightOn(chance) : HuntOn(chance));
        const double now = global<Clock>().time;
        if (!PopupManager::HasActivePopups()) free = now;
        if (now > free + patience) throw std::runtime_error("a popup stands over the hunt");
        if (now > end) throw std::runtime_error("the hunt isn't over after five minutes");
    }
}

namespace {

// The nearest ones stand where their way to the player ends, and run at him.
Sequence Attack(std::vector<std::string> words) {
    const int count = words.empty() ? 1 : std::atoi(words[0].c_str());
    SpawnController::Enemies nearest = Level::Current()->animals->GetAllHunters();
    std::ranges::sort(nearest, {}, [](const auto& enemy) { return enemy->GetDistanceToPlayer(); });
    if (int(nearest.size()) < count) throw std::runtime_error("there are not so many hunters");
    nearest.resize(std::size_t(count));
    for (const auto& enemy : nearest) {
        if (!enemy->walk.route || enemy->walk.route->attackPoints.empty()) continue;
        Vec3 place = enemy->walk.route->attackPoints.back()->Owner().Position();
        if (const auto ground = FindGround(place + Vec3{0, 30, 0}, 60)) place.y = ground->point.y;
        enemy->walk.PutBeforePlayer(place);
    }
    const double end = global<Clock>().time + 20;
    while (!QTEManager::IsActive()) {
        if (global<Clock>().time > end) throw std::runtime_error("they don't arrive");
        for (const auto& enemy : nearest)
            if (enemy->walk.move != Walk::Move::ToPlayer)  // it looked around until now
                enemy->ResetMoveToPlayer(Distance(enemy->Owner().Position(), PlayerMoveController::PlayerPosition()),
                                         0);
        co_await NextFrame();
    }
    for (const auto& enemy : nearest) enemy->StartAttacking();
}

// Until the close fight is over.
Sequence TapOn(std::vector<std::string> words) {
    const double end = global<Clock>().time + (words.empty() ? 60 : std::atof(words[0].c_str()));
    while (QTEManager::IsActive() && global<Clock>().time < end) co_await Tap(3);
}

// In the place of the one that the player has equipped.
Sequence TakeRifle(std::vector<std::string> words) {
    while (!global<Global>().dataLoaded) co_await NextFrame();
    const int id = words.empty() ? 0 : std::atoi(words[0].c_str());
    if (!GameDataHolder::GetGun(WeaponType::SniperRifle, id))
        throw std::runtime_error("there is no rifle " + std::to_string(id));
    OwnedGunData gun(WeaponType::SniperRifle, id);
    gun.weaponLevel = 1;
    gun.MaxGun();
    EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats(gun));
}

// As many animals in all: more of those that it has.
void FillWith(int count, GameMissionData& mission) {
    auto& routes = mission.spawns.singleSpawn;
    int present = 0;
    for (const BaseRouteData& route : routes) present += int(route.enemies.size());
    for (std::size_t i = 0; present < count && !routes.empty(); ++i, ++present) {
        auto& enemies = routes[i % routes.size()].enemies;
        enemies.push_back(enemies.front());
    }
}

}

// "boss 1", "daily 3": the mode and the number; without a mode, of the story.
GameMissionData FindHunt(std::vector<std::string>& words) {
    constexpr std::pair<const char*, MissionModes> modes[] = {
        {"story", MissionModes::Mission},     {"boss", MissionModes::Boss},
        {"wanted", MissionModes::Wanted},     {"daily", MissionModes::DailyHunting},
        {"survival", MissionModes::Survival}, {"extermination", MissionModes::Extermination}};
    MissionModes mode = MissionModes::Mission;
    for (const auto& [name, named] : modes)
        if (!words.empty() && words.front() == name) {
            mode = named;
            words.erase(words.begin());
        }
    if (!words.empty() && words.front() == "against") {
        if (words.size() < 3) throw std::runtime_error("hunt against KIND NUMBER");
        GameMissionData hunt = GameMissionData::Create(mode, std::atoi(words[2].c_str()));
        const int kind = std::atoi(words[1].c_str());
        hunt.spawns.targetsID = {kind};
        for (BaseRouteData& route : hunt.spawns.singleSpawn)
            for (auto& enemy : route.enemies) enemy.enemyID = kind;
        words.erase(words.begin(), words.begin() + 2);
        return hunt;
    }
    const bool isReef = !words.empty() && words.front() == "reef";
    if (isReef) words.erase(words.begin());
    const int number = words.empty() ? 0 : std::atoi(words[0].c_str());
    return isReef ? GameMissionData::CreateInReef(number) : GameMissionData::Create(mode, number);
}

Sequence WaitForLoader() {
    constexpr double patience = 20;
    const double end = global<Clock>().time + patience;
    while (!global<Global>().dataLoaded || BaseLoader::Instance()) {
        if (global<Clock>().time > end) throw std::runtime_error("a loading screen still waits for its button");
        co_await NextFrame();
    }
}

namespace {

// By finger, or by the key that it shows.
Sequence UseButton(std::vector<std::string> words) {
    if (words.empty() || words.size() > 2) throw std::runtime_error("use BUTTON [TIMES]");
    const Ref<Object> button = engine::FindTarget(words[0]);
    const Ref<KeyHint> hint = button->GetBelow<KeyHint>();
    const int times = words.size() == 1 ? 1 : std::atoi(words[1].c_str());
    for (int time = 0; time < times; ++time) {
        const std::string key = KeySign::FindKey(hint ? hint->GetKeys() : std::vector<std::string>());
        try {
            if (key.empty()) co_await PressTarget(words[0]);
            else co_await PressKey(key);
        } catch (const std::runtime_error&) {  // it may go before the finger comes down again
            if (time == 0 || (button && IsShown(*button))) throw;
        }
        if (!button || !IsShown(*button)) co_return;
    }
}

// As the menu's button does, without its questions.
Sequence BeginHunt(std::vector<std::string> words) {
    co_await WaitForLoader();
    const auto mission = std::make_shared<GameMissionData>(FindHunt(words));
    if (words.size() > 1) FillWith(std::atoi(words[1].c_str()), *mission);
    MenuActions::DropPopups();  // nothing stands in front of that button
    MissionLaunch::LoadMapLevel(mission);
    co_await NextFrame();
}

// As the arena's button does: the seats that nobody takes are played by the game.
Sequence BeginMatch(std::vector<std::string> words) {
    co_await WaitForLoader();
    if (!words.empty()) {
        if (!PlayFabConnection::IsLogged()) co_await PlayFabConnection::Login();
        co_await PvPLeague::Load();  // it tells a length, too
        global<MatchSettings>().duration = float(std::atof(words[0].c_str()));
        if (words.size() > 1) global<MatchSettings>().matchmakingRoomWaitNotFound = float(std::atof(words[1].c_str()));
    }
    MenuActions::DropPopups();
    PvPMultiplayerClient::Instance()->SearchForGame();
}

Sequence TellPoints(std::vector<std::string>) {
    std::string result = "match:";
    for (const auto& [id, player] : global<Roster>().players)
        result += " " + std::to_string(id) + " has " + std::to_string(player->score) + " by " +
                  std::to_string(player->shotInTarget) + " of " + std::to_string(player->totalShots) + " shots, " +
                  std::to_string(player->kills) + " kills, " + std::to_string(player->deaths) + " deaths (" +
                  player->name + ");";
    global<Log>().Write(result);
    co_return;
}

}

std::vector<JourneyWord> HuntWords() {
    return {{"hunt",
             "hunt [MODE] NUMBER [ANIMALS]: begins that hunt, with as many animals if it has fewer; "
             "hunt against KIND NUMBER: all are of that kind",
             &BeginHunt},
            {"match",
             "match [SECONDS [PATIENCE]]: looks for a match in the arena, of that length; who opens one waits so long",
             &BeginMatch},
            {"points", "points: writes down who each fighter of the match is, and what he has", &TellPoints},
            {"shoot",
             "shoot [ORGAN]: at a near target, when its brain, heart, lung, head or body lies open; "
             "shoot beside: misses it",
             &ShootAt},
            {"win",
             "win [PERCENT]: shoots at the targets, in the organ that counts, until hunt or match is over; so many hit",
             &HuntToTheEnd},
            TrialWord(),
            {"use",
             "use BUTTON [TIMES]: of the hunt's display, by finger or by the key that it shows; while it is there",
             &UseButton},
            {"attack", "attack [NUMBER]: so many of the nearest hunters are upon the player at once", &Attack},
            {"tap", "tap [SECONDS]: as quickly as a close fight wants it; to its end, or so long", &TapOn},
            {"rifle", "rifle NUMBER: the player has this one now, fully built", &TakeRifle}};
}

}
