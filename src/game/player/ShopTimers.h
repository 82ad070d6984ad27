// The waits of the shop: until the next free box, and until the special offer ends. There is one of each at most.
#pragma once

#include "engine/core/Event.h"
#include "game/player/BaseItemTimer.h"

namespace game {

struct ShopTimerEvents {
    Event<> freeBoxStarted, freeBoxEnded;
    Event<> offerStarted, offerEnded;
};

class FreeBoxTimer : public BaseItemTimer {
public:
    explicit FreeBoxTimer(Date date) : BaseItemTimer(Kind::FreeBox, date) {}
    bool Is() const { return true; }
    void Started() override;
    void EndTimer() override;
};

class SpecialOfferTimer : public BaseItemTimer {
public:
    explicit SpecialOfferTimer(Date date) : BaseItemTimer(Kind::SpecialOffer, date) {}
    bool Is() const { return true; }
    void Started() override;
    void EndTimer() override;
};

}
