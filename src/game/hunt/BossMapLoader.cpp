/*
 * Leads from the order for a boss's hunt to the moment the player gets control. StartLoading fills
 * the screen and fades it in, and OnLevelInitialized keeps the boss's template and offers the
 * button. StartHunt then plays the fade-out, and OutAnimEnded hands the template to a copied
 * entrance. BossAnimationEnd finally starts play through the level's GameController. On this path
 * the loader outlives its own screen and destroys itself only after the entrance.
 */
#include "game/hunt/BossMapLoader.h"

#include "engine/canvas/Widgets.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/MissionGUIController.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/moments/BossBar.h"
#include "game/moments/BossPresentation.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/ui/StringLabelTMP.h"
#include "game/weapons/Weapon.h"

namespace game {

void BossMapLoader::Load(bool isMenu, Callback<> onFaded) {
    Make<BossMapLoader>("BossMapLoader")->StartLoading(isMenu, std::move(onFaded));
}

void BossMapLoader::StartLoading(bool isMenu, Callback<> onFaded) {
    const GameMissionData& mission = *GameMissionData::Selected();
    // Only an ordered hunt counts as a start, while the restart count below is asked for on the
    // way to the menu too.
    if (!isMenu) ModeAnalytics::SendStart(mission);
    ModeAnalytics::CountTutorialRestart(mission);
    if (!isMenu) Lesson::Tell(Happened::HuntOrdered);
    Begin(isMenu, std::move(onFaded));
    // Must come before ShowTexts, which takes the shadow's picture from the bar's current head.
    // LoadBlank goes along as a callback here, where MapLoader calls it itself once its fade-in
    // has ended.
    bossBar->InitBosses(mission.mapGroupID, mission.id, &BossMapLoader::LoadBlank);
    ShowTexts();
    Play("StartBossLoader", "InAnimEnded");
}

void BossMapLoader::ShowTexts() {
    const GameMissionData& mission = *GameMissionData::Selected();
    // The name's key is one below the group: mapGroupID 3 reads "mapName_2".
    title->RefreshText(mission.GetModeProgress() + "  <color=#9FB0BC>" +
                       StringManager::Get("mapName_" + std::to_string(mission.mapGroupID - 1)) + "</color>");
    missionDescriptionTMP->RefreshText(mission.GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Loader));
    shadow->SetSprite(bossBar->GetCurrentHead());
    const Enemy* boss = global<GameDataHolder>().enemies.Find(mission.GetMainTargetEnemyID());
    if (!boss) return;
    bossName->RefreshText(boss->GetName());
    bossName->SetColor(EnemyTypeIcon::ColourOf(boss->type));
    EnemyTypeIcon::SetImage(*enemyTypeIcon, boss->type);
}

void BossMapLoader::OnLevelInitialized(const Ref<Object>& target) {
    BaseLoader::OnLevelInitialized(target);
    bossTemplate = target;
    canProceed = true;
    hold.reset();
    huntButton->Owner().SetActive(true);
    huntButton->Select();
    Lesson::Tell(Happened::HuntPrepared);
}

void BossMapLoader::StartHunt() {
    // The flag is cleared as it is read, so a second press can't restart the fade-out, and a press
    // before the level stands does nothing.
    if (!std::exchange(canProceed, false)) return;
    Lesson::Tell(Happened::HuntEntered);
    Play("EndBossLoader", "OutAnimEnded");
}

void BossMapLoader::ShowMenu() { Play("EndBossLoader", "OutAnimEnded"); }

void BossMapLoader::OutAnimEnded() {
    if (isMenuLoad) return BaseLoader::OutAnimEnded();
    global<Input>().ScreenChanged();
    Selectable::SelectNone();
    // Only the canvas goes. The object must stay to receive BossAnimationEnd and to destroy the
    // presentation there.
    Owner().Get<Canvas>()->SetEnabled(false);
    Phase::Enter(LevelPhase::BossEntrance);
    Level::Current()->rifle->ForceWeaponDown();
    presentation = Copy(global<Scenes>().FindTemplate("level/BossPresentation"))->Get<BossPresentation>();
    presentation->StartBossAnimation(bossTemplate, {this, &BossMapLoader::BossAnimationEnd});
}

void BossMapLoader::BossAnimationEnd() {
    presentation->Owner().Destroy();
    TimeManager::SetTimeScale(Timelines::Global, 1);
    const auto display = Level::Current()->missionDisplay;
    const auto level = Level::Current()->play;
    display->QuickFadeOut();
    level->StartGame();
    // StartGame enters the Hunt phase while the display is still faded out, so control is held at
    // once and given back through the callback of BossFadeIn.
    level->DisableControl();
    Level::Current()->rifle->PlayPutUpAnim();
    display->BossFadeIn({level, &GameController::EnableControl});
    Owner().Destroy();
}

DESCRIBE(BossMapLoader, BaseLoader) {
    FIELDS(title, bossName, missionDescriptionTMP, enemyTypeIcon, shadow, bossBar);
    UNSAVED(canProceed);
    OPERATIONS(StartHunt);
}

}
