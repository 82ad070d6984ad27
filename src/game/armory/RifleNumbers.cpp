#include "game/armory/RifleNumbers.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/Gun.h"
#include "game/player/PlayerData.h"
#include "game/ui/StringLabelTMP.h"
#include "game/weapons/WeaponStats.h"

namespace game {

void RifleNumbers::Show(const Gun& gun) {
    using Stats = BaseGunStats;
    static constexpr struct {
        float Stats::* value;
        std::string (Stats::*text)() const;
        bool lessIsBetter = false;
    } rows[] = {{&Stats::damage, &Stats::GetDamageString},
                {&Stats::stability, &Stats::GetStabilityString},
                {&Stats::maxZoom, &Stats::GetMaxZoomString},
                {&Stats::magazineSize, &Stats::GetMagazineSizeString},
                {&Stats::reloadTime, &Stats::GetReloadTimeString, true},
                {&Stats::lifeDetectionTime, &Stats::GetLifeDetectionTimeString}};
    const Stats offered = gun.GetStats();
    const auto& inHand = global<PlayerData>().equippedGun;
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const auto& [value, text, lessIsBetter] = rows[i];
        const float more = inHand ? offered.*value - inHand->gunStats.*value : 0;
        labels[i]->RefreshText((offered.*text)());
        labels[i]->SetColor(NamedColour((lessIsBetter ? -more : more) > 0 ? "good" : "text"));
    }
}

DESCRIBE(RifleNumbers, Component) { FIELDS(labels); }

}
