// A panel with the bundles that were asked for: how far each is, and how much room they take.
#pragma once

#include "engine/core/Component.h"
#include "engine/gui/Gui.h"

namespace authors {

using namespace engine;

class DebugBundleItemList : public Component {
public:
    std::vector<std::string> items;            // ids
    bool persistItemsThroughUnloading = true;  // else a bundle that is unloaded leaves the list
    bool visible = true;                       // its rows
    DESCRIBED(DebugBundleItemList)

protected:
    void Created() override;
    void Gui() override;

private:
    void BundleRequested(std::string id);
    void BundleUnloaded(std::string id);
    Sequence ListManifest();

    gui::Place place = {8, 482, 560, 232};
};

}
