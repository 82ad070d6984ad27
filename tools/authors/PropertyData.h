// Changes to fields of components, noted under a name each, before they are written into a scene.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Dictionary.h"

namespace authors {

using namespace engine;

struct PropertyData {
    enum class PropertyType { ObjectProp, IntProp, FloatProp, StringProp, BoolProp };

    Ref<Component> serializedObject;
    PropertyType type = PropertyType::ObjectProp;  // which of these holds
    std::string propertyName;
    Ref<Target> overrideObject;
    int overrideInt = 0;
    float overrideFloat = 0;
    std::string overrideString;
    bool overrideBool = false;

    bool isValid() const { return serializedObject && !propertyName.empty(); }
    bool Matches(const PropertyData& other) const;  // the same field, whatever its value
    std::string Text() const;                       // the value, as scenes have it
};

class StringPropertyDataDictionary {
public:
    using Item = std::shared_ptr<PropertyData>;

    Dictionary<std::string, std::vector<Item>> all;

    Item FindValue(const std::string& key, const PropertyData& item) const;  // the one that matches; none
    void AddSafeItem(const std::string& key, const Item& item);              // unless one matches
    void RemoveItem(const std::string& key, const Item& item);               // itself, not one that matches

    // Change the one that matches; else the item, which is added.
    void ChangePropertyName(const std::string& key, const Item& item, const std::string& newName);
    void ChangePropertySerializedObject(const std::string& key, const Item& item, const Ref<Component>& newScript);
    void ChangePropertyOverrideObject(const std::string& key, const Item& item, const Ref<Target>& newObject);

    std::string Text() const;  // as the `change:` block of a scene; the keys are paths

private:
    PropertyData& FindOrAdd(const std::string& key, const Item& item);
};

// The block for a copy of this template, from wishes like "Content/Text.Label.size=30". Throws when there is no such
// field, or when the value is none for it.
std::string MakeChangeBlock(const std::string& templateName, const std::vector<std::string>& wishes);

}
