/*
 * Passes texts, sprites and colours on to the parts at the given index, and reports clicks with
 * the row's id. An index out of range throws, as at() checks it.
 */
#include "game/ui/ListItem.h"

#include "engine/core/Describe.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(ListItem, Component) { FIELDS(button, labels, images, chosenMark); }

void ListItem::SetLabel(int index, const StringData& text) { labels.at(std::size_t(index))->RefreshText(text); }
void ListItem::SetLabelColor(int index, const Colour& colour) { labels.at(std::size_t(index))->SetColor(colour); }
void ListItem::SetImage(int index, const Resource<Sprite>& sprite) { images.at(std::size_t(index))->SetSprite(sprite); }
void ListItem::SetImageColor(int index, const Colour& colour) { images.at(std::size_t(index))->SetColour(colour); }

void ListItem::SetOnClick(Callback<int> action) {
    // A row used again would otherwise run its former action too.
    button->RemoveAllListeners();
    // `id` is read at the click, so it may be set after this call.
    button->AddListener({this, [this, action = std::move(action)] { action(id); }});
}

void ListItem::SetSelected(bool isSelected) {
    if (chosenMark) chosenMark->SetActive(isSelected);
}

}
