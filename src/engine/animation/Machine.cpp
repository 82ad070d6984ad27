/*
 * Advances the layered states of a controller and turns them into root motion, a pose and a queue
 * of calls. Move carries each layer's clocks on, gathers the clip calls and behaviour notices it
 * passes in `told`, and lets Follow take at most one transition per layer; Tell then runs that
 * queue, and Pose samples the layers into the rig without moving the clocks. Times count rounds of
 * a clip, so 1.25 is a quarter into the second round. `before` marks how far calls and root motion
 * are done, and `isNew` that Entered has not been noted.
 */
#include "engine/animation/Machine.h"

#include "engine/animation/Calls.h"
#include "engine/core/Fields.h"
#include "engine/core/World.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

struct NoCopies : Copier {
    Target* CopyOf(const Target&) const override { return nullptr; }
};

// Where a clip stands after so many rounds: from 0 to 1.
float Within(const Clip& clip, float rounds) {
    // Rounding down also serves clips that run backwards: 2.25 gives 0.25 and -0.25 gives 0.75. A
    // clip that does not loop stays at its end or its beginning.
    return clip.isLooping ? rounds - std::floor(rounds) : Clamp(rounds, 0, 1);
}

// The controller is shared and const, so its behaviours are only patterns: each machine makes its
// own component on the animator's object. Refresh comes after the copy, so that it meets the
// fields already filled.
Ref<StateBehaviour> AddBehaviour(Object& object, const Type& type, const Component& original) {
    Component& behaviour = World::NewComponent(object, type);
    CopyFields(type, type.facts.fromComponent(&behaviour), type.facts.fromComponent(const_cast<Component*>(&original)),
               NoCopies());
    global<World>().Refresh(behaviour);
    return behaviour.As<StateBehaviour>();
}

}

Machine::Machine(Animator& animator, std::shared_ptr<const Controller> given)
    : controller(std::move(given)), animator(animator), rig(animator.Owner()) {
    rig.root = controller->root;
    for (const Controller::Layer& layer : controller->layers) rig.masks.push_back(layer.mask);
    for (const Controller::Layer& layer : controller->layers) {
        auto& states = known.emplace_back();
        for (const Controller::State& state : layer.states) {
            Known& mine = states.emplace_back();
            // `known` matches the controller's layers, states and clips index for index. A missing
            // clip keeps its slot as -1, or the places from SharesOf would point at the wrong
            // clip.
            for (const auto& [value, clip] : state.clips) mine.clips.push_back(clip ? rig.Add(clip.Pointer()) : -1);
            for (const auto& [type, behaviour] : state.behaviours)
                mine.behaviours.push_back(AddBehaviour(animator.Owner(), *type, *behaviour));
        }
        layers.emplace_back().weight = layer.weight;
    }
    Restart(true);
}

void Machine::End() {
    rig.Rest();
    rig.Write();
    for (const auto& states : known)
        for (const Known& state : states)
            for (const Ref<StateBehaviour>& behaviour : state.behaviours)
                if (behaviour) behaviour->Destroy();
}

int Machine::FindParameter(int hash) const {
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (controller->parameters[i].hash == hash) return int(i);
    return -1;
}

int Machine::FindState(int hash, int layer) const {
    const auto& states = controller->layers[std::size_t(layer)].states;
    for (std::size_t i = 0; i < states.size(); ++i)
        if (states[i].hash == hash || states[i].hashInLayer == hash) return int(i);
    return -1;
}

// Triggers fall back even when the other parameters are kept. Each layer returns to its first
// state but keeps its weight, and what waits in `told` is dropped, so no behaviour hears Left for
// the state it was in.
void Machine::Restart(bool parametersToo) {
    parameters.resize(controller->parameters.size());
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parametersToo || controller->parameters[i].isTrigger) parameters[i] = controller->parameters[i].value;
    for (Layer& layer : layers) {
        layer.now = {};
        layer.isBlending = layer.isFrozen = false;
    }
    told.clear();
}

void Machine::Start(int place, int state, float blend, float time, float before) {
    Layer& layer = layers[std::size_t(place)];
    const Playing begun{.state = state, .time = time, .before = before};
    if (blend <= 0) {
        Note(place, layer.now, Left);
        if (layer.isBlending) Note(place, layer.next, Left);
        layer.now = begun;
        layer.isBlending = layer.isFrozen = false;
        return;
    }
    if (layer.isBlending) {
        // Sampled into a mix of its own, because Sample clears its target first and may still have
        // to read `layer.frozen`, when the interrupted blend had itself begun from a frozen one.
        Rig::Mix reached;
        Sample(place, 0, reached);
        layer.frozen = std::move(reached);
        layer.isFrozen = true;
        Note(place, layer.now, Left);
        // The state that was being blended to becomes `now`, and its clock, calls and root motion
        // go on while the frozen mix shows in its place.
        layer.now = layer.next;
    }
    // Only a blend above 0 gets here, which PartOf relies on when it divides by it.
    layer.next = begun;
    layer.isBlending = true;
    layer.blended = 0;
    layer.blend = blend;
}

