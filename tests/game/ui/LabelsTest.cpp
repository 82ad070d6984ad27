/*
 * Checks labels, countdowns, sliders and buttons of the interface. SetUp loads one object that
 * carries a Label, a StringLabelTMP and a TimerUpdater, and the tests of text size and countdown
 * work on it through label and timer; the others build their own objects or scenes. A change of
 * language reaches the labels within the call to SwitchTo, so no frame passes before the text is
 * read.
 */
#include "../player/PlayerTest.h"
#include "engine/draw/TextRenderer.h"
#include "game/ui/StringLabel.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/TutorialPlaces.h"
#include "game/ui/UIButton.h"
#include "game/ui/UISlider.h"

namespace tests {

class LabelsTest : public PlayerTest {
protected:
    void SetUp() override {
        WriteFile("scenes/Labels", "name: Text\nLabel: {size: 30}\n"
                                   "StringLabelTMP: {languageAltFontSizeOvverides: {de: 28.7}}\nTimerUpdater: {}\n");
        global<Scenes>().Load("Labels");
        Frames(1);
        label = Find<StringLabelTMP>();
        timer = Find<TimerUpdater>();
    }
    // Reads the size from the label that draws, after the language, the text and the label's own
    // size have been weighed against each other.
    float Size() const { return label->display->size; }

