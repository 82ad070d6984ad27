// Clips from the actions of models: all that any action of the model moves, sampled at even times.

#include "engine/animation/ModelClip.h"

#include "engine/core/Binding.h"
#include "engine/draw/ModelFile.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

namespace engine {

namespace {

using Track = ModelFile::Track;

Vec4 Mixed(const Vec4& a, const Vec4& b, float partA, float partB) {
    return {a.x * partA + b.x * partB, a.y * partA + b.y * partB, a.z * partA + b.z * partB, a.w * partA + b.w * partB};
}

// Needs at least one key; before the first and after the last the value holds. Curved tracks keep
// three vectors for each key, the slope in, the value and the slope out, so the value of key 2 is
// at index 7.
Vec4 ValueAt(const Track& track, float time) {
    const std::size_t each = track.blend == Track::Curved ? 3 : 1, middle = each / 2;
    const auto value = [&](std::size_t key) { return track.values[key * each + middle]; };
    const std::size_t next =
        std::size_t(std::upper_bound(track.times.begin(), track.times.end(), time) - track.times.begin());
    if (next == 0) return value(0);
    const std::size_t last = next - 1;
    if (next == track.times.size() || track.blend == Track::Steps) return value(last);
    const float span = track.times[next] - track.times[last], t = (time - track.times[last]) / span, rest = 1 - t;
    if (track.blend == Track::Curved) {
        // A cubic Hermite curve, with the slopes scaled by the span because they are per second.
        // Halfway, each value weighs 2 * 0.25 = 0.5 and each slope an eighth of the span.
        const Vec4 start = Mixed(value(last), track.values[last * 3 + 2], 1 + 2 * t, t * span);
        const Vec4 end = Mixed(value(next), track.values[next * 3], 1 + 2 * rest, -rest * span);
        return Mixed(start, end, rest * rest, t * t);
    }
    const Vec4 a = value(last), b = value(next);
    // A quaternion and its negative are the same turn. When the product is below 0 the second is
    // negated, so that the mix takes the shorter way; ToTurn brings the result back to length 1.
    const bool isFar = track.kind == Track::Turn && a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0;
    return Mixed(a, b, rest, isFar ? -t : t);
}

Quat ToTurn(const Vec4& v) {
    const float length = std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z + v.w * v.w);
    return length > 0 ? Quat{v.x / length, v.y / length, v.z / length, v.w / length} : Quat();
}

}

static std::shared_ptr<Clip> MakeClip(const ModelFile& model, const ModelFile::Action& action) {
    auto clip = std::make_shared<Clip>();
    clip->length = action.length;
    clip->isLooping = action.isLooping;
    auto calls = action.calls;
    std::sort(calls.begin(), calls.end());
    for (const auto& [time, text] : calls) {
        Clip::Call& call = clip->calls.emplace_back();
        call.time = time;
        call.operation = SplitCall(text, call.arguments);
    }

    std::map<std::pair<int, int>, const Track*> moved;  // by kind and node; none where this action leaves it at rest
    // Tracks of other actions only add an empty entry, so that all clips of a model list the same
    // paths in the same order.
    for (const ModelFile::Action& other : model.actions)
        for (const Track& track : other.tracks)
            if (const Track*& known = moved[{track.kind, track.node}]; &other == &action && !track.times.empty())
                known = &track;

    Clip::Bones& bones = clip->bones;
    // Near 30 moments a second, with one at each end: 1 second gives 31. The small allowance keeps
    // 1.0001 seconds from getting one more. The rate is then fitted so that the last moment falls
    // on the end; length 0 gives a single moment.
    bones.moments = int(std::ceil(clip->length * 30 - 0.01f)) + 1;
    bones.rate = clip->length > 0 ? float(bones.moments - 1) / clip->length : 1;
    for (const auto& [place, track] : moved) {
        const auto& [kind, node] = place;
        auto& paths = kind == Track::Turn ? bones.turned : kind == Track::At ? bones.moved : bones.scaled;
        paths.push_back(model.PathOf(node));
    }
    // Values are stored moment by moment, and within each in the order of the paths above, so both
    // loops must walk `moved` alike.
    for (int moment = 0; moment < bones.moments; ++moment)
        for (const auto& [place, track] : moved) {
            const auto& [kind, node] = place;
            const ModelFile::Node& rest = model.nodes[std::size_t(node)];
            const Vec4 value = track ? ValueAt(*track, float(moment) / bones.rate) : Vec4();
            const Vec3 vector{value.x, value.y, value.z};
            if (kind == Track::Turn) bones.turns.push_back(track ? ToTurn(value) : rest.turn);
            else if (kind == Track::At) bones.places.push_back(track ? vector : rest.at);
            else bones.scales.push_back(track ? vector : rest.scale);
        }
    return clip;
}

// A missing model gives null, but a model without the action throws.
std::shared_ptr<Clip> LoadModelClip(const std::string& modelName, const std::string& actionName) {
    const Resource<ModelFile> model(modelName);
    if (!model) return nullptr;
    for (const ModelFile::Action& action : model->actions)
        if (action.name == actionName) return MakeClip(*model, action);
    throw std::runtime_error("models/" + modelName + ".glb has no action '" + actionName + "'");
}

}
