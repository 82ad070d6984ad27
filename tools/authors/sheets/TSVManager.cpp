/*
 * Keeps the list of sheets and the text of each in the tables folder, and brings new texts from
 * the spreadsheet server. Load must come first, since the other methods work on the list it fills.
 * DownloadTSV runs Download as a coroutine, which asks Requester and stores the result through
 * SaveTSV; LoadTSVText and LoadTSV read it back, or fall back on the game's own copy. Status and
 * time in the list are for display and are found anew by RefreshFileTimes.
 */
#include "authors/sheets/TSVManager.h"

#include "authors/AuthorSettings.h"
#include "authors/FileHelper.h"
#include "authors/sheets/Requester.h"
#include "engine/core/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Saved.h"
#include "engine/program/Device.h"
#include "game/foundation/CoroutineManager.h"

#include <filesystem>

namespace authors {

namespace paths = std::filesystem;

namespace {

constexpr const char* listName = "tsvcfg.json";

std::string ExternalPath(const std::string& file) { return InFolder(AuthorSettings::Get().tables + "/" + file); }
std::string BuiltinName(const std::string& internalName) { return "Raw/" + internalName + ".txt"; }

}

// internalName isn't written because it is the key in tsvs, from which FromJson sets it again.
DESCRIBE(TSVFile) { FIELDS(displayName, category, id, gid, descriptorRow); }
DESCRIBE(TSVFileList) { FIELDS(editorTSVStorageOverride, externalTSVStorageOverride, spreadsheetId, tsvs); }

std::string TSVFile::Text() const {
    return "[TSVFile: displayName=" + displayName + ", internalName=" + internalName + ", id=" + id + ", gid=" + gid +
           ", modifiedDate=" + (modifiedDate ? modifiedDate->ToLocal().Text() : "") + "]";
}

TSVFileList TSVFileList::FromJson(std::string_view json) {
    auto list = ReadRecord<TSVFileList>(listName, json);
    for (auto& [name, file] : list.tsvs) file.internalName = name;
    return list;
}

// The name becomes part of a path, so it is checked here, before any reading or writing that uses
// the path.
std::string TSVManager::GetTSVPath(const std::string& internalName) {
    RequireFileName(internalName);
    return ExternalPath(internalName + ".txt");
}

// Takes the list from the tables folder, else the game's, else makes one with a single sheet; only
// that last one is written at once. The old list is replaced, so pointers into it don't outlive
// this call.
void TSVManager::Load() {
    auto text = ReadAllText(ExternalPath(listName));
    if (!text) text = global<Assets>().Read(listName);
    if (text) {
        files = TSVFileList::FromJson(*text);
    } else {
        const std::string& document = AuthorSettings::Get().defaultDocument;
        files = {.spreadsheetId = document};
        files.Add({.displayName = "testfile", .internalName = "testfile", .id = document, .gid = "0"});
        Save();
    }
    RefreshFileTimes();
}

void TSVManager::Save() const { WriteAllText(ExternalPath(listName), engine::Save(files, true)); }

void TSVManager::AddTSVDefinition(TSVFile file) {
    RequireFileName(file.internalName);
    if (files.tsvs.Has(file.internalName)) return;
    files.Add(std::move(file));
    Save();
    RefreshFileTimes();
}

// Only the entry goes; the sheet's text stays on disk until ClearCache.
void TSVManager::RemoveTSVDefinition(const std::string& internalName) {
    if (!files.tsvs.Has(internalName)) return;
    files.tsvs.Remove(internalName);
    Save();
}

Dictionary<std::string, std::vector<std::string>> TSVManager::FilesByCategory() const {
    constexpr const char* none = "uncategorized";
    Dictionary<std::string, std::vector<std::string>> all;
    std::vector<std::string> others;
    for (const auto& [name, file] : files.tsvs)
        (file.category.empty() || file.category == none ? others : all[file.category]).push_back(name);
    // Added after the others to stand last, and present even when it is empty.
    all[none] = std::move(others);
    return all;
}

// Also sets the status back, so an earlier Error becomes Ready when a text is there, be it only
// the game's.
void TSVManager::RefreshFileTimes() {
    for (auto& [name, file] : files.tsvs) {
        std::string path = GetTSVPath(name);
        if (!paths::exists(path)) path = global<Assets>().Find(BuiltinName(name));
        file.status = path.empty() ? FileUpdateStatus::Missing : FileUpdateStatus::Ready;
        if (path.empty()) continue;
        // File times run on a clock of their own, so only the age is carried over: a file written
        // 90 seconds ago gets the present time less 90.
        const auto age = paths::file_time_type::clock::now() - paths::last_write_time(path);
        file.modifiedDate = Date::Now() - std::chrono::duration<double>(age).count();
    }
}

std::string TSVManager::GetUrlForTSV(const std::string& id, const std::string& gid) {
    return AuthorSettings::Get().sheetServer + "/spreadsheets/export?id=" + EncodeForWeb(id) +
           "&gid=" + EncodeForWeb(gid) + "&exportFormat=tsv";
}

Answer<WebAnswer> TSVManager::DownloadTSV(const std::string& internalName, std::shared_ptr<WebProgress> progress) {
    const Answer<WebAnswer> answer;
    game::CoroutineManager::LaunchCoroutine(Download(answer, internalName, std::move(progress)));
    return answer;
}

// Gives its answer on each way out. The list can be loaded anew while the request runs, so the
// pointer from before the wait must not be used after it.
Sequence TSVManager::Download(Answer<WebAnswer> answer, std::string internalName,
                              std::shared_ptr<WebProgress> progress) {
    TSVFile* file = files.tsvs.Find(internalName);
    if (!file) {
        answer.Give({.problem = "there is no sheet " + internalName});
        co_return;
    }
    file->status = FileUpdateStatus::Working;
    // A sheet without an id of its own lies in the list's common spreadsheet.
    const std::string url = GetUrlForTSV(file->id.empty() ? files.spreadsheetId : file->id, file->gid);
    WebAnswer got = co_await global<Requester>().StartRequest(url, Requester::Access::Authorized, std::move(progress));
    // An HTML page, beginning with "<!DOCTYPE", can come with a good status; saving it would
    // overwrite the table.
    if (got.IsGood() && got.body.starts_with("<!")) got = {.problem = "the server sent a page, not a table"};
    try {
        if (got.IsGood()) SaveTSV(internalName, got.body);
    } catch (const std::exception& error) {
        got = {.problem = error.what()};
    }
    file = files.tsvs.Find(internalName);  // the list may have changed in the meantime
    if (file) file->status = got.IsGood() ? FileUpdateStatus::Ready : FileUpdateStatus::Error;
    answer.Give(std::move(got));
}

// The text is written even if the sheet has left the list, which happens when it is removed during
// a download.
void TSVManager::SaveTSV(const std::string& internalName, const std::string& tsvText) {
    WriteAllText(GetTSVPath(internalName), tsvText);
    if (TSVFile* file = files.tsvs.Find(internalName)) file->modifiedDate = Date::Now();
}

std::optional<std::string> TSVManager::LoadTSVText(const std::string& internalName) const {
    if (!files.tsvs.Has(internalName)) return {};
    const auto kept = ReadAllText(GetTSVPath(internalName));
    return kept ? kept : global<Assets>().Read(BuiltinName(internalName));
}

std::optional<game::TSVData> TSVManager::LoadTSV(const std::string& internalName) const {
    const auto text = LoadTSVText(internalName);
    if (!text) return {};
    // Find can't fail here, as LoadTSVText gives a text only for sheets in the list.
    const int start = files.tsvs.Find(internalName)->descriptorRow;
    // descriptorRow counts from 1, so 0 or less falls back to the default; with 2, the numbers
    // passed on are 1 and 2.
    const int line = start < 1 ? TSVFile::DefaultDescriptorRowNumber : start;
    return game::TSVData::GetDataFromTSVText(*text, line - 1, line, internalName, game::TSVData::Dialect::Sheet);
}

// Compares the paths part by part and goes on only if the program's folder is the beginning of the
// tables' path: /a/b lets /a/b/tables through, but not /a/c. Both are made canonical first, so
// that ".." or a link can't hide where the tables really are.
void TSVManager::ClearCache() {
    const paths::path own = paths::weakly_canonical(global<Device>().folder),
                      tables = paths::weakly_canonical(ExternalPath(""));
    if (std::ranges::mismatch(own, tables).in1 != own.end()) return;
    // With this, a folder that doesn't exist gives an empty loop and no exception.
    std::error_code isMissing;
    for (const auto& entry : paths::directory_iterator(tables, isMissing))  // also tables that have left the list
        if (entry.path().extension() == ".txt") paths::remove(entry.path());
    // Brings statuses and times in line with the deleted files; changes to the list that weren't
    // saved are lost.
    Load();
}

}
