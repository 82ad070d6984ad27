// Something of the player's that ends at a time of the server clock, also while the game is off. The end is kept in
// the saved state by the feature that started it; GameTimers ends what is due.
#pragma once

#include "engine/core/Date.h"

#include <memory>

namespace game {

using namespace engine;

class BaseItemTimer : public std::enable_shared_from_this<BaseItemTimer> {
public:
    // Those due in the same second end in this order.
    enum class Kind {
        UpgradePart,
        EquipmentPart,
        WeaponLevel,
        FreeBox,
        SpecialOffer,
        TemporaryPerk,
        PvPLootbox,
        Camouflage,
        Decal
    };

    BaseItemTimer(Kind kind, Date endDate) : kind(kind), endDate(endDate) {}
    virtual ~BaseItemTimer() = default;

    double GetSeconds() const;  // negative when the end has passed
    bool IsReady() const { return GetSeconds() < 0; }

    virtual void Started() {}
    virtual void EndTimer();  // this one only leaves GameTimers

    const Kind kind;
    Date endDate;
};

}
