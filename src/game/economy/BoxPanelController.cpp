/*
 * Fills a popup that tells what a crate holds before it is opened. ShowBox sets the header and the
 * look by quality, then hands the box to two lists: the sure items, and the addons and perks,
 * grouped by kind. Both lists are first sized to their number of rows and then filled by index, so
 * ShowBox can be called again for another box.
 */
#include "game/economy/BoxPanelController.h"

#include "engine/core/Describe.h"
#include "game/economy/LootboxData.h"
#include "game/foundation/GlobalHelper.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/ItemLook.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/StringManager.h"

#include <algorithm>

namespace game {

// Of a row.
enum { Amount, Name };
// Images are counted apart from labels, so this starts at 0 again.
enum { Icon };

void BoxPanelController::ShowBox(const LootboxData& box) {
    SetHeader(box.GetLooboxName());
    glow->SetColour(QualityColour(box.GetQuality(), 0.63f));
    picture->SetSprite(box.GetPicture());
    ShowPips(*pips, box.GetQuality());
    ShowSure(box);
    ShowRandom(box);
}

void BoxPanelController::ShowSure(const LootboxData& box) const {
    std::vector<LootboxData::ItemReward> rewards = box.itemRewards;
    // Anything below 100 percent isn't sure and gets no row. The filter works on a copy, as the
    // box itself must not change.
    std::erase_if(rewards, [](const auto& reward) { return reward.chance < 100; });
    sure->RefreshList(int(rewards.size()));
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const auto& [chance, least, most, item] = rewards[i];
        GenericListItem& row = sure->Item(int(i));
        // A range such as 2 to 5 is written with both ends; when most isn't above least, one
        // number is enough.
        row.SetLabel(Amount, GlobalHelper::ToStringCurrency(least) +
                                 (most > least ? "–" + GlobalHelper::ToStringCurrency(most) : ""));
        row.SetLabel(Name, GlobalHelper::GetItemNameData(item, most));
        row.SetImage(Icon, ItemIcon(item));
    }
}

// Equal ones stand together. What a drawn one is, is known when the crate is opened.
void BoxPanelController::ShowRandom(const LootboxData& box) const {
    struct Kind {
        RewardType type;
        int level;  // -1: drawn
        int count = 0;
    };
    std::vector<Kind> kinds;
    for (const auto* rewards : {&box.modRewards, &box.perkRewards})
        for (const LootboxData::LevelReward& reward : *rewards) {
            // All drawn rewards of a type get level -1 and so fall into one row, whatever
            // itemLevel they carry: drawn addons of 1 and 2 become one row with 3.
            const Kind kind{reward.type, reward.isRandom ? -1 : reward.itemLevel};
            const auto isSame = [&](const Kind& one) { return one.type == kind.type && one.level == kind.level; };
            auto found = std::ranges::find_if(kinds, isSame);
            // insert may move the vector's contents, so the iterator that it returns replaces the
            // old one before the count is raised.
            if (found == kinds.end()) found = kinds.insert(found, kind);
            found->count += reward.amount;
        }
    random->RefreshList(int(kinds.size()));
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        const auto& [type, level, count] = kinds[i];
        const bool isAddon = type == RewardType::Mod;
        GenericListItem& row = random->Item(int(i));
        row.SetLabel(Amount, std::to_string(count));
        // Levels count from 0 here but are shown from 1: level 0 becomes Quality(1) for an addon
        // and 1 for a perk. The drawn case has to be tested first, as its -1 is no level.
        row.SetLabel(Name, level < 0 ? GlobalHelper::GetNameData(isAddon ? "mod_random" : "perk_drop_random", count)
                           : isAddon ? QualityName(Quality(level + 1)) + " " + StringManager::Get("mod_id")
                                     : StringManager::GetData("perk_drop", {level + 1}));
        row.SetImage(Icon, Resource<Sprite>(isAddon ? "icons/addon" : "icons/perk"));
    }
}

DESCRIBE(BoxPanelController, Popup) { FIELDS(glow, picture, pips, sure, random); }

}
