/*
 * Finds a sprite by place or by name and takes the default for what is missing. Both look-ups end
 * in Read, which makes an empty resource of an empty name.
 */
#include "game/content/SpriteReferencerSO.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(SpriteReferencerSO) { FIELDS(sprites, defaultSprite); }

namespace {

Resource<Sprite> Read(const std::string& name) { return name.empty() ? Resource<Sprite>() : Resource<Sprite>(name); }

}

Resource<Sprite> SpriteReferencerSO::GetSprite(int index) const {
    // The bounds are tested before the iterator moves, so a negative or too large index ends at
    // the default, as does an empty entry.
    const bool isThere = index >= 0 && index < sprites.Count() && !(sprites.begin() + index)->value.empty();
    return Read(isThere ? (sprites.begin() + index)->value : defaultSprite);
}

Resource<Sprite> SpriteReferencerSO::GetSprite(const std::string& name) const {
    const std::string* found = sprites.Find(name);
    return Read(found ? *found : defaultSprite);
}

}
