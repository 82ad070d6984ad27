/*
 * Shows models on stands set side by side along x, with one camera that glides between them.
 * Prepare copies the stage from its template on first need, and Stand adds stands as they are
 * asked for. ChangeItem picks a stand, and each new flight of the camera replaces the one before.
 * ChangeItem has to come before MoveToPartPos, which expects the stage to exist. Frame and the
 * drags turn the selected model through its rotator.
 */
#include "game/audiovisual/BaseCameraFocus.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"

#include <cmath>

namespace game {

DESCRIBE(BaseCameraFocus, Component) {
    FIELDS(stage, resolution);
    OPERATIONS(ChangeItem, MoveToNormalPos, MoveToPartPos, HideAll);
}

void BaseCameraFocus::Prepare() {
    if (stageModel) return;
    stageModel = Copy(global<Scenes>().FindTemplate(stage));
    stageModel->SetLayerOfAll(stageModel->layer);
    holder = stageModel->FindChild("Holder");
    camera = holder->FindChild("StageCamera");
    normalView = {camera->at, camera->turn};
    // Kept as the base, so that FitView can scale it each frame without the changes piling up.
    fieldOfView = camera->Get<Camera>()->fieldOfView;
    stands.push_back(stageModel->FindChild("Stand"));
}

void BaseCameraFocus::Destroyed() {
    if (stageModel) stageModel->Destroy();
}

Ref<Object> BaseCameraFocus::Stand(int itemNo) {
    Prepare();
    while (int(stands.size()) <= itemNo) {
        const Ref<Object> next = Copy(global<Scenes>().FindTemplate(stage)->FindChild("Stand"), stageModel);
        next->SetLayerOfAll(stageModel->layer);
        next->SetActive(false);
        // The size is still the new stand's own number here: with a resolution of 10, stand 3
        // moves by 30, just as far as MoveAndRotateC takes the holder for it.
        next->at.x += resolution * float(stands.size());
        stands.push_back(next);
    }
    // A negative number adds no stand and makes at throw.
    return stands.at(std::size_t(itemNo));
}

Ref<BaseFocusRotator> BaseCameraFocus::Rotator() {
    return currentSelected < 0 ? nullptr : Stand(currentSelected)->Get<BaseFocusRotator>();
}

void BaseCameraFocus::ChangeItem(int itemNo) {
    Stand(itemNo);
    stageModel->SetActive(true);
    if (std::exchange(currentSelected, itemNo) != itemNo) MoveToNormalPos();  // also from the one that was seen last
}

void BaseCameraFocus::HideAll() {
    // A flight left running would end by storing -1 as lastSelected and hiding each stand.
    StopAll();
    currentSelected = -1;
    Prepare();
    stageModel->SetActive(false);
}

void BaseCameraFocus::HideAllExcept(int first, int second) {
    for (int i = 0; i < int(stands.size()); ++i) stands[std::size_t(i)]->SetActive(i == first || i == second);
}

void BaseCameraFocus::MoveToNormalPos() {
    if (const auto rotator = Rotator()) rotator->CancelRotationToInit();
    MoveTo(normalView);
}

void BaseCameraFocus::MoveToPartPos(int part) {
    const auto views = stageModel->FindChild("Views")->Children();
    const Ref<Object> view = part >= 0 && part < int(views.size()) ? views[std::size_t(part)] : nullptr;
    if (const auto rotator = Rotator()) rotator->RotateToInitPos();
    MoveTo(view ? View{view->at, view->turn} : normalView);
}

void BaseCameraFocus::MoveTo(const View& view) {
    if (currentSelected < 0) return;
    HideAllExcept(currentSelected, lastSelected);
    StopAll();
    Start(MoveAndRotateC(view));
}

namespace {

// The camera flies round the vertical axis, not through the model.
Vec3 BlendAroundAxis(Vec3 from, Vec3 to, float t) {
    // The angle is 0 on the negative z side. Halfway from (0, 1, -2) to (2, 1, 0) it is 45 degrees
    // at distance 2, about (1.41, 1, -1.41); a straight line would pass closer, at (1, 1, -1).
    const float start = std::atan2(from.x, -from.z), end = std::atan2(to.x, -to.z);
    const float angle = Blend(start, end, t);
    const float distance = Blend(std::hypot(from.x, from.z), std::hypot(to.x, to.z), t);
    return {distance * std::sin(angle), Blend(from.y, to.y, t), -distance * std::cos(angle)};
}

}

Sequence BaseCameraFocus::MoveAndRotateC(View to) {
    const View from{camera->at, camera->turn};
    const float start = holder->at.x, end = resolution * float(currentSelected);
    // t grows by 2 a second, so a flight takes about half a second. It starts from where the
    // camera is now, so one flight can take over from another.
    for (float t = 0; t < 1; t += 2 * FrameTime()) {
        Place(Blend(start, end, t), {BlendAroundAxis(from.at, to.at, t), Blend(from.turn, to.turn, t)});
        co_await NextFrame();
    }
    // The loop stops short of t = 1, so the target is set exactly here. Only now may the stand
    // that was left go dark.
    Place(end, to);
    lastSelected = currentSelected;
    HideAllExcept(currentSelected, currentSelected);
}

void BaseCameraFocus::Place(float holderX, const View& view) {
    holder->at.x = holderX;
    camera->at = view.at;
    camera->turn = view.turn;
}

// Narrow screens see the model whole too.
void BaseCameraFocus::FitView() const {
    constexpr float widest = 16 / 9.0f;
    const Device& device = global<Device>();
    const float aspect = float(device.width) / float(device.height);
    // At 4:3 the factor is 1.78 / 1.33 = 1.33, which makes 80 out of 60; from 16:9 upwards it
    // stays 1.
    camera->Get<Camera>()->fieldOfView = fieldOfView * std::max(1.0f, widest / aspect);
}

void BaseCameraFocus::Frame() {
    const auto rotator = Rotator();
    if (!rotator) return;
    FitView();
    constexpr float keySpeed = 600;  // units a second
    const Input& input = global<Input>();
    const auto held = [&](auto key, auto button) { return float(input.IsDown(key) || input.IsDown(button)); };
    // Both directions held together cancel out.
    const float way = held("e", "pad right trigger") - held("q", "pad left trigger");
    if (way != 0) rotator->TouchDrag(way * keySpeed * FrameTime());
}

void BaseCameraFocus::DragBegan(const Touch& /*touch*/) {
    if (const auto rotator = Rotator()) rotator->TouchDragStarted();
}
void BaseCameraFocus::Dragged(const Touch& touch) {
    constexpr float canvasHeight = 720;
    if (const auto rotator = Rotator())
        rotator->TouchDrag(touch.moved.x * canvasHeight / float(global<Device>().height));
}
void BaseCameraFocus::DragEnded(const Touch& /*touch*/) {
    if (const auto rotator = Rotator()) rotator->TouchDragEnded();
}

}
