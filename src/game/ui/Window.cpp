/*
 * Shows and hides one part of the interface, if wanted hidden from the start.
 */
#include "game/ui/Window.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(Window, Component) {
    FIELDS(canvasGroup, hideOnAwake);
    OPERATIONS(Show, Hide, Refresh);
}

void Window::Created() {
    if (!canvasGroup) canvasGroup = Owner().Get<Group>();
    if (hideOnAwake) SetShown(false);
}

bool Window::IsActive() const { return canvasGroup ? canvasGroup->blocksTouches : Owner().IsActiveInScene(); }

void Window::SetShown(bool shown) {
    if (canvasGroup) canvasGroup->Show(shown);
    // Showing also wakes an object that was inactive; hiding by Group leaves it active.
    if (shown || !canvasGroup) Owner().SetActive(shown);
}

}
