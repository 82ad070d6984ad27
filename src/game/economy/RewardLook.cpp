/*
 * Puts rewards on the screen as small tiles or large cards. Both share the helpers for quality and
 * picture, which find their parts by image number and child name, so the templates must match
 * them. When a duplicate perk is merged, FindFills splits the gained XP into one Fill for each
 * level; a tile shows the last of them at once, while ShowGrowth moves a card through them. A card
 * needs ShowCard first, and then ShowGrowth with fillsDone rising from 0 to CountFills.
 */
#include "game/economy/RewardLook.h"

#include "engine/core/NamedValues.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/AddonContentData.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ShopItems.h"
#include "game/ui/AddonLook.h"
#include "game/ui/ItemLook.h"
#include "game/ui/PerkLook.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

#include <cmath>

namespace game {

namespace {

// Ground, rim and pips in the colour of the reward's quality. Rewards without one look like common things.
void ShowQuality(GenericListItem& item, const RewardedItem& reward) {
    constexpr int ground = 1;
    item.SetImageColor(ground, QualityColour(reward.GetQuality(), 0.55f));
    item.SetImageColor(ground + 1, QualityColour(reward.GetQuality()));
    ShowPips(*item.Owner().FindChild("Pips"), reward.GetQuality());
}

// Addons and perks lie in a slot's frame.
void ShowPicture(GenericListItem& item, const RewardedItem& reward) {
    constexpr int picture = 0;
    const Ref<Object> thing = item.Owner().FindChild("Thing");
    const AddonContentData* addon = reward.GetAddon();
    const PerkContentData* perk = reward.GetPerk();
    // Either the framed thing or the plain image is active. A reward for which neither an addon
    // nor a perk is found takes the plain image, with the picture from PictureOf.
    thing->SetActive(addon || perk);
    item.images.at(picture)->Owner().SetActive(!addon && !perk);
    if (addon) ShowThingPicture(*thing, GetAddonLook(*addon));
    else if (perk) ShowThingPicture(*thing, GetPerkLook(*perk));
    else item.SetImage(picture, Resource<Sprite>(PictureOf(reward)));
}

// Its quality stands beside it.
std::string GetKindName(const AddonContentData& addon) {
    return addon.AddonTypeString() + " " + StringManager::Get("mod_id");
}

std::string Times(const RewardedItem& reward) { return reward.amount > 1 ? std::to_string(reward.amount) + "x " : ""; }

// The bar of a perk that grows, within one level.
struct Fill {
    int level = 0;
    int needed = 0;  // 0: there is no higher level
    // XP within this level before and after the gain; FindFills keeps from at or below to.
    int from = 0, to = 0;
    Colour GetColour() const { return QualityColour(GetPerkQuality(PerkCategory::Permanent, level)); }
    std::string Count(int xp) const {
        return needed > 0 ? std::to_string(xp) + "/" + std::to_string(needed) : StringManager::Get("maxed_id");
    }
};

// What it gains shows behind what it had.
void ShowFill(const Object& bar, const Fill& fill, float xp) {
    // At the top level needed is 0: the bar is then full, and nothing is divided by zero.
    const auto part = [&](float reached) { return fill.needed > 0 ? reached / float(fill.needed) : 1; };
    const Ref<Image> value = bar.FindChild("Value")->Get<Image>();
    value->SetColour(fill.GetColour());
    // With 30 of 100 XP before and 70 now, Value is filled to 0.3 and Gain to 0.7, so a strip of
    // 0.4 is seen as the gain.
    value->SetFill(part(float(fill.from)));
    const Ref<Image> gain = bar.FindChild("Gain")->Get<Image>();
    gain->SetColour(NamedColour("good"));
    gain->SetFill(part(xp));
}

// Carries the gained XP from level to level. Starting at level 1 with 30 XP and 200 to add, where
// the levels need 100 and 150, the first fill goes from 30 to 100, and the remaining 130 make a
// second from 0 to 130. The result has at least one fill, which the callers rely on when they take
// the last.
std::vector<Fill> FindFills(const ClaimRewardedItem::DuplicateInfo& merged) {
    auto [xp, level, left] = merged;
    for (std::vector<Fill> fills;; ++level, xp = 0) {
        const PerkLevelsContentData* row = PerkLevelsContentData::Get(level);
        const int needed = row && level < PerkLevelsContentData::GetMaxLevel() ? row->levelUpXP : 0;
        // The inner max keeps the upper bound from falling below 0, which std::clamp doesn't
        // allow. At the top level nothing is taken, and the rest of the XP is dropped.
        const int gained = std::clamp(left, 0, std::max(needed - xp, 0));
        fills.push_back({level, needed, xp, xp + gained});
        left -= gained;
        // A level that is filled exactly leads on to the next, so the list then ends with a fill
        // that gains nothing.
        if (xp + gained < needed || needed <= 0) return fills;
    }
}

}

std::string PictureOf(const RewardedItem& reward) {
    if (reward.type == RewardType::Item) {  // the pack's picture fits the amount
        const ShopItemData* pack = ShopItems::FindPack(reward.rewardId, reward.amount);
        const Resource<Sprite> picture = pack ? ShopItems::GetPicture(*pack) : nullptr;
        // An amount that matches no pack gets the item's own picture, as does a pack without one.
        return (picture ? picture : ItemPicture(reward.rewardId)).Name();
    }
    if (const AddonContentData* addon = reward.GetAddon()) return GetAddonLook(*addon).picture;
    const PerkContentData* perk = reward.GetPerk();
    return perk ? GetPerkLook(*perk).picture : "icons/perk";
}

void ShowTile(GenericListItem& tile, const RewardedItem& reward) {
    enum { Name, Amount };
    ShowQuality(tile, reward);
    ShowPicture(tile, reward);
    if (const AddonContentData* addon = reward.GetAddon()) {
        tile.SetLabel(Amount, Times(reward) + GetKindName(*addon));
        tile.SetLabel(Name, addon->AddonQuality());
        tile.SetLabelColor(Name, QualityColour(addon->quality));
    } else if (const PerkContentData* perk = reward.GetPerk()) {
        tile.SetLabel(Amount, Times(reward) + perk->GetNameData().text);
        // A temporary perk tells how long it lasts; the others, and one without such a row, tell
        // their level.
        const auto* passing = perk->cat == PerkCategory::Temporary ? TemporaryPerkContentData::Get(perk->id) : nullptr;
        tile.SetLabel(Name, passing ? FormatTime(passing->TemporaryDuration)
                                    : StringManager::GetData("other_level", {perk->levelId}));
    } else {
        tile.SetLabel(Amount, ToStringCurrency(reward.amount));
        tile.SetLabel(Name, reward.GetName());
        tile.SetLabelColor(Name, ItemColour(reward.rewardId));
    }
}

void ShowTile(GenericListItem& tile, const ClaimRewardedItem& reward) {
    enum { Name };
    // The cast chooses the overload for plain rewards; without it this function would call itself
    // without end. The lines below replace the name label that it sets.
    ShowTile(tile, static_cast<const RewardedItem&>(reward));
    if (const PerkContentData* perk = reward.GetPerk())
        tile.SetLabel(Name, StringManager::GetData("other_level", {perk->levelId}));
    const Ref<Object> growth = tile.Owner().FindChild("Growth");
    growth->SetActive(reward.duplicateInfo.has_value());
    if (!reward.duplicateInfo) return;
    // Only the final state is shown: in the example at FindFills, level 2 with 130 of 150.
    const Fill end = FindFills(*reward.duplicateInfo).back();
    tile.SetLabel(Name, StringManager::Get("perk_level_short", {end.level}) + "  " + end.Count(end.to));
    ShowFill(*growth, end, float(end.to));
}

// The parameters are taken by value, because the coroutine may still use them after the caller has
// moved on.
Sequence DealTiles(Ref<Object> row, std::vector<RewardedItem> rewards, std::vector<Colour> ofAmounts) {
    constexpr float time = 0.25f;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        enum { Name, Amount };
        const Ref<GenericListItem> tile =
            Copy(global<Scenes>().FindTemplate("kit/RewardTile"), row)->Get<GenericListItem>();
        ShowTile(*tile, rewards[i]);
        if (i < ofAmounts.size()) tile->SetLabelColor(Amount, ofAmounts[i]);
        tile->Owner().Get<Group>()->SetAlpha(0);
    }
    // Walks over a copy, as the row's children may change between frames. If a tile's Ref becomes
    // empty meanwhile, the whole sequence ends.
    for (const Ref<Object>& tile : std::vector(row->Children())) {
        SoundManager::Play("LevelStar");
        for (float t = 0; t < 1 && tile; t += FrameTime() / time) {
            tile->Get<Group>()->SetAlpha(t);
            // Shrinks from 1.2 through 1.05 at half time towards 1.
            const float size = 1 + 0.2f * (1 - t) * (1 - t);
            tile->scale = {size, size, 1};
            co_await NextFrame();
        }
        if (!tile) co_return;
        // The loop ends before t = 1 is drawn, so the exact end values are set here.
        tile->Get<Group>()->SetAlpha(1);
        tile->scale = {1, 1, 1};
    }
}

