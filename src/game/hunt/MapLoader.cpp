/*
 * Covers the loading of a level or of the menu, and for a level also waits for the player's start.
 * StartLoading fixes the mode and fades in, and InAnimEnded lets the loading go on.
 * OnLevelInitialized then prepares either a showcase of the target or the stopped level itself, as
 * loadedMode decides. Both ways fade out into OutAnimEnded, which offers the button for a hunt and
 * opens the menu otherwise. StartHunt undoes the preparation, starts play and destroys the loader.
 */
#include "game/hunt/MapLoader.h"

#include "engine/input/Input.h"
#include "game/armory/GunStage.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/enemies/MissionSpawner.h"
#include "game/foundation/Global.h"
#include "game/foundation/TimeManager.h"
#include "game/hunt/GameController.h"
#include "game/hunt/Hint.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/DinoPresentation.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/ui/StringLabelTMP.h"
#include "game/weapons/Weapon.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Widgets.h"
#include "engine/core/Describe.h"

namespace game {

void MapLoader::Load(bool isMenu, Callback<> onFaded) {
    Make<MapLoader>("MapLoader")->StartLoading(isMenu, std::move(onFaded));
}

void MapLoader::StartLoading(bool isMenu, Callback<> onFaded) {
    const auto& mission = GameMissionData::Selected();
    // Kept for the whole loading, so that the choice between showcase and level start can't change
    // midway. Without a mission it is None, which has no start in the level.
    loadedMode = mission ? mission->type : MissionModes::None;
    if (mission && !Level::IsMatch()) {
        if (!isMenu) ModeAnalytics::SendStart(*mission);
        ModeAnalytics::CountTutorialRestart(*mission);
    }
    if (!isMenu) Lesson::Tell(Happened::HuntOrdered);
    if (!isMenu && global<Lesson>().explainsHunt) {
        hint->Owner().SetActive(false);
        // The member itself is exchanged, so whatever uses the hint from here on writes to the one
        // in view. That is why it happens before Begin.
        hint = hintAboveLesson;
        hint->Owner().SetActive(true);
    }
    Begin(isMenu, std::move(onFaded));
    if (isMenu) RiseAboveLessons();
    missionWindow->SetActive(false);
    Play("StartLoader", "InAnimEnded");
}

void MapLoader::InAnimEnded() {
    BaseLoader::InAnimEnded();
    LoadBlank();  // first: whatever is wrong with the words about the hunt, it goes on
    // A way back to the menu gets no window, even if a mission is still selected.
    if (!isMenuLoad && (HasPresentation() || HasIngameStart())) InitMissionWindow();
}

// On the way to the menu; a hunt's lesson points at the button here.
void MapLoader::RiseAboveLessons() {
    const Ref<Canvas> canvas = Owner().Get<Canvas>();
    canvas->order = 300;
    canvas->Changed();
}

void MapLoader::ShowMenu() {
    // Repeats what StartLoading did for a planned return, since a failed hunt started with the
    // usual order.
    RiseAboveLessons();          // also when a hunt couldn't begin
    contents->SetActive(false);  // texts would lie on those of the menu
    Play("EndLoader", "OutAnimEnded");
}

Sequence MapLoader::OpenMenu() {
    co_await IgnoreSecondPress();  // on Continue: it would begin a hunt
    BaseLoader::OutAnimEnded();
}

void MapLoader::OutAnimEnded() {
    // The fade-out is shared by both ways. The menu's waits in a sequence of its own, and nothing
    // below applies to it.
    if (isMenuLoad) return void(Start(OpenMenu()));
    hold.reset();
    global<Input>().ScreenChanged();
    curtain->SetActive(false);
    huntButton->Owner().SetActive(true);
    huntButton->Select();
    Lesson::Tell(Happened::HuntPrepared);
}

void MapLoader::OnLevelFailed(const std::string& reason) {
    // Taken away first, so that the words about the hunt don't stand beside the report of its
    // failure.
    missionWindow->SetActive(false);
    BaseLoader::OnLevelFailed(reason);
}

void MapLoader::InitMissionWindow() {
    const auto& mission = GameMissionData::Selected();
    if (!mission) return;
    missionWindow->SetActive(true);
    modeIcon->SetSprite(Resource<Sprite>(mission->GetModeIcon()));
    modeProgressTMP->SetText(mission->GetModeProgress());
    missionDescriptionTMP->RefreshText(mission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Loader));
    FitMissionWindow();
    const Enemy* target = global<GameDataHolder>().enemies.Find(mission->GetMainTargetEnemyID());
    // An unknown target hides only its own group. The mode and the description stay.
    targetGroup->SetActive(target);
    if (!target) return;
    EnemyTypeIcon::SetImage(*enemyIcon, target->type);
    enemyName->SetText(target->GetName());
    enemyName->SetColour(EnemyTypeIcon::ColourOf(target->type));
}

