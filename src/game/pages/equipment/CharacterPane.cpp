// The hunter's room: what he wears on each part of his body, what else he could wear there, and what he has put on for
// some hours.
#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/audiovisual/BaseCameraFocus.h"
#include "game/audiovisual/SoundManager.h"
#include "game/character/CharacterMenuModel.h"
#include "game/character/EquipmentDeals.h"
#include "game/content/Catalogue.h"
#include "game/content/CharacterEqPart.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PatternContent.h"
#include "game/content/TimesAndAmounts.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/Pane.h"
#include "game/pages/equipment/CharacterActionWindow.h"
#include "game/pages/equipment/EquipmentWindow.h"
#include "game/pages/equipment/PerksPopup.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/RowLook.h"
#include "game/ui/ScrollRectEnsureVisible.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

// Keeps one of the lists open at a time and redraws the whole pane from the player's prefs
// whenever something changes. Presses alter the selection fields and then call Refresh, which
// fills the lists, the rating window, the model on the stage and the action window from those
// fields. Places in lists count from 0, while body parts and pattern ids count from 1, so the code
// converts by one in both directions. SelectedEquipmentPart is set only while the list is
// BodyParts, which keeps a viewed garment and a viewed pattern from existing together.
class CharacterPane : public Pane {
public:
    enum class EquipmentListType { None = 0, BodyParts = 1, Camouflage = 2, Decals = 3 };

    void Init() override;
    void WillShow() override;
    void WillHide() override;
    void Refresh() override;

    // Of its slots. A second press closes the list.
    void SelectCamouflageSlot() { SelectPatternSlot(EquipmentListType::Camouflage); }
    void SelectDecalSlot() { SelectPatternSlot(EquipmentListType::Decals); }
    DESCRIBED(CharacterPane)

private:
    void OnEquipmentChanged(int place);  // a part of the body was pressed
    void OnGarmentChanged();
    void ClosePartList();
    void SelectPatternSlot(EquipmentListType list);
    void OpenPerkSlot(int slotID);
    void ClosePerks();
    // Order 0 is the canvas's usual place; a higher one lifts it while the perks are open.
    void SetPopupCanvasLayer(int order);
    void SelectElement(int place);
    void ShowBodyParts();
    void ShowGarments();
    void ShowPatterns();
    void ShowViewed();
    void CentreViewed();                                     // when its list opens
    const CharacterEquipmentContent* ViewedGarment() const;  // none when no part is selected
    const PatternContent* ViewedPattern() const;
    int& ViewedPlace();  // in the open list of patterns

    EquipmentListType selectedEquipmentList = EquipmentListType::None;
    CharacterEqPart SelectedEquipmentPart = CharacterEqPart::None;
    // Also the place in the garment list, so a pressed place can be stored here as it is.
    int currentViewedElement = 0;                 // the garment's order
    // Not reset by WillShow: the pattern looked at last is still the viewed one when its list is
    // opened again.
    int viewedCamouflage = -1, viewedDecal = -1;  // -1: not yet chosen

    Ref<GenericItemList> bodyPartList, garmentList, patternList;
    Ref<ScrollRectEnsureVisible> garmentScroll, patternScroll;
    Ref<EquipmentWindow> characterStatsWindow;
    Ref<CharacterActionWindow> actionWindow;
    Ref<BaseCameraFocus> stage;
    Ref<Canvas> weaponWindowCanvas;  // all but the hunter
    Ref<PerksPopup> perksPopup;      // while it is open
};

DESCRIBE(CharacterPane, Pane) {
    FIELDS(bodyPartList, garmentList, patternList, garmentScroll, patternScroll, characterStatsWindow, actionWindow,
           stage, weaponWindowCanvas);
    OPERATIONS(SelectCamouflageSlot, SelectDecalSlot);
}

namespace {

// Entry i names the body part with the value i + 1, so the order must follow CharacterEqPart:
// "equipment_helmet" at place 1 belongs to the value 2. The number of entries is also the number
// of rows.
constexpr const char* parts[] = {"equipment_skin",   "equipment_helmet", "equipment_mask", "equipment_backpack",
                                 "equipment_jacket", "equipment_pants",  "equipment_shoes"};

// The order counts from 0 within one part, so it takes part and order together to find the record.
OwnedCharacterEquipment& Owned(const CharacterEquipmentContent& garment) {
    return *PlayerData::Prefs().characterPrefs.GetCharacterEquipment(garment.partType, garment.order);
}

// What the next level adds; none when there is no next one, or while it isn't worn.
std::optional<int> GetUpgradeDelta(const CharacterEquipmentContent& garment) {
    const auto& owned = Owned(garment);
    if (!owned.equipped || !EquipmentUpgradeContent::Get(garment.upgradeRouteId, owned.upgradeLevel + 1)) return {};
    // With a rating of 50 at the present level and 62 at the next, this gives 12.
    return garment.GetRating(owned.upgradeLevel + 1) - garment.GetRating(owned.upgradeLevel);
}

bool IsOpen(int rankRequired) { return PlayerData::Prefs().pvpRankData.Opens(rankRequired); }

}

