// A row of a list: its texts and pictures are addressed by their place in the template's lists.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/ui/IHideable.h"
#include "game/ui/StringData.h"

namespace game {

using namespace engine;

class StringLabelTMP;
class UIButton;

class ListItem : public Component, public IHideable {
public:
    int id = 0;  // what it stands for: its owner's affair
    Ref<UIButton> button;
    std::vector<Ref<StringLabelTMP>> labels;
    std::vector<Ref<Image>> images;
    Ref<Object> chosenMark;  // active while it is selected

    void SetLabel(int index, const StringData& text);
    void SetLabelColor(int index, const Colour& colour);
    void SetImage(int index, const Resource<Sprite>& sprite);
    void SetImageColor(int index, const Colour& colour);
    void SetOnClick(Callback<int> action);  // with its id
    void SetSelected(bool isSelected);
    void Show() override { Owner().SetActive(true); }
    void Hide() override { Owner().SetActive(false); }
    DESCRIBED(ListItem)
};

}
