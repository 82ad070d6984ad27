#include "game/ui/ThingLook.h"

#include "engine/core/NamedValues.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

void ShowOnly(GenericListItem& slot, const char* state) {
    for (const char* name : {"Locked", "Empty", "Filled"})
        slot.Owner().FindChild(name)->SetActive(std::string_view(name) == state);
}

}

void ShowLockedSlot(GenericListItem& slot, const StringData& whatOpensIt) {
    ShowOnly(slot, "Locked");
    slot.SetLabel(0, whatOpensIt);
}

void ShowEmptySlot(GenericListItem& slot, bool isNext) {
    ShowOnly(slot, "Empty");
    const Colour colour = NamedColour(isNext ? "special" : "quietText");
    slot.Owner().FindChild("Empty")->Get<Image>()->SetColour(isNext ? colour : NamedColour("text"));
    const Ref<Object> plus = slot.Owner().FindChild("Empty/Plus");
    plus->Get<Image>()->SetColour(colour);
    plus->Get<Rectangle>()->Shift({0, isNext ? 10.0f : 0});  // what opens it stands below
    slot.SetLabel(0, {});
}

void ShowFilledSlot(GenericListItem& slot, const std::string& picture, Quality quality) {
    ShowOnly(slot, "Filled");
    ShowThingPicture(*slot.Owner().FindChild("Filled"), picture, quality);
    slot.SetLabel(0, {});
}

void ShowThingPicture(const Object& place, const std::string& picture, Quality quality) {
    const auto show = [&](const char* name, const Colour& colour) {
        const Ref<Image> image = place.FindChild(name)->Get<Image>();
        image->SetColour(colour);
        return image;
    };
    show("Ground", QualityColour(quality, 0.35f));
    show("Rim", QualityColour(quality));
    show("Pips", QualityColour(quality))
        ->SetSprite(Resource<Sprite>("parts/pips-" + std::to_string(std::clamp(int(quality), 1, 5))));
    place.FindChild("Icon")->Get<Image>()->SetSprite(Resource<Sprite>(picture));
}

namespace {

void ShowIsFilled(const Object& card, bool isFilled) {
    for (const char* name : {"Ground", "Rim", "Icon", "Pips", "Level", "Name", "Text"})
        card.FindChild(name)->SetActive(isFilled);
    card.FindChild("Nothing")->SetActive(!isFilled);
    for (const char* foot : {"Bar", "Count", "Time"}) card.FindChild(foot)->SetActive(false);
}

}

void ShowThingCard(const Object& card, const std::string& picture, Quality quality, const StringData& name,
                   const StringData& text) {
    ShowIsFilled(card, true);
    ShowThingPicture(card, picture, quality);
    card.FindChild("Name")->Get<StringLabelTMP>()->RefreshText(name);
    card.FindChild("Text")->Get<StringLabelTMP>()->RefreshText(text);
}

void ShowNoThing(const Object& card) { ShowIsFilled(card, false); }

}
