#include "authors/PropertyData.h"

namespace authors {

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

}
