#include "game/debug/DebugMenu.h"

#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "game/armory/AddonContentData.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabConnection.h"
#include "game/character/PerkContentData.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/LootboxData.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/TimeManager.h"
#include "game/journeys/HuntWords.h"
#include "game/level/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/menu/MenuControl.h"
#include "game/modes/GameMissionData.h"
#include "game/modes/MissionLaunch.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/StringManager.h"
#include "game/ui/UIButton.h"
#include "game/weapons/Weapon.h"

#include <charconv>

namespace game {

namespace {

std::optional<int> ReadNumber(const std::string& text) {
    int number = 0;
    const auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), number);
    return problem == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

template<class Rows> int AnyKey(const Rows& rows) {
    auto row = rows.begin();
    std::advance(row, RandomWhole(0, int(std::distance(rows.begin(), rows.end()))));
    const auto& [key, value] = *row;
    return key;
}

}

void DebugMenu::Init() {
    if (global<Wanted>().isWanted) Instance();
}

void DebugMenu::AddRowCommand() { global<Wanted>().localCommands.push_back({}); }

void DebugMenu::AddButtonCommand(const std::string& name, Callback<> action, bool interactible) {
    global<Wanted>().localCommands.push_back(
        {.type = DebugCommand::UIType::Button, .name = name, .action = std::move(action), .interactible = interactible});
}

void DebugMenu::AddInputFieldCommand(const std::string& name, Callback<std::string> action) {
    global<Wanted>().localCommands.push_back(
        {.type = DebugCommand::UIType::InputField, .name = name, .inputFieldAction = std::move(action)});
}

void DebugMenu::ClearCommands() { global<Wanted>().localCommands.clear(); }

void DebugMenu::Created() {
    global<MenuControl::Events>().PaneHiddenEvent.Add(this, [](PaneType) { ClearCommands(); });
    global<MenuControl::Events>().PaneShownEvent.Add(this, [this](PaneType) { Redraw(); });
}

void DebugMenu::Frame() {
    if (global<Input>().WentDown("f12")) ChangeDebug();
    if (panel->IsActive()) status->SetText(GetDebugString());
}

std::string DebugMenu::GetDebugString() {
    std::string text;
    const auto add = [&](const std::string& what, const auto& value) {
        if constexpr (std::is_same_v<decltype(value), const bool&>) text += what + (value ? "True" : "False") + "\n";
        else text += what + TextArgument(value).text + "\n";
    };
    const Device& device = global<Device>();
    const std::string size = std::to_string(device.width) + "x" + std::to_string(device.height);
    add("Screen ", size);
    add("Dpi ", TextArgument(device.dotsPerInch).text + " screen res " + size);
    add("IsGlobalTimeActive ", TimeManager::IsGlobalTimeActive());
    for (const Timelines timeline : {Timelines::Global, Timelines::Bullet, Timelines::Enemy, Timelines::QTEPart1})
        add(std::string(EnumNames(timeline)[std::size_t(timeline)].name) + " Time ", TimeManager::GetTimeScale(timeline));
    add("GameController.inGameControlActive ", GameController::InGameControlActive());
    add("GameController.backActionEnabled ", GameController::BackActionEnabled());
    add("GameController.phase ", std::string(EnumNames(LevelPhase())[std::size_t(GameController::Phase())].name));
    if (const auto weapon = Weapon::Instance()) add("Weapon.isZoomed ", weapon->IsZoomed());
    add("Global.animationCounter ", global<Global>().GetAnimationCounter());
    add("Global.inputEnabled ", global<Global>().InputEnabled());
    return text;
}

void DebugMenu::ChangeDebug() {
    panel->SetActive(!panel->IsActive());
    if (global<GameStatusHolder>().gameStatus == GameStatus::Ingame) {  // it needs the mouse
        if (panel->IsActive()) GameController::OnInGamePopupShow();
        else GameController::OnIngamePopupClose();
    }
    Redraw();
}

