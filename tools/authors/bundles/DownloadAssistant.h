// A small panel that shows how far a download is, with a button that begins or cancels it. A program without windows
// prints its text.
#pragma once

#include "engine/core/Component.h"
#include "engine/gui/Gui.h"

namespace authors {

using namespace engine;

class DownloadAssistantBase : public Component {
public:
    virtual void SetDownloadBundle(const std::string& id);  // that is on its way
    void Enable(const std::string& id);                     // offers to download it
    virtual void StartDownloading();                        // follows it until it ends
    void Disable();
    bool IsDownloading() const { return processing; }
    void SetStatus(std::string text) { status = std::move(text); }
    virtual std::string GetText() const;

    virtual void UserDownload() {}
    virtual void CancelDownload() { processing = false; }
    DESCRIBED(DownloadAssistantBase)

protected:
    void Frame() override;
    void Gui() override;
    void OfferDownload();
    bool Follow();  // false when it isn't on its way any more

    std::string currentDownloadBundle;  // empty: none
    bool processing = false;
    bool isOffered = true;  // what the button does: begin, or cancel
    gui::Place place = {8, 48, 560, 100};

private:
    std::string status;
    float progress = 0;
};

// For one bundle. Whoever shows it does what its button asks for.
class DownloadAssistant : public DownloadAssistantBase {
public:
    Event<std::string> cancelDL, userDL;  // the bundle's id

    void UserDownload() override { userDL.Raise(currentDownloadBundle); }
    void CancelDownload() override;
    DESCRIBED(DownloadAssistant)
};

// For all bundles with a tag.
class DownloadAssistantTier : public DownloadAssistant {
public:
    DownloadAssistantTier() { place.y += place.height + 8; }  // below that for one
    void Show(const std::string& tagName, bool isDownloading);
    DESCRIBED(DownloadAssistantTier)
};

// Counts through a series.
class DownloadAssistantInitial : public DownloadAssistantBase {
public:
    Event<> onCancel, onResume;

    void SetBundleToDownloadCount(int amount);
    void SetDownloadBundle(const std::string& id) override;
    void StartDownloading() override;
    void UserDownload() override { onResume.Raise(); }
    void CancelDownload() override;
    std::string GetText() const override;  // also how much of this one has come
    DESCRIBED(DownloadAssistantInitial)

protected:
    void Frame() override;

private:
    int bundleToDownloadCount = 0, currentBundleNo = 0;
    std::string amountCome;  // of the last one; stays at its end
};

std::string HumanReadableByteCount(long long bytes, bool si);  // 1.50KB; si: 1.54kB, by thousands

}
