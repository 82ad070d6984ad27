// What stands between a popup's header and its buttons. Its texts and pictures are addressed by the names of their
// objects; what a body lacks is passed over.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/StringData.h"

namespace game {

using namespace engine;

class StringLabelTMP;

class PopupBody : public Component {
public:
    std::vector<Ref<StringLabelTMP>> labels;
    std::vector<Ref<Image>> images;
    std::vector<Ref<RawImage>> rawImages;

    // From Prefabs/Popup/Templates/<name>.
    static Ref<PopupBody> Create(const std::string& name, const Ref<Object>& parent);

    void SetBodyLabel(std::string_view name, const StringData& textData);
    void SetBodyColor(std::string_view name, const Colour& colour);
    void HideBodyLabel(std::string_view name);
    Ref<StringLabelTMP> GetBodyLabel(std::string_view name) const;
    void SetBodyImage(std::string_view name, const Resource<Sprite>& sprite);
    void SetBodyRawImage(std::string_view name, const Resource<Texture>& texture);
    DESCRIBED(PopupBody)
};

}
