/*
 * Draws the sniper-rifle armory and turns presses into a new selection, an equipped rifle or a
 * purchase. What is shown follows from viewedGun, selectedPart and isLevelSelected: the Select
 * methods change them and call Refresh, and ShowAll redraws the pane from them. A price button
 * goes through Ask to a payment popup, whose bought callback returns to Refresh. Selecting a part
 * clears the level and the other way round, since titles, prices and deals branch on which one is
 * set. Each redraw ends by comparing levels with those last seen, so that a purchase and a
 * finished delivery glow by the same path.
 */
#include "game/pages/armory/WeaponUpgradesPane.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/armory/GunStage.h"
#include "game/armory/WeaponDeals.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/Catalogue.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/TimesAndAmounts.h"
#include "game/content/WeaponPart.h"
#include "game/economy/AskToPay.h"
#include "game/foundation/Constants.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/armory/AddonPopup.h"
#include "game/pages/armory/WeaponStatsWindow.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/AddonLook.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/ScrollRectEnsureVisible.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

namespace game {

// The widgets and the three button actions are listed by name here. The window in addons is not
// among them: SelectAddonSlot fills it at run time.
DESCRIBE(WeaponUpgradesPane, Pane) {
    FIELDS(addonList, levelEntry, weaponList, weaponScroll, partList, stats, stage, parts, prices, actionTitle,
           actionNote, softInfo, hardInfo, equipButton, softButton, hardButton, importTimer);
    OPERATIONS(EquipButtonAction, SoftButtonAction, HardButtonAction);
}

namespace {

// The type passed to every lookup, deal and popup of this pane; the ids in viewedGun mean
// something only together with it.
constexpr WeaponType rifles = WeaponType::SniperRifle;

// Tier 0 counts as 1, so first-tier rifles are open from the start: with latestTier 0 a rifle of
// tier 1 is open and one of tier 2 is locked. Premium rifles skip the test. Ownership is not
// looked at here, so callers add it where it matters.
bool IsLocked(const Gun& gun) { return !gun.premiumGun && gun.gunTier > std::max(PlayerData::Prefs().latestTier, 1); }

// Empty for one that is his, or that only packs bring.
std::string PriceOf(const Gun& gun) {
    // Diamonds are asked first, so a rifle that has both prices shows the one in diamonds.
    for (const int itemID : {Constants::DIAMOND_ID, Constants::GOLD_ID})
        if (const auto price = WeaponDeals::Weapon(rifles, gun.gunID, itemID).Ask()) return price->Text();
    return "";
}

// The sprite is looked up by the part's own name, so the rows of the list and the payment popup
// get the same picture.
Resource<Sprite> PictureOf(UpgradableParts part) {
    return Catalogue<SpriteReferencerSO>("PartIcons").GetSprite(NameOf(part));
}

// Positions among a row's images, while the enum inside ShowParts counts its labels; both follow
// the order in which the row holds them.
enum { Icon, Arrow };  // of a part

}

// Hooks up what lasts as long as the pane. The callbacks can come while it is hidden; those that
// redraw go through Refresh, which then does nothing.
void WeaponUpgradesPane::Init() {
    levelEntry->SetOnClickAction({this, [this](int) { SelectLevel(); }});
    global<PlayerWeapons::Events>().onWeaponLevelImported.Add(this, [this](WeaponType, int gunID) {
        if (gunID == viewedGun) Refresh();  // for another one the list stays where he has drawn it
    });
    // Levels seen under the old prefs would make the new ones look like gains, so they are
    // forgotten together with the selection. The equipped rifle is taken because the id viewed
    // before belongs to the other player data.
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, [this] {  // those are other rifles
        ViewEquipped();
        Deselect();
        seenLevels = {};
    });
    // ShowPrices switches this button off in one case, a rifle that is not his and still locked,
    // so a refusal can be explained by the tier without asking for the reason.
    softButton->refused.Add(this, [this] {
        PopupFactory::UnlockedTierNotHighEnoughFogGunPopup("weapon_tier_lock_info", ViewedGun().gunTier);
    });
}

