// What the player's own hits answer, at the cross and by ear.
#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"
#include "game/audiovisual/SoundManager.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPPlayer.h"

namespace game {

// Flashes a mark and plays a sound when the local player hits or takes down somebody. The two
// event handlers call Show, which sets the colour at once and leaves sound, size and a full `left`
// for Frame. Frame then plays the sound, fades the mark and lets it shrink to its size. Several
// calls within one frame overwrite each other, so the last one decides.
class HitMark : public Component {
protected:
    void Created() override {
        global<GameEvents>().onPlayerDamage.Add(
            this, [this](DamageType type, float, Ref<PvPPlayer> attacker, Ref<PvPPlayer>) {
                if (!attacker->IsLocalPlayer()) return;
                const bool isHead = type == DamageType::HeadShot;
                Show(isHead ? "prize" : "text", isHead ? "HitHead" : "HitBody", 1);
            });
        global<GameEvents>().onKill.Add(this, [this](int killer, int, float, DamageType) {
            const auto player = PvPPlayer::Local();
            if (player && player->GetMultiPlayerID() == killer) Show("alarm", "TakenDown", 1.5f);
        });
    }

    void Frame() override {
        // Taking the sound out leaves null behind, so each answer plays once.
        if (const char* answer = std::exchange(sound, nullptr)) SoundManager::AnswerShot(answer);
        constexpr float showTime = 0.5f;
        left = std::max(left - FrameTime() / showTime, 0.0f);
        // Full until `left` is 0.5, a quarter of a second, then fading out over the other quarter.
        Owner().Get<Group>()->SetAlpha(std::min(left * 2, 1.0f));
        // The extra size is gone once `left` reaches 0.8: a factor of 1.5 at 1, 1.25 at 0.9, then
        // 1.
        const float size = wanted * (1 + 0.5f * std::max(left - 0.8f, 0.0f) * 5);
        Owner().scale = {size, size, 1};
    }

private:
    void Show(const char* colour, const char* answer, float size) {
        for (const Ref<Image>& stroke : Owner().GetAllBelow<Image>()) stroke->SetColour(NamedColour(colour));
        sound = answer;
        left = 1;
        wanted = size;
    }

    const char* sound = nullptr;  // the last hit's that came in this frame: a kill answers alone
    float left = 0;               // 1 when it begins
    float wanted = 1;
    DESCRIBED(HitMark)
};

DESCRIBE(HitMark, Component) {}

}
