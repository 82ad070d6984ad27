/*
 * Shows one reward: its icon, its name and an amount that the list counts up from 0. Set keeps the
 * full amount in reward, where the list reads it to drive ShowAmount. Each widget may be absent
 * and is then passed over.
 */
#include "game/level/RewardRow.h"

#include "game/foundation/GlobalHelper.h"

#include "engine/core/Describe.h"
#include "engine/canvas/Label.h"

namespace game {

void RewardRow::Set(const std::string& icon, const std::string& name, int amount, const std::string& currency) {
    reward = amount;
    if (iconImage) iconImage->SetSprite(Resource<Sprite>("icons/" + icon));
    if (currencyImage) currencyImage->SetSprite(Resource<Sprite>("icons/" + currency));
    if (nameTMP) nameTMP->SetText(name);
    ShowAmount(0);
}

void RewardRow::SetBackground(const Colour& colour) {
    // Kept even without a background, because ShowCounting returns to this colour after the count.
    resting = colour;
    if (bg) bg->SetColour(colour);
}

void RewardRow::SetAlpha(float alpha) {
    if (canvasGroup) canvasGroup->SetAlpha(alpha);
}

void RewardRow::ShowAmount(int amount) {
    if (rewardTMP) rewardTMP->SetText(GlobalHelper::ToStringCurrency(amount));
}

void RewardRow::ShowCounting(bool isCounting) {
    if (bg) bg->SetColour(isCounting ? counting : resting);
}

DESCRIBE(RewardRow, Component) {
    FIELDS(bg, iconImage, currencyImage, nameTMP, rewardTMP, canvasGroup, counting);
    UNSAVED(reward);
}

}
