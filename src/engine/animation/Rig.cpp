/*
 * Turns clip data into writes on the objects and components below a top object. Add and
 * FindObjects resolve paths to slots, and clips that move the same data share a slot, which lets
 * them blend. A pose needs a cleared Mix, filled by Sample and perhaps joined with others by
 * Mix::Add, then Rest, Lay and Write in that order. The lowest slots, 0 for turns and steps and 0
 * to 3 for numbers, stand for missing objects and are never laid.
 */
#include "engine/animation/Rig.h"

#include "engine/core/Describe.h"
#include "engine/core/World.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

float Dot(const Quat& a, const Quat& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

// A turn and its opposite sign are the same: adds along the shorter way.
void AddTurn(Quat& sum, const Quat& turn, float share) {
    // A sum still at zero gives a dot of 0, so the first turn goes in with its own sign.
    const float k = Dot(sum, turn) < 0 ? -share : share;
    sum = {sum.x + turn.x * k, sum.y + turn.y * k, sum.z + turn.z * k, sum.w + turn.w * k};
}

// The two moments of an imported clip around a time.
struct Moments {
    Moments(const Clip::Bones& bones, float time) {
        // With 31 moments at a rate of 30, time 0.55 gives place 16.5: first 16, next 17, part
        // 0.5. At or past the end first and next are both the last moment and part is 0, so
        // nothing is read beyond the data.
        const float place = Clamp(time * bones.rate, 0, float(bones.moments - 1));
        first = std::size_t(place);
        next = std::min(first + 1, std::size_t(bones.moments - 1));
        part = place - float(first);
    }
    Vec3 Of(const std::vector<Vec3>& all, std::size_t width, std::size_t i) const {
        return FreeBlend(all[first * width + i], all[next * width + i], part);
    }
    std::size_t first, next;
    float part;
};

bool IsTurn(const Clip::Track& track) {
    return track.what == Clip::Track::Turn || (track.field && track.field->kind == &fieldKind<Quat>);
}

float ValueAt(const Clip::Track& track, std::size_t number, float time) {
    const Curve& curve = track.curves[number];
    if (!track.holds) return curve.At(time);
    // A held curve jumps instead of blending: with keys 1 at 0 s and 5 at 2 s, time 1.9 still
    // gives 1. Before the first key the first value holds, and a curve without keys gives 0.
    float value = curve.keys.empty() ? 0 : curve.keys[0].value;
    for (const Curve::Key& key : curve.keys)
        if (key.time <= time) value = key.value;
    return value;
}

}

int Rig::Add(std::shared_ptr<const Clip> clip) {
    // A clip that is already here keeps its one place. Clips are never taken out, so a returned
    // place stays valid, and so do the pointers into clips that steps and writtenSteps hold.
    for (std::size_t i = 0; i < clips.size(); ++i)
        if (clips[i].clip == clip) return int(i);
    clips.emplace_back().clip = std::move(clip);
    FindObjects(int(clips.size()) - 1);
    return int(clips.size()) - 1;
}

void Rig::FindObjects(int place) {
    Known& known = clips[std::size_t(place)];
    if (known.isWhole) return;
    // Assumed whole until find meets a slot that is still 0. Then a later call runs again and
    // looks up only what was missing, while filled slots keep their numbers.
    known.isWhole = true;
    const auto find = [&](std::vector<int>& slots, std::size_t i, const std::string& path, Clip::Track::What what,
                          const Clip::Track* track = nullptr) {
        slots.resize(std::max(slots.size(), i + 1));
        if (slots[i] == 0) slots[i] = FindSlot(path, what, track);
        known.isWhole &= slots[i] != 0;
    };
    const Clip& clip = *known.clip;
    const auto mark = [&](int slot, std::size_t count) {
        for (std::size_t i = 0; i < count && slot; ++i) isMoved[std::size_t(slot) + i] = true;
    };
    for (std::size_t i = 0; i < clip.bones.turned.size(); ++i)
        find(known.turned, i, clip.bones.turned[i], Clip::Track::Turn);
    for (std::size_t i = 0; i < clip.bones.moved.size(); ++i) {
        find(known.moved, i, clip.bones.moved[i], Clip::Track::At);
        mark(known.moved[i], 3);
        if (!root.empty() && clip.bones.moved[i] == root) known.rootMoved = int(i), rootSlot = known.moved[i];
    }
    for (std::size_t i = 0; i < clip.bones.scaled.size(); ++i) {
        find(known.scaled, i, clip.bones.scaled[i], Clip::Track::Scale);
        mark(known.scaled[i], 3);
    }
    for (std::size_t i = 0; i < clip.tracks.size(); ++i) {
        const Clip::Track& track = clip.tracks[i];
        find(known.tracks, i, track.path, track.what, &track);
        if (!root.empty() && track.path == root && track.what == Clip::Track::At && track.curves.size() == 3)
            known.rootTrack = int(i), rootSlot = known.tracks[i];
        // Only the numbers with a curve are marked: a track with first 1 and one curve marks y of
        // a place and leaves x and z alone.
        if (known.tracks[i] && !IsTurn(track)) mark(known.tracks[i] + track.first, track.curves.size());
    }
}

