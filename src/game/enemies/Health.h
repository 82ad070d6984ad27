// What an animal has left to live. Shots take from it; at 0 it is dead.
#pragma once

namespace game {

class Health {
public:
    float hp = 0, maxHP = 0;

    void Fill(int ofItsKind);  // of a new animal, with what the mission in play adds
    void Take(float damage) { hp -= damage; }

    bool IsOver() const { return hp <= 0; }
    bool EndsWith(float damage) const { return hp <= damage; }
    float Share() const { return hp / maxHP; }  // that is left
};

}
