// The pause: what the hunt asks for, volumes, the way back and the way out.
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/enemies/MissionProgressController.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/pages/OptionsPopup.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class IngameOptionsPopup : public OptionsPopup {
public:
    // The popup goes first, and then the level's play is told to end the hunt.
    void EndHunt() {
        ForceClose();
        Level::Current()->play->EndHunt();
    }

protected:
    void Enabled() override {
        OptionsPopup::Enabled();
        // While the lesson locks the way out, the first button is held back. It is set anew each
        // time the popup is enabled, as the lesson may have moved on since.
        global<Lesson>().locksWayOut ? buttons.at(0)->TutorialDisable() : buttons.at(0)->TutorialEnable();
    }

    void Refresh() override {
        OptionsPopup::Refresh();
        SetObjective();
    }

    void Frame() override {  // the button that opened it
        if (global<Input>().WentDown("pad start")) Close();
    }

private:
    void SetObjective() {
        const auto mission = GameMissionData::Selected();
        // A match has no objective of this kind, and without a selected mission there is nothing
        // to tell, so the labels and the icon stay as they are.
        if (Level::IsMatch() || !mission) return;
        const auto level = Level::Current()->progress;
        // A level without a progress controller counts as one where nothing has been done yet.
        const MissionProgress progress = level ? level->GetProgress() : MissionProgress();
        toDoObjective->RefreshText(
            mission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::MissionPage, progress));
        modeIcon->SetSprite(Resource<Sprite>(mission->GetModeIcon()));
        const bool countsBadges = mission->GetMode().counts == Mode::Counts::Badges;  // which the text tells
        // The count is blanked for badges instead of skipped, so that no older number stays beside
        // the text.
        count->RefreshText(countsBadges ? "" : mission->GetCount(progress));
    }

    Ref<StringLabelTMP> toDoObjective, count;
    Ref<Image> modeIcon;
    DESCRIBED(IngameOptionsPopup)
};
DESCRIBE(IngameOptionsPopup, OptionsPopup) {
    FIELDS(toDoObjective, count, modeIcon);
    OPERATIONS(EndHunt);
}

}
