// Who sleeps while its object is on: the birds of a map, at night.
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
