/*
 * Take hands out an empty picture at once and queues an order to fill it. Frame serves at most one
 * order at a time, from the front: it builds the place, renders it large into a shared target,
 * removes the place and shrinks the result into the picture.
 */
#include "game/audiovisual/ModelPictures.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/draw/Screen.h"
#include "game/audiovisual/SceneLUT.h"

namespace game {

DESCRIBE(ModelPictures, Component) {}

namespace {

// In the model's own colours: the level around it may be red from a defeat, or seen by its heat.
void RenderUncoloured(Camera& camera) {
    auto& shared = global<GlobalShaderValues>();
    // The whole set is copied and put back after the render, so the level gets its own look again.
    const GlobalShaderValues levels = shared;
    if (shared.Find("_LutTex")) shared.Set("_LutTex", SceneLUT::Unchanged());
    shared.Switch("INFRA_ON", false);
    camera.Render(true);
    shared = levels;
}

}

Resource<Texture> ModelPictures::Take(MakePlace makePlace, int width, int height) {
    constexpr unsigned untilPageStands = 4;  // frames
    const Resource<Texture> picture = Texture::MakeTarget(width, height, false);
    if (const auto pictures = Instance())
        pictures->orders.push_back({std::move(makePlace), picture, global<Clock>().frame + untilPageStands});
    return picture;
}

void ModelPictures::Frame() {
    if (orders.empty()) {
        // The large target is let go once nobody waits.
        drawn = nullptr;
        return;
    }
    if (global<Clock>().frame < orders.front().firstFrame) return;
    Order order = std::move(orders.front());
    orders.pop_front();
    // Four drawn pixels make one: a picture of 256 by 128 is drawn at 512 by 256.
    const int width = 2 * order.picture->Width(), height = 2 * order.picture->Height();  // for smooth edges
    if (!drawn || drawn->Width() != width || drawn->Height() != height)
        drawn = Texture::MakeTarget(width, height, true, 1);
    const Ref<Object> place = order.makePlace();
    const Ref<Camera> camera = place->FindChild("Camera")->Get<Camera>();
    camera->target = drawn;
    RenderUncoloured(*camera);
    place->SetActive(false);
    place->Destroy();
    // The order goes back to the front and holds up those behind it. Its place is already gone, so
    // makePlace must bear being called again.
    if (!global<Screen>().IsComplete()) {
        constexpr unsigned soon = 5;  // frames
        order.firstFrame = global<Clock>().frame + soon;
        return orders.push_front(std::move(order));
    }
    Material half;
    half.shader = "shrink";
    half.values.Set("picture", drawn);
    FillPicture(order.picture, half);
}

}
