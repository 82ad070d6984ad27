// Weighted draws, each result as often as its limit allows.
#pragma once

#include <vector>

namespace game {

struct DropRandom {
    std::vector<float> chance;  // weights
    std::vector<int> limit;     // 0: none, -1: spent. Shorter than the weights, it goes on from its start

    int RandomItem() const;          // -1 when there is nothing left to draw
    void DecreaseAmount(int index);  // of the limit

    // -1 when there is no weight. A weight of 0 is never drawn.
    static int RandomItemWithProbalility(const std::vector<float>& weights);
};

}
