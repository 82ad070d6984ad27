// The hunter's rating with what a viewed thing would change, his perk slots, and what he has put on for some hours.
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/core/Event.h"

#include <optional>

namespace game {

using namespace engine;

class GenericItemList;
class ScrollRectEnsureVisible;
class StringLabelTMP;
struct PatternContent;
struct TimedSlot;

class EquipmentWindow : public Component {
public:
    void ShowRating(std::optional<int> viewedDecalShare);        // what a decal that is looked at would add
    void ShowChange(std::optional<int> ratingChange);            // the line is empty without one
    void ShowPerks(const Callback<int>& onPressed, int chosen);  // -1: none
    void ShowPatterns(bool isCamouflageChosen, bool isDecalChosen);
    DESCRIBED(EquipmentWindow)

private:
    static void ShowPattern(const Object& place, const PatternContent* worn, const TimedSlot& slot, bool isChosen);

    Ref<StringLabelTMP> rating, change;
    Ref<GenericItemList> perks;
    Ref<ScrollRectEnsureVisible> perkScroll;
    Ref<Object> camouflage, decal;
};

}
