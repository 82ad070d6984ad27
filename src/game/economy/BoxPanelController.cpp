#include "game/economy/BoxPanelController.h"

#include "engine/core/Describe.h"
#include "game/armory/AddonContentData.h"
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
        const RewardedItem reward{RewardType::Item, item, most};
        row.SetLabel(1, reward.GetName());
        row.SetImage(0, Resource<Sprite>(reward.GetPicture()));
    }
}

namespace {

StringData NameOfRandom(const LootboxData::LevelReward& reward) {
    const bool isMod = reward.type == RewardType::Mod;
    if (reward.itemLevel < 0)
        return GlobalHelper::GetNameData(isMod ? "mod_random" : "perk_drop_random", reward.amount);
    if (!isMod) return StringManager::GetData("perk_drop", {reward.itemLevel + 1});
    const AddonContentData* addon = AddonContentData::Get(reward.itemLevel);  // the first kind, in each quality
    return addon ? addon->AddonQuality() : StringManager::Get("mod_random");
}

}

// Those that are alike stand together. What has no level of its own is drawn when the crate is opened.
void BoxPanelController::ShowRandom(const LootboxData& box) const {
    std::vector<LootboxData::LevelReward> kinds;
    for (const auto* rewards : {&box.modRewards, &box.perkRewards})
        for (const auto& reward : *rewards) {
            const auto known = std::ranges::find_if(
                kinds, [&](const auto& one) { return one.type == reward.type && one.itemLevel == reward.itemLevel; });
            if (known == kinds.end()) kinds.push_back(reward);
            else known->amount += reward.amount;
        }
    random->RefreshList(int(kinds.size()));
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        GenericListItem& row = random->Item(int(i));
        row.SetLabel(0, std::to_string(kinds[i].amount));
        row.SetLabel(1, NameOfRandom(kinds[i]));
        row.SetImage(0, Resource<Sprite>(kinds[i].type == RewardType::Mod ? "icons/addon" : "icons/perk"));
    }
}

DESCRIBE(BoxPanelController, Popup) { FIELDS(glow, picture, pips, sure, random); }

}
