// Animals of the scenery that sleep while this is on: a map's birds at night.
#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace game {

using namespace engine;

class Sleepers : public Component {
    void Enabled() override { SetAwake(false); }
    void Disabled() override { SetAwake(true); }
    void SetAwake(bool isAwake) const {
        for (const Ref<Object>& sleeper : who)
            if (sleeper) sleeper->SetActive(isAwake);
    }

    std::vector<Ref<Object>> who;
    DESCRIBED(Sleepers)
};
DESCRIBE(Sleepers, Component) { FIELDS(who); }

}
