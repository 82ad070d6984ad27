// Names with text ids, as a file in assets/data: a screen turns a perk type or a quality into its text by name or by
// place.
#include "engine/core/Describe.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Type.h"
#include "game/content/StringData.h"
#include "game/content/StringManager.h"
#include <optional>

namespace game {

using namespace engine;

struct LocalizationIdMapSO {
    Dictionary<std::string, std::string> texts;

    StringData GetLocalizationData(int index) const;
    std::optional<StringData> GetLocalizationData(const std::string& name) const;
    DESCRIBED(LocalizationIdMapSO)
};

DESCRIBE(LocalizationIdMapSO) { FIELDS(texts); }

StringData LocalizationIdMapSO::GetLocalizationData(int index) const {
    return StringManager::GetData((texts.begin() + index)->value);
}

std::optional<StringData> LocalizationIdMapSO::GetLocalizationData(const std::string& name) const {
    const std::string* id = texts.Find(name);
    return id ? std::optional(StringManager::GetData(*id)) : std::nullopt;
}

}
