#include "game/pages/shop/LootboxWindow.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/Focus.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Curve.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "game/ads/AdManager.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/DailyMissionData.h"
#include "game/content/LootboxData.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/LootboxDraw.h"
#include "game/economy/RewardLook.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/MenuHold.h"
#include "game/level/GameMissionData.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/CurvedScroll.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>
#include <numbers>

namespace game {

namespace {

struct CratesToOpen {
    std::vector<int> ids;  // when the present one is closed
};

using Claimed = std::vector<ClaimRewardedItem>;

// Gives them all. Cards of one permanent perk are shown as one.
Claimed ClaimAllCards(const std::vector<RewardedItem>& rewards) {
    Claimed all;
    for (const RewardedItem& reward : rewards) {
        const ClaimRewardedItem claimed = ClaimReward(reward);
        const auto same = std::ranges::find_if(all, [&](const ClaimRewardedItem& other) {
            return claimed.type == RewardType::PermanentPerk && other.type == claimed.type &&
                   other.GetTypeInt() == claimed.GetTypeInt();
        });
        if (same == all.end()) all.push_back(claimed);
        else same->Merge(claimed);
    }
    return all;
}

// What a video adds to the free crate: its gold again, and a surprise.
std::vector<RewardedItem> DrawVideoRewards(const Freebox& box, const std::vector<RewardedItem>& rewards) {
    const auto find = [&](int item) {
        const auto found = std::ranges::find_if(rewards, [item](const RewardedItem& reward) {
            return reward.type == RewardType::Item && reward.rewardId == item;
        });
        return found == rewards.end() ? RewardedItem() : *found;
    };
    std::vector<RewardedItem> added;
    if (RewardedItem gold = find(Constants::GOLD_ID); gold.amount > 0) {
        gold.amount = GlobalHelper::Multiply(gold.amount, box.adGoldMultiplier);
        added.push_back(gold);
    }
    DrawForVideo(box, added, find(Constants::SNIPER_RIFLE_BLUEPRINT).amount);
    return added;
}

// Of perks crates hold the first five levels, which look the same: the light tells them apart. Others have none.
Quality LuckOf(const RewardedItem& reward) {
    const bool isPerk = reward.type == RewardType::PermanentPerk || reward.type == RewardType::TemporaryPerk;
    if (!isPerk) return reward.GetQuality();
    const int level = reward.GetLevelInt();
    return level >= 1 && level <= 5 ? Quality(level) : Quality::Common;
}

float Slowing(float t) { return 1 - (1 - t) * (1 - t) * (1 - t); }
float Swing(float t) { return std::sin(t * std::numbers::pi_v<float>); }  // there and back
Vec2 Along(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }

}

class LootboxShow : public Component, public IEscapeBackable {
public:
    void Begin(const LootboxData& box, Claimed won, std::vector<RewardedItem> forVideo) {
        const Ref<Canvas> canvas = Owner().Get<Canvas>();
        canvas->order = PopupManager::Instance()->OrderInFront();
        canvas->Changed();
        crateName = box.GetLooboxName();
        quality = box.GetQuality();
        cards = std::move(won);
        videoRewards = std::move(forVideo);
        hasVideo = !videoRewards.empty();
        stage = Copy(global<Scenes>().FindTemplate("menu/CrateStage"));
        stage->SetLayerOfAll(stage->layer);
        const auto& looks = stage->FindChild("Crate/Looks")->Children();
        const Ref<Object> look = looks.at(std::min(std::size_t(box.lootboxSpriteId), looks.size() - 1));
        look->name = "Opened";  // so its clip knows it
        look->SetActive(true);
        name->RefreshText(crateName);
        rowTitle->RefreshText(crateName);
        ShowPips(*pips, quality);
        skipButton->Owner().SetActive(!global<Lesson>().locksCrate);
        global<Focus>().Select(next);
        Start(IgnoreSecondPress());  // on the shop's crate: it would hurry or skip the show
        Start(Open());
    }

