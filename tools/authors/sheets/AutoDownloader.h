// Brings one sheet after another, at a pace that the service allows.
#pragma once

#include "engine/core/Sequence.h"

namespace authors {

using namespace engine;

class AutoDownloader {
public:
    struct FinishedFile {
        std::string name, result;  // "Success", or "Error - " and why
    };

    void QueueFile(const std::string& id);  // begins when nothing is under way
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
    std::string GetDebugInfo() const;

    std::vector<FinishedFile> finishedFiles;

private:
    Sequence DownloadQueue();

    std::vector<std::string> downloadQueue;  // names; the first is under way
    std::string currentFile;
    bool isDownloadingFile = false;
    float nextFileDelay = 0;  // seconds
    Run queue;
};

}
