/*
 * Brings one bundle to a screen element in two stages: the download, then the asset out of the
 * loaded bundle. CheckStatus drives it: by the present status it starts a coroutine, and that ends
 * in Complete, which tells the listeners and lets LoadingEnded set the next status. For guns a
 * finished download leads straight on to LoadAsset. The bundle manager does the fetching; here are
 * only the conditions for it, the status and the cancelling.
 */
#include "authors/bundles/AssetBundleElement.h"

#include "authors/bundles/AssetBundleManager.h"
#include "authors/bundles/DownloadAssistant.h"
#include "authors/bundles/GunPageBundleManager.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/program/Device.h"
#include "game/foundation/CoroutineManager.h"

namespace authors {

using game::CoroutineManager;

// Listeners of onComplete run first, so they still see the status from before LoadingEnded changes
// it.
void AssetBundleLoader::Complete(LoadingStatus status) {
    onComplete.Raise(status);
    LoadingEnded(status);
}

// Counted before the manager is told, so that the waiting LoadAssetBundle can tell this cancel
// from somebody else's and doesn't complete a second time.
void AssetBundleLoader::CancelDownload() {
    ++cancels;
    global<AssetBundleManager>().CancelDownload(loadedBundle);
    Complete(LoadingStatus::UserCancel);
}

std::optional<AssetBundleLoader::LoadingStatus> AssetBundleLoader::WhyNotToDownload() const {
    const AssetBundleManager& manager = global<AssetBundleManager>();
    const Device::Network network = global<Device>().network;
    if (network == Device::Network::None) return LoadingStatus::NoInternet;
    if (network == Device::Network::Carrier && !IsAllowedViaCarrier()) return LoadingStatus::NoCelluarAgreement;
    // The cast comes before the multiplication, since an int would overflow from 2097152 KB on. A
    // bundle of 2048 KB needs 2097152 bytes and freeSpaceBuffer on top.
    const auto size = std::uintmax_t(manager.GetTotalSizeInKBForBundles({loadedBundle}, true)) * 1024;
    if (manager.GetFreeSpaceBytes() < size + freeSpaceBuffer) return LoadingStatus::NoSpace;
    return {};
}

Sequence AssetBundleLoader::LoadAssetBundle(std::string name) {
    AssetBundleManager& manager = global<AssetBundleManager>();
    loadedBundle = name;
    // The network and the disk matter only for what must be fetched; a cached bundle loads
    // offline, too, and raises no onDownloadStarted.
    if (!manager.IsCached(name)) {
        if (const auto reason = WhyNotToDownload()) {
            Complete(*reason);
            co_return;
        }
        onDownloadStarted.Raise();
    }
    // Compared after the wait: a download that another user of the manager cancelled leaves the
    // count as it was, and ends here as DownloadError.
    const int cancelsBefore = cancels;
    const std::string problem = co_await manager.LoadAssetBundle(name);
    if (problem == WebProgress::cancelled && cancels > cancelsBefore) co_return;  // that was told at once
    if (!problem.empty()) global<Log>().Write(name + ": " + problem);
    Complete(problem.empty() ? LoadingStatus::Downloaded : LoadingStatus::DownloadError);
}

Sequence AssetBundleElement::AutoDownload() {
    status = BundleStatus::AutoDownloading;
    return LoadAssetBundle(bundleName);
}

void AssetBundleElement::UserCancel() {
    if (status == BundleStatus::AutoDownloading || status == BundleStatus::UserDownloading) CancelDownload();
}

void AssetBundleElement::StopDownloading() {
    CancelDownload();
    // Takes the place of the UserCanceled that CancelDownload has just set. With DownloadFailed
    // the next CheckStatus of a selected element downloads again; after UserCanceled it only
    // offers the download.
    status = BundleStatus::DownloadFailed;
}

void AssetBundleElement::LookAgain() {
    using enum BundleStatus;
    if (status == AutoDownloading || status == UserDownloading || status == Loading) return;
    status = global<AssetBundleManager>().IsCached(bundleName) ? LoadedBundle : NotAvailable;
}

void AssetBundleElement::LoadingEnded(LoadingStatus ended) {
    if (ended == LoadingStatus::UserCancel) status = BundleStatus::UserCanceled;
    else if (ended == LoadingStatus::Downloaded) status = BundleStatus::LoadedBundle;
    else if (ended == LoadingStatus::Loaded) status = BundleStatus::Available;
    else status = BundleStatus::DownloadFailed;
}

// Needs a bundle that is already there, else it completes with AssetNotDownloaded, which
// LoadingEnded turns into DownloadFailed, so a later CheckStatus fetches it again.
Sequence AssetBundleElement::LoadAsset() {
    if (status != BundleStatus::LoadedBundle && status != BundleStatus::CachedBundle) {
        Complete(LoadingStatus::AssetNotDownloaded);
        co_return;
    }
    status = BundleStatus::Loading;
    AssetBundleManager& manager = global<AssetBundleManager>();
    co_await manager.LoadAssetBundle("guns/common");  // rifles that come with the game don't need it
    const std::string problem = co_await manager.LoadAssetBundle(bundleName);
    if (!problem.empty()) {
        Complete(LoadingStatus::AssetNotDownloaded);
        co_return;
    }
    const Ref<Object> asset = manager.GetAssetFromBundle(bundleName, assetName);
    // The copy is handed over while the status is still Loading; Available follows with Complete.
    if (asset) OnLoaded.Raise(index, Copy(asset));
    Complete(asset ? LoadingStatus::Loaded : LoadingStatus::AssetNotFound);
}

void GunBundleElement::Init(int newIndex, std::string newBundleName, std::string newAssetName) {
    index = newIndex;
    bundleName = std::move(newBundleName);
    assetName = std::move(newAssetName);
    LookAgain();
}

bool GunBundleElement::IsAllowedViaCarrier() const {
    return global<GunPageBundleManager::Permissions>().isAllowedViaCarrier;
}

void GunBundleElement::LoadingEnded(LoadingStatus ended) {
    AssetBundleElement::LoadingEnded(ended);
    // This can't go round in circles: LoadAsset never completes with Downloaded, the one result
    // that gives LoadedBundle.
    if (status == BundleStatus::LoadedBundle) CoroutineManager::LaunchCoroutine(LoadAsset());
}

void GunBundleElement::CheckStatus(bool isSelected, Ref<DownloadAssistant> downloadAssistant) {
    if (!isSelected) {
        // Only a download that began by itself stops when the selection moves on; one that the
        // user asked for continues.
        if (status == BundleStatus::AutoDownloading) StopDownloading();
        return;
    }
    // A bundle whose file was deleted becomes NotAvailable here and so takes the download branch
    // below.
    if (status == BundleStatus::CachedBundle || status == BundleStatus::LoadedBundle) LookAgain();  // it may have gone
    switch (status) {
    case BundleStatus::NotAvailable:
    case BundleStatus::DownloadFailed:
    case BundleStatus::UserDownloading: {
        if (downloadAssistant) {
            downloadAssistant->SetDownloadBundle(bundleName);
            downloadAssistant->StartDownloading();
        }
        const bool byUser = status == BundleStatus::UserDownloading;
        CoroutineManager::LaunchCoroutine(byUser ? UserDownload() : AutoDownload());
        break;
    }
    case BundleStatus::CachedBundle:
    case BundleStatus::LoadedBundle:
        CoroutineManager::LaunchCoroutine(LoadAsset());
        if (downloadAssistant) downloadAssistant->Disable();
        break;
    case BundleStatus::UserCanceled:
        if (downloadAssistant) downloadAssistant->Enable(bundleName);
        break;
    case BundleStatus::Loading:
    case BundleStatus::Available:  // the panel may still offer another one
        if (downloadAssistant) downloadAssistant->Disable();
        break;
    case BundleStatus::AutoDownloading: break;
    }
}

}