    void PressedAction() { isPressed = true; }
    void SkipUnpackPhase() {
        StopAll();
        Owner().Get<Rectangle>()->Shift({});
        Start(ShowRow(true));
    }
    void Close() {
        CoroutineManager::LaunchCoroutine(IgnoreSecondPress());  // the shop's last crate lies under Claim
        Owner().Destroy();
        Lesson::Tell(Happened::CrateEmptied);
        global<LootboxWindow::Events>().onClosed.Raise();
        LootboxWindow::OpenInTurn(std::exchange(global<CratesToOpen>().ids, {}));
    }
    void WatchVideo() { AdManager::TryPlayVideoAd({this, &LootboxShow::OnVideoWatched}, DescribeVideo()); }
    void EscapeButtonAction() override {
        if (claimButton->Owner().IsActive()) Close();
        else if (!global<Lesson>().locksCrate) SkipUnpackPhase();
    }

protected:
    void Created() override {
        EscapeButtonHandler::Register(*this);
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool) { RefreshAdsButton(); });
    }
    void Destroyed() override {
        EscapeButtonHandler::Deregister(*this);
        if (stage) stage->Destroy();
    }

private:
    // Poses it each frame, from 0 to 1. A press brings it to its end, if it can be hurried.
    Sequence Move(float seconds, std::function<void(float)> pose, bool canHurry = true) {
        for (float t = 0; t < 1 && !(canHurry && isPressed); t += FrameTime() / seconds) {
            pose(t);
            co_await NextFrame();
        }
        pose(1);
    }

    // The same with a clip.
    Sequence Play(Ref<ClipPlayer> player, std::string clip, std::function<void(float)> pose) {
        player->Play(clip);
        co_await Move(player->Length(clip), std::move(pose));
        player->Stop();
        player->Sample(clip, player->Length(clip));
    }

    std::string DescribeVideo() const {  // the rest is a surprise
        return videoRewards.at(0).GetGain() + (videoRewards.size() > 1 ? " + ?" : "");
    }
    void RefreshAdsButton() const {
        const bool isOffered = !videoRewards.empty() && AdManager::IsRewardedVideoReady();
        videoButton->SetStateWaking(isOffered);
    }

    Sequence Open() {
        co_await OpenCrate();
        co_await ScatterCards();
        co_await TurnCards(0);
        co_await ShowRow(false);
    }

    // The crate falls before its camera, trembles, and its lid flies open.
    Sequence OpenCrate() {
        constexpr float length = 2, landing = 0.3f, opening = 1.47f;
        co_await NextFrame();  // the film knows its size
        const Vec2 size = film->Rect().OnScreen().Size();
        const auto camera = stage->FindChild("Camera")->Get<Camera>();
        camera->target =
            Texture::MakeTarget(std::max(int(size.x), 1), std::max(int(size.y), 1), true, global<Screen>().Samples());
        film->SetTexture(camera->target);
        film->SetColour({});
        SetLight(quality);
        co_await Play(stage->Get<ClipPlayer>(), "CrateOpens", [=, this, before = 0.0f](float t) mutable {
            const float now = t * length, open = std::clamp((now - opening) * 4, 0.0f, 1.0f);
            if (before < opening && now >= opening) SoundManager::Play("CrateOpen");
            else if (before < landing && now >= landing) SoundManager::Play("CrateLand");
            before = now;
            light->SetAlpha(FreeBlend(0.34f * std::min(now / landing, 1.0f), 0.62f, open));
            mouth->SetAlpha(open);
            sheet->SetColour({1, 0.82f, 0.5f, 0.4f * Swing(open)});
            ShowName(std::clamp((now - landing) * 3, 0.0f, 1.0f) * (1 - open));
        });
    }

    void PutCrateAway() {
        film->Owner().SetActive(false);
        mouth->SetAlpha(0);
        if (stage) stage->Destroy();
        stage = nullptr;
    }

    void ShowName(float alpha) {
        const Ref<Group> group = name->Owner().Parent()->Get<Group>();
        group->SetAlpha(alpha);
    }

    struct Scattered {  // a card in a row above the crate, and how long it flies there
        Vec2 at;
        float turn = 0, seconds = 0;
    };

    // Cards shoot out and gather in the pile. Who pressed while the crate stood there finds them there.
    Sequence ScatterCards() {
        constexpr float longest = 1, apart = 84, height = 224;
        MakePile(0);
        const Vec2 start = pile->Get<Rectangle>()->ToLocal(mouth->Owner().Get<Rectangle>()->ToScreen({}));
        std::vector<Scattered> scattered;
        for (std::size_t i = 0; i < backs.size(); ++i) {
            const float side = apart * (float(i) - float(backs.size() - 1) / 2);
            scattered.push_back({start + Vec2{side, height}, RandomReal(-45, 45), RandomReal(0.5f, longest)});
        }
        co_await Move(longest, [&](float t) {
            for (int i = 0; i < int(scattered.size()); ++i) {
                const auto& [at, turn, seconds] = scattered[std::size_t(i)];
                const float part = std::min(t * longest / seconds, 1.0f);
                PoseBack(i, Along(start, at, 1 - std::exp2(-10 * part)), turn * Slowing(part), startScale);
            }
        });
        co_await GatherInPile(scattered);
        PutCrateAway();
        co_await Move(0.2f, [](float) {});
    }

    // One card after the other flies there, while the crate falls out of the picture.
    Sequence GatherInPile(std::vector<Scattered> scattered) {
        constexpr float apart = 0.1f, flight = 0.5f;
        const float all = apart * float(scattered.size()) + flight, wayOut = film->Rect().Size().y + 40;
        co_await Move(all, [&](float t) {
            mouth->SetAlpha(1 - t);
            film->Rect().Shift({0, -wayOut * t * t});
            light->SetAlpha(FreeBlend(0.62f, 0.3f, t));
            for (int i = 0; i < int(scattered.size()); ++i) {
                const float own = std::clamp((t * all - apart * float(i)) / flight, 0.0f, 1.0f);
                const auto& [from, turn, seconds] = scattered[std::size_t(i)];
                const Vec2 to = PlaceInPile(i);
                PoseBack(
                    i,
                    {FreeBlend(from.x, to.x, positionXCurve.At(own)), FreeBlend(from.y, to.y, positionYCurve.At(own))},
                    FreeBlend(turn, TurnInPile(i), rotationCurve.At(own)),
                    FreeBlend(startScale, 1, scaleCurve.At(own)));
            }
        });
    }

    void MakePile(std::size_t first) {
        for (std::size_t i = first; i < cards.size(); ++i) {
            backs.push_back(Copy(global<Scenes>().FindTemplate("kit/CardBack"), pile));
            PoseBack(int(backs.size()) - 1, PlaceInPile(int(backs.size()) - 1), TurnInPile(int(backs.size()) - 1), 1);
        }
    }
    static Vec2 PlaceInPile(int i) { return {float(i % 3) * 5 - 5, float(i) * 4}; }
    static float TurnInPile(int i) { return float((i * 37) % 11) - 5; }
    void PoseBack(int i, Vec2 at, float turn, float size) const {
        const Ref<Object>& back = backs[std::size_t(i)];
        back->Get<Rectangle>()->Shift(at);
        back->turn = Quat::FromEuler({0, 0, turn});
        back->scale = {size, size, 1};
    }

    Sequence TurnCards(std::size_t first) {
        count->Owner().SetActive(true);
        for (std::size_t i = first; i < cards.size(); ++i) {
            count->RefreshText(std::to_string(i + 1 - first) + "/" + std::to_string(cards.size() - first));
            co_await TurnCard(cards[i]);
        }
        count->Owner().SetActive(false);
        hint->SetActive(false);
    }

    // From the pile into the middle, and aside once he has seen it. A press while the one before leaves, or while the
    // crate stands there, also turns the next one.
    Sequence TurnCard(ClaimRewardedItem reward) {
        const Ref<ClipPlayer> card = Copy(global<Scenes>().FindTemplate("kit/DropCard"), front)->Get<ClipPlayer>();
        const Ref<GenericListItem> face =
            Copy(global<Scenes>().FindTemplate("kit/RewardCard"), card->Owner().FindChild("Card/Front"))
                ->Get<GenericListItem>();
        ShowCard(*face, reward);
        backs.back()->Destroy();
        backs.pop_back();
        SoundManager::Play("CardTurn");
        co_await ShowFace(card, LuckOf(reward));
        isPressed = false;
        if (reward.duplicateInfo) {
            co_await Move(0.25f, [bar = face->Owner().FindChild("Level")->Get<Group>()](float t) { bar->SetAlpha(t); });
            isPressed = false;
            const CountingSound counting;
            const auto fills = float(CountFills(reward));  // a second each
            int level = reward.duplicateInfo->startLevel;
            co_await Move(fills, [&](float t) {
                const int reached = ShowGrowth(*face, reward, t * fills);
                if (std::exchange(level, reached) < reached) Start(Pop(face));
            });
        }
        isPressed = false;
        for (float waited = 0; !isPressed; waited += FrameTime()) {
            if (waited > 1.2f) hint->SetActive(true);
            co_await NextFrame();
        }
        isPressed = false;
        co_await Play(card, "CardLeaves", [](float) {});
    }

    // At each new level.
    static Sequence Pop(Ref<GenericListItem> face) {
        constexpr float time = 0.25f;
        for (float t = 0; t < 1 && face; t += FrameTime() / time) {
            const float size = 1 + 0.06f * Swing(t);
            face->Owner().scale = {size, size, 1};
            co_await NextFrame();
        }
        if (face) face->Owner().scale = {1, 1, 1};
    }

    // Light takes its colour. From rare upwards it flares up, the rarer the more; the rarest shake the picture.
    Sequence ShowFace(Ref<ClipPlayer> card, Quality luck) {
        constexpr float turned = 0.4f;  // of the clip: its face is seen
        const int rank = luck >= Quality::Rare ? int(luck) : 0;
        const Ref<Rectangle> view = Owner().Get<Rectangle>();
        bool isSeen = false;
        co_await Play(card, "CardTurns", [&](float t) {
            const float own = std::clamp((t - turned) / (1 - turned), 0.0f, 1.0f);
            if (own > 0 && !std::exchange(isSeen, true)) {
                SetLight(luck);
                if (rank > 0) SoundManager::Play("CardRare");
            }
            light->SetAlpha(FreeBlend(0.3f, 0.45f, own) + 0.14f * float(rank) * Swing(own));
            const float shake = own > 0 && luck >= Quality::Epic ? 4 * float(rank - 3) * (1 - own) : 0;
            view->Shift({shake * std::sin(own * 60), shake * std::cos(own * 47)});
        });
    }

    // The cards of the pile stay until those of the row lie in their place.
    void ReplaceCards(const std::vector<Ref<Object>>& tiles) {
        for (const Ref<Object>& holder : {shown, pile, front})
            for (const Ref<Object>& card : holder->Children()) card->Destroy();
        backs.clear();
        for (const Ref<Object>& tile : tiles) {
            tile->Get<Group>()->SetAlpha(1);
            ShowOverOthers(*tile, false);
        }
    }

    Sequence ShowRow(bool atOnce) {
        PutCrateAway();
        hint->SetActive(false);
        count->Owner().SetActive(false);
        sheet->SetColour({1, 1, 1, 0});
        ShowName(0);
        light->SetAlpha(0.22f);
        SetLight(quality);
        rowScroll->Owner().SetActive(true);
        for (std::size_t i = row->Children().size(); i < cards.size(); ++i)
            MakeTile(cards[i], row)->Get<Group>()->SetAlpha(0);
        const std::vector<Ref<Object>> tiles(row->Children());
        rowScroll->Owner().Get<CurvedScroll>()->SetEnabled(true);  // puts them in their places
        for (int frame = 0; frame < 3; ++frame) {                  // the line finds its length, and the room beside it
            co_await NextFrame();
            rowScroll->SetPosition({FindRowStart(), 0.5f});
        }
        rowTitle->Owner().SetActive(true);
        if (atOnce) ReplaceCards(tiles);
        else if (!tiles.empty()) Start(SpreadCards(tiles));
        if (!atOnce) co_await Seconds(0.5f);  // who is in a hurry need not wait for the last one
        skipButton->Owner().SetActive(false);
        claimButton->Owner().SetActive(true);
        videoButton->Owner().SetActive(hasVideo && (atOnce || !videoRewards.empty()));
        RefreshAdsButton();
        if (!videoRewards.empty()) videoButton->SetButtonText(DescribeVideo());
        if (atOnce) co_await IgnoreSecondPress();  // on Skip: it would claim all
        global<Focus>().Select(claimButton);
    }

    // The row stands in the middle; one that is too long for the screen begins at its left edge.
    float FindRowStart() const {
        constexpr float edge = 48;
        const Ref<Line> line = row->Get<Line>();
        const float length = row->Get<Rectangle>()->Size().x, seen = rowScroll->Rect().Size().x;
        const float filled = length - line->left - line->right;
        return filled <= seen - 2 * edge ? 0.5f : (line->left - edge) / (length - seen);
    }

    static constexpr float inPile = 0.78f;  // so much smaller a tile lies there, as large as the card before it

    static Ref<Object> MakeTile(const ClaimRewardedItem& reward, const Ref<Object>& holder) {
        const Ref<GenericListItem> tile =
            Copy(global<Scenes>().FindTemplate("kit/RewardTile"), holder)->Get<GenericListItem>();
        ShowTile(*tile, reward);
        return tile->Owner();
    }
    // As the row has ordered them: the nearer to the middle, the further in front.
    static void ShowOverOthers(const Object& tile, bool isFlying) {
        const Ref<Canvas> canvas = tile.Get<Canvas>();
        if (std::exchange(canvas->hasOwnOrder, isFlying) != isFlying) canvas->Changed();
    }

    struct Way {  // of a tile, from its place in the row to the pile of those that were seen
        Vec2 toPile;
        float size = 1;  // in the row
    };
    // Until they are there the row leaves them alone.
    std::vector<Way> FindWays(const std::vector<Ref<Object>>& tiles) const {
        const Vec2 pileOnScreen = shown->Get<Rectangle>()->ToScreen({});
        std::vector<Way> ways;
        for (const Ref<Object>& tile : tiles)
            ways.push_back({tile->Get<Rectangle>()->ToLocal(pileOnScreen) * tile->scale.x, tile->scale.x});
        rowScroll->Owner().Get<CurvedScroll>()->SetEnabled(false);
        return ways;
    }
    // From 0, in one of the two places, to 1, in the other.
    void PoseTile(Object& tile, const Way& way, float t, bool isLeavingPile) const {
        const auto passed = [=](const Curve& curve) { return isLeavingPile ? 1 - curve.At(t) : curve.At(t); };
        const float size = FreeBlend(way.size, inPile, passed(pullScaleAnim));
        tile.Get<Rectangle>()->Shift({way.toPile.x * passed(pullXAnim), way.toPile.y * passed(pullYAnim)});
        tile.scale = {size, size, 1};
    }

    // One after the other the cards leave the pile, where they lie side by side until then.
    Sequence SpreadCards(std::vector<Ref<Object>> tiles) {
        constexpr float flight = 0.5f;
        const float apart = flight / float(tiles.size()), all = flight + apart * float(tiles.size() - 1);
        std::vector<Way> ways = FindWays(tiles);
        for (std::size_t i = 0; i < ways.size(); ++i) ways[i].toPile.x += row->Get<Line>()->gap * float(i);
        ReplaceCards(tiles);
        std::size_t started = 0;
        const auto pose = [&](float t) {
            for (; started < tiles.size() && t * all >= apart * float(started); ++started) {
                SoundManager::Play("RowCounted");
                ShowOverOthers(*tiles[started], true);
            }
            for (std::size_t i = 0; i < tiles.size(); ++i) {
                const float own = std::clamp((t * all - apart * float(i)) / flight, 0.0f, 1.0f);
                PoseTile(*tiles[i], ways[i], own, true);
            }
        };
        co_await Move(all, pose, false);
        for (const Ref<Object>& tile : tiles) ShowOverOthers(*tile, false);
        rowScroll->Owner().Get<CurvedScroll>()->SetEnabled(true);
    }

    void OnVideoWatched(bool watched) {
        if (!watched || videoRewards.empty()) return;
        const std::size_t first = cards.size();
        for (const ClaimRewardedItem& reward : ClaimAllCards(std::exchange(videoRewards, {}))) cards.push_back(reward);
        if (!IsAlive()) return;  // closed before the network told of the reward
        for (const Ref<UIButton>& button : {claimButton, videoButton}) button->Owner().SetActive(false);
        skipButton->Owner().SetActive(true);
        global<Focus>().Select(next);
        isPressed = false;
        Start(ShowMore(first));
    }
    Sequence ShowMore(std::size_t first) {
        co_await GatherCards();
        MakePile(first);
        co_await TurnCards(first);
        co_await ShowRow(false);
    }

    // Back into their pile, whose first one stays in sight while more are turned.
    Sequence GatherCards() {
        const std::vector<Ref<Object>> tiles(row->Children());
        const std::vector<Way> ways = FindWays(tiles);
        for (const Ref<Object>& tile : tiles) ShowOverOthers(*tile, true);
        const auto pose = [&](float t) {
            for (std::size_t i = 0; i < tiles.size(); ++i) {
                PoseTile(*tiles[i], ways[i], t, false);
                if (i > 0) tiles[i]->Get<Group>()->SetAlpha(std::min((1 - t) * 4, 1.0f));
            }
        };
        co_await Move(0.5f, pose, false);
        rowTitle->Owner().SetActive(false);
        rowScroll->Owner().SetActive(false);
        if (tiles.empty()) co_return;
        tiles[0]->Get<Group>()->SetAlpha(0);
        MakeTile(cards.front(), shown)->scale = {inPile, inPile, 1};
    }

    void SetLight(Quality of) const { ColourRays(light->Owner(), QualityColour(of)); }

    StringData crateName;
    Quality quality = Quality::All;
    Claimed cards;
    std::vector<RewardedItem> videoRewards;  // until it was watched
    bool hasVideo = false;
    std::vector<Ref<Object>> backs;  // of the cards that nobody has turned yet, as they lie in the pile
    bool isPressed = false;

    Ref<Object> stage;  // of the crate, until it is empty

    // Cards that have flown out gather in the pile.
    float startScale = 0.8f;
    Curve positionXCurve{{{0, 0}, {1, 1}}}, positionYCurve{{{0, 0, 0, -1}, {1, 1, 2, 0}}};
    Curve rotationCurve = positionXCurve, scaleCurve = positionXCurve;
    // Cards that were seen go into the row, and back for a video.
    Curve pullXAnim{{{0, 0, 0, 3}, {1, 1}}};
    Curve pullYAnim = pullXAnim, pullScaleAnim = pullXAnim;

    Ref<Image> sheet;
    Ref<RawImage> film;
    Ref<Group> light, mouth;
    Ref<Object> pips, shown, pile, front, hint, row;
    Ref<StringLabelTMP> name, count, rowTitle;
    Ref<ScrollView> rowScroll;
    Ref<UIButton> next, skipButton, claimButton, videoButton;
    DESCRIBED(LootboxShow)
};
DESCRIBE(LootboxShow, Component) {
    FIELDS(sheet, film, light, mouth, pips, shown, pile, front, hint, row, name, count, rowTitle, rowScroll, next,
           skipButton, claimButton, videoButton, startScale, positionXCurve, positionYCurve, rotationCurve, scaleCurve,
           pullXAnim, pullYAnim, pullScaleAnim);
    OPERATIONS(PressedAction, SkipUnpackPhase, Close, WatchVideo);
}

