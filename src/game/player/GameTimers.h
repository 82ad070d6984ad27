// The running timers of the player's items. They are not saved: their owners start them again from the ends that the
// saved state keeps, at the start and whenever another copy of the state is chosen. Each second they also see whether a
// new day has begun.
//
//     GameTimers::Start(std::make_shared<CamouflageTimer>(camoId, slotId, end));
//     GameTimers::Remove<CamouflageTimer>(camoId, slotId);   // without ending it
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/player/BaseItemTimer.h"

namespace game {

class GameTimers : public PersistentComponent<GameTimers> {
public:
    static void Init();  // once the saved state and the content are there

    static void Start(std::shared_ptr<BaseItemTimer> timer);

    // Each kind of timer says by Is(…) which one it is.
    template<class T, class... Identity> static std::shared_ptr<T> Find(const Identity&... identity) {
        for (const auto& timer : Running())
            if (auto found = std::dynamic_pointer_cast<T>(timer); found && found->Is(identity...)) return found;
        return nullptr;
    }
    template<class T, class... Identity> static void Remove(const Identity&... identity) {
        while (const auto found = Find<T>(identity...)) Remove(*found);
    }
    template<class T, class... Identity> static void End(const Identity&... identity) {  // as if it were due
        if (const auto found = Find<T>(identity...)) found->EndTimer();
    }
    static void Remove(const BaseItemTimer& timer);

protected:
    void Created() override;

private:
    static const std::vector<std::shared_ptr<BaseItemTimer>>& Running();
    void OnPrefsChanged();
    void CheckTimers();
    void RunTimers();
    DESCRIBED(GameTimers)
};

}
