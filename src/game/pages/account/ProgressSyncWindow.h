// One of the two states that a player chooses between.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/player/ProgressSnapshot.h"

namespace game {

using namespace engine;

class StringLabelTMP;
class UIButton;

class ProgressSyncWindow : public Component {
public:
    void RefreshData(const std::optional<ProgressSnapshot>& data);  // without any it can't be chosen
    void SelectToSync();
    void SelectToDiscard();

    Ref<StringLabelTMP> markTMP, nickNameTMP, levelTMP, ownedDiamondsTMP, lastLoginTMP;
    Ref<Image> border;
    Ref<UIButton> button;
    Ref<Object> dataFound, dataNotFound, diamondWarning;
    DESCRIBED(ProgressSyncWindow)

private:
    void Mark(const char* markId, const Colour& colour, bool isLost);
};

}
