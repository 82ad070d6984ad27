// The map of hunts: the islands with a pin for each kind of hunt, and beside them what the chosen hunt is.
//
// The map that is chosen outlives the pane, the kind of hunt lasts until the menu is left.
#pragma once

#include "engine/canvas/Touching.h"
#include "game/Precompiled.h"
#include "game/content/MissionModes.h"
#include "game/menu/Pane.h"

namespace game {

class GameModeStatsWindow;
class MapSelection;
class MissionModePin;
class StringLabelTMP;
struct GameMissionData;
struct TierProgress;

class StagePane : public Pane, public DragListener {
public:
    struct Events {
        Event<> onMapShown;  // global<StagePane::Events>().onMapShown
    };

    static int GetCurrentTierNo();  // 1 to 5
    static TierProgress& GetCurrentTier();
    static std::shared_ptr<GameMissionData> FindChosenHunt();  // that the map opens with
    static int CountEarlierHunts();  // on the islands before this one, once he can't go on here
    static bool IsNewMapOpen();      // that the player has not been shown
    static bool IsSecondMapNew();    // its first boss still lives

    static void ResetMode();  // to what goes on there
    void SelectMode(MissionModes mode);
    void Hunt();
    void ShowRifle();   // the one in hand, in the armory
    void LeadKeysOn();  // to the hunt
    void NextMap() { MoveTo(GetCurrentTierNo() + 1); }
    void PrevMap() { MoveTo(GetCurrentTierNo() - 1); }

    void Init() override;
    void WillShow() override;
    void WillHide() override;
    void Refresh() override;
    void Turn(int by) override;
    bool WantsDrag(Vec2 way) const override;
    void Dragged(const Touch&) override {}
    void DragEnded(const Touch& touch) override;  // across the sea, to the next island or the last one
    DESCRIBED(StagePane)

private:
    void MoveTo(int tier);
    void RefreshPins();
    void LeaveLockedPage();
    void SelectDefault();
    void RefreshPinColor();
    GameModeStatsWindow& GetStatsWindow() const;  // beside the map, of the chosen hunt
    void ShowLocked(bool isLocked);
    Sequence FadePins();
    Sequence ShowTitle(std::string name, std::string text, std::string facts = "");
    Sequence ShowEnding();
    Sequence LoadPrizes();

    Ref<GameModeStatsWindow> statsWindow, dailyStatsWindow;
    Ref<MapSelection> mapBG;
    std::vector<Ref<MissionModePin>> pins;
    Ref<MissionModePin> currentSelectedPin;
    Ref<Group> pinGroup;
    Ref<Object> lockedTierHider, lockedTier;  // over the island, and in place of its pins
    Ref<StringLabelTMP> lockedTierText;
    Ref<Group> title;  // over the island, before its pins
    Ref<StringLabelTMP> titleName, titleText, titleFacts;
    Run loadingPrizes, arriving;
};

}
