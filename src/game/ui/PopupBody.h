// What stands between a popup's header and its buttons. Texts and pictures are addressed by their place in its lists.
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

    static Ref<PopupBody> Create(int id, const Ref<Object>& parent);  // Prefabs/Popup/Templates/BodyTemplate<id>

    void SetBodyLabel(int id, const StringData& textData);
    void SetBodyColor(int id, const Colour& colour);
    void HideBodyLabel(int id);
    Ref<StringLabelTMP> GetBodyLabel(int id) const;
    void SetBodyImage(int id, const Resource<Sprite>& sprite);
    void SetBodyRawImage(int id, const Resource<Texture>& texture);
    DESCRIBED(PopupBody)
};

}
