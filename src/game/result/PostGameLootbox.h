// The crate that the better half of a match's hunters win. It waits in the arena, when there is a free place.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/Precompiled.h"

namespace game {

class StringLabelTMP;

class PostGameLootbox : public Component {
public:
    void Award();  // one of the player's league
    DESCRIBED(PostGameLootbox)

private:
    Sequence Land();

    Ref<Image> boxImage;
    Ref<StringLabelTMP> boxNameTMP, rewardLabelTMP;
    Ref<Object> fullSlots;
};

}
