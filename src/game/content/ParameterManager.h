// Settings of the ads, the app rater and the achievements, which differ from platform to platform. Nothing changes them
// at run time.
#pragma once

#include "engine/core/Dictionary.h"

#include <string>
#include <string_view>

namespace game {

using namespace engine;

struct ParameterManager {
    static bool Has(std::string_view key);
    static std::string Get(std::string_view key);  // empty, with a line in the log, when there is none
    static bool GetBool(std::string_view key);     // "YES" or "true"
    static int GetInt(std::string_view key);       // 0 when it is no number
    static Dictionary<std::string, std::string> GetAll(std::string_view start);  // whose keys begin so
};

std::string GetCurrentPlatformString(const std::string& file);  // the name that such a file holds

}
