#include "authors/bundles/DownloadAssistant.h"

#include "authors/bundles/AssetBundleManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"

#include <cstdio>

namespace authors {

DESCRIBE(DownloadAssistantBase, Component) {
    UNSAVED(status, progress, processing);
    OPERATIONS(Enable, SetDownloadBundle, StartDownloading, SetStatus, Disable, UserDownload, CancelDownload);
}
DESCRIBE(DownloadAssistant, DownloadAssistantBase) {}
DESCRIBE(DownloadAssistantTier, DownloadAssistant) { OPERATIONS(Show); }
DESCRIBE(DownloadAssistantInitial, DownloadAssistantBase) { OPERATIONS(SetBundleToDownloadCount); }

namespace {

std::string SizeOf(const std::vector<std::string>& ids, bool uncachedOnly = false) {
    return HumanReadableByteCount(global<AssetBundleManager>().GetTotalSizeInKBForBundles(ids, uncachedOnly) * 1024ll,
                                  true);
}

}

std::string HumanReadableByteCount(long long bytes, bool si) {
    const float unit = si ? 1000 : 1024;
    if (float(bytes) < unit) return std::to_string(bytes) + " B";
    float value = float(bytes) / unit;
    const char* prefix = si ? "kMGTPE" : "KMGTPE";
    for (; value >= unit; value /= unit) ++prefix;
    char text[32];
    std::snprintf(text, sizeof text, "%.2f%cB", double(value), *prefix);
    return text;
}

void DownloadAssistantBase::SetDownloadBundle(const std::string& id) {
    currentDownloadBundle = id;
    isOffered = false;
    SetStatus("Downloading " + SizeOf({id}));
}

void DownloadAssistantBase::OfferDownload() {
    isOffered = true;
    progress = 0;
    processing = false;
}

void DownloadAssistantBase::Enable(const std::string& id) {
    currentDownloadBundle = id;
    OfferDownload();
    SetStatus("Download " + SizeOf({id}));
    Owner().SetActive(true);
}

void DownloadAssistantBase::StartDownloading() {
    if (global<AssetBundleManager>().IsCached(currentDownloadBundle)) return Disable();
    progress = 0;
    processing = true;
    Owner().SetActive(true);
}

void DownloadAssistantBase::Disable() {
    processing = false;
    Owner().SetActive(false);
}

bool DownloadAssistantBase::Follow() {
    const AssetBundleManager& manager = global<AssetBundleManager>();
    if (!manager.IsBeingDownloaded(currentDownloadBundle)) return false;
    progress = manager.DownloadProgress(currentDownloadBundle);
    return true;
}

void DownloadAssistantBase::Frame() {
    if (!processing || Follow()) return;
    if (global<AssetBundleManager>().IsCached(currentDownloadBundle)) Disable();
    else OfferDownload();
}

std::string DownloadAssistantBase::GetText() const {
    constexpr std::size_t width = 30;
    const auto done = std::size_t(progress * float(width));
    return status + "  [" + std::string(done, '#') + std::string(width - done, '.') + "] " +
           std::to_string(int(progress * 100)) + "%";
}

void DownloadAssistantBase::Gui() {
    const gui::Window window(Owner().name, place);
    gui::Text(GetText());
    if (!gui::Button(isOffered ? "#Download#" : "#Cancel#")) return;
    if (isOffered) UserDownload();
    else CancelDownload();
}

void DownloadAssistant::CancelDownload() {
    processing = false;
    cancelDL.Raise(std::exchange(currentDownloadBundle, ""));
}

void DownloadAssistantTier::Show(const std::string& tagName, bool isDownloading) {
    Owner().SetActive(true);
    processing = isDownloading;
    if (isDownloading) return;
    OfferDownload();
    SetStatus("Download " + SizeOf(global<AssetBundleManager>().GetBundleIdsByTag(tagName), true));
}

void DownloadAssistantInitial::SetBundleToDownloadCount(int amount) {
    bundleToDownloadCount = amount;
    currentBundleNo = 0;
}

void DownloadAssistantInitial::SetDownloadBundle(const std::string& id) {
    DownloadAssistantBase::SetDownloadBundle(id);
    SetStatus("Downloading " + std::to_string(++currentBundleNo) + "/" + std::to_string(bundleToDownloadCount) + " ");
}

std::string DownloadAssistantInitial::GetText() const {
    return DownloadAssistantBase::GetText() + (amountCome.empty() ? "" : "  " + amountCome);
}

// The series is not over with one of them: it stays.
void DownloadAssistantInitial::Frame() {
    if (!processing) return;
    if (!Follow()) return OfferDownload();
    const AssetBundleManager& manager = global<AssetBundleManager>();
    const int size = manager.GetTotalSizeInKBForBundles({currentDownloadBundle}, false);
    const int come = int(float(size) * manager.DownloadProgress(currentDownloadBundle));
    amountCome = HumanReadableByteCount(come * 1024ll, false) + "/" + HumanReadableByteCount(size * 1024ll, false);
}

void DownloadAssistantInitial::StartDownloading() {
    if (bundleToDownloadCount == 0) return;
    DownloadAssistantBase::StartDownloading();
    amountCome.clear();
}

void DownloadAssistantInitial::CancelDownload() {
    processing = false;
    amountCome.clear();
    SetStatus("Cancelled");
    onCancel.Raise();
}

}
