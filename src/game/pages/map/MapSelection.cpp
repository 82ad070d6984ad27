/*
 * Puts the islands in the place of the menu's camp when a map page comes, and moves one camera
 * along their row. Maps count from 1, and map n stands at 380 * (n - 1) metres. ShowMap jumps and
 * ChangeTo slides, but both go through Choose, which ends a running slide, sets currentMapNo,
 * redraws the name, arrows and dots, and builds the island. MoveView sets the place of the view
 * and the colour of the sun together. Frame fits the camera's angle to the shape of the screen.
 */
#include "game/pages/map/MapSelection.h"

#include "game/foundation/Constants.h"
#include "game/menu/MenuControl.h"
#include "game/pages/map/StagePane.h"
#include "game/player/PlayerProgress.h"
#include "game/player/TierProgress.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Layout.h"
#include "engine/core/Background.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Light.h"
#include "engine/draw/Screen.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

constexpr float distance = 380;  // metres from one island to the next
constexpr const char* models[] = {"IslandHarbor", "IslandValley", "IslandCanyon", "IslandTemple", "IslandOutpost"};

// Takes 1 to 5: nothing checks the number, and built has a slot for each of these names. A new
// island needs both to grow.
Ref<Object> FindIsland(int map) { return global<Scenes>().FindTemplate("model:" + std::string(models[map - 1])); }

}

void MapSelection::Prepare() {
    // The capture reads the map's number here, before the work goes to the background.
    RunInBackground([map = StagePane::GetCurrentTierNo()] { FindIsland(map); });
}

void MapSelection::Created() { global<MenuControl::Events>().PaneWillShowEvent.Add(this, &MapSelection::PaneWillShow); }

// Below 0, currentMapNo says that no map has been chosen yet. Once one is, coming back to the map
// page keeps it.
void MapSelection::PaneWillShow(PaneType pane) {
    if (!camp || !islands) return;
    const bool isMap =
        pane == PaneType::Stage || pane == PaneType::SurvivalStage || pane == PaneType::ExterminationStage;
    // DrawUnseen turns the camp off and the islands on, so it must run before the two lines that
    // set both for the pane that comes.
    if (!isMap && currentMapNo < 0) DrawUnseen(StagePane::GetCurrentTierNo());
    camp->SetActive(!isMap);
    islands->SetActive(isMap);
    if (isMap && currentMapNo < 0) ShowMap(StagePane::GetCurrentTierNo());  // a board may be opened first
}

// Once, so that the card knows it: else the map would lack parts when it first opens.
void MapSelection::DrawUnseen(int map) {
    // DrawUnseen leaves currentMapNo alone and so is called again for later panes; an island that
    // stands already ends it here.
    if (built[std::size_t(map - 1)]) return;
    BuildIsland(map);
    MoveView(float(map));
    camp->SetActive(false);  // shaders differ by what lights there are
    islands->SetActive(true);
    const Ref<Camera> camera = islands->FindChild("View/MainCamera")->Get<Camera>();
    // A picture of 32 by 18 is enough, as nobody looks at it; it is drawn with the screen's number
    // of samples. The target is taken away afterwards so that the camera draws to the screen
    // again.
    camera->target = Texture::MakeTarget(32, 18, true, global<Screen>().Samples());
    camera->Render(true);
    camera->target = nullptr;
}

void MapSelection::ShowMap(int map) {
    Choose(map);
    MoveView(float(map));
}

void MapSelection::ChangeTo(int map) {
    Choose(map);
    Start(Slide(float(map)));
}

void MapSelection::Choose(int map) {
    // A slide still under way would go on pulling the view to the map chosen before.
    StopAll();
    currentMapNo = map;
    RefreshMap();
    BuildIsland(map);
}

Sequence MapSelection::Slide(float to) {
    // Starts where the view is now, so a slide broken off halfway goes on from there without a
    // jump.
    const float from = viewAt;
    // With an animTime of 0 the loop is skipped, and nothing is divided by it.
    for (float time = 0; time < animTime; time += FrameTime()) {
        MoveView(std::lerp(from, to, animCurve.At(time / animTime)));
        co_await NextFrame();
    }
    // The loop ends before the curve is read at 1, so the last step sets the exact place.
    MoveView(to);
}

void MapSelection::MoveView(float map) {
    viewAt = map;
    if (!islands) return;
    islands->FindChild("View")->at = {distance * (map - 1), 0, 0};
    if (lights.empty()) return;
    // Without lights, size() - 1 would wrap round, hence the return above. At 2.25 the sun is a
    // quarter of the way from lights[1] to lights[2]; on the last map the clamp gives the last
    // light twice.
    const auto lightOf = [&](float of) { return lights[std::size_t(Clamp(of - 1, 0, float(lights.size() - 1)))]; };
    islands->FindChild("Light")->Get<Sun>()->colour =
        Blend(lightOf(std::floor(map)), lightOf(std::floor(map) + 1), map - std::floor(map));
}

// Only those that have been looked at: each is a few megabytes.
void MapSelection::BuildIsland(int map) {
    // A reference, so that the copy made below stays in its slot and is found the next time.
    Ref<Object>& island = built[std::size_t(map - 1)];
    if (island || !islands) return;
    island = Copy(FindIsland(map), islands);
    island->at = {distance * float(map - 1), 0, 0};
}

void MapSelection::RefreshMap() {
    // The texts count from 0: map 1 has mapName_0.
    mapName->RefreshWithId("mapName_" + std::to_string(currentMapNo - 1));
    Owner().FindChild("Back")->Get<UIButton>()->SetState(currentMapNo > 1);
    Owner().FindChild("Forward")->Get<UIButton>()->SetState(currentMapNo < Constants::TIERS_COUNT);
    const auto& dots = tierDots->Children();
    for (int map = 1; map <= int(dots.size()); ++map) {
        const bool isSeen = map == currentMapNo, isOpen = PlayerProgress::GetTierProgress(map).unlocked;
        const Object& dot = *dots[std::size_t(map - 1)];
        const Colour text = NamedColour("text");
        dot.Get<Image>()->SetColour(isSeen   ? NamedColour("accent")
                                    : isOpen ? text
                                             : Colour{text.r, text.g, text.b, 0.3f});
        const Ref<WantedSize> size = dot.Get<WantedSize>();
        size->least = size->wanted = {isSeen ? 36.f : 14.f, 14};
        size->Changed();
    }
}

// The pins stand at fixed places of the screen: a narrow one sees as much across as a wide one.
void MapSelection::Frame() {
    if (!islands || !islands->IsActiveInScene()) return;
    const Ref<Camera> camera = islands->FindChild("View/MainCamera")->Get<Camera>();
    const Vec2 size = camera->Size();
    constexpr float degree = std::numbers::pi_v<float> / 180;
    // Kept once, because the camera's own value is overwritten below; reading it anew in each
    // frame would widen the view further and further.
    if (usualView == 0) usualView = camera->fieldOfView;
    // At 1024 by 768 this is 1.33, and a usual angle of 60 degrees becomes about 75. Screens of
    // 16:9 or wider give 1 and keep the usual angle.
    const float wider = std::max(1.f, 16 / 9.f * size.y / std::max(size.x, 1.f));
    camera->fieldOfView = 2 * std::atan(std::tan(usualView / 2 * degree) * wider) / degree;
}

DESCRIBE(MapSelection, Component) { FIELDS(camp, islands, mapName, tierDots, lights, animTime, animCurve); }

}