void DebugMenu::Redraw() {
    for (const Ref<Object>& holder : {tabs, rows})
        for (const Ref<Object>& child : std::vector(holder->Children())) child->Destroy();
    if (!panel->IsActive()) return;
    currentRow = tabs;
    const std::pair<const char*, void (DebugMenu::*)()> panes[] = {{"Levels", &DebugMenu::Levels},
                                                                   {"Menu", &DebugMenu::Menu},
                                                                   {"Lang", &DebugMenu::Lang},
                                                                   {"Account", &DebugMenu::Account},
                                                                   {"Custom", &DebugMenu::Custom}};
    for (const auto& [name, pane] : panes)
        AddButton(name, {this, [this, chosen = std::string(name)] {
                             lastPane = chosen;
                             Redraw();
                         }},
                  name != lastPane);
    for (const auto& [name, pane] : panes)
        if (name == lastPane) (this->*pane)();
}

void DebugMenu::NewRow() { currentRow = Copy(global<Scenes>().FindTemplate("debug/Row"), rows); }

void DebugMenu::AddButton(const std::string& name, Callback<> action, bool isInteractive) {
    const auto button = Copy(global<Scenes>().FindTemplate("debug/Button"), currentRow)->Get<UIButton>();
    button->SetButtonText(name);
    if (action) button->AddListener(std::move(action));
    button->SetState(isInteractive);
}

void DebugMenu::AddInput(const std::string& name, Callback<std::string> action) {
    const auto field = Copy(global<Scenes>().FindTemplate("debug/Field"), currentRow)->Get<InputField>();
    AddButton(name, {this, [field, action] { action(field->text); }});
}

void DebugMenu::Levels() {
    NewRow();
    const std::pair<const char*, MissionModes> modes[] = {{"Mission", MissionModes::Mission},
                                                          {"Boss", MissionModes::Boss},
                                                          {"Daily Hunting", MissionModes::DailyHunting},
                                                          {"Extermination", MissionModes::Extermination},
                                                          {"Survival", MissionModes::Survival},
                                                          {"Wanted", MissionModes::Wanted}};
    const auto choose = [this](MissionModes mode, bool reef) {
        return Callback<>(this, [this, mode, reef] {
            missionType = mode;
            isReef = reef;
            Redraw();
        });
    };
    for (const auto& [name, mode] : modes) AddButton(name, choose(mode, false), isReef || mode != missionType);
    AddButton("Reef", choose(MissionModes::Mission, true), !isReef);
    NewRow();
    const auto change = [this](const char* name, int by) {
        AddButton(name, {this, [this, by] {
                             currentMission += by;
                             Redraw();
                         }});
    };
    change("-10", -10);
    change("-1", -1);
    AddButton(std::to_string(currentMission), {});
    change("+1", 1);
    change("+10", 10);
    AddButton("PLAY", {this, &DebugMenu::PlayDebugLevel});
    AddButton("Match", {this, [this] {
                            ChangeDebug();
                            PvPMultiplayerClient::Instance()->SearchForGame();
                        }});
}

// From the menu and from a level alike. A number that the table lacks begins nothing.
void DebugMenu::PlayDebugLevel() {
    std::shared_ptr<GameMissionData> mission;
    try {
        mission = std::make_shared<GameMissionData>(isReef ? MakeReefHunt(currentMission)
                                                           : GameMissionData::Create(missionType, currentMission));
    } catch (const std::runtime_error&) {
        return;
    }
    mission->energyCost = 0;
    ChangeDebug();
    MissionLaunch::LoadMapLevel(mission);
}

