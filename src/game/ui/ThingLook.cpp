/*
 * Dresses slots and cards for addons and perks from one ThingLook. Slots and cards share
 * ShowThingPicture, which sets every part anew, so the same object can be filled again and again
 * with different things. Whatever departs from the plain look, such as a locked slot's grey, is
 * laid over it afterwards.
 */
#include "game/ui/ThingLook.h"

#include "engine/core/NamedValues.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

void ShowThingPicture(const Object& place, const ThingLook& look) {
    const auto show = [&](const char* part, const std::string& sprite, const Colour& colour) {
        const Ref<Image> image = place.FindChild(part)->Get<Image>();
        // An empty name hides the part, and its old sprite stays on unseen.
        image->Owner().SetActive(!sprite.empty());
        if (!sprite.empty()) image->SetSprite(Resource<Sprite>(sprite));
        image->SetColour(colour);
        // Takes away what ShowLockedSlot may have left on this image.
        image->SetGreyness(0);
    };
    show("Ground", look.ground, {});
    show("Picture", look.picture, {});
    show("Frame", look.frame, look.frameColour);
    place.FindChild("Gloss")->SetActive(look.shines);
}

void ShowSlot(GenericListItem& slot, const ThingLook& look) {
    ShowThingPicture(*slot.Owner().FindChild("Thing"), look);
    // Clears both labels, or a slot that was locked before would still tell what opens it.
    for (int label : {0, 1}) slot.SetLabel(label, {});
}

void ShowLockedSlot(GenericListItem& slot, const std::string& ground, const StringData& whatOpensIt) {
    // Has to come first: it resets the greyness, colours and labels that are set below.
    ShowSlot(slot, {ground, "slots/lock", "", {}});
    for (const char* part : {"Thing/Ground", "Thing/Picture"}) {
        const Ref<Image> image = slot.Owner().FindChild(part)->Get<Image>();
        image->SetGreyness(1);
        image->SetColour(NamedColour("lockedSlot"));
    }
    slot.SetLabel(0, whatOpensIt);
}

namespace {

// Switches between the card's contents and its "Nothing" part, so that one of the two is seen.
void ShowIsFilled(const Object& card, bool isFilled) {
    for (const char* name : {"Ground", "Rim", "Thing", "Level", "Name", "Text"})
        card.FindChild(name)->SetActive(isFilled);
    card.FindChild("Nothing")->SetActive(!isFilled);
    // Off in both cases: whoever wants a bar, count or time has to switch it on after filling the
    // card.
    for (const char* foot : {"Bar", "Count", "Time"}) card.FindChild(foot)->SetActive(false);
}

}

void ShowThingCard(const Object& card, const ThingLook& look, Quality quality, const StringData& name,
                   const StringData& text) {
    ShowIsFilled(card, true);
    ShowThingPicture(*card.FindChild("Thing"), look);
    // The ground gets a faint tint of the quality, the rim its full colour.
    card.FindChild("Ground")->Get<Image>()->SetColour(QualityColour(quality, 0.35f));
    card.FindChild("Rim")->Get<Image>()->SetColour(QualityColour(quality));
    card.FindChild("Name")->Get<StringLabelTMP>()->RefreshText(name);
    card.FindChild("Text")->Get<StringLabelTMP>()->RefreshText(text);
}

void ShowNoThing(const Object& card) { ShowIsFilled(card, false); }

}