// The handlers stay registered while the pane is hidden, so what they call has to check for
// visibility first. Changes of garments and patterns go through OnGarmentChanged, which also turns
// the hunter; changes of perks need only a Refresh.
void CharacterPane::Init() {
    global<CharacterEvents>().onCharacterPartImported.Add(this, [this](CharacterEqPart, int) { OnGarmentChanged(); });
    global<CharacterEvents>().onPatternEnded.Add(this, &CharacterPane::OnGarmentChanged);
    global<CharacterEvents>().onPerkStateChanged.Add(this, [this](PerkTypes, int, int) { Refresh(); });
    actionWindow->onChanged.Add(this, &CharacterPane::OnGarmentChanged);
}

// Starts with no list open. The stage gets its item before Refresh, because ShowViewed asks the
// stage for its model.
void CharacterPane::WillShow() {
    Pane::WillShow();
    selectedEquipmentList = EquipmentListType::None;
    SelectedEquipmentPart = CharacterEqPart::None;
    stage->ChangeItem(0);
    Refresh();
    // The rows must have been made by Refresh before the first of them can take the focus.
    firstFocus = bodyPartList->Item(0).button;
    CallLater(&CharacterPane::Refresh, 1, 1);  // deliveries come, and what runs out runs out, while he looks
    // The request is taken out and cleared in one step, so it opens the perks once and not at the
    // next visit too. It comes last because OpenPerkSlot changes the selection and refreshes what
    // was set up above.
    if (const auto slot = std::exchange(global<MenuFlowTrigger>().forcePerkSlotId, std::nullopt)) OpenPerkSlot(*slot);
}

void CharacterPane::WillHide() {
    Pane::WillHide();
    // Ends the repeated call that WillShow began.
    CancelCalls(&CharacterPane::Refresh);
    stage->HideAll();
}

void CharacterPane::Refresh() {
    // Events may arrive while the pane is hidden; then nothing is drawn, and WillShow catches up
    // with a Refresh of its own.
    if (!IsVisible()) return;
    ShowBodyParts();
    ShowGarments();
    ShowPatterns();
    // Without a popup the chosen slot is -1, which leaves no perk slot marked.
    characterStatsWindow->ShowPerks({this, &CharacterPane::OpenPerkSlot},
                                    perksPopup ? perksPopup->SelectedPerkSlot() : -1);
    if (perksPopup) perksPopup->Refresh();
    ShowViewed();
}

// Pressing place 1 selects the part with the value 2; pressing it again finds that part already
// selected and sets both part and list back to None. The fields must be set before ViewedGarment
// is asked, since it reads them.
void CharacterPane::OnEquipmentChanged(int place) {
    ClosePerks();
    const CharacterEqPart part = CharacterEqPart(place + 1);
    const bool isClosed = part == SelectedEquipmentPart;
    SelectedEquipmentPart = isClosed ? CharacterEqPart::None : part;
    selectedEquipmentList = isClosed ? EquipmentListType::None : EquipmentListType::BodyParts;
    const auto* worn = PlayerData::Prefs().characterPrefs.GetEquipedElement(part);
    // The list opens on the garment that is worn, or on the first one when the part is bare.
    currentViewedElement = worn ? worn->orderId : 0;
    if (!ViewedGarment()) currentViewedElement = 0;  // it comes from another version
    isClosed ? stage->MoveToNormalPos() : stage->MoveToPartPos(place);
    Refresh();
    // Needs the rows and the selection that Refresh has just made.
    CentreViewed();
}

// The hunter may have been turned about; now he shows himself from the front again.
void CharacterPane::OnGarmentChanged() {
    // Refresh would return by itself, but the stage must not be moved for a hidden pane either.
    if (!IsVisible()) return;
    // The stage counts parts from 0, as the rows do, hence the minus one.
    if (SelectedEquipmentPart != CharacterEqPart::None) stage->MoveToPartPos(int(SelectedEquipmentPart) - 1);
    Refresh();
}

