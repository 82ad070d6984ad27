// How the saved state stands in an account's data: its text as the device keeps it, in pieces of 10,000 letters under
// "prefsKey_0" to "prefsKey_9". One that is too long for them is packed.
#pragma once

#include "online/backend/Backend.h"

namespace game {

struct CloudCopy {
    static constexpr const char* marksKey = "prefsMarks";  // beside it: what it goes on from

    online::Texts data;
    std::vector<std::string> keysToRemove;  // of a longer copy before

    static std::optional<CloudCopy> Of(const std::string& text);  // none when it is too long even so
    static std::vector<std::string> Keys();
    static std::optional<std::string> Join(const online::Texts& data);  // empty without a copy, none for a faulty one
};

}
