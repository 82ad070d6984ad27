#include "authors/PropertyData.h"

#include "engine/core/Fields.h"
#include "engine/core/Scenes.h"
#include "game/content/TSVData.h"

#include <map>

namespace authors {

namespace {

// As the kind that writes it the same again: it may be meant for a text.
PropertyData Read(const std::string& text) {
    using Kind = PropertyData::PropertyType;
    PropertyData data;
    data.overrideString = text;
    data.overrideBool = text == "yes";
    game::ParseCell(text, data.overrideInt);
    game::ParseCell(text, data.overrideFloat);
    for (const Kind kind : {Kind::BoolProp, Kind::IntProp, Kind::FloatProp}) {
        data.type = kind;
        if (data.Text() == text) return data;
    }
    data.type = Kind::StringProp;
    return data;
}

// Between the braces of a scene. A list and what is in quotes already stand there as they are.
std::string AsField(const std::string& text) {
    try {
        const Value fields = ParseYaml("{value: " + text + "}");
        const Value& value = fields.items.at(0);
        const bool isStructure = value.kind == Value::List || value.kind == Value::Named;
        if (fields.items.size() == 1 && (isStructure || value.isQuoted || value.text == text)) return text;
    } catch (const std::exception&) {}
    return ToJson(Value(text));
}

// The copy itself has the empty path.
std::string AsKey(const std::string& path) { return path.empty() ? "\"\"" : AsField(path); }

void Check(const PropertyData& change) {
    Component& component = *change.serializedObject;
    const FoundField found = FindField(component.GetType(), &component, change.propertyName);
    const std::string name = std::string(component.GetType().name) + "." + change.propertyName;
    if (!found.field) throw std::runtime_error("there is no field " + name);
    Reader reader(Reader::Strict, name);
    reader.here = reader.root = &component.Owner();
    found.field->kind->read(found.Place(), *ParseYaml("value: " + change.Text()).Find("value"), reader);
    reader.ThrowProblems();
}

// The path in the template, and what is to change there.
std::pair<std::string, std::shared_ptr<PropertyData>> ReadWish(const std::string& wish, const Object& original) {
    const auto value = wish.find('='), field = wish.rfind('.', value), component = wish.rfind('.', field - 1);
    if (value == wish.npos || field == wish.npos || component == wish.npos || field == 0)
        throw std::runtime_error("'" + wish + "' is not PATH.COMPONENT.FIELD=VALUE");
    const std::string path = wish.substr(0, component), type = wish.substr(component + 1, field - component - 1);
    const Ref<Object> object = original.FindChild(path);
    if (!object) throw std::runtime_error(original.name + " has no " + path);
    const auto change = std::make_shared<PropertyData>(Read(wish.substr(value + 1)));
    for (const Ref<Component>& one : object->GetAll<Component>())
        if (one->GetType().name == type) change->serializedObject = one;
    if (!change->serializedObject) throw std::runtime_error(path + " has no " + type);
    change->propertyName = wish.substr(field + 1, value - field - 1);
    Check(*change);
    return {path, change};
}

}

std::string PropertyData::Text() const {
    switch (type) {
    case PropertyType::ObjectProp: return overrideObject ? overrideObject->FullName() : "";
    case PropertyType::IntProp: return std::to_string(overrideInt);
    case PropertyType::FloatProp: return Value(overrideFloat).text;
    case PropertyType::BoolProp: return overrideBool ? "yes" : "no";
    default: return AsField(overrideString);
    }
}

bool PropertyData::Matches(const PropertyData& other) const {
    const bool isSame = serializedObject == other.serializedObject || (!serializedObject && !other.serializedObject);
    return isSame && propertyName == other.propertyName;
}

StringPropertyDataDictionary::Item StringPropertyDataDictionary::FindValue(const std::string& key,
                                                                           const PropertyData& item) const {
    if (const auto* items = all.Find(key))
        for (const Item& known : *items)
            if (known->Matches(item)) return known;
    return nullptr;
}

PropertyData& StringPropertyDataDictionary::FindOrAdd(const std::string& key, const Item& item) {
    if (const Item known = FindValue(key, *item)) return *known;
    all[key].push_back(item);
    return *item;
}

void StringPropertyDataDictionary::AddSafeItem(const std::string& key, const Item& item) { FindOrAdd(key, item); }

void StringPropertyDataDictionary::RemoveItem(const std::string& key, const Item& item) {
    auto* items = all.Find(key);
    if (!items) return;
    const auto found = std::ranges::find(*items, item);
    if (found != items->end()) items->erase(found);
}

void StringPropertyDataDictionary::ChangePropertyName(const std::string& key, const Item& item,
                                                      const std::string& newName) {
    FindOrAdd(key, item).propertyName = newName;
}
void StringPropertyDataDictionary::ChangePropertySerializedObject(const std::string& key, const Item& item,
                                                                  const Ref<Component>& newScript) {
    FindOrAdd(key, item).serializedObject = newScript;
}
void StringPropertyDataDictionary::ChangePropertyOverrideObject(const std::string& key, const Item& item,
                                                                const Ref<Target>& newObject) {
    FindOrAdd(key, item).overrideObject = newObject;
}

std::string StringPropertyDataDictionary::Text() const {
    std::string block = "change:\n";
    for (const auto& [path, changes] : all) {
        std::map<std::string, std::string> components;
        for (const Item& change : changes) {
            std::string& fields = components[std::string(change->serializedObject->GetType().name)];
            fields += (fields.empty() ? "" : ", ") + change->propertyName + ": " + change->Text();
        }
        block += "  " + AsKey(path) + ": {";
        for (const auto& [component, fields] : components)
            block += (component == components.begin()->first ? "" : ", ") + component + ": {" + fields + "}";
        block += "}\n";
    }
    return block;
}

std::string MakeChangeBlock(const std::string& templateName, const std::vector<std::string>& wishes) {
    const Ref<Object> original = global<Scenes>().FindTemplate(templateName);
    if (!original) throw std::runtime_error("there is no template " + templateName);
    StringPropertyDataDictionary changes;
    for (const std::string& wish : wishes) {
        const auto [path, change] = ReadWish(wish, *original);
        if (const auto known = changes.FindValue(path, *change)) changes.RemoveItem(path, known);  // the last one holds
        changes.AddSafeItem(path, change);
    }
    return changes.Text();
}

}
