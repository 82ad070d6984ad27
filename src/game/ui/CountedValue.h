// The number that a screen shows while a value changes: it counts to the new one. Call CountTo whenever the value is
// read, and show the number again as long as Move returns true.
#pragma once

#include <algorithm>

namespace game {

template<class T> class CountedValue {
public:
    void Set(const T& value) { from = to = value; }
    void CountTo(const T& value) {
        if (value == to) return;
        from = Shown();
        to = value;
        part = 0;
    }
    bool Move(float frameTime) {  // false: it has arrived
        constexpr float countTime = 0.6f;
        if (part == 1) return false;
        part = std::min(part + frameTime / countTime, 1.0f);
        return true;
    }
    T Shown() const { return from * (1 - part) + to * part; }

private:
    T from{}, to{};
    float part = 1;
};

}
