// The back key: escape, the pad's B, the button in the top bar. Only the listener that has registered last gets it.
#pragma once

#include "game/foundation/RefList.h"

namespace game {

using namespace engine;

class IEscapeBackable {
public:
    virtual ~IEscapeBackable() = default;
    virtual void EscapeButtonAction() = 0;
};

struct EscapeButtonHandler {
    static void Init();      // from now on the key is read
    static bool WentDown();  // in this frame, whoever may get it
    static void Register(IEscapeBackable& item);
    static void Deregister(IEscapeBackable& item);
    static void EscapePressed();

    RefList<IEscapeBackable> backStack;
};

}