// Texts of a card.
enum { Name, Note, Tag, Level, Count, Gain, Next };

void ShowCard(GenericListItem& card, const ClaimRewardedItem& reward) {
    const bool isItem = reward.type == RewardType::Item;
    ShowQuality(card, reward);
    ShowPicture(card, reward);
    const Ref<Object> tag = card.Owner().FindChild("Quality");
    tag->SetActive(!isItem);
    tag->Get<Image>()->SetColour(QualityColour(reward.GetQuality()));
    const PerkContentData* perk = reward.GetPerk();
    const bool grows = reward.duplicateInfo.has_value();
    card.Owner().FindChild("Level")->SetActive(perk != nullptr);
    card.Owner().FindChild("Level")->Get<Group>()->SetAlpha(grows ? 0 : 1);  // the way to the next one comes last
    card.Owner().FindChild("Level/Bar")->SetActive(grows);
    card.Owner().FindChild("Level/Next")->SetActive(grows);
    card.Owner().FindChild("Level/Count")->SetActive(grows);
    card.Owner().FindChild("Owned")->SetActive(grows);
    card.SetLabel(Gain, grows ? StringManager::GetData("xp_amount", {reward.duplicateInfo->xpGained}) : StringData());
    if (isItem) {
        card.SetLabel(Name, ToStringCurrency(reward.amount));
        card.SetLabelColor(Note, ItemColour(reward.rewardId));
        return card.SetLabel(Note, reward.GetName());
    }
    const AddonContentData* addon = reward.GetAddon();
    card.SetLabel(Name, Times(reward) + (addon ? GetKindName(*addon) : reward.GetName().text));
    card.SetLabel(Tag, QualityName(reward.GetQuality()));
    if (addon) card.SetLabel(Note, addon->GetAddonDescription());
    if (perk) {
        card.SetLabel(Note, perk->GetDescriptionData());
        card.SetLabel(Level, StringManager::GetData("other_level", {perk->levelId}));
    }
    // For a merged perk this replaces the level set above by the one before the merge, and the
    // note if a row for that level is found; for other rewards it does nothing.
    ShowGrowth(card, reward, 0);
}

