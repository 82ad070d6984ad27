#include "game/hunt/Hint.h"

#include "game/content/StringManager.h"
#include "game/foundation/Lists.h"

#include "engine/canvas/Label.h"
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
    std::vector<int> others;
    for (int number = 0; number < hintCount; ++number)
        if (number != last && StringManager::Has(TextId(number))) others.push_back(number);
    if (others.empty() || !hint) return;
    last = GetRandom(others);
    hint->SetText(StringManager::Get(TextId(last)));
}

DESCRIBE(Hint, Component) { FIELDS(hint); }

}
