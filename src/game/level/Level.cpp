/*
 * Keeps one level as the current one and answers the static questions through it, so callers need
 * no level of their own and get an empty answer when there is none. Play ends in a fixed order:
 * the phase moves to Ending, the outcome is stored, onDecided is raised, and a delayed call leads
 * on to the result.
 */
#include "game/level/Level.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"

namespace game {

namespace {

struct CurrentLevel {
    Ref<Level> level;
};

const GameMissionData& MissionOrNone() {
    static const GameMissionData none;
    const GameMissionData* mission = Level::Mission();
    return mission ? *mission : none;
}

}

Ref<Level> Level::Current() { return global<CurrentLevel>().level; }

void Level::Created() {
    global<CurrentLevel>().level = this;
    // Calls planned in one phase must not reach into the next, and a hold on control ends with its
    // phase too.
    global<Phase>().onEntered.Add(this, [this] {
        phase = Phase::Now();
        isControlHeld = false;
        CancelCalls();
    });
}

bool Level::IsMatch() {
    const auto level = Current();
    return level && level->isMatch;
}

const GameMissionData* Level::Mission() {
    const auto level = Current();
    return level ? level->thisMission.get() : nullptr;
}

MissionModes Level::MissionType() {
    const GameMissionData* mission = Mission();
    return mission ? mission->type : MissionModes::None;
}

const Mode& Level::GetMode() { return Mode::Of(MissionType()); }
bool Level::IsBossMission() { return MissionOrNone().IsBoss(); }
bool Level::IsUnderwater() { return MissionOrNone().IsUnderwater(); }
int Level::GetTargetEnemyID() { return MissionOrNone().GetMainTargetEnemyID(); }
const SurvivalMission& Level::Survival() { return MissionOrNone().survival; }
const ExterminationMission& Level::Extermination() { return MissionOrNone().extermination; }

bool Level::HasControl() {
    const auto level = Current();
    // The backSince test bars the very frame in which a popup gave control back, so the press that
    // closed it can't also fire.
    return level && level->rifle && !level->isControlHeld && level->backSince != global<Clock>().frame &&
           Phase::Rules().control;
}

void Level::ReturnControlAfterPopup() {
    if (std::exchange(isControlHeld, false)) backSince = global<Clock>().frame;
}

bool Level::TryGoToPostGame(bool levelCompleted, float invokeTime) {
    // Enter comes before the delayed call is planned, because entering a phase cancels the level's
    // calls. If it refuses, the stored outcome stays untouched.
    if (!Current() || !Phase::Enter(LevelPhase::Ending)) return false;
    global<GameStatusHolder>().levelCompleted = levelCompleted;
    global<Events>().onDecided.Raise();
    GoToPostGameDelayed(invokeTime);
    return true;
}

void Level::GoToPostGameDelayed(float delay) {
    const auto level = Current();
    level->CancelCalls();
    level->CallLater(&Level::GoToPostGame, delay);
}

DESCRIBE(Level, Component) {
    FIELDS(isMatch);
    UNSAVED(phase);
    OPERATIONS(GoToPostGame);
}

}
