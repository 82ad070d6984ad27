// The sheets that authors keep in online spreadsheets: what stands in tsvcfg.json.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Type.h"

namespace authors {

using namespace engine;

enum class FileUpdateStatus { Ready, Queued, Working, Error, Missing };
ENUM_NAMES(FileUpdateStatus, Ready, Queued, Working, Error, Missing)

struct TSVFile {
    static constexpr int DefaultDescriptorRowNumber = 2;

    std::string displayName, internalName, category;
    std::string id, gid;  // of the spreadsheet, the list's when empty; and of the sheet in it
    int descriptorRow = DefaultDescriptorRowNumber;  // the line with the columns' names, from 1

    // While the program runs.
    std::optional<Date> modifiedDate;
    FileUpdateStatus status = FileUpdateStatus::Ready;

    std::string Text() const;  // for logs
    DESCRIBED(TSVFile)
};

struct TSVFileList {
    std::string editorTSVStorageOverride, externalTSVStorageOverride, spreadsheetId;
    Dictionary<std::string, TSVFile> tsvs;  // by internal name

    void Add(TSVFile file) { tsvs[file.internalName] = std::move(file); }
    static TSVFileList FromJson(std::string_view json);  // throws when it is none
    DESCRIBED(TSVFileList)
};

}