bool Rig::HasLost() const {
    return std::any_of(places.begin(), places.end(), [](const Place& place) { return !place.owner; });
}

Rig::Place Rig::Find(Object& object, Clip::Track::What what, const Clip::Track* track) const {
    Place place{&object, &object, nullptr, nullptr, nullptr, Floats, 0, 3};
    switch (what) {
    case Clip::Track::At: place.data = &object.at; return place;
    case Clip::Track::Scale: place.data = &object.scale; return place;
    case Clip::Track::Turn: place.data = &object.turn, place.kind = Turn; return place;
    case Clip::Track::Active: place.data = &object, place.kind = Active, place.count = 1; return place;
    case Clip::Track::Field: break;
    }
    for (const auto& component : object.Components()) {
        if (!component->IsAlive() || !component->GetType().Is(*track->component)) continue;
        // self has to follow type up the chain, since a field's offset counts from the class that
        // declares it and a base may lie at another address.
        void* self = component->GetType().facts.fromComponent(component.get());
        for (const Type* type = &component->GetType(); type; type = type->base) {
            if (track->field >= type->fields.data() && track->field < type->fields.data() + type->fields.size()) {
                place.owner = component.get();
                place.component = component.get();
                place.field = track->field;
                place.data = static_cast<char*>(self) + track->field->offset;
                const FieldKind* kind = track->field->kind;
                // A bool declared by Component itself is taken as its switch and goes through
                // SetEnabled; other bools are written straight into the data.
                const bool isSwitch = type == &Component::StaticType();
                // Step is left for a field of another kind without curves: its track carries whole
                // values to be read in, not numbers to blend.
                place.kind = kind == &fieldKind<Quat>     ? Turn
                             : kind == &fieldKind<double> ? Double
                             : kind == &fieldKind<int>    ? Whole
                             : kind == &fieldKind<bool>   ? (isSwitch ? Enabled : Flag)
                             : track->curves.empty()      ? Step
                                                          : Floats;
                place.count = kind == &fieldKind<Colour> ? 4
                              : kind == &fieldKind<Vec3> ? 3
                              : kind == &fieldKind<Vec2> ? 2
                                                         : 1;
                return place;
            }
            if (type->base) self = type->facts.toBase(self);
        }
    }
    return {};
}

int Rig::FindSlot(const std::string& path, Clip::Track::What what, const Clip::Track* track) {
    const Ref<Object> object = path.empty() ? Ref<Object>(top) : top.FindChild(path);
    if (!object) return 0;
    const Place found = Find(*object, what, track);
    if (!found.data) return 0;
    // The same data found through another clip gives the same slot. Places whose owner is gone are
    // passed over, because a new object may have come to lie at the old address.
    for (const Place& place : places)
        if (place.data == found.data && place.kind == found.kind && place.owner) return place.slot;
    return AddSlots(found, path);
}

int Rig::AddSlots(const Place& found, const std::string& path) {
    // Bit n is set when layer n may move this path. Without masks only layer 0 gets its bit. A
    // listed path covers itself and what is below it: Hips/Arm takes in Hips/Arm/Hand but not
    // Hips/Armour, since a slash must follow.
    unsigned mask = 0;
    for (std::size_t layer = 0; layer < std::max(masks.size(), std::size_t(1)); ++layer) {
        const bool isFree = layer >= masks.size() || masks[layer].empty();
        const bool isListed = !isFree && std::any_of(masks[layer].begin(), masks[layer].end(), [&](const auto& top) {
            return path.starts_with(top) && (path.size() == top.size() || path[top.size()] == '/');
        });
        if (isFree || isListed) mask |= 1u << layer;
    }
    Place& place = places.emplace_back(found);
    if (place.kind == Turn) {
        place.slot = int(restTurns.size());
        // The rest is whatever the object holds now, so an object found late rests in the pose
        // that it has at that time.
        restTurns.push_back(*static_cast<const Quat*>(place.data));
        turnMasks.push_back(mask);
        return place.slot;
    }
    if (place.kind == Step) {
        place.slot = int(steps.size());
        steps.push_back(nullptr);
        writtenSteps.push_back(nullptr);
        return place.slot;
    }
    place.slot = int(restNumbers.size());
    for (int i = 0; i < place.count; ++i) {
        const float rest = place.kind == Floats    ? static_cast<const float*>(place.data)[i]
                           : place.kind == Double  ? float(*static_cast<const double*>(place.data))
                           : place.kind == Whole   ? float(*static_cast<const int*>(place.data))
                           : place.kind == Active  ? float(place.object->IsActive())
                           : place.kind == Enabled ? float(place.component->IsEnabled())
                                                   : float(*static_cast<const bool*>(place.data));
        restNumbers.push_back(rest);
        numberMasks.push_back(mask);
        isMoved.push_back(false);
    }
    return place.slot;
}

