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
    void SelectToSync() { Mark("account_update_data", {0.45f, 0.75f, 0.38f, 1}, false); }
    void SelectToDiscard() { Mark("account_delete_data", {1, 0.54f, 0.46f, 1}, true); }

    Ref<StringLabelTMP> markTMP, nickNameTMP, levelTMP, ownedDiamondsTMP, lastLoginTMP;
    Ref<Image> border;
    Ref<UIButton> button;
    Ref<Object> dataFound, dataNotFound, diamondWarning;
    DESCRIBED(ProgressSyncWindow)

private:
    void Mark(const char* markId, const Colour& colour, bool isLost);
};

}
