// Shows on a button of the level's display which key or mouse button does the same. Who plays with fingers or a pad
// sees none.
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/hud/AbstractButton.h"

#include <algorithm>

namespace game {

class KeyHint : public Component {
public:
    std::string key;  // empty: the first of the button that it stands on

    DESCRIBED(KeyHint)

protected:
    void Started() override {
        const Ref<GameGUIButton> button = Owner().GetAbove<GameGUIButton>();
        if (key.empty() && button && !button->keys.empty()) key = button->keys.front();
        const bool isMouse = key.starts_with("mouse ");
        letter->Owner().SetActive(!isMouse);
        mouse->Owner().SetActive(isMouse);
        if (isMouse) mouse->SetSprite(Resource<Sprite>("icons/mouse-" + key.substr(6)));
        else letter->SetText(key == "escape" ? "Esc" : key);
    }
    void Frame() override {
        const Input& input = global<Input>();
        if (!(input.mouseMoved == Vec2{})) isAtDesk = true;
        else if (input.Axis("pad right x") != 0 || input.Axis("pad right y") != 0 ||
                 std::ranges::any_of(input.fingers, [](const Finger& one) { return one.id != Finger::Mouse; }))
            isAtDesk = false;
        cap->SetActive(isAtDesk && !key.empty());
    }

private:
    Ref<Object> cap;
    Ref<Label> letter;
    Ref<Image> mouse;
    bool isAtDesk = true;
};
DESCRIBE(KeyHint, Component) { FIELDS(key, cap, letter, mouse); }

}
