#include "authors/bundles/BundleDownloader.h"

#include "authors/bundles/AssetBundleManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/program/Device.h"

namespace authors {

DESCRIBE(BundleDownloader, Component) { OPERATIONS(SetInit, LoadSomeAssetFromBundleAction); }

void BundleDownloader::SetInit() {
    global<AssetBundleManager>().DownloadHangedEvent.Add(this, &BundleDownloader::DownloadHanged);
    Start(LoadBundles(true));
}

std::vector<std::string> BundleDownloader::GetBundlesToDownload() const {
    const AssetBundleManager& manager = global<AssetBundleManager>();
    std::vector<std::string> ids = manager.GetBundleIdsByTag("initial");
    std::erase_if(ids, [&](const std::string& id) { return manager.IsCached(id); });
    return ids;
}

Sequence BundleDownloader::LoadBundles(bool loadConfig, Callback<> OnSuccess) {
    AssetBundleManager& manager = global<AssetBundleManager>();
    const Device& device = global<Device>();
    if (loadConfig && device.network != Device::Network::None) co_await manager.DownloadConfigFile();
    const bool mayDownload = device.network == Device::Network::Local ||
                             (device.network == Device::Network::Carrier && allowedDownloadViaCarrier);
    if (mayDownload && !AreInitialBundlesCached()) {
        allowedDownloadViaCarrier = false;
        for (const std::string& id : GetBundlesToDownload()) co_await manager.LoadAssetBundle(id);
    }
    if (AreInitialBundlesCached() && OnSuccess) OnSuccess();
}

void BundleDownloader::DownloadHanged(std::string id) {
    StopAll();
    global<AssetBundleManager>().CancelDownload(id);
}

void BundleDownloader::LoadSomeAssetFromBundleAction() { Start(LoadSomeAsset()); }

// Shows how bundles are used.
Sequence BundleDownloader::LoadSomeAsset() {
    AssetBundleManager& manager = global<AssetBundleManager>();
    for (const char* id : {"guns/common", "guns/gun1asset"}) co_await manager.LoadAssetBundle(id);
    if (const Ref<Object> gun = manager.GetAssetFromBundle("guns/gun1asset", "Weapon1Prefab")) Copy(gun);
    co_await manager.LoadAssetBundle("somebundle1");
    if (const Ref<Object> cube = manager.GetAssetFromBundle("somebundle1", "cube")) {
        const Ref<Object> copy = Copy(cube);
        copy->scale = copy->scale * 100;
        copy->at = {};
    }
    for (const char* id : {"guns/gun1asset", "guns/common", "somebundle1"}) manager.Unload(id);
}

}
