#include "engine/core/trial/Popup.h"

#include "engine/core/Describe.h"

namespace game {

Popup& Popup::SetTitle(std::string text) {
    title = std::move(text);
    return *this;
}

Popup& Popup::SetAction(int button, Callback<> action) {
    if (actions.size() <= std::size_t(button)) actions.resize(std::size_t(button) + 1);
    actions[std::size_t(button)] = std::move(action);
    return *this;
}

void Popup::Press(int button) {
    if (isClosing) return;
    if (std::size_t(button) < actions.size() && actions[std::size_t(button)]) actions[std::size_t(button)]();
    if (isClosedByButtons) Close();
}

void Popup::Close() {
    if (isClosing) return;
    isClosing = true;
    std::erase(PopupStack::Instance()->popups, this);
    Start(FadeAndGo());
}

Sequence Popup::FadeAndGo() {
    if (fadeTime > 0) co_await RealSeconds(fadeTime);
    closed.Raise(this);
    Owner().Destroy();
}

void Popup::Enabled() { PopupStack::Instance()->popups.push_back(this); }
void Popup::Disabled() {
    if (PopupStack::Instance()) std::erase(PopupStack::Instance()->popups, this);
}

Ref<Popup> PopupStack::Open(const std::string& templateName) {
    return Copy(global<Scenes>().FindTemplate(templateName), Owner())->Get<Popup>();
}

Ref<Popup> PopupStack::Top() const { return popups.empty() ? nullptr : popups.back(); }

void PopupStack::PressBack() {
    if (Top()) Top()->Close();
}

DESCRIBE(Popup, Component) {
    FIELDS(title, isClosedByButtons, fadeTime);
    OPERATIONS(Press, Close);
}
DESCRIBE(PopupStack, Component) { OPERATIONS(PressBack); }

}
