// Shows on a button of the level's display which key, mouse or pad button does the same.
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/hud/AbstractButton.h"
#include "game/hud/KeySign.h"

namespace game {

class KeyHint : public Component {
protected:
    void Started() override {
        const Ref<GameGUIButton> button = Owner().GetAbove<GameGUIButton>();
        if (keys.empty() && button) keys = button->keys;
        Show();
    }
    void Frame() override {
        if (shownFor != global<Input>().inUse) Show();
    }

private:
    void Show() {
        shownFor = global<Input>().inUse;
        const KeySign sign = KeySign::Of(keys);
        cap->SetActive(!sign.letters.empty() || !sign.picture.empty());
        letters->SetText(sign.letters);
        picture->Owner().SetActive(!sign.picture.empty());
        if (!sign.picture.empty()) picture->SetSprite(Resource<Sprite>(sign.picture));
    }

    std::vector<std::string> keys;  // empty: those of the button that it stands on
    Ref<Object> cap;
    Ref<Label> letters;
    Ref<Image> picture;
    Input::Device shownFor = Input::Desk;
    DESCRIBED(KeyHint)
};
DESCRIBE(KeyHint, Component) { FIELDS(keys, cap, letters, picture); }

}
