/*
 * Builds the deals of the character's room, each from two functions: the first gives the price, or
 * none while the deal is not open, and the second carries the deal out. Both look the player's
 * state and the content tables up again whenever they run, so a deal keeps only the part, order,
 * id or level it was made for. The second function does not repeat the checks of the first, so it
 * must run only after a price was given.
 */
#include "game/character/EquipmentDeals.h"

#include "game/content/CharacterEquipmentContent.h"
#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PatternContent.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// The part and order must name a piece that the prefs know, since the result is dereferenced at
// once. Changes through the reference act on the player's own record.
OwnedCharacterEquipment& Owned(CharacterEqPart part, int order) {
    return *PlayerData::Prefs().characterPrefs.GetCharacterEquipment(part, order);
}

// The step to the next level; none once it has been taken.
const EquipmentUpgrade* NextAt(CharacterEqPart part, int order, int level) {
    const auto* content = GameDataHolder::GetCharacterEquipment(part, order);
    // The level is the one at which the deal was made. A deal made at level 2 offers level 3; once
    // the piece stands at 3, the levels differ and the same deal cannot go on to sell level 4.
    if (!content || !Owned(part, order).IsOwned() || Owned(part, order).upgradeLevel != level) return nullptr;
    return EquipmentUpgradeContent::Get(content->upgradeRouteId, level + 1);
}

// The two member pointers pick the columns of one currency, so both kinds of purchase share the
// same conditions. A price of 0 or less means that the piece is not sold for that currency.
Deal Buy(CharacterEqPart part, int order, int CharacterEquipmentContent::* item,
         int CharacterEquipmentContent::* price) {
    return {[=]() -> std::optional<Price> {
                const auto* content = GameDataHolder::GetCharacterEquipment(part, order);
                const bool isForSale = content && content->*price > 0 && !Owned(part, order).IsOwned() &&
                                       PlayerData::Prefs().pvpRankData.Opens(content->pvpRankRequired);
                return isForSale ? std::optional(Price{content->*item, content->*price}) : std::nullopt;
            },
            [=] {
                Owned(part, order).Buy();
                // Must follow Buy(), so that the new piece already counts as owned when the rating
                // is updated.
                PlayerData::Prefs().characterPrefs.UpdateEquipmentRating();
            }};
}

// Puts it into the hunter's first slot of its kind.
template<class Content, class Slot> Deal Put(int id, Slot& (CharacterPrefs::*slotAt)(int)) {
    const auto slot = [=]() -> Slot& { return (PlayerData::Prefs().characterPrefs.*slotAt)(0); };
    return {[=]() -> std::optional<Price> {
                const Content* content = Content::Get(id);
                // Unlike clothes, a cost of 0 is a valid price here and only a negative one closes
                // the deal. What already lies in the slot is not sold again while its id stands
                // there.
                const bool isForSale = content && content->cost >= 0 && content->Duration > 0 && slot().itemId != id &&
                                       PlayerData::Prefs().pvpRankData.Opens(content->pvpRankRequired);
                return isForSale ? std::optional(Price{content->costId, content->cost}) : std::nullopt;
            },
            [=] { slot().Put(id, Content::Get(id)->Duration); }};
}

}

Deal EquipmentDeals::BuyWithSoft(CharacterEqPart part, int order) {
    return Buy(part, order, &CharacterEquipmentContent::softId, &CharacterEquipmentContent::softPrice);
}
Deal EquipmentDeals::BuyWithHard(CharacterEqPart part, int order) {
    return Buy(part, order, &CharacterEquipmentContent::hardId, &CharacterEquipmentContent::hardPrice);
}

Deal EquipmentDeals::Upgrade(CharacterEqPart part, int order) {
    // Read once, when the deal is made, and copied into both functions; NextAt() compares it with
    // the level at the time of the call.
    const int level = Owned(part, order).upgradeLevel;
    return {[=]() -> std::optional<Price> {
                const EquipmentUpgrade* next = NextAt(part, order, level);
                const OwnedCharacterEquipment& owned = Owned(part, order);
                if (!next || next->price < 1 || !owned.equipped || owned.delivery.IsOnItsWay()) return {};
                return Price{Constants::PVP_CURRENCY, next->price};
            },
            [=] {
                // With a delivery time the level and the rating stay as they are for now, and only
                // the delivery starts. Without one the next level counts at once.
                if (const int time = NextAt(part, order, level)->UpgradeTime; time > 0)
                    return Owned(part, order).StartImport(time);
                Owned(part, order).Upgrade();
                PlayerData::Prefs().characterPrefs.UpdateEquipmentRating();
            }};
}

Deal EquipmentDeals::SkipUpgrade(CharacterEqPart part, int order) {
    const int level = Owned(part, order).upgradeLevel;
    return {[=]() -> std::optional<Price> {
                // Open only while the piece is still at the level the deal was made for; the price
                // then depends on the delivery alone.
                return NextAt(part, order, level) ? GetSkipPrice(Owned(part, order).delivery) : std::nullopt;
            },
            [=] { Owned(part, order).SkipImport(); }};
}

Deal EquipmentDeals::Camouflage(int id) { return Put<PvPCamouflageContent>(id, &CharacterPrefs::GetCamoSlotPrefs); }
Deal EquipmentDeals::Decal(int id) { return Put<PvPDecalContent>(id, &CharacterPrefs::GetDecalSlotPrefs); }

}
