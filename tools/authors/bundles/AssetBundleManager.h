// Bundles: packages of assets that are downloaded, kept, and loaded when somebody needs them.
//
//     const std::string problem = co_await global<AssetBundleManager>().LoadAssetBundle("guns/gun1asset");
//     if (problem.empty()) Copy(global<AssetBundleManager>().GetAssetFromBundle("guns/gun1asset", "PostGameWeapon1"));
//
// What the list of bundles doesn't name comes with the game: it counts as cached, and its assets are the game's own.
#pragma once

#include "authors/bundles/BundleCache.h"
#include "engine/core/Sequence.h"

#include <functional>

namespace authors {

struct DownloadedBundleInfo {
    std::string url, bundleName;
    std::vector<int> versionsArray;  // all that were downloaded and are still kept
    DESCRIBED(DownloadedBundleInfo)
};

class AssetBundleManager {
public:
    static constexpr float HangTimeLimit = 5;  // seconds without a byte

    Event<std::string> BundleDownloadRequestedEvent, BundleLoadedEvent, BundleUnloadedEvent,
        DownloadHangedEvent;  // the bundle's id
    Event<> CacheClearedEvent;

    // The list of bundles. The newest one that was ever fetched holds, and the one before it is kept.
    void LoadSavedConfig();             // or the one that comes with the program; also what was downloaded
    Answer<bool> DownloadConfigFile();  // false when it can't be fetched: then the present one stays
    bool LoadOldConfig();               // false when its two copies differ
    bool IsBlockConfig() const;         // the old one must not be used any more
    void DeleteOldConfig();
    const AssetBundleConfig& GetConfig() const { return config; }
    void SetConfig(AssetBundleConfig newConfig);

    const AssetBundleInfo* GetBundleInfo(const std::string& id) const { return config.bundleInfos.Find(id); }
    std::vector<std::string> GetBundleIdsByTag(const std::string& tag) const;
    std::vector<std::string> GetDependenciesFor(const std::string& id) const;  // in the order of loading; itself last
    int GetTotalSizeInKBForBundles(const std::vector<std::string>& ids, bool uncachedOnly) const;
    bool IsCached(const std::string& id) const;
    static std::uintmax_t GetFreeSpaceBytes();

    // With all that it needs. Why it can't be loaded, empty when it is.
    Answer<std::string> LoadAssetBundle(const std::string& id);
    bool IsBeingDownloaded(const std::string& id) const { return downloads.Has(id); }
    float DownloadProgress(const std::string& id) const;  // from 0 to 1
    void CancelDownload(const std::string& id);           // what has come is kept: the next one goes on from there
    void CancelAllDownloads();
    std::string GetHistoryString() const;  // a line for each download
    void DebugListToggle(bool on);         // a panel that shows them

    const AssetBundle* GetAssetBundle(const std::string& id) const { return loaded.Find(id); }
    Ref<Object> GetAssetFromBundle(const std::string& bundleName, const std::string& assetName) const;
    void Unload(const std::string& id);
    void UnloadAll();

    const std::vector<DownloadedBundleInfo>& GetDownloadedFiles() const { return downloadedFiles; }
    // Versions that the list of bundles has another one for. Unless the list is known to be the newest, nothing goes
    // once a newer one was fetched.
    void DestroyOldAssets(bool isCurrentConfig);
    void DeleteAssetBundle(const std::string& id);
    void ClearCache();

private:
    struct Download {
        std::shared_ptr<WebProgress> progress;
        Answer<std::string> end;
    };
    void SetDevelopmentAssetBundleServer();  // AssetBundleServerURL.txt takes the place of the list's address
    void SaveNewConfig(AssetBundleConfig newConfig);
    Sequence FetchConfig(Answer<bool> isGood);
    Answer<std::string> Load(const std::string& id, std::vector<std::string> needed);
    Sequence LoadAgain(Answer<std::string> end, std::string id, std::vector<std::string> needed);
    Sequence Fetch(AssetBundleInfo info, std::vector<std::string> needed, Download download);
    Sequence FillCache(AssetBundleInfo info, std::shared_ptr<WebProgress> progress);
    void Open(const AssetBundleInfo& info);  // throws when it is damaged
    void AddDownloadedFile(const std::string& id, int version, const std::string& url);
    void DeleteVersions(const std::function<bool(const std::string& id, int version)>& isUnwanted);
    void SaveDownloadedFiles() const;

    AssetBundleConfig config;
    std::string configText;  // as it came, without a server of one's own
    Dictionary<std::string, Download> downloads;
    Dictionary<std::string, AssetBundle> loaded;
    Dictionary<std::string, float> progressAtEnd;  // of downloads that are over
    int clears = 0;                                // of the cache
    std::vector<DownloadedBundleInfo> downloadedFiles;
    std::vector<std::string> history;
    Ref<Object> debugList;
};

}
