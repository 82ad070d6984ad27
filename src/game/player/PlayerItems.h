// What the player has of each item: gold, diamonds, energy and whatever else is counted. What more happens when one comes
// or goes stands in one table, in PlayerItems.cpp.
//
//     if (PlayerItems::Get(Constants::GOLD_ID) >= price) PlayerItems::Spend(Constants::GOLD_ID, price);
#pragma once

#include "engine/core/Event.h"
#include "game/content/WeaponType.h"

namespace game {

using namespace engine;

enum class Told { Now, Later };  // later: a screen counts it up first, and raises the event itself

struct PlayerItems {
    static int Get(int item);
    static void Add(int item, int amount, Told told = Told::Now);  // a negative amount is taken away, by either
    static void Spend(int item, int amount, Told told = Told::Now);
    static void Set(int item, int amount);  // counts neither as gained nor as spent

    static int GetMost(int item);  // that can be had
    static void Refill(int item);  // up to that
    static Event<>& Changed(int item);
};

int BlueprintsOf(WeaponType type);  // their item; -1 for an unknown type

}
