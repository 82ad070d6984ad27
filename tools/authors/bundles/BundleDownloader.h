// Brings the newest list of bundles and those that are needed from the beginning.
#pragma once

#include "engine/core/Component.h"

namespace authors {

using namespace engine;

class BundleDownloader : public Component {
public:
    bool allowedDownloadViaCarrier = false;  // for the next download

    void SetInit();
    Sequence LoadBundles(bool loadConfig, Callback<> OnSuccess = {});  // called when nothing is left to download
    std::vector<std::string> GetBundlesToDownload() const;
    bool AreInitialBundlesCached() const { return GetBundlesToDownload().empty(); }
    void LoadSomeAssetFromBundleAction();
    DESCRIBED(BundleDownloader)

private:
    Sequence LoadSomeAsset();
    void DownloadHanged(std::string id);
};

}
