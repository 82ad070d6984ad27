// The rifle's model has a magazine for hunts on land and one for hunts under water. A match may need both.
#include "engine/core/Describe.h"
#include "game/level/Level.h"

namespace game {

class WeaponMagazines : public Component {
protected:
    void Enabled() override {
        if (Level::IsMatch() || !Normal || !Water) return;
        const bool isUnderwater = Level::IsUnderwater();
        (isUnderwater ? Normal : Water)->Destroy();
        (isUnderwater ? Water : Normal)->scale = {1, 1, 1};  // models hide their parts by their size
    }

private:
    Ref<Object> Normal, Water;
    DESCRIBED(WeaponMagazines)
};

DESCRIBE(WeaponMagazines, Component) { FIELDS(Normal, Water); }

}
