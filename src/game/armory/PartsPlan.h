// Which parts a rifle still needs for a hunt.
#pragma once

#include "game/content/UpgradableParts.h"

#include <optional>
#include <vector>

namespace game {

struct MissionRequirementsData;
struct OwnedGunData;

// The cheapest parts that make a rifle fit for a hunt. Those on their way count as there.
struct PartsPlan {
    struct Step {
        UpgradableParts part;
        int level;
        int price;  // gold
    };
    int price = 0;  // of all
    std::vector<Step> steps;
};
std::optional<PartsPlan> PlanParts(const OwnedGunData& rifle, const MissionRequirementsData& needs);  // none: can't be

// The delivery with which a rifle becomes fit for a hunt. None when it is fit, or all that are on their way won't do.
struct AwaitedPart {
    UpgradableParts part;
    int seconds;
    static std::optional<AwaitedPart> Find(const OwnedGunData& rifle, const MissionRequirementsData& needs);
};

int CountStoryHunts(int first, int damage);  // for how many, from that one on, a rifle of so much damage will do

}
