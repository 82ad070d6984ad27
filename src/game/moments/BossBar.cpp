/*
 * Shows the bosses of a tier along a bar and fills the bar up to the current one. InitBosses sets
 * the state of each head, sizes them through FitHeads and starts FillProgressBar, which starts a
 * RunPast for each head up to the current one and calls PassBoss as the fill reaches it. The index
 * in current is shared by the layout and the animation, so it must be set before either runs.
 * Frame fits the heads again when the screen's shape changes.
 */
#include "game/moments/BossBar.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/program/Device.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/BossMission.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/BossLook.h"
#include "game/foundation/Constants.h"

namespace game {

// Mission ids are taken in order: with mission 5 current, 4 is completed and 6 is locked.
BossState BossBar::GetBossState(int bossMission, int currentMissionID) {
    if (bossMission == currentMissionID) return BossState::Current;
    return bossMission < currentMissionID ? BossState::Completed : BossState::Locked;
}

void BossBar::InitBosses(int tier, int currentMissionID, Callback<> onComplete) {
    for (std::size_t i = 0; i < bossGroups.size(); ++i) {
        // Ids run on through the tiers from 1. Were there 4 bosses to a tier, tier 2 would hold 5
        // to 8.
        const int id = (tier - 1) * Constants::BOSSES_PER_TIER + int(i) + 1;
        const BossMission* boss = global<GameDataHolder>().bosses.Find(id);
        const BossState state = GetBossState(id, currentMissionID);
        if (state == BossState::Current) {
            current = i;
            constexpr int pixels = 1024;  // it fills half the screen
            currentHead = boss ? BossLook::TakeHead(boss->GetMainTargetEnemyID(), pixels) : nullptr;
        }
        // A boss that is not found is passed as -1, which ShowBoss takes as no head to show.
        ShowBoss(*bossGroups[i], boss ? boss->GetMainTargetEnemyID() : -1, state);
    }
    // Measured before FitHeads, which stretches the group. MoveDescription adds to this height
    // each time, so it must start from the unstretched one.
    descriptionHeight = descriptionGroup->Size().y;
    FitHeads();
    Start(FillProgressBar(std::move(onComplete)));
}

void BossBar::Frame() {
    if (shownWidth != ScreenWidth()) FitHeads();  // the window has another shape
}

void BossBar::FitHeads() {
    shownWidth = ScreenWidth();
    for (std::size_t i = 0; i < bossGroups.size(); ++i)
        for (const Axis axis : {Axis::Across, Axis::Down})
            bossGroups[i]->Get<Rectangle>()->SetSize(axis, baseSize43 * shownWidth * (i == current ? currentMult : 1));
    // Comes last, since the description takes its place and width from the current head's new
    // size.
    MoveDescription(*bossGroups.at(current)->Get<Rectangle>());
}

// Compared with a tablet's. On screens still wider the heads would reach into the texts above and below.
float BossBar::ScreenWidth() {
    constexpr float widest = 2.4f;
    const auto [shorter, longer] = std::minmax(float(global<Device>().width), float(global<Device>().height));
    return std::min(longer / shorter, widest) / (4 / 3.f);
}

void BossBar::MoveDescription(const Rectangle& head) const {
    constexpr float below = 12;
    // The text hangs under the head: for a head 200 high it lies 100 + 12 below the bar's own
    // position.
    descriptionGroup->at.y = Owner().Get<Rectangle>()->at.y - head.Size().y / 2 - below;
    descriptionGroup->anchorMin.x = head.anchorMin.x;
    descriptionGroup->anchorMax.x = head.anchorMax.x;
    descriptionGroup->SetSize(Axis::Across, head.Size().x);
    descriptionGroup->SetSize(Axis::Down, descriptionHeight + 40 * shownWidth);
    constexpr std::size_t firstOverTheFace = 3;  // from this one on the large head makes room: he looks at the words
    if (current < firstOverTheFace) return;
    constexpr float gap = 40;
    // With its pivot on the right edge, the large head ends left of the small one. For a head 200
    // wide that edge lies 100 + 40 left of the head's anchor.
    largeHead->pivot.x = 1;
    largeHead->anchorMin.x = largeHead->anchorMax.x = head.anchorMin.x;
    largeHead->at.x = -head.Size().x / 2 - gap;
    largeHead->Changed();
}

void BossBar::ShowBoss(Object& group, int enemyID, BossState state) const {
    group.FindChild("Lock")->SetActive(state == BossState::Locked);
    group.FindChild("Tick")->SetActive(state == BossState::Completed);
    const auto head = group.FindChild("Window/Head")->Get<Image>();
    head->Owner().SetActive(state != BossState::Locked && enemyID != -1);
    // The sprite is taken only for a head that is shown, so -1 never reaches TakeHead.
    if (head->Owner().IsActive()) head->SetSprite(BossLook::TakeHead(enemyID));
    if (state == BossState::Locked) group.Get<Image>()->SetColour(NamedColour("well"));
    if (state != BossState::Completed) return;
    head->effect = {0.7f, 0};  // nearly grey
    head->SetColour({0.6f, 0.65f, 0.68f, 1});
}

Sequence BossBar::FillProgressBar(Callback<> onComplete) {
    bossBar->SetFill(0);
    co_await Seconds(startDelay);
    // The heads' anchors are shares of the bar's width, so they compare directly with the fill.
    const auto place = [&](std::size_t i) { return bossGroups[i]->Get<Rectangle>()->anchorMin.x; };
    for (std::size_t i = 0; i <= current; ++i) Start(RunPast(bossGroups[i]));
    std::size_t next = 0;
    for (float fill = 0;; fill += barFillSpeed * FrameTime()) {
        // The fill may step past the current boss in a frame; the bar shown stops exactly at him.
        bossBar->SetFill(std::min(fill, place(current)));
        // A long frame can pass several heads: with places at 0.2 and 0.5, a step from 0.1 to 0.55
        // passes both. After the current one, next is beyond current and the loop ends.
        for (; next <= current && fill >= place(next); ++next) PassBoss(*bossGroups[next], next == current);
        if (next > current) break;
        co_await NextFrame();
    }
    onComplete();
}

// Its line parts at a head, and runs on above and below it.
Sequence BossBar::RunPast(Ref<Object> group) {
    const Ref<Rectangle> place = group->Get<Rectangle>();
    const float width = place->Size().x / Owner().Get<Rectangle>()->Size().x;
    // Waits until the bar's fill reaches the left edge of the head. With the anchor at 0.5, a
    // width of 0.1 and a speed of 0.25 that is 0.45 / 0.25 = 1.8 seconds. An edge left of the bar
    // counts as 0.
    co_await Seconds(std::max(place->anchorMin.x - width / 2, 0.f) / barFillSpeed);
    for (float share = 0; share < 1;) {
        // Divided by the head's width, the line keeps the pace of the bar: at those numbers it
        // crosses the head in 0.4 seconds. The cap makes the last step fill it exactly.
        share = std::min(share + FrameTime() * barFillSpeed / width, 1.f);
        for (const char* line : {"Above", "Below"}) group->FindChild(line)->Get<Image>()->SetFill(share);
        co_await NextFrame();
    }
}

void BossBar::PassBoss(Object& group, bool isCurrent) const {
    SoundManager::Tick("Notch");
    // Each head passed makes the sound, but only the current one is lit up.
    if (!isCurrent) return;
    group.Get<Image>()->SetColour(NamedColour("accentWell"));
    const auto rim = group.FindChild("Rim")->Get<Image>();
    rim->SetSprite(Resource<Sprite>("parts/rim-chosen"));
    rim->SetColour(NamedColour("accent"));
}

DESCRIBE(BossBar, Component) {
    FIELDS(bossGroups, bossBar, descriptionGroup, largeHead, baseSize43, currentMult, barFillSpeed, startDelay);
}

}
