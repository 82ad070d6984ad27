// Perks at work: the player's own that have just fired, and those of others that act on him, with their seconds.
#include "engine/canvas/Layout.h"
#include "engine/canvas/Rectangle.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/PerkContentData.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PvPPlayer.h"
#include "game/ui/PerkLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

// Shows a card for each perk that concerns the local player, in two ways. A perk that has fired
// gets a card for a fixed time, which then fades; one that acts on him gets a card that counts
// down until the perk ends. The event handlers start one sequence per card, and each sequence
// destroys its own. LateFrame shrinks the whole panel when the cards need more height than there
// is.
class PerkProcsPanel : public Component {
protected:
    void Created() override {
        global<CharacterStats::Events>().onPerkTriggered.Add(
            this, [this](int owner, int, std::shared_ptr<RPCPerkStats> perk) {
                // The first kind copies the perk, as only its look is needed; ShowActive shares
                // it, to follow its time.
                if (IsLocal(owner)) Start(ShowProc(*perk));
            });
        global<GameEvents>().onPerkActivated.Add(this, [this](int whom, std::shared_ptr<RPCPerkStats> perk) {
            if (IsLocal(whom)) Start(ShowActive(perk));
        });
    }
    void LateFrame() override {  // up to five end above the detector's side; more go on beside it, as small as five
        constexpr float smallest = 0.62f;
        const float room = Owner().Get<Rectangle>()->Size().y;
        const float needed = Owner().Get<Line>()->GetWish(Axis::Down).wanted;
        // With room for 400, a need of 500 gives 0.8; a need of 800 would give 0.5 and is held at
        // 0.62.
        const float size = needed > room ? std::max(room / needed, smallest) : 1;
        Owner().scale = {size, size, 1};
    }

private:
    static bool IsLocal(int multiId) {
        const auto player = PvPPlayer::Local();
        // Without a local player no perk is his, and no card is made.
        return player && player->GetMultiPlayerID() == multiId;
    }

    Ref<Object> MakeCard(const RPCPerkStats& perk) const {
        const Ref<Object> card = Copy(perkProc, Owner());
        PerkContentData look;
        look.type = perk.type;
        look.cat = perk.cat;
        look.levelId = perk.level;
        ShowThingPicture(*card->FindChild("Picture"), GetPerkLook(look));
        card->FindChild("Name")->Get<StringLabelTMP>()->RefreshText(look.GetNameData());
        return card;
    }

    // Taken by value: the sequence lives on over many frames, when a reference to the caller's
    // perk could be gone.
    Sequence ShowProc(RPCPerkStats perk) {
        constexpr float fadeTime = 0.3f;
        const Ref<Object> card = MakeCard(perk);
        const auto group = card->Get<Group>();
        const float shown = ModificatorsManager::GetFloat("perk_proc_info_duration", 6);
        // The fade is added to the time shown, so the card stays full for all of `shown` and fades
        // in the last 0.3 seconds.
        for (float left = shown + fadeTime; left > 0; left -= FrameTime()) {
            group->SetAlpha(std::min(left / fadeTime, 1.0f));
            co_await NextFrame();
        }
        card->Destroy();
    }

    // The shared perk is the one PlayerStats keeps: a restarted timer lengthens the count, and
    // EndPerks, which sets the time to 0, ends it.
    Sequence ShowActive(std::shared_ptr<RPCPerkStats> perk) {
        const Ref<Object> card = MakeCard(*perk);
        const auto label = card->FindChild("Name")->Get<StringLabelTMP>();
        // -1 can't be a count of seconds here, so the first pass always writes the label.
        for (int shown = -1; perk->timeLeft > 0; co_await NextFrame()) {
            const int seconds = int(std::ceil(perk->timeLeft));
            // Rounded up, 2.3 seconds show as 3, and the text is set only when that number
            // changes. It replaces the name that MakeCard wrote.
            if (std::exchange(shown, seconds) != seconds)
                label->RefreshText(StringManager::GetData("timer_second", {seconds}));
        }
        card->Destroy();
    }

    Ref<Object> perkProc;  // a template
    DESCRIBED(PerkProcsPanel)
};

DESCRIBE(PerkProcsPanel, Component) { FIELDS(perkProc); }

}
