/*
 * Keeps the list of bundles, fetches and opens the bundles it names, and records which versions
 * lie on the disk. A request goes through LoadAssetBundle to Load, which joins a running download
 * or launches Fetch; that brings the needed bundles first, fills the cache and opens the file. The
 * running downloads are shared state: Fetch enters its own and takes it out again, while
 * cancelling only marks its progress. The lists are kept both in the settings and in files, and
 * every change of the record of versions is written to both.
 */
#include "authors/bundles/AssetBundleManager.h"

#include "authors/AuthorSettings.h"
#include "authors/FileHelper.h"
#include "authors/bundles/DebugBundleItemList.h"
#include "engine/core/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "game/foundation/CoroutineManager.h"

#include <filesystem>

namespace authors {

DESCRIBE(DownloadedBundleInfo) { FIELDS(url, bundleName, versionsArray); }

namespace {

constexpr const char* configKey = "AssetBundleConfig";
constexpr const char* oldConfigKey = "AssetBundleConfigOld";
// Holds the same text as oldConfigKey; LoadOldConfig compares the two.
constexpr const char* oldConfigFile = "config-old.txt";
constexpr const char* newConfigKey = "AssetBundleNewConfig";  // a newer list was adopted once
constexpr const char* downloadedKey = "AssetBundleDownloadedFiles";
constexpr const char* downloadedFile = "downloaded_bundles.txt";

// A missing or faulty file gives an empty list of version 0, so any saved list with a version of 0
// or more wins over it.
AssetBundleConfig BuiltinConfig() {
    const auto text = global<Assets>().Read("AssetBundles/config.json");
    return text ? AssetBundleConfig::FromJson(*text).value_or(AssetBundleConfig()) : AssetBundleConfig();
}

std::string FileOf(const AssetBundleInfo& info) {
    if (!info.isLocal) return BundleCache::PathOf(info.id, info.version);
    return global<Assets>().Find("AssetBundles/LocalBundles/" + BundleCache::NameOf(info.id) + ".yaml");
}

// Faulty text is logged and not passed on as an exception, so the other copy of the list can still
// be read.
std::vector<DownloadedBundleInfo> ReadDownloaded(const std::string& list) {
    std::vector<DownloadedBundleInfo> files;
    if (list.empty()) return files;
    try {
        JsonReader json(list);
        Reader reader(Reader::Saved);
        ReadJson(files, json, reader);
    } catch (const std::exception& error) {
        global<Log>().Write(std::string(downloadedFile) + ": " + error.what());
    }
    return files;
}

}

void AssetBundleManager::LoadSavedConfig() {
    Settings& settings = global<Settings>();
    AssetBundleConfig known = BuiltinConfig();
    auto saved = AssetBundleConfig::FromJson(settings.GetText(configKey));
    // With equal versions the saved list holds. If version 7 is saved and the program brings 9,
    // then 9 is used and written over the saved one.
    if (saved && saved->configVersion >= known.configVersion) known = std::move(*saved);
    else settings.SetText(configKey, known.ToJson());
    SetConfig(std::move(known));

    downloadedFiles.clear();
    // Both copies are merged, so losing one loses nothing. Versions 1, 2 in one and 2, 3 in the
    // other give 1, 2, 3, because AddDownloadedFile skips what it knows.
    for (const std::string& list :
         {settings.GetText(downloadedKey), ReadAllText(InFolder(downloadedFile)).value_or("")})
        for (const DownloadedBundleInfo& file : ReadDownloaded(list))
            for (const int version : file.versionsArray) AddDownloadedFile(file.bundleName, version, file.url);
}

void AssetBundleManager::SetConfig(AssetBundleConfig newConfig) {
    // Taken before the development server replaces mainUrl, so that its address never gets into
    // the saved list.
    configText = newConfig.ToJson();
    config = std::move(newConfig);
    SetDevelopmentAssetBundleServer();
}

void AssetBundleManager::SetDevelopmentAssetBundleServer() {
    std::string address = global<Assets>().Read("AssetBundleServerURL.txt").value_or("");
    // A line break at the end of the file would otherwise become part of each address.
    std::erase_if(address, [](unsigned char c) { return std::isspace(c); });
    if (!address.empty()) config.mainUrl = address;
}

void AssetBundleManager::SaveNewConfig(AssetBundleConfig newConfig) {
    Settings& settings = global<Settings>();
    // Until SetConfig runs, configText is still the text of the outgoing list; both old copies
    // must be written before it.
    WriteAllText(InFolder(oldConfigFile), configText);
    settings.SetText(oldConfigKey, configText);
    SetConfig(std::move(newConfig));
    settings.SetText(configKey, configText);
}

Answer<bool> AssetBundleManager::DownloadConfigFile() {
    const Answer<bool> isGood;
    game::CoroutineManager::LaunchCoroutine(FetchConfig(isGood));
    return isGood;
}

// The answer tells whether a list came and could be read, not whether it was adopted: one that is
// no newer is dropped and still gives true. With no address set there is nothing to fetch, which
// counts as good.
Sequence AssetBundleManager::FetchConfig(Answer<bool> isGood) {
    const std::string& address = AuthorSettings::Get().bundleConfig;
    if (address.empty()) {
        isGood.Give(true);
        co_return;
    }
    const WebAnswer answer = co_await Ask({.address = address});
    auto fetched = answer.IsGood() ? AssetBundleConfig::FromJson(answer.body) : std::nullopt;
    isGood.Give(fetched.has_value());
    if (!fetched || fetched->configVersion <= config.configVersion) co_return;
    // Must run while config is still the old list, as GetBundleInfo supplies the version to
    // compare. A bundle loaded as version 3 goes when the new list says 4, so that the next
    // request doesn't find the old one in memory.
    for (const auto& [id, info] : fetched->bundleInfos)
        if (const AssetBundleInfo* known = GetBundleInfo(id); known && known->version != info.version) {
            Unload(id);
            progressAtEnd.Remove(id);
        }
    global<Settings>().SetInt(newConfigKey, 1);
    SaveNewConfig(std::move(*fetched));
}

// One copy is enough. When both exist and differ, neither is believed and the present list stays.
// When there is none, or it is faulty, the list that comes with the program is used.
bool AssetBundleManager::LoadOldConfig() {
    const std::string kept = global<Settings>().GetText(oldConfigKey);
    const std::string file = ReadAllText(InFolder(oldConfigFile)).value_or("");
    if (!kept.empty() && !file.empty() && kept != file) return false;
    auto old = AssetBundleConfig::FromJson(kept.empty() ? file : kept);
    SetConfig(old ? std::move(*old) : BuiltinConfig());
    return true;
}

bool AssetBundleManager::IsBlockConfig() const {
    const auto old = AssetBundleConfig::FromJson(ReadAllText(InFolder(oldConfigFile)).value_or(""));
    // An old list of version 4 is blocked by a minimum of 5, one of version 5 isn't. Without a
    // readable old file nothing is blocked.
    return old && old->configVersion < config.minimalConfigVersion;
}

void AssetBundleManager::DeleteOldConfig() {
    std::filesystem::remove(InFolder(oldConfigFile));
    global<Settings>().Remove(oldConfigKey);
}

std::vector<std::string> AssetBundleManager::GetBundleIdsByTag(const std::string& tag) const {
    std::vector<std::string> ids;
    for (const auto& [id, info] : config.bundleInfos)
        for (const std::string& own : info.tags)
            if (own == tag) ids.push_back(id);
    return ids;
}

// Walks depth first and adds a bundle after all that it needs. If A needs B and C, and both need
// D, the result is D, B, C, A. Ids that the list doesn't name are left out, so an unknown id gives
// an empty result.
std::vector<std::string> AssetBundleManager::GetDependenciesFor(const std::string& id) const {
    std::vector<std::string> all, seen;
    const auto collect = [&](const auto& self, const std::string& wanted) -> void {
        const AssetBundleInfo* info = GetBundleInfo(wanted);
        if (!info || std::ranges::find(seen, wanted) != seen.end()) return;
        seen.push_back(wanted);  // two may need each other
        if (info->deps)
            for (const std::string& other : *info->deps) self(self, other);
        all.push_back(wanted);
    };
    collect(collect, id);
    return all;
}

// An id that the list doesn't name adds nothing. What the given bundles need isn't added either;
// the caller has to pass those ids, too.
int AssetBundleManager::GetTotalSizeInKBForBundles(const std::vector<std::string>& ids, bool uncachedOnly) const {
    int sum = 0;
    for (const std::string& id : ids)
        if (const AssetBundleInfo* info = GetBundleInfo(id); info && !(uncachedOnly && IsCached(id)))
            sum += info->sizeInKB;
    return sum;
}

// Looks only for the file of the version that the list names; whether it can be read shows in
// Open.
bool AssetBundleManager::IsCached(const std::string& id) const {
    const AssetBundleInfo* info = GetBundleInfo(id);
    return !info || info->isLocal || BundleCache::Has(id, info->version);
}

std::uintmax_t AssetBundleManager::GetFreeSpaceBytes() {
    return std::filesystem::space(global<Device>().folder).available;
}

Answer<std::string> AssetBundleManager::LoadAssetBundle(const std::string& id) {
    return Load(id, GetDependenciesFor(id));
}

// Who asks for one that is on its way waits for it.
Answer<std::string> AssetBundleManager::Load(const std::string& id, std::vector<std::string> needed) {
    // Four cases: a running download is shared, a cancelled one is waited out by LoadAgain, an
    // unlisted or loaded bundle is answered at once with no problem, and for the rest Fetch is
    // launched.
    const Download* running = downloads.Find(id);
    if (running && !running->progress->isCancelled) return running->end;
    const Download download = {std::make_shared<WebProgress>(), {}};
    if (running) {
        game::CoroutineManager::LaunchCoroutine(LoadAgain(download.end, id, std::move(needed)));
        return download.end;
    }
    const AssetBundleInfo* info = GetBundleInfo(id);
    if (!info || loaded.Has(id)) download.end.Give("");
    else game::CoroutineManager::LaunchCoroutine(Fetch(*info, std::move(needed), download));
    return download.end;
}

// Once a cancelled download has let go of its file.
Sequence AssetBundleManager::LoadAgain(Answer<std::string> end, std::string id, std::vector<std::string> needed) {
    while (downloads.Has(id)) co_await NextFrame();
    // Asks from the start, since during the wait somebody else may have begun a new download,
    // which is then shared.
    end.Give(co_await Load(id, std::move(needed)));
}

// The info is a copy, because a new list may replace config while this waits.
Sequence AssetBundleManager::Fetch(AssetBundleInfo info, std::vector<std::string> needed, Download download) {
    // Entered before the first wait, so that a second request finds it and doesn't write to the
    // same file.
    downloads[info.id] = download;
    std::string problem;
    for (const std::string& other : needed) {
        if (other == info.id || !problem.empty()) continue;
        // The needed list is already complete and in order, so each one is loaded with no list of
        // its own. That also keeps two bundles that need each other from waiting for one another
        // for ever.
        do problem = co_await Load(other, {});
        while (problem == WebProgress::cancelled && !download.progress->isCancelled);  // somebody else did
    }
    const int clearsBefore = clears;
    // An index, not a reference: other downloads add lines during the waits and may move the
    // strings.
    const std::size_t line = history.size();
    history.push_back(info.id);
    BundleDownloadRequestedEvent.Raise(info.id);
    try {
        if (problem.empty() && !IsCached(info.id)) co_await FillCache(info, download.progress);
        if (problem.empty()) Open(info);
    } catch (const std::exception& error) {
        problem = error.what();
    }
    // Must come before the removal below, because DownloadProgress reads the running entry.
    // Stopped at 300 of 1200 bytes, it stays at 0.25. After ClearCache nothing is noted, as that
    // has emptied these values.
    if (clears == clearsBefore) progressAtEnd[info.id] = problem.empty() ? 1 : DownloadProgress(info.id);
    // Taken out before anybody is told: whoever then asks again gets a new try and not this one's
    // answer.
    downloads.Remove(info.id);
    history[line] += problem.empty() ? " OK" : " ERROR: " + problem;
    if (problem.empty()) BundleLoadedEvent.Raise(info.id);
    download.end.Give(problem);
}

// Throws when its file can't be brought.
Sequence AssetBundleManager::FillCache(AssetBundleInfo info, std::shared_ptr<WebProgress> progress) {
    // The final name appears only once the file is complete and checked, since IsCached goes by
    // that name alone.
    const std::string part = FileOf(info) + ".part";
    std::filesystem::create_directories(std::filesystem::path(part).parent_path());
    constexpr long long spare = 16 << 20;  // lists aren't always up to date
    // The limit for 2048 KB is 2097152 + 16777216 = 18874368 bytes. 1024ll makes the product a
    // long long, which an int might not hold.
    const Answer<WebAnswer> coming = Ask({.address = config.GetUrl(info.id),
                                          .file = part,
                                          .timeLimit = 60,
                                          .longest = 1024ll * info.sizeInKB + spare,
                                          .progress = progress});
    // Seconds since the last byte came; each new byte sets it back to 0. The event is raised once
    // per stall, in the frame that passes the limit: at half a second per frame that is the
    // eleventh silent one. The download itself goes on.
    float silence = 0;
    for (long long last = 0; !coming.IsGiven();) {
        co_await NextFrame();
        const bool wasHanging = silence > HangTimeLimit;
        silence = progress->received == last ? silence + FrameTime() : 0;
        last = progress->received;
        if (!wasHanging && silence > HangTimeLimit) DownloadHangedEvent.Raise(info.id);
    }
    std::string problem = coming.Get().Failure();
    // Reading and checking a whole file could hold up a frame, so it runs in the background, with
    // its own copies of info and part.
    if (problem.empty()) problem = co_await InBackground([info, part] { return BundleCache::Keep(info, part); });
    if (!problem.empty()) throw std::runtime_error(problem);
}

// One that can't be read makes room for a better one: the next try brings it anew.
void AssetBundleManager::Open(const AssetBundleInfo& info) {
    // Recorded before it is opened, because DeleteVersions goes only through recorded versions and
    // couldn't remove a damaged file otherwise.
    if (!info.isLocal) AddDownloadedFile(info.id, info.version, config.GetUrl(info.id));
    try {
        loaded[info.id] = AssetBundle::Load(FileOf(info));
    } catch (const std::exception&) {
        DeleteVersions([&](const std::string& id, int version) { return id == info.id && version == info.version; });
        throw;
    }
    SaveDownloadedFiles();
}

// While the size is still unknown this is 0, which also avoids a division by zero. A download that
// is over keeps its last value, and one that never ran has 0.
float AssetBundleManager::DownloadProgress(const std::string& id) const {
    const Download* download = downloads.Find(id);
    if (!download) {
        const float* end = progressAtEnd.Find(id);
        return end ? *end : 0;
    }
    const auto size = float(download->progress->size);
    return size > 0 ? float(download->progress->received) / size : 0;
}

// What the bundle needs is cancelled with it. Another Fetch that waits for one of those asks for
// it again, as its own progress isn't cancelled. The entries stay until their Fetch takes them
// out.
void AssetBundleManager::CancelDownload(const std::string& id) {
    for (const std::string& needed : GetDependenciesFor(id))
        if (const Download* download = downloads.Find(needed)) download->progress->Cancel();
}

void AssetBundleManager::CancelAllDownloads() {
    for (const auto& [id, download] : downloads) download.progress->Cancel();
}

// A line that has neither OK nor ERROR behind its id belongs to a download that still runs.
std::string AssetBundleManager::GetHistoryString() const {
    std::string text;
    for (const std::string& line : history) text += (text.empty() ? "\n\t" : ",\n\t") + line;
    return text.empty() ? "[]" : "[" + text + "\n]";
}

void AssetBundleManager::DebugListToggle(bool on) {
    // The panel is made the first time it is switched on, and afterwards only shown or hidden.
    if (on && !debugList) {
        debugList = NewObject("Bundles");
        debugList->Add<DebugBundleItemList>();
    }
    if (debugList) debugList->SetActive(on);
}

Ref<Object> AssetBundleManager::GetAssetFromBundle(const std::string& bundleName, const std::string& assetName) const {
    const AssetBundle* bundle = GetAssetBundle(bundleName);
    const Ref<Object> asset = bundle ? bundle->LoadAsset(assetName) : nullptr;
    // Serves bundles that the list doesn't name and assets that the bundle lacks: the game's own
    // template of that name is taken, if there is one.
    return asset ? asset : global<Scenes>().FindTemplate(assetName);
}

void AssetBundleManager::Unload(const std::string& id) {
    if (!loaded.Has(id)) return;
    // Removed before the event, so that listeners no longer find it; pointers from GetAssetBundle
    // end here, too.
    loaded.Remove(id);
    BundleUnloadedEvent.Raise(id);
}

void AssetBundleManager::UnloadAll() {
    while (!loaded.IsEmpty()) Unload(loaded.begin()->GetKey());
}

// One entry for each id, with every version once. The address of the first entry stays, even if a
// later version came from elsewhere.
void AssetBundleManager::AddDownloadedFile(const std::string& id, int version, const std::string& url) {
    auto known = std::ranges::find(downloadedFiles, id, &DownloadedBundleInfo::bundleName);
    if (known == downloadedFiles.end())
        known = downloadedFiles.insert(known, {.url = url, .bundleName = id, .versionsArray = {}});
    if (std::ranges::find(known->versionsArray, version) == known->versionsArray.end())
        known->versionsArray.push_back(version);
}

void AssetBundleManager::SaveDownloadedFiles() const {
    JsonWriter json;
    WriteJson(json, downloadedFiles);
    WriteAllText(InFolder(downloadedFile), json.json);
    global<Settings>().SetText(downloadedKey, json.json);
}

// File and record go together, and an entry without versions is dropped. The list is saved even
// when nothing matched.
void AssetBundleManager::DeleteVersions(const std::function<bool(const std::string& id, int version)>& isUnwanted) {
    for (DownloadedBundleInfo& file : downloadedFiles)
        std::erase_if(file.versionsArray, [&](int version) {
            const bool goes = isUnwanted(file.bundleName, version);
            if (goes) BundleCache::Remove(file.bundleName, version);
            return goes;
        });
    std::erase_if(downloadedFiles, [](const DownloadedBundleInfo& file) { return file.versionsArray.empty(); });
    SaveDownloadedFiles();
}

void AssetBundleManager::DestroyOldAssets(bool isCurrentConfig) {
    if (!isCurrentConfig && global<Settings>().GetInt(newConfigKey) == 1) return;
    DeleteVersions([this](const std::string& id, int version) {
        const AssetBundleInfo* info = GetBundleInfo(id);
        // With versions 2, 3 and 4 kept and 4 in the list, 2 and 3 go. Bundles that the list
        // doesn't name keep all their versions.
        return info && info->version != version;
    });
}

void AssetBundleManager::DeleteAssetBundle(const std::string& id) {
    Unload(id);
    DeleteVersions([&](const std::string& other, int) { return other == id; });
}

void AssetBundleManager::ClearCache() {
    CancelAllDownloads();
    UnloadAll();
    DeleteVersions([](const std::string&, int) { return true; });
    // Takes what the record doesn't know, such as the .part files of unfinished downloads.
    BundleCache::Clear();
    progressAtEnd.Clear();
    ++clears;  // nothing is left of what was on its way
    CacheClearedEvent.Raise();
}

}
