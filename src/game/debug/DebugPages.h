// The pages of the debug menu. Each is a function in a file of its own, which draws it anew in each frame:
//
//     void LangPage() {
//         for (const TranslationLanguage language : StringManager::supportedLangs)
//             if (DebugButton(NameOf(language))) StringManager::SwitchTo(language);
//     }
#pragma once

#include "engine/core/Maths.h"
#include "game/content/MissionModes.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace game {

struct GameMissionData;

struct DebugPage {
    const char* name;
    void (*draw)();
};
std::span<const DebugPage> DebugPages();

void LevelsPage();
void PlacesPage();
void MatchPage();
void GamePage();
void MenuPage();
void ModesPage();
void CratesPage();
void LangPage();
void AccountPage();
void ScenesPage();
void ServicesPage();
void CustomPage();

void ClearScreen();                             // popups, a loading screen, a match: another scene follows
void BeginHunt(GameMissionData mission);        // from the menu and from a level alike, without energy
std::vector<int> FindHunts(MissionModes mode);  // their numbers in the mode's table
std::string GetDebugString();                   // how the program stands

// They stand in rows: the next one begins a new row when there is no room left.
void DebugRow();  // a new one
bool DebugButton(const std::string& label, bool isOn = true);
void DebugLabel(const std::string& text, const engine::Colour& colour = {});
inline const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }
std::optional<std::string> DebugInput(const std::string& label);  // a field with a button: its text, when pressed
std::optional<int> DebugNumber(const std::string& label, int otherwise);  // the same; else what is no number counts as
void ClearDebugInput(const std::string& label);

}
