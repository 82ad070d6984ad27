/*
 * Loads a clip by name, from a model when the name has a colon, else from its YAML text.
 * ClipReader walks that text once and fills the clip: a track's name is cut at its dots to find
 * what it moves, and its keys become curves for numbers or steps for other values. Problems are
 * gathered in the reader and thrown together after the last key, so the methods go on or return
 * after Fail. Times pass through NoteTime, which demands their order and remembers the latest for
 * a clip that gives no length.
 */
#include "engine/animation/Clip.h"

#include "engine/animation/ModelClip.h"
#include "engine/core/Assets.h"
#include "engine/core/Binding.h"
#include "engine/core/Describe.h"

#include <algorithm>

namespace engine {

namespace {

// The type's own fields come first, then those of its bases. A null type gives null, which
// FindFieldOf relies on when the component is unknown.
const Field* FindField(const Type* type, std::string_view name) {
    for (; type; type = type->base)
        for (const Field& field : type->fields)
            if (field.name == name) return &field;
    return nullptr;
}

// How many numbers a field has; 0 when it is no number.
int CountNumbers(const FieldKind* kind) {
    if (kind == &fieldKind<float> || kind == &fieldKind<double> || kind == &fieldKind<int> || kind == &fieldKind<bool>)
        return 1;
    if (kind == &fieldKind<Vec2>) return 2;
    // A turn counts three, for its angles in degrees, though a Quat is made of four numbers.
    if (kind == &fieldKind<Vec3> || kind == &fieldKind<Quat>) return 3;
    return kind == &fieldKind<Colour> ? 4 : 0;
}

class ClipReader {
public:
    ClipReader(Clip& clip, const std::string& file) : reader(Reader::Strict, file), clip(clip) {}

    void Read(const Value& text) {
        if (text.kind != Value::Named) reader.Fail(text, "expected 'tracks:', 'calls:', 'length:' or 'loops:'");
        for (std::size_t i = 0; i < text.names.size(); ++i) {
            const std::string& key = text.names[i];
            const Value& value = text.items[i];
            if (key == "length") ReadValue(clip.length, value, reader);
            else if (key == "loops") ReadValue(clip.isLooping, value, reader);
            else if (key == "tracks") ReadTracks(value);
            else if (key == "calls") ReadCalls(value);
            else reader.Fail(value, "a clip has no '" + key + "'");
        }
        reader.ThrowProblems();
        // lastTime is complete only now, after tracks and calls: a last key at 0.5 and a last call
        // at 0.8 give 0.8.
        if (clip.length <= 0) clip.length = lastTime;
    }

private:
    void ReadTracks(const Value& objects) {
        for (std::size_t i = 0; i < objects.names.size(); ++i)
            for (std::size_t k = 0; k < objects.items[i].names.size(); ++k)
                ReadTrack(objects.names[i], objects.items[i].names[k], objects.items[i].items[k]);
    }

    void ReadTrack(const std::string& path, const std::string& name, const Value& keys) {
        Clip::Track track;
        track.path = path;
        // For 'Image.colour.a' start becomes 'Image', the field 'colour' is cut off below, and 'a'
        // is left in rest: part 3 of 4, so one curve with first = 3. For 'at.y' rest is 'y' and
        // first is 1.
        std::string_view rest = name;
        const std::string_view start = CutName(rest);
        int count = 3;
        if (start == "at") track.what = Clip::Track::At;
        else if (start == "turn") track.what = Clip::Track::Turn;
        else if (start == "scale") track.what = Clip::Track::Scale;
        else if (start == "active") track.what = Clip::Track::Active, count = 1;
        else if (!FindFieldOf(track, start, CutName(rest), keys)) return;
        else count = CountNumbers(track.field->kind);
        // Yes and no become curves of 1 and 0 that must not glide from key to key, so these tracks
        // hold.
        track.holds = track.what == Clip::Track::Active || (track.field && track.field->kind == &fieldKind<bool>);

        const int part = PlaceOf(rest, count);
        if (part < 0) return reader.Fail(keys, "'" + name + "' has no part '" + std::string(rest) + "'");
        // Kinds without numbers, such as pictures, keep their values as read. The part is checked
        // before, so 'Image.picture.x' has already failed.
        if (count == 0) return ReadSteps(std::move(track), keys);
        if (rest.empty()) {
            // -1 is for keys with a bare number; where there are more, a key lists them in
            // brackets and curve i takes the one at place i.
            for (int i = 0; i < count; ++i) track.curves.push_back(ReadCurve(keys, count == 1 ? -1 : i));
        } else if (track.what == Clip::Track::Turn || (track.field && track.field->kind == &fieldKind<Quat>)) {
            return AddPartOfTurn(std::move(track), part, ReadCurve(keys, -1));
        } else {
            track.first = part;
            track.curves.push_back(ReadCurve(keys, -1));
        }
        clip.tracks.push_back(std::move(track));
    }

    static std::string_view CutName(std::string_view& dotted) {
        // Without a dot both bounds fall on the size: the whole text is returned and dotted
        // becomes empty. 'at.y' gives 'at' and leaves 'y'.
        const std::size_t dot = std::min(dotted.find('.'), dotted.size());
        const std::string_view name = dotted.substr(0, dot);
        dotted.remove_prefix(std::min(dot + 1, dotted.size()));
        return name;
    }

