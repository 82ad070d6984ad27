// Counts the time that the player spends in the game; pauses of the game don't count.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class PlaytimeTimer : public PersistentComponent<PlaytimeTimer> {
public:
    static void Keep();           // makes it a part of the saved state
    static float GetTime();       // seconds in this run
    static float GetWholeTime();  // in all runs

    // Marks on this clock, to see how long something takes. They are seconds too; -1: there is none of this name.
    static bool AddTimeStamp(const std::string& name);  // false when there is one already
    static float GetTimeStamp(const std::string& name);
    static float GetTimeStampAndUpdate(const std::string& name);  // the old one; the new one is now
    static void RemoveTimeStamp(const std::string& name);

    static std::string FormatTimeWithLetter(float seconds);  // 01H 02M

protected:
    void Frame() override;

private:
    DESCRIBED(PlaytimeTimer)
};

}
