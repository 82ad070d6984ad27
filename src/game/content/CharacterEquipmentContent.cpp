/*
 * Reads one piece of equipment from its row and works out its rating and display name. The rating
 * joins the piece's own value with the upgrade route that upgradeRouteId points to.
 */
#include "game/content/CharacterEquipmentContent.h"

#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/StringManager.h"

namespace game {

void CharacterEquipmentContent::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"eq_order", order},
              {"equipment_type", partType},
              {"name_id", bodyNameId},
              {"equipment_rating", eqRating},
              {"cost1_id", softId},
              {"cost1_amount", softPrice},
              {"cost2_id", hardId},
              {"cost2_amount", hardPrice},
              {"equipment_upgrade_id", upgradeRouteId},
              {"pvp_rank_req", pvpRankRequired},
              {"equipment_id", modelName}});
}

int CharacterEquipmentContent::GetRating(int upgradeLevel) const {
    // There is no upgrade for level 0 or an unknown route, and then eqRating stands alone. With
    // eqRating 100 and an upgrade rating of 30 the result is 130; lower levels are not added up.
    const EquipmentUpgrade* upgrade = EquipmentUpgradeContent::Get(upgradeRouteId, upgradeLevel);
    return eqRating + (upgrade ? upgrade->rating : 0);
}

int CharacterEquipmentContent::GetMaxedRating() const { return GetRating(EquipmentUpgradeContent::maxLevel); }

StringData CharacterEquipmentContent::GetName() const {
    if (!bodyNameId.empty()) return StringManager::GetData(bodyNameId);
    // Without a text id the name is made from part and order, such as "Head 3".
    return std::string(EnumNames(partType)[int(partType)].name) + " " + std::to_string(order);
}

}
