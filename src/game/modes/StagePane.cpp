// The map of hunts: the hunt that comes next.
#include "game/menu/Pane.h"
#include "game/modes/GameMissionData.h"
#include "game/modes/GameModeStatsWindow.h"
#include "game/modes/MissionLaunch.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"
#include "game/ui/StringManager.h"

namespace game {

// Shows the next mission of the player's latest tier and starts it on Hunt, which takes the
// mission from the stats window. Refresh does nothing while the pane is hidden; WillShow catches
// up on what was missed, such as a change of language.
class StagePane : public Pane {
public:
    void Hunt() { MissionLaunch::Hunt(statsWindow->GetMission()); }
    void Init() override { global<LangChangeHandler>().onRefresh.Add(this, &StagePane::Refresh); }
    void WillShow() override {
        Pane::WillShow();
        Refresh();
    }
    void Refresh() override {
        if (!IsVisible()) return;
        // The day is renewed before the tier is read, so the mission is built from progress that
        // is up to date.
        PlayerData::RenewDay();
        // A latestTier of 0 is read as tier 1.
        TierProgress& tier = PlayerData::GetTierProgress(std::max(PlayerData::Prefs().latestTier, 1));
        statsWindow->ShowMission(GameMissionData::CreateNext(tier.GetDefaultMode(), tier));
    }

private:
    Ref<GameModeStatsWindow> statsWindow;
    DESCRIBED(StagePane)
};
DESCRIBE(StagePane, Pane) {
    FIELDS(statsWindow);
    OPERATIONS(Hunt);
}

}