void DebugMenu::Menu() {
    using namespace Constants;
    NewRow();
    const auto add = [this](const std::string& sign, int item, int amount) {
        AddButton(sign + StringManager::GetSpriteFormat(item),
                  {this, [item, amount] {
                       if (item == DIAMOND_ID) PlayerData::AddDiamonds(amount);
                       else if (item == GOLD_ID) PlayerData::AddGold(amount);
                       else PlayerData::AddRewardWithoutAnim(item, amount);
                       PlayerPrefsController::ForceSavePrefs();
                   }});
    };
    AddButton("Clear Prefs", {this, [] {
                                  PlayerPrefsController::RestartPrefs();
                                  global<Settings>().Clear();
                                  global<Settings>().Flush();
                              }});
    add("+1000", DIAMOND_ID, 1000);
    add("+100000", GOLD_ID, 100'000);
    AddInput("Add " + StringManager::GetSpriteFormat(SNIPER_RIFLE_BLUEPRINT), {this, [](std::string text) {
                 PlayerData::AddBlueprints(WeaponType::SniperRifle, ReadNumber(text).value_or(10));
             }});
    add("+1000", PVP_CURRENCY, 1000);
    add("-1", ENERGY_ID, -1);
    add("+1", ENERGY_ID, 1);
    add("-1", EXTERMINATION_ENERGY_ID, -1);
    add("+1", EXTERMINATION_ENERGY_ID, 1);
    AddButton("Freebox", {this, &FreeboxController::SetFreeboxAvailable});
    AddInput("Lesson Step", {this, [](std::string text) {
                                 TutorialManager::DebugSetStep(TutorialStep(ReadNumber(text).value_or(300)));
                             }});
    AddButton("Small Lessons", {this, &TutorialManager::ResetTriggerProgress});
    NewRow();
    const auto& content = global<GameDataHolder>();
    AddInput("Add Mod", {this, [&content](std::string text) {
                             PlayerData::AddAddon(ReadNumber(text).value_or(AnyKey(content.weaponAddons)), 1);
                         }});
    AddInput("Add Perm Perk", {this, [&content](std::string text) {
                                   PlayerData::AddPermamentPerk(
                                       ReadNumber(text).value_or(AnyKey(content.permanentPerks)));
                               }});
    AddInput("Add Temp Perk", {this, [&content](std::string text) {
                                   PlayerData::AddTemporaryPerk(
                                       ReadNumber(text).value_or(AnyKey(content.temporaryPerks)), 1);
                               }});
    AddInput("Add PvP Lootbox", {this, [&content](std::string text) {
                                     PlayerData::Prefs().pvpLootboxes.AddLootbox(
                                         ReadNumber(text).value_or(AnyKey(content.lootboxData)));
                                 }});
}

void DebugMenu::Lang() {
    NewRow();
    for (const TranslationLanguage language : StringManager::supportedLangs)
        AddButton(std::string(EnumNames(language)[std::size_t(language)].name), {this, [language] { StringManager::SwitchTo(language); }});
}

void DebugMenu::Account() {
    NewRow();
    const auto label = [this](const std::string& text, const char* none) { AddButton(text.empty() ? none : text, {}); };
    label(PlayFabConnection::GetPlayerEmail(), "NO EMAIL");
    label(PlayFabConnection::GetPlayerName(), "NO Name");
    label(PlayFabConnection::IsLogged() ? "Logged" : "Not Logged", "");
    AddButton("Logout", {this, [] {
                             PlayerData::Prefs().guestPlayer = false;
                             PlayFabConnection::Logout();
                             PlayFabAuthentication::CreateAccount();
                         }});
}

void DebugMenu::Custom() {
    NewRow();
    AddButton("Clear", {this, [this] {
                            ClearCommands();
                            Redraw();
                        }});
    for (const DebugCommand& command : std::vector(global<Wanted>().localCommands)) {
        if (command.type == DebugCommand::UIType::Row) NewRow();
        else if (command.type == DebugCommand::UIType::Button)
            AddButton(command.name, command.action, command.interactible);
        else AddInput(command.name, command.inputFieldAction);
    }
}

DESCRIBE(DebugMenu, Component) {
    FIELDS(panel, tabs, rows, status);
    UNSAVED(currentMission);
}

}