// Settles what is viewed before the first redraw, in the order rifle, part, level, because the
// check of the part reads the data of the rifle just chosen. The focus comes last, since it
// depends on what the redraw left on the screen.
void WeaponUpgradesPane::WillShow() {
    Pane::WillShow();
    Lesson::Tell(Happened::ArmoryOpens);
    MenuFlowTrigger& hints = global<MenuFlowTrigger>();
    // The hints are taken out as they are read, so a later visit does not jump to the same rifle,
    // part or level again.
    auto forced = std::exchange(hints.forcedGunID, std::nullopt);
    // ViewedGun dereferences its lookup unchecked, so an id that no rifle has must be dropped
    // before it gets into viewedGun.
    if (forced && !GameDataHolder::GetGun(rifles, *forced)) forced.reset();
    // Otherwise the rifle of the last visit stays. 0 means that none was viewed yet, and while the
    // lesson runs the pane opens on the equipped one.
    if (forced) viewedGun = *forced;
    else if (viewedGun == 0 || !global<Lesson>().isOver) ViewEquipped();
    // Without a hint this also clears the part that was selected on the last visit.
    selectedPart = std::exchange(hints.forcedPartType, std::nullopt);
    // NextPart and ShowActions dereference the part's state, so a part that this rifle has no
    // state for is not kept.
    if (selectedPart && !Owned().GetPartState(*selectedPart)) selectedPart.reset();
    isLevelSelected = std::exchange(hints.isLevelForced, false);
    Refresh();
    // Comes after Refresh, which drops the part if the rifle is not his and then turns the stage
    // back to its normal place.
    if (selectedPart) stage->MoveToPartPos(int(*selectedPart));
    // Calls ShowAll and not Refresh: the latter would pull the list back to the viewed card while
    // he scrolls through it.
    CallLater(&WeaponUpgradesPane::ShowAll, 1, 1);  // times run while he looks
    const bool isSentForParts = forced && Owned().IsOwned(), hasPrice = softButton->Owner().IsActive();
    // Sent for a part that can be paid for, he starts on the gold button; sent without that, on
    // the part's row, or on the scope's if no part was named. In other cases he starts on the card
    // that ShowWeapons has selected.
    firstFocus = isSentForParts && selectedPart && hasPrice ? softButton
                 : isSentForParts ? partList->Item(int(selectedPart.value_or(UpgradableParts::Scope))).button
                                  : weaponList->Item(weaponList->currentSelected).button;
}

void WeaponUpgradesPane::WillHide() {
    Pane::WillHide();
    CancelCalls(&WeaponUpgradesPane::ShowAll);
    // With gunID back at 0 the next showing finds no earlier levels of this rifle, so what rose in
    // the meantime does not glow.
    seenLevels = {};
    stage->HideAll();
}

// An id of 0 or less stands for nothing equipped; then the first rifle in the list's order is
// viewed, so viewedGun always gets a real id.
void WeaponUpgradesPane::ViewEquipped() {
    const int equipped = PlayerWeapons::GetEquipedWeapon(rifles);
    viewedGun = equipped > 0 ? equipped : GameDataHolder::GetGunByOrder(rifles, 0)->gunID;
}

// Both lookups are dereferenced at once and rely on viewedGun being a known rifle. Before WillShow
// or ViewEquipped has run it is 0, so nothing may call them earlier.
const Gun& WeaponUpgradesPane::ViewedGun() const { return *GameDataHolder::GetGun(rifles, viewedGun); }
OwnedGunData& WeaponUpgradesPane::Owned() const { return *PlayerWeapons::GetOwnedWeaponData(rifles, viewedGun); }

// Null has three causes: no part is selected, the rifle is not his, or the part is at its last
// level. Callers that need to tell them apart check the first two themselves, as ShowActions does.
const WeaponPart* WeaponUpgradesPane::NextPart() const {
    if (!selectedPart || !Owned().IsOwned()) return nullptr;
    const PartState& state = *Owned().GetPartState(*selectedPart);
    return state.IsMaxed() ? nullptr
                           : GameDataHolder::GetCurrentPart(rifles, viewedGun, *selectedPart, state.GetLevel() + 1);
}

