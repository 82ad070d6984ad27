// Shows on a button of the level's display which key, mouse or pad button does the same.
#pragma once

#include "engine/canvas/Label.h"
#include "engine/input/Input.h"

namespace game {

using namespace engine;

class KeyHint : public Component {
public:
    const std::vector<std::string>& GetKeys() const { return keys; }
    void SetKeys(const std::vector<std::string>& changed);

protected:
    void Started() override;
    void Frame() override;

private:
    void Show();

    std::vector<std::string> keys;  // empty: those of the button that it stands on
    Ref<Object> cap;
    Ref<Label> letters;
    Ref<Image> picture;
    Input::Device shownFor = Input::Desk;
    DESCRIBED(KeyHint)
};

}
