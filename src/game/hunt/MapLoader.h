// The loading screen of the campaign's levels, and of the way back to the menu. When the level stands it shows the
// main target, or the level itself, and waits for the player to begin the hunt.
#pragma once

#include "game/content/MissionModes.h"
#include "game/hunt/BaseLoader.h"

namespace engine {
class Label;
}

namespace game {

class DinoPresentation;
class StringLabelTMP;

class MapLoader : public BaseLoader {
public:
    static void Load(bool isMenu, Callback<> onFaded = {});

    void StartHunt();
    DESCRIBED(MapLoader)

protected:
    void InAnimEnded() override;
    void OutAnimEnded() override;
    void ShowMenu() override;
    void OnLevelInitialized(const Ref<Object>& target) override;
    void OnLevelFailed(const std::string& reason) override;

private:
    void RiseAboveLessons();
    Sequence OpenMenu();
    void StartLoading(bool isMenu, Callback<> onFaded);
    void InitMissionWindow();
    void FitMissionWindow();
    void ShowLoanedGun(int gunID);
    bool HasPresentation() const;
    bool HasIngameStart() const;

    Ref<Object> curtain;        // hides the level until it stands
    Ref<Object> shade;          // behind the texts over the level
    Ref<Object> contents;       // all of them
    Ref<Hint> hintAboveLesson;  // whose words cover the usual one's place
    Ref<DinoPresentation> presentation;
    Ref<Object> missionWindow, targetGroup;
    Ref<Image> enemyIcon, modeIcon;
    Ref<Label> modeProgressTMP, enemyName;
    Ref<StringLabelTMP> missionDescriptionTMP;
    Ref<Object> dailyHuntPreview;  // the rifle that the player gets for this hunt
    Ref<Label> gunName, gunTier;
    Ref<Image> gunImage;

    MissionModes loadedMode = MissionModes::None;
};

}
