// What each kind of hunt is: the plain facts in which they differ. Mode.cpp lists them; a row names what isn't usual.
#pragma once

#include "game/content/MissionModes.h"
#include "game/foundation/Constants.h"

#include <span>

namespace game {

struct Mode {
    enum class Animals { Herd, Boss, Waves };             // all are there, one stands alone, or ever more come
    enum class Counts { Kills, Badges, Waves };           // it is won once there are enough
    enum class HitPay { Nothing, Gold, Badges, Points };  // for the organ that is hit; gold for wounds too
    enum class Alarm { ByShot, ByRoute, AtOnce };         // when animals know of the hunter
    enum class TimeUp { Ignored, Lost, Won };

    MissionModes type = MissionModes::None;
    const char* name = "";  // id of its text
    const char* icon = "icons/mode-story";
    int energy = Constants::ENERGY_ID;  // the item that a try costs
    Animals animals = Animals::Herd;
    Counts counts = Counts::Kills;
    HitPay hitPay = HitPay::Nothing;
    Alarm alarm = Alarm::ByShot;
    TimeUp timeUp = TimeUp::Lost;
    bool presentsTarget = false;  // before it begins; else the place itself is seen
    bool canGoOn = false;         // after a defeat, for diamonds
    bool lendsRifle = false;      // which is offered to the player afterwards
    int huntsPerMap = 0;          // won one after the other; 0: there is always another one

    static const Mode& Of(MissionModes type);
    static std::span<const Mode> All();
};

}
