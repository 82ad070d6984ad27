// Fills the purse and the backpack, and moves the lesson.
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/content/AddonContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/LootboxData.h"
#include "game/content/PerkContentData.h"
#include "game/content/StringManager.h"
#include "game/debug/DebugPages.h"
#include "game/economy/DailyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"
#include "game/pages/MenuActions.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

namespace {

// Draws the button and also acts on it: everything after this line happens only on a press. A plus
// is put before positive amounts, while -1 brings its own sign. The prefs are saved right after
// the change.
void Add(int amount, int item) {
    if (!DebugButton((amount > 0 ? "+" : "") + std::to_string(amount) + StringManager::GetSpriteFormat(item))) return;
    PlayerItems::Add(item, amount);
    PlayerPrefsController::ForceSavePrefs();
}

// The number of a row to add: without one in the field any row's. No field while the tables are loading.
template<class Rows> std::optional<int> ChosenRow(const std::string& label, const Rows& rows) {
    const std::vector<int> keys = KeysOf(rows);
    // The check for no keys comes first, because there is nothing to pick at random from an empty
    // table.
    return keys.empty() ? std::nullopt : DebugNumber(label, GetRandom(keys));
}

std::string DescribeLessons() {  // as a later start goes on with them
    // A copy: the manager writes its present state into it for display, and the player's own prefs
    // stay untouched.
    TutorialProgress progress = PlayerData::Prefs().tutorialProgress;
    TutorialManager::Save(progress);
    std::string text;
    // Going through JSON gives each field's name along with its value, so a new field shows up
    // here without a change to this code.
    const Value steps = ParseJson(Save(progress));
    // Four entries make a line: those at 3, 7 and 11 end with a break, the others with two spaces.
    for (std::size_t i = 0; i < steps.items.size(); ++i)
        text += steps.names[i] + " " + ToJson(steps.items[i]) + (i % 4 == 3 ? "\n" : "  ");
    return text;
}

void ClearPrefs() {  // the next start is a new player's, with the lesson; this run goes on without
    MenuActions::DropPopups();
    PlayerPrefsController::ResetPrefs();
    // Raised after the reset, so that listeners read the new prefs and not the old ones.
    global<PlayerPrefsController::Events>().prefsChanged.Raise();
    global<TutorialManager>().beginsAnew = true;
    global<Settings>().Clear();
    // Clear alone changes the settings in memory; the flush puts the emptied ones away at once.
    global<Settings>().Flush();
}

}

void MenuPage() {
    using namespace Constants;
    if (DebugButton("Clear Prefs")) ClearPrefs();
    Add(+1000, DIAMOND_ID);
    Add(+100'000, GOLD_ID);
    // Blueprints belong to a type of weapon, so the item's number is looked up and not a constant
    // like the currencies around it.
    const int blueprints = BlueprintsOf(WeaponType::SniperRifle);
    if (const auto amount = DebugNumber("Add " + StringManager::GetSpriteFormat(blueprints), 10))
        PlayerItems::Add(blueprints, *amount);
    Add(+1000, PVP_CURRENCY);
    // Two kinds of energy with two amounts give four buttons: less and more of each, to try both
    // an empty and a filled store.
    for (const int energy : {ENERGY_ID, EXTERMINATION_ENERGY_ID})
        for (const int amount : {-1, +1}) Add(amount, energy);
    if (DebugButton("Freebox")) FreeboxController::SetFreeboxAvailable();
    DebugRow();
    const auto& content = global<GameDataHolder>();
    // The number typed is the row's key in the table, not an amount; one piece is added for each
    // entry.
    if (const auto id = ChosenRow("Add Mod", content.weaponAddons)) PlayerData::Prefs().itemsBackPack.AddAddon(*id, 1);
    if (const auto id = ChosenRow("Add Perm Perk", content.permanentPerks))
        PlayerData::Prefs().itemsBackPack.AddPermanentPerk(*id);
    if (const auto id = ChosenRow("Add Temp Perk", content.temporaryPerks))
        PlayerData::Prefs().itemsBackPack.AddTemporaryPerk(*id, 1);
    if (const auto id = ChosenRow("Add PvP Lootbox", content.lootboxData))
        PlayerData::Prefs().pvpLootboxes.AddLootbox(*id);
    DebugRow();
    if (DebugButton("Daily reward")) DailyManager::SetDebugDay();
    // The field suggests the step at which the main lesson is over. The number is cast as it is,
    // so it has to be one that TutorialStep knows.
    if (const auto step = DebugNumber("Lesson Step", int(TutorialStep::MainTutorialFinished))) {
        TutorialManager::DebugSetStep(TutorialStep(*step));
        global<PlayerPrefsController::Events>().prefsChanged.Raise();  // with other rifles
    }
    DebugLabel("at " + std::to_string(global<TutorialManager>().step.Number()));
    if (DebugButton("Small Lessons")) TutorialManager::ResetTriggerProgress();
    DebugRow();
    DebugLabel(DescribeLessons());
}

}