namespace {

void Show(const LootboxData& box, Claimed won, std::vector<RewardedItem> forVideo) {
    Copy(global<Scenes>().FindTemplate("menu/LootboxWindow"))
        ->Get<LootboxShow>()
        ->Begin(box, std::move(won), std::move(forVideo));
}

}

void LootboxWindow::OpenLootbox(int lootboxId) {
    const LootboxData* box = LootboxData::Get(lootboxId);
    if (!box) return;
    Show(*box, ClaimAllCards(DrawRewards(*box)), {});
}

void LootboxWindow::OpenOwned(int lootboxId) {
    ItemsBackpack& backpack = PlayerData::Prefs().itemsBackPack;
    if (backpack.GetBackpackLootbox(lootboxId) < 1 || !LootboxData::Get(lootboxId)) return;
    backpack.AddLootbox(lootboxId, -1);
    OpenLootbox(lootboxId);
}

void LootboxWindow::OpenInTurn(std::vector<int> owned) {
    if (owned.empty()) return;
    const int first = owned.front();
    owned.erase(owned.begin());
    global<CratesToOpen>().ids = std::move(owned);
    OpenOwned(first);
}

void LootboxWindow::OpenFreebox() {
    const Freebox* box = FreeboxController::GetFreebox();
    if (!box || !FreeboxController::IsAvailable()) return;
    PrefsContainer& prefs = PlayerData::Prefs();
    ++prefs.dailyFreeBox;
    ++prefs.everyFreeBox;
    AnalyticsHelper::Event("freebox_collect",
                           {{"box_amount", prefs.dailyFreeBox}, {"box_total_amount", prefs.everyFreeBox}});
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::FreeCrate, 1);
    FreeboxController::SetFreeboxClaimed();
    const std::vector<RewardedItem> rewards = DrawRewards(*box);
    Show(*box, ClaimAllCards(rewards), DrawVideoRewards(*box, rewards));
}

bool LootboxWindow::IsShown() { return bool(Find<LootboxShow>()); }

}
