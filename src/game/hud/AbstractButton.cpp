/*
 * Turns touches, keys and the pad's stick into a button's actions, with CanClick as the common
 * gate. GameGUIButton fires at the press itself; GameMoveButton notes the touch there and lets
 * Frame decide whether it is held. Its held state changes in Hold alone, which runs the release
 * actions once at the end of a hold.
 */
#include "game/hud/AbstractButton.h"

#include "game/foundation/Global.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/Weapon.h"

#include "engine/core/Describe.h"
#include "engine/input/Input.h"

namespace game {

namespace {

// The mouse's buttons play only while it aims; else it presses what it points at.
bool CanPlay(const std::string& key) {
    return (!key.starts_with("mouse") || global<Input>().IsMouseCaptured()) && !QTEManager::TakesKey(key);
}

}

bool GameGUIButton::CanClick() const {
    return unlockForTutorial || (btnEnabled && global<Global>().InputEnabled() && Level::HasControl());
}

void GameGUIButton::OnClick(Vec2 /*touchPos*/) {
    if (CanClick()) CallAll(actionToRun);
}

// The key that closes a popup does nothing else.
void GameGUIButton::Frame() {
    // The exchange yields the last frame's answer and OnClick asks for this frame's, so a key has
    // to find the button usable in both.
    const bool isOurs = std::exchange(couldClick, CanClick());
    if (isOurs && KeyWentDown()) OnClick({});
}

bool GameGUIButton::KeyWentDown() const {
    return std::ranges::any_of(keys,
                               [](const std::string& key) { return CanPlay(key) && global<Input>().WentDown(key); });
}

bool GameGUIButton::IsKeyDown() const {
    return std::ranges::any_of(keys,
                               [](const std::string& key) { return CanPlay(key) && global<Input>().IsDown(key); });
}

void GameMoveButton::OnClick(Vec2 /*touchPos*/) {
    isTouched = CanClick();
    touchedTime = 0;
}

void GameMoveButton::OnRelease(Vec2 /*touchPos*/) {
    isTouched = false;
    Hold(false);
}

bool GameMoveButton::IsStickPushed() const {
    constexpr float pushed = 0.5f;
    // Multiplying by stickWay turns the axis the button's way: -0.8 * -1 = 0.8 counts as pushed,
    // while a stickWay of 0 rules the stick out.
    return global<Input>().Axis("pad left x") * stickWay > pushed;
}

bool GameMoveButton::IsMeant() const {
    constexpr float tapTime = 0.25f;
    // While a zoom is awaited, a touch has to last longer than a quarter of a second to count as
    // moving; otherwise it counts at once.
    return touchedTime > tapTime || !Level::Current()->rifle->IsZoomAwaited();
}

void GameMoveButton::Frame() {
    if (isTouched) touchedTime += FrameTime();
    // CanClick is asked again here, so a hold ends when control is lost even though the finger is
    // still down.
    Hold(((isTouched && IsMeant()) || IsKeyDown() || IsStickPushed()) && CanClick());
    if (isHeld) CallAll(actionToRun);
}

void GameMoveButton::Disabled() {
    // Forgetting the touch keeps the button from coming back held.
    isTouched = false;
    Hold(false);
}

void GameMoveButton::Hold(bool hold) {
    if (isHeld == hold) return;
    isHeld = hold;
    if (!hold) CallAll(releaseAction);
}

DESCRIBE(AbstractButton, Component) { FIELDS(holding, btnEnabled); }
DESCRIBE(GameGUIButton, AbstractButton) { FIELDS(actionToRun, keys); }
DESCRIBE(GameMoveButton, GameGUIButton) { FIELDS(releaseAction, stickWay); }

}
