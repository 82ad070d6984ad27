#include "game/economy/BoxPanelController.h"

#include "engine/core/Describe.h"
#include "game/economy/LootboxData.h"
#include "game/foundation/GlobalHelper.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringManager.h"

namespace game {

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
    std::erase_if(rewards, [](const auto& reward) { return reward.chance < 100; });
    sure->RefreshList(int(rewards.size()));
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const auto& [chance, least, most, item] = rewards[i];
        GenericListItem& row = sure->Item(int(i));
        row.SetLabel(0, GlobalHelper::ToStringCurrency(least) +
                            (most > least ? "–" + GlobalHelper::ToStringCurrency(most) : ""));
        row.SetLabel(1, GlobalHelper::GetItemNameData(item));
        row.SetImage(0, Resource<Sprite>(RewardedItem{RewardType::Item, item}.GetPicture()));
    }
}

// Those of one kind stand together: what they are is drawn when the crate is opened.
void BoxPanelController::ShowRandom(const LootboxData& box) const {
    struct Kind {
        const std::vector<LootboxData::LevelReward>* rewards;
        const char *name, *picture;
    };
    std::vector<Kind> kinds = {{&box.modRewards, "mod_random", "icons/addon"},
                               {&box.perkRewards, "perk_drop_random", "icons/perk"}};
    std::erase_if(kinds, [](const Kind& kind) { return kind.rewards->empty(); });
    random->RefreshList(int(kinds.size()));
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        int count = 0;
        for (const auto& reward : *kinds[i].rewards) count += reward.amount;
        GenericListItem& row = random->Item(int(i));
        row.SetLabel(0, std::to_string(count) + "x");
        row.SetLabel(1, StringManager::GetData(kinds[i].name));
        row.SetImage(0, Resource<Sprite>(kinds[i].picture));
    }
}

DESCRIBE(BoxPanelController, Popup) { FIELDS(glow, picture, pips, sure, random); }

}
