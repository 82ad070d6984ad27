// The rifle's model has a magazine for hunts on land and one for hunts under water. A match may need both.
#include "engine/core/Describe.h"
#include "game/hunt/MissionInitializer.h"
#include "game/level/GameStatusHolder.h"

namespace game {

class WeaponMagazines : public Component {
protected:
    void Enabled() override {
        if (!GameStatusHolder::IsCampaign() || !Normal || !Water) return;
        const bool isUnderwater = MissionInitializer::IsUnderwater();
        (isUnderwater ? Normal : Water)->Destroy();
        (isUnderwater ? Water : Normal)->SetActive(true);
    }

private:
    Ref<Object> Normal, Water;
    DESCRIBED(WeaponMagazines)
};

DESCRIBE(WeaponMagazines, Component) { FIELDS(Normal, Water); }

}