// Whatever he does brings the card of the rifle that he looks at back into the middle of the list.
void WeaponUpgradesPane::Refresh() {
    if (!IsVisible()) return;
    // Has to come first: ShowWeapons, called from it, sets currentSelected, which the next line
    // scrolls to.
    ShowAll();
    weaponScroll->CenterOnItem(weaponList->Item(weaponList->currentSelected).Owner().Get<Rectangle>(), true);
}

// Changes the state and the stage but draws nothing; callers that want it seen at once call
// Refresh afterwards.
void WeaponUpgradesPane::Deselect() {
    selectedPart.reset();
    isLevelSelected = false;
    stage->MoveToNormalPos();
}

// Safe to repeat, as it reads the state anew and rewrites the widgets. The selection is corrected
// before anything is drawn, because the numbers, the titles and the prices depend on it, and
// ShowGains comes last because it looks for its glow on rows that ShowParts has filled.
void WeaponUpgradesPane::ShowAll() {
    if (!Owned().IsOwned() && (selectedPart || isLevelSelected)) Deselect();  // it can only be bought
    stage->ShowGun(Owned());
    stats->Show(ViewedGun(), Owned(), NextPart());
    ShowWeapons();
    ShowParts();
    ShowLevel();
    ShowAddons();
    ShowActions();
    ShowGains();
}

// Bought or delivered.
void WeaponUpgradesPane::ShowGains() {
    // Runs on each redraw and compares with the one before. If the rifle stood at level 2 and is
    // now at 3, its entry glows once and 3 becomes the level seen. After a switch to another rifle
    // gunID differs, so nothing glows and its levels are just noted.
    Levels now{viewedGun, Owned().weaponLevel};
    const bool wasOwned = seenLevels.gunID == viewedGun && seenLevels.weapon > 0;  // a new rifle is shown by itself
    const auto show = [wasOwned](const GenericListItem& item, int before, int level) {
        if (!wasOwned || level <= before) return;
        item.Owner().FindChild("Glow")->SetActive(true);
        SoundManager::Play("GunStatsUpgrade");
    };
    show(*levelEntry, seenLevels.weapon, now.weapon);
    for (int i = 0; i < partList->Count(); ++i) {
        const auto place = std::size_t(i);
        // Read even when nothing may glow, since the whole set has to be complete for the next
        // comparison.
        now.parts[place] = Owned().GetPartState(UpgradableParts(i))->GetLevel();
        show(partList->Item(i), seenLevels.parts[place], now.parts[place]);
    }
    // Stored after the comparisons; without it the same gain would glow and sound again on the
    // next redraw.
    seenLevels = now;
}

// By keys and pad, what is chosen already leads on to what can be done with it.
void WeaponUpgradesPane::SelectWeapon(int order) {
    const int pressed = GameDataHolder::GetGunByOrder(rifles, order)->gunID;
    // With a part or the level selected, pressing the same card goes back to the rifle itself
    // instead of leading on to a button.
    const bool isChosen = pressed == viewedGun && !selectedPart && !isLevelSelected;
    // If LeadOn finds nowhere to go, the press is handled like a fresh choice.
    if (isChosen && UIButton::LeadOn({equipButton, softButton, hardButton, partList->Item(0).button})) return;
    viewedGun = pressed;
    Deselect();
    SoundManager::Play("GunSelect");
    Refresh();
}

// The row's place is the value of the part: ShowParts builds its rows by the same cast. Dropping
// the level here keeps the two selections apart, as GetDeal looks at the level first and would
// otherwise price that.
void WeaponUpgradesPane::SelectPart(int part) {
    const UpgradableParts pressed = UpgradableParts(part);
    if (selectedPart == pressed && UIButton::LeadOn({softButton, hardButton})) return;
    selectedPart = pressed;
    isLevelSelected = false;
    stage->MoveToPartPos(part);
    Refresh();
}

void WeaponUpgradesPane::SelectLevel() {
    // Told before the early return, so that the lesson also hears of a press on a level that is
    // already selected.
    Lesson::Tell(Happened::LevelPressed);
    if (isLevelSelected && UIButton::LeadOn({softButton, hardButton})) return;
    isLevelSelected = true;
    selectedPart.reset();
    stage->MoveToNormalPos();
    Refresh();
}

