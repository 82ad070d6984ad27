/*
 * Puts a random translated hint on the label and remembers its number globally, so that the next
 * screen can show a different one.
 */
#include "game/hunt/Hint.h"

#include "game/content/StringManager.h"
#include "game/foundation/Lists.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

constexpr int hintCount = 82;

struct LastHint {
    int number = -1;
};

std::string TextId(int number) { return "hint_" + std::to_string(number); }

}

void Hint::RandomHint() {
    int& last = global<LastHint>().number;
    std::vector<int> hints;
    for (int number = 0; number < hintCount; ++number)
        if (StringManager::IsTranslated(TextId(number))) hints.push_back(number);
    if (hints.empty() || !hint) return;
    // With hints 4 and 9 and 4 shown last, 9 follows. A single hint is kept and repeats.
    if (hints.size() > 1) std::erase(hints, last);
    last = GetRandom(hints);
    hint->RefreshWithId(TextId(last));
}

DESCRIBE(Hint, Component) { FIELDS(hint); }

}
