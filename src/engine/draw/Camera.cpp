/*
 * Turns points between the world and the pixels of a camera's picture, builds the matrices for
 * drawing, and draws one picture on demand. Seen from the camera, x is right, y up and z ahead, in
 * metres. ToScreen and ToWorld undo each other and know the same two modes as Projection: flat
 * when flatHeight is above 0, else a perspective that rests on Upwards.
 */
#include "engine/draw/CameraPicture.h"

#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

DESCRIBE(Camera, Component) {
    FIELDS(order, mask, fieldOfView, nearPlane, farPlane, flatHeight, hasShadows, isBackdrop, clear, colour, edgeColour,
           target, passes, replacement);
    OPERATIONS(Render);
}

void Camera::TreeChanged() { Drawn::Keep(global<Drawn>().cameras, *this, isListed); }

Ref<Camera> Camera::Main() {
    const std::vector<Camera*>& cameras = global<Drawn>().cameras;
    // The name decides even when that camera draws into a target.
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

// Dividing by 360 halves the angle and turns it into radians at once: 90 degrees give the tangent
// of 45, which is 1.
float Camera::Upwards() const { return std::tan(fieldOfView * std::numbers::pi_v<float> / 360); }

Matrix Camera::View() const { return Matrix::Placed(Owner().Position(), Owner().Rotation(), {1, 1, 1}).Inverse(); }

Matrix Camera::Projection() const {
    const Vec2 size = Size();
    // In both modes depth runs from -1 at nearPlane to 1 at farPlane.
    const float depth = farPlane - nearPlane, middle = farPlane + nearPlane;
    if (flatHeight > 0) {
        const float high = 2 / flatHeight;
        return Matrix::Placed({0, 0, -middle / depth}, {}, {high * size.y / size.x, high, 2 / depth});
    }
    const float high = 1 / Upwards();
    return {{high * size.y / size.x, 0, 0, 0, 0, high, 0, 0, 0, 0, middle / depth, 1, 0, 0,
             -2 * farPlane * nearPlane / depth, 0}};
}

Vec3 Camera::ToScreen(Vec3 point) const {
    const Vec3 seen = View().Point(point);
    const Vec2 size = Size();
    // The metres that the picture's height covers at this depth. With 90 degrees and 600 pixels, a
    // point 6 ahead and 3 up gives 12, and y = 300 + 3 / 12 * 600 = 450.
    const float height = flatHeight > 0 ? flatHeight : 2 * Upwards() * (seen.z == 0 ? 1e-6f : seen.z);
    return {size.x / 2 + seen.x / height * size.y, size.y / 2 + seen.y / height * size.y, seen.z};
}

Vec3 Camera::ToWorld(Vec3 screen) const {
    const Vec2 size = Size();
    const float pixel = (flatHeight > 0 ? flatHeight : 2 * Upwards() * screen.z) / size.y;
    const Vec3 seen{(screen.x - size.x / 2) * pixel, (screen.y - size.y / 2) * pixel, screen.z};
    return Owner().Position() + Owner().Rotation() * seen;
}

Ray Camera::ToRay(Vec2 screen) const {
    if (flatHeight > 0) return {ToWorld({screen.x, screen.y, 0}), Owner().Forward()};
    const Vec3 eye = Owner().Position();
    // At depth 0 each pixel would fall on the eye itself, so the direction is taken a metre ahead.
    return {eye, Normalized(ToWorld({screen.x, screen.y, 1}) - eye)};
}

bool Camera::Sees(const Box& box) const { return Frustum(*this).Holds(box); }

void Camera::Render(bool comesAgain) {
    const Screen& screen = global<Screen>();
    if (screen.isWatched) CameraPicture(*this, comesAgain || screen.isPreparing).Draw();
    // The components are told even when nobody watches and nothing was drawn.
    TellRendered();
}

void Camera::TellRendered() const {
    const auto& components = Owner().Components();
    for (std::size_t i = 0; i < components.size(); ++i)
        if (components[i]->IsAlive()) World::TellCameraRendered(*components[i]);
}

}