// A closed one asks for the rifle's next level.
void WeaponUpgradesPane::SelectAddonSlot(int slotID) {
    if (!Owned().IsOwned()) return;
    if (!Owned().GetAddonSlot(slotID).unlocked) return AskForLevel();
    // The window is kept so that AskForLevel, which can be opened from inside it, is able to close
    // it once the level has moved on.
    addons = AddonPopup::Open(rifles, viewedGun, slotID, {this, &WeaponUpgradesPane::Refresh},
                              {this, &WeaponUpgradesPane::AskForLevel});
}

// The entry has two faces: blueprints collected towards the next level, or the time left of a
// delivery. Selecting it during a delivery brings back the blueprints, since the timer of the
// actions then shows the time.
void WeaponUpgradesPane::ShowLevel() {
    enum { Name, Level, Count };
    enum { Bar, Blueprint };
    const OwnedGunData& owned = Owned();
    // Empty at the last level: the count is blank, the picture hidden and the bar full.
    const auto next = ViewedGun().GetNextWeaponLevel(owned.weaponLevel);
    const bool showsTime = owned.levelDelivery.IsOnItsWay() && !isLevelSelected;  // then it stands below
    const int blueprints = PlayerItems::Get(BlueprintsOf(rifles)), left = std::max(owned.SecondsToLevelImport(), 0);
    levelEntry->Owner().SetActive(owned.IsOwned());
    levelEntry->SetLabel(Name, ViewedGun().GetGunName());
    const bool showsNext = isLevelSelected && next;
    // The flag counts as 1 in the sum: a rifle of level 3 reads 4 in the good colour while its
    // next level is selected, and 3 in the quiet one otherwise.
    levelEntry->SetLabel(Level, StringManager::GetData("other_level", {owned.weaponLevel + showsNext}));
    levelEntry->SetLabelColor(Level, NamedColour(showsNext ? "good" : "quietText"));
    levelEntry->SetLabel(Count, !next       ? StringData()
                                : showsTime ? FormatTime(left)
                                            : ToProgress(blueprints, next->blueprintsCost));
    const bool isEnough = next && blueprints >= next->blueprintsCost;
    levelEntry->SetLabelColor(Count, NamedColour(showsTime ? "accent" : isEnough ? "good" : "text"));
    levelEntry->SetImage(Blueprint, Resource<Sprite>(showsTime ? "icons/clock" : "icons/blueprint"));
    levelEntry->images.at(Blueprint)->Owner().SetActive(next.has_value());
    levelEntry->SetImageColor(Bar, NamedColour(showsTime ? "accent" : "special"));
    // With a waitTime of 600 and 150 seconds left the bar stands at 1 - 0.25 = 0.75. A waitTime of
    // 0 is raised to 1 to avoid dividing by zero. With 50 blueprints for a cost of 40 the result
    // is held at 1.
    levelEntry->images.at(Bar)->SetFill(!next       ? 1
                                        : showsTime ? 1 - float(left) / float(std::max(next->waitTime, 1))
                                                    : std::min(float(blueprints) / float(next->blueprintsCost), 1.0f));
    isLevelSelected ? levelEntry->Select() : levelEntry->Deselect();
}

void WeaponUpgradesPane::ShowAddons() {
    addonList->RefreshList(ViewedGun().maxAddonSlots, {this, &WeaponUpgradesPane::SelectAddonSlot});
    // Slots count from 0, so the weapon level is also the index of the slot that the next level
    // opens: at level 2 it is slot 2, the third, that is marked while the level is selected.
    for (int i = 0; i < addonList->Count(); ++i)
        ShowAddonSlot(addonList->Item(i), Owned().GetAddonSlot(i), i, isLevelSelected && i == Owned().weaponLevel);
    // A rifle can have no slots at all, and then there is no first item to name.
    if (addonList->Count() > 0) addonList->Item(0).button->SetButtonName("AddonSlot");
}

