// How much the picture may cost: as the player has chosen, else by the machine.
#pragma once

#include "engine/core/Global.h"

namespace game {

struct GameQuality {
    enum class Shadows { None, Blob, Realtime };

    static void SetShadows(Shadows shadows) { engine::global<GameQuality>().shadows = shadows; }
    static Shadows GetShadows() { return engine::global<GameQuality>().shadows; }  // animals ask for it

    static void Init();  // at the start
    static bool IsFast();
    static void SetFast(bool isFast);  // a smaller picture that takes less time; the next start remembers it

private:
    Shadows shadows = Shadows::Realtime;
};

}
