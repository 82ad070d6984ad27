/*
 * Shows the game's own card in place of an advertisement and reports whether it was seen to its
 * end. Show fills a new popup and starts Play, which counts the seconds down and closes the card.
 * Leave closes it early, after a question if a reward is at stake. Both ways end in Close, and the
 * callback set in Show reads isWatched only then, so Play has to set it before closing.
 */
#include "game/ads/Advertisement.h"

#include "engine/core/Describe.h"
#include "game/armory/GunStage.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/StringManager.h"
#include "game/foundation/Lists.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

#include <cmath>

namespace game {

void Advertisement::Show(bool isRewarded, const std::string& pays, Callback<bool> onClosed) {
    const Ref<Advertisement> card = PopupManager::Instance()->NewPopup(PopupType::Advertisement)->As<Advertisement>();
    card->isRewarded = isRewarded;
    card->pays->SetActive(isRewarded);
    card->amount->Owner().SetActive(!pays.empty());
    card->amount->RefreshText(pays);
    card->ShowRifle();
    card->SetCancelButton(true, {card, &Advertisement::Leave});
    card->SetAlwaysOnTop(!isRewarded);  // else the greetings of the menu that opens meanwhile would cover it
    card->SetOnClose({card, [card, onClosed] { onClosed(card->isWatched); }});
    card->Finish();
    if (!isRewarded) {
        constexpr int aboveTheFirstPicture = 1001;  // behind which the game starts
        const Ref<Canvas> canvas = card->Owner().Get<Canvas>();
        canvas->order = aboveTheFirstPicture;
        canvas->Changed();
    }
    card->Start(card->Play());
}

void Advertisement::ShowRifle() {
    constexpr int sayings = 15;  // the first hints are about rifles, and name them
    std::vector<std::pair<int, std::string>> known;
    // Collects a pair for each hint that contains a rifle's name, so a rifle named in two hints is
    // twice as likely as one named in a single hint. Without a match the card keeps the picture
    // and words it has.
    for (const auto& [id, gun] : global<GameDataHolder>().sniperRifles)
        for (int hint = 0; hint < sayings; ++hint)
            if (const std::string text = StringManager::Get("hint_" + std::to_string(hint));
                text.find(gun.GetGunName()) != text.npos)
                known.emplace_back(id, text);
    if (known.empty()) return;
    const auto& [gunID, text] = GetRandom(known);
    rifle->SetSprite(GunStage::TakePicture(gunID));
    words->RefreshText(text);
}

Sequence Advertisement::Play() {
    const float length = isRewarded ? 10 : 5;
    for (float left = length; left > 0;) {
        const float before = left;
        // The countdown rests while another popup, such as the question from Leave, is on top.
        if (PopupManager::Instance()->GetTopPopup() == Ref<Popup>(this)) left -= FrameTime();
        // Ticks when a whole second is passed below 3: from 2.01 to 1.99 the rounded-up value
        // falls from 3 to 2. While the countdown rests both values are equal, so it is silent.
        if (left < 3 && std::ceil(left) < std::ceil(before)) SoundManager::Play("ClockTick");
        seconds->RefreshText(std::to_string(int(std::ceil(std::max(left, 0.0f)))));
        passed->fillAmount = 1 - left / length;
        passed->Changed();
        co_await NextFrame();
    }
    isWatched = true;
    Close();
}

void Advertisement::Leave() {
    // Closing before Play has finished leaves isWatched false, so the callback reports false.
    if (!isRewarded) return Close();
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal)
        ->HideHeader()
        .SetBodyTemplate("TextAlone")
        .SetBodyLabel("Text", StringManager::GetData("ad_leave"))
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton,
                      .action = {this, &Advertisement::Close},
                      .labelId = "button_skip"},
                     {.labelId = "button_no"}})
        .Finish();
}

DESCRIBE(Advertisement, Popup) { FIELDS(rifle, passed, words, seconds, amount, pays); }

}
