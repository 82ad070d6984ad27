/*
 * Builds the three popups that come up when the rifle in hand falls short of a hunt: upgrade it,
 * buy a better one, or equip another that is owned. Each opens its popup, fills the parts of its
 * body by name and ends in Finish, which adds the note on earlier hunts and the buttons. An empty
 * hunt callback means that the hunt can't be started as things are; it changes colours, texts and
 * buttons throughout.
 */
#include "game/pages/map/RequirementPopups.h"

#include "engine/canvas/Focus.h"
#include "game/armory/GunStage.h"
#include "game/armory/PartsPlan.h"
#include "game/armory/WeaponDeals.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/Deal.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/modes/MissionRequirements.h"
#include "game/pages/map/StagePane.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/TierProgress.h"
#include "game/player/WeaponStats.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/core/NamedValues.h"

namespace game {

namespace {

constexpr WeaponType rifles = WeaponType::SniperRifle;

Ref<Object> BodyOf(Popup& popup) { return popup.Owner().FindChild("Window/Body"); }

void SetText(const Ref<Object>& body, const char* part, const StringData& text) {
    body->FindChild(part)->Get<StringLabelTMP>()->RefreshText(text);
}

void ShowGun(const Ref<Object>& body, const Gun& gun) {
    SetText(body, "Gun/Name", gun.GetGunName());
    SetText(body, "Gun/Tier", gun.GetWeaponTierName());
    body->FindChild("Gun/Picture")->Get<Image>()->SetSprite(GunStage::TakePicture(gun.gunID));
}

void ShowSteps(const Ref<Object>& body, const std::optional<PartsPlan>& plan) {
    // No plan and a plan without steps look the same: the line is hidden.
    const int steps = plan ? int(plan->steps.size()) : 0;
    body->FindChild("Steps")->SetActive(steps > 0);
    SetText(body, "Steps", StringManager::GetData("popup_upgrades_needed", {steps}));
}

// Until it is there: then nothing is missing any more.
Sequence AwaitUpgrade(Ref<Popup> popup, int gunID, MissionRequirementsData needs) {
    // Looks the gun up by its ID in each round, so a change in the owned data shows within a
    // second. The needs are a copy, as this runs on long after the caller has returned.
    while (const auto awaited = AwaitedPart::Find(*PlayerWeapons::GetOwnedWeaponData(rifles, gunID), needs)) {
        SetText(BodyOf(*popup), "Words/Text",
                StringManager::GetData("popup_warning_on_its_way", {FormatTime(awaited->seconds)}));
        co_await Seconds(1);
    }
    popup->Close();
}

// Who can't pay for what he needs is told where gold still waits.
void Finish(Popup& popup, const char* label, Callback<> action, Callback<> hunt, bool isInReach = true) {
    // Earlier hunts are counted just for a player who can neither hunt here nor pay; for the
    // others 0 hides the note.
    const int earlier = hunt || isInReach ? 0 : StagePane::CountEarlierHunts();
    // Not each popup body needs to have this note, so a missing one is passed over.
    if (const Ref<Object> note = BodyOf(popup)->FindChild("Earlier")) {
        note->SetActive(earlier > 0);
        SetText(BodyOf(popup), "Earlier", StringManager::GetData("popup_earlier_hunts", {earlier}));
    }
    using enum PopupButtonParams::Variant;
    // The order matters: cancel is child 0 and the action child 1, which UpgradeRecommended picks
    // by that index to give it the focus. A third button comes up only when there is a way to
    // hunt.
    std::vector<PopupButtonParams> buttons{{.variant = BlueButton, .labelId = "button_cancel"}};
    buttons.push_back({.variant = hunt ? OrangeButton : YellowButton,
                       .action = std::move(action),
                       .labelId = label,
                       .name = "WeaponUpgradePopupButton"});
    // Moved from last, since the tests above still need to see whether hunt is set.
    if (hunt) buttons.push_back({.variant = YellowButton, .action = std::move(hunt), .labelId = "button_hunt"});
    popup.SetButtons(std::move(buttons)).SetTopBarVisibility(true).Finish();
}

}

void RequirementPopups::UpgradeRecommended(const MissionRequirementsData& needs, Callback<> upgrade, Callback<> hunt) {
    // Expects a gun in hand that is also among the owned rifles, as both lookups are dereferenced
    // at once.
    const OwnedGunData& rifle = *PlayerWeapons::GetOwnedWeaponData(rifles, EquippedGun::Get()->gunID);
    const auto plan = PlanParts(rifle, needs);
    const bool isOnItsWay = AwaitedPart::Find(rifle, needs).has_value();
    Popup& popup = PopupManager::Instance()->NewPopup(PopupType::UpgradeRecommended)->FlipBG();
    const Ref<Object> body = BodyOf(popup);
    body->FindChild("Words/Sign")->Get<Image>()->SetColour(NamedColour(hunt ? "accent" : "danger"));
    // With a part on its way, AwaitUpgrade writes the text instead, counts the time down and
    // closes the popup when the part has come.
    if (isOnItsWay) popup.Start(AwaitUpgrade(&popup, rifle.gunID, needs));
    else
        SetText(body, "Words/Text",
                StringManager::GetData(hunt ? "popup_warning_challenge_new" : "popup_warning_challenge_required"));
    SetText(body, "Kind", StringManager::GetData(hunt ? "map_rec_gun_power" : "required_id"));
    body->FindChild("Needs")->Get<MissionRequirements>()->RefreshMissionRequirements(needs);
    ShowSteps(body, plan);
    // Just the first step has to be affordable, not the whole plan. With 300 gold and a first step
    // of 500 it is out of reach; with no plan or no steps there is nothing to pay, which counts as
    // in reach.
    const bool isInReach =
        !plan || plan->steps.empty() || plan->steps.front().price <= PlayerItems::Get(Constants::GOLD_ID);
    // The callbacks are moved away here, so whatever depends on hunt has to be set before.
    Finish(popup, isOnItsWay ? "go_to_armory" : "button_upgrade", std::move(upgrade), std::move(hunt), isInReach);
    Lesson::Tell(Happened::Asked);
    if (global<Lesson>().sendsToArmory)
        global<Focus>().Select(popup.buttonListParent->Children()[1]->Get<UIButton>());  // upgrade
}

// Its numbers as it is bought, and what the hunt asks for.
void RequirementPopups::BuyBetterWeapon(const MissionRequirementsData& needs, int gunID, Callback<> armory,
                                        Callback<> hunt) {
    Popup& popup = *PopupManager::Instance()->NewPopup(PopupType::BuyBetterWeapon);
    if (hunt) popup.SetHeader("popup_better_rifle_helps");
    const Gun& gun = *GameDataHolder::GetGun(rifles, gunID);
    const Ref<Object> body = BodyOf(popup);
    ShowGun(body, gun);
    // The gold price goes first, and diamonds are asked for only if there is none. With neither,
    // the price stays blank and counts as in reach.
    auto price = WeaponDeals::Weapon(rifles, gunID, Constants::GOLD_ID).Ask();
    if (!price) price = WeaponDeals::Weapon(rifles, gunID, Constants::DIAMOND_ID).Ask();
    const bool isInReach = !price || price->IsCovered();  // more gold wouldn't help: only a pack brings it
    const std::string priceText = price ? price->Text() : "";
    SetText(body, "Gun/Price", isInReach ? priceText : StringManager::ColoredText(priceText, NamedColour("danger")));
    // A made-up record of the gun as it would be right after buying, so that needs and steps can
    // be worked out before it is owned.
    const OwnedGunData bought{rifles, gunID};
    const BaseGunStats stats = gun.GetStats();
    const std::vector<std::string> texts = gun.GetStatTexts();
    const auto inHand = EquippedGun::Get();
    // The rows are matched by index, so the children of Stats must stand in the order of
    // allGunStats and be at least as many. The same goes for the texts.
    const auto& rows = body->FindChild("Stats")->Children();
    for (std::size_t i = 0; i < std::size(allGunStats); ++i) {  // green is what beats the rifle in his hands
        // With no gun in hand there is nothing to beat, and all numbers turn green.
        const bool isBetter = !inHand || allGunStats[i].IsBetter(stats, inHand->gunStats);
        SetText(rows[i], "Number", StringManager::ColoredText(texts[i], NamedColour(isBetter ? "good" : "text")));
    }
    SetText(body, "Asked/Name", StringManager::GetData(needs.isRequired ? "required_id" : "map_rec_gun_power"));
    body->FindChild("Asked")->Get<MissionRequirements>()->RefreshMissionRequirements(
        needs, WeaponStats::GetOwnedWeaponStats(bought));
    // Counted from the current story mission with the damage of the gun when maxed, not as bought.
    // A reach of 0 or 1 hunts is not worth telling and stays hidden.
    const int hunts = CountStoryHunts(StagePane::GetCurrentTier().GetMissionID(), gun.maxedDamage);
    body->FindChild("Reach")->SetActive(hunts > 1);
    SetText(body, "Reach", StringManager::GetData("popup_rifle_reach", {hunts}));
    ShowSteps(body, PlanParts(bought, needs));
    Finish(popup, "go_to_armory", std::move(armory), std::move(hunt), isInReach);
}

void RequirementPopups::EquipWeapon(const GameMissionData& mission, int gunID, Callback<> equip) {
    Popup& popup = PopupManager::Instance()->NewPopup(PopupType::WrongWeaponTier)->FlipBG();
    const Ref<Object> body = BodyOf(popup);
    const auto inHand = EquippedGun::Get();
    // If the gun in hand passes the tier test, its power must be what is lacking; if it fails, or
    // there is none, the header asks for another gun.
    popup.SetHeader(inHand && mission.missionRequired.TestWeaponTier(inHand->gunTier) ? "not_enough_power"
                                                                                      : "popup_equip_another_gun");
    ShowGun(body, *GameDataHolder::GetGun(rifles, gunID));
    // The offered gun must be owned already. Both lists of needs are measured against it, not
    // against the gun in hand, so the player sees what equipping it would bring.
    const WeaponStats gun = WeaponStats::GetOwnedWeaponStats(*PlayerWeapons::GetOwnedWeaponData(rifles, gunID));
    const auto show = [&](const char* part, const MissionRequirementsData& needs) {
        body->FindChild(part)->Get<MissionRequirements>()->RefreshMissionRequirements(needs, gun);
    };
    show("Required", mission.missionRequired);
    show("Recommended", mission.missionRecommended);
    // There is no way to hunt from here, and the reach is left at its default, so the note on
    // earlier hunts stays off.
    Finish(popup, "button_equip", std::move(equip), {});
}

}
