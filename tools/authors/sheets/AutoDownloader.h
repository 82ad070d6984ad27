// Brings one sheet after another, at a pace that the service allows.
#pragma once

#include "engine/web/Web.h"

namespace authors {

using namespace engine;

class AutoDownloader {
public:
    struct FinishedFile {
        std::string name, result;  // "Success", or "Error - " and why
    };

    void QueueFile(const std::string& id);  // begins with it when nothing is under way
    void QueueAll();
    // One that is under way still comes; the queue stops after it.
    void CancelFile(const std::string& id) { std::erase(downloadQueue, id); }
    void StopDownloadingAll() { downloadQueue.clear(); }
    void Resume();  // also after a failure, which stops the queue
    void ForceSkipDelay() { nextFileDelay = 0; }

    int QueuedFileCount() const { return int(downloadQueue.size()); }
    int GetQueuePosition(const std::string& id) const;  // -1 when it isn't there
    bool ContainsFile(const std::string& id) const { return GetQueuePosition(id) >= 0; }
    bool HasFilesToDownload() const { return !downloadQueue.empty(); }
    bool IsActive() const { return queue.IsRunning(); }
    bool IsDelayActive() const { return nextFileDelay > 0; }
    float DownloadCooldownTime() const { return nextFileDelay; }
    const std::string& CurrentFile() const { return currentFile; }
    long long BytesReceived() const { return progress->received; }  // of the current file
    std::string GetDebugInfo() const;

    std::vector<FinishedFile> finishedFiles;

private:
    Sequence DownloadQueue(std::string next);

    std::vector<std::string> downloadQueue;  // names
    std::string currentFile;
    bool isDownloadingFile = false;
    std::shared_ptr<WebProgress> progress = std::make_shared<WebProgress>();
    float nextFileDelay = 0;  // seconds
    Run queue;
};

}
