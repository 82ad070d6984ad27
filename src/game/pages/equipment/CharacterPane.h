// The hunter's room: what he wears on each part of his body, what else he could wear there, and what he has put on for
// some hours.
#pragma once

#include "game/content/CharacterEqPart.h"
#include "game/menu/Pane.h"

namespace game {

class BaseCameraFocus;
class CharacterActionWindow;
class EquipmentWindow;
class GenericItemList;
class ScrollRectEnsureVisible;
struct CharacterEquipmentContent;
struct PatternContent;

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
    void ClosePartList();
    void SelectPatternSlot(EquipmentListType list);
    void OpenPerkSlot(int slotID);
    void SelectElement(int place);
    void ShowBodyParts();
    void ShowGarments();
    void ShowPatterns();
    void ShowViewed();
    void CentreViewed(bool instant);
    const CharacterEquipmentContent* ViewedGarment() const;  // none when no part is selected
    const PatternContent* ViewedPattern() const;
    int& ViewedPlace();  // in the open list of patterns

    EquipmentListType selectedEquipmentList = EquipmentListType::None;
    CharacterEqPart SelectedEquipmentPart = CharacterEqPart::None;
    int currentViewedElement = 0;                 // the garment's order
    int viewedCamouflage = -1, viewedDecal = -1;  // -1: not yet chosen

    Ref<GenericItemList> bodyPartList, garmentList, patternList;
    Ref<ScrollRectEnsureVisible> garmentScroll, patternScroll;
    Ref<EquipmentWindow> characterStatsWindow;
    Ref<CharacterActionWindow> actionWindow;
    Ref<BaseCameraFocus> stage;
};

}
