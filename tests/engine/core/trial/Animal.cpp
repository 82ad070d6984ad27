#include "engine/core/trial/Animal.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"

namespace game {

void Animal::Spawn(std::vector<Vec3> newRoute) {
    route = std::move(newRoute);
    health = fullHealth;
    state = State::Calm;
    Owner().SetPosition(route.front());
    Owner().SetActive(true);
    Start(Walk());
}

void Animal::Enabled() { Start(RoarNowAndThen()); }

Sequence Animal::Walk() {
    for (const Vec3 goal : route) co_await WalkTo(goal);
    TakeHit(health);  // the wolves at the end of the route: this stops the very sequence that runs
    speed = 0;
}

Sequence Animal::WalkTo(Vec3 goal) {
    Owner().LookAt(goal);
    while (Owner().Position() != goal) {
        Owner().SetPosition(MoveTowards(Owner().Position(), goal, speed * FrameTimeOf(Timeline::Enemy)));
        co_await NextFrame();
    }
}

Sequence Animal::RoarNowAndThen() {
    while (true) {
        co_await TimelineSeconds(Timeline::Global, RandomReal(10, 20));
        Roar();
    }
}

void Animal::Roar() { ++roars; }

void Animal::TakeHit(float damage) {
    if (state == State::Dead) return;
    health -= damage;
    if (health <= 0) Die();
}

void Animal::Die() {
    state = State::Dead;
    StopAll();
    died.Raise(this);
    CallLater(&Animal::ReturnToPool, 3);
}

void Animal::ReturnToPool() { pool->Return(this); }

DESCRIBE(Animal, Component) {
    FIELDS(species, speed, fullHealth, head, route);
    OPERATIONS(Roar, Die, ReturnToPool);
}

void AnimalPool::Started() {
    for (int i = 0; i < count; ++i) Return(Copy(original, Owner()));
}

Ref<Animal> AnimalPool::Take() {
    if (waiting.empty()) Return(Copy(original, Owner()));
    const Ref<Animal> animal = waiting.front();
    waiting.erase(waiting.begin());
    animal->pool = this;
    return animal;
}

void AnimalPool::Return(const Ref<Animal>& animal) {
    animal->Owner().SetActive(false);
    waiting.push_back(animal);
}

DESCRIBE(AnimalPool, Component) { FIELDS(original, count); }

}
