/*
 * Checks that showing or hiding a canvas at once ends a fade that is still running, so that later
 * frames do not change the alpha again.
 */
#include "game/ui/HideableCanvas.h"
#include "EngineTest.h"

namespace tests {

using namespace game;

class HideableCanvasTest : public EngineTest {};

TEST_F(HideableCanvasTest, WhatIsShownOrHiddenAtOnceIsNotFadedAnyMore) {
    WriteFile("scenes/Note", "name: Note\nRectangle: {}\nGroup: {}\nHideableCanvas: {fadeTime: 0.5, fadeCurve: [[0, 0, "
                             "1, 1], [1, 1, 1, 1]]}\n");
    global<Scenes>().Load("Note");
    Frames(1);
    const Ref<HideableCanvas> note = Find<HideableCanvas>();
    note->FadeOut(0);
    // Five frames of 0.05 s are half of the fadeTime of 0.5 s.
    Frames(5, 0.05);
    EXPECT_NEAR(note->canvasGroup->alpha, 0.5f, 0.1f);
    note->ShowCanvasGroup();
    // A whole second, longer than the fade had left.
    Frames(20, 0.05);
    EXPECT_EQ(note->canvasGroup->alpha, 1);

    note->FadeIn(0.5f);
    note->HideCanvasGroup();
    Frames(20, 0.05);
    EXPECT_EQ(note->canvasGroup->alpha, 0);
}

}
