/*
 * Gives a boss the size, colour and marks listed for its enemy number, and makes pictures of its
 * head. Show changes a model in place; TakeHead sets up a temporary scene, dresses a copied boss
 * through Show and renders it once into a texture. Pictures asked for by number alone are kept and
 * handed out again.
 */
#include "game/enemies/BossLook.h"

#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/level/Level.h"

namespace game {

DESCRIBE(BossLook::Look) { FIELDS(colour, size, hasScars, hasMarks); }
DESCRIBE(BossLook, Component) { FIELDS(model, headSize, headShift, looks); }

void BossLook::Created() { Show(Level::GetTargetEnemyID()); }

// An enemy without an entry leaves the model as it stands. The scale is set outright, not
// multiplied, so a later call replaces an earlier one.
void BossLook::Show(int enemyID) {
    const Look* look = looks.Find(enemyID);
    if (!look) return;
    model->scale = Vec3{1, 1, 1} * look->size;
    const auto show = [&](const char* name, bool isShown) {
        if (const Ref<Object> part = model->FindChild(name)) part->SetActive(isShown);
    };
    show("Scars", look->hasScars);
    show("Marks", look->hasMarks);
    model->FindChild("Skin")->Get<SkinnedRenderer>()->values.Set(
        "_Color", Vec4{look->colour.x, look->colour.y, look->colour.z, 1});
}

namespace {

struct HeadPictures {
    Dictionary<int, Resource<Sprite>> byBoss;
};

}

Resource<Sprite> BossLook::TakeHead(int enemyID) {
    constexpr int pixels = 320;
    // A reference into the shared dictionary, so filling it stores the picture. One that came back
    // empty is tried again at the next call.
    Resource<Sprite>& picture = global<HeadPictures>().byBoss[enemyID];
    if (!picture) picture = TakeHead(enemyID, pixels);
    return picture;
}

Resource<Sprite> BossLook::TakeHead(int enemyID, int pixels) {
    const Enemy* row = global<GameDataHolder>().enemies.Find(enemyID);
    if (!row) return nullptr;
    const Ref<Object> original = global<Scenes>().FindTemplate("Enemy" + std::to_string(row->prefabID) + "Boss");
    if (!original) return nullptr;

    const Ref<Object> place = Copy(global<Scenes>().FindTemplate("menu/HeadPicture"));
    const Ref<Object> boss = Copy(original, place->FindChild("Animal"));
    const auto controller = boss->Get<NavPointEnemyController>();
    controller->SetEnabled(false);
    boss->SetLayerOfAll(place->layer);
    const auto look = boss->Get<BossLook>();
    // Has to come before the head is measured: GetHeadSize reads the scale that is set here.
    look->Show(enemyID);

    const float size = look->GetHeadSize();
    // At right angles to each other (1 * 0.55 - 0.55 * 1 = 0), so a shift along toTail moves the
    // head sideways in the picture and not in depth.
    const Vec3 from = Normalized(Vec3{1, 0.1f, 0.55f}), toTail = Normalized(Vec3{0.55f, 0, -1});
    const Vec3 middle = controller->body->GetHitBoxTransform(HitBoxType::HeadShot)->Position() -
                        toTail * (look->headShift.x * size) + Vec3{0, look->headShift.y * size, 0};
    const Ref<Object> camera = place->FindChild("Camera");
    camera->SetPosition(middle + from * 12.f);
    camera->LookAt(middle);
    place->FindChild("Key")->SetPosition(middle + from * (2 * size) + Vec3{0, 2.2f * size, 0} - toTail * size);
    place->FindChild("Rim")->SetPosition(middle - from * size + Vec3{0, 1.6f * size, 0} + toTail * (1.5f * size));
    const auto eye = camera->Get<Camera>();
    eye->flatHeight = size;
    eye->target = Texture::MakeTarget(pixels, pixels);
    eye->Render();
    place->SetActive(false);
    place->Destroy();
    return Sprite::Make(eye->target);
}

}
