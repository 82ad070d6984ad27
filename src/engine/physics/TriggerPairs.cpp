// Tells objects when one of them moves into the other's trigger.

#include "engine/core/Engine.h"
#include "engine/core/World.h"
#include "engine/physics/Colliders.h"
#include "engine/program/Areas.h"

#include <algorithm>
#include <map>
#include <set>

namespace engine {

namespace {

// Kept from one turn to the next, as entering can only be told by comparing with the turn before.
struct TriggerPairs {
    struct Seen {
        Matrix placement;
        bool hasMoved = false;  // things that stand in each other since they came do not enter
    };
    std::map<unsigned, Seen> seen;                     // by the place in the list, which is never given twice
    std::set<std::pair<unsigned, unsigned>> touching;  // that have been told
};

// Builds the map anew from the present list, so colliders that have gone drop out by themselves.
void NoteMoves(TriggerPairs& pairs, const std::vector<Colliders::Known>& all) {
    std::map<unsigned, TriggerPairs::Seen> now;
    for (const Colliders::Known& known : all) {
        const Matrix& placement = global<Colliders>().PlaceOf(known).toWorld;
        const auto before = pairs.seen.find(known.collider->listPlace);
        const bool isNew = before == pairs.seen.end();
        // Once true it stays true while the collider is listed. A new one has no earlier placement
        // to compare and counts as unmoved.
        const bool hasMoved = !isNew && (before->second.hasMoved ||
                                         !std::equal(placement.m, placement.m + 16, before->second.placement.m));
        now.emplace_hint(now.end(), known.collider->listPlace, TriggerPairs::Seen{placement, hasMoved});
    }
    pairs.seen = std::move(now);
}

void TellTriggers() {
    Colliders& colliders = global<Colliders>();
    TriggerPairs& pairs = global<TriggerPairs>();
    const auto& all = colliders.Now();
    // With no trigger left the memory is emptied, which also saves testing all pairs.
    if (std::none_of(all.begin(), all.end(), [](const auto& known) { return known.collider->isTrigger; }))
        return void(pairs = {});
    NoteMoves(pairs, all);

    std::set<std::pair<unsigned, unsigned>> touching;
    std::vector<std::pair<Ref<Object>, Ref<Object>>> met;
    for (std::size_t i = 0; i < all.size(); ++i)
        for (std::size_t k = i + 1; k < all.size(); ++k) {
            const Colliders::Known &a = all[i], &b = all[k];
            // The key follows the order of the list, so two colliders must keep their order for
            // the pair to be known again next turn.
            const std::pair pair(a.collider->listPlace, b.collider->listPlace);
            if ((!a.collider->isTrigger && !b.collider->isTrigger) || a.object == b.object) continue;
            if (!pairs.seen[pair.first].hasMoved && !pairs.seen[pair.second].hasMoved) continue;
            if (!Touches(a, colliders.PlaceOf(a), b, colliders.PlaceOf(b))) continue;
            touching.insert(pair);
            if (!pairs.touching.contains(pair)) met.emplace_back(a.object, b.object);
        }
    // Replaced rather than added to, so a pair that parts and meets again is told again.
    pairs.touching = std::move(touching);

    // Told only after the loop over the list, since what is told may move, switch off or destroy
    // colliders. For the same reason the references are tested again before each call.
    for (const auto& [a, b] : met)
        for (const auto& [told, other] : {std::pair(a, b), std::pair(b, a)}) {
            if (!told || !other || !told->IsActiveInScene()) continue;  // an earlier one ended it or switched it off
            for (const Ref<Component>& component : told->GetAll<Component>())
                if (component && other) World::TellTrigger(*component, *other);
        }
}

}

void StartPhysics(Engine& engine) { engine.At(Engine::Stage::Triggers, &TellTriggers); }

}
