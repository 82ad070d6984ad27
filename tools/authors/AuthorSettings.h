// Where the authors' tools find their servers, and files of theirs. All paths lie in the folder that the program works
// in, where authors.json holds the settings.
#pragma once

#include "engine/core/Type.h"

#include <optional>

namespace authors {

using namespace engine;

struct AuthorSettings {
    std::string sheetServer, tokenServer;    // "https://..."
    std::string defaultDocument;             // the spreadsheet of a new list
    std::string keyPassword;                 // of the service account's key file
    std::string tables = "TSV";              // the folder for tables and their list
    std::string tuningAddress, tuningSheet;  // the published sheet of tuning values; {0} stands for the sheet's number
    std::string bundleConfig;                // the address of the newest list of bundles

    static const AuthorSettings& Get();  // read once
    DESCRIBED(AuthorSettings)
};

std::string InFolder(const std::string& file);  // as seen from the program's folder

std::optional<std::string> ReadAllText(const std::string& path);      // none when there is no such file
void WriteAllText(const std::string& path, const std::string& text);  // with the folders that it needs; throws
void RequireFileName(const std::string& name);  // throws for one that would lead elsewhere: it came from outside

}
