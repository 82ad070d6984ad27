/*
 * Announces the start and end of the shop's two waits through global events; at an end the base
 * timer finishes first, then the listeners are called.
 */
#include "game/player/ShopTimers.h"

#include "engine/core/Global.h"

namespace game {

void FreeBoxTimer::Started() { global<ShopTimerEvents>().freeBoxStarted.Raise(); }
void FreeBoxTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    global<ShopTimerEvents>().freeBoxEnded.Raise();
}

void SpecialOfferTimer::Started() { global<ShopTimerEvents>().offerStarted.Raise(); }
void SpecialOfferTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    global<ShopTimerEvents>().offerEnded.Raise();
}

}
