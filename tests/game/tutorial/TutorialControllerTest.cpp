/*
 * Checks how the controller turns the record of the current step into a shade, a cloud with words,
 * locked buttons and an order among the canvases. Tests that need records write them and show
 * their scene before they first ask for the Instance. They then set the step in TutorialManager
 * and let frames pass, in which the controller takes it up. Records and scene meet by name: a mask
 * or text finds its target through the name under which a place or button is registered.
 */
#include "game/tutorial/TutorialController.h"

#include "engine/canvas/CanvasTest.h"
#include "engine/draw/Screen.h"
#include "game/foundation/MenuInput.h"
#include "game/tutorial/TutorialElement.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace tests {

using namespace game;

class TutorialControllerTest : public CanvasTest {};

TEST_F(TutorialControllerTest, ARecordMayLeaveTheShadeAndTheCloudAsTheyAre) {
    // Step 30 sets a shade, 40 keeps its strength through alpha -1, and 50 removes it with alpha
    // 0.
    WriteFile("tutorial/Main", "30: {masks: [Aim], alpha: 0.6, animTime: 0}\n"
                               "40: {masks: [Aim], alpha: -1, tutorialTexts: [{element: Aim, destroyTime: 0}]}\n"
                               "50: {masks: [Aim], alpha: 0, animTime: 0}\n");
    Show("  - {name: Ground, Rectangle: fill, Image: {}}\n"
         "  - {name: Aim, Rectangle: {size: [100, 100]}, TutorialPositioner: {positionName: Aim}}\n");
    const Ref<TutorialController> controller = TutorialController::Instance();
    // Returns how much darker than white the ground is at an eighth of the width and height, well
    // away from Aim in the middle.
    const auto shadeAt = [this](int step, int frames = 20) {
        global<TutorialManager>().step.Set(TutorialStep(step));
        Frames(frames);
        const Pixels picture = TakePicture();
        return 255 - picture.At(picture.width / 8, picture.height / 8)[0];
    };
    const int dark = shadeAt(30);
    EXPECT_GT(dark, 50);
    EXPECT_LT(shadeAt(40, 1), dark) << "each step's shade comes up from nothing";
    // The shade has had time to rise again, and -1 brings it to the strength of step 30 rather
    // than to one of its own.
    EXPECT_EQ(shadeAt(40), dark);
    // A destroyTime of 0 sets no end: the cloud still stands after more than twenty frames.
    EXPECT_TRUE(controller->Owner().FindChild("Cloud")->IsActive());
    EXPECT_EQ(shadeAt(50), 0);
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

TEST_F(TutorialControllerTest, WhatIsSaidFollowsTheLanguage) {
    WriteFile("tutorial/Main", "30: {tutorialTexts: [{element: Aim, textsID: [menu_options]}]}\n");
    Show("  - {name: Aim, Rectangle: {size: [100, 100]}, TutorialPositioner: {positionName: Aim}}\n");
    const Ref<Object> cloud = TutorialController::Instance()->Owner().FindChild("Cloud");
    global<TutorialManager>().step.Set(TutorialStep(30));
    Frames(2);
    const Ref<StringLabelTMP> text = cloud->Get<TutorialElement>()->label;
    EXPECT_EQ(text->GetText(), "Options");
    StringManager::SwitchTo(TranslationLanguage::de);
    Frames(2);
    EXPECT_EQ(text->GetText(), "Optionen");
    // The text is handed over as a function, so it can be asked for again when the language
    // changes. A finished string would stay \"Stufe 7\" after the switch below.
    TutorialController::SetElementText(0, [] { return StringManager::Get("level_up", {7}); });
    EXPECT_EQ(text->GetText(), "Stufe 7");
    StringManager::SwitchTo(TranslationLanguage::en);
    EXPECT_EQ(text->GetText(), "Level 7");
    int presses = 0;
    // The same element is set twice, as happens when a text is refreshed. If the actions added up,
    // one click would count 2.
    for (int time = 0; time < 2; ++time)
        TutorialController::SetElementText(0, [] { return std::string("Read"); }, {nullptr, [&] { ++presses; }});
    cloud->Get<TutorialElement>()->button->Click();
    EXPECT_EQ(presses, 1) << "the last action alone";
}

TEST_F(TutorialControllerTest, ARecordMayLockOnlyWhatItLists) {
    // Shop has no button in this scene, which must not keep BackButton from being locked. Play is
    // not listed and stays usable.
    WriteFile("tutorial/Main", "30: {buttonSystem: Disable, buttons: [BackButton, Shop]}\n");
    Show("  - {name: Back, Rectangle: {size: [9, 9]}, Image: {}, UIButton: {registerButton: yes, buttonName: "
         "BackButton}}\n"
         "  - {name: Play, Rectangle: {size: [9, 9]}, Image: {}, UIButton: {registerButton: yes, buttonName: Play}}\n");
    TutorialController::Instance();
    global<TutorialManager>().step.Set(TutorialStep(30));
    Frames(3);
    EXPECT_FALSE(FindObject("Back")->Get<UIButton>()->IsInteractive());
    EXPECT_TRUE(FindObject("Play")->Get<UIButton>()->IsInteractive());
    EXPECT_TRUE(global<MenuInput>().EscapeSupressedByTutorial);
}

TEST_F(TutorialControllerTest, APopupStandsBeforeWhatTheMapsStepsSayAndHidesWhatOthersDo) {
    WriteFile("tutorial/Main", "90: {tutorialTexts: [{element: Aim}]}\n100: {tutorialTexts: [{element: Aim}]}\n");
    Show("  - {name: Aim, Rectangle: {size: [100, 100]}, TutorialPositioner: {positionName: Aim}}\n");
    const Object& lesson = TutorialController::Instance()->Owner();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup();
    popup->Finish();
    // Step 90 keeps its words while a popup is open, only drawn below it; step 100 hides them
    // until the popup has closed.
    for (const int step : {90, 100}) {
        global<TutorialManager>().step.Set(TutorialStep(step));
        Frames(10);
        EXPECT_EQ(lesson.FindChild("Cloud")->IsActive(), step == 90);
        if (step == 90) EXPECT_LT(lesson.Get<Canvas>()->order, popup->Owner().Get<Canvas>()->order);
    }
    popup->Close();
    Frames(10);
    EXPECT_TRUE(lesson.FindChild("Cloud")->IsActive());
}

TEST_F(TutorialControllerTest, TheMainOneLeavesAPopupAsLightAsItIs) {
    WriteFile("tutorial/Main", "80: {masks: [Aim], alpha: 0.6, animTime: 0}\n");
    Show("  - {name: Ground, Rectangle: fill, Image: {}}\n");
    const Ref<TutorialController> controller = TutorialController::Instance();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup();
    popup->SetBlendState(false).Finish();
    // The popup's own window becomes the place that the mask looks for, so the step has something
    // to point at.
    global<TutorialPlaces>().Add("Aim", *popup->Owner().FindChild("Window"));
    global<TutorialManager>().step.Set(TutorialStep(80));
    Frames(20);
    // The ring proves that the step is really shown; without this check, a step that did nothing
    // would also leave the corner light.
    EXPECT_TRUE(controller->Owner().FindChild("Ring")->IsActive());
    // The record asks for alpha 0.6, yet the corner outside the window stays fully white.
    EXPECT_EQ(TakePicture().At(1, 1)[0], 255);
}

TEST_F(TutorialControllerTest, OneThatStandsInASceneGoesWhenThereIsOneAlready) {
    const Ref<TutorialController> first = TutorialController::Instance();
    const Ref<Object> second = Copy(global<Scenes>().FindTemplate("TutorialController"));
    Frames(2);
    // A Ref to an object that is gone tests false, so this says that the second controller has
    // removed itself and the first remains.
    EXPECT_FALSE(second);
    EXPECT_EQ(TutorialController::Instance(), first);
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

}
