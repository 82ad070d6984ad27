/*
 * Keeps the sign on a button in step with the device in use. Show does all the drawing, and runs
 * at the start, when the keys change and when Frame notices another device.
 */
#include "game/hud/KeyHint.h"

#include "engine/core/Describe.h"
#include "game/hud/AbstractButton.h"
#include "game/hud/KeySign.h"

namespace game {

DESCRIBE(KeyHint, Component) { FIELDS(keys, cap, letters, picture); }

void KeyHint::Started() {
    const Ref<GameGUIButton> button = Owner().GetAbove<GameGUIButton>();
    // Keys of its own come first; the button's are copied just once, here.
    if (keys.empty() && button) keys = button->keys;
    Show();
}

void KeyHint::Frame() {
    if (shownFor != global<Input>().inUse) Show();
}

void KeyHint::SetKeys(const std::vector<std::string>& changed) {
    if (keys == changed) return;
    keys = changed;
    Show();
}

void KeyHint::Show() {
    shownFor = global<Input>().inUse;
    const KeySign sign = KeySign::Of(keys);
    cap->SetActive(!sign.letters.empty() || !sign.picture.empty());
    letters->SetText(sign.letters);
    constexpr float rims = 12;  // of the key, on both sides
    // Needs the new text already set. Letters 80 wide at size 20, with a smallest size of 10, need
    // 40 + 12 = 52; on an owner 40 wide the key gets the remaining 12.
    const float least = letters->WantedSize().x * letters->smallest / letters->size + rims;
    const auto key = cap->Get<Rectangle>();
    key->size.x = std::max(0.f, least - Owner().Get<Rectangle>()->size.x);  // a long name has a wider one
    key->Changed();
    picture->Owner().SetActive(!sign.picture.empty());
    if (!sign.picture.empty()) picture->SetSprite(Resource<Sprite>(sign.picture));
}

}