// It ends below its text.
void MapLoader::FitMissionWindow() {
    const auto window = missionWindow->Get<Rectangle>();
    const Label& text = *missionDescriptionTMP->Owner().Get<Label>();
    const Vec2 room = text.Rect().Size();
    // Needs the text to be set already. If the text has room for 40 but wants 64, 24 is missing
    // and a window of 200 grows to 224. If it wants only 30, the window shrinks to 190.
    const float missing = text.WantedSize(room.x).y - room.y;
    window->SetSize(Axis::Down, window->Size().y + missing);
}

void MapLoader::ShowLoanedGun(int gunID) {
    const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, gunID);
    // An unknown rifle leaves the preview as it was, and the hunt goes on.
    if (!gun) return;
    gunName->SetText(gun->GetGunName());
    gunTier->SetText(gun->GetWeaponTierName());
    gunImage->SetSprite(GunStage::TakePicture(gunID));
    dailyHuntPreview->SetActive(true);
}

bool MapLoader::HasPresentation() const { return Mode::Of(loadedMode).presentsTarget; }
// Excludes HasPresentation, so a level never gets both a showcase and a start in the level.
bool MapLoader::HasIngameStart() const { return loadedMode != MissionModes::None && !HasPresentation(); }

void MapLoader::OnLevelInitialized(const Ref<Object>& target) {
    BaseLoader::OnLevelInitialized(target);
    if (HasPresentation()) presentation->PrepareShowcase(target);
    if (HasIngameStart()) {
        Level::Current()->play->InitPlayer();
        Level::Current()->rifle->ForceWeaponDown();
        // The level is already visible behind the texts but must not move before the player is
        // ready. StartHunt sets the scale back to 1.
        TimeManager::SetTimeScale(Timelines::Global, 0);
        Level::Current()->spawner->StartInit();
    }
    const auto& mission = GameMissionData::Selected();
    if (mission && mission->GetMode().lendsRifle) ShowLoanedGun(mission->dailyGunID);
    shade->SetActive(true);
    Play("EndLoader", "OutAnimEnded");
}

void MapLoader::StartHunt() {
    // Presses before the loader is ready are ignored.
    if (!isReady) return;
    Lesson::Tell(Happened::HuntEntered);
    presentation->HideShowcase();
    if (HasIngameStart()) {
        // Time has to run again before the rifle is raised and play starts. Only a start in the
        // level had stopped it here.
        TimeManager::SetTimeScale(Timelines::Global, 1);
        Level::Current()->rifle->PlayPutUpAnim();
    }
    Selectable::SelectNone();
    Level::Current()->play->StartGame();
    Level::Current()->play->EnableControl();
    Level::Mission()->OnMissionBegun();
    // Comes last, as the loader has nothing left to do once play runs and the mission has been
    // told.
    Owner().Destroy();
}

DESCRIBE(MapLoader, BaseLoader) {
    FIELDS(curtain, shade, contents, hintAboveLesson, presentation, missionWindow, targetGroup, enemyIcon, modeIcon,
           modeProgressTMP, missionDescriptionTMP, enemyName, dailyHuntPreview, gunName, gunTier, gunImage);
    OPERATIONS(StartHunt);
}

}
