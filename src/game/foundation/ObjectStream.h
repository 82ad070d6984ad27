// The binary form in which records travel to other players or are kept: one object graph of the published format
// MS-NRBF.
//
//     struct Shot {
//         static constexpr std::string_view streamName = "Shot";
//         template<class Visit> void EachMember(Visit visit) {
//             visit("power", power);
//             visit("hits", hits);
//         }
//     };
//     const std::string bytes = ObjectStream::Serialize(shot);
//     const std::optional<Shot> received = ObjectStream::Deserialize<Shot>(bytes);
//
// Members are whole numbers, floats, yes/no, arrays of these, enumerations, such records, optional ones and lists of
// them. What comes from another player is taken only when it is exactly such a stream: no other type, no list beyond
// its bytes.
#pragma once

#include "engine/core/Base64.h"

#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace game {

class ObjectStream {
public:
    template<class T> static std::string Serialize(const T& object) {
        ObjectStream stream;
        stream.ExchangeAll(const_cast<T&>(object));  // writing leaves it as it is
        return stream.bytes;
    }
    template<class T> static std::optional<T> Deserialize(std::string_view bytes) {
        ObjectStream stream;
        stream.isReading = true;
        stream.bytes = bytes;
        T object{};
        stream.ExchangeAll(object);
        return stream.isGood ? std::optional(std::move(object)) : std::nullopt;
    }

    // The same as letters.
    template<class T> static std::string ObjectToStr(const T& object) { return engine::ToBase64(Serialize(object)); }
    template<class T> static std::optional<T> StrToObject(std::string_view text) {
        return Deserialize<T>(engine::FromBase64(text).value_or(""));
    }

private:
    enum Record : char {
        ClassWithId = 1,
        SystemClassWithMembers = 4,
        ClassWithMembers = 5,
        Reference = 9,
        Null = 10,
        MessageEnd = 11,
        PlainArray = 15,
        ObjectArray = 16
    };
    static constexpr int longestList = 64;

    template<class T> struct Items {
        std::vector<T>& all;
    };
    template<class T> struct List {  // an object around its array
        static constexpr std::string_view streamName = "System.Collections.Generic.List";
        Items<T> items;
        int size = int(items.all.size()), version = 0;
        template<class Visit> void EachMember(Visit visit) {
            visit("_items", items);
            visit("_size", size);
            visit("_version", version);
        }
    };

    template<class T> static constexpr bool isRecord = requires { T::streamName; };
    static constexpr bool IsSystem(std::string_view name) { return name.starts_with("System."); }  // of no library

    // What a class record tells of a member before the values come.
    template<class T> static char TypeOf(const T&) { return isRecord<T> ? 4 : 0; }
    template<class T> static char TypeOf(const std::optional<T>&) { return 4; }
    template<class T> static char TypeOf(const std::vector<T>&) { return 3; }
    template<class T> static char TypeOf(const Items<T>&) { return 5; }
    template<class T, std::size_t n> static char TypeOf(const std::array<T, n>&) { return 7; }
    template<class T> static std::string DetailsOf(const T&) {
        if constexpr (isRecord<T>) return ClassInfo(T::streamName);
        else return std::string(1, std::is_same_v<T, bool> ? 1 : std::is_same_v<T, float> ? 11 : 8);
    }
    template<class T> static std::string DetailsOf(const std::optional<T>&) { return ClassInfo(T::streamName); }
    template<class T> static std::string DetailsOf(const std::vector<T>&) { return ClassInfo(List<T>::streamName); }
    template<class T> static std::string DetailsOf(const Items<T>&) { return {}; }
    template<class T, std::size_t n> static std::string DetailsOf(const std::array<T, n>&) { return DetailsOf(T()); }

    template<class T> void ExchangeAll(T& object) {
        Start();
        Exchange(object);
        for (std::size_t i = 0; i < arrays.size(); ++i) std::exchange(arrays[i], {})();  // each may hold others
        Same({MessageEnd});
    }
    template<class T> void Exchange(T& value) {
        if constexpr (isRecord<T>) {
            BeginRecord(value);
            value.EachMember([&](std::string_view, auto& member) { Exchange(member); });
        } else if constexpr (std::is_same_v<T, bool>) {
            char byte = value;
            Raw(&byte, 1);
            value = byte != 0;
        } else {
            static_assert(sizeof value == 4);
            Raw(&value, sizeof value);
            if constexpr (std::is_same_v<T, float>) isGood &= std::isfinite(value);
        }
    }
    template<class T> void Exchange(std::optional<T>& value) {
        if (isReading && Next() != Null) value.emplace();
        if (value) Exchange(*value);
        else Same({Null});
    }
    template<class T> void Exchange(std::vector<T>& list) {
        List<T> object{{list}};
        Exchange(object);
        arrays.push_back([this, &list, size = object.size] { isGood &= size == int(list.size()); });
    }
    template<class T> void Exchange(Items<T>& items) {
        ExchangeArray([this, &all = items.all](int id) {
            Same({ObjectArray});
            Number(id);
            int count = int(all.size());
            Raw(&count, sizeof count);
            if (count < 0 || count > longestList) isGood = false;
            if (!isGood) return;
            all.resize(std::size_t(count));
            for (T& item : all) Exchange(item);
        });
    }
    template<class T, std::size_t n> void Exchange(std::array<T, n>& values) {
        ExchangeArray([this, &values](int id) {
            Same({PlainArray});
            Number(id);
            Number(n);
            Same(DetailsOf(values));
            for (T& value : values) Exchange(value);
        });
    }
    // A member only refers to its array, which stands behind the object. Earlier versions kept it in the member's place.
    template<class Body> void ExchangeArray(Body body) {
        const int id = ++objects;
        if (isReading && Next() == PlainArray) return body(id);
        Same({Reference});
        Number(id);
        arrays.push_back([body, id] { body(id); });
    }
    template<class T> void BeginRecord(T& record) {
        const auto [known, isNew] = classes.emplace(T::streamName, ++objects);
        if (!isNew) {
            Same({ClassWithId});
            Number(objects);
            return Number(known->second);
        }
        int count = 0;
        std::string names, types, details;
        record.EachMember([&](std::string_view name, auto& member) {
            ++count;
            names += Text(name);
            types += TypeOf(member);
            details += DetailsOf(member);
        });
        constexpr bool isSystem = IsSystem(T::streamName);
        Same({isSystem ? SystemClassWithMembers : ClassWithMembers});
        Number(objects);
        Same(Text(T::streamName));
        Number(count);
        Same(names + types + details);
        if (!isSystem) Number(library);
    }

    static constexpr int library = 2;
    static std::string Text(std::string_view text);
    static std::string ClassInfo(std::string_view name);
    void Start();
    char Next() const { return at < bytes.size() ? bytes[at] : char(MessageEnd); }
    void Raw(void* data, std::size_t size);
    // Written; or read, and then nothing else may stand there.
    void Same(std::string_view expected);
    void Same(std::initializer_list<char> expected) { Same(std::string_view(expected.begin(), expected.size())); }
    void Number(int expected);

    bool isReading = false, isGood = true;
    std::string bytes;
    std::size_t at = 0;
    int objects = library;                      // the numbers of objects go on from it
    std::map<std::string_view, int> classes;    // with the first object of each
    std::vector<std::function<void()>> arrays;  // still to come
};

}