// The hunter is moved back only if a part was really selected. The list field is left alone, so
// the caller has to set it.
void CharacterPane::ClosePartList() {
    if (std::exchange(SelectedEquipmentPart, CharacterEqPart::None) != CharacterEqPart::None) stage->MoveToNormalPos();
}

void CharacterPane::SelectPatternSlot(EquipmentListType list) {
    ClosePerks();
    ClosePartList();
    // Assigned before ViewedPlace is used below, because that picks its field by the open list.
    selectedEquipmentList = selectedEquipmentList == list ? EquipmentListType::None : list;
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    // The two slots are of different types; the cast gives both branches their common base.
    const TimedSlot& slot = list == EquipmentListType::Decals ? static_cast<TimedSlot&>(character.GetDecalSlotPrefs(0))
                                                              : character.GetCamoSlotPrefs(0);
    // True only when the list has just been opened and nothing was viewed in it before. Then it
    // starts at the pattern that is put on: an itemId of 5 becomes place 4, an empty slot place 0.
    if (selectedEquipmentList == list && ViewedPlace() < 0) {
        ViewedPlace() = slot.IsEmpty() ? 0 : slot.itemId - 1;
        if (!ViewedPattern()) ViewedPlace() = 0;  // it comes from another version
    }
    Refresh();
    CentreViewed();
}

// When the popup is already open it only changes its slot, and its slotSelected event brings the
// Refresh. Otherwise a new popup is opened, and the open list gives way to it.
void CharacterPane::OpenPerkSlot(int slotID) {
    if (perksPopup) return perksPopup->SelectPerkSlot(slotID);
    perksPopup = PerksPopup::Open(slotID);
    // Nothing opens for a locked slot, and then the lists stay as they were.
    if (!perksPopup) return;
    perksPopup->slotSelected.Add(this, &CharacterPane::Refresh);
    perksPopup->ClosedEvent.Add(this, [this](const Ref<Popup>&) {
        // Cleared before Refresh, which would otherwise refresh the closed popup and keep its slot
        // marked.
        perksPopup = {};
        SetPopupCanvasLayer(0);
        Refresh();
    });
    SetPopupCanvasLayer(PopupManager::Instance()->OrderInFront());
    ClosePartList();
    selectedEquipmentList = EquipmentListType::None;
    // The popup chose its slot inside Open, before this pane listened to slotSelected, so the mark
    // on the slot has to be drawn here.
    Refresh();
}

void CharacterPane::ClosePerks() {
    if (!perksPopup) return;
    // Remembered before closing, so that the focus can be given back to what was pressed.
    const Ref<Selectable> pressed = global<Focus>().selected;
    perksPopup->ForceClose();
    global<Focus>().Select(pressed);  // not what opened them
}

// The lists stay in reach before the perks, behind what these ask.
void CharacterPane::SetPopupCanvasLayer(int order) {
    weaponWindowCanvas->order = order;
    weaponWindowCanvas->Changed();
}

// Hands out a reference so that callers can also store a place through it. Any list other than
// Decals leads to the camouflage field, so it is to be used only while a list of patterns is open.
int& CharacterPane::ViewedPlace() {
    return selectedEquipmentList == EquipmentListType::Decals ? viewedDecal : viewedCamouflage;
}

// Serves both the garment list and the pattern list; the open list decides which field receives
// the place.
void CharacterPane::SelectElement(int place) {
    int& viewed = selectedEquipmentList == EquipmentListType::BodyParts ? currentViewedElement : ViewedPlace();
    // A second press on what is already viewed leads keys or pad on to the buttons. If there is
    // nowhere to lead, the press goes on as an ordinary one, with sound and Refresh.
    if (viewed == place && actionWindow->LeadKeysOn()) return;
    viewed = place;
    SoundManager::Play("GunSelect");
    Refresh();
}

void CharacterPane::CentreViewed() {
    const bool isGarment = selectedEquipmentList == EquipmentListType::BodyParts;
    const GenericItemList& list = isGarment ? *garmentList : *patternList;
    // Also covers a slot that was just closed: ShowPatterns has emptied the pattern list by then,
    // and its selection of -1 must not be used as a place.
    if (list.Count() == 0) return;  // a part may have nothing to wear
    (isGarment ? garmentScroll : patternScroll)
        ->CenterOnItem(list.Item(list.currentSelected).Owner().Get<Rectangle>(), true);
}

const CharacterEquipmentContent* CharacterPane::ViewedGarment() const {
    return GameDataHolder::GetCharacterEquipment(SelectedEquipmentPart, currentViewedElement);
}

