/*
 * Writes the numbers of an offered rifle into its labels and colours those that beat the equipped
 * one.
 */
#include "game/armory/RifleNumbers.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/content/Gun.h"
#include "game/player/EquippedGun.h"
#include "game/player/WeaponStats.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

void RifleNumbers::Show(const Gun& gun) {
    const BaseGunStats offered = gun.GetStats();
    const std::vector<std::string> texts = gun.GetStatTexts();
    const auto inHand = EquippedGun::Get();
    // Labels, texts and allGunStats share one index, so their order must agree. With no gun in
    // hand no number counts as better.
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const bool isBetter = inHand && allGunStats[i].IsBetter(offered, inHand->gunStats);
        labels.at(i)->RefreshText(texts.at(i));
        labels.at(i)->SetColor(NamedColour(isBetter ? "good" : "text"));
    }
}

DESCRIBE(RifleNumbers, Component) { FIELDS(labels); }

}
