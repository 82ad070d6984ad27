// Who took down whom, in the order in which it happened.
#include "engine/canvas/Label.h"
#include "game/content/ModificatorsManager.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/Roster.h"

namespace game {

// Adds a line to the feed for each kill whose two fighters the roster knows, and removes it after
// a set time. ShowKill looks both up, has CreateFeed copy the template and fill in the names, then
// adds the colours and the player's own mark. Each line runs its own End, so lines leave
// independently of each other.
class KillFeedController : public Component {
public:
    Ref<Object> CreateFeed(std::string killer, std::string victim) {
        const Ref<Object> line = Copy(killFeed, Owner());
        line->FindChild("Killer")->Get<Label>()->SetText(killer);
        line->FindChild("Victim")->Get<Label>()->SetText(victim);
        Start(End(line));
        return line;
    }

protected:
    void Created() override { global<GameEvents>().onKill.Add(this, &KillFeedController::ShowKill); }

private:
    void ShowKill(int killer, int victim, float /*share*/, DamageType /*type*/) {
        const Roster& roster = global<Roster>();
        const auto by = roster.GetPlayer(killer), whom = roster.GetPlayer(victim);
        // A number that the roster can't resolve gives no line at all, since both names are
        // needed.
        if (!by || !whom) return;
        const Ref<Object> line = CreateFeed(by->name, whom->name);
        line->FindChild("Killer")->Get<Label>()->SetColour(GetFighterColour(killer));
        line->FindChild("Victim")->Get<Label>()->SetColour(GetFighterColour(victim));
        const auto own = roster.GetLocalPlayer();
        // Both fighters are known to exist here, so an absent local player equals neither and the
        // mark stays off.
        line->FindChild("Own")->SetActive(own == by || own == whom);
    }

    Sequence End(Ref<Object> line) {
        co_await Seconds(ModificatorsManager::GetFloat("combat_log_duration", 6));
        line->Destroy();
    }

    Ref<Object> killFeed;  // a template
    DESCRIBED(KillFeedController)
};

DESCRIBE(KillFeedController, Component) {
    FIELDS(killFeed);
    OPERATIONS(CreateFeed);
}

}
