// A hunt before it is played: what is to be done, what it pays and costs, and whether the rifle will do. It stands on a
// copy of menu/MissionWindow, whose parts it finds by their names, and shows what it is given.
#pragma once

#include "game/ui/StringData.h"
#include "game/ui/Window.h"

namespace game {

class MissionRequirements;
class UIButton;
struct GameMissionData;

class GameModeStatsWindow : public Window {
public:
    void ShowMission(std::shared_ptr<GameMissionData> mission);  // none: nothing can be hunted
    const std::shared_ptr<GameMissionData>& GetMission() const { return currentMission; }
    void Refresh() override;
    virtual bool IsRequirementsFullfilled() const { return fullfilled; }
    DESCRIBED(GameModeStatsWindow)

protected:
    virtual void ShowFacts();  // of the mission that there is
    virtual bool CanPlay() const;
    void SetReward(const std::string& text);
    void SetExp();
    void SetEnergy();
    void SetEnemyIcon();
    void SetText(const char* part, const StringData& text);
    template<class T> Ref<T> Part(const char* path) const { return Owner().FindChild(path)->Get<T>(); }

    std::shared_ptr<GameMissionData> currentMission;

private:
    void ShowWeapon();
    bool fullfilled = false;  // the rifle meets what is required, and what is recommended
};

}
