/*
 * Puts a copy of the right hunter template at the map's place for him and gives him the equipped
 * rifle's model. CreateHero keeps a hunter whose pose still fits, and SpawnGun keeps a rifle that
 * is already there, so repeated calls add nothing. SamplePlayerPose freezes both in one pose and
 * creates the winner first if nobody stands there.
 */
#include "game/result/PostGameHero.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/draw/Camera.h"
#include "game/armory/GunPreview.h"
#include "game/level/Level.h"
#include "game/level/SpawnHolder.h"
#include "game/player/EquippedGun.h"
#include "game/player/WeaponStats.h"

namespace game {

Sequence PostGameHero::CreateHero(bool isWon) {
    const bool isUnderwater = Level::IsUnderwater();
    Owner().SetActive(true);
    if (heroCam) heroCam->SetEnabled(!isUnderwater);
    // Winner and loser are separate templates, so a changed result needs a new copy.
    if (isWinPose != isWon) RemoveHero();
    if (const auto places = SpawnHolder::Instance()) {
        Owner().SetPosition(places->postGameHeroPos->Position());
        Owner().SetRotation(places->postGameHeroPos->Rotation());
    }
    if (!hero) {
        hero = Copy(isUnderwater ? underwaterHero : isWon ? winHero : loseHero, heroPos);
        if (const auto pose = hero->Get<ClipPlayer>()) pose->Sample(pose->first, 0);  // he is drawn at once
    }
    isWinPose = isWon;
    if (isUnderwater) co_await NextFrame();  // he needs both hands there
    else co_await SpawnGun();
}

void PostGameHero::RemoveHero() {
    if (hero) hero->Destroy();
    // The rifle hangs under the hunter, so both references go together; SpawnGun would otherwise
    // take the old one for present.
    hero = gun = nullptr;
}

// In his hands, as his pose moves it, or where his template has a place for it.
Sequence PostGameHero::SpawnGun() {
    const auto equipped = EquippedGun::Get();
    const Ref<Object> original =
        equipped ? global<Scenes>().FindTemplate("PostGameWeapon" + std::to_string(equipped->gunID)) : nullptr;
    if (gun || !original) co_return;
    const Ref<Object> place = hero->FindChild("Gun");
    gun = Copy(original, place ? place : hero);
    const auto preview = gun->Get<GunPreview>();
    preview->SetScope(equipped->scopeID, equipped->scopeSlot);
    const auto pose = hero->Get<ClipPlayer>();
    if (place || !pose) co_return;
    // The rifle plays the hunter's own clip from the same moment, to stay in his moving hands.
    preview->aimAnimation->Play(pose->first);
    preview->aimAnimation->Sample(pose->first, 0);
    co_await NextFrame();
}

Sequence PostGameHero::SamplePlayerPose(int gunGroup) {
    constexpr float poses = 14;
    if (!hero) co_await CreateHero(true);
    const auto body = hero->Get<ClipPlayer>();
    if (!body) co_return;
    const auto rifle = gun ? gun->Get<GunPreview>()->aimAnimation : nullptr;
    for (const Ref<ClipPlayer>& player : {body, rifle}) {
        if (!player) continue;
        player->Stop();
        // Group 6 gives 7/14, the middle of the clip. The rifle is sampled with the body's clip
        // and time, so that the two match.
        player->Sample(body->first, body->Length(body->first) * float(gunGroup + 1) / poses);
    }
}

DESCRIBE(PostGameHero, Component) {
    FIELDS(winHero, loseHero, underwaterHero, heroPos, heroCam);
    UNSAVED(isWinPose);
    OPERATIONS(CreateWinHero, CreateLoseHero, SamplePlayerPose);
}

}
