// The menu's first page: the present map, what the player carries, and the next hunt.
#include "engine/core/Describe.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/menu/Pane.h"
#include "game/pages/map/StagePane.h"
#include "game/player/EquippedGun.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"
#include "game/player/WeaponStats.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

class MainPane : public Pane {
public:
    // The daily hunt may be open again on a new day, which changes the line about the next hunt.
    void Init() override { global<PeriodEvents>().onNewDay.Add(this, &MainPane::Refresh); }
    void WillShow() override {
        Pane::WillShow();
        Refresh();
        CallLater(&MainPane::Refresh, 1, 1);  // a decal runs out while he looks
    }
    void WillHide() override {
        // Ends the repeated refresh that WillShow began, which would otherwise go on behind other
        // pages.
        CancelCalls(&MainPane::Refresh);
        Pane::WillHide();
    }
    void Refresh() override {
        // A player without a tier counts as being on the first; otherwise the name below would ask
        // for number -1.
        const int tierNo = std::max(PlayerData::Prefs().latestTier, 1);
        // Names count from 0 and tiers from 1, so tier 3 takes mapName_2.
        mapName->RefreshWithId("mapName_" + std::to_string(tierNo - 1));
        tier->RefreshWithParams("menu_tier", {tierNo});
        ShowNext(tierNo);
        const auto gun = EquippedGun::Get();
        weapon->RefreshText(gun ? gun->GetGunName() : StringManager::GetData("gun_none"));
        rating->RefreshWithParams("equipment_rating",
                                  {PlayerData::Prefs().characterPrefs.GetEquipmentRatingWithDecals()});
    }

private:
    void ShowNext(int tierNo) {
        const MissionModes mode = PlayerProgress::GetTierProgress(tierNo).GetDefaultMode();
        // On the last map, Wanted as the default mode means that the hunts are through, so no
        // mission is looked for.
        if (tierNo == Constants::TIERS_COUNT && mode == MissionModes::Wanted)
            return next->RefreshWithId("menu_all_hunted");
        const auto mission = StagePane::FindChosenHunt();
        // A daily hunt done today is not offered as the next one, and the line stays empty as it
        // does without a mission.
        const bool isDone = mission && mission->IsDaily() && PlayerData::Prefs().dailyHuntCompleted;
        if (!mission || isDone) return next->RefreshText("");
        const int map = StagePane::GetCurrentTierNo();
        // The map is named only if the chosen hunt lies on another one than the latest: with the
        // latest at 3 and the hunt on 1, mapName_0 and a comma go before the progress.
        const std::string place = map == tierNo ? "" : StringManager::Get("mapName_" + std::to_string(map - 1)) + ", ";
        next->RefreshWithParams("menu_next", {place + mission->GetModeProgress()});
    }

    Ref<StringLabelTMP> mapName, tier, next, weapon, rating;
    DESCRIBED(MainPane)
};
DESCRIBE(MainPane, Pane) { FIELDS(mapName, tier, next, weapon, rating); }

}
