// A hunt before it is played: what is to be done, what it pays and costs, and whether the rifle will do. It stands on a
// copy of menu/MissionWindow, whose parts it finds by their names, and shows what it is given.
#pragma once

#include "game/content/Difficulty.h"
#include "game/content/StringData.h"
#include "game/ui/Window.h"

namespace game {

class UIButton;
struct GameMissionData;

class GameModeStatsWindow : public Window {
public:
    void ShowMission(std::shared_ptr<GameMissionData> mission);  // none: nothing can be hunted
    const std::shared_ptr<GameMissionData>& GetMission() const { return currentMission; }
    void Refresh() override;
    Ref<UIButton> GetHuntButton() const;
    bool IsRequirementsFullfilled() const { return fullfilled; }  // also what is only recommended
    DESCRIBED(GameModeStatsWindow)

protected:
    virtual void ShowFacts() = 0;  // of the mission that there is
    virtual bool CanPlay() const;
    virtual void SetHuntButton(bool canHunt);  // it fades on the map

    template<class T> Ref<T> Part(const char* path) const { return Owner().FindChild(path)->Get<T>(); }
    void SetText(const char* part, const StringData& text);
    void SetShown(const char* part, bool isShown);
    void SetReward(const StringData& text, int itemID);
    void SetExp();
    void SetEnergy(bool isFreeToo = false);  // what is free mostly shows no price
    void SetEnemyIcon();
    void SetDifficulty(Difficulty difficulty);
    void SetRequirements();  // one list alone stands further in

    std::shared_ptr<GameMissionData> currentMission;

private:
    void SetWeapon();

    bool fullfilled = false;
    float requiredOffset = 21;
};

}