// Reached from ShowActions for a rifle that is his. That method has already hidden the note, the
// timer and the prices, so only what this case needs is turned on.
void WeaponUpgradesPane::ShowLevelActions() {
    const auto next = ViewedGun().GetNextWeaponLevel(Owned().weaponLevel);
    if (!next) return ShowMaxed(ViewedGun().GetGunName());
    actionTitle->RefreshWithParams("armory_to_level", {ViewedGun().GetGunName(), Owned().weaponLevel + 1});
    // The timer must be set before ShowPrices, which looks at whether it is active to decide on
    // the note about instant delivery.
    if (Owned().levelDelivery.IsOnItsWay()) importTimer->SetTimer(std::max(Owned().SecondsToLevelImport(), 0));
    else {
        actionNote->Owner().SetActive(true);
        // Numbered from 1 for the reader: at level 2 it announces slot 3, the one that ShowAddons
        // marks as index 2.
        actionNote->RefreshText("+ " + StringManager::Get("mod_slot", {Owned().weaponLevel + 1}));
    }
    ShowPrices(Owned().levelDelivery.IsOnItsWay() ? 0 : next->waitTime);
    // Must follow ShowPrices, which has just written the price on this button.
    softButton->RefreshWithId("weapon_level_up");  // its price stands beside the level
}

// Borrows the equip button as a sign that cannot be pressed. ShowActions hides it whenever a part
// or the level is selected, so it has to be turned on again here, and the prices stay hidden.
void WeaponUpgradesPane::ShowMaxed(const std::string& name) {
    actionTitle->RefreshText(name);
    equipButton->Owner().SetActive(true);
    equipButton->RefreshWithId("maxed_id");
    equipButton->SetState(false);
}

void WeaponUpgradesPane::ShowWeapons() {
    enum { Name, Tier, State };
    enum { Picture, Plate, Lock, OwnedMark, Equipped };
    const int equipped = PlayerWeapons::GetEquipedWeapon(rifles);
    weaponList->RefreshList(Constants::SNIPER_RIFLES_COUNT, {this, &WeaponUpgradesPane::SelectWeapon});
    // Walks the rifles in their display order, the same that SelectWeapon uses to turn a place
    // back into an id. Rifles that are not his have data too, and it is read for each card.
    for (int order = 0; order < weaponList->Count(); ++order) {
        const Gun& gun = *GameDataHolder::GetGunByOrder(rifles, order);
        const OwnedGunData& owned = *PlayerWeapons::GetOwnedWeaponData(rifles, gun.gunID);
        const bool isOwned = owned.IsOwned();
        const bool isLocked = IsLocked(gun);
        GenericListItem& card = weaponList->Item(order);
        card.SetLabel(Name, gun.GetGunName());
        card.SetLabel(Tier, StringManager::GetData("weapon_tier", {gun.gunTier}));
        // A locked rifle shows no price on its card, although its diamond price can still appear
        // among the actions once it is viewed.
        card.SetLabel(State, isLocked ? "" : PriceOf(gun));
        card.SetImage(Picture, stage->TakePicture(owned));
        card.SetImageColor(Plate, gun.premiumGun ? NamedColour("premiumPlate") : NamedColour("plate"));
        card.Owner().FindChild("Gloss")->SetActive(gun.premiumGun);
        // A rifle above his tier can already be his, since diamonds are not bound to the tier;
        // then the lock would be wrong.
        card.images.at(Lock)->Owner().SetActive(isLocked && !isOwned);
        card.images.at(OwnedMark)->Owner().SetActive(isOwned);
        card.images.at(Equipped)->Owner().SetActive(gun.gunID == equipped);
        // Sets currentSelected, which Refresh scrolls to and WillShow may focus.
        if (gun.gunID == viewedGun) weaponList->SelectItem(order);
    }
}

void WeaponUpgradesPane::ShowParts() {
    enum { Name, Level };
    // Hides the whole block for a rifle that is not his; the rows are filled all the same, so
    // WillShow and SelectWeapon can still ask for them.
    parts->SetActive(Owned().IsOwned());
    partList->RefreshList(Constants::PARTS_UPGRADE_COUNT, {this, &WeaponUpgradesPane::SelectPart});
    for (int i = 0; i < partList->Count(); ++i) {
        const UpgradableParts part = UpgradableParts(i);
        const PartState& state = *Owned().GetPartState(part);
        GenericListItem& row = partList->Item(i);
        row.SetImage(Icon, PictureOf(part));
        row.images.at(Arrow)->Owner().SetActive(state.delivery.IsOnItsWay());
        row.SetLabel(Name, PartState::GetName(part));
        // Part levels are stored from 0 and shown from 1: a stored 0 reads as level 1.
        row.SetLabel(Level, StringManager::GetData("other_level", {state.GetLevel() + 1}));
    }
    partList->Item(int(UpgradableParts::Ammo)).button->SetButtonName("ArmoryAmmoPart");
    // -1 stands for no row, so a selection left from the last redraw is taken away.
    partList->SelectItem(selectedPart ? int(*selectedPart) : -1);
}

