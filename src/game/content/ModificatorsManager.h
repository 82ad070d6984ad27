// The tuning values: speeds, damages, prices, limits, by key. They stand in "Raw/modificators-" and the platform's
// name. A copy of a higher version that was brought into the program's folder takes their place.
//
// A key that no table has gives the caller's default and one line in the log.
#pragma once

#include <string_view>

namespace game {

struct ModificatorsManager {
    static int GetInt(std::string_view key, int defValue = 0);
    static float GetFloat(std::string_view key, float defValue = 0);
    static bool GetBool(std::string_view key);  // "YES" or "true"

    static bool TryLoadLocalConfig();  // looks for the copy; true when it is in use
};

}
