// Draws the eye to the heat vision's button while it is needed: the mission asks for an organ, and it was not used yet.
#include "engine/core/Describe.h"
#include "game/audiovisual/InfraVisionHelper.h"
#include "game/level/MissionInitializer.h"
#include "game/level/MissionProgressController.h"

namespace game {

class HeatOffer : public Component {
protected:
    void Frame() override {
        const auto vision = InfraVisionHelper::Instance();
        const auto progress = MissionProgressController::Instance();
        const bool isInside = progress && progress->missionKillType >= HitBoxType::BrainShot;
        sign->SetActive(isInside && vision && vision->IsFull() && !vision->IsActive());
    }

private:
    Ref<Object> sign;
    DESCRIBED(HeatOffer)
};
DESCRIBE(HeatOffer, Component) { FIELDS(sign); }

}
