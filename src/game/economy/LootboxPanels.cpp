#include "game/economy/LootboxPanels.h"

#include "engine/core/Describe.h"
#include "game/economy/Deal.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/LootboxData.h"
#include "game/economy/LootboxWindow.h"
#include "game/economy/ShopTimers.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class BoxPanelController : public Popup {
public:
    void ShowBox(const LootboxData& box) {
        SetHeader(box.GetLooboxName());
        glow->SetColour(QualityColour(box.GetQuality(), 0.63f));
        picture->SetSprite(Resource<Sprite>(box.GetPicture()));
        ShowPips(*pips, box.GetQuality());
        ShowSure(box);
        ShowRandom(box);
    }

private:
    void ShowSure(const LootboxData& box) const {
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

    // How likely each quality is, from common to legendary; perks of the first five levels count like them.
    void ShowRandom(const LootboxData& box) const {
        struct Kind {
            const char* name;
            int count = 0;
            std::vector<float> chances = std::vector<float>(5);
        };
        std::vector<Kind> kinds = {{"mod_random"}, {"perk_drop_random"}};
        for (const auto& reward : box.modRewards) kinds[0].count += reward.amount;
        for (const auto& reward : box.perkRewards) kinds[1].count += reward.amount;
        const auto& mods = box.modDraw.chance;
        for (std::size_t i = 0; i < std::min<std::size_t>(mods.size(), 5); ++i) kinds[0].chances[i] = mods[i];
        for (std::size_t i = 0; i < box.perkDraw.chance.size(); ++i)
            if (i % 6 > 0) kinds[1].chances[i % 6 - 1] += box.perkDraw.chance[i];
        std::erase_if(kinds, [](const Kind& kind) { return kind.count == 0; });
        random->RefreshList(int(kinds.size()));
        for (std::size_t i = 0; i < kinds.size(); ++i) {
            const auto& [name, count, chances] = kinds[i];
            GenericListItem& row = random->Item(int(i));
            row.SetLabel(0, (count > 1 ? std::to_string(count) + "x " : "") + StringManager::Get(name));
            float total = 0;
            for (const float chance : chances) total += chance;
            for (int quality = 0; quality < 5; ++quality) {
                const float part = total > 0 ? chances[std::size_t(quality)] / total : 0;
                row.SetLabel(quality + 1, part > 0 ? std::to_string(std::max(RoundToInt(part * 100), 1)) + "%" : "–");
                row.labels[std::size_t(quality) + 1]->Owner().Parent()->Get<Group>()->SetAlpha(part > 0 ? 1 : 0.35f);
            }
        }
    }

    Ref<Image> glow, picture;
    Ref<Object> pips;
    Ref<GenericItemList> sure, random;
    DESCRIBED(BoxPanelController)
};
DESCRIBE(BoxPanelController, Popup) { FIELDS(glow, picture, pips, sure, random); }

class LootboxPanelController : public BoxPanelController {
public:
    void UpdateRewards(int lootboxId) {
        id = lootboxId;
        ShowBox(*LootboxData::Get(id));
        actionButton->SetButtonText(GetDeal().Ask()->Text());
    }

    void OpenBox() {
        if (GetDeal().Do()) return Close();
        PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, GetDeal().Ask()->amount);
    }

private:
    Deal GetDeal() const {
        return {[id = id] { return std::optional(Price{Constants::DIAMOND_ID, LootboxData::Get(id)->cost}); },
                [id = id] { LootboxWindow::OpenLootbox(id); }};
    }

    int id = 0;
    Ref<UIButton> actionButton;
    DESCRIBED(LootboxPanelController)
};
DESCRIBE(LootboxPanelController, BoxPanelController) {
    FIELDS(actionButton);
    OPERATIONS(OpenBox);
}

class FreeboxPanelController : public BoxPanelController {
public:
    void NextTier() { ShowTier(currentTier + 1); }
    void PreviousTier() { ShowTier(currentTier - 1); }
    void ClickAction() {
        Close();
        LootboxWindow::OpenFreebox();
    }
    void CheckOpenButton() {
        const int reached = PlayerData::Prefs().latestTier;
        const bool isAvailable = FreeboxController::IsAvailable();
        openButton->Owner().SetActive(currentTier == reached && isAvailable);
        waitButton->Owner().SetActive(currentTier == reached && !isAvailable);
        waitButton->SetButtonText(GlobalHelper::FormatSeconds(float(FreeboxController::GetSecondsToFreeBox())));
        nextTierTMP->Owner().SetActive(currentTier > reached);
        nextTierTMP->RefreshWithParams("freebox_next_tier", {currentTier});
    }

    void ShowTier(int tier) {
        const Freebox* box = Freebox::Get(tier - 1);
        if (!box) return;
        currentTier = tier;
        ShowBox(*box);
        currentTierTMP->RefreshWithParams("weapon_tier", {tier});
        leftArrow->SetState(tier > 1);
        rightArrow->SetState(tier < Constants::TIERS_COUNT);
        CheckOpenButton();
    }

protected:
    void Created() override { CallLater("CheckOpenButton", 1, 1); }

private:
    int currentTier = 1;
    Ref<UIButton> openButton, waitButton, leftArrow, rightArrow;
    Ref<StringLabelTMP> nextTierTMP, currentTierTMP;
    DESCRIBED(FreeboxPanelController)
};
DESCRIBE(FreeboxPanelController, BoxPanelController) {
    FIELDS(openButton, waitButton, leftArrow, rightArrow, nextTierTMP, currentTierTMP);
    OPERATIONS(NextTier, PreviousTier, ClickAction, CheckOpenButton);
}

void OpenLootboxPanel(int lootboxId) {
    if (!LootboxData::Get(lootboxId)) return;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::LootboxPanel);
    popup->As<LootboxPanelController>()->UpdateRewards(lootboxId);
    popup->Finish();
}

void OpenFreeboxPanel() {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::FreeboxPanel);
    popup->As<FreeboxPanelController>()->ShowTier(PlayerData::Prefs().latestTier);
    popup->Finish();
}

}
