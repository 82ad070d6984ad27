// Where the authors' tools find their servers: what stands in authors.json, in the folder that the program works in.
#pragma once

#include "engine/core/Type.h"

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

}