// Places become ids by adding one, so place 0 asks for id 1. With the body parts open, or no list
// at all, there is no viewed pattern.
const PatternContent* CharacterPane::ViewedPattern() const {
    if (selectedEquipmentList == EquipmentListType::Camouflage) return PvPCamouflageContent::Get(viewedCamouflage + 1);
    if (selectedEquipmentList == EquipmentListType::Decals) return PvPDecalContent::Get(viewedDecal + 1);
    return nullptr;
}

void CharacterPane::ShowBodyParts() {
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    // These enumerators are positions among the labels and images of a row and must keep the order
    // in which the row holds them; the other lists below do the same.
    enum { Name, Rating };
    enum { Icon, Ground };
    bodyPartList->RefreshList(int(std::size(parts)), {this, &CharacterPane::OnEquipmentChanged});
    for (int i = 0; i < bodyPartList->Count(); ++i) {
        GenericListItem& row = bodyPartList->Item(i);
        row.SetLabel(Name, StringManager::GetData(parts[i]));
        row.SetLabel(Rating, character.GetEquippedPartRating(CharacterEqPart(i + 1)));
        row.SetImage(Icon, Catalogue<SpriteReferencerSO>("BodyPartIcons").GetSprite(NameOf(CharacterEqPart(i + 1))));
        row.SetImageColor(Ground, RowColour(i));
    }
    // With no part selected, None is 0 and gives -1, so no row is marked.
    bodyPartList->SelectItem(int(SelectedEquipmentPart) - 1);
}

void CharacterPane::ShowGarments() {
    // Finds nothing for None; the null then hides the list, empties it and clears its selection
    // further down.
    const auto* garments = global<GameDataHolder>().characterEquipment.Find(SelectedEquipmentPart);
    garmentScroll->Owner().SetActive(garments);
    garmentList->RefreshList(garments ? garments->Count() : 0, {this, &CharacterPane::SelectElement});
    for (int i = 0; i < garmentList->Count(); ++i) {
        enum { Rating, Most, Gain, Name, Level, State };
        enum { Picture, Ground, Rim, OwnedMark, Equipped, Lock };
        const CharacterEquipmentContent& garment = *garments->Find(i);
        const OwnedCharacterEquipment& owned = Owned(garment);
        // A garment that is owned counts as open even if the rank it asks for isn't reached.
        const bool isOpen = owned.IsOwned() || IsOpen(garment.pvpRankRequired);
        const bool isOnItsWay = owned.delivery.IsOnItsWay();
        const std::optional<int> gain = GetUpgradeDelta(garment);
        const Quality quality = Quality(garment.order + 1);
        GenericListItem& card = garmentList->Item(i);
        card.SetLabel(Rating, StringManager::GetData("pvp_menu_equipment", {owned.GetCurrentRating()}));
        card.SetLabel(Most, StringManager::GetData("pvp_menu_weapon_power_max2", {garment.GetMaxedRating()}));
        card.SetLabel(Gain, gain ? "+" + std::to_string(*gain) : "");
        card.SetLabel(Name, garment.GetName());
        // The time left of a delivery goes before the level; a garment at level 0 with nothing on
        // its way shows neither.
        card.SetLabel(Level, isOnItsWay               ? StringData(FormatTime(owned.SecondsToImport()))
                             : owned.upgradeLevel > 0 ? StringManager::GetData("perk_level_short", {owned.upgradeLevel})
                                                      : StringData());
        card.SetLabelColor(Level, NamedColour(isOnItsWay ? "accent" : "detailText"));
        // The soft price is shown when there is one, the hard price only without it. An owned
        // garment shows no price.
        card.SetLabel(State, owned.IsOwned()         ? ""
                             : garment.softPrice > 0 ? Price{garment.softId, garment.softPrice}.Text()
                             : garment.hardPrice > 0 ? Price{garment.hardId, garment.hardPrice}.Text()
                                                     : "");
        card.SetLabelColor(State, NamedColour(isOpen ? "text" : "quietText"));
        card.SetImage(Picture, CharacterMenuModel::TakePicture(garment));
        card.SetImageColor(Picture, {1, 1, 1, isOpen ? 1 : 0.5f});
        card.SetImageColor(Ground, QualityColour(quality, 0.35f));
        card.SetImageColor(Rim, QualityColour(quality));
        card.images.at(OwnedMark)->Owner().SetActive(owned.IsOwned());
        card.images.at(Equipped)->Owner().SetActive(owned.equipped);
        card.images.at(Lock)->Owner().SetActive(!isOpen);
    }
    garmentList->SelectItem(garments ? currentViewedElement : -1);
}

