// A page that shows the fifteen rifles, each from its bundle, and offers all bundles that are needed from the beginning.
#pragma once

#include "authors/bundles/AssetBundleElement.h"

namespace authors {

class DownloadAssistantTier;

class GunPageBundleManager : public Component {
public:
    struct Permissions {  // global<GunPageBundleManager::Permissions>()
        bool isAllowedViaCarrier = false;
    };
    void CheckStatus(int gunID);  // shows this one
    DESCRIBED(GunPageBundleManager)

protected:
    void Created() override;
    void Enabled() override;
    void Started() override;
    void Frame() override;
    void Disabled() override;
    void Gui() override;

private:
    std::shared_ptr<GunBundleElement> Find(const std::string& bundleName) const;
    void UserDownload(std::string id);
    void CancelDownload(std::string id);
    Sequence TakeNewestList();
    void BundleLoaded(std::string id);
    void FollowNeeded();
    void OnLoadedAsset(int index, Ref<Object> model);

    Ref<Object> stand;
    Ref<DownloadAssistant> downloadAssistant;
    Ref<DownloadAssistantTier> needed;  // what it offers comes by the BundleDownloader beside this page
    std::vector<std::shared_ptr<GunBundleElement>> gunBundles;  // by gun
    std::vector<Ref<Object>> models;
    bool bringsNeeded = false;
    int shownGun = 1;
    bool showsBundles = false;
};

}
