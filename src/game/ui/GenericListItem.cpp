/*
 * Writes texts, pictures and colours into a row by index. Where At finds nothing the call does
 * nothing, so a template may hold fewer labels or images than its caller fills.
 */
#include "game/ui/GenericListItem.h"

#include "engine/core/Describe.h"
#include "game/foundation/Lists.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(GenericListItem, BaseItem) { FIELDS(labels, images); }

void GenericListItem::SetLabel(int index, const StringData& text) {
    if (const auto label = At(labels, index)) label->RefreshText(text);
}
void GenericListItem::SetLabelColor(int index, const Colour& colour) {
    if (const auto label = At(labels, index)) label->SetColor(colour);
}
void GenericListItem::SetTextsColor(const Colour& colour) {
    // Goes through the list without At, so empty entries are skipped here.
    for (const Ref<StringLabelTMP>& label : labels)
        if (label) label->SetColor(colour);
}
void GenericListItem::SetImage(int index, const Resource<Sprite>& sprite) {
    const auto image = At(images, index);
    if (!image) return;
    image->SetSprite(sprite);
    // An empty sprite leaves the enabled state as it was: a hidden image stays hidden.
    if (sprite) image->SetEnabled(true);  // an earlier use of the row may have hidden it
}
void GenericListItem::SetImageColor(int index, const Colour& colour) {
    if (const auto image = At(images, index)) image->SetColour(colour);
}
void GenericListItem::HideImage(int index) {
    // The sprite stays set; only the drawing is switched off.
    if (const auto image = At(images, index)) image->SetEnabled(false);
}

}
