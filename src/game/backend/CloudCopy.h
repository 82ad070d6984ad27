// How the saved state stands in an account's data: packed, and cut into pieces under "prefsKey_0" to "prefsKey_9".
// Earlier versions did not pack it.
#pragma once

#include "online/backend/Backend.h"

namespace game {

struct CloudCopy {
    online::Texts data;
    std::vector<std::string> keysToRemove;  // of a longer copy before

    static std::optional<CloudCopy> Of(const std::string& text);  // none when it is too long to be read back
    static std::vector<std::string> Keys();
    static std::optional<std::string> Join(const online::Texts& data);  // empty without a copy, none for a faulty one
};

}
