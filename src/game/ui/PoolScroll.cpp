/*
 * RefreshList sizes the content, goes to the top and frees the rows; ShowVisible then works out
 * which items are in sight and gives each a row. A row's orderID is the item it shows, or -1 when
 * free. Scrolling and a changed window height run ShowVisible again, and it leaves rows alone that
 * already show the right item.
 */
#include "game/ui/PoolScroll.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"

#include <cmath>

namespace game {

DESCRIBE(PoolScroll, Component) { FIELDS(prefab, itemHeight, spacing, followElement, followPlace); }

void PoolScroll::Created() {
    if (prefab->Owner().IsActiveInScene()) prefab->Owner().SetActive(false);
    scroll = Owner().Get<ScrollView>();
    scroll->moved.Add(this, [this](Vec2) { ShowVisible(); });
}

void PoolScroll::LateFrame() {
    // A new height brings other rows into sight without any scrolling.
    if (scroll->Rect().Size().y != shownHeight) ShowVisible();
}

void PoolScroll::RefreshList(int count, Callback<GenericListItem&, int> fill, int follow) {
    rowCount = count;
    followIndex = follow;
    fillRow = std::move(fill);
    const bool isAlwaysPinned = followElement && follow >= count;  // then it must not hide the last one
    const float room = isAlwaysPinned ? FollowPlace().Get<Rectangle>()->Size().y + spacing : 0;
    // Ten rows of 72 with spacing 8 need 10 * 80 - 8 = 792, as none follows the last. The floor of
    // 0 covers an empty list.
    scroll->content->SetSize(Axis::Down, std::max(float(count) * Pitch() - spacing + room, 0.0f));
    scroll->SetPosition({0, 1});
    Refresh();
}

void PoolScroll::Refresh() {
    if (followElement && followIndex >= 0) fillRow(*followElement, followIndex);
    // A freed row is filled again even if it gets the same item.
    for (const Ref<GenericListItem>& row : rows) row->orderID = -1;
    ShowVisible();
}

void PoolScroll::ShowVisible() {
    const float window = shownHeight = scroll->Rect().Size().y;
    // Position 1 is the top. With content 792, window 300 and position 0.5, 492 * 0.5 = 246 lies
    // above; at a pitch of 80 that shows items 3 to 6.
    const float above = std::max(scroll->content->Size().y - window, 0.0f) * (1 - scroll->Position().y);
    const int first = std::max(int(above / Pitch()), 0);
    const int end = std::min(int(std::ceil((above + window) / Pitch())), rowCount);
    // Rows that left are freed before the loop looks for free ones.
    for (const Ref<GenericListItem>& row : rows)
        if (row->orderID < first || row->orderID >= end) row->orderID = -1;
    for (int i = first; i < end; ++i) {
        if (std::ranges::any_of(rows, [i](const Ref<GenericListItem>& row) { return row->orderID == i; })) continue;
        auto row = std::ranges::find_if(rows, [](const Ref<GenericListItem>& free) { return free->orderID == -1; });
        // Copies are made only when no row is free, and are kept for later.
        if (row == rows.end()) row = rows.insert(row, Copy(prefab, &scroll->content->Owner()));
        (*row)->orderID = i;
        Rectangle& place = *(*row)->Owner().Get<Rectangle>();
        place.anchorMin = {0, 1};
        place.anchorMax = place.pivot = {1, 1};
        place.at = {0, -float(i) * Pitch()};
        place.size = {0, itemHeight};
        place.Changed();
        fillRow(**row, i);
    }
    for (const Ref<GenericListItem>& row : rows) row->Owner().SetActive(row->orderID >= 0);
    if (!followElement) return;
    // Half a unit of slack keeps rounding from pinning a row that is in sight.
    const bool isBelow = float(followIndex) * Pitch() + itemHeight > above + window + 0.5f;  // if only by a part
    FollowPlace().SetActive(isBelow || followIndex >= rowCount);
}

}
