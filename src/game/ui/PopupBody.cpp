/*
 * Finds a body's labels and pictures by the names of the objects they sit on, and hands text,
 * colour or picture on to them. Each setter goes through the same lookup and does nothing when the
 * name isn't found, so one caller can serve bodies with different parts.
 */
#include "game/ui/PopupBody.h"

#include "engine/core/Describe.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(PopupBody, Component) { FIELDS(labels, images, rawImages); }

namespace {

// When two objects share a name the first in the list wins. Entries must not be null, since the
// owner of each is read without a test.
template<class T> Ref<T> Named(const std::vector<Ref<T>>& parts, std::string_view name) {
    const auto found = std::ranges::find_if(parts, [&](const Ref<T>& part) { return part->Owner().name == name; });
    return found == parts.end() ? nullptr : *found;
}

}

// Null when there is no such template; nothing is copied then.
Ref<PopupBody> PopupBody::Create(const std::string& name, const Ref<Object>& parent) {
    const Ref<Object> original = global<Scenes>().FindTemplate("Prefabs/Popup/Templates/" + name);
    return original ? Copy(original, parent)->Get<PopupBody>() : nullptr;
}

Ref<StringLabelTMP> PopupBody::GetBodyLabel(std::string_view name) const { return Named(labels, name); }

void PopupBody::SetBodyLabel(std::string_view name, const StringData& textData) {
    if (const auto label = Named(labels, name)) label->RefreshText(textData);
}
void PopupBody::SetBodyColor(std::string_view name, const Colour& colour) {
    if (const auto label = Named(labels, name)) label->SetColor(colour);
}
void PopupBody::HideBodyLabel(std::string_view name) {
    if (const auto label = Named(labels, name)) label->Hide();
}
void PopupBody::SetBodyImage(std::string_view name, const Resource<Sprite>& sprite) {
    if (const auto image = Named(images, name)) image->SetSprite(sprite);
}
void PopupBody::SetBodyRawImage(std::string_view name, const Resource<Texture>& texture) {
    if (const auto image = Named(rawImages, name)) image->SetTexture(texture);
}

}
