// The hunter in what he wears.

#include "game/character/CharacterMenuModel.h"
#include "engine/draw/Renderer.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/GameDataHolder.h"
#include "game/player/PlayerTest.h"

namespace tests {

class CharacterMenuModelTest : public PlayerTest {};

TEST_F(CharacterMenuModelTest, AGarmentWithoutAModelLeavesItsPartOfTheBodyBare) {
    auto& helmets = global<GameDataHolder>().characterEquipment[CharacterEqPart::Head];
    // The second helmet loses its model name in the content, and no object is made for it below.
    helmets[1].modelName.clear();
    const Ref<Object> hunter = NewObject("Hunter");
    for (const int order : {0, 2}) NewObject(helmets[order].modelName)->SetParent(hunter);
    const auto model = hunter->Add<CharacterMenuModel>();
    // The bare head comes between two helmets, so the first has to be taken off although nothing
    // replaces it, and the third has to appear from nothing.
    for (const auto& [order, worn] : {std::pair(0, "helmet_0 "), {1, ""}, {2, "helmet_2 "}}) {
        model->LoadPart(helmets[order]);
        // The empty model name must not lead to the hunter himself being switched off.
        EXPECT_TRUE(hunter->IsActive()) << order;
        std::string seen;
        for (const Ref<Object>& garment : hunter->Children())
            if (garment->IsActive()) seen += garment->name + " ";
        EXPECT_EQ(seen, worn);
    }
}

TEST_F(CharacterMenuModelTest, GarmentsMayShareAModel) {
    auto& helmets = global<GameDataHolder>().characterEquipment[CharacterEqPart::Head];
    // Helmets 0 and 2 now name the same object. Hiding the models of all unworn helmets after
    // showing the worn one would hide it again.
    helmets[2].modelName = helmets[0].modelName;
    const Ref<Object> hunter = NewObject("Hunter"), shared = NewObject(helmets[0].modelName),
                      other = NewObject(helmets[1].modelName);
    for (const Ref<Object>& garment : {shared, other}) garment->SetParent(hunter);
    const auto model = hunter->Add<CharacterMenuModel>();
    for (const int order : {0, 1, 2}) {
        model->LoadPart(helmets[order]);
        // The shared model is on for orders 0 and 2 and off for 1, where the other one takes its
        // place.
        EXPECT_EQ(shared->IsActive(), order != 1) << order;
        EXPECT_EQ(other->IsActive(), order == 1) << order;
    }
}

TEST_F(CharacterMenuModelTest, WhatNoTableNamesIsNotWorn) {
    const Ref<Object> hunter = NewObject("Hunter"), old = NewObject("old_hat");
    // The child has a renderer like a garment, but its name is in no equipment table, so
    // refreshing has to switch it off.
    old->SetParent(hunter);
    old->Add<MeshRenderer>();
    hunter->Add<CharacterMenuModel>()->RefreshCurrentModel();
    EXPECT_FALSE(old->IsActive());
}

TEST_F(CharacterMenuModelTest, WhoWearsWhatNoLongerExistsHasABodyAllTheSame) {
    auto& jackets = global<GameDataHolder>().characterEquipment[CharacterEqPart::Body];
    const Ref<Object> hunter = NewObject("Hunter"), first = NewObject(jackets[0].modelName);
    first->SetParent(hunter);
    first->Add<MeshRenderer>();
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    // Orders count from 0, so Count() is one past the last jacket. This stands for a saved choice
    // that the content no longer holds.
    character.Equip(*character.GetCharacterEquipment(CharacterEqPart::Body, jackets.Count()));
    hunter->Add<CharacterMenuModel>()->RefreshCurrentModel();
    // The first jacket serves in its place, so the body is not left empty.
    EXPECT_TRUE(first->IsActive());
}

TEST_F(CharacterMenuModelTest, AGarmentWhoseModelIsMissingUncoversNothing) {
    auto& content = global<GameDataHolder>().characterEquipment;
    auto& skins = content[CharacterEqPart::Skin];
    const std::string mask = content[CharacterEqPart::Mask][0].modelName;
    // While a skin is previewed, the mask is to be hidden. The hunter gets a model for the first
    // skin but none for the second.
    WriteFile("templates/Hunter",
              "{name: Hunter, CharacterMenuModel: {hideOnPreview: {Skin: Mask}}, children: [{name: " + mask +
                  "}, {name: " + skins[0].modelName + "}]}");
    const Ref<Object> hunter = Copy(global<Scenes>().FindTemplate("Hunter"));
    const auto model = hunter->Get<CharacterMenuModel>();
    model->LoadPart(skins[0]);
    EXPECT_FALSE(hunter->FindChild(mask)->IsActive());
    model->LoadPart(skins[1]);
    // With no model to show for the second skin, the mask comes back instead of staying hidden
    // from the step before.
    EXPECT_TRUE(hunter->FindChild(mask)->IsActive());
}

}
