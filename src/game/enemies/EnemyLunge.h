// The last leap of an attacker: however large it is, its open mouth comes down before the muzzle. It stands on the
// animator's object, beside the animal's own clips.
#pragma once

#include "game/Precompiled.h"

namespace game {

class NavPointEnemyController;

class EnemyLunge : public Component {
public:
    static Ref<EnemyLunge> Of(const NavPointEnemyController& animal);

    // The goal is where its mouth shall be; about x it turns as far as that is open, about z the head leans over.
    void Begin(const Ref<Object>& goal, const Ref<Object>& prey);
    void Close(float timeLeft);  // each frame: over the ground, to be there in so many seconds
    void Knock() { knock = 1; }  // its head, aside
    void End() { goal = nullptr; }

    Vec3 HeadPlace() const;                          // its middle
    float HeadLength() const { return headLength; }  // from the neck to the snout

protected:
    void Created() override;
    void Disabled() override;

private:
    void Bend();
    void MeasureHead();
    Vec3 MouthPlace() const;

    Ref<NavPointEnemyController> animal;
    Ref<Object> hips, head, jaw, skull;  // the last one is the middle of the head
    float headLength = 0.3f;
    bool isUpright = false;          // a man
    std::vector<Ref<Object>> spine;  // up to the head
    Ref<Object> goal, prey;
    float share = 0;  // of all this
    float bend = 0;   // degrees, of the whole spine
    float knock = 0;  // 1: the blow has just come
    DESCRIBED(EnemyLunge)
};

}
