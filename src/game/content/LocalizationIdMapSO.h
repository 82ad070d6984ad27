// Names with text ids, as a file in assets/data: a screen turns a perk type or a quality into its text by name or by
// place.
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/Type.h"
#include "game/content/StringData.h"

#include <optional>

namespace game {

using namespace engine;

struct LocalizationIdMapSO {
    Dictionary<std::string, std::string> texts;

    StringData GetLocalizationData(int index) const;
    std::optional<StringData> GetLocalizationData(const std::string& name) const;
    DESCRIBED(LocalizationIdMapSO)
};

}
