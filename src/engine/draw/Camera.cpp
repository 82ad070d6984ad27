#include "engine/draw/DrawList.h"

#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/draw/EarlyShaders.h"
#include "engine/draw/FillScreen.h"
#include "engine/draw/Screen.h"
#include "engine/draw/ShadowMap.h"
#include "engine/draw/Surroundings.h"
#include "engine/draw/TextureCard.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

DESCRIBE(Camera, Component) {
    FIELDS(order, mask, fieldOfView, nearPlane, farPlane, flatHeight, clear, colour, edgeColour, target, passes,
           replacement);
    OPERATIONS(Render);
}

void Camera::TreeChanged() { Drawn::Keep(global<Drawn>().cameras, *this, isListed); }

Ref<Camera> Camera::Main() {
    const std::vector<Camera*>& cameras = global<Drawn>().cameras;
    for (Camera* camera : cameras)
        if (camera->Owner().name == "MainCamera") return camera;
    for (Camera* camera : cameras)
        if (!camera->target) return camera;
    return {};
}

Vec2 Camera::Size() const {
    if (target) return {float(target->Width()), float(target->Height())};
    const Device& device = global<Device>();
    return {float(device.width), float(device.height)};
}

// Half the height of what it sees a metre before it.
static float Upwards(const Camera& camera) { return std::tan(camera.fieldOfView * std::numbers::pi_v<float> / 360); }

Matrix Camera::View() const { return Matrix::Placed(Owner().Position(), Owner().Rotation(), {1, 1, 1}).Inverse(); }

Matrix Camera::Projection() const {
    const Vec2 size = Size();
    const float depth = farPlane - nearPlane, middle = farPlane + nearPlane;
    if (flatHeight > 0) {
        const float high = 2 / flatHeight;
        return Matrix::Placed({0, 0, -middle / depth}, {}, {high * size.y / size.x, high, 2 / depth});
    }
    const float high = 1 / Upwards(*this);
    return {{high * size.y / size.x, 0, 0, 0, 0, high, 0, 0, 0, 0, middle / depth, 1, 0, 0,
             -2 * farPlane * nearPlane / depth, 0}};
}

Vec3 Camera::ToScreen(Vec3 point) const {
    const Vec3 seen = View().Point(point);
    const Vec2 size = Size();
    const float height = flatHeight > 0 ? flatHeight : 2 * Upwards(*this) * (seen.z == 0 ? 1e-6f : seen.z);
    return {size.x / 2 + seen.x / height * size.y, size.y / 2 + seen.y / height * size.y, seen.z};
}

Vec3 Camera::ToWorld(Vec3 screen) const {
    const Vec2 size = Size();
    const float pixel = (flatHeight > 0 ? flatHeight : 2 * Upwards(*this) * screen.z) / size.y;
    const Vec3 seen{(screen.x - size.x / 2) * pixel, (screen.y - size.y / 2) * pixel, screen.z};
    return Owner().Position() + Owner().Rotation() * seen;
}

Ray Camera::ToRay(Vec2 screen) const {
    if (flatHeight > 0) return {ToWorld({screen.x, screen.y, 0}), Owner().Forward()};
    const Vec3 eye = Owner().Position();
    return {eye, Normalized(ToWorld({screen.x, screen.y, 1}) - eye)};
}

bool Camera::Sees(const Box& box) const { return Frustum(*this).Holds(box); }

