// What each kind of hunt is: the plain facts in which they differ. Their table is Mode.cpp.
#pragma once

#include "game/content/MissionModes.h"
#include "game/content/StringData.h"

namespace game {

struct TierProgress;

struct Mode {
    enum class HitPay { Nothing, Gold, Badges, Points };  // for the organ that is hit
    enum class Alarm { ByShot, ByRoute, AtOnce };         // when animals know of the hunter
    enum class TimeUp { Ignored, Lost, Won };

    MissionModes type;
    const char* name;  // id of its text
    const char* icon;
    int energy;  // the item that a try costs
    HitPay hitPay;
    Alarm alarm;
    TimeUp timeUp;
    bool presentsTarget;                  // before it begins; else the place itself is seen
    bool canGoOn;                         // after a defeat, for diamonds
    int opensAfterStory, opensAfterBoss;  // of the first map, whichever comes first; 0: from the start
    bool IsLockedOn(const TierProgress& tier) const;
    StringData TellLock() const;  // what opens it

    static const Mode& Of(MissionModes type);
};

}
