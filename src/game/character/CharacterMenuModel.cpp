#include "game/character/CharacterMenuModel.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/ModelPictures.h"
#include "game/character/CharacterEquipmentContent.h"
#include "game/character/CharacterPrefs.h"
#include "game/content/GameDataHolder.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

DESCRIBE(CharacterMenuModel, Component) {}

// Of his clothes, from so many metres above the ground.
static Resource<Texture> TakeFrom(float middle, float height, int pixelsAcross, int pixelsDown,
                                  const std::function<void(Object& clothes)>& dress) {
    const auto makePlace = [=] {
        const Ref<Object> place = Copy(global<Scenes>().FindTemplate("menu/GarmentPicture"));
        const Ref<Camera> camera = place->FindChild("Camera")->Get<Camera>();
        camera->Owner().at.y = middle;
        camera->flatHeight = height;
        dress(*place->FindChild("Clothes"));
        return place;
    };
    return ModelPictures::Take(makePlace, pixelsAcross, pixelsDown);
}

void CharacterMenuModel::ShowOnly(CharacterEqPart part, int order) {
    const auto* garments = global<GameDataHolder>().characterEquipment.Find(part);
    if (!garments) return;
    const auto* shown = garments->Find(order);
    if (shown && !Owner().FindChild(shown->modelName)) return;  // he keeps on what he wears
    for (const auto& [place, garment] : *garments)
        if (const Ref<Object> model = Owner().FindChild(garment.modelName)) model->SetActive(place == order);
}

void CharacterMenuModel::RefreshCurrentModel() {
    for (const auto& [part, garments] : global<GameDataHolder>().characterEquipment) {
        const auto* worn = PlayerData::Prefs().characterPrefs.GetEquipedElement(part);
        ShowOnly(part, worn ? worn->orderId : -1);
    }
}

void CharacterMenuModel::LoadPart(const CharacterEquipmentContent& viewed) {
    RefreshCurrentModel();
    ShowOnly(viewed.partType, viewed.order);
    if (viewed.partType == CharacterEqPart::Skin) ShowOnly(CharacterEqPart::Mask, -1);  // it covers the face
}

Resource<Sprite> CharacterMenuModel::TakePicture(const CharacterEquipmentContent& garment) {
    struct GarmentPictures {
        Dictionary<std::string, Resource<Sprite>> byModel;
    };
    Resource<Sprite>& picture = global<GarmentPictures>().byModel[garment.modelName];
    if (picture) return picture;
    const auto dress = [model = garment.modelName, part = garment.partType](Object& clothes) {
        if (part == CharacterEqPart::Backpack) clothes.turn = Quat::About({0, 1, 0}, -25);  // from behind
        for (const Ref<Renderer>& renderer : clothes.GetAllBelow<Renderer>(true))
            renderer->Owner().SetActive(renderer->Owner().name == model);
    };
    static constexpr struct {
        float middle, height;  // metres above the ground
    } views[] = {{1.68f, 0.36f}, {1.76f, 0.34f}, {1.62f, 0.36f}, {1.2f, 0.85f},
                 {1.2f, 0.95f},  {0.62f, 1.05f}, {0.2f, 0.48f}};
    const auto& view = views[int(garment.partType) - 1];
    return picture = Sprite::Make(TakeFrom(view.middle, view.height, 164, 164, dress));
}

Resource<Texture> CharacterMenuModel::TakePortrait() {
    return TakeFrom(0.98f, 2.05f, 264, 656,
                    [](Object& clothes) { clothes.Add<CharacterMenuModel>()->RefreshCurrentModel(); });
}

}
