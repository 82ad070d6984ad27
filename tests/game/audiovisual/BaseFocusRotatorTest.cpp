/*
 * Checks that a stand turns by itself, follows a drag and faces front again when it is switched
 * off and on.
 */
#include "game/audiovisual/BaseFocusRotator.h"
#include "WholeEngine.h"

using namespace tests;
using namespace game;

TEST_F(WholeEngine, AModelTurnsByItselfOrAsItIsPushedAndIsShownAgainWithItsFront) {
    WriteFile("templates/Stand", "name: Stand\nturn: [0, 165, 0]\nBaseFocusRotator: {speed: 30}\n");
    const Ref<Object> stand = Copy(global<Scenes>().FindTemplate("Stand"));
    const auto rotator = stand->Get<BaseFocusRotator>();
    const auto turned = [&] { return AngleBetween(stand->turn, Quat::FromEuler({0, 165, 0})); };
    Frames(20, 0.05f);
    // One second at speed 30 gives at most 30 degrees, and the tolerance allows for a slow start.
    EXPECT_NEAR(turned(), 25, 5);
    rotator->TouchDragStarted();
    rotator->TouchDrag(-40);
    Frames(4, 0.05f);
    rotator->TouchDragEnded();
    EXPECT_GT(turned(), 50);
    stand->SetActive(false);
    stand->SetActive(true);
    EXPECT_NEAR(turned(), 0, 0.1f);
}
