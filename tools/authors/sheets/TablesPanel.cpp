// A panel with the sheets: a press on one downloads it, or takes it out of the queue again. Below them stands what is on
// its way, what waits and what has come.
#include "authors/sheets/AuthManager.h"
#include "authors/sheets/AutoDownloader.h"
#include "authors/sheets/TSVManager.h"
#include "engine/core/Describe.h"
#include "engine/gui/Gui.h"

namespace authors {

namespace {

// Holds no state of the sheets itself: each pass of Gui reads TSVManager and AutoDownloader
// afresh, and presses go straight to them.
class TablesPanel : public Component {
protected:
    void Gui() override {
        // Toggle tells of a change, so the list is read from disk once on opening and not on each
        // pass.
        if (gui::Toggle("Tables", isOpen, {300, 0}) && isOpen) global<TSVManager>().Load();
        if (!isOpen) return;
        const gui::Window window("Tables", place);
        for (const auto& [category, names] : global<TSVManager>().FilesByCategory()) {
            // The group without a category is there even when empty, and then gets no heading.
            if (!names.empty()) gui::Text(category);
            // The names were just taken from this same list, so Find has an entry for them.
            for (const std::string& name : names) Show(*global<TSVManager>().files.tsvs.Find(name));
        }
        AutoDownloader& downloader = global<AutoDownloader>();
        if (!downloader.CurrentFile().empty()) gui::Text(downloader.GetDebugInfo());
        if (gui::Button("Download all")) downloader.QueueAll();
        gui::Beside();
        if (gui::Button("Stop")) downloader.StopDownloadingAll();
        gui::Beside();
        if (gui::Button("Go on")) downloader.Resume();
        gui::Beside();
        if (gui::Button("Don't wait")) downloader.ForceSkipDelay();
        gui::Beside();
        // Must stay below the loop over the sheets: ClearCache loads the list anew, and the
        // entries shown there would be gone.
        if (gui::Button("Clear")) global<TSVManager>().ClearCache();
        gui::Beside();
        AuthManager& auth = global<AuthManager>();
        // A copy made on each pass, so the box follows logLevel when that is changed elsewhere.
        bool isTold = auth.logLevel == AuthManager::LogLevel::All;
        if (gui::Toggle("Log all", isTold))
            auth.logLevel = isTold ? AuthManager::LogLevel::All : AuthManager::LogLevel::ErrorsOnly;
    }

private:
    static void Show(const TSVFile& file) {
        AutoDownloader& downloader = global<AutoDownloader>();
        // The file being downloaded needn't be in the queue; the colour and the choice between
        // cancelling and queueing go by the queue alone.
        const bool isQueued = downloader.ContainsFile(file.internalName);
        const gui::Look look = {.colour = isQueued ? Colour{0.7f, 1, 0.7f, 1} : Colour{}};
        if (gui::Button(file.displayName.empty() ? file.internalName : file.displayName, {}, look))
            isQueued ? downloader.CancelFile(file.internalName) : downloader.QueueFile(file.internalName);
        gui::Beside();
        // The status is seen only while the sheet has no time.
        gui::Text(file.modifiedDate ? file.modifiedDate->ToLocal().Text() : NameOf(file.status));
    }

    bool isOpen = false;
    gui::Place place{632, 48, 640, 480};
    DESCRIBED(TablesPanel)
};
DESCRIBE(TablesPanel, Component) { UNSAVED(isOpen); }

}

}
