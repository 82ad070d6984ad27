#include "game/tutorial/Hint.h"

#include "game/foundation/Lists.h"
#include "game/ui/StringManager.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

constexpr int hintCount = 82;

struct LastHint {
    int number = -1;
};

}

void Hint::RandomHint() {
    std::vector<int> known;
    int& last = global<LastHint>().number;
    for (int number = first; number < hintCount; ++number)
        if (number != last && StringManager::Has("hint_" + std::to_string(number))) known.push_back(number);
    if (known.empty() || !hint) return;
    last = GetRandom(known);
    hint->SetText(StringManager::Get("hint_" + std::to_string(last)));
}

DESCRIBE(Hint, Component) { FIELDS(hint, first); }

}
