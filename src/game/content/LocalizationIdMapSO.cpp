#include "game/content/LocalizationIdMapSO.h"

#include "engine/core/Describe.h"
#include "game/content/StringManager.h"

namespace game {

DESCRIBE(LocalizationIdMapSO) { FIELDS(texts); }

StringData LocalizationIdMapSO::GetLocalizationData(int index) const {
    return StringManager::GetData((texts.begin() + index)->value);
}

std::optional<StringData> LocalizationIdMapSO::GetLocalizationData(const std::string& name) const {
    const std::string* id = texts.Find(name);
    return id ? std::optional(StringManager::GetData(*id)) : std::nullopt;
}

}
