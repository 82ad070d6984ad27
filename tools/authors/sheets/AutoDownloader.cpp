#include "authors/sheets/AutoDownloader.h"

#include "authors/sheets/Requester.h"
#include "authors/sheets/TSVManager.h"
#include "engine/core/Clock.h"
#include "game/content/StringData.h"
#include "game/foundation/CoroutineManager.h"

namespace authors {

int AutoDownloader::GetQueuePosition(const std::string& id) const {
    const auto found = std::ranges::find(downloadQueue, id);
    return found == downloadQueue.end() ? -1 : int(found - downloadQueue.begin());
}

void AutoDownloader::QueueFile(const std::string& id) {
    if (ContainsFile(id) || !global<TSVManager>().files.tsvs.Has(id)) return;
    downloadQueue.push_back(id);
    if (!IsActive()) queue = game::CoroutineManager::LaunchCoroutine(DownloadQueue(id));
}

void AutoDownloader::QueueAll() {
    for (const auto& [name, file] : global<TSVManager>().files.tsvs) QueueFile(name);
}

void AutoDownloader::Resume() {
    if (!IsActive() && HasFilesToDownload())
        queue = game::CoroutineManager::LaunchCoroutine(DownloadQueue(downloadQueue.front()));
}

Sequence AutoDownloader::DownloadQueue(std::string next) {
    constexpr int tooManyRequests = 429;
    constexpr float pause = 1, longPause = 10;
    while (true) {
        currentFile = next;
        isDownloadingFile = true;
        progress = std::make_shared<WebProgress>();
        const WebAnswer answer = co_await global<TSVManager>().DownloadTSV(currentFile, progress);
        isDownloadingFile = false;
        if (answer.IsGood() && !ContainsFile(currentFile)) co_return;  // cancelled: nobody wants the next one either
        const bool isTooSoon = answer.status == tooManyRequests;       // then it stays in the queue
        if (!isTooSoon) {
            finishedFiles.push_back({currentFile, answer.IsGood() ? "Success" : "Error - " + answer.Failure()});
            CancelFile(currentFile);
            if (!answer.IsGood() || !HasFilesToDownload()) co_return;
        }
        for (nextFileDelay = isTooSoon ? longPause : pause; IsDelayActive();) {  // also for what is queued meanwhile
            co_await NextFrame();
            nextFileDelay -= FrameTime();
        }
        if (!HasFilesToDownload()) co_return;
        next = downloadQueue.front();
    }
}

std::string AutoDownloader::GetDebugInfo() const {
    const auto list = [](const auto& items, const auto& nameOf) {
        std::string text;
        for (const auto& item : items) text += (text.empty() ? "[" : ", ") + nameOf(item) + ",\n";
        return text.empty() ? "[]" : text + "]";
    };
    const auto flag = [](bool yes) { return yes ? "True" : "False"; };
    const TSVFile* const current = global<TSVManager>().files.tsvs.Find(currentFile);
    return "Current file: " + (current ? current->Text() : currentFile) +
           "\nTime until next dl: " + game::TextArgument(std::max(nextFileDelay, 0.0f)).text +
           "\nIs queue downloading: " + flag(IsActive()) + "\nIs file downloading: " + flag(isDownloadingFile) +
           "\nQueue: " + list(downloadQueue, [](const std::string& name) { return name; }) +
           "\n\nFinished files: " + list(finishedFiles, [](const FinishedFile& file) {
               return "[FinishedFile: name=" + file.name + ", result=" + file.result + "]";
           });
}

}