// Leaves out fills without gain, such as the one after a level that is filled exactly. A perk
// already at its top level gives 0.
int CountFills(const ClaimRewardedItem& reward) {
    if (!reward.duplicateInfo) return 0;
    return int(
        std::ranges::count_if(FindFills(*reward.duplicateInfo), [](const Fill& fill) { return fill.to > fill.from; }));
}

int ShowGrowth(GenericListItem& card, const ClaimRewardedItem& reward, float fillsDone) {
    if (!reward.duplicateInfo) return 0;
    const std::vector<Fill> fills = FindFills(*reward.duplicateInfo);
    // The whole part of fillsDone, which must not be negative, picks the fill, and the last one is
    // kept beyond the end. With two fills, the second from 0 to 130, a value of 1.5 shows 65 and 2
    // shows 130.
    const std::size_t now = std::min(std::size_t(fillsDone), fills.size() - 1);
    const Fill& fill = fills[now];
    const int level = fill.level;
    const float xp = std::lerp(float(fill.from), float(fill.to), std::min(fillsDone - float(now), 1.0f));
    const PerkContentData* merged = reward.GetPerk();  // its levels follow each other
    // Steps back to where the perk's levels start and forward to the level shown: id 42 with
    // levelId 3 becomes 44 for level 5. If there is no such row, the note stays.
    const auto* reached = merged ? PermanentPerkContentData::Get(merged->id - merged->levelId + level) : nullptr;
    if (reached) card.SetLabel(Note, reached->GetDescriptionData());
    card.SetLabel(Level, StringManager::GetData("perk_level_short", {level}));
    card.SetLabel(Next, StringManager::GetData("perk_level_short", {level + 1}));
    card.Owner().FindChild("Level/Next")->SetActive(fill.needed > 0);
    card.SetLabel(Count, fill.Count(int(xp)));
    card.SetLabelColor(Count, fill.needed > 0 ? NamedColour("good") : fill.GetColour());
    ShowFill(*card.Owner().FindChild("Level/Bar"), fill, xp);
    return level;
}

}
