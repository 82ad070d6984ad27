// Fields of any component by path, as journeys name them: "Menu/Title.Label.text", "Deer.Animal.route.0.1",
// "Shop.List.items.count"; of the object itself "Deer.active", "Deer.position.1".
#pragma once

#include "engine/core/Value.h"

namespace engine {

Value ReadFieldAt(const std::string& path);    // throws when something of it is missing
Value ReadSettingAt(const std::string& path);  // "coins"; of a kept JSON document "PlayerState.rank"
void SetFieldAt(const std::string& path, const std::string& text);

// "=", "!=", "<", "<=", ">", ">=", "contains". Numbers are compared as numbers, yes is true.
bool Compares(const Value& value, const std::string& sign, const std::string& text);
bool IsSign(const std::string& word);

}
