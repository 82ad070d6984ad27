/*
 * Draws one camera's picture in steps. The constructor finds what is seen and fills the draw list;
 * shadows may then be drawn ahead, and Draw or DrawOver makes the picture: solids, sky,
 * see-through things, painters, passes. The steps share the state of the card, the shadow maps and
 * the flag in EarlyShaders, so Begin sets these up before each stretch of drawing, while End and
 * DrawRest put back the flag and the pixel limit.
 */
#include "engine/draw/CameraPicture.h"

#include "engine/draw/EarlyShaders.h"
#include "engine/draw/FillScreen.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SeenFromHere.h"
#include "engine/draw/ShadowMap.h"
#include "engine/draw/Surroundings.h"
#include "engine/draw/TextureCard.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

void Empty(const Camera& camera) {
    const Colour colour = camera.colour, edge = camera.edgeColour;
    // glClear leaves the depth as it is while writing to it is masked off.
    glDepthMask(GL_TRUE);
    if (camera.clear != Camera::Clear::Nothing) glClear(GL_DEPTH_BUFFER_BIT);
    if (camera.clear != Camera::Clear::Colour) return;
    // Multiplied by alpha, as the blending set in PrepareCard expects: red 1 at alpha 0.5 is
    // cleared to 0.5.
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
    if (edge.a <= 0) return;
    ShaderValues values;
    values.Set("middle", colour);
    values.Set("corners", edge);
    FillScreen(Where::Behind, "backdrop", values, camera.Upwards());
}

// How far ahead the last of them ends.
float FarthestOf(const std::vector<Renderer*>& seen, const Object& eye) {
    const Vec3 ahead = eye.Forward();
    float farthest = 0;
    for (Renderer* renderer : seen) {
        const Box box = renderer->WorldBounds();
        // The corner furthest along the view: looking along +z from z 10, a box that ends at z 14
        // counts as 4. Boxes behind the eye leave the result at 0.
        const Vec3 end{ahead.x > 0 ? box.high.x : box.low.x, ahead.y > 0 ? box.high.y : box.low.y,
                       ahead.z > 0 ? box.high.z : box.low.z};
        farthest = std::max(farthest, Dot(end - eye.Position(), ahead));
    }
    return farthest;
}

// A rifle at hand has a shadow map of its own: the world's then serves the camera of its scope too.
struct ShadowMapAtHand : ShadowMap {};

// None when nothing has a shadow.
ShadowMap* ShadowMapOf(const Camera& camera, const std::vector<Renderer*>& seen) {
    const auto& suns = global<Drawn>().suns;
    if (!camera.hasShadows || suns.empty() || !suns.front()->castsShadows || seen.empty()) return nullptr;
    const bool isAtHand = FarthestOf(seen, camera.Owner()) < ShadowMap::close;
    return isAtHand ? &global<ShadowMapAtHand>() : &global<ShadowMap>();
}

void DrawShadowsOn(ShadowMap& map, const Camera& camera, const std::vector<Renderer*>& seen) {
    Surroundings(camera, nullptr).Use();  // leaves sway by the present time
    map.Draw(camera, *global<Drawn>().suns.front(), FarthestOf(seen, camera.Owner()));
}

void PrepareCard() {
    global<Window>().Card();
    glDepthFunc(GL_LEQUAL);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// What is drawn next reaches only the part of the picture that is looked at.
void LimitTo(PicturePart part, const Texture& picture) {
    // Edges run from -1 to 1: in 800 pixels, 0.5 is pixel 600. Rounding outwards keeps the pixels
    // that are only partly inside.
    const auto pixels = [](int size, float edge) { return float(size) * (edge + 1) / 2; };
    const int left = int(std::floor(pixels(picture.Width(), part.low.x))),
              below = int(std::floor(pixels(picture.Height(), part.low.y)));
    glScissor(left, below, int(std::ceil(pixels(picture.Width(), part.high.x))) - left,
              int(std::ceil(pixels(picture.Height(), part.high.y))) - below);
    glEnable(GL_SCISSOR_TEST);
}

struct BeforePass {
    Resource<Texture> picture;
};

// Draws the picture anew by what it showed before.
void Pass(const Resource<Texture>& picture, const Material& pass, float upwards) {
    Resource<Texture>& before = global<BeforePass>().picture;
    FitTarget(before, picture->Width(), picture->Height(), true, picture->card->samples);
    // A shader can't read the texture it draws into, so their contents on the card change places:
    // `before` now has the picture as drawn, `picture` a spare of the same size. The next pass
    // finds this one's result in the same way.
    std::swap(*before->card, *picture->card);
    ShaderValues values = pass.values;
    values.Set("picture", before);
    picture->card->DrawInto();
    FillScreen(Where::InFront, pass.shader, values, upwards);
}

PicturePart Common(PicturePart part, Vec2 shown) {
    return {{std::max(part.low.x, -shown.x), std::max(part.low.y, -shown.y)},
            {std::min(part.high.x, shown.x), std::min(part.high.y, shown.y)}};
}

DrawList::View ViewOf(const Camera& camera, const Texture& picture, PicturePart part) {
    const Object& eye = camera.Owner();
    return {.toScreen = camera.Projection() * camera.View(),
            .eye = eye.Position(),
            .right = eye.Right(),
            .up = eye.Up(),
            .ahead = eye.Forward(),
            .replacement = camera.replacement,
            .size = {float(picture.Width()), float(picture.Height())},
            .shown = part};
}

// Of the depth, for what lies over the other pictures.
constexpr double inFront = 0.1;

}

