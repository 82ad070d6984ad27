// Chance and rows that are made on demand, for lists of any kind.
#pragma once

#include "engine/core/Random.h"
#include "engine/core/Scenes.h"

namespace game {

using namespace engine;

template<class List> int RandomIndex(const List& list) { return RandomWhole(0, int(list.size())); }

template<class List> const auto& GetRandom(const List& list) { return list.at(std::size_t(RandomIndex(list))); }
template<class List> auto PopRandom(List& list) {
    const auto place = list.begin() + RandomIndex(list);
    auto taken = std::move(*place);
    list.erase(place);
    return taken;
}

// The numbers of a table's rows.
template<class Rows> std::vector<int> KeysOf(const Rows& rows) {
    std::vector<int> keys;
    for (const auto& [key, row] : rows) keys.push_back(key);
    return keys;
}

// The item at that place; none beyond the list's ends.
template<class T> Ref<T> At(const std::vector<Ref<T>>& list, int index) {
    return index >= 0 && index < int(list.size()) ? list[std::size_t(index)] : nullptr;
}

// The item at that place, or a new copy of the template at the end.
template<class T>
Ref<T> GetOrCreate(std::vector<Ref<T>>& list, int index, const Ref<T>& original, const Ref<Object>& parent) {
    if (index >= int(list.size())) return list.emplace_back(Copy(original, parent));
    return list[std::size_t(index)];
}

}
