/*
 * Builds a Controller from its YAML text. ReadWhole first follows 'from' to other controllers and
 * lays each text over the one it starts from, so ControllerReader sees a single finished text. The
 * reader takes parameters and model first, then the layers; within a layer it names the states
 * before it reads their contents, because transitions and conditions refer to states and
 * parameters by index. Problems are gathered and thrown together at the end, and the searches
 * return 0 after a failure so that reading can go on. Names of parameters and states are compared
 * by their hashes.
 */
#include "engine/animation/Controller.h"

#include "engine/animation/StateBehaviour.h"
#include "engine/core/Asking.h"
#include "engine/core/Assets.h"
#include "engine/core/Fields.h"

#include <algorithm>

namespace engine {

namespace {

constexpr std::string_view folder = "controllers/";

// Lays changes over text. Names on both sides are merged downwards, while lists and plain values
// are replaced as a whole: a new 'next:' drops the transitions of the origin instead of adding to
// them.
void Change(Value& text, const Value& changes) {
    if (text.kind != Value::Named || changes.kind != Value::Named) return void(text = changes);
    for (std::size_t i = 0; i < changes.names.size(); ++i) {
        const auto same = std::find(text.names.begin(), text.names.end(), changes.names[i]);
        // New names go to the end and known ones keep their place, so the origin's first state
        // stays the first.
        if (same == text.names.end()) text.Add(changes.names[i], changes.items[i]);
        else Change(text.items[std::size_t(same - text.names.begin())], changes.items[i]);
    }
}

Value ReadWhole(const std::string& name, int depth = 0) {
    const auto text = global<Assets>().ReadYaml(std::string(folder) + name);
    if (!text) return {};
    const Value* origin = text->Find("from");
    if (!origin) return *text;
    // The depth ends chains that lead back to themselves: a text at depth 10 that has a 'from'
    // gets an empty origin and throws below.
    Value whole = depth < 10 ? ReadWhole(origin->text, depth + 1) : Value();
    if (whole.kind == Value::None)
        throw std::runtime_error(Assets::FileOf(std::string(folder) + name) + ":" + std::to_string(origin->line) +
                                 ": no controller '" + origin->text + "' to start from");
    Change(whole, *text);
    return whole;
}

class ControllerReader {
public:
    ControllerReader(Controller& controller, const std::string& file)
        : reader(Reader::Strict, file), controller(controller) {}

    void Read(const Value& text) {
        // Taken out of turn, whatever their place in the file: layers need the parameters for
        // their indexes and the model for the names of their clips.
        if (const Value* parameters = text.Find("parameters")) ReadParameters(*parameters);
        if (const Value* name = text.Find("model")) model = name->text;
        for (std::size_t i = 0; i < text.names.size(); ++i) {
            const std::string& key = text.names[i];
            const Value& value = text.items[i];
            if (key == "layers") ReadLayers(value);
            else if (key == "root") ReadValue(controller.root, value, reader);
            else if (key != "parameters" && key != "model" && key != "from")
                reader.Fail(value, "a controller has no '" + key + "'");
        }
        if (controller.layers.empty()) reader.Fail(text, "a controller needs layers with states");
        reader.ThrowProblems();
    }

private:
    void ReadParameters(const Value& parameters) {
        for (std::size_t i = 0; i < parameters.names.size(); ++i) {
            // Only the hash of the name is kept. Yes and no become 1 and 0, as parameters are
            // numbers.
            Controller::Parameter parameter{.hash = Controller::Hash(parameters.names[i])};
            const Value& value = parameters.items[i];
            if (value.text == "trigger") parameter.isTrigger = true;
            else if (value.text == "yes" || value.text == "no") parameter.value = value.text == "yes";
            else ReadValue(parameter.value, value, reader);
            controller.parameters.push_back(parameter);
        }
    }

