/*
 * Checks how a sign's AlphaPulse drives the alpha of its Group, and when it switches the sign off
 * and calls back. Signs are copied from templates written on the spot, then run in frames of 0.05
 * seconds, so 20 frames make one second. The first cases follow a repeating pulse, the later ones
 * single runs begun by StartAnim, Disable or ForceFadeIn.
 */
#include "game/audiovisual/AlphaPulse.h"
#include "WholeEngine.h"
#include "engine/canvas/Rectangle.h"
#include "game/foundation/TimeManager.h"

using namespace tests;
using namespace game;

TEST_F(WholeEngine, ASignPulsesWithTheGamesTimeAndComesUpFromWhereItWasLeft) {
    WriteFile("templates/Sign", "name: Sign\n"
                                "Group: {}\n"
                                "AlphaPulse: {periodTime: 0.4, breakTime: 0.2, minAlpha: 0.3, maxAlpha: 0.9}\n");
    const Ref<Object> sign = Copy(global<Scenes>().FindTemplate("Sign"));
    const auto alphaAfter = [&](int frames) {
        Frames(frames, 0.05f);
        return sign->Get<Group>()->alpha;
    };
    // It rests 0.2 seconds at 0.9, then takes 0.4 seconds to fall to 0.3. After 8 frames, 0.4
    // seconds, half the fall is done, which gives 0.6; after 14 it rests at the bottom.
    EXPECT_NEAR(alphaAfter(4), 0.9f, 0.01f) << "it rests at both ends";
    EXPECT_NEAR(alphaAfter(4), 0.6f, 0.01f);
    EXPECT_NEAR(alphaAfter(6), 0.3f, 0.01f);
    TimeManager::FreezeTime();
    EXPECT_NEAR(alphaAfter(9), 0.3f, 0.01f);
    TimeManager::UnFreezeTime();
    EXPECT_NEAR(alphaAfter(6), 0.6f, 0.01f);
    sign->SetActive(false);
    sign->SetActive(true);
    // Hidden at 0.6, it starts a new rise of 0.4 seconds from there to 0.9. Four frames are half
    // of that, hence 0.75.
    EXPECT_NEAR(alphaAfter(4), 0.75f, 0.01f);
}

TEST_F(WholeEngine, ASignRestsAsSoonAsItsCurveHasLedItThere) {
    WriteFile("templates/Sign", "name: Sign\n"
                                "Group: {alpha: 0}\n"
                                "AlphaPulse: {periodTime: 1, fadeInCurve: [[0, 0], [0.5, 1.2], [1, 1]]}\n");
    const Ref<Object> sign = Copy(global<Scenes>().FindTemplate("Sign"));
    Frames(20, 0.05f);
    // The curve is above 1 at half its time, so the rise ends early and the fall has begun. A rise
    // that used its full second would just be ending here, near 1.
    EXPECT_NEAR(sign->Get<Group>()->alpha, 0.5f, 0.1f) << "it is on its way back";
}

TEST_F(WholeEngine, ASignBlinksOnceAndTellsThatItIsGone) {
    WriteFile("templates/Sign", "name: Sign\n"
                                "Group: {}\n"
                                "AlphaPulse: {startOnEnable: no}\n");
    const Ref<Object> sign = Copy(global<Scenes>().FindTemplate("Sign"));
    const Ref<AlphaPulse> pulse = sign->Get<AlphaPulse>();
    pulse->onVisible = {nullptr, [] { Note("visible"); }};
    pulse->onInvisible = {nullptr, [] { Note("gone"); }};
    Frames(20, 0.05f);
    EXPECT_EQ(sign->Get<Group>()->alpha, 1);

    pulse->SetParams(false, true, 0.4f, 0, 0, -1);
    // A shown sign needs 8 frames, 0.4 seconds, to go. One that is gone has to come up first and
    // needs 16. The checks one frame before and one after leave room for rounding.
    for (const auto& [before, length] : {std::pair("shown", 8), {"gone", 16}}) {
        pulse->StartAnim();
        Frames(length - 1, 0.05f);
        EXPECT_TRUE(sign->IsActive()) << before;
        Frames(2, 0.05f);
        EXPECT_FALSE(sign->IsActive()) << before;
    }
    pulse->StartAnim();
    Frames(12, 0.05f);
    // After 12 frames it is halfway down; the new start has to lead it back to full alpha within 8
    // frames.
    pulse->StartAnim();  // anew, while it goes
    Frames(8, 0.05f);
    EXPECT_EQ(sign->Get<Group>()->alpha, 1);
    pulse->SetParams(false, false, 0.4f, 0);
    pulse->StartAnim();
    Frames(20, 0.05f);
    EXPECT_EQ(sign->Get<Group>()->alpha, 1);
    // The blinks that went through full alpha on their way out noted no "visible"; that comes from
    // the last run, after which the sign stays.
    EXPECT_EQ(TakeNotes(), "gone gone visible");
    pulse->Disable();
    Frames(20, 0.05f);
    EXPECT_FALSE(sign->IsActive());
    pulse->Call("ForceFadeIn");
    Frames(20, 0.05f);
    EXPECT_TRUE(sign->IsActive());
    EXPECT_EQ(TakeNotes(), "gone visible");
}

TEST_F(WholeEngine, ASignThatWasToGoIsGoneAlsoWhenItsDisplayWasHiddenMeanwhile) {
    WriteFile("templates/Display", "name: Display\nchildren: [{name: Sign, Group: {}, AlphaPulse: {}}]\n");
    const Ref<Object> display = Copy(global<Scenes>().FindTemplate("Display")), sign = display->FindChild("Sign");
    const auto hideAndShow = [&](const Ref<Object>& object) {
        Frames(2, 0.05f);
        object->SetActive(false);
        Frames(2, 0.05f);
        object->SetActive(true);
        Frames(30, 0.05f);
    };
    sign->Get<AlphaPulse>()->Disable();
    // Hiding the parent interrupts the fade, yet the sign still has to end up inactive once the
    // display is back.
    hideAndShow(display);
    EXPECT_FALSE(sign->IsActive());

    sign->Get<AlphaPulse>()->StartAnim();
    sign->Get<AlphaPulse>()->Disable();
    hideAndShow(sign);
    EXPECT_TRUE(sign->IsActive()) << "it was asked for again";
}
