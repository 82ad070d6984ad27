// A thing on a screen that comes from a bundle: it downloads what it needs, loads its asset and hands over a copy.
#pragma once

#include "engine/core/Object.h"

namespace authors {

using namespace engine;

class DownloadAssistant;

// Gets one bundle ready.
class AssetBundleLoader : public std::enable_shared_from_this<AssetBundleLoader> {
public:
    enum class LoadingStatus {
        NoSpace,
        NoInternet,
        BadConfig,
        NoCelluarAgreement,
        UserCancel,
        DownloadError,
        Downloaded,
        Loaded,
        BundleNotFound,
        AssetNotFound,
        AssetNotDownloaded
    };
    virtual ~AssetBundleLoader() = default;

    Event<LoadingStatus> onComplete;
    Event<> onDownloadStarted;
    std::uintmax_t freeSpaceBuffer = 0;  // bytes that stay free

    Sequence LoadAssetBundle(std::string name);
    void CancelDownload();

protected:
    virtual bool IsAllowedViaCarrier() const { return false; }
    virtual void LoadingEnded(LoadingStatus /*status*/) {}
    void Complete(LoadingStatus status);

private:
    std::optional<LoadingStatus> WhyNotToDownload() const;
    std::string loadedBundle;
    int cancels = 0;  // by its own user; others may cancel its download, too
};
ENUM_NAMES(AssetBundleLoader::LoadingStatus, NoSpace, NoInternet, BadConfig, NoCelluarAgreement, UserCancel,
           DownloadError, Downloaded, Loaded, BundleNotFound, AssetNotFound, AssetNotDownloaded)

class AssetBundleElement : public AssetBundleLoader {
public:
    enum class BundleStatus {
        NotAvailable,
        AutoDownloading,
        UserDownloading,
        CachedBundle,
        LoadedBundle,
        DownloadFailed,
        UserCanceled,
        Loading,
        Available
    };
    BundleStatus status = BundleStatus::NotAvailable;
    int index = 0;
    std::string bundleName, assetName;
    Event<int, Ref<Object>> OnLoaded;  // its index and the copy

    virtual void CheckStatus(bool isSelected, Ref<DownloadAssistant> downloadAssistant) = 0;
    void UserCancel();
    void StopDownloading();
    void LookAgain();  // whether its bundle is there; not while it fetches or loads it

protected:
    void LoadingEnded(LoadingStatus ended) override;
    Sequence AutoDownload();
    Sequence UserDownload() { return LoadAssetBundle(bundleName); }
    Sequence LoadAsset();
};

class GunBundleElement : public AssetBundleElement {
public:
    void Init(int newIndex, std::string newBundleName, std::string newAssetName);
    void CheckStatus(bool isSelected, Ref<DownloadAssistant> downloadAssistant) override;

protected:
    bool IsAllowedViaCarrier() const override;
    void LoadingEnded(LoadingStatus ended) override;
};

}
