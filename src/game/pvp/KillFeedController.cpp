// Who took down whom, in the order in which it happened.
#include "engine/canvas/Label.h"
#include "game/content/ModificatorsManager.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPMultiplayerClient.h"

namespace game {

class KillFeedController : public Component {
protected:
    void Created() override {
        global<GameEvents>().onKill.Add(
            this, [this](int killer, int victim, float, DamageType) { Start(ShowKill(killer, victim)); });
    }

private:
    Sequence ShowKill(int killer, int victim) {
        const auto client = PvPMultiplayerClient::Instance();
        const auto by = client->GetPlayer(killer), whom = client->GetPlayer(victim);
        if (!by || !whom) co_return;
        const Ref<Object> line = Copy(killFeed, Owner());
        const auto name = [&](const char* part, const PlayerState& player) {
            const auto label = line->FindChild(part)->Get<Label>();
            label->SetText(player.name);
            label->SetColour(GetFighterColour(player.actorId));
        };
        name("Killer", *by);
        name("Victim", *whom);
        const auto own = client->GetLocalPlayer();
        line->FindChild("Own")->SetActive(own == by || own == whom);
        co_await Seconds(ModificatorsManager::GetFloat("combat_log_duration", 6));
        line->Destroy();
    }

    Ref<Object> killFeed;  // a template
    DESCRIBED(KillFeedController)
};

DESCRIBE(KillFeedController, Component) { FIELDS(killFeed); }

}
