/*
 * Draws one crate by chance among those of the player's league, stores it in his arena slots and
 * shows its picture and name, or hides itself when nothing is drawn. Award settles all of this at
 * once; Land then plays the fall over the following frames and decides nothing.
 */
#include "game/result/PostGameLootbox.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/DropRandom.h"
#include "game/content/GameDataHolder.h"
#include "game/content/LootboxData.h"
#include "game/content/StringManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/PvPLeague.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/core/Describe.h"

namespace game {

void PostGameLootbox::Award() {
    std::vector<const LootboxData*> crates;
    std::vector<float> weights;
    for (const auto& [id, crate] : global<GameDataHolder>().lootboxData)
        if (crate.pvpLeague == PvPLeague::GetPlayerLeagueNo())
            crates.push_back(&crate), weights.push_back(crate.chance);
    // crates and weights are filled side by side, so the drawn index fits both. A negative index
    // means that no crate came; the return below keeps it from being used as an index.
    const int drawn = DropRandom::RandomItemWithProbalility(weights);
    Owner().SetActive(drawn >= 0);
    if (drawn < 0) return;
    const LootboxData& crate = *crates[std::size_t(drawn)];
    const bool hasRoom = PlayerData::Prefs().pvpLootboxes.AddLootbox(crate.id);
    boxImage->SetSprite(crate.GetPicture());
    ColourRays(*Owner().FindChild("Rays"), QualityColour(crate.GetQuality()));
    boxNameTMP->RefreshText(hasRoom ? crate.GetLooboxName() : StringManager::GetData("pvp_lootbox_crate_slots_full"));
    rewardLabelTMP->Owner().SetActive(hasRoom);
    fullSlots->SetActive(!hasRoom);
    Start(Land());
}

Sequence PostGameLootbox::Land() {
    constexpr float height = 120, time = 0.3f;
    const Ref<Rectangle> crate = boxImage->Owner().Get<Rectangle>();
    for (float t = 0; t < 1; t += FrameTime() / time) {
        // Falls faster and faster: 120 above its place at t = 0, still 90 at t = 0.5.
        crate->Shift({0, height * (1 - t * t)});
        co_await NextFrame();
    }
    SoundManager::Play("CrateLand");
    for (float t = 0; t < 1; t += FrameTime() / time) {
        // One low bounce, highest halfway: 120 * 0.4 * 0.25 = 12.
        crate->Shift({0, height * 0.4f * t * (1 - t)});
        co_await NextFrame();
    }
    // The last frame seldom meets t = 1 exactly, so the rest of the shift is cleared here.
    crate->Shift({});
}

DESCRIBE(PostGameLootbox, Component) { FIELDS(boxImage, boxNameTMP, rewardLabelTMP, fullSlots); }

}
