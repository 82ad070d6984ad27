// The way into a boss's hunt. Its loading screen shows the six bosses of the tier; when the level stands the player
// lets the boss in, who makes his entrance before the hunt begins.
#pragma once

#include "game/hunt/BaseLoader.h"

namespace game {

class BossBar;
class BossPresentation;
class StringLabelTMP;

class BossMapLoader : public BaseLoader {
public:
    static void Load(bool isMenu, Callback<> onFaded = {});

    void StartHunt();         // the player is ready
    void BossAnimationEnd();  // the hunt begins
    DESCRIBED(BossMapLoader)

protected:
    void OutAnimEnded() override;
    void ShowMenu() override;
    void OnLevelInitialized(const Ref<Object>& target) override;

private:
    void StartLoading(bool isMenu, Callback<> onFaded);
    void ShowTexts();

    Ref<StringLabelTMP> title, bossName, missionDescriptionTMP;
    Ref<Image> enemyTypeIcon, shadow;
    Ref<BossBar> bossBar;
    Ref<BossPresentation> presentation;
    Ref<Object> bossTemplate;
    bool canProceed = false;
};

}