    void ReadLayers(const Value& layers) {
        if (layers.names.size() > 32) reader.Fail(layers, "a controller has 32 layers at most");
        for (std::size_t i = 0; i < layers.names.size(); ++i) {
            const Value& text = layers.items[i];
            Controller::Layer& layer = controller.layers.emplace_back();
            layer.name = layers.names[i];
            const Value* states = text.Find("states");
            if (!states || states->names.empty()) {
                reader.Fail(text, "the layer '" + layer.name + "' has no states");
                continue;
            }
            // The layer's states are all named before a transition is read, so 'to:' may lead to a
            // state further down.
            for (const std::string& name : states->names) {
                const std::string fullName = layer.name + "." + name;
                Controller::State& state = layer.states.emplace_back();
                state.name = fullName;
                // A state can be asked for as 'Base.Walk' or as 'Walk', hence two hashes;
                // transitions use the one without the layer.
                state.hash = Controller::Hash(fullName);
                state.hashInLayer = Controller::Hash(name);
            }
            for (std::size_t k = 0; k < text.names.size(); ++k) {
                const std::string& key = text.names[k];
                const Value& value = text.items[k];
                if (key == "weight") ReadValue(layer.weight, value, reader);
                else if (key == "mask") ReadValue(layer.mask, value, reader);
                else if (key == "any") ReadTransitions(layer.any, value, layer);
                else if (key != "states") reader.Fail(value, "a layer has no '" + key + "'");
            }
            // Item k belongs to state k, as the states were added in the order of the names.
            for (std::size_t k = 0; k < layer.states.size(); ++k) ReadState(layer.states[k], states->items[k], layer);
        }
    }

    void ReadState(Controller::State& state, const Value& text, const Controller::Layer& layer) {
        for (std::size_t i = 0; i < text.names.size(); ++i) {
            const std::string& key = text.names[i];
            const Value& value = text.items[i];
            const Asking asking([&] { return reader.file + ":" + std::to_string(value.line) + ": "; });
            if (key == "clip") state.clips = {{0.0f, FindClip(value.text)}};
            else if (key == "clips") ReadClips(state, value);
            else if (key == "by") state.by = FindParameter(value.text, value);
            else if (key == "speed") ReadValue(state.speed, value, reader);
            else if (key == "speedBy") state.speedBy = FindParameter(value.text, value);
            else if (key == "next") ReadTransitions(state.next, value, layer);
            else ReadBehaviours(state, key, value);
        }
        // Asked after the loop, since 'by' may stand below 'clips'. It is negative as long as no
        // parameter is given.
        if (state.clips.size() > 1 && state.by < 0) reader.Fail(text, "several clips need 'by:', a parameter");
    }

    void ReadClips(Controller::State& state, const Value& clips) {
        for (std::size_t i = 0; i < clips.names.size(); ++i) {
            // The names here are numbers, such as 0 and 2.5, so each is wrapped as a value to be
            // read like one; the line is carried over for messages.
            Value number = Value::Plain(clips.names[i]);
            number.line = clips.items[i].line;
            float at = 0;
            ReadValue(at, number, reader);
            if (!state.clips.empty() && at <= state.clips.back().first)
                reader.Fail(number, "the clips' values must grow");
            state.clips.emplace_back(at, FindClip(clips.items[i].text));
        }
    }

    Resource<Clip> FindClip(const std::string& name) const {
        // With the model Deer, 'Walk' becomes 'Deer:Walk', unless a file of that name is found
        // among the clips. A name with a colon is taken as it is.
        const bool isOfModel = !model.empty() && name.find(':') == std::string::npos &&
                               global<Assets>().Find("clips/" + Assets::FileOf(name)).empty();
        return Resource<Clip>(isOfModel ? model + ":" + name : name);
    }

    void ReadBehaviours(Controller::State& state, const std::string& typeName, const Value& value) {
        const Type* type = FindType(typeName);
        // Keys that ReadState does not know arrive here as names of types, so a misspelt key ends
        // in this message. The type must be a StateBehaviour that can be created.
        if (!type || !type->facts.create || !type->Is(StateBehaviour::StaticType()))
            return reader.Fail(value, "a state has no '" + typeName + "', nor is there such a state behaviour");
        const auto add = [&](const Value& fields) {
            const std::shared_ptr<Component> behaviour(type->facts.create());
            reader.ReadFields(*type, type->facts.fromComponent(behaviour.get()), fields);
            state.behaviours.emplace_back(type, behaviour);
        };
        if (value.kind != Value::List) return add(value);
        for (const Value& fields : value.items) add(fields);
    }

