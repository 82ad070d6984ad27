/*
 * Reads, writes and compares values that journeys name by dotted paths. Cut takes a path apart
 * from the left: the object, then one of its own values or a component type, then the field, then
 * parts inside it. A component's field is written as JSON and parsed into a Value, so Part can
 * walk lists and nested values alike, whatever their C++ type. Missing pieces throw with their
 * name, and Compares judges the result as number or text.
 */
#include "engine/program/JourneyFields.h"

#include "engine/core/Fields.h"
#include "engine/core/Settings.h"
#include "engine/core/World.h"
#include "engine/program/Journey.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// Takes the part off the path as well: "Deer.Animal.route" returns "Deer" and leaves
// "Animal.route". Without a dot it returns everything and leaves the path empty, which ends the
// loops of the callers.
std::string Cut(std::string& path) {  // its first part
    const std::size_t dot = std::min(path.find('.'), path.size());
    std::string part = path.substr(0, dot);
    path.erase(0, dot + 1);
    return part;
}

// A value of kind None tells ReadFieldAt that the name isn't one of the object's own, so it must
// be a component type.
Value ReadFieldOf(const Object& object, const std::string& name) {
    Value value;
    if (name == "active") value = Value(object.IsActiveInScene());
    else if (name == "position") WriteValue(value, object.Position());
    else if (name == "children") value = Value(object.Children().size());
    return value;
}

Component* FindComponent(const Object& object, const std::string& typeName) {
    const Type* type = FindType(typeName);
    for (const auto& component : object.Components())
        if (type && component->GetType().Is(*type)) return component.get();
    return nullptr;
}

struct NamedField {
    Component* component = nullptr;
    FoundField found;
};

NamedField RequireField(const Object& object, const std::string& typeName, const std::string& name) {
    Component* component = FindComponent(object, typeName);
    if (!component) throw std::runtime_error("'" + object.Path() + "' has no component " + typeName);
    const Type& type = component->GetType();
    // Searches the component's actual type, not the one that the path names.
    const FoundField found = FindField(type, type.facts.fromComponent(component), name);
    if (!found.field) throw std::runtime_error(typeName + " has no field '" + name + "'");
    return {component, found};
}

// "count" goes before names and places, so an entry called "count" can't be reached. In
// "route.0.1" the first call gives item 0 and the second gives item 1 of that.
Value Part(const Value& whole, const std::string& name) {
    if (name == "count") return Value(whole.items.size());
    if (const Value* named = whole.Find(name)) return *named;
    std::size_t place = 0;
    const auto read = std::from_chars(name.data(), name.data() + name.size(), place);
    if (read.ec == std::errc() && whole.kind == Value::List && place < whole.items.size()) return whole.items[place];
    throw std::runtime_error("there is no '" + name + "' in " + ToJson(whole));
}

std::optional<double> ToNumber(const std::string& text) {
    double number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "3 coins" is none and gets compared as text.
    if (read.ec != std::errc() || read.ptr != text.data() + text.size()) return {};
    return number;
}

constexpr const char* signs[] = {"=", "!=", "<", "<=", ">", ">=", "contains"};

}

Value ReadFieldAt(const std::string& path) {
    std::string rest = path;
    const Ref<Object> object = FindTarget(Cut(rest));
    const std::string typeName = Cut(rest);
    Value value = ReadFieldOf(*object, typeName);
    if (value.kind == Value::None) {
        JsonWriter json;
        // Makes journeys compare enumerations by name instead of number.
        json.namesEnumerations = true;
        const NamedField named = RequireField(*object, typeName, Cut(rest));
        named.found.field->kind->write(named.found.Place(), json);
        value = ParseJson(json.json);
    }
    while (!rest.empty()) value = Part(value, Cut(rest));
    return value;
}

Value ReadSettingAt(const std::string& path) {
    std::string rest = path;
    Value value = global<Settings>().GetAny(Cut(rest));
    // Only a longer path treats the setting's text as a JSON document; "coins" alone is returned
    // as it is kept.
    if (!rest.empty()) value = ParseJson(value.text);
    while (!rest.empty()) value = Part(value, Cut(rest));
    return value;
}

void SetFieldAt(const std::string& path, const std::string& text) {
    std::string rest = path;
    const Ref<Object> object = FindTarget(Cut(rest));
    const std::string typeName = Cut(rest);
    // All that remains is the name of the field: unlike in reading, it isn't cut into parts, so a
    // field is set as a whole.
    const NamedField named = RequireField(*object, typeName, rest);
    Reader reader(Reader::Strict);
    reader.here = &*object;
    named.found.field->kind->read(named.found.Place(), ParseYaml(text), reader);
    // Throws before the component is refreshed and told, so neither happens for a text that didn't
    // fit.
    reader.ThrowProblems();
    global<World>().Refresh(*named.component);  // it may be on or off now
    World::TellFields(*named.component);
}

bool IsSign(const std::string& word) { return std::find(std::begin(signs), std::end(signs), word) != std::end(signs); }

bool Compares(const Value& value, const std::string& sign, const std::string& text) {
    const std::string found = value.kind == Value::Text ? value.text : ToJson(value);
    const std::string wanted = text == "yes" ? "true" : text == "no" ? "false" : text;
    // Searches for the text as written: yes and no are not translated here.
    if (sign == "contains") return found.find(text) != std::string::npos;
    const auto a = ToNumber(found), b = ToNumber(wanted);
    // Unless both sides are numbers, only = and != can hold; an order such as < is false.
    if (!a || !b) return (sign == "=") == (found == wanted) && (sign == "=" || sign == "!=");
    // The tolerance grows with the wanted number within limits: 0.0001 up to 1, 0.02 for 200, and
    // 0.1 from 1000 on.
    const bool isEqual = std::abs(*a - *b) <= 1e-4 * std::clamp(std::abs(*b), 1.0, 1000.0);
    if (sign == "=" || sign == "!=") return (sign == "=") == isEqual;
    // Only <= and >= use the tolerance. 5.00001 is > 5 and yet also = 5.
    return sign.front() == '<' ? *a < *b || (isEqual && sign == "<=") : *a > *b || (isEqual && sign == ">=");
}

}
