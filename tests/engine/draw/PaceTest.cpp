/*
 * Feeds one Pace the same frame time again and again and checks what it keeps. Its state carries
 * over from one expectation to the next, so their order matters: 0.9 gives 1 at first, but 0.8
 * after the slow frames.
 */
#include "engine/draw/Screen.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

float KeptAfter(Pace& pace, double taken, int frames) {
    for (int i = 0; i < frames; ++i) pace.Follow(taken, 0.8f);
    return pace.kept;
}

}

TEST(Pace, FollowsWhatFramesTake) {
    Pace pace;
    EXPECT_EQ(KeptAfter(pace, 0.9, 600), 1) << "there is time enough";
    EXPECT_EQ(KeptAfter(pace, 8, 1), 1) << "a single long frame, as after a load";
    EXPECT_EQ(KeptAfter(pace, 0.9, 60), 1);
    EXPECT_FLOAT_EQ(KeptAfter(pace, 1.3, 600), 0.8f) << "no less than asked for";
    EXPECT_FLOAT_EQ(KeptAfter(pace, 0.9, 600), 0.8f) << "stays while frames just fit";
    EXPECT_EQ(KeptAfter(pace, 0.5, 600), 1);
}