// First hides what only some cases need, then picks one case: a rifle to buy, its level, equipping
// it, or a part that is maxed, on its way or for sale. Each case returns, so a later one can count
// on the earlier ones being ruled out.
void WeaponUpgradesPane::ShowActions() {
    const Gun& gun = ViewedGun();
    const bool isOwned = Owned().IsOwned();
    equipButton->Owner().SetActive(isOwned && !selectedPart && !isLevelSelected);
    prices->SetActive(false);
    // Must be off before any case calls ShowPrices; a timer left from another selection would
    // promise instant delivery where nothing is awaited.
    importTimer->Disable();
    // An empty id hides the note, and so tell("") clears what the last selection had written.
    const auto tell = [&](const std::string& id, const TextArguments& parameters = {}) {
        actionNote->Owner().SetActive(!id.empty());
        if (!id.empty()) actionNote->RefreshWithParams(id, parameters);
    };
    tell("");
    // The rifle's own name stands over its numbers.
    actionTitle->Owner().SetActive(!isOwned || selectedPart || isLevelSelected);
    if (!isOwned) {
        actionTitle->RefreshText(gun.GetGunName());
        if (IsLocked(gun)) tell("weapon_tier_lock_info", {gun.gunTier});
        // A locked rifle still gets its prices: ShowPrices switches off just the gold button, and
        // diamonds can buy it.
        return ShowPrices(0);
    }
    if (isLevelSelected) return ShowLevelActions();
    if (!selectedPart) {
        const bool isEquipped = PlayerWeapons::GetEquipedWeapon(rifles) == viewedGun;
        equipButton->RefreshWithId(isEquipped ? "gun_equipped" : "button_equip");
        return equipButton->SetState(!isEquipped);
    }
    PartState& state = *Owned().GetPartState(*selectedPart);
    const WeaponPart* next = NextPart();
    if (!next) return ShowMaxed(PartState::GetName(*selectedPart));
    // upgradeLvl counts from 0 like the stored level, so an upgradeLvl of 1 is announced as level
    // 2.
    actionTitle->RefreshWithParams("armory_to_level", {PartState::GetName(*selectedPart), next->upgradeLvl + 1});
    if (!state.delivery.IsOnItsWay()) return ShowPrices(next->importTime);
    importTimer->SetTimer(std::max(state.SecondsToImport(), 0));
    // 0, because gold orders nothing while a part is on its way. The timer set above is what makes
    // ShowPrices add the note to the diamond price.
    ShowPrices(0);
}

// Maps a button's currency to the deal behind it. For the level the two are different things: gold
// stands for ordering the next one, diamonds for ending the delivery. For a part diamonds do
// either, depending on whether it is on its way. The level is checked before the part, and with
// neither selected the rifle itself is priced.
Deal WeaponUpgradesPane::GetDeal(int itemID) const {
    if (isLevelSelected)
        return itemID == Constants::GOLD_ID ? WeaponDeals::NextLevel(rifles, viewedGun)
                                            : WeaponDeals::SkipLevel(rifles, viewedGun);
    if (!selectedPart) return WeaponDeals::Weapon(rifles, viewedGun, itemID);
    if (itemID == Constants::DIAMOND_ID && Owned().GetPartState(*selectedPart)->delivery.IsOnItsWay())
        return WeaponDeals::SkipPart(rifles, viewedGun, *selectedPart);
    return WeaponDeals::NextPart(rifles, viewedGun, *selectedPart, itemID);
}

