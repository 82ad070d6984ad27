// The player's hunter after a hunt, with his rifle, at the place that each map keeps for him: as he has won or lost.
// Nothing in play shows him yet; the scene DebugHero does.
#include "engine/draw/Camera.h"
#include "engine/animation/ClipPlayer.h"
#include "game/armory/GunPreview.h"
#include "game/level/MissionInitializer.h"
#include "game/level/SpawnHolder.h"
#include "game/player/PlayerData.h"
#include "game/weapons/WeaponStats.h"

namespace game {

class PostGameHero : public Component {
public:
    Sequence CreateWinHero() { return CreateHero(true); }
    Sequence CreateLoseHero() { return CreateHero(false); }

private:
    Sequence CreateHero(bool isWon) {
        const bool isUnderwater = MissionInitializer::IsUnderwater();
        Owner().SetActive(true);
        if (heroCam) heroCam->SetEnabled(!isUnderwater);
        if (hero && isWinPose != isWon) {
            hero->Destroy();
            hero = gun = nullptr;
        }
        if (const auto places = SpawnHolder::Instance()) {
            Owner().SetPosition(places->postGameHeroPos->Position());
            Owner().SetRotation(places->postGameHeroPos->Rotation());
        }
        if (!hero) hero = Copy(isUnderwater ? underwaterHero : isWon ? winHero : loseHero, heroPos);
        if (isUnderwater) co_await NextFrame();
        else co_await SpawnGun();
        isWinPose = isWon;
    }

    // In his hands, as his pose moves it, or where his template has a place for it.
    Sequence SpawnGun() {
        const auto& equipped = global<PlayerData>().equippedGun;
        const Ref<Object> original =
            equipped ? global<Scenes>().FindTemplate("PostGameWeapon" + std::to_string(equipped->gunID)) : nullptr;
        if (gun || !original) co_return;
        const Ref<Object> place = hero->FindChild("Gun");
        gun = Copy(original, place ? place : hero);
        const auto preview = gun->Get<GunPreview>();
        preview->SetScope(equipped->scopeID, equipped->scopeSlot);
        const auto pose = hero->Get<ClipPlayer>();
        if (place || !pose) co_return;
        preview->aimAnimation->AddClip(pose->Find(pose->first), pose->first);
        preview->aimAnimation->Play(pose->first);
        co_await NextFrame();
    }

    Ref<Object> winHero, loseHero, underwaterHero;  // templates
    Ref<Object> heroPos;
    Ref<Camera> heroCam;
    Ref<Object> hero, gun;
    bool isWinPose = false;
    DESCRIBED(PostGameHero)
};
DESCRIBE(PostGameHero, Component) {
    FIELDS(winHero, loseHero, underwaterHero, heroPos, heroCam);
    UNSAVED(isWinPose);
    OPERATIONS(CreateWinHero, CreateLoseHero);
}

}
