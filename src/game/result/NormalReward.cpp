#include "game/result/NormalReward.h"

#include "game/content/TimesAndAmounts.h"
#include "game/ui/ItemLook.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

void NormalReward::Set(const Resource<Sprite>& icon, const std::string& name, int amount, int itemID) {
    reward = amount;
    if (iconImage) iconImage->SetSprite(icon);
    if (currencyImage) currencyImage->SetSprite(ItemIcon(itemID));
    if (nameTMP) nameTMP->SetText(name);
    ShowAmount(0);
}

void NormalReward::SetBackground(const Colour& colour) {
    resting = colour;
    if (bg) bg->SetColour(colour);
}

void NormalReward::SetAlpha(float alpha) {
    if (canvasGroup) canvasGroup->SetAlpha(alpha);
}

void NormalReward::ShowAmount(int amount) {
    if (rewardTMP) rewardTMP->SetText(ToStringCurrency(amount));
}

void NormalReward::ShowCounting(bool isCounting) {
    if (bg) bg->SetColour(isCounting ? counting : resting);
}

DESCRIBE(NormalReward, Component) {
    FIELDS(bg, iconImage, currencyImage, nameTMP, rewardTMP, canvasGroup, counting);
    UNSAVED(reward);
}

}
