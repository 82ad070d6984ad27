#include "game/content/SpriteReferencerSO.h"

#include "engine/core/Describe.h"
#include "engine/draw/Texture.h"

namespace game {

DESCRIBE(SpriteReferencerSO) { FIELDS(sprites, defaultSprite); }
DESCRIBE(TextureReferencerSO) { FIELDS(textures); }

namespace {

template<class T> Resource<T> At(const Dictionary<std::string, Resource<T>>& all, int index) {
    return index >= 0 && index < all.Count() ? (all.begin() + index)->value : Resource<T>();
}

template<class T> Resource<T> Named(const Dictionary<std::string, Resource<T>>& all, const std::string& name) {
    const Resource<T>* found = all.Find(name);
    return found ? *found : Resource<T>();
}

}

Resource<Sprite> SpriteReferencerSO::GetSprite(int index) const {
    const auto found = At(sprites, index);
    return found ? found : defaultSprite;
}
Resource<Sprite> SpriteReferencerSO::GetSprite(const std::string& name) const {
    const auto found = Named(sprites, name);
    return found ? found : defaultSprite;
}

Resource<Texture> TextureReferencerSO::GetTexture(int index) const { return At(textures, index); }
Resource<Texture> TextureReferencerSO::GetTexture(const std::string& name) const { return Named(textures, name); }

}
