/*
 * Draws the magazine as a row of pictures, or as a single picture with a number when the clip is
 * larger than mostPictures.
 */
#include "game/hud/MagazineDisplay.h"

#include "game/foundation/Lists.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

void MagazineDisplay::Show(int left, int clipSize) {
    if (!round) return;
    const bool isCounted = clipSize > mostPictures;
    const int shown = isCounted ? 1 : clipSize;
    round->Owner().SetActive(false);
    // Runs over the older pictures too, so that those of a larger clip are hidden. A clip of 3
    // with 2 left shows two full and one empty.
    for (int i = 0; i < std::max(shown, int(rounds.size())); ++i) {
        const Ref<Image> picture = GetOrCreate(rounds, i, round, round->Owner().Parent());
        picture->Owner().SetActive(i < shown);
        picture->SetColour(i < left ? full : empty);
    }
    if (!amount) return;
    amount->Owner().SetActive(isCounted);
    amount->SetText(std::to_string(left));
}

DESCRIBE(MagazineDisplay, Component) { FIELDS(round, amount, full, empty, mostPictures); }

}
