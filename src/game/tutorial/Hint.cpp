/*
 * Puts a random tip into a label. RandomHint takes the texts named hint_ and a number, within
 * limits set by how far the player has come, drops the tip shown last and those on animals he has
 * not met, and draws from the rest. The number shown last is shared, so another Hint does not
 * repeat it either.
 */
#include "game/tutorial/Hint.h"

#include "game/content/GameDataHolder.h"
#include "game/enemies/Enemy.h"
#include "game/foundation/Lists.h"
#include "game/modes/BasicMission.h"
#include "game/modes/Mode.h"
#include "game/player/PlayerData.h"
#include "game/player/TierProgress.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/StringManager.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

constexpr int firstOfHunting = 28, firstOfMenus = 55, firstOfArena = 74, hintCount = 82;

struct LastHint {
    int number = -1;
};

// Of the animals that the player's story has not led to yet.
std::vector<std::string> NamesOfStrangers() {
    const GameDataHolder& content = global<GameDataHolder>();
    std::vector<int> met;
    // A mission below the present one of its own map group counts as played. Duplicates in met do
    // no harm, as it is only searched.
    for (const auto& [id, hunt] : content.missions)
        if (id < PlayerData::GetTierProgress(hunt.mapGroupID).GetMissionID())
            std::ranges::copy(hunt.GetMissionUniqueEnemies(), std::back_inserter(met));
    std::vector<std::string> names;
    for (const auto& [id, animal] : content.enemies)
        if (std::ranges::find(met, id) == met.end()) names.push_back(animal.GetName());
    return names;
}

}

void Hint::RandomHint() {
    const std::vector<std::string> strangers = NamesOfStrangers();
    std::vector<int> known;
    int& last = global<LastHint>().number;
    const bool knowsArena =
        first >= firstOfArena || !Mode::Of(MissionModes::PvP).IsLockedOn(PlayerData::GetTierProgress(1));
    const bool isTaught = !TutorialManager::IsMainDone();  // what he is about to do comes first
    // With first at 0 and the arena locked, the numbers run from 28 to 54 during the main lesson
    // and from 0 to 73 after it.
    const int end = knowsArena ? hintCount : isTaught ? firstOfMenus : firstOfArena;
    for (int number = isTaught ? std::max(first, firstOfHunting) : first; number < end; ++number) {
        const std::string id = "hint_" + std::to_string(number);
        if (number == last || !StringManager::Has(id)) continue;
        const std::string tip = StringManager::Get(id);  // one about an animal begins with its name
        if (std::ranges::none_of(strangers, [&tip](const std::string& name) { return tip.starts_with(name); }))
            known.push_back(number);
    }
    // With nothing to choose from, the label keeps its text.
    if (known.empty() || !hint) return;
    last = GetRandom(known);
    hint->SetText(StringManager::Get("hint_" + std::to_string(last)));
}

DESCRIBE(Hint, Component) { FIELDS(hint, first); }

}
