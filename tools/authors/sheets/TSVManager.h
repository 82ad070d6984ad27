// Brings sheets of online spreadsheets as tab-separated texts, and keeps them beside their list, tsvcfg.json.
#pragma once

#include "authors/sheets/TSVFileList.h"
#include "engine/web/Web.h"
#include "game/content/TSVData.h"

namespace authors {

class TSVManager {
public:
    TSVFileList files;

    void Load();  // a new list when there is none
    void Save() const;
    void AddTSVDefinition(TSVFile file);  // nothing when there is one of its name
    void RemoveTSVDefinition(const std::string& internalName);
    // Their names, as the list has them; those without a category come last.
    Dictionary<std::string, std::vector<std::string>> FilesByCategory() const;

    Answer<WebAnswer> DownloadTSV(const std::string& internalName, std::shared_ptr<WebProgress> progress = nullptr);
    void SaveTSV(const std::string& internalName, const std::string& tsvText);
    std::optional<std::string>
    LoadTSVText(const std::string& internalName) const;  // else the one that comes with the game
    std::optional<game::TSVData> LoadTSV(const std::string& internalName) const;
    void ClearCache();  // the tables, not their list; never outside the program's folder

    static std::string GetUrlForTSV(const std::string& id, const std::string& gid);
    static std::string GetTSVPath(const std::string& internalName);

private:
    void RefreshFileTimes();
    Sequence Download(Answer<WebAnswer> answer, std::string internalName, std::shared_ptr<WebProgress> progress);
};

}
