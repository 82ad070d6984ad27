#include "game/audiovisual/ModelPictures.h"

#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"

namespace game {

DESCRIBE(ModelPictures, Component) {}

Resource<Texture> ModelPictures::Take(const Ref<Object>& place, int width, int height) {
    const Resource<Texture> picture = Texture::MakeTarget(width, height);
    place->FindChild("Camera")->Get<Camera>()->target = picture;
    place->SetActive(false);  // all stand at one place
    places.push_back(place);
    if (lastTaken != global<Clock>().frame) TakeNext();
    return picture;
}

void ModelPictures::Frame() {
    if (!places.empty()) TakeNext();
}

void ModelPictures::TakeNext() {
    const Ref<Object> place = places.front();
    places.pop_front();
    if (!place) return;  // it went with its scene
    lastTaken = global<Clock>().frame;
    place->SetActive(true);
    const Ref<Camera> camera = place->FindChild("Camera")->Get<Camera>();
    camera->Render();
    camera->target->FinishDrawing();
    place->SetActive(false);
    place->Destroy();
}

}
