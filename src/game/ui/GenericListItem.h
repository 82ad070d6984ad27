// A row whose texts and pictures are addressed by their place in the template's lists.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/StringData.h"
#include "game/ui/BaseItem.h"

namespace game {

class StringLabelTMP;

class GenericListItem : public BaseItem {
public:
    std::vector<Ref<StringLabelTMP>> labels;
    std::vector<Ref<Image>> images;

    void SetLabel(int index, const StringData& text);
    void SetLabelColor(int index, const Colour& colour);
    void SetTextsColor(const Colour& colour);
    void SetImage(int index, const Resource<Sprite>& sprite);
    void HideImage(int index);
    void SetImageColor(int index, const Colour& colour);
    DESCRIBED(GenericListItem)
};

}
