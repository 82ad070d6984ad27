// What to buy for a hunt that no rifle of the player's will do yet: the next part of one that he has, or another rifle.
#pragma once

#include "game/armory/UpgradableParts.h"

#include <optional>
#include <vector>

namespace game {

struct BasicMission;
struct MissionRequirementsData;
struct OwnedGunData;

// The cheapest parts that make a rifle fit for a hunt. Those on their way count as there.
struct PartsPlan {
    struct Step {
        UpgradableParts part;
        int level;
    };
    int price = 0;  // gold
    std::vector<Step> steps;
};
std::optional<PartsPlan> PlanParts(const OwnedGunData& rifle, const MissionRequirementsData& needs);  // none: can't be

// The delivery with which a rifle becomes fit for a hunt. None when all that are on their way won't do.
struct AwaitedPart {
    UpgradableParts part;
    int seconds;
    static std::optional<AwaitedPart> Find(const OwnedGunData& rifle, const MissionRequirementsData& needs);
};

int CountStoryHunts(int first, int damage);  // for how many, from that one on, a rifle of so much damage will do

struct NextPurchase {
    int gunID = 0;
    std::optional<UpgradableParts> part;  // none: the rifle itself
    int price = 0;                        // gold for this step alone

    // None when nothing helps, or when all that is needed is paid for. The rifle in hand is built as long as its parts can
    // make it fit, else another that he has; only when none of them will do, a new one is bought. A rifle that will soon
    // be too weak gets no parts that are merely recommended.
    static std::optional<NextPurchase> Find(const BasicMission& hunt, const MissionRequirementsData& needs,
                                            const std::vector<const OwnedGunData*>& owned, int inHand, int gold);
};

}
