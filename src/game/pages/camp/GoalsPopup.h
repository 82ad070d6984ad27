// A popup with tasks that give a reward each: what can be claimed stands first.
#pragma once

#include "game/content/RewardedItem.h"
#include "game/ui/Popup.h"

namespace game {

class GenericItemList;
class GenericListItem;

class GoalsPopup : public Popup {
public:
    struct Goal {
        int id = 0;
        std::string key;  // of its picture in GoalIcons
        StringData text;
        int progress = 0, target = 0;
        RewardedItem reward;
        std::string amount;  // of the reward, as it is written
        bool isReady = false, isDone = false;
    };

    Ref<GenericItemList> list;
    Ref<Object> scroll, nothingLeft;
    DESCRIBED(GoalsPopup)

protected:
    virtual std::vector<Goal> GetGoals() const = 0;
    virtual void ClaimGoal(const Goal& goal) = 0;     // its reward has been given
    virtual const char* GetLessonButton() const = 0;  // claims the first reward

    void Enabled() override;
    void Disabled() override;
    void Refresh() override;

private:
    void Claim(int id, int place);
    void ShowClaimed(int id, int place);
    static Sequence Shine(Ref<GenericListItem> row);
    void LeadToNextReward() const;  // keys and pad
    void ShowGoal(int row, const Goal& goal);
};

}
