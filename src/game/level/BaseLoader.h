// A loading screen. It covers the change from menu to level and back, which goes through the almost empty scene "Blank".
// There is one at a time.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/ui/MenuHold.h"

namespace game {

class BaseLoader : public Component {
public:
    static Ref<BaseLoader> Instance();  // none when nothing is being loaded

    virtual void MapLoaded(bool /*isFaultless*/) {}  // the wanted scene stands
    virtual void ShowProgress(float /*share*/) {}

    DESCRIBED(BaseLoader)

protected:
    void Created() override;
    void Destroyed() override;
    virtual void InAnimEnded();  // all is covered
    virtual void OutAnimEnded();
    static void LoadBlank();

    std::optional<MenuHold> hold;
};

}
