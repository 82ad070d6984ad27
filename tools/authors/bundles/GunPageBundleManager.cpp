#include "authors/bundles/GunPageBundleManager.h"

#include "authors/bundles/AssetBundleManager.h"
#include "authors/bundles/BundleDownloader.h"
#include "authors/bundles/DownloadAssistant.h"
#include "engine/core/Describe.h"

namespace authors {

static constexpr const char* tag = "initial";  // of what is needed from the beginning

DESCRIBE(GunPageBundleManager, Component) {
    FIELDS(stand, downloadAssistant, needed, shownGun);
    OPERATIONS(CheckStatus);
}

void GunPageBundleManager::Created() {
    for (const bool on : {true, false}) global<AssetBundleManager>().DebugListToggle(on);  // it notes all from here on
    constexpr int gunCount = 15;
    models.resize(gunCount);
    for (int i = 0; i < gunCount; ++i) {
        const std::string gunID = std::to_string(i + 1);
        const auto element = std::make_shared<GunBundleElement>();
        element->Init(i, "guns/gun" + gunID + "asset", "PostGameWeapon" + gunID);
        element->onComplete.Add(this, [this, i](AssetBundleLoader::LoadingStatus status) {
            if (i + 1 == shownGun) downloadAssistant->SetStatus(NameOf(status));  // the panel is about this one
        });
        element->OnLoaded.Add(this, &GunPageBundleManager::OnLoadedAsset);
        gunBundles.push_back(element);
    }
}

void GunPageBundleManager::Enabled() {
    downloadAssistant->userDL.Add(this, &GunPageBundleManager::UserDownload);
    downloadAssistant->cancelDL.Add(this, &GunPageBundleManager::CancelDownload);
    CheckStatus(shownGun);
}

void GunPageBundleManager::Disabled() {
    downloadAssistant->userDL.Remove(this, &GunPageBundleManager::UserDownload);
    downloadAssistant->cancelDL.Remove(this, &GunPageBundleManager::CancelDownload);
    for (const auto& element : gunBundles) element->CheckStatus(false, nullptr);
    downloadAssistant->Disable();
}

void GunPageBundleManager::Started() {
    global<AssetBundleManager>().BundleLoadedEvent.Add(this, &GunPageBundleManager::BundleLoaded);
    if (needed) FollowNeeded();
    Start(TakeNewestList());
}

Sequence GunPageBundleManager::TakeNewestList() {
    co_await global<AssetBundleManager>().DownloadConfigFile();
    for (const auto& element : gunBundles) element->LookAgain();
    CheckStatus(shownGun);
}

// Somebody else may have asked for it.
void GunPageBundleManager::BundleLoaded(std::string id) {
    const auto element = Find(id);
    if (!element) return;
    element->LookAgain();
    if (element->index + 1 == shownGun && element->status == AssetBundleElement::BundleStatus::LoadedBundle)
        element->CheckStatus(true, downloadAssistant);
}

// Its panel follows one bundle after the other, and some may not have come.
void GunPageBundleManager::Frame() {
    if (!needed || needed->IsDownloading()) return;
    if (Owner().Get<BundleDownloader>()->AreInitialBundlesCached()) needed->Disable();
    else needed->Show(tag, false);
}

void GunPageBundleManager::FollowNeeded() {
    AssetBundleManager& manager = global<AssetBundleManager>();
    const Ref<BundleDownloader> downloader = Owner().Get<BundleDownloader>();
    needed->userDL.Add(this, [this, downloader](std::string) {
        bringsNeeded = true;
        downloader->SetInit();
    });
    needed->cancelDL.Add(this, [this, downloader](std::string id) {
        bringsNeeded = false;
        downloader->StopAll();
        global<AssetBundleManager>().CancelDownload(id);
    });
    manager.BundleDownloadRequestedEvent.Add(this, [this](std::string id) {
        const auto ids = global<AssetBundleManager>().GetBundleIdsByTag(tag);
        if (!bringsNeeded || std::ranges::find(ids, id) == ids.end()) return;
        needed->SetDownloadBundle(id);
        needed->StartDownloading();
    });
}

void GunPageBundleManager::CheckStatus(int gunID) {
    shownGun = std::clamp(gunID, 1, int(gunBundles.size()));
    for (const auto& element : gunBundles) element->CheckStatus(false, nullptr);
    for (int i = 0; i < int(models.size()); ++i)
        if (models[std::size_t(i)]) models[std::size_t(i)]->SetActive(i + 1 == shownGun);
    gunBundles[std::size_t(shownGun - 1)]->CheckStatus(true, downloadAssistant);
}

std::shared_ptr<GunBundleElement> GunPageBundleManager::Find(const std::string& bundleName) const {
    const auto found =
        std::ranges::find(gunBundles, bundleName, [](const auto& element) { return element->bundleName; });
    return found == gunBundles.end() ? nullptr : *found;
}

void GunPageBundleManager::UserDownload(std::string id) {
    const auto element = Find(id);
    if (!element) return;
    element->status = AssetBundleElement::BundleStatus::UserDownloading;
    element->CheckStatus(true, downloadAssistant);
}

void GunPageBundleManager::CancelDownload(std::string id) {
    const auto element = Find(id);
    if (!element) return;
    element->UserCancel();
    element->CheckStatus(true, downloadAssistant);  // offers it again
}

void GunPageBundleManager::OnLoadedAsset(int index, Ref<Object> model) {
    Ref<Object>& place = models[std::size_t(index)];
    if (place) place->Destroy();
    place = model;
    model->SetParent(stand, Object::Keep::Local);
    model->at = {};
    model->turn = {};
    model->scale = {1, 1, 1};
    model->SetLayerOfAll(stand->layer);
    model->SetActive(index + 1 == shownGun);
}

void GunPageBundleManager::Gui() {
    if (gui::Button("Previous")) CheckStatus(shownGun - 1);
    gui::Beside();
    gui::Text("Rifle " + std::to_string(shownGun) + " of " + std::to_string(gunBundles.size()));
    gui::Beside();
    if (gui::Button("Next")) CheckStatus(shownGun + 1);
    gui::Beside();
    if (gui::Toggle("Bundles", showsBundles)) global<AssetBundleManager>().DebugListToggle(showsBundles);
}

}
