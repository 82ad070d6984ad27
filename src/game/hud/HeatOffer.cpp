// Draws the eye to the heat vision's button while it is needed: the mission asks for an organ, and it was not used yet.
// Once nothing is left of it, its picture goes dark.
#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "game/enemies/MissionProgressController.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/level/Level.h"

namespace game {

class HeatOffer : public Component {
protected:
    void Frame() override {
        const auto vision = Level::Current()->heatVision;
        const bool isInside = Level::Current()->progress->missionKillType >= HitBoxType::BrainShot;
        sign->SetActive(isInside && vision->IsFull() && !vision->IsActive());
        Colour colour = picture->colour;
        colour.a = vision->GetSecondsLeft() == 0 ? 0.35f : 1;
        picture->SetColour(colour);
    }

private:
    Ref<Object> sign;
    Ref<Image> picture;
    DESCRIBED(HeatOffer)
};
DESCRIBE(HeatOffer, Component) { FIELDS(sign, picture); }

}