const Controller::State& Machine::StateOf(int layer, const Playing& playing) const {
    return controller->layers[std::size_t(layer)].states[std::size_t(playing.state)];
}

// Which of its clips show: at most two, with their places in the state.
Machine::Shares Machine::SharesOf(const Controller::State& state) const {
    const auto& clips = state.clips;
    const auto has = [&](std::size_t i) { return i < clips.size() && clips[i].second; };
    // With fewer than two clips `by` is not read, as it may be -1.
    if (clips.size() < 2) return {{{has(0) ? 0 : -1, 1}, {-1, 0}}};
    const float value = parameters[std::size_t(state.by)];
    // Finds the pair of clips around the value, which needs them in ascending order. With clips at
    // 0, 2 and 7 a value of 3 stops at 2 and 7, and the shares are 0.8 and 0.2; a value of 9 is
    // clamped and shows the last alone.
    std::size_t next = 1;
    while (next + 1 < clips.size() && clips[next].first < value) ++next;
    const float low = clips[next - 1].first, high = clips[next].first;
    const float part = Clamp((value - low) / (high - low), 0, 1);
    return {{{has(next - 1) ? int(next - 1) : -1, 1 - part}, {has(next) ? int(next) : -1, part}}};
}

int Machine::ShownOf(const Controller::State& state) const {
    const Shares shares = SharesOf(state);
    return shares[1].share > shares[0].share ? shares[1].clip : shares[0].clip;
}

// The lengths are mixed by share: 1 second at 0.8 and 0.5 seconds at 0.2 make 0.9. The fallback of
// 1 lets states without clips run, one round a second at normal speed, and keeps RateOf from
// dividing by zero.
float Machine::LengthOf(const Controller::State& state) const {
    float length = 0;
    for (const auto& [place, share] : SharesOf(state))
        if (place >= 0) length += state.clips[std::size_t(place)].second->length * share;
    return length > 0 ? length : 1;
}

float Machine::PaceOf(const Controller::State& state) const {
    return state.speedBy < 0 ? 1 : parameters[std::size_t(state.speedBy)];
}

// Both clips of a state run at this one rate, so a walk and a run of different lengths stay in
// step. Speed 1, pace 1.5 and length 0.75 give 2 rounds a second; a negative rate plays backwards.
float Machine::RateOf(const Controller::State& state) const { return state.speed * PaceOf(state) / LengthOf(state); }

// In slow motion blends are slow too.
float Machine::PartOf(int place, float ahead) const {
    const Layer& layer = layers[std::size_t(place)];
    if (!layer.isBlending) return 0;
    // Only the size of the pace counts, so a blend also advances towards a state that runs
    // backwards, while a pace of 0 halts it. With 0.05 of 0.2 seconds blended, 0.05 seconds ahead
    // at pace 1 give 0.5.
    return Clamp((layer.blended + ahead * std::abs(PaceOf(StateOf(place, layer.next)))) / layer.blend, 0, 1);
}

Animator::State Machine::Describe(int layer, const Playing& playing) const {
    const Controller::State& state = StateOf(layer, playing);
    const int shown = ShownOf(state);
    Animator::State described;
    described.name = state.name;
    described.hash = state.hash;
    described.time = playing.time;
    described.length = LengthOf(state);
    if (shown >= 0) {
        const Clip& clip = *state.clips[std::size_t(shown)].second;
        described.clip = clip.name;
        described.isLooping = clip.isLooping;
    }
    // The clock of a clip that does not loop runs on past 1, which transitions with a later
    // `after` need; only the description stops at the end.
    if (!described.isLooping) described.time = std::min(described.time, 1.0f);
    return described;
}

