#include "authors/bundles/DebugBundleItemList.h"

#include "authors/bundles/AssetBundleManager.h"
#include "engine/core/Describe.h"

#include <cmath>

namespace authors {

DESCRIBE(DebugBundleItemList, Component) { FIELDS(persistItemsThroughUnloading, visible); }

void DebugBundleItemList::Created() {
    AssetBundleManager& manager = global<AssetBundleManager>();
    manager.BundleDownloadRequestedEvent.Add(this, &DebugBundleItemList::BundleRequested);
    manager.BundleUnloadedEvent.Add(this, &DebugBundleItemList::BundleUnloaded);
    manager.CacheClearedEvent.Add(this, [this] { items.clear(); });
}

void DebugBundleItemList::BundleRequested(std::string id) {
    if (std::ranges::find(items, id) == items.end()) items.push_back(id);
}

void DebugBundleItemList::BundleUnloaded(std::string id) {
    if (!persistItemsThroughUnloading) std::erase(items, id);
}

// All that the newest list of bundles names.
Sequence DebugBundleItemList::ListManifest() {
    AssetBundleManager& manager = global<AssetBundleManager>();
    co_await manager.DownloadConfigFile();
    for (const auto& [id, info] : manager.GetConfig().bundleInfos) BundleRequested(id);
}

void DebugBundleItemList::Gui() {
    AssetBundleManager& manager = global<AssetBundleManager>();
    const gui::Window window("Bundles", place);
    const auto megabytes = [](std::uintmax_t bytes) { return std::to_string(bytes / 1'000'000) + "MB"; };
    gui::Text((BundleCache::IsReady() ? "READY  " : "NOT READY  ") + megabytes(BundleCache::Size()) + "/" +
              megabytes(manager.GetFreeSpaceBytes()));
    if (gui::Button("DL Manifest")) Start(ListManifest());
    if (gui::Button("Clear")) manager.ClearCache();
    if (gui::Button("Cancel dl")) manager.CancelAllDownloads();
    gui::Toggle("Rows", visible);
    for (const std::string& id : items) {
        if (!visible) break;
        const AssetBundleInfo* info = manager.GetBundleInfo(id);
        const char* state = info && info->isLocal ? "LOCAL " : manager.IsCached(id) ? "CACHED " : "";
        float progress = manager.DownloadProgress(id);
        const int percent = int(std::ceil(progress * 100));
        const gui::Look look = {.colour = manager.IsBeingDownloaded(id) ? Colour{0.7f, 1, 0.7f, 1} : Colour{}};
        const std::string version = info ? "v" + std::to_string(info->version) + "  " : "";
        gui::Slider("##progress", progress, 0, 1, {.width = 100});
        gui::Beside();
        gui::Text(id + "  " + version + state + std::to_string(percent), {}, look);
    }
}

}
