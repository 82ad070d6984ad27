/*
 * Dresses the menu's hunter by switching models on and off below one body, and takes pictures of
 * single garments. Created switches everything off, RefreshCurrentModel then puts on what the
 * saved state names, and LoadPart lays a viewed garment over that. All three ways of dressing end
 * in ShowOnly, which changes one part of the body or leaves it untouched.
 */
#include "game/character/CharacterMenuModel.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/ModelPictures.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/GameDataHolder.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

DESCRIBE(CharacterMenuModel, Component) { FIELDS(hideOnPreview); }

void CharacterMenuModel::Created() {  // also those that no table names
    // ShowOnly reaches only models that the equipment table names, so any others would stay
    // visible for good if they weren't switched off here.
    for (const Ref<Renderer>& garment : Owner().GetAllBelow<Renderer>(true)) garment->Owner().SetActive(false);
}

bool CharacterMenuModel::ShowOnly(CharacterEqPart part, int order) {
    const auto* garments = global<GameDataHolder>().characterEquipment.Find(part);
    if (!garments) return false;
    const auto* shown = garments->Find(order);
    const std::string worn = shown ? shown->modelName : "";
    // All checks come before the first switch, so a refusal leaves the part as it was. An unknown
    // order from 0 up is refused, as is a model that the body lacks; -1 finds no garment, leaves
    // the name empty and so switches the whole part off.
    if ((!shown && order >= 0) || (!worn.empty() && !FindModel(worn))) return false;
    // Models are compared by name, not by entry. Otherwise a later entry with the same model would
    // switch off what the worn one had just switched on.
    for (const auto& [place, garment] : *garments)  // several may share a model
        if (const Ref<Object> model = FindModel(garment.modelName)) model->SetActive(garment.modelName == worn);
    return true;
}

Ref<Object> CharacterMenuModel::FindModel(const std::string& name) const {
    return name.empty() ? nullptr : Owner().FindChild(name);
}

void CharacterMenuModel::RefreshCurrentModel() {
    for (const auto& [part, garments] : global<GameDataHolder>().characterEquipment) {
        const auto* worn = PlayerData::Prefs().characterPrefs.GetEquipedElement(part);
        if (worn && ShowOnly(part, worn->orderId)) continue;
        // Reached when nothing is worn there or it can't be shown. The part keeps a model that is
        // still on; only if none is does it get the garment of order 0. A worn garment without a
        // model was accepted above, so it isn't replaced.
        const bool isBare = std::ranges::none_of(garments, [this](const auto& garment) {
            const Ref<Object> model = FindModel(garment.value.modelName);
            return model && model->IsActive();
        });
        if (isBare) ShowOnly(part, 0);  // what he wears comes from another version
    }
}

void CharacterMenuModel::LoadPart(const CharacterEquipmentContent& viewed) {
    // Begins from what is worn, so that parts hidden for the previous preview come back before
    // this one hides its own.
    RefreshCurrentModel();
    if (!ShowOnly(viewed.partType, viewed.order)) return;
    if (const auto* covering = hideOnPreview.Find(viewed.partType))
        for (const CharacterEqPart part : *covering) ShowOnly(part, -1);
}

Resource<Sprite> CharacterMenuModel::TakePicture(const CharacterEquipmentContent& garment) {
    struct GarmentPictures {
        Dictionary<std::string, Resource<Sprite>> byModel;
    };
    // Kept by model name, so garments that share a model share one picture.
    Resource<Sprite>& picture = global<GarmentPictures>().byModel[garment.modelName];
    if (picture) return picture;
    static constexpr struct {
        float middle, height;  // metres above the ground
    } views[] = {{1.68f, 0.36f}, {1.76f, 0.34f}, {1.62f, 0.36f}, {1.2f, 0.85f},
                 {1.2f, 0.95f},  {0.62f, 1.05f}, {0.2f, 0.48f}};
    // The part's number less 1 picks the row, so parts must be numbered from 1 to 7 in the order
    // of the rows, and a further part needs a row of its own.
    const auto makePlace = [view = views[int(garment.partType) - 1], model = garment.modelName,
                            part = garment.partType] {
        const Ref<Object> place = Copy(global<Scenes>().FindTemplate("menu/GarmentPicture"));
        const Ref<Camera> camera = place->FindChild("Camera")->Get<Camera>();
        camera->Owner().at.y = view.middle;
        camera->flatHeight = view.height;
        const Ref<Object> clothes = place->FindChild("Clothes");
        if (part == CharacterEqPart::Backpack) clothes->turn = Quat::About({0, 1, 0}, -25);  // from behind
        // The copied place carries many garments; only the renderer with the model's name is left
        // on for the picture.
        for (const Ref<Renderer>& renderer : clothes->GetAllBelow<Renderer>(true))
            renderer->Owner().SetActive(renderer->Owner().name == model);
        return place;
    };
    return picture = Sprite::Make(ModelPictures::Take(makePlace, 164, 164));
}

}
