// What the sample weapons have hit, in a window: the first hit in full, the names of the others.
#pragma once

#include "engine/gui/Gui.h"
#include "game/meshcast/DRCHitInfo.h"

#include <array>

namespace game {

class UIManager : public Component {
public:
    void ResetConsole();
    void PrintHitObjects(const std::string& objects) { multiHitsConsole = objects; }
    void PrintHitsInformation(const DRCHitInfo& hit);
    void PrintHitsInformation(const std::vector<DRCHitInfo>& hits);
    void CopyPart();  // a half-transparent copy of the part that was hit, as it stands now
    void ResetHitsList() { multiHitsConsole.clear(); }
    void UpdateHitList(const DRCHitInfo& hit);

    DESCRIBED(UIManager)

protected:
    void Created() override { ResetConsole(); }
    void Gui() override;

private:
    std::array<std::string, 11> labels;
    std::string closestBone, multiHitsConsole;
    Ref<DRCM> hitMesh;
    gui::Place place{20, 20, 420, 680};
};

}
