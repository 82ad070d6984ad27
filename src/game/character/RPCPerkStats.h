// A perk that has fired on an opponent and acts on him for a while.
#pragma once

#include "engine/core/Event.h"
#include "game/content/PerkCategory.h"
#include "game/content/PerkTypes.h"

namespace game {

using namespace engine;

struct PerkContentData;

struct RPCPerkStats {
    RPCPerkStats() = default;
    RPCPerkStats(const PerkContentData& perk, int ownerId);

    int ownerId = 0;  // whose perk it is
    PerkTypes type = PerkTypes::None;
    PerkCategory cat = PerkCategory::Any;
    int level = 0;
    float effect = 0;    // percent
    float duration = 0;  // seconds

    // On the opponent's side.
    float timeLeft = 0;
    Callback<float> onUpdade;  // the time left
    void SetTimer() { timeLeft = duration; }
    bool DecreaseTime(float delta);  // true when it is over

    static constexpr std::string_view streamName = "Character.RPCPerkStats";
    template<class Visit> void EachMember(Visit visit) {
        visit("ownerId", ownerId);
        visit("type", type);
        visit("cat", cat);
        visit("level", level);
        visit("effect", effect);
        visit("duration", duration);
    }
};

// As it travels with the report of a hit.
struct RPCPerkStatsList {
    std::vector<RPCPerkStats> perks;

    static constexpr std::string_view streamName = "Character.RPCPerkStatsList";
    template<class Visit> void EachMember(Visit visit) { visit("perks", perks); }
};

}
