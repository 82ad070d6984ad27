// The colours and pictures that a number or a kind stands for, each kind in a file of its own in assets/data:
//
//     Catalogue<SpriteReferencerSO>("OrganIcons").GetSprite("HeartShot")
//     Catalogue<QualityColorsSO>("QualityColors").GetColor(Quality::Epic)
#pragma once

#include "engine/core/Data.h"
#include "game/content/ColorMapSO.h"
#include "game/content/SpriteReferencerSO.h"

namespace game {

template<class T> const T& Catalogue(const std::string& name) {  // an empty one when there is no such file
    static const T empty;
    const Data<T> catalogue(name);  // the engine keeps it
    return catalogue ? *catalogue : empty;
}

}
