// The rounds of the magazine, one picture each; of large magazines their number.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Image;
class Label;
}

namespace game {

class MagazineDisplay : public Component {
public:
    void Show(int left, int clipSize);
    DESCRIBED(MagazineDisplay)

private:
    Ref<Image> round;  // copied for each
    Ref<Label> amount;
    Colour full, empty;
    int mostPictures = 5;
    std::vector<Ref<Image>> rounds;
};

}
