#include "authors/AuthorSettings.h"

#include "authors/FileHelper.h"
#include "engine/core/Assets.h"
#include "engine/core/Describe.h"

namespace authors {

DESCRIBE(AuthorSettings) {
    FIELDS(sheetServer, tokenServer, defaultDocument, keyPassword, tables, tuningAddress, tuningSheet, bundleConfig);
}

namespace {

struct Kept {
    std::optional<AuthorSettings> settings;
};

}

const AuthorSettings& AuthorSettings::Get() {
    auto& settings = global<Kept>().settings;
    constexpr const char* file = "authors.json";
    if (!settings) settings = ReadRecord<AuthorSettings>(file, global<Assets>().Read(file).value_or("{}"));
    return *settings;
}

}