    bool FindFieldOf(Clip::Track& track, std::string_view component, std::string_view field, const Value& at) {
        track.what = Clip::Track::Field;
        track.component = FindType(component);
        track.field = FindField(track.component, field);
        if (!track.component || !track.component->Is(Component::StaticType()))
            reader.Fail(at, "'" + std::string(component) + "' is neither at, turn, scale or active nor a component");
        else if (!track.field) reader.Fail(at, std::string(component) + " has no field '" + std::string(field) + "'");
        return track.field;
    }

    static int PlaceOf(std::string_view part, int count) {
        if (part.empty()) return 0;
        // With count 4, 'b' is not in xyzw and has place 2 in rgba. With count 3, 'w' has place 3
        // and is thus out of range. A single number has no parts, so a letter after it fails.
        for (const std::string_view parts : {"xyzw", "rgba"})
            if (const auto place = parts.find(part); count > 1 && part.size() == 1 && place < std::size_t(count))
                return int(place);
        return -1;
    }

    // Turns need all three angles at once.
    void AddPartOfTurn(Clip::Track track, int part, Curve curve) {
        // turn.x and turn.z of one object become a single track whose curves 0 and 2 are filled;
        // curve 1 stays empty and leaves that angle at rest.
        auto whole = std::find_if(clip.tracks.begin(), clip.tracks.end(), [&](const Clip::Track& other) {
            return other.path == track.path && other.what == track.what && other.component == track.component &&
                   other.field == track.field;
        });
        if (whole == clip.tracks.end()) {
            track.curves.resize(3);
            whole = clip.tracks.insert(whole, std::move(track));
        }
        whole->curves[std::size_t(part)] = std::move(curve);
    }

    // Of one number (-1), or of one of the numbers that each key lists.
    Curve ReadCurve(const Value& keys, int part) {
        Curve curve;
        if (keys.kind != Value::List) reader.Fail(keys, "expected keys: [[time, value], ...]");
        for (const Value& key : keys.items) {
            if (key.items.size() < 2 || key.items.size() > 4) {
                reader.Fail(key, "a key is [time, value], with the slopes before and after it if it has any");
                break;
            }
            // Time, value, slope before and slope after, in this order; slopes that are left out
            // stay 0.
            float numbers[4] = {};
            for (std::size_t i = 0; i < key.items.size(); ++i) {
                const Value& item = key.items[i];
                // The time is a bare number even where the values are lists: [0.5, [0, 0, 90]]
                // with part 2 gives 0.5 and 90.
                if (i == 0 || part < 0) ReadNumber(numbers[i], item);
                else if (std::size_t(part) < item.items.size()) ReadNumber(numbers[i], item.items[std::size_t(part)]);
                else reader.Fail(item, "expected a number for each of its parts, in [brackets]");
            }
            // The first key is compared with 0, so a negative time is refused; two keys at the
            // same time pass.
            NoteTime(numbers[0], curve.keys.empty() ? 0 : curve.keys.back().time, key);
            curve.keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
        }
        return curve;
    }

    void ReadNumber(float& number, const Value& value) {
        if (value.text == "yes" || value.text == "no") number = value.text == "yes";
        else ReadValue(number, value, reader);
    }

    void ReadSteps(Clip::Track track, const Value& keys) {
        for (const Value& key : keys.items) {
            if (key.items.size() != 2) return reader.Fail(key, "a key is [time, value]");
            float time = 0;
            ReadValue(time, key.items[0], reader);
            NoteTime(time, track.steps.empty() ? 0 : track.steps.back().first, key);
            track.steps.emplace_back(time, key.items[1]);
        }
        clip.tracks.push_back(std::move(track));
    }

    void ReadCalls(const Value& calls) {
        for (const Value& text : calls.items) {
            if (text.items.size() != 2) return reader.Fail(text, "a call is [time, Operation]");
            Clip::Call call;
            ReadValue(call.time, text.items[0], reader);
            // CallsBetween walks the calls in the order stored here, so they must stand by time.
            NoteTime(call.time, clip.calls.empty() ? 0 : clip.calls.back().time, text);
            call.operation = SplitCall(text.items[1].text, call.arguments);
            clip.calls.push_back(std::move(call));
        }
    }

    void NoteTime(float time, float before, const Value& at) {
        if (time < before) reader.Fail(at, "its time comes before that of the one above");
        lastTime = std::max(lastTime, time);
    }

    Reader reader;
    Clip& clip;
    float lastTime = 0;
};

}

std::shared_ptr<Clip> Clip::Load(const std::string& name) {
    std::shared_ptr<Clip> clip;
    // 'Deer:Walk' asks the model Deer for Walk. Without a colon, a text that is not found leaves
    // the clip null, and so the result.
    if (const std::size_t colon = name.find(':'); colon != std::string::npos) {
        clip = LoadModelClip(name.substr(0, colon), name.substr(colon + 1));
    } else if (const auto text = global<Assets>().ReadYaml("clips/" + name)) {
        clip = std::make_shared<Clip>();
        ClipReader(*clip, Assets::FileOf("clips/" + name)).Read(*text);
    }
    if (clip) clip->name = name;
    return clip;
}

}
