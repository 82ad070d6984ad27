#include "game/ui/PopupBody.h"

#include "engine/core/Describe.h"
#include "game/foundation/Lists.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(PopupBody, Component) { FIELDS(labels, images, rawImages); }

Ref<PopupBody> PopupBody::Create(int id, const Ref<Object>& parent) {
    const Ref<Object> original =
        global<Scenes>().FindTemplate("Prefabs/Popup/Templates/BodyTemplate" + std::to_string(id));
    return original ? Copy(original, parent)->Get<PopupBody>() : nullptr;
}

Ref<StringLabelTMP> PopupBody::GetBodyLabel(int id) const { return At(labels, id); }

void PopupBody::SetBodyLabel(int id, const StringData& textData) {
    if (const auto label = At(labels, id)) label->RefreshText(textData);
}
void PopupBody::SetBodyColor(int id, const Colour& colour) {
    if (const auto label = At(labels, id)) label->SetColor(colour);
}
void PopupBody::HideBodyLabel(int id) {
    if (const auto label = At(labels, id)) label->Hide();
}
void PopupBody::SetBodyImage(int id, const Resource<Sprite>& sprite) {
    if (const auto image = At(images, id)) image->SetSprite(sprite);
}
void PopupBody::SetBodyRawImage(int id, const Resource<Texture>& texture) {
    if (const auto image = At(rawImages, id)) image->SetTexture(texture);
}

}
