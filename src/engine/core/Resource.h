// What is made from a file once and shared by all who name it: pictures, models, clips, sounds, materials. As a
// field, `Resource<Texture> icon;` is written as `icon: icons/ammo`, a name below its type's folder in assets/,
// without an ending.
//
// A type T of resource has `static std::shared_ptr<T> Load(const std::string& name)`: none when there is no such
// file; it throws with file, place and reason when the file is faulty. Either is one line in the log, and the
// program goes on without it.
#pragma once

#include "engine/core/Fields.h"

namespace engine {

std::shared_ptr<void> FindResource(const std::type_info& type, const std::string& name,
                                   std::shared_ptr<void> (*load)(const std::string& name));

template<class T> class Resource {
public:
    Resource() = default;
    Resource(std::nullptr_t) {}
    explicit Resource(const std::string& name) : name(name) {
        resource = std::static_pointer_cast<T>(FindResource(
            typeid(T), name, [](const std::string& wanted) -> std::shared_ptr<void> { return T::Load(wanted); }));
    }
    Resource(std::shared_ptr<T> made) : resource(std::move(made)) {}  // by code, without a name

    explicit operator bool() const { return resource != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!resource) ThrowNothingThere(typeid(T), name);
        return *resource;
    }
    const std::shared_ptr<T>& Pointer() const { return resource; }
    const std::string& Name() const { return name; }
    friend bool operator==(const Resource& a, const Resource& b) {  // two missing files are two
        return a.resource == b.resource && (a.resource || a.name == b.name);
    }

private:
    std::string name;
    std::shared_ptr<T> resource;
};
template<class T> bool Lacks(const Resource<T>& field, const std::type_info& wanted) {
    return !field && typeid(T) == wanted;
}

template<class T> void ReadValue(Resource<T>& field, const Value& value, Reader&) {
    field = value.kind == Value::None || value.text.empty() ? Resource<T>() : Resource<T>(value.text);
}
template<class T> void WriteValue(Value& value, const Resource<T>& field) {
    if (field) value = Value(field.Name());
}

}
