/*
 * Releases one animal and switches the shadow quality under it, checking that its skin casts a
 * shadow or its blob is shown, as the setting demands.
 */
#include "HuntTest.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/GameQuality.h"

using ShadowsTest = tests::HuntTest;
using namespace game;

TEST_F(ShadowsTest, AnimalsCastThemAsTheQualityAllows) {
    const Ref<NavPointEnemyController> animal = Release(3, {0, 0, 20});
    const Ref<Object> skin = FindObject("Skin");
    ASSERT_TRUE(skin);
    // The list is built before the loop changes anything, so its first entry holds the quality the
    // test began with.
    for (const auto [quality, casts] : {std::pair(GameQuality::GetShadows(), true),
                                        {GameQuality::Shadows::None, false},
                                        {GameQuality::Shadows::Realtime, true},
                                        {GameQuality::Shadows::Blob, false}}) {
        GameQuality::SetShadows(quality);
        // The body is told to apply the new setting before it is checked.
        animal->body->EnableShadows();
        EXPECT_EQ(skin->Get<SkinnedRenderer>()->castsShadow, casts) << int(quality);
        const bool hasBlob = animal->Owner().FindChild("Movement/Tilt/Blob")->IsActive();
        EXPECT_EQ(hasBlob, quality == GameQuality::Shadows::Blob);
    }
}