    Ref<StringLabelTMP> label;
    Ref<TimerUpdater> timer;
};

TEST_F(LabelsTest, ATextKeepsItsValuesInEveryLanguage) {
    label->RefreshWithParams("level_up", {7});
    EXPECT_EQ(label->GetText(), "Level 7");
    StringManager::SwitchTo(TranslationLanguage::de);
    EXPECT_EQ(label->GetText(), "Stufe 7");
    label->RefreshText("plain");
    // Clear must also forget what the label was last given, or the switch of language would bring
    // a text back.
    label->Clear();
    StringManager::SwitchTo(TranslationLanguage::en);
    EXPECT_EQ(label->GetText(), "");
}

TEST_F(LabelsTest, ATextInTheWorldFollowsTheLanguageToo) {
    WriteFile("scenes/World", "name: Sign\nTextRenderer: {}\nStringLabel: {id: menu_options}\n");
    global<Scenes>().Load("World");
    Frames(1);
    const Ref<TextRenderer> sign = Find<TextRenderer>();
    EXPECT_EQ(sign->text, "Options");
    StringManager::SwitchTo(TranslationLanguage::de);
    EXPECT_EQ(sign->text, "Optionen");
}

TEST_F(LabelsTest, OneThatGoesKeepsTheOthersFromNothing) {
    WriteFile("scenes/World", "name: Signs\nchildren:\n"
                              "  - {name: First, TextRenderer: {}, StringLabel: {id: menu_options}}\n"
                              "  - {name: Second, TextRenderer: {}, StringLabel: {id: menu_options}}\n");
    global<Scenes>().Load("World");
    Frames(1);
    // No frame passes between this and the switch, so the labels are told of the new language just
    // after one of them has gone.
    FindObject("First")->Destroy();
    StringManager::SwitchTo(TranslationLanguage::de);
    EXPECT_EQ(FindObject("Second")->Get<TextRenderer>()->text, "Optionen");
}

TEST_F(LabelsTest, ASliderThatGoesStopsRunning) {
    const Ref<Object> object = NewObject("Slider");
    object->Add<Slider>();
    object->Add<UISlider>()->AnimFromTo(0, 1);
    Frames(2);
    // The animation is still under way here. The frames that follow would report a fault if it
    // went on to touch the slider.
    object->Destroy();
    Frames(5);
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

TEST_F(LabelsTest, ASliderTellsItsValueWithAsManyDecimalsAsItIsTold) {
    const Ref<Object> object = NewObject("Slider");
    object->Add<Slider>();
    const Ref<Label> text = object->Add<Label>();
    const Ref<UISlider> slider = object->Add<UISlider>();
    slider->sliderValueLabel = object->Add<StringLabelTMP>();
    slider->SetMinMax(0, 5);
    // Without decimals 2.96 is cut to 2 and not rounded to 3; with one decimal it is rounded to
    // 3.0.
    for (const auto& [decimals, shown] : {std::pair(0, "2"), {1, "3.0"}, {2, "2.96"}}) {
        slider->decimals = decimals;
        slider->SetSliderValue(2.96f);
        EXPECT_EQ(text->text, shown);
    }
}

TEST_F(LabelsTest, TheChosenOneOfSeveralButtonsIsDarker) {
    const Ref<UIButton> button = Copy(global<Scenes>().FindTemplate("kit/Tab"))->Get<UIButton>();
    const auto shown = [&] { return button->face->colour; };
    button->SetColor({1, 1, 1, 1});
    button->ShowChosen(true);
    // A repeated call must not darken again: the colour stays at 0.7 and does not fall to 0.49.
    // The alpha is lowered too.
    button->ShowChosen(true);
    EXPECT_EQ(shown(), (Colour{0.7f, 0.7f, 0.7f, 0.7f}));
    button->SetColor({1, 0, 0, 1});
    EXPECT_EQ(shown(), (Colour{1, 0, 0, 1})) << "a new colour is first seen as it is";
    // The colour was replaced while the button was chosen, so there is nothing to undo; going back
    // to the white from before would be wrong.
    button->ShowChosen(false);
    EXPECT_EQ(shown(), (Colour{1, 0, 0, 1}));
}

TEST_F(LabelsTest, AButtonThatWasGreyHasItsOwnColourAgain) {
    const Ref<UIButton> button = Copy(global<Scenes>().FindTemplate("kit/Tab"))->Get<UIButton>();
    constexpr Colour own{1, 0.75f, 0.5f, 1};
    button->normal = own;
    button->Deactivate();
    // Deactivating overwrites normal itself, so the button has to remember its own colour for
    // Activate.
    EXPECT_NE(button->normal, own);
    button->Activate();
    EXPECT_EQ(button->normal, own);
}

TEST_F(LabelsTest, TheTutorialFindsTheButtonThatIsSeen) {
    // Both buttons register under the same name. Hall has a Group, so that it can be made
    // invisible without being switched off.
    WriteFile("scenes/Rooms",
              "name: Rooms\nRectangle: {}\nCanvas: {}\nchildren:\n"
              "- {name: Hall, Rectangle: {}, Group: {}, UIButton: {registerButton: true, buttonName: Buy}}\n"
              "- {name: Shop, Rectangle: {}, UIButton: {registerButton: true, buttonName: Buy}}\n");
    global<Scenes>().Load("Rooms");
    Frames(1);
    const auto found = [] {
        // FindSeen gives nothing when no place of that name can be seen, as after Shop is
        // destroyed.
        const Ref<Rectangle> place = global<TutorialPlaces>().FindSeen("Buy");
        return place ? place->Owner().name : "";
    };
    EXPECT_EQ(found(), "Hall");
    FindObject("Hall")->Get<Group>()->SetAlpha(0);
    EXPECT_EQ(found(), "Shop");
    FindObject("Shop")->Destroy();
    EXPECT_EQ(found(), "");
}

TEST_F(LabelsTest, TheLanguagesSizeGoesBeforeTheTextsAndThatBeforeItsOwn) {
    // A text may bring its own size, whose fraction is dropped: 40.9 becomes 40. One without a
    // size falls back to the label's 30, not to the size of the text before it.
    label->RefreshText(StringData("a", 40.9f));
    EXPECT_EQ(Size(), 40);
    label->RefreshText("b");
    EXPECT_EQ(Size(), 30);
    StringManager::SwitchTo(TranslationLanguage::de);
    label->RefreshText(StringData("a", 40));
    // The override for German, 28.7, wins over the 40 of the text and is cut to 28.
    EXPECT_EQ(Size(), 28);
}

TEST_F(LabelsTest, ATextThatComesBackHasTheSizeItAskedFor) {
    // The size must return whether or not the label refreshes its text when it is shown again.
    for (const bool refreshes : {true, false}) {
        label->refreshOnEnable = refreshes;
        label->RefreshText(StringData("a", 24));
        label->SetFontSize(50);  // until then
        label->Hide();
        label->Show();
        EXPECT_EQ(Size(), 24);
    }
}

TEST_F(LabelsTest, OneThatKeepsItsTextHasTheOneItWasGivenWhileHidden) {
    // The object starts inactive, so the label first wakes at Show. Its id must not then replace
    // the text it was given before.
    WriteFile("scenes/Hidden", "name: Page\nchildren:\n  - {name: Text, active: no, Label: {}, "
                               "StringLabelTMP: {id: menu_options, refreshOnEnable: no}}\n");
    global<Scenes>().Load("Hidden");
    Frames(1);
    const Ref<StringLabelTMP> hidden = FindObject("Page")->FindChild("Text")->Get<StringLabelTMP>();
    hidden->RefreshText("Ada");
    hidden->Show();
    EXPECT_EQ(hidden->GetText(), "Ada");
}

TEST_F(LabelsTest, ACountdownGoesOnWhileTheWindowIsAway) {
    timer->Run(7200, {nullptr, [](int left) {
                          if (left == 0) Note("over");
                      }});
    // Time spent away is taken off as well: 7200 less 3600, less the second or two that run in the
    // frames, is about 3598.
    global<Clock>().Rest(3600);
    Frames(11);
    EXPECT_NEAR(timer->SecondsRemaining(), 3598, 1);
    // Longer than what is left. The countdown stops at 0, does not go below it, and tells its end
    // once.
    global<Clock>().Rest(86400);
    Frames(11);
    EXPECT_EQ(timer->SecondsRemaining(), 0);
    EXPECT_EQ(TakeNotes(), "over");
}

TEST_F(LabelsTest, ACountdownEndsAtNothingHidesOrGoesOn) {
    // Each case counts from 3. The starting value is not told, so the list begins with 2.
    const struct {
        bool allowNegative, hideWhenNegative;
        const char* told;
        int last;
        bool isShown;
    } cases[] = {
        {false, false, "2 1 0", 0, true}, {false, true, "2 1 0", 0, false}, {true, false, "2 1 0 -1 -2", -2, true}};
    for (const auto& [allowNegative, hideWhenNegative, told, last, isShown] : cases) {
        timer->allowNegative = allowNegative;
        timer->hideWhenNegative = hideWhenNegative;
        // The second case hides the object, so Run must also show it again for the third.
        timer->Run(3, {nullptr, [](int left) { Note(std::to_string(left)); }});
        Frames(45);
        EXPECT_EQ(TakeNotes(), told);
        EXPECT_EQ(timer->SecondsRemaining(), last);
        EXPECT_EQ(timer->Owner().IsActive(), isShown);
    }
    timer->allowNegative = false;
    // SetTimer only sets the value; the frames that follow take nothing off until Resume.
    timer->SetTimer(90);
    Frames(20);
    EXPECT_EQ(timer->SecondsRemaining(), 90);
    // Takes off exactly one second, although twenty frames have passed since the timer was set.
    timer->TickDown();
    EXPECT_EQ(timer->SecondsRemaining(), 89) << "however long it has stood";
    timer->Resume();
    // 70 frames of 1/61.3 s are about 1.14 s, so one second is taken off and the rest must not
    // round up to another.
    Frames(70, 1 / 61.3);
    EXPECT_EQ(timer->SecondsRemaining(), 88) << "at any frame rate";
}

}
