/*
 * Draws an index at random in proportion to its weight and keeps count of limited results.
 * RandomItem does not touch the limits; the caller reports a draw through DecreaseAmount.
 */
#include "game/content/DropRandom.h"

#include "engine/core/Random.h"

#include <numeric>

namespace game {

using namespace engine;

int DropRandom::RandomItem() const {
    std::vector<float> left = chance;
    for (std::size_t i = 0; i < left.size() && !limit.empty(); ++i)
        if (limit[i % limit.size()] < 0) left[i] = 0;
    return RandomItemWithProbalility(left);
}

void DropRandom::DecreaseAmount(int index) {
    if (index < 0 || index >= int(limit.size()) || limit[index] <= 0) return;
    // A limit of 0 means unlimited, so the last unit must jump from 1 straight to -1.
    if (--limit[index] == 0) limit[index] = -1;
}

int DropRandom::RandomItemWithProbalility(const std::vector<float>& weights) {
    const float target = RandomReal(0, 1) * std::accumulate(weights.begin(), weights.end(), 0.f);
    float sum = 0;
    for (std::size_t i = 0; i < weights.size(); ++i) {
        sum += weights[i];
        // With weights 0, 2, 3 a target of 1.5 gives index 1 and one of 4 gives index 2. The test
        // for a positive weight matters at target 0, which the leading 0 would otherwise win.
        if (weights[i] > 0 && sum >= target) return int(i);
    }
    return -1;
}

}
