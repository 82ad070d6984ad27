/*
 * Fills a popup with what a crate may hold. ShowBox is the way in: it sets the header, glow,
 * picture and quality pips, then splits the contents over two lists. Items that are certain go
 * into one, addons and perks, whose exact kind is open until the crate is drawn, into the other.
 * The crate itself is not kept, so a derived panel has to call ShowBox again whenever its crate or
 * the texts change.
 */
#include "game/pages/shop/BoxPanelController.h"

#include "engine/core/Describe.h"
#include "game/content/ItemNames.h"
#include "game/content/LootboxData.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/ItemLook.h"
#include "game/ui/PerkLook.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

enum { Icon };  // of a row

void BoxPanelController::ShowBox(const LootboxData& box) {
    SetHeader(box.GetLooboxName());
    glow->SetColour(QualityColour(box.GetQuality(), 0.63f));
    picture->SetSprite(box.GetPicture());
    ShowPips(*pips, box.GetQuality());
    ShowSure(box);
    ShowRandom(box);
}

void BoxPanelController::ShowSure(const LootboxData& box) const {
    enum { Amount, Name };
    // A copy, because the filter below erases from it and the crate's own data must stay whole.
    std::vector<LootboxData::ItemReward> rewards = box.itemRewards;
    // A chance of 99 is dropped, one of 100 stays: this list promises only what surely comes.
    std::erase_if(rewards, [](const auto& reward) { return reward.chance < 100; });
    sure->RefreshList(int(rewards.size()));
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const auto& [chance, least, most, item] = rewards[i];
        GenericListItem& row = sure->Item(int(i));
        // A least of 2 and a most of 5 are written as both amounts with a dash between; when they
        // are equal, one amount stands alone.
        row.SetLabel(Amount, ToStringCurrency(least) + (most > least ? "-" + ToStringCurrency(most) : ""));
        row.SetLabel(Name, GetItemNameData(item, most));
        const Resource<Sprite> icon = ItemIcon(item);
        icon ? row.SetImage(Icon, icon) : row.HideImage(Icon);
    }
}

namespace {

// Which addon or perk is drawn shows when the crate is opened; its quality or level may be known before.
ThingLook GetChanceLook(const LootboxData::LevelReward& reward) {
    const bool isAddon = reward.type == RewardType::Mod;
    ThingLook look{"slots/addon", isAddon ? "icons/addon" : "icons/perk", "slots/frame-random", {}};
    if (isAddon && !reward.isRandom) {
        // Levels count from 0, frames and qualities from 1: itemLevel 2 takes slots/frame-3 and
        // the colour of Quality(3).
        look.frame = "slots/frame-" + std::to_string(reward.itemLevel + 1);
        look.frameColour = QualityColour(Quality(reward.itemLevel + 1));
    } else if (!isAddon) {
        const ThingLook perk = GetPerkLook(PerkCategory::Any, PerkTypes::RankedPerk, reward.itemLevel + 1);
        look.ground = perk.ground;
        // The ground is taken from the perk in either case, but a random level keeps the random
        // frame so that the picture does not give a level away.
        if (!reward.isRandom) look.frame = perk.frame;
    }
    return look;
}

}

void BoxPanelController::ShowRandom(const LootboxData& box) const {
    std::vector<LootboxData::LevelReward> rewards = box.modRewards;
    // Addons come first, then perks. Rows and rewards share this order, as each row is filled from
    // the reward of the same index.
    rewards.insert(rewards.end(), box.perkRewards.begin(), box.perkRewards.end());
    random->RefreshList(int(rewards.size()));
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        const auto& [type, level, isRandom, amount] = rewards[i];
        const bool isAddon = type == RewardType::Mod;
        // Three cases: a random reward is named by its kind and amount, an addon by its quality, a
        // perk by its level, where a stored level of 0 reads as 1.
        const StringData name = isRandom  ? GetNameData(isAddon ? "mod_random" : "perk_drop_random", amount)
                                : isAddon ? QualityName(Quality(level + 1)) + " " + StringManager::Get("mod_id")
                                          : StringManager::GetData("perk_drop", {level + 1});
        GenericListItem& row = random->Item(int(i));
        // Only addons can lose their count; two perks still begin with "2x " when countsAddons is
        // false.
        const std::string times = isAddon && !countsAddons ? "" : std::to_string(amount) + "x ";
        row.SetLabel(0, {times + name.text, name.sizeMod});
        ShowThingPicture(*row.Owner().FindChild("Thing"), GetChanceLook(rewards[i]));
    }
}

DESCRIBE(BoxPanelController, Popup) { FIELDS(glow, picture, pips, sure, random); }

}