namespace {

void Empty(const Camera& camera) {
    const Colour colour = camera.colour, edge = camera.edgeColour;
    glDepthMask(GL_TRUE);
    if (camera.clear != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
    if (camera.clear != Camera::Clear::Colour) return;
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
    if (edge.a <= 0) return;
    ShaderValues values;
    values.Set("middle", colour);
    values.Set("corners", edge);
    FillScreen(Where::Behind, "backdrop", values, Upwards(camera));
}

}

// How far ahead the last of them ends.
static float FarthestOf(const std::vector<Renderer*>& seen, const Object& eye) {
    const Vec3 ahead = eye.Forward();
    float farthest = 0;
    for (Renderer* renderer : seen) {
        const Box box = renderer->WorldBounds();
        const Vec3 end{ahead.x > 0 ? box.high.x : box.low.x, ahead.y > 0 ? box.high.y : box.low.y,
                       ahead.z > 0 ? box.high.z : box.low.z};
        farthest = std::max(farthest, Dot(end - eye.Position(), ahead));
    }
    return farthest;
}

void Camera::Render() {
    if (global<Screen>().isWatched) Draw();
    TellRendered();
}

void Camera::TellRendered() const {
    const auto& components = Owner().Components();
    for (std::size_t i = 0; i < components.size(); ++i)
        if (components[i]->IsAlive()) World::TellCameraRendered(*components[i]);
}

namespace {

// A rifle at hand has a shadow map of its own: the world's then serves the camera of its scope too.
struct ShadowMapAtHand : ShadowMap {};

// None when nothing has a shadow.
ShadowMap* ShadowMapOf(const Camera& camera, const std::vector<Renderer*>& seen) {
    const auto& suns = global<Drawn>().suns;
    if (suns.empty() || !suns.front()->castsShadows || seen.empty()) return nullptr;
    const bool isAtHand = FarthestOf(seen, camera.Owner()) < ShadowMap::close;
    return isAtHand ? &global<ShadowMapAtHand>() : &global<ShadowMap>();
}

void DrawShadowsOn(ShadowMap& map, const Camera& camera, const std::vector<Renderer*>& seen) {
    Surroundings(camera, nullptr).Use();  // leaves sway by the present time
    map.Draw(camera, *global<Drawn>().suns.front(), FarthestOf(seen, camera.Owner()));
}

void PrepareCard() {
    global<Window>().Card();
    glFrontFace(GL_CW);  // seen from outside, corners run clockwise
    glDepthFunc(GL_LEQUAL);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// What is drawn next reaches only the part of the picture that is looked at.
void LimitTo(Vec2 part, const Texture& picture) {
    const auto start = [](int size, float shown) { return int(std::floor(float(size) * (1 - shown) / 2)); };
    const int x = start(picture.Width(), part.x), y = start(picture.Height(), part.y);
    glScissor(x, y, picture.Width() - 2 * x, picture.Height() - 2 * y);
    glEnable(GL_SCISSOR_TEST);
}

}

struct BeforePass {
    Resource<Texture> picture;
};

// Draws the picture anew by what it showed before.
static void Pass(const Resource<Texture>& picture, const Material& pass, float upwards) {
    Resource<Texture>& before = global<BeforePass>().picture;
    FitTarget(before, picture->Width(), picture->Height(), true, picture->card->samples);
    std::swap(*before->card, *picture->card);
    ShaderValues values = pass.values;
    values.Set("picture", before);
    picture->card->DrawInto();
    FillScreen(Where::InFront, pass.shader, values, upwards);
}

void Camera::DrawShadows() const {
    const std::vector<Renderer*> seen = Visibility::FindSeen(*this);
    ShadowMap* const map = ShadowMapOf(*this, seen);
    if (!map || map->readyFor) return;
    PrepareCard();
    DrawShadowsOn(*map, *this, seen);
    map->readyFor = this;
}

void Camera::Draw() const {
    const std::vector<Renderer*> seen = Visibility::FindSeen(*this);
    const Resource<Texture> picture = target ? target : global<Screen>().View();
    PrepareCard();
    ShadowMap* const shadow = ShadowMapOf(*this, seen);
    if (shadow) {
        const bool isReady = std::exchange(shadow->readyFor, nullptr) == this;
        if (!isReady && !shadow->Serves(*this, *global<Drawn>().suns.front())) DrawShadowsOn(*shadow, *this, seen);
        shadow->Use();
    }
    picture->card->DrawInto();
    const Vec2 part = Visibility::ShownPart(*this);
    LimitTo(part, *picture);
    Surroundings(*this, shadow).Use();
    Empty(*this);

    DrawList list({.toScreen = Projection() * View(),
                   .eye = Owner().Position(),
                   .right = Owner().Right(),
                   .up = Owner().Up(),
                   .ahead = Owner().Forward(),
                   .replacement = replacement,
                   .size = {float(picture->Width()), float(picture->Height())},
                   .shown = part});
    const Frustum shown(list.view.ToShown());
    for (Renderer* renderer : seen)
        if (shown.Holds(renderer->WorldBounds())) renderer->Draw(list);
    bool& mayLeaveOut = global<EarlyShaders>().mayLeaveOut;
    mayLeaveOut = !target || global<Screen>().isPreparing;
    list.DrawSolids();
    if (clear == Clear::Sky) FillScreen(Where::Behind, "sky", {}, Upwards(*this));
    list.DrawSeeThrough();
    mayLeaveOut = false;
    global<Painters>().inCamera.Raise(*this);
    glDisable(GL_SCISSOR_TEST);
    for (const Resource<Material>& pass : passes)
        if (pass) Pass(picture, *pass, Upwards(*this));
}

}