void Rig::Clear(Mix& mix) const {
    // Sizes follow the slots known now, so a mix cleared before more clips or objects were added
    // can be too short for Sample. Turns start as zero sums, not as the identity, which would
    // weigh in as a turn of its own.
    mix.turns.assign(restTurns.size(), {0, 0, 0, 0});
    mix.turnShares.assign(restTurns.size(), 0);
    mix.numbers.assign(restNumbers.size(), 0);
    mix.numberShares.assign(restNumbers.size(), 0);
    mix.steps.assign(steps.size(), {});
}

void Rig::Mix::Add(const Mix& other, float share) {
    for (std::size_t i = 0; i < other.turns.size(); ++i) {
        AddTurn(turns[i], other.turns[i], share);
        turnShares[i] += other.turnShares[i] * share;
    }
    for (std::size_t i = 0; i < other.numbers.size(); ++i) {
        numbers[i] += other.numbers[i] * share;
        numberShares[i] += other.numberShares[i] * share;
    }
    // Steps cannot be summed, so the one with the greater share stays; on a tie it is the one that
    // was there first.
    for (std::size_t i = 0; i < other.steps.size(); ++i)
        if (other.steps[i].second * share > steps[i].second)
            steps[i] = {other.steps[i].first, other.steps[i].second * share};
}

void Rig::Sample(int place, float time, float share, Mix& mix) const {
    const Known& known = clips[std::size_t(place)];
    const Clip& clip = *known.clip;
    // Values go in already multiplied by their share: 20 at share 0.4 adds 8 to the number and 0.4
    // to its share. Lay relies on this.
    const auto addNumber = [&](std::size_t slot, float value) {
        mix.numbers[slot] += value * share;
        mix.numberShares[slot] += share;
    };
    const auto addVector = [&](std::size_t slot, Vec3 value) {
        addNumber(slot, value.x);
        addNumber(slot + 1, value.y);
        addNumber(slot + 2, value.z);
    };

    if (clip.bones.moments > 0) {
        const Moments moments(clip.bones, time);
        const std::size_t turned = known.turned.size();
        const Quat* first = clip.bones.turns.data() + moments.first * turned;
        const Quat* next = clip.bones.turns.data() + moments.next * turned;
        const float nextShare = share * moments.part, firstShare = share - nextShare;
        for (std::size_t i = 0; i < turned; ++i) {
            // A bone without an object has slot 0 here, so its turn goes into a sum that is not
            // used and the loop needs no test.
            const auto slot = std::size_t(known.turned[i]);
            AddTurn(mix.turns[slot], first[i], firstShare);
            AddTurn(mix.turns[slot], next[i], nextShare);
            mix.turnShares[slot] += share;
        }
        for (std::size_t i = 0; i < known.moved.size(); ++i)
            addVector(std::size_t(known.moved[i]), moments.Of(clip.bones.places, known.moved.size(), i));
        for (std::size_t i = 0; i < known.scaled.size(); ++i)
            addVector(std::size_t(known.scaled[i]), moments.Of(clip.bones.scales, known.scaled.size(), i));
    }

    for (std::size_t i = 0; i < clip.tracks.size(); ++i) {
        const Clip::Track& track = clip.tracks[i];
        const auto slot = std::size_t(known.tracks[i]);
        if (slot == 0) continue;
        if (!track.steps.empty()) {
            const Value* value = &track.steps[0].second;
            for (const auto& [start, step] : track.steps)
                if (start <= time) value = &step;
            if (share > mix.steps[slot].second) mix.steps[slot] = {value, share};
        } else if (IsTurn(track)) {
            // An angle without keys keeps its rest value, so a track that swings only y does not
            // flatten x and z.
            Vec3 angles = restTurns[slot].ToEuler();
            if (!track.curves[0].keys.empty()) angles.x = ValueAt(track, 0, time);
            if (!track.curves[1].keys.empty()) angles.y = ValueAt(track, 1, time);
            if (!track.curves[2].keys.empty()) angles.z = ValueAt(track, 2, time);
            AddTurn(mix.turns[slot], Quat::FromEuler(angles), share);
            mix.turnShares[slot] += share;
        } else {
            for (std::size_t k = 0; k < track.curves.size(); ++k)
                addNumber(slot + std::size_t(track.first) + k, ValueAt(track, k, time));
        }
    }
}

