// A small screen, a few shapes, and questions about the picture.
#pragma once

#include "WholeEngine.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/program/Device.h"

#include <algorithm>

namespace tests {

class PictureTest : public WholeEngine {
protected:
    PictureTest() {
        global<Device>().width = 64;
        global<Device>().height = 36;
        global<Screen>().isWatched = true;
    }

    // A flat square that gives its own light and shows its front to the side that `turn` turns from -z.
    static Ref<MeshRenderer> Square(Colour colour, Vec3 at, float size = 1, Vec3 turn = {}) {
        const auto mesh = std::make_shared<Mesh>();
        const float half = size / 2;
        mesh->positions = {{-half, -half, 0}, {-half, half, 0}, {half, half, 0}, {half, -half, 0}};
        mesh->normals.assign(4, {0, 0, -1});
        mesh->colours.assign(4, colour);
        mesh->places = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        mesh->indices = {0, 1, 2, 0, 2, 3};
        mesh->parts = {{0, 6, "plain"}};
        mesh->Changed();
        const Ref<Object> object = NewObject("square");
        object->at = at;
        object->SetEuler(turn);
        const auto renderer = object->Add<MeshRenderer>();
        renderer->mesh = mesh;
        renderer->OwnMaterial().values.Set("glow", 1.0f);
        return renderer;
    }

    static Ref<Camera> MakeCamera(Vec3 at = {0, 0, -2}) {
        const Ref<Object> object = NewObject("camera");
        object->at = at;
        const auto camera = object->Add<Camera>();
        camera->clear = Camera::Clear::Colour;
        return camera;
    }

    // The strongest parts of a colour: "r", "rg", "" for black.
    static std::string HueAt(const Pixels& pixels, int x, int y) {
        const unsigned char* at = pixels.At(x, y);
        const int most = std::max({at[0], at[1], at[2]});
        std::string hue;
        for (int i = 0; i < 3; ++i)
            if (most > 20 && at[i] * 4 > most * 3) hue += "rgb"[i];
        return hue;
    }
};

}