void WeaponUpgradesPane::ShowPrice(UIButton& button, int itemID) {
    const auto price = GetDeal(itemID).Ask();
    // The parent is switched, so what surrounds the button disappears with it when the deal has no
    // price.
    button.Owner().Parent()->SetActive(price.has_value());
    if (price) button.SetButtonText(price->Text());
}

// A deliveryTime of 0 leaves the gold side without a waiting time. The diamond side gets its note
// if a purchase with gold would have to wait or if a delivery is already running.
void WeaponUpgradesPane::ShowPrices(int deliveryTime) {
    prices->SetActive(true);
    ShowPrice(*softButton, Constants::GOLD_ID);
    ShowPrice(*hardButton, Constants::DIAMOND_ID);
    // The tier holds back the purchase of a rifle, not the parts and levels of one that is his.
    softButton->SetState(Owned().IsOwned() || !IsLocked(ViewedGun()));  // diamonds open any rifle
    softInfo->RefreshText(deliveryTime > 0 ? FormatTime(deliveryTime) : "");
    const bool comesLater = deliveryTime > 0 || importTimer->Owner().IsActive();
    hardInfo->RefreshText(comesLater ? StringManager::GetData("upgrade_instant_delivery") : StringData());
}

void WeaponUpgradesPane::EquipButtonAction() {
    PlayerWeapons::EquipWeapon(rifles, Owned().gunID);
    EquippedGun::TakeBack();
    SoundManager::Play("SwitchGun");
    // Moves the equipped mark to this card and turns the button into the one that says so.
    Refresh();
}

// Takes the place of the payment popup when the next level cannot be paid for. It sets what he has
// against the number needed and offers the way to the shop; nothing is bought here, and the
// selection stays as it was.
void WeaponUpgradesPane::ShowNoBlueprints(int needed) {
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal, 0)
        ->SetHeader("popup_not_enough_blueprints", {ViewedGun().GetGunName()})
        .SetBodyTemplate("Needed")
        .SetBodyLabel("Amount", ToProgress(PlayerItems::Get(BlueprintsOf(rifles)), needed), NamedColour("wantedOrgan"))
        .SetBodyLabel("Note", StringManager::GetData("popup_buy_blueprints"))
        .SetBodyImage("Picture", Resource<Sprite>("icons/blueprint"))
        .SetButtons({{.action = {nullptr, [] { MenuControl::Instance()->ShowCrateShop(); }},
                      .labelId = "button_go_to_shop",
                      .width = 250}})
        .SetCancelButton(true)
        .FlipBG()
        .SetTopBarVisibility(true)
        .Finish();
}

// Called by the price buttons, by a closed slot and by the add-on window. The last two may come
// without the level being selected, so the deal is picked here and not through GetDeal. A running
// delivery turns the question from ordering the level into ending the wait.
void WeaponUpgradesPane::AskForLevel() {
    const auto next = ViewedGun().GetNextWeaponLevel(Owned().weaponLevel);
    if (!next) return;
    const bool isSkip = Owned().levelDelivery.IsOnItsWay();
    const Deal deal = isSkip ? WeaponDeals::SkipLevel(rifles, viewedGun) : WeaponDeals::NextLevel(rifles, viewedGun);
    // Checked beforehand only for blueprints, which have a popup of their own; a skip that he
    // cannot pay for is left to AskToPay.
    if (!isSkip && !deal.CanBePaid()) return ShowNoBlueprints(next->blueprintsCost);
    // Reads the time anew on each call, so an open popup can count down, and stops at 0 once the
    // delivery is due.
    const auto secondsLeft = [this] { return std::max(Owned().SecondsToLevelImport(), 0); };
    const Callback<> wait = {nullptr, [] { Lesson::Tell(Happened::LevelAwaited); }};
    const Ref<Popup> popup =
        AskToPay(deal, {.header = "mod_sure",
                        .what = isSkip ? StringManager::GetData("skip_import", {ViewedGun().GetGunName()})
                                       : StringManager::GetData("confirmation_rank_up", {ViewedGun().GetGunName()}),
                        .picture = isSkip ? GunStage::TakePicture(Owned()) : Resource<Sprite>(),
                        .priceColour = isSkip ? std::optional(NamedColour("text")) : std::nullopt,
                        .note = StringManager::GetData("upgrade_to_deliver", {FormatTime(next->waitTime)}),
                        .secondsLeft = isSkip ? std::function<int()>(secondsLeft) : nullptr,
                        .button = "weapon_level_up",
                        .showsTopBar = true,
                        .onBought = {this, &WeaponUpgradesPane::LevelBought},
                        .onCancelled = isSkip ? wait : Callback<>()});
    // Without a popup there is nothing to watch, and the lesson must not hear that he was asked.
    if (!popup) return;
    popup->SetCancelButton(true).FlipBG();
    // Compares with the state at opening. An order turns the delivery from off to on and a skip
    // from on to off; both differ from isSkip, so the add-on window, which showed the old level,
    // is closed. After a cancel nothing has changed and it stays open.
    popup->WillCloseEvent.Add(this, [this, isSkip](const Ref<Popup>&) {
        const bool hasGoneOn = Owned().levelDelivery.IsOnItsWay() != isSkip;
        if (hasGoneOn && addons) addons->Close();
    });
    Lesson::Tell(Happened::Asked);
}