void CharacterPane::ShowPatterns() {
    using enum EquipmentListType;
    const bool areDecals = selectedEquipmentList == Decals, isShown = areDecals || selectedEquipmentList == Camouflage;
    const GameDataHolder& content = global<GameDataHolder>();
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    // An id and not a place, so it is compared with pattern.id below.
    const int worn = areDecals ? character.GetDecalSlotPrefs(0).itemId : character.GetCamoSlotPrefs(0).itemId;
    patternScroll->Owner().SetActive(isShown);
    patternList->RefreshList(!isShown    ? 0
                             : areDecals ? content.decals.Count()
                                         : content.camouflages.Count(),
                             {this, &CharacterPane::SelectElement});
    for (int i = 0; i < patternList->Count(); ++i) {
        enum { Effect, Duration, State };
        enum { Picture, Lock, Worn };
        // Ids follow the places without gaps here: each id from 1 up to the count must have its
        // content.
        const PatternContent& pattern = areDecals ? static_cast<const PatternContent&>(*PvPDecalContent::Get(i + 1))
                                                  : *PvPCamouflageContent::Get(i + 1);
        const bool isOpen = IsOpen(pattern.pvpRankRequired), isWorn = pattern.id == worn;
        GenericListItem& card = patternList->Item(i);
        card.SetLabel(Effect, pattern.GetDesription());
        card.SetLabel(Duration, FormatTime(pattern.Duration));
        // What is worn needs no text, and a locked pattern names its rank instead of its price. A
        // cost of 0 still counts as a price; only a negative one leaves the label empty.
        card.SetLabel(State, isWorn    ? ""
                             : !isOpen ? StringManager::Get("pvp_arena") + " " + std::to_string(pattern.pvpRankRequired)
                             : pattern.cost >= 0 ? Price{pattern.costId, pattern.cost}.Text()
                                                 : "");
        card.SetImage(Picture, Resource<Sprite>(pattern.GetPicture()));
        card.SetImageColor(Picture, {1, 1, 1, isOpen ? 1 : 0.4f});
        card.images.at(Lock)->Owner().SetActive(!isOpen);
        card.images.at(Worn)->Owner().SetActive(isWorn);
    }
    // ViewedPlace would fall back to the camouflage when no pattern list is open, so it is asked
    // only while one is shown.
    patternList->SelectItem(isShown ? ViewedPlace() : -1);
    characterStatsWindow->ShowPatterns(selectedEquipmentList == Camouflage, areDecals);
}

// Tries the viewed garment on the model, works out what it would change and hands the viewed thing
// to the action window. Garment and pattern are never both there, so the order of the tests at the
// end decides nothing.
void CharacterPane::ShowViewed() {
    const CharacterEquipmentContent* garment = ViewedGarment();
    const PatternContent* pattern = ViewedPattern();
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    const auto model = stage->GetModel<CharacterMenuModel>();
    garment ? model->LoadPart(*garment) : model->RefreshCurrentModel();

    std::optional<int> change;
    // For the garment that is worn the change is what its next level adds.
    if (garment && Owned(*garment).equipped) change = GetUpgradeDelta(*garment);
    else if (garment) {
        // For another garment it is the difference to what is worn on that part: 40 against 55
        // gives -15. Equal ratings leave the change without a value, so that no +0 appears.
        const int worn = character.GetEquippedPartRating(garment->partType);
        if (const int rating = Owned(*garment).GetCurrentRating(); rating != worn) change = rating - worn;
    }
    std::optional<int> decalShare;
    // Null for a camouflage as well as for no pattern, so the pointer also tells further down
    // which slot to pass and whether it is a decal.
    const auto* decal = dynamic_cast<const PvPDecalContent*>(pattern);
    // Decals with another kind of buff leave the share empty, and ShowRating then falls back to
    // the player's own.
    if (decal && decal->buffType == PvPDecalContent::BuffType::GearRating)
        decalShare = character.GetDecalsEquipmentRating(decal->buffAmount);
    characterStatsWindow->ShowRating(decalShare);
    characterStatsWindow->ShowChange(change);

    if (garment) actionWindow->ShowGarment(*garment);
    else if (pattern)
        actionWindow->ShowPattern(
            *pattern, decal ? static_cast<TimedSlot&>(character.GetDecalSlotPrefs(0)) : character.GetCamoSlotPrefs(0),
            decal);
    else actionWindow->ShowNothing();
}

}
