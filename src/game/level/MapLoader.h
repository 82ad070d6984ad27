// The loading screen of the campaign's levels, and of the way back to the menu. When the level stands it shows the
// main target, or the level itself, and waits for the player to begin the hunt.
#pragma once

#include "game/level/BaseLoader.h"
#include "game/modes/MissionModes.h"

namespace engine {
class Button;
class ClipPlayer;
class Image;
class Label;
}

namespace game {

class DinoPresentation;
class Hint;

class MapLoader : public BaseLoader {
public:
    static void Load(bool isMenu, Callback<> onFaded = {});

    void MapLoaded(bool isFaultless) override;
    void ShowProgress(float share) override { wantedProgress = 0.1f + share * 0.6f; }
    void InitMissionWindow();
    void StartHunt();
    DESCRIBED(MapLoader)

protected:
    void Frame() override;
    void InAnimEnded() override;
    void OutAnimEnded() override;

private:
    void StartLoading(bool isMenu, Callback<> onFaded);
    void Play(const char* clip, const char* follows);
    void ShowMenu();
    Sequence WatchSetUp();
    void FitMissionWindow();
    void ShowLoanedGun(int gunID);
    void OnLevelInitialized(Ref<Object> target, int enemyID);
    void OnLevelFailed(std::string reason);
    bool HasPresentation() const;
    bool HasIngameStart() const;

    Ref<ClipPlayer> anim;
    Ref<Object> curtain;   // hides the level until it stands
    Ref<Object> shade;     // behind the texts over the level
    Ref<Object> contents;  // all of them
    Ref<Hint> hint;
    Ref<DinoPresentation> presentation;
    Ref<Object> missionWindow, targetGroup;
    Ref<Image> enemyIcon, modeIcon;
    Ref<Label> modeProgressTMP, missionDescriptionTMP, enemyName;
    Ref<Object> dailyHuntPreview;  // the rifle that the player gets for this hunt
    Ref<Label> gunName, gunTier;
    Ref<Image> gunImage;
    Ref<Object> progressGroup;
    Ref<Image> progressBar;
    Ref<Button> huntButton;

    Callback<> faded;
    bool isMenuLoad = false;
    bool isReady = false;
    bool hasFailed = false;  // the level can't be played: the menu comes back and says so
    MissionModes loadedMode = MissionModes::None;
    float progress = 0, wantedProgress = 0;
};

}
