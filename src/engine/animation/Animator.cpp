/*
 * Drives an animated object through a Machine made from its controller. Calls that need the
 * machine go through Find, which makes it on first use and anew when the controller has changed.
 * Move advances the time, may shift the object and raises moved; Pose lets the machine set the
 * pose and raises posed; Update does both by hand. Listeners may destroy the animator or change
 * its controller, so the steps hold the machine and check again afterwards.
 */
#include "engine/animation/Animator.h"

#include "engine/animation/Machine.h"
#include "engine/animation/Players.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

namespace engine {

DESCRIBE(Animator, Component) {
    FIELDS(controller, speed, movesInSteps, appliesRootMotion);
    OPERATIONS(Set, Trigger, Untrigger, Rebind);
}
DESCRIBE(StateBehaviour, Component) {}

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::Created() {
    for (const auto& behaviour : Owner().GetAll<StateBehaviour>()) behaviour->Destroy();  // came with a copy
    Find();
}

void Animator::TreeChanged() {
    if (global<Players>().animators.Note(*this) || !IsAlive() || !IsEnabled() || !machine) return;
    machine->Restart(false);  // its object has been switched off
    isPosed = false;
}

std::shared_ptr<Machine> Animator::Find() const {
    if (machine && machine->controller == controller.Pointer()) return machine;
    // The member is emptied before End runs, since End may make calls that come back to Find. Such
    // a call may already have made the new machine, hence the second look at it below.
    if (const auto last = std::exchange(machine, nullptr)) last->End();
    if (controller && !machine) machine = std::make_shared<Machine>(const_cast<Animator&>(*this), controller.Pointer());
    return machine;
}

int Animator::FindParameter(Name name) const {
    const auto found = Find();
    const int place = found ? found->FindParameter(name.hash) : -1;
    if (found && place < 0) Blame("parameter", name);
    return place;
}

void Animator::Blame(const char* kind, Name name) const {
    global<Log>().Fault(FullName() + ": its controller '" + controller.Name() + "' has no " + kind + " '" +
                        (name.text.empty() ? std::to_string(name.hash) : std::string(name.text)) + "'");
}

void Animator::Set(Name parameter, float value) {
    if (const int place = FindParameter(parameter); place >= 0) machine->parameters[std::size_t(place)] = value;
}
float Animator::Get(Name parameter) const {
    const int place = FindParameter(parameter);
    return place < 0 ? 0 : machine->parameters[std::size_t(place)];
}
bool Animator::Has(Name parameter) const {
    const auto found = Find();
    return found && found->FindParameter(parameter.hash) >= 0;
}
void Animator::Trigger(Name parameter) { Set(parameter, 1); }
void Animator::Untrigger(Name parameter) { Set(parameter, 0); }

int Animator::FindState(Name name, int layer) const {
    const auto found = Find();
    if (!found) return -1;
    const bool hasLayer = layer >= 0 && layer < int(found->layers.size());
    const int place = hasLayer ? found->FindState(name.hash, layer) : -1;
    if (place < 0) Blame("state", name);
    return place;
}

void Animator::Play(Name state, float time, int layer) { Start(state, 0, time, layer); }
void Animator::Blend(Name state, float seconds, int layer) { Start(state, seconds, 0, layer); }

void Animator::Start(Name state, float blend, float time, int layer) {
    const int place = FindState(state, layer);
    if (place < 0) return;
    // FindState has just called Find, so machine is set and fits the controller. Play comes with a
    // blend of 0, Blend with a time of 0.
    machine->Start(layer, place, blend, time, time);
    isPosed = false;
}

Animator::State Animator::Current(int layer) const {
    const auto found = Find();
    return found ? found->Describe(layer, found->layers.at(std::size_t(layer)).now) : State();
}
Animator::State Animator::Next(int layer) const {
    // IsInTransition has called Find and checked the layer, as at throws for one that does not
    // exist; so the plain index is in range here.
    return IsInTransition(layer) ? machine->Describe(layer, machine->layers[std::size_t(layer)].next) : State();
}
bool Animator::IsInTransition(int layer) const {
    const auto found = Find();
    return found && found->layers.at(std::size_t(layer)).isBlending;
}
void Animator::SetLayerWeight(int layer, float weight) {
    if (const auto found = Find()) found->layers.at(std::size_t(layer)).weight = Clamp(weight, 0, 1);
}

void Animator::Rebind() {
    if (const auto found = Find()) found->Restart(true);
    isPosed = false;
}

void Animator::Update(float seconds) {
    Move(seconds);
    Pose(0);
}

void Animator::Move(float seconds) {
    const auto found = Find();
    if (!found) return;
    Object& object = Owner();
    // The motion comes in the object's own axes, so it is scaled first and then turned: at scale 2
    // a step of 0.5 becomes 1 along the turned axis.
    const Vec3 motion = object.Rotation() * (object.Scale() * found->Move(seconds * speed));
    if (appliesRootMotion) object.SetPosition(object.Position() + motion);
    moved.Raise(motion);
    // A listener of moved may have brought another controller. found keeps the old machine alive,
    // but only the current one may tell.
    if (machine == found) found->Tell();
}

void Animator::Pose(float ahead) {
    if (!IsAlive()) return;  // what was told may have destroyed it
    if (const auto found = Find()) found->Pose(ahead * speed);
    isPosed = true;
    if (IsAlive()) posed.Raise();
}

// The name holds a view of value.text, not a copy, so value must outlive the field.
void ReadValue(Animator::Name& field, const Value& value, Reader&) { field = value.text; }

}
