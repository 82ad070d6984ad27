/*
 * Refreshes the match display every frame: time, place and points, health, and the direction of
 * the last hit. ShowDamage is called from outside when the player is hit; it only stores the
 * attacker and starts a time, which ShowAttacker then runs down. ShowLife also decides about the
 * death screen. Time and death screen are touched only when they change, the rest is set each
 * time.
 */
#include "game/pvp/PvPGUIController.h"

#include "engine/canvas/Label.h"
#include "engine/canvas/Rectangle.h"
#include "engine/core/NamedValues.h"
#include "engine/core/Random.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Phase.h"
#include "game/level/Level.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/PlayerState.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/Roster.h"
#include "game/weapons/FPSController.h"

namespace game {

namespace {

// The time turns to the danger colour below this, so from 9 on.
constexpr int hurry = 10;  // seconds

}

void PvPGUIController::Created() {
    global<Level::Events>().PostGame.Add(this, [this] { Owner().SetActive(false); });
}

void PvPGUIController::ShowDamage(const Ref<PvPPlayer>& attacker) {
    enemy = attacker;
    // A new hit starts the full time again, and the indicator turns to the latest attacker.
    damageShownFor = indicatorShowTime;
    // Marks add up with further hits until ShowAttacker clears them all together. One that is
    // already visible may be drawn again.
    bloodMarks.at(std::size_t(RandomWhole(0, int(bloodMarks.size()))))->SetActive(true);
    SoundManager::Play("BulletHit");
}

void PvPGUIController::HideDamageIndicator() {
    damageShownFor = 0;
    // Called at once, so that the indicator and the marks don't stay until the next frame.
    ShowAttacker();
}

void PvPGUIController::Frame() {
    ShowTime();
    ShowStanding();
    ShowLife();
    ShowAttacker();
}

void PvPGUIController::ShowTime() {
    const int seconds = PvPGameController::Current()->GetShownTime();
    // Leaving here while the second is the same also keeps the tick below to one per second.
    if (std::exchange(shownSeconds, seconds) == seconds) return;
    gameTimer->SetText(FormatTime(seconds));
    gameTimer->SetColour(NamedColour(seconds < hurry ? "danger" : "text"));
    const bool isInMatch = Phase::Now() == LevelPhase::Match && global<Roster>().GetLocalPlayer();  // not dropped out
    if (seconds < hurry && isInMatch) SoundManager::Play("ClockTick");
}

void PvPGUIController::ShowStanding() {
    const Roster& roster = global<Roster>();
    const auto ranking = roster.GetRanking();
    const auto own = std::ranges::find(ranking, roster.GetLocalPlayer(), &RankedPlayer::player);
    if (own == ranking.end()) return;                           // he has dropped out
    place->SetText(ToOrdinal(int(own - ranking.begin()) + 1));  // as the board numbers them
    points->SetText(std::to_string(own->player->score));
}

void PvPGUIController::ShowLife() {
    const auto player = PvPPlayer::Local();
    if (!player) return;
    // A fighter who is down counts as empty, whatever health is still stored for him.
    const float share = player->IsDead() ? 0 : player->stats.HPPercentage();
    const bool isLow = share < 1.0f / 3;
    // Rounded up, so that somebody alive with 0.4 left reads 1 and not 0.
    health->SetText(ToStringCurrency(int(std::ceil(share * player->stats.maxHP))));
    hpBar->SetFill(share);
    hpBar->SetColour(NamedColour(isLow ? "alarm" : "done"));
    heart->SetColour(NamedColour(isLow ? "danger" : "good"));
    // Swells between 1 and 1.2. The absolute sine at 5 per second gives a beat about every 0.63
    // seconds; an empty or healthy heart is still.
    const float beat = isLow && share > 0 ? 1 + 0.2f * std::abs(std::sin(float(global<Clock>().time) * 5)) : 1;
    heart->Owner().scale = {beat, beat, 1};
    ShowDeath(player->IsDead() && Phase::IsPlaying());
}

void PvPGUIController::ShowDeath(bool isDown) {
    // Goes on only when the state changes, so the killer is looked up once for each death.
    if (deathScreen->IsActive() == isDown) return;
    deathScreen->SetActive(isDown);
    if (!isDown) return;
    const int id = PvPPlayer::Local()->stats.revengeEnemyId;
    const auto who = global<Roster>().GetPlayer(id);
    // When the roster has nobody by that number, the name is cleared, so that none remains from an
    // earlier death.
    killer->SetText(who ? who->name : "");
    killerCap->SetColour(GetFighterColour(id));
}

void PvPGUIController::ShowAttacker() {
    damageShownFor = std::max(damageShownFor - FrameTime(), 0.0f);
    // The attacker may be gone before the time is up; then the indicator goes, while the blood
    // stays until the end.
    damageIndicator->SetActive(damageShownFor > 0 && enemy);
    if (damageShownFor <= 0)
        for (const Ref<Object>& mark : bloodMarks) mark->SetActive(false);
    const auto view = Level::Current()->aim;
    if (damageShownFor <= 0 || !enemy) return;
    // Worked out anew each frame, so it follows both the player's view and the attacker as they
    // move.
    damageIndicator->turn = Quat::FromEuler({0, 0, -GlobalHelper::AngleDir(view->Owner(), enemy->Position())});
}

DESCRIBE(PvPGUIController, Component) {
    FIELDS(gameTimer, place, points, health, hpBar, heart, deathScreen, killer, killerCap, damageIndicator, bloodMarks,
           indicatorShowTime);
}

}
