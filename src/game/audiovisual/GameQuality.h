// How much the picture may cost. Animals ask for it when their shadows are switched on.
#pragma once

#include "engine/core/Global.h"

namespace game {

struct GameQuality {
    enum class Shadows { None, Blob, Realtime };

    static void SetShadows(Shadows shadows) { engine::global<GameQuality>().shadows = shadows; }
    static Shadows GetShadows() { return engine::global<GameQuality>().shadows; }

private:
    Shadows shadows = Shadows::Realtime;
};

}
