// A loading screen. It covers the change from menu to level and back, which goes through the almost empty scene
// "Blank". There is one at a time. A level that can't be played leads back to the menu, and the player gets back what
// it cost.
#pragma once

#include "game/Precompiled.h"
#include "game/foundation/MenuHold.h"

namespace engine {
class Button;
class ClipPlayer;
class Image;
}

namespace game {

class Hint;

class BaseLoader : public Component {
public:
    struct Events {              // global<BaseLoader::Events>()
        Event<> onMenuOrdered;   // it will be loaded: what it needs can be read meanwhile
        Event<> onLevelOrdered;  // the menu goes: popups that it still had in mind would stand in the level
    };

    static Ref<BaseLoader> Instance();  // none when nothing is being loaded
    static bool LeadsToMenu();
    static bool LeadsToLevel();
    static bool AwaitsLevel();  // it isn't set up yet

    void MapLoaded(bool isFaultless);  // the wanted scene stands

    // What the level tells once it is set up; `target` is the animal to be presented.
    static void LevelStands(const Ref<Object>& target = nullptr);
    static void LevelFailed(const std::string& reason);  // it can't be played; none when the player doesn't want to
    void ShowProgress(float share) { wantedProgress = 0.1f + share * 0.6f; }

    DESCRIBED(BaseLoader)

protected:
    void Created() override;
    void Destroyed() override;
    void Frame() override;

    template<class Loader> static Ref<Loader> Make(const char* screen) {
        Ref<Loader> loader = Instance() ? Instance()->As<Loader>() : nullptr;
        if (loader) return loader;
        const Ref<Object> made = Copy(global<Scenes>().FindTemplate(screen));
        made->KeepAcrossLoads();
        return made->Get<Loader>();
    }
    static void RemoveOld();  // that of the load before, while it still fades
    void Begin(bool isMenu, Callback<> onFaded);
    void Play(const std::string& clip, const char* follows);
    static void LoadBlank();
    virtual void InAnimEnded();  // all is covered
    virtual void OutAnimEnded();
    virtual void ShowMenu() = 0;  // it stands: the screen goes away, then follows OutAnimEnded
    virtual void OnLevelInitialized(const Ref<Object>& target);
    virtual void OnLevelFailed(const std::string& reason);
    virtual void ReturnCost();     // of a level that can't be played
    virtual void TellOfFailure();  // in the menu

    Ref<ClipPlayer> anim;
    Ref<Hint> hint;
    Ref<Object> progressGroup;
    Ref<Image> progressBar;
    Ref<Button> huntButton;  // when the level stands
    bool isMenuLoad = false;
    bool isReady = false;
    float longestSetUp = 30;  // seconds; then something is wrong
    std::optional<MenuHold> hold;

private:
    Sequence WatchSetUp();

    Callback<> faded;
    bool hasFailed = false;  // the level can't be played: the menu comes back and says so
    float progress = 0, wantedProgress = 0;
};

}
