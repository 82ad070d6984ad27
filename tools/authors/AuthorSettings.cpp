#include "authors/AuthorSettings.h"

#include "engine/core/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Saved.h"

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
    if (!settings) Restore(settings.emplace(), global<Assets>().Read("authors.json").value_or("{}"));
    return *settings;
}

}
