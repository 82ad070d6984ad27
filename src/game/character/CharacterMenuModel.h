// The hunter as he is dressed. All garments hang on one body; those that he wears are switched on.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/content/CharacterEqPart.h"

namespace game {

using namespace engine;

struct CharacterEquipmentContent;

class CharacterMenuModel : public Component {
public:
    void RefreshCurrentModel();                                                     // in what is worn
    void LoadPart(const CharacterEquipmentContent& viewed);                         // in place of what is worn there
    static Resource<Sprite> TakePicture(const CharacterEquipmentContent& garment);  // taken once for each garment
    DESCRIBED(CharacterMenuModel)

protected:
    void Created() override;

private:
    bool ShowOnly(CharacterEqPart part, int order);  // -1: nothing; false: he keeps on what he wears
    Ref<Object> FindModel(const std::string& name) const;

    Dictionary<CharacterEqPart, std::vector<CharacterEqPart>> hideOnPreview;  // what covers the part that is looked at
};

}
