// What each kind of hunt tells on its pin.
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/level/DailyHunt.h"
#include "game/pages/map/MissionModePin.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/TierProgress.h"
#include "game/pvp/PvPLeague.h"

namespace game {

namespace {

// Held at the whole, as the number can go past it: 12 of 10 reads 10/10.
std::string Count(int number, int all) { return std::to_string(std::min(number, all)) + "/" + std::to_string(all); }

}

class StoryModePin : public MissionModePin {
    // Takes the place of the base's test and so doesn't look at the opening. The pin is never
    // locked, and a finished story turns clicks away.
    MissionModeStatus FindStatus(const TierProgress& tier) const override {
        return tier.IsStoryCompleted() ? MissionModeStatus::Completed : MissionModeStatus::Available;
    }
    void ShowNote(const TierProgress& tier) override {
        SetNote(Count(tier.tierStoryMissionNo, Constants::MISSIONS_PER_TIER));
    }
    DESCRIBED(StoryModePin)
};
DESCRIBE(StoryModePin, MissionModePin) {}

class BossModePin : public MissionModePin {
    // As with the story, there is no lock, only available or completed.
    MissionModeStatus FindStatus(const TierProgress& tier) const override {
        return tier.IsBossCompleted() ? MissionModeStatus::Completed : MissionModeStatus::Available;
    }
    void ShowNote(const TierProgress& tier) override {
        SetNote(Count(tier.tierBossMissionNo, Constants::BOSSES_PER_TIER));
    }
    DESCRIBED(BossModePin)
};
DESCRIBE(BossModePin, MissionModePin) {}

class WantedModePin : public MissionModePin {
    MissionModeStatus FindStatus(const TierProgress& tier) const override {  // the lesson's boss comes first
        // Holds only on the first map. On the others the pin is available whatever step the lesson
        // has reached.
        const bool isLesson = tier.tier == 1 && global<Lesson>().reached < TutorialStep::BossCompleted;
        return isLesson ? MissionModeStatus::Disabled : MissionModeStatus::Available;
    }
    // The base would name a story mission to be played first, but this lock waits for the lesson's
    // boss, so the mode's name alone is told.
    std::string WhyLocked() const override { return StringManager::Get("mode_wanted"); }
    // The empty text hides the note's line.
    void ShowNote(const TierProgress&) override { SetNote(""); }
    DESCRIBED(WantedModePin)
};
DESCRIBE(WantedModePin, MissionModePin) {}

class DailyModePin : public MissionModePin {
    // Used only in the text of the lock, in place of the mode's own name. The lock itself is the
    // base's, by story and boss missions.
    const char* NameInLock() const override { return "game_mode_daily"; }
    // When the day's hunt is done a plain text stands there, and SetNote stops the countdown that
    // ran before.
    void ShowNote(const TierProgress&) override {
        if (PlayerData::Prefs().dailyHuntCompleted) SetNote(StringManager::Get("dailyMissionCompleted"));
        else CountDown(GetDailyHuntUnlockSecondsLeft());
    }
    DESCRIBED(DailyModePin)
};
DESCRIBE(DailyModePin, MissionModePin) {}

class SurvivalModePin : public MissionModePin {
    MissionModeStatus FindStatus(const TierProgress& tier) const override {
        // Switched off, it passes for completed: that refuses clicks and keeps it from inviting,
        // yet shows no lock. Switched on, the base's lock applies.
        return IsSwitchedOn() ? MissionModePin::FindStatus(tier) : MissionModeStatus::Completed;
    }
    void ShowNote(const TierProgress& tier) override {
        // Leaves before the tries and the prize, so a prize isn't offered while the mode is off.
        if (!IsSwitchedOn()) return SetNote(StringManager::Get("comming_soon"));
        SetNote(SurvivalLeaderboard::GetTriesLeft(tier));
        // After the tries, because a waiting prize puts its own text in their place.
        SetWaits(HasPrize(tier));
    }
    // Moves while a try is left today or a prize waits. Refresh asks only when the pin is
    // available, so the switch needn't be tested here.
    bool Invites(const TierProgress& tier) const override {
        return tier.survivalTimesPlayed < SurvivalLeaderboard::triesPerDay || HasPrize(tier);
    }
    // Each map has its own board, so the prize of one map doesn't show on the pin of another.
    static bool HasPrize(const TierProgress& tier) {  // of this map's board
        return PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(SurvivalLeaderboard::GetLeaderBoardName(tier.tier)) !=
               nullptr;
    }
    static bool IsSwitchedOn() { return global<RemoteConfigHelper>().survivalEnabled; }
    DESCRIBED(SurvivalModePin)
};
DESCRIBE(SurvivalModePin, MissionModePin) {}

class ExterminationModePin : public MissionModePin {
    void ShowNote(const TierProgress&) override {
        // The countdown has to start first: with a prize SetWaits stops it and writes its text
        // instead. The other way round the time would cover the prize.
        CountDown(ExterminationLeaderboard::GetSecondsLeft());
        SetWaits(
            PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(ExterminationLeaderboard::EXTERMINATION_LEADERBOARD));
    }
    // One piece of this mode's energy is enough to make the pin move; a waiting prize alone is
    // not.
    bool Invites(const TierProgress&) const override {
        return PlayerItems::Get(Constants::EXTERMINATION_ENERGY_ID) > 0;
    }
    DESCRIBED(ExterminationModePin)
};
DESCRIBE(ExterminationModePin, MissionModePin) {}

class PvPModePin : public MissionModePin {
    // The same order as for extermination: the league's time first, then the reward's text over it
    // if there is one.
    void ShowNote(const TierProgress&) override {
        CountDown(PvPLeague::GetSecondsLeft());
        SetWaits(PvPLeague::IsRewardToClaim());
    }
    // Rocks whenever it is open, for Refresh still holds back a locked pin.
    bool Invites(const TierProgress&) const override { return true; }
    DESCRIBED(PvPModePin)
};
DESCRIBE(PvPModePin, MissionModePin) {}

}
