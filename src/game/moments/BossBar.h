// The six bosses of a tier on a line, which fills up to the one that is hunted now.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/Precompiled.h"

namespace game {

enum class BossState { Completed, Current, Locked };

class BossBar : public Component {
public:
    void InitBosses(int tier, int currentMissionID, Callback<> onComplete);
    static BossState GetBossState(int bossMission, int currentMissionID);
    Resource<Sprite> GetCurrentHead() const { return currentHead; }
    DESCRIBED(BossBar)

protected:
    void Frame() override;

private:
    static float ScreenWidth();
    void FitHeads();
    void MoveDescription(const Rectangle& head) const;
    void ShowBoss(Object& group, int enemyID, BossState state) const;
    Sequence FillProgressBar(Callback<> onComplete);
    Sequence RunPast(Ref<Object> group);
    void PassBoss(Object& group, bool isCurrent) const;

    std::vector<Ref<Object>> bossGroups;  // one for each, in their order
    Ref<Image> bossBar;
    Ref<Rectangle> descriptionGroup;  // hangs below the current one
    Ref<Rectangle> largeHead;         // of the current one, at the right
    float baseSize43 = 120;           // of a head, where the screen is 4 by 3
    float currentMult = 1.3f;         // how much larger the current one is
    float barFillSpeed = 0.4f;        // widths a second
    float startDelay = 0.4f;
    std::size_t current = 0;
    float shownWidth = 0;         // of the screen that the heads have their size for
    float descriptionHeight = 0;  // without what a wider screen adds
    Resource<Sprite> currentHead;
};

}
