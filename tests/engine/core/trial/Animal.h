// An animal that walks its route, can be shot, and goes back to its pool.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/trial/Timelines.h"

namespace game {

class AnimalPool;

class Animal : public Component {
public:
    enum class State { Calm, Alarmed, Dead };
    enum class Species { Deer, Boar };

    void Spawn(std::vector<Vec3> newRoute);
    void TakeHit(float damage);
    State GetState() const { return state; }

    Event<Ref<Animal>> died;
    Ref<AnimalPool> pool;

protected:
    void Enabled() override;

private:
    Sequence Walk();
    Sequence WalkTo(Vec3 goal);
    Sequence RoarNowAndThen();
    void Roar();
    void Die();
    void ReturnToPool();

    Species species = Species::Deer;
    State state = State::Calm;
    float speed = 3, health = 10, fullHealth = 10;
    int roars = 0;
    Ref<Object> head;
    std::vector<Vec3> route;
    DESCRIBED(Animal)
};
ENUM_NAMES(Animal::Species, Deer, Boar)

class AnimalPool : public Component {
public:
    Ref<Animal> Take();
    void Return(const Ref<Animal>& animal);
    int Waiting() const { return int(waiting.size()); }

protected:
    void Started() override;

private:
    Ref<Animal> original;
    int count = 1;
    std::vector<Ref<Animal>> waiting;
    DESCRIBED(AnimalPool)
};

}
