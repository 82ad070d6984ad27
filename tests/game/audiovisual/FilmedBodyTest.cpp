/*
 * Checks that FilmedBody finds a camera position from which an animal is unhidden and lies in the
 * wanted part of the picture. FindWay picks the direction, Fit turns it into a place and rotation,
 * and HiddenPart measures what is covered.
 */
#include "game/audiovisual/FilmedBody.h"
#include "../enemies/HuntTest.h"
#include "engine/physics/Physics.h"

using namespace tests;

namespace {

class FilmedBodyTest : public HuntTest {
protected:
    // Where the camera sees its middle and its head, from -1 to 1 across and up.
    static std::vector<Vec2> PlacesInPicture(const Camera& eye, const FilmedBody& body) {
        std::vector<Vec2> places;
        for (const Vec3 place : {body.Middle(), body.Head()}) {
            const Vec3 seen = eye.ToScreen(place);
            EXPECT_GT(seen.z, 0);
            // Screen places run from 0 to the camera's size, so a quarter of the width becomes
            // -0.5 and the middle 0.
            places.push_back({seen.x / eye.Size().x * 2 - 1, seen.y / eye.Size().y * 2 - 1});
        }
        return places;
    }

    // Middle first, then half the extent: across from -0.9 to 0.1, and up from -0.6 to 0.6.
    static constexpr FilmedBody::Frame left{{-0.4f, 0}, {0.5f, 0.6f}};
};

TEST_F(FilmedBodyTest, TheCameraTakesASideFromWhichNothingHidesTheAnimal) {
    const auto animal = Release(3, {0, 0, 60});
    const Ref<Camera> eye = camera->Get<Camera>();
    for (const int layer : {0, 16}) {  // a wall, leaves
        const Ref<Object> thing = NewObject("Thing");
        thing->layer = layer;
        thing->at = {3, 0, 60};
        thing->Add<BoxCollider>()->size = {1, 30, 30};
        const FilmedBody body(*animal);
        EXPECT_GT(body.HiddenPart({15, 2, 60}), 0.9f) << layer;
        // The way asked for leads straight through the obstacle, so FindWay has to turn aside.
        const auto view = body.Fit(*eye, body.FindWay(*eye, {1, 0, 0}, left), left);
        EXPECT_EQ(body.HiddenPart(view.at), 0) << layer;
        camera->SetPosition(view.at);
        camera->SetRotation(view.turn);
        for (const Vec2 place : PlacesInPicture(*eye, body)) {
            EXPECT_NEAR(place.x, left.middle.x, left.half.x) << layer;
            EXPECT_NEAR(place.y, left.middle.y, left.half.y) << layer;
        }
        thing->Destroy();
        Frames(1);
    }
}

}
