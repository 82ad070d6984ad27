// The menu's first page: the present map, what the player carries, and the next hunt.
#include "engine/core/Describe.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/menu/Pane.h"
#include "game/modes/GameMissionData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/StringManager.h"
#include "game/weapons/WeaponStats.h"

namespace game {

// Refresh fills every label from the player's data, so no state is kept here between showings. It
// runs each time before the page shows, and again when the language changes.
class MainPane : public Pane {
public:
    void Init() override { global<LangChangeHandler>().onRefresh.Add(this, &MainPane::Refresh); }
    void WillShow() override {
        Pane::WillShow();
        Refresh();
    }
    void Refresh() override {
        // A latestTier below 1 is taken as the first tier. The map names count from 0, so tier 1
        // reads mapName_0.
        const int tierNo = std::max(PlayerData::Prefs().latestTier, 1);
        mapName->RefreshWithId("mapName_" + std::to_string(tierNo - 1));
        tier->RefreshWithParams("menu_tier", {tierNo});
        TierProgress& progress = PlayerData::GetTierProgress(tierNo);
        const MissionModes mode = progress.GetDefaultMode();
        const auto mission = GameMissionData::CreateNext(mode, progress);
        // Wanted as the default mode of the last tier is taken to mean that no hunt is left.
        // Otherwise a null mission just leaves the text's parameter empty.
        if (tierNo == Constants::TIERS_COUNT && mode == MissionModes::Wanted) next->RefreshWithId("menu_all_hunted");
        else next->RefreshWithParams("menu_next", {mission ? mission->GetModeProgress() : ""});
        const auto gun = global<PlayerData>().equippedGun;
        // No gun need be equipped; a text of its own then stands in the label.
        weapon->RefreshText(gun ? gun->GetGunName() : StringManager::Get("gun_none"));
        rating->RefreshWithParams("equipment_rating",
                                  {GlobalHelper::ToStringCurrency(PlayerData::GetEquipmentRatingWithDecals())});
    }

private:
    Ref<StringLabelTMP> mapName, tier, next, weapon, rating;
    DESCRIBED(MainPane)
};
DESCRIBE(MainPane, Pane) { FIELDS(mapName, tier, next, weapon, rating); }

}