Vec3 Rig::RootAt(int place, float time) const {
    const Known& known = clips[std::size_t(place)];
    const Clip& clip = *known.clip;
    if (known.rootMoved >= 0)
        return Moments(clip.bones, time).Of(clip.bones.places, known.moved.size(), std::size_t(known.rootMoved));
    if (known.rootTrack < 0) return {};
    const Clip::Track& track = clip.tracks[std::size_t(known.rootTrack)];
    return {ValueAt(track, 0, time), ValueAt(track, 1, time), ValueAt(track, 2, time)};
}

void Rig::Rest() {
    // Also brings both lists to the present number of slots, so it has to run before Lay once
    // clips were added.
    turns = restTurns;
    numbers = restNumbers;
    std::fill(steps.begin(), steps.end(), nullptr);
}

void Rig::Lay(const Mix& mix, float weight, unsigned layer) {
    const unsigned bit = 1u << layer;
    for (std::size_t i = 1; i < mix.turns.size(); ++i) {
        const float part = turnMasks[i] & bit ? weight : 0;
        const float rest = 1 - part * mix.turnShares[i];
        Quat turn{turns[i].x * rest, turns[i].y * rest, turns[i].z * rest, turns[i].w * rest};
        AddTurn(turn, mix.turns[i], part);
        const float length = std::sqrt(Dot(turn, turn));
        // Opposed turns can cancel to length 0; then the turn beneath stays, as dividing would
        // give NaN.
        if (length > 0) turns[i] = {turn.x / length, turn.y / length, turn.z / length, turn.w / length};
    }
    for (std::size_t i = 4; i < mix.numbers.size(); ++i) {
        const float part = numberMasks[i] & bit ? weight : 0;
        // With 10 beneath, a mixed 8 of share 0.4 and weight 1 this gives 10 * 0.6 + 8 = 14. Where
        // no clip said anything the share is 0 and the number stays.
        numbers[i] = numbers[i] * (1 - part * mix.numberShares[i]) + mix.numbers[i] * part;
    }
    // A step counts from half strength on, whichever layer lays it, and a later layer replaces an
    // earlier one.
    for (std::size_t i = 1; i < mix.steps.size(); ++i)
        if (mix.steps[i].first && mix.steps[i].second * weight >= 0.5f) steps[i] = mix.steps[i].first;
}

void Rig::Write() {
    // x and z go back to rest while y keeps the mixed height, so a clip can bob the root but not
    // carry it away.
    if (rootSlot) {
        numbers[std::size_t(rootSlot)] = restNumbers[std::size_t(rootSlot)];
        numbers[std::size_t(rootSlot) + 2] = restNumbers[std::size_t(rootSlot) + 2];
    }
    const auto tell = [this] {
        if (changed && changed->IsAlive()) World::TellFields(*changed);
        changed = nullptr;
    };
    for (std::size_t i = 0; i < places.size(); ++i) {  // hooks that this runs may let the list grow
        const Place place = places[i];
        if (!place.owner) continue;
        if (changed != place.component) tell();
        WritePlace(place);
    }
    tell();
}

void Rig::WritePlace(const Place& place) {
    const auto slot = std::size_t(place.slot);
    const auto set = [&]<class T>(T value) {
        T& data = *static_cast<T*>(place.data);
        if (data == value) return;
        data = value;
        if (place.component) changed = place.component;
    };
    switch (place.kind) {
    case Turn: return set(turns[slot]);
    case Floats:
        for (std::size_t i = 0; i < std::size_t(place.count); ++i) {
            float& data = static_cast<float*>(place.data)[i];
            // Numbers that no clip sets are left as they are in the object, so other code may move
            // them.
            if (!isMoved[slot + i] || data == numbers[slot + i]) continue;
            data = numbers[slot + i];
            if (place.component) changed = place.component;
        }
        return;
    case Double: return set(double(numbers[slot]));
    case Whole: return set(RoundToInt(numbers[slot]));
    // Blended switches flip at half: 0.6 of on and 0.4 of off gives on.
    case Flag: return set(numbers[slot] >= 0.5f);
    case Active: return place.object->SetActive(numbers[slot] >= 0.5f);
    case Enabled: return place.component->SetEnabled(numbers[slot] >= 0.5f);
    case Step: break;
    }
    // Compares with the step written last, not with the data, so a value set elsewhere meanwhile
    // stays until another step comes.
    if (!steps[slot] || steps[slot] == writtenSteps[slot]) return;
    // Noted before the reading, so a step that throws is not read again while it stays the current
    // one.
    writtenSteps[slot] = steps[slot];
    Reader reader(Reader::Strict);
    reader.here = place.object;
    place.field->kind->read(place.data, *steps[slot], reader);
    changed = place.component;
    reader.ThrowProblems();
}

}
