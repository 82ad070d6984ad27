/*
 * Chooses between the full picture and one with a detail of 0.75, and applies the choice to the
 * screen. The screen's detail is also the only record of it while the program runs, so IsFast
 * reads it back from there.
 */
#include "game/audiovisual/GameQuality.h"

#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/draw/Screen.h"
#include "engine/program/Window.h"

namespace game {

namespace {

constexpr const char* fastKey = "FastPicture";
constexpr float fastDetail = 0.75f;

void Use(bool isFast) { global<Screen>().detail = isFast ? fastDetail : 1; }

}

void GameQuality::Init() {
    const bool hasNoCard = global<Window>().IsDrawnByProcessor();
    // Drawing by the processor is only the default: a stored 0 keeps the full size there too.
    Use(global<Settings>().GetInt(fastKey, hasNoCard));
    if (hasNoCard)
        global<Log>().Write(
            std::string("there is no graphics card: the processor draws, ") +
            (IsFast() ? "with a smaller picture; the options change it" : "at full size, as chosen in the options"));
}

bool GameQuality::IsFast() { return global<Screen>().detail < 1; }

void GameQuality::SetFast(bool isFast) {
    global<Settings>().SetInt(fastKey, isFast);
    Use(isFast);
}

}