void WeaponUpgradesPane::LevelBought() {
    // Tells the two outcomes apart by what the purchase left behind: a delivery under way means
    // ordered, none means that the level is there.
    Lesson::Tell(Owned().levelDelivery.IsOnItsWay() ? Happened::LevelOrdered : Happened::LevelReached);
    Refresh();
}

// Serves both price buttons for a rifle or a part. A maxed part hides the prices, so a missing
// next part means here that the rifle itself is being bought, and the texts and the picture are
// chosen by that.
void WeaponUpgradesPane::Ask(int itemID) {
    if (isLevelSelected) return AskForLevel();
    const WeaponPart* next = NextPart();
    // A next part exists only with a part selected, so next guards the dereference of selectedPart
    // here and below.
    const bool isSkip = next && Owned().GetPartState(*selectedPart)->delivery.IsOnItsWay();
    // Only an order paid with gold has to wait: an importTime of 300 gives 300 for gold, and 0
    // with an empty note for diamonds or a skip.
    const int time = next && !isSkip && itemID == Constants::GOLD_ID ? next->importTime : 0;
    const Ref<Popup> popup =
        AskToPay(GetDeal(itemID),
                 {.header = !next    ? "buy_confirmation"
                            : isSkip ? "skip_import"
                                     : "upgrade_confirmation",
                  .what = next ? PartState::GetName(*selectedPart) : ViewedGun().GetGunName(),
                  .picture = next ? PictureOf(*selectedPart) : GunStage::TakePicture(Owned()),
                  .headerColour = NamedColour("gold"),
                  .priceColour = isSkip ? std::optional(NamedColour("text"))
                                 : next ? std::optional(NamedColour("gold"))
                                        : std::nullopt,
                  .note = time > 0 ? StringManager::GetData("upgrade_to_deliver", {FormatTime(time)}) : StringData(),
                  .onBought = {this, [this, itemID] { OnBought(itemID); }}});
    if (popup) Lesson::Tell(Happened::Asked);
}

void WeaponUpgradesPane::SoftButtonAction() { Ask(Constants::GOLD_ID); }
void WeaponUpgradesPane::HardButtonAction() { Ask(Constants::DIAMOND_ID); }

// Whether a part or a rifle was bought is read from selectedPart, so this has to run before
// anything changes the selection.
void WeaponUpgradesPane::OnBought(int itemID) {
    Lesson::Tell(selectedPart ? Happened::PartBought : Happened::RifleBought);
    // The rifle bought during the lesson is not reported. gunOrder counts from 0, so the first
    // rifle is sent as buy_weapon1.
    if (!selectedPart && global<Lesson>().isOver)
        AnalyticsHelper::Event("buy_weapon" + std::to_string(ViewedGun().gunOrder + 1),
                               {{"currency_type", itemID == Constants::GOLD_ID ? "soft" : "hard"}});
    if (!selectedPart) SoundManager::Play("GunUpgrade");  // a part is heard once it is there
    // Shows the new owner's buttons for a rifle, and for a part lets ShowGains find the risen
    // level or ShowActions start its timer.
    Refresh();
}

}
