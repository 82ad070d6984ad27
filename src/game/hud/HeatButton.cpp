// Once nothing is left of the heat vision, its button's picture goes dark.
#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/level/Level.h"

namespace game {

class HeatButton : public Component {
protected:
    void Frame() override {
        Colour colour = picture->colour;
        colour.a = Level::Current()->heatVision->GetSecondsLeft() == 0 ? 0.35f : 1;
        picture->SetColour(colour);
    }

private:
    Ref<Image> picture;
    DESCRIBED(HeatButton)
};
DESCRIBE(HeatButton, Component) { FIELDS(picture); }

}