// The members build on each other in the order of their declaration: shadow on seen, list on
// picture and part. `seen` serves the shadows too and isn't cut down to the part looked at; only
// the list is.
CameraPicture::CameraPicture(const Camera& camera, bool comesAgain, PicturePart part)
    : camera(camera), comesAgain(comesAgain), seen(Visibility::FindSeen(camera)),
      picture(camera.target ? camera.target : global<Screen>().View()), shadow(ShadowMapOf(camera, seen)),
      part(Common(part, Visibility::ShownPart(camera))), list(ViewOf(camera, *picture, this->part)) {
    PrepareCard();
    if (!camera.target && camera.clear == Camera::Clear::Sky && global<Window>().IsDrawnByProcessor())
        global<SeenFromHere>().Follow(camera);
    const Frustum shown(list.view.ToShown());
    for (Renderer* renderer : seen)
        if (shown.Holds(renderer->WorldBounds())) renderer->Draw(list);
}

void CameraPicture::DrawShadows() {
    if (!shadow || shadow->readyFor) return;
    PrepareCard();
    DrawShadowsOn(*shadow, camera, seen);
    // Reserves the map until a Begin uses it, so that no other camera's DrawShadows draws over it.
    shadow->readyFor = &camera;
}

void CameraPicture::KeepShadows() {
    if (shadow && !shadow->readyFor && shadow->WasDrawnFor(camera)) shadow->readyFor = &camera;
}

// Passes of the lower picture would also change this one's solids, which DrawOver draws before
// them, so it must have none.
bool CameraPicture::LiesOver(const CameraPicture& below) const {
    return picture == below.picture && camera.clear == Camera::Clear::DepthOnly &&
           below.camera.clear == Camera::Clear::Sky && below.camera.passes.empty();
}

void CameraPicture::Begin() {
    PrepareCard();
    if (shadow) {
        // The reservation ends here, whoever held it. The map is drawn again unless it was made
        // ready for this camera or still serves it, and that happens before the picture becomes
        // the target.
        const bool isReady = std::exchange(shadow->readyFor, nullptr) == &camera;
        if (!isReady && !shadow->Serves(camera, *global<Drawn>().suns.front())) DrawShadowsOn(*shadow, camera, seen);
        shadow->Use();
    }
    Begin(shadow);
}

void CameraPicture::Begin(const ShadowMap* shadowsOnIt) {
    picture->card->DrawInto();
    LimitTo(part, *picture);
    Surroundings(camera, shadowsOnIt).Use();
    // Shared by all drawing, so each Begin needs its End.
    global<EarlyShaders>().mayLeaveOut = comesAgain;
}

void CameraPicture::End() { global<EarlyShaders>().mayLeaveOut = false; }

void CameraPicture::DrawOver(CameraPicture& below) {
    Begin();
    // The nearest tenth of the depth is kept for this picture: its depth 0.5 becomes 0.05, the
    // other's becomes 0.55. So its solids hide the other's without clearing the depth in between.
    glDepthRange(0, inFront);
    list.DrawSolids();
    End();

    glDepthRange(inFront, 1);
    below.Begin();
    below.list.DrawSolids();
    below.DrawRest();

    // Without its own shadows: for another look at their map the processor would wait for all that it still draws.
    Begin(nullptr);
    glDepthRange(0, inFront);
    DrawRest();
    glDepthRange(0, 1);
}

void CameraPicture::Draw() {
    Begin();
    Empty(camera);
    list.DrawSolids();
    DrawRest();
}

void CameraPicture::DrawRest() {
    // After the solids, the sky fills only what they left free. See-through things blend with what
    // is behind them, so they come after both.
    if (camera.clear == Camera::Clear::Sky) {
        const Resource<Material> sky("sky");
        FillScreen(Where::Behind, "sky", sky->values, camera.Upwards());
    }
    list.DrawSeeThrough();
    End();
    global<Painters>().inCamera.Raise(camera);
    // A pass redraws the whole picture from a spare texture, so the limit must be off by then.
    glDisable(GL_SCISSOR_TEST);
    for (const Resource<Material>& pass : camera.passes)
        if (pass) Pass(picture, *pass, camera.Upwards());
}

}