void Machine::Note(int layer, Playing& playing, What what) {
    if (what == Left && playing.isNew) return;  // nobody knows that it was there
    // Cleared before the early return below, or a state without behaviours would begin anew with
    // every move.
    if (what == Entered) playing.isNew = false;
    const auto& behaviours = known[std::size_t(layer)][std::size_t(playing.state)].behaviours;
    if (behaviours.empty()) return;
    // Described now and not in Tell, because by then the state may have moved on or been replaced.
    const auto state = std::make_shared<const Animator::State>(Describe(layer, playing));
    for (const Ref<StateBehaviour>& behaviour : behaviours)
        told.push_back([behaviour, state, what] {
            // A call run earlier from the queue may have destroyed the behaviour. A fault in one
            // behaviour is reported and does not keep the rest of the queue from running.
            if (!behaviour) return;
            try {
                if (what == Entered) behaviour->Entered(*state);
                else if (what == Updated) behaviour->Updated(*state);
                else behaviour->Left(*state);
            } catch (...) {
                ReportFault(behaviour->GetKeeper(), "state behaviour");
            }
        });
}

Vec3 Machine::Move(float seconds) {
    Vec3 motion;
    for (int place = 0; place < int(layers.size()); ++place) {
        Layer& layer = layers[std::size_t(place)];
        const float part = PartOf(place, 0);
        MoveOn(place, layer.now, seconds, 1 - part, motion);
        if (layer.isBlending) {
            MoveOn(place, layer.next, seconds, part, motion);
            // Kept in seconds and already clamped: 0.15 of 0.2 plus 0.1 at pace 1 gives a part of
            // 1, so 0.2, and the blend ends in this move.
            layer.blended = PartOf(place, seconds) * layer.blend;
            if (layer.blended >= layer.blend) {
                Note(place, layer.now, Left);
                layer.now = layer.next;
                layer.isBlending = layer.isFrozen = false;
            }
        }
        if (seconds != 0) Follow(place);  // triggers wait while time stands still
    }
    return motion;
}

void Machine::Begin(int layer, Playing& playing) {
    Note(layer, playing, Entered);
    for (const int clip : known[std::size_t(layer)][std::size_t(playing.state)].clips)
        if (clip >= 0) rig.FindObjects(clip);
    NoteCalls(layer, playing, true);
}

void Machine::NoteCalls(int layer, const Playing& playing, bool isBeginning) {
    const Controller::State& state = StateOf(layer, playing);
    const int shown = ShownOf(state);
    // Compares operations only, not arguments. If walk and run both call a footstep, only the clip
    // with the greater share does so; an operation that the shown clip lacks is still called from
    // the other.
    const auto isOfShown = [&](const Clip::Call& call) {
        if (shown < 0) return false;
        const auto& calls = state.clips[std::size_t(shown)].second->calls;
        return std::ranges::find(calls, call.operation, &Clip::Call::operation) != calls.end();
    };
    for (const auto& [place, share] : SharesOf(state)) {
        if (place < 0 || share <= 0) continue;
        const auto& clip = state.clips[std::size_t(place)].second.Pointer();
        for (const Clip::Call* call : isBeginning ? CallsAt(*clip, playing.before, RateOf(state) >= 0)
                                                  : CallsBetween(*clip, playing.before, playing.time))
            if (place == shown || !isOfShown(*call))
                told.push_back([&owner = animator, call, clip] { MakeCall(*call, owner); });
    }
}

void Machine::MoveOn(int layer, Playing& playing, float seconds, float share, Vec3& motion) {
    // States that Follow takes have begun already; this catches the first state, and those set by
    // Restart or by a Start from elsewhere.
    if (playing.isNew) Begin(layer, playing);
    const Controller::State& state = StateOf(layer, playing);
    playing.time += seconds * RateOf(state);
    NoteCalls(layer, playing, false);
    if (layer == 0 && !controller->root.empty())
        for (const auto& [place, part] : SharesOf(state)) {
            if (place < 0 || part <= 0) continue;
            const Clip& clip = *state.clips[std::size_t(place)].second;
            const int inRig = known[0][std::size_t(playing.state)].clips[std::size_t(place)];
            const auto at = [&](float time) { return rig.RootAt(inRig, time * clip.length); };
            // When a loop wraps, the difference of places leaps back, so whole rounds are added.
            // From 0.9 to 1.2 on a clip that covers 2 metres evenly: 0.4 - 1.8 + 2 = 0.6 metres.
            Vec3 way = at(Within(clip, playing.time)) - at(Within(clip, playing.before));
            const float rounds = clip.isLooping ? std::floor(playing.time) - std::floor(playing.before) : 0;
            if (rounds != 0) way += (at(1) - at(0)) * rounds;
            motion += way * (part * share);
        }
    // Must follow the calls and the way, which both measure from the old value.
    playing.before = playing.time;
    Note(layer, playing, Updated);
}

