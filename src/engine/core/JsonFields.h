// How values of each C++ type stand in saved documents. Those without a form of their own take that of scenes.
#pragma once

#include "engine/core/Fields.h"

namespace engine {

// The fallback for types with no closer overload below: WriteValue turns the field into a Value,
// as for scenes, and that is written whole. Plain functions and narrower or constrained templates
// win over this one.
template<class T> void WriteJson(JsonWriter& json, const T& field) {
    Value value;
    WriteValue(value, field);
    json.Write(value);
}
template<class T> void ReadJson(T& field, JsonReader& json, Reader& reader) {
    Value value;
    // The whole value is taken off the text first, so the reader stands behind it even when it
    // does not suit the field.
    json.Read(value);
    ReadValue(field, value, reader);
}

inline void WriteJson(JsonWriter& json, bool field) { json.Plain(field ? "true" : "false"); }
inline void WriteJson(JsonWriter& json, float field) { json.Number(double(field)); }
inline void WriteJson(JsonWriter& json, double field) { json.Number(field); }
inline void WriteJson(JsonWriter& json, const std::string& field) { json.Text(field); }
template<std::integral T> void WriteJson(JsonWriter& json, const T& field) {
    // The cast picks the whole-number overload; an int fits double and long long equally well and
    // would not compile without it.
    json.Number(static_cast<long long>(field));
}
template<class T>
    requires std::is_enum_v<T>
void WriteJson(JsonWriter& json, const T& field) {
    const auto number = static_cast<long long>(field);
    // Enumerations without an EnumNames still compile, and are written as numbers. So is a number
    // that no name matches, even when names are asked for.
    if constexpr (requires { EnumNames(field); })
        if (json.namesEnumerations)
            for (const EnumName& known : EnumNames(field))
                if (known.number == number) return json.Text(known.name);
    json.Number(number);
}

template<IsDescribed T> void WriteJson(JsonWriter& json, const T& field) {
    json.Begin(Value::Named);
    WriteFields(json, T::StaticType(), &field, true);
    json.End();
}
template<IsDescribed T> void ReadJson(T& field, JsonReader& json, Reader& reader) {
    reader.ReadFields(T::StaticType(), &field, json);
}

template<class T> void WriteJson(JsonWriter& json, const std::optional<T>& field) {
    if (field) WriteJson(json, *field);
    else json.Plain("null");
}
template<class T> void ReadJson(std::optional<T>& field, JsonReader& json, Reader& reader) {
    // Next only looks, so the inner ReadJson still finds the value. emplace makes a fresh T first,
    // and nothing of the old one shows through.
    if (json.Next() != Value::None) return ReadJson(field.emplace(), json, reader);
    // The null has to be taken too, or the next read would meet it again.
    json.Skip();
    field.reset();
}

template<class List> void WriteJsonList(JsonWriter& json, const List& field) {
    json.Begin(Value::List);
    // Spelling out the item type matters for a vector of bool: its proxies become real bools here
    // and reach the bool overload.
    for (const typename List::value_type& item : field) WriteJson(json, item);
    json.End();
}
template<class List> void ReadJsonList(List& field, JsonReader& json, Reader& reader) {
    // Anything but a list is taken whole and reported, and the field keeps what it had.
    if (json.Next() != Value::List) {
        Value other;
        json.Read(other);
        return reader.Fail(other, "expected a list");
    }
    field.clear();
    for (json.Enter(); json.NextItem();) {
        typename List::value_type item{};
        ReadJson(item, json, reader);
        field.push_back(std::move(item));
    }
}
template<class T> void WriteJson(JsonWriter& json, const std::vector<T>& field) { WriteJsonList(json, field); }
template<class T> void ReadJson(std::vector<T>& field, JsonReader& json, Reader& reader) {
    ReadJsonList(field, json, reader);
}
template<class T> void WriteJson(JsonWriter& json, const std::deque<T>& field) { WriteJsonList(json, field); }
template<class T> void ReadJson(std::deque<T>& field, JsonReader& json, Reader& reader) {
    ReadJsonList(field, json, reader);
}
template<class T, std::size_t count> void WriteJson(JsonWriter& json, const std::array<T, count>& field) {
    WriteJsonList(json, field);
}

template<class Key, class T> void WriteJson(JsonWriter& json, const Dictionary<Key, T>& field) {
    json.Begin(Value::Named);
    for (const auto& [key, item] : field) {
        // A key is named by the text of its scene form; ReadValue turns that text back into a key
        // below.
        Value name;
        WriteValue(name, key);
        json.Name(name.text);
        WriteJson(json, item);
    }
    json.End();
}
template<class Key, class T> void ReadJson(Dictionary<Key, T>& field, JsonReader& json, Reader& reader) {
    if (json.Next() != Value::Named) {
        Value other;
        json.Read(other);
        return ReadValue(field, other, reader);
    }
    field = {};
    std::string_view name;
    for (json.Enter(); json.NextName(name);) {
        Key key{};
        // The name is copied before the item is read, as reading on may overwrite the text it
        // views.
        ReadValue(key, Value::Plain(std::string(name)), reader);
        ReadJson(field[key], json, reader);
    }
}

}
