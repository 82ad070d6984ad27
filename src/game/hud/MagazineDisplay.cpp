#include "game/hud/MagazineDisplay.h"

#include "game/foundation/Lists.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

void MagazineDisplay::Show(int left, int clipSize) {
    if (!round) return;
    const int shown = std::min(clipSize, mostPictures);
    const int lit = clipSize > 0 ? (left * shown + clipSize - 1) / clipSize : 0;
    round->Owner().SetActive(false);
    for (int i = 0; i < std::max(shown, int(rounds.size())); ++i) {
        const Ref<Image> picture = GetOrCreate(rounds, i, round, round->Owner().Parent());
        picture->Owner().SetActive(i < shown);
        picture->SetColour(i < lit ? full : empty);
    }
    if (!amount) return;
    amount->Owner().SetActive(clipSize > mostPictures);
    amount->SetText(std::to_string(left));
}

DESCRIBE(MagazineDisplay, Component) { FIELDS(round, amount, full, empty, mostPictures); }

}