    void ReadTransitions(std::vector<Controller::Transition>& transitions, const Value& list,
                         const Controller::Layer& layer) {
        for (const Value& text : list.items) {
            Controller::Transition& transition = transitions.emplace_back();
            bool isTimed = false;
            transition.to = -1;
            for (std::size_t i = 0; i < text.names.size(); ++i) {
                const std::string& key = text.names[i];
                const Value& value = text.items[i];
                if (key == "to") transition.to = FindState(value, layer);
                else if (key == "blend") ReadValue(transition.blend, value, reader);
                else if (key == "after") ReadValue(transition.after, value, reader), isTimed = true;
                else if (key == "when") ReadConditions(transition, value);
                else reader.Fail(value, "a transition has no '" + key + "'");
            }
            if (!text.Find("to")) reader.Fail(text, "a transition needs 'to:', a state");
            // Without a time or a condition it gets after = 1. With conditions alone, after keeps
            // its initial value.
            if (!isTimed && transition.conditions.empty()) transition.after = 1;
        }
    }

    void ReadConditions(Controller::Transition& transition, const Value& value) {
        std::vector<std::string> all;
        ReadValue(all, value, reader);
        for (const std::string& text : all) {
            Controller::Condition& condition = transition.conditions.emplace_back();
            // 'Speed > 2' is cut at the first space into 'Speed' and '> 2'; 'Speed' alone has no
            // space and keeps the initial test.
            const std::size_t space = std::min(text.find(' '), text.size());
            if (text.starts_with("not ")) {
                // 'not Name' tests for the value that a new condition begins with, so no number is
                // read.
                condition.test = Controller::Condition::Equal;
                condition.parameter = FindParameter(text.substr(4), value);
            } else {
                condition.parameter = FindParameter(text.substr(0, space), value);
                if (space < text.size()) ReadTest(condition, text.substr(space + 1), value);
            }
        }
    }

    void ReadTest(Controller::Condition& condition, const std::string& text, const Value& at) {
        // Each sign ends in a space, so '> ' cannot match '>= 2' and the order of the list does
        // not matter; '>2' without a space is refused.
        constexpr std::pair<std::string_view, Controller::Condition::Test> tests[] = {
            {">= ", Controller::Condition::AtLeast}, {"<= ", Controller::Condition::AtMost},
            {"== ", Controller::Condition::Equal},   {"!= ", Controller::Condition::Unequal},
            {"> ", Controller::Condition::Above},    {"< ", Controller::Condition::Below}};
        for (const auto& [sign, test] : tests) {
            if (!text.starts_with(sign)) continue;
            condition.test = test;
            Value number = Value::Plain(text.substr(sign.size()));
            number.line = at.line;
            return ReadValue(condition.value, number, reader);
        }
        reader.Fail(at, "expected 'Name', 'not Name' or 'Name > 2' in place of '" + text + "'");
    }

    int FindParameter(const std::string& name, const Value& at) {
        const int hash = Controller::Hash(name);
        for (std::size_t i = 0; i < controller.parameters.size(); ++i)
            if (controller.parameters[i].hash == hash) return int(i);
        reader.Fail(at, "no parameter '" + name + "'");
        return 0;
    }

    int FindState(const Value& name, const Controller::Layer& layer) {
        // Only names without the layer are compared, and only within this layer, so a transition
        // cannot lead into another one.
        const int hash = Controller::Hash(name.text);
        for (std::size_t i = 0; i < layer.states.size(); ++i)
            if (layer.states[i].hashInLayer == hash) return int(i);
        reader.Fail(name, "the layer '" + layer.name + "' has no state '" + name.text + "'");
        return 0;
    }

    Reader reader;
    Controller& controller;
    std::string model;
};

}

int Controller::Hash(std::string_view name) {
    // FNV-1a in 32 bits, unsigned so that overflow wraps. The cast to unsigned char gives letters
    // beyond ASCII the same hash whether char is signed or not.
    unsigned hash = 2166136261u;
    for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
    return int(hash);
}

std::shared_ptr<Controller> Controller::Load(const std::string& name) {
    const Value text = ReadWhole(name);
    // An empty value means that no text was found for this name; a missing origin has thrown
    // already.
    if (text.kind == Value::None) return nullptr;
    auto controller = std::make_shared<Controller>();
    std::string file = Assets::FileOf(std::string(folder) + name);
    // A line number in a merged text may belong to the origin, so messages name both.
    if (const Value* origin = text.Find("from")) file += " (from " + origin->text + ")";
    ControllerReader(*controller, file).Read(text);
    return controller;
}

}
