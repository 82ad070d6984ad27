/*
 * Runs a match in its level, from the spawning of the fighters through death and return to the
 * result. StartGame fixes the start on the service's clock; from then on Frame watches the time
 * left and calls EndGame when it is used up, and ShowResult waits for the last points. A death
 * goes from PlayerDied through SpawnPlayerMultiplayer to the client, and RespawnPlayer later
 * undoes what it did to the local player's view, rifle and control. Kills and head shots arrive as
 * game events and become points, sent by the machine that owns the attacker. While gameStarted is
 * false, Frame and FollowMastersTime do nothing.
 */
#include "game/pvp/PvPGameController.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"
#include "game/foundation/Phase.h"
#include "game/hud/MissionGUIController.h"
#include "game/hunt/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/MatchScoreWindow.h"
#include "game/pvp/MatchSettings.h"
#include "game/pvp/MatchSignals.h"
#include "game/pvp/PregamesPlayersWindow.h"
#include "game/pvp/PvPGUIController.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/ShootInfoClouds.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/Weapon.h"

namespace game {

namespace {

using enum PvPLeague::PvPEventPoints;

constexpr const char* startTimeKey = "match_start_time";
constexpr float endGameSyncTime = 15;  // seconds before the end all take the master's time once more
constexpr float scoreWindowDelay = 2;
constexpr double longestDifference = 1;  // seconds, of what players take for the time
// Seconds until the last points are known: who is silent for longer than that is no longer in the match.
constexpr float shortestSettling = 1.5f, longestSettling = 12;

void LowerRifle() {
    const auto weapon = Level::Current()->rifle;
    weapon->ResetWeaponState();
    weapon->PlayPutDownAnim();
}

// Who looked through the scope goes on seeing the same place, without it and without the rifle.
void DropRifle() {
    if (!Level::Current()->rifle->IsZoomed()) return LowerRifle();
    const auto cameras = Level::Current()->cameras;
    // Read before ResetWeaponState and set again after it, so that the scope's field of view
    // outlasts the reset.
    const float fieldOfView = cameras->GetFPSCam()->fieldOfView;
    Level::Current()->rifle->ResetWeaponState();
    cameras->SetFPSCamFov(fieldOfView);
    Level::Current()->aim->SetGunVisible(false);
}

}

Ref<PvPGameController> PvPGameController::Current() {
    const auto level = Level::Current();
    return level ? level->Owner().Get<PvPGameController>() : nullptr;
}

void PvPGameController::Created() {
    EscapeButtonHandler::Register(*this);  // he may leave before the start too
    global<GameEvents>().onKill.Add(this, &PvPGameController::OnKill);
    // Head shots are paid when they hit, apart from the kill that may follow in OnKill. Both
    // fighters are dereferenced, so whoever raises the event for a head shot must pass an attacker
    // and a victim.
    global<GameEvents>().onPlayerDamage.Add(
        this, [this](DamageType type, float, Ref<PvPPlayer> attacker, Ref<PvPPlayer> victim) {
            if (type == DamageType::HeadShot) AddPoints(event_headshot, *attacker, *victim);
        });
    service.onProperties.Add(this, &PvPGameController::FollowMastersTime);
}

void PvPGameController::Disabled() { EscapeButtonHandler::Deregister(*this); }

void PvPGameController::SpawnBots() {
    // The ids run on from firstBot without a gap: three bots get firstBot, firstBot + 1 and
    // firstBot + 2.
    for (int i = 0; i < Roster::GetBotAmount(); ++i)
        service.Call(service.CreateObject("PvPPlayerHolder", {}, true), "InitRPC", {firstBot + i, true});
}

// The time of 0 is raised to the least delay in SpawnPlayerMultiplayer, so the bots come after
// 0.05 seconds.
void PvPGameController::RespawnBots() {
    for (const auto& [id, player] : global<Roster>().players)
        if (player->isAI) SpawnPlayerMultiplayer(id, 0);
}

void PvPGameController::StartGame() {
    // If the phase can't be entered, nothing below may happen: neither the start time nor the
    // count of games is touched.
    if (!Phase::Enter(LevelPhase::Match)) return;
    if (PopupManager::HasActivePopups()) MissionGUIController::OnInGamePopupShow();  // he may want to leave
    else Level::Current()->play->EnableControl();
    // Must come before matchStartTime is set: while that is 0, GetTimeLeft gives the whole
    // duration from the settings, cut to full seconds. A line later it would already subtract the
    // time since the start.
    matchDuration = GetTimeLeft();
    matchStartTime = ownStartTime = global<Roster>().startsAt;
    // Has to be true before FollowMastersTime is called below, which ignores the master's time in
    // a match that hasn't started.
    gameStarted = true;
    if (global<Lesson>().isOver) ++global<PlayerData>().gameCount;
    if (service.IsMaster()) service.SetProperty(startTimeKey, matchStartTime);
    else if (service.Room()) FollowMastersTime(service.Room()->properties);
    global<GameEvents>().onGameStarted.Raise();
}

// Takes the master's start if it lies within a second of this machine's own. With an own start of
// 100.0 a time of 100.4 is taken and one of 103.0 ignored. It is compared with ownStartTime, not
// with the time taken last, so repeated corrections can't add up to more than that second. A
// missing property or one of another type changes nothing.
void PvPGameController::FollowMastersTime(const online::Properties& properties) {
    const auto found = properties.find(startTimeKey);
    const double* start = found == properties.end() ? nullptr : std::get_if<double>(&found->second);
    if (gameStarted && start && std::abs(*start - ownStartTime) <= longestDifference) matchStartTime = *start;
}

float PvPGameController::GetTimeLeft() const {
    // An end that is pending counts as no time left, whatever the clock says.
    if (Phase::IsEndPending()) return 0;
    if (matchStartTime == 0) return std::trunc(global<MatchSettings>().duration);
    // The clock is read in double and narrowed to float after the subtraction, so a large service
    // time costs no precision. Below zero it stays at 0.
    return std::max(matchDuration - float(service.Time() - matchStartTime), 0.0f);
}

// Before the start the full number is shown. Once the match runs, 59.3 seconds left round up to 60
// and show as 59; with nothing left it stays at 0 instead of going to -1.
int PvPGameController::GetShownTime() const {
    const int seconds = int(std::ceil(GetTimeLeft()));
    return matchStartTime > 0 ? std::max(seconds - 1, 0) : seconds;
}

void PvPGameController::Frame() {
    if (!gameStarted || !service.Room()) return;  // who has dropped out reads of that, however long he takes
    // The exchange stands last in the condition, so endSynced is set no sooner than this machine
    // is master and the last 15 seconds have begun. A machine that becomes master within them
    // still sends the time once.
    if (service.IsMaster() && GetTimeLeft() <= endGameSyncTime && !std::exchange(endSynced, true))
        service.SetProperty(startTimeKey, matchStartTime);
    if (GetTimeLeft() <= 0) EndGame();
}

void PvPGameController::ForceEnd() {
    if (gameStarted && service.IsMaster()) EndGame();
}

void PvPGameController::EndGame() {
    // First of all, so that Frame and ForceEnd can't end the match a second time while the result
    // is awaited.
    gameStarted = false;
    // Drops the score board that PlayerDied may have put off, or it would open over the end of the
    // match.
    CancelCalls();
    EscapeButtonHandler::Deregister(*this);
    PopupManager::Instance()->CloseAllPopups();
    Phase::Enter(LevelPhase::Ending);
    // A dead player's rifle has already been dropped by PlayerDied.
    if (!PvPPlayer::Local()->IsDead()) LowerRifle();
    global<GameEvents>().onGameEnded.Raise();
    PvPMultiplayerClient::Instance()->SendMatchEnded();
    Start(ShowResult());
}

// Once all have the same points: over a poor network the last hit is heard of late.
Sequence PvPGameController::ShowResult() {
    // The result comes after 1.5 seconds at the earliest, and after about 12 if somebody's points
    // never become final. If the last ones are final after 4 seconds, it comes then.
    const double since = service.Time();
    const auto isSettled = [this, since] {
        return global<Roster>().HaveAllReached(PlayerState::GameState::PointsFinal) ||
               service.Time() > since + longestSettling;
    };
    co_await Seconds(shortestSettling);
    // The popup is shown just to those who really have to wait; closing it below is asked for in
    // either case.
    if (!isSettled()) PopupFactory::ShowLoadingPopup();
    co_await Until(isSettled);
    PopupManager::Instance()->CloseLoadingPopup();
    // The rank is read after the wait, since points that come late can still change who wins.
    global<GameStatusHolder>().levelCompleted = global<Roster>().GetOwnRank().wins;
    Phase::Enter(LevelPhase::Result);
}

// Places.

bool PvPGameController::HasPlace(int index) {
    return std::ranges::any_of(FindAll<PlayerMove>(), [&](const auto& place) { return place->Index == index; });
}

// Any where nobody stands, lies or is about to come. He can't walk away from there: if possible he sees somebody.
int PvPGameController::GetSpawnPoint(int multiId) const {
    // Collects the free places, and among them those from which another fighter's place can be
    // seen, then draws one at random. With places 1, 2 and 3 free and somebody in sight of 2
    // alone, it is 2; with nobody in sight it may be any of the three.
    std::vector<int> free, lively;
    const auto& players = global<Roster>().players;
    for (const Ref<PlayerMove>& place : FindAll<PlayerMove>()) {
        bool isFree = true, seesSomebody = false;
        for (const auto& [id, player] : players) {
            const Ref<PvPPlayer>& other = player->playerInterface;
            if (!other) continue;
            // The fighter himself is not left out here: a place he still occupies is not free for
            // him either. For the sight below he doesn't count.
            isFree &= !other->Occupies(place->Index);
            seesSomebody |= id != multiId && other->GetSpawnPointNo() >= 0 && place->Sees(other->GetSpawnPointNo());
        }
        if (isFree) free.push_back(place->Index);
        if (isFree && seesSomebody) lively.push_back(place->Index);
    }
    // With no free place the answer is 0, which callers can't tell from a drawn place 0.
    if (free.empty()) return 0;
    return GetRandom(lively.empty() ? free : lively);
}

void PvPGameController::SpawnPlayerMultiplayer(int playerNr, float respawnTime) {
    constexpr float least = 0.05f;
    const auto player = global<Roster>().GetPlayer(playerNr);
    const float shorter = player ? 1 - player->characterStats.GetRespawnMod() : 1;
    // The perk shortens the time first, then the delay of the network comes off. For 10 seconds
    // and a mod of 0.2 that is 8 less syncDelay, but at least 0.05. For an unknown player the time
    // isn't shortened.
    const float delay = std::max(respawnTime * shorter - Constants::syncDelay, least);
    PvPMultiplayerClient::Instance()->RespawnPlayer(playerNr, delay);
    if (player && player->playerInterface) player->playerInterface->ExpectPlace(delay);
}

void PvPGameController::PlayerDied(PvPPlayer& player) {
    float respawnTime = global<MatchSettings>().respawnTime;
    if (!player.IsLocalPlayer())
        respawnTime *= 1 - player.stats.characterStats.GetRespawnMod();  // for bots it counts twice
    SpawnPlayerMultiplayer(player.GetMultiPlayerID(), respawnTime);
    // From here on it is about screen and controls, which a bot's death must leave alone.
    if (!player.IsLocalPlayer()) return;
    Level::Current()->play->DisableControl();
    DropRifle();
    SoundManager::Play("BodyFall", 0.4f);  // his own
    Level::Current()->cameras->DisableGUICam();
    CallLater(&PvPGameController::ShowScoreBoard, scoreWindowDelay);
}

void PvPGameController::ShowScoreBoard() { board->ShowWindow(); }

void PvPGameController::RespawnPlayer() {
    // A player who comes back within the two seconds would otherwise get the score board over his
    // running game.
    CancelCalls(&PvPGameController::ShowScoreBoard);
    Level::Current()->cameras->EnableGUICam();
    board->HideWindow();
    display->HideDamageIndicator();
    display->ShowDeath(false);  // not a frame later
    Level::Current()->cameras->RestoreGameCamera();
    const auto weapon = Level::Current()->rifle;
    weapon->SetSpeeds(PvPPlayer::Local()->stats.characterStats.GetCamouflageFirerateMod(), 1);
    weapon->reloadsAtOnce = [] { return PvPPlayer::Local()->ReloadsAtOnce(); };
    weapon->Reset();
    weapon->PlayPutUpAnim();
    // Before the start and after the end he stands in his place without control; at the start
    // StartGame gives it to him.
    if (!gameStarted) return;
    Level::Current()->play->EnableControl();
    SoundManager::Play("Respawn");
}

// Nobody pays for his last second of waiting, nor for the match's.
Deal PvPGameController::ReturnAtOnce() const {
    // Asked anew whenever the deal is looked at, so the offer ends by itself when he lives again
    // or the match is over. No price means no offer: with 4 seconds to his return but 0.8 left of
    // the match there is none.
    const auto ask = [this]() -> std::optional<Price> {
        constexpr float least = 1;
        const auto player = PvPPlayer::Local();
        if (!gameStarted || !player->IsMine() || !player->IsDead()) return {};
        if (std::min(player->TimeToRespawn(), GetTimeLeft()) <= least) return {};
        return Price{Constants::DIAMOND_ID, int(global<MatchSettings>().respawnCost)};
    };
    return {ask, [] { PvPPlayer::Local()->InstantRespawn(); }};
}

// Points.

void PvPGameController::OnKill(int killerId, int victimId, float share, DamageType /*type*/) {
    const Roster& roster = global<Roster>();
    const auto killerState = roster.GetPlayer(killerId), victimState = roster.GetPlayer(victimId);
    const Ref<PvPPlayer> killer = killerState ? killerState->playerInterface : nullptr;
    const Ref<PvPPlayer> victim = victimState ? victimState->playerInterface : nullptr;
    // An unknown victim ends it. An unknown killer brings no points, but the victim's death still
    // settles the revenge of others below.
    if (!victim) return;
    if (killer && !killer->IsMine()) {
        // Whether it was one shot or a revenge is decided on the killer's own machine, so both are
        // allowed for here.
        SeePoints(*killer, {event_kill, event_one_shot, event_revenge});
        if (killerState->kills % PlayerStats::streak == 0) SeePoints(*killer, {event_streak});
    }
    if (killer) {
        const bool isStreak = killer->stats.ReportPvPKill();
        AddPoints(event_kill, *killer, *victim);
        if (share >= 0.9f) AddPoints(event_one_shot, *killer, *victim);
        // Must be read before the loop below, which clears this very mark.
        if (killer->stats.revengeEnemyId == victimId) AddPoints(event_revenge, *killer, *victim);
        if (isStreak) AddPoints(event_streak, *killer, *victim);
    }
    // Whoever was after the victim has lost his chance, even if another one killed him. After that
    // the victim gets his killer as the new enemy.
    for (const auto& [id, player] : roster.players)
        if (player->playerInterface && player->playerInterface->stats.revengeEnemyId == victimId)
            player->playerInterface->stats.revengeEnemyId = -1;
    victim->stats.SetRevengeId(killerId);
}

// Of one who plays at another machine: the most that he can have got for it.
void PvPGameController::SeePoints(PvPPlayer& attacker, std::initializer_list<PvPLeague::PvPEventPoints> events) {
    const auto state = global<Roster>().GetPlayer(attacker.GetMultiPlayerID());
    const Stats& hunter = attacker.stats.characterStats.perkStats.headshotHunter;
    for (const auto type : events) {
        // The perk's luck is not known here, so it is taken as having worked. Rounding up keeps
        // the sum from falling below the real one: 5 points with a procEffect of 50 make 7.5 and
        // count as 8.
        const float more = type == event_headshot && hunter.available ? hunter.contentData->procEffect / 100 : 0;
        if (state) state->SeeScore(int(std::ceil(float(PvPLeague::GetEventPoints(type)) * (1 + more))));
    }
}

void PvPGameController::AddPoints(PvPLeague::PvPEventPoints type, PvPPlayer& attacker, PvPPlayer& victim) {
    if (!attacker.IsMine()) return;  // his own machine tells of them
    const int id = attacker.GetMultiPlayerID();
    float points = float(PvPLeague::GetEventPoints(type));
    // The perk is rolled here, once for each head shot that counts. If it adds 0.25 to 5 points,
    // 6.25 is sent as 6.
    if (type == event_headshot && !multiShot)
        points *= 1 + attacker.stats.characterStats.ProcHeadshotHunterMultiplier(id, victim.GetMultiPlayerID());
    const int whole = int(std::nearbyint(points));
    PvPMultiplayerClient::Instance()->SendScore(id, type, whole);
    // A bot's points are sent as well but not shown.
    if (attacker.IsLocalPlayer()) clouds->Show(GetHitText(type, whole));
}

StringData PvPGameController::GetHitText(PvPLeague::PvPEventPoints type, int points) {
    // In the order of PvPEventPoints, whose value is the index. A new event needs its text at the
    // same place.
    constexpr const char* texts[] = {"pvp_points_kill", "pvp_points_headshot", "pvp_points_one_shot",
                                     "pvp_points_revenge", "pvp_points_streak"};
    return StringManager::GetData(texts[int(type)], {points});
}

// Leaving.

void PvPGameController::EscapeButtonAction() {
    if (PopupManager::HasActivePopups()) return;
    MissionGUIController::OnInGamePopupShow();
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal)
        ->SetHeader("pvp_popup_exit_title")
        .SetBodyTemplate("Text")
        .SetBodyLabel("Text", StringManager::GetData("pvp_popup_exit_warning"))
        .SetButtons({{.action = {this, &PvPGameController::ExitGame}, .labelId = "popup_ingame_end_hunt"},
                     {.variant = PopupButtonParams::Variant::GreenDarkButton, .labelId = "popup_ingame_resume_game"}})
        .SetBlendState(false)  // the match goes on
        .SetOnClose({nullptr,
                     [] {
                         MissionGUIController::OnIngamePopupClose();
                         // Closing the popup must not leave a dead player with control: he gets it
                         // back in RespawnPlayer.
                         const auto player = PvPPlayer::Local();
                         if (player && player->IsDead()) Level::Current()->play->DisableControl();
                     }})
        .Finish();
}

void PvPGameController::ExitGame() {
    // Before the room is left, so that Frame doesn't end the match in the regular way and show a
    // result to someone who is going.
    gameStarted = false;
    EscapeButtonHandler::Deregister(*this);
    PvPMultiplayerClient::Instance()->LeaveRoom();
    Level::Current()->play->GoToMenu();
}

DESCRIBE(PvPGameController, Component) {
    FIELDS(display, lineUp, board, clouds);
    UNSAVED(gameStarted);
    OPERATIONS(EscapeButtonAction, ExitGame, ForceEnd);
}

}