void Machine::Follow(int place) {
    Layer& layer = layers[std::size_t(place)];
    // During a blend the state blended to decides, so a blend can be interrupted by that state's
    // own transitions.
    const Playing& last = layer.isBlending ? layer.next : layer.now;
    const Controller::Transition* taken = nullptr;
    for (const auto* list : {&controller->layers[std::size_t(place)].any, &StateOf(place, last).next})
        for (const Controller::Transition& transition : *list)
            if (!taken && Holds(transition, last)) taken = &transition;
    if (!taken) return;
    // Only the triggers of the transition taken are used up; others stay set until one of theirs
    // is taken.
    for (const Controller::Condition& condition : taken->conditions)
        if (controller->parameters[std::size_t(condition.parameter)].isTrigger)
            parameters[std::size_t(condition.parameter)] = 0;

    // What a long frame has passed beyond the moment of the change belongs to the new state.
    const float rate = RateOf(StateOf(place, last));
    const bool isDue = taken->conditions.empty() && rate > 0;
    // With `after` 0.9, time 1.1 and 2 rounds a second, 0.1 seconds are left over, and a new state
    // at 1 round a second starts at 0.1. `last` refers into the layer that Start overwrites, so it
    // has to be read before.
    const float seconds = isDue ? std::min((last.time - taken->after) / rate, Clock::longestFrame) : 0;
    const float time = seconds * RateOf(controller->layers[std::size_t(place)].states[std::size_t(taken->to)]);
    // `before` is 0 although the time may be later, so the next move still makes the calls and the
    // way of the skipped stretch.
    Start(place, taken->to, taken->blend, time, 0);
    Begin(place, layer.isBlending ? layer.next : layer.now);
}

bool Machine::Holds(const Controller::Transition& transition, const Playing& playing) const {
    bool usesTrigger = false;
    for (const Controller::Condition& condition : transition.conditions) {
        const float value = parameters[std::size_t(condition.parameter)];
        usesTrigger |= controller->parameters[std::size_t(condition.parameter)].isTrigger;
        bool holds = false;
        switch (condition.test) {
        case Controller::Condition::Above: holds = value > condition.value; break;
        case Controller::Condition::Below: holds = value < condition.value; break;
        case Controller::Condition::AtLeast: holds = value >= condition.value; break;
        case Controller::Condition::AtMost: holds = value <= condition.value; break;
        case Controller::Condition::Equal: holds = value == condition.value; break;
        case Controller::Condition::Unequal: holds = value != condition.value; break;
        }
        if (!holds) return false;
    }
    // A condition such as IsLocked stays true, so a transition from `any` into the playing state
    // would restart it with every move. A trigger is used up and `after` has to be reached again,
    // so those may lead back to the same state.
    if (transition.to == playing.state && !usesTrigger && transition.after < 0) return false;  // it would never end
    return transition.after < 0 || playing.time >= transition.after;
}

void Machine::Tell() {
    // The queue is emptied before it runs, so a call that starts a state or restarts the machine
    // changes a fresh `told` and not the one being walked. What it adds waits for the next Tell.
    for (const auto& call : std::exchange(told, {})) call();
}

void Machine::Sample(int place, float ahead, Rig::Mix& into) const {
    const Layer& layer = layers[std::size_t(place)];
    const float part = PartOf(place, ahead);
    rig.Clear(into);
    if (layer.isFrozen) into.Add(layer.frozen, 1 - part);
    else SamplePlaying(place, layer.now, ahead, 1 - part, into);
    if (layer.isBlending) SamplePlaying(place, layer.next, ahead, part, into);
}

void Machine::SamplePlaying(int layer, const Playing& playing, float ahead, float share, Rig::Mix& into) const {
    const Controller::State& state = StateOf(layer, playing);
    // Looks ahead without changing the clock: at 0.95, 0.1 seconds on at 1 round a second show a
    // looping clip at 0.05.
    const float time = playing.time + ahead * RateOf(state);
    for (const auto& [place, part] : SharesOf(state)) {
        if (place < 0 || part * share <= 0) continue;
        const Clip& clip = *state.clips[std::size_t(place)].second;
        const int inRig = known[std::size_t(layer)][std::size_t(playing.state)].clips[std::size_t(place)];
        rig.Sample(inRig, Within(clip, time) * clip.length, part * share, into);
    }
}

void Machine::Pose(float ahead) {
    // Every pose begins from rest and then takes the layers in order, the first at full weight
    // whatever its own says. Objects are written once, after the last layer.
    rig.Rest();
    for (int i = 0; i < int(layers.size()); ++i) {
        const float weight = i == 0 ? 1 : layers[std::size_t(i)].weight;
        if (weight <= 0) continue;
        Sample(i, ahead, mix);
        rig.Lay(mix, weight, unsigned(i));
    }
    rig.Write();
}

}
