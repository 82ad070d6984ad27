// The marker of a kind of hunt on the map (kit/Pin): whether it can be chosen, how far it has come, and by the colour
// of its glow whether the rifle will do.
#pragma once

#include "game/content/MissionModes.h"
#include "game/menu/PaneType.h"
#include "game/player/TierProgress.h"
#include "game/player/TutorialStep.h"

#include "game/Precompiled.h"

namespace game {

class StagePane;

class MissionModePin : public Component {
public:
    enum class MissionModeStatus { NotSet = 0, Hidden = 1, Disabled = 3, Available = 4, Completed = 5 };

    void Init(const Ref<StagePane>& pane);
    void Refresh(const TierProgress& tier);
    void Select();
    void Deselect();
    void SetGlow(const Colour& colour);
    MissionModes GetMode() const { return mode; }
    PaneType GetPage() const { return page; }
    MissionModeStatus GetStatus() const { return modeStatus; }
    DESCRIBED(MissionModePin)

protected:
    void Frame() override;
    virtual MissionModeStatus FindStatus(const TierProgress& tier) const;
    virtual std::string WhyLocked() const;
    virtual const char* NameInLock() const;                                   // the text that says what is locked
    virtual void ShowNote(const TierProgress& tier) = 0;                      // of a pin that is not locked
    virtual bool Invites(const TierProgress&) const { return animAlwaysOn; }  // it moves also while it is not chosen
    void SetNote(const std::string& text);
    void CountDown(double seconds);
    void SetWaits(bool hasPrize);  // to be claimed

private:
    Opening GetOpening() const { return {unlockStoryMission, unlockBossMission}; }
    void Clicked();
    void Draw();
    Sequence Grow();
    template<class T> Ref<T> Part(const char* path) const { return Owner().FindChild(path)->Get<T>(); }

    MissionModes mode = MissionModes::None;
    PaneType page = PaneType::None;        // that such a hunt is chosen on; none: the map itself tells of it
    TutorialStep tutorialUnlockStep = {};  // it is not there before
    int unlockStoryMission = 0, unlockBossMission = 0;  // see Opening
    bool animAlwaysOn = false;
    MissionModeStatus modeStatus = MissionModeStatus::NotSet;
    bool selected = false;
    bool invites = false;
    Ref<StagePane> stagePane;
};

}
