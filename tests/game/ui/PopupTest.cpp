/*
 * Opens popups through the manager and checks which one stands in front, which has the keys and
 * what runs as they close. New makes a popup, chained calls set it up and Finish ends the chain.
 * Callbacks leave short notes; TakeNotes gives those gathered so far, joined by blanks, and
 * empties the list, so one expected string settles both what ran and in which order. The last two
 * tests use WholeEngine, because there taps and keys have to travel through the input and its
 * frames.
 */
#include "../player/PlayerTest.h"
#include "WholeEngine.h"
#include "engine/canvas/Focus.h"
#include "engine/input/Input.h"
#include "game/foundation/TimeManager.h"
#include "game/ui/PopupBody.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace tests {

class PopupTest : public PlayerTest {
protected:
    static PopupManager& Manager() { return *PopupManager::Instance(); }
    static Ref<Popup> New() { return Manager().NewPopup(PopupType::Normal); }
    // The callback keeps the bare pointer and not a copy of the text, so pass a string literal or
    // something else that outlives the popup.
    static Callback<> Noting(const char* event) {
        return {nullptr, [event] { Note(event); }};
    }
    // What the blend image hangs on tells which popup it belongs to: the backgroundParent of the
    // one in front, or the manager's own object when no popup is open.
    static Ref<Object> Blend() { return Manager().blendImage->Parent(); }
};

// The first stays active under the others because it keeps the default; the second gave that up
// and waits until the third has closed. Closing the first then takes one from below the top, and
// the count must still come out as 1.
TEST_F(PopupTest, TheNewestIsInFrontAndHidesThoseThatAreNotSeenUnderOthers) {
    const Ref<Popup> first = New()->Finish();
    const Ref<Popup> second = New()->SetVisibleUnderPopup(false).Finish();
    const Ref<Popup> third = New()->Finish();
    EXPECT_TRUE(first->IsActive() && !second->IsActive() && third->IsActive());
    third->Close();
    EXPECT_TRUE(second->IsActive());
    EXPECT_EQ(Manager().GetTopPopup(), second);
    first->Close();
    EXPECT_EQ(Manager().Count(), 1);
}

// The priority counts among those that are always on top: 3 stands before 1, while the 5 of the
// last popup is given together with false and lifts it over neither. Both that wait are hidden
// here, though none of them called SetVisibleUnderPopup(false).
TEST_F(PopupTest, WhatIsAlwaysOnTopStandsBeforeNewerOnesByItsPriority) {
    const Ref<Popup> important = New()->SetAlwaysOnTop(true, 3).Finish();
    const Ref<Popup> lesser = New()->SetAlwaysOnTop(true, 1).Finish();
    const Ref<Popup> normal = New()->SetAlwaysOnTop(false, 5).Finish();
    EXPECT_TRUE(important->IsActive() && !lesser->IsActive() && !normal->IsActive());
    important->Close();
    EXPECT_EQ(Manager().GetTopPopup(), lesser);
    lesser->Close();
    EXPECT_EQ(Manager().GetTopPopup(), normal);
}

TEST_F(PopupTest, KeysStayInTheOneInFrontThenGoToTheOneThatHasWaitedAndBack) {
    const auto withButton = [](Popup& popup) {
        popup.SetButtons({{.labelId = "button_ok"}}).Finish();
        return popup.firstFocus;
    };
    // This is a reference to the field of Focus, so each check below sees the current selection; a
    // copy would stay at the value it had here.
    const Ref<Selectable>& selected = global<Focus>().selected;
    const Ref<Popup> first = New();
    const Ref<Selectable> before = withButton(*first);
    const Ref<Popup> front = New(), waiting = New();
    // The two are finished from left to right: the front one takes the keys first, then the
    // waiting one is finished behind it and must not draw them away.
    const Ref<Selectable> inFront = withButton(front->SetAlwaysOnTop(true)), next = withButton(*waiting);
    EXPECT_EQ(selected, inFront);
    front->Close();
    EXPECT_EQ(selected, next);
    waiting->Close();
    EXPECT_EQ(selected, before);
}

TEST_F(PopupTest, OneThatClosesLeavesTheStackBeforeItsActionsRunAndGoesLast) {
    const Ref<Popup> below = New()->Finish();
    // Declared before the popup because the closing callback writes to it by reference and the
    // test reads it afterwards.
    Ref<Popup> opened;
    const Ref<Popup> popup = New();
    popup
        ->SetOnClose({nullptr,
                      [&] {
                          Note(std::to_string(Manager().Count()) + (popup ? "alive" : "gone"));
                          opened = New()->Finish();
                      }})
        .SetButtons({{.action = Noting("pressed"), .labelId = "button_ok"}})
        .Finish();
    // The first press does everything: the button's action, leaving the stack, then the closing
    // callback, which counts 1 (the one below) and finds its popup still alive. The second press
    // and the Close must add no further note.
    popup->ButtonAction(0);
    popup->ButtonAction(0);
    popup->Close();
    EXPECT_EQ(TakeNotes(), "pressed 1alive");
    EXPECT_FALSE(popup);
    EXPECT_EQ(Manager().GetTopPopup(), opened);
    EXPECT_EQ(Blend(), opened->backgroundParent);
    Manager().CloseAllPopups();
    EXPECT_FALSE(below);
    EXPECT_FALSE(opened);
    EXPECT_EQ(Blend(), Ref<Object>(Manager().Owner()));
}

TEST_F(PopupTest, EachWayToAnswer) {
    const int escape = Popup::EscapeButtonIndex, cancel = Popup::CancelButtonIndex;
    const struct {
        const char* what;
        // A plain function pointer, so the lambdas in the table can't capture; whatever a case
        // needs has to come in through the popup.
        void (*prepare)(Popup& popup);
        int button;
        const char* notes;
        // A button's action runs before the closing callback, hence "pressed closed". A default
        // button or a cross that has an action of its own leaves the popup open, whereas a default
        // button without one lets the back key close it.
        bool closes;
    } cases[] = {
        {"back key", [](Popup&) {}, escape, "closed", true},
        {"back key, not allowed", [](Popup& popup) { popup.SetCloseableViaEscape(false); }, escape, "", false},
        {"back key, default button",
         [](Popup& popup) { popup.SetButtons({{}, {.action = Noting("default"), .isDefault = true}}); }, escape,
         "default", false},
        {"back key, default button without an action",
         [](Popup& popup) { popup.SetButtons({{.action = Noting("other")}, {.isDefault = true}}); }, escape, "closed",
         true},
        {"cross", [](Popup& popup) { popup.SetCloseableViaButtons(false); }, cancel, "closed", true},
        {"cross with an action", [](Popup& popup) { popup.SetCancelButton(true, Noting("cancelled")); }, cancel,
         "cancelled", false},
        {"button", [](Popup& popup) { popup.SetButtons({{.action = Noting("pressed")}}); }, 0, "pressed closed", true},
        {"button, keeps it open",
         [](Popup& popup) { popup.SetCloseableViaButtons(false).SetButtons({{.action = Noting("pressed")}}); }, 0,
         "pressed", false},
    };
    for (const auto& [what, prepare, button, notes, closes] : cases) {
        const Ref<Popup> popup = New()->SetOnClose(Noting("closed"));
        prepare(*popup);
        popup->Finish();
        popup->ButtonAction(button);
        EXPECT_EQ(TakeNotes(), notes) << what;
        EXPECT_EQ(!popup, closes) << what;
        // Some cases leave their popup open. It is closed here and whatever that notes is thrown
        // away, else it would turn up in the notes of the next case.
        Manager().CloseAllPopups();
        TakeNotes();
    }
}

// The covered popup isn't seen, so its exit is skipped and it is gone without a single frame. The
// open one leaves the stack at once, too, but its object lives on until the 0.3 seconds have
// played: still there after two frames, gone after five.
TEST_F(PopupTest, ACoveredOneWithAnExitClosesAtOnceAnOpenOneWhenItHasPlayed) {
    const Ref<Popup> covered = New()->SetVisibleUnderPopup(false).SetAnimatedExit(true, 0.3f).Finish();
    const Ref<Popup> open = New()->SetAnimatedExit(true, 0.3f).Finish();
    covered->Close();
    EXPECT_FALSE(covered);
    open->Close();
    EXPECT_EQ(Manager().Count(), 0);
    Frames(2);
    EXPECT_TRUE(open);
    Frames(3);
    EXPECT_FALSE(open);
}

TEST_F(PopupTest, TheTopBarStaysVisibleOnlyOverTheFirstOne) {
    // Both popups ask for the top bar with the same call and the first is still open when the
    // second comes, so the difference in canvas order depends on what is already there.
    const auto orderOf = [](const Ref<Popup>& popup) { return popup->Owner().Get<Canvas>()->order; };
    EXPECT_EQ(orderOf(New()->SetTopBarVisibility(true).Finish()), 92);
    EXPECT_EQ(orderOf(New()->SetTopBarVisibility(true).Finish()), 114);
}

TEST_F(PopupTest, ALoadingPopupGivesWayOnlyToItsOwner) {
    PopupFactory::ShowLoadingPopup();
    const Ref<Popup> first = Manager().GetTopPopup();
    // Neither the back key nor a button may close it. What does is a second loading popup, which
    // takes its place, or CloseLoadingPopup, which must leave the error that has come up since.
    EscapeButtonHandler::EscapePressed();
    first->ButtonAction(0);
    EXPECT_TRUE(first);
    PopupFactory::ShowLoadingPopup();  // one at a time
    EXPECT_FALSE(first);
    PopupFactory::GenericErrorPopup(4);
    Manager().CloseLoadingPopup();
    // An ASSERT, because the next line reaches through the top popup and would have nothing to
    // reach through if the error had been closed as well.
    ASSERT_EQ(Manager().Count(), 1);
    EXPECT_NE(Manager().GetTopPopup()->GetBodyLabel("Text")->GetText().find("Error 4"), std::string::npos);
}

// Closing by the back key or the cross counts as leaving. The notes are compared whole, so a popup
// that ran both ways, or one of them twice, would fail.
TEST_F(PopupTest, AnErrorRunsOneOfItsWaysOutHoweverItCloses) {
    const struct {
        int button;
        const char* way;
    } cases[] = {{0, "left"}, {1, "retried"}, {Popup::EscapeButtonIndex, "left"}, {Popup::CancelButtonIndex, "left"}};
    for (const auto& [button, way] : cases) {
        PopupFactory::GenericErrorRetryPopup(4, Noting("left"), Noting("retried"));
        Manager().GetTopPopup()->ButtonAction(button);
        EXPECT_EQ(TakeNotes(), way) << button;
        EXPECT_EQ(Manager().Count(), 0);
    }
}

// The second call opens no second popup but adds its callback to the one that is open, so a single
// press runs both in the order of the calls. Once that popup has closed, a further call opens a
// new one.
TEST_F(PopupTest, HoweverManyCallsTheServiceRefusesHeIsToldOnceThatHePlaysElsewhere) {
    PopupFactory::SessionTicketPopup(Noting("one"));
    PopupFactory::SessionTicketPopup(Noting("other"));
    ASSERT_EQ(Manager().Count(), 1);
    Manager().GetTopPopup()->ButtonAction(0);
    EXPECT_EQ(TakeNotes(), "one other");
    PopupFactory::SessionTicketPopup({});
    EXPECT_EQ(Manager().Count(), 1) << "the next time he is told again";
}

TEST_F(PopupTest, EveryBodyHasWhatItsUsersFill) {
    const struct {
        const char* body;
        std::vector<const char*> labels;
        bool hasPicture;
    } cases[] = {{"Text", {"Text"}, false},
                 {"TextAlone", {"Text"}, false},
                 {"Question", {"Text"}, false},
                 {"Warning", {"Text"}, false},
                 {"Confirmation", {"Text", "Note"}, false},
                 {"Thing", {"Text"}, true},
                 {"Gift", {"Text", "Note"}, true},
                 {"Price", {"Text", "Price", "Note"}, true},
                 {"Needed", {"Amount", "Note"}, true}};
    for (const auto& [name, labels, hasPicture] : cases) {
        const Ref<PopupBody> body = PopupBody::Create(name, nullptr);
        ASSERT_TRUE(body) << name;
        for (const char* label : labels) EXPECT_TRUE(body->GetBodyLabel(label)) << name << " " << label;
        const Resource<Sprite> picture("icons/crate");
        body->SetBodyImage("Picture", picture);
        // Asking a body without a picture to show one must do no harm. Its list of images may be
        // empty or begin with some other sprite, and the condition is false in both cases.
        EXPECT_EQ(!body->images.empty() && body->images.front()->sprite == picture, hasPicture) << name;
    }
}

TEST_F(PopupTest, AButtonIsAsWideAsItIsToldElseItTakesWhatIsLeft) {
    const Ref<Popup> popup = New();
    popup->SetButtons({{.labelId = "button_no", .width = 250}, {.labelId = "button_ok"}}).Finish();
    // The widths are read a frame later, when the buttons have been laid out. With a list 600 wide
    // the second button would get 600 - 250 - 12 = 338.
    Frames(1);
    const auto widthOf = [&](std::size_t button) {
        return popup->buttonListParent->Children()[button]->Get<Rectangle>()->Size().x;
    };
    constexpr float gap = 12;
    EXPECT_FLOAT_EQ(widthOf(0), 250);
    EXPECT_FLOAT_EQ(widthOf(1), popup->buttonListParent->Get<Rectangle>()->Size().x - 250 - gap);

    // Puts a button from the list into the place where a template keeps its own ones. The new data
    // name no width, so the 250 that it already has must stay.
    popup->buttons = {popup->buttonListParent->Children()[0]->Get<UIButton>()};
    popup->SetButtonDatas({{.labelId = "button_ok"}});
    Frames(1);
    EXPECT_FLOAT_EQ(widthOf(0), 250) << "one of the template's keeps the width that it has there";
}

TEST_F(PopupTest, AButtonKeepsTheWidthThatItsTemplateWantsUntilItIsToldAnother) {
    // Replaces the template of the green button by one that wants a width of 160. The first button
    // names no width and takes that; the second one's 200 goes before it.
    WriteFile("templates/kit/MossButton", "from: kit/Button\nWantedSize: {wanted: [160, -1]}");
    using enum PopupButtonParams::Variant;
    const Ref<Popup> popup = New();
    popup->SetButtons({{.variant = GreenDarkButton}, {.variant = GreenDarkButton, .width = 200}}).Finish();
    Frames(1);
    const auto& buttons = popup->buttonListParent->Children();
    EXPECT_FLOAT_EQ(buttons[0]->Get<Rectangle>()->Size().x, 160);
    EXPECT_FLOAT_EQ(buttons[1]->Get<Rectangle>()->Size().x, 200);
}

TEST_F(PopupTest, TheBackKeyGoesToTheNewestAlone) {
    const Ref<Popup> first = New()->SetOnClose(Noting("first")).Finish();
    const Ref<Popup> second = New()->SetOnClose(Noting("second")).Finish();
    // Registering moves the first popup to the front of the back key's order, and the Deregister
    // doesn't undo that. So the first press reaches it although the second was opened later, and
    // the third press finds nobody.
    EscapeButtonHandler::Register(*first);
    EscapeButtonHandler::Deregister(*first);  // as it was before: it is the newest now
    EscapeButtonHandler::EscapePressed();
    EscapeButtonHandler::EscapePressed();
    EscapeButtonHandler::EscapePressed();
    EXPECT_EQ(TakeNotes(), "first second");
}

TEST_F(PopupTest, APressCountsWhenSomebodyListensAndNothingForbidsIt) {
    const Ref<UIButton> button = Copy(global<Scenes>().FindTemplate("kit/Button"))->Get<UIButton>();
    EXPECT_FALSE(button->Pressed());
    // An empty listener doesn't count as somebody who listens.
    button->AddListener(nullptr);
    EXPECT_FALSE(button->Pressed());
    button->AddListener(Noting("pressed"));
    EXPECT_TRUE(button->Pressed());
    button->TutorialDisable();
    EXPECT_FALSE(button->Pressed());
    button->TutorialEnable();
    EXPECT_TRUE(button->Pressed());
    button->Deactivate();
    // The lock of a lesson and Deactivate are separate: lifting the one doesn't lift the other, so
    // the button still refuses.
    button->TutorialEnable();
    EXPECT_FALSE(button->Pressed());
    EXPECT_TRUE(button->IsGrayedOut());
    EXPECT_FALSE(button->IsInteractive()) << "keys and pad pass it by";
    button->staysPressable = true;
    // Woken and put to sleep again, so that Deactivate runs with staysPressable set; this time the
    // press goes through.
    button->Activate();
    button->Deactivate();
    EXPECT_TRUE(button->Pressed());
    EXPECT_EQ(TakeNotes(), "pressed pressed pressed");
}

TEST_F(PopupTest, AButtonWakesDuringAPauseToo) {
    const Ref<UIButton> button = Copy(global<Scenes>().FindTemplate("kit/Button"))->Get<UIButton>();
    const Ref<Image> face = button->Owner().Get<Image>();
    button->Deactivate();
    // With the time frozen the waking has to run on a clock that goes on. It must still be under
    // way after 10 frames and done after 40, when effect.x is 0.
    TimeManager::FreezeTime();
    button->ActivateWithAnim();
    Frames(10);
    EXPECT_GT(face->effect.x, 0) << "slowly";
    Frames(30);
    EXPECT_EQ(face->effect.x, 0);
}

TEST_F(WholeEngine, EnterAnswersThePopupThatAButtonOfAnotherHasOpened) {
    const auto open = [](Callback<> action) {
        const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::Normal);
        // The comma lets Finish run first and then returns the popup itself.
        return popup->SetButtons({{.action = std::move(action)}}).Finish(), popup;
    };
    open({nullptr, [] { Note("below"); }});
    // The action of this popup opens the third one while the press is still being handled. Enter
    // must then go to the newcomer and not fall back to the one below, which would note "below".
    const Ref<Popup> first = open({nullptr, [&] { open({nullptr, [] { Note("opened"); }}); }});
    Frames(2);
    first->ButtonAction(0);  // by the mouse
    Frames(2);
    EXPECT_FALSE(first);
    for (const auto kind : {Input::Report::KeyDown, Input::Report::KeyUp}) {
        global<Input>().Tell({.kind = kind, .name = "return"});
        Frames(1);
    }
    EXPECT_EQ(TakeNotes(), "opened");
}

TEST_F(WholeEngine, OfTwoButtonsThatAreTappedAtOnceOneIsPressed) {
    WriteFile("scenes/Pair", "name: Pair\nRectangle: {}\nCanvas: {}\nchildren:\n"
                             "- {name: Buy, Rectangle: {at: [-100, 0]}, Image: {}, UIButton: {}}\n"
                             "- {name: Back, Rectangle: {at: [100, 0]}, Image: {}, UIButton: {}}\n");
    global<Scenes>().Load("Pair");
    Frames(2);
    for (const char* name : {"Buy", "Back"})
        FindObject(name)->Get<UIButton>()->AddListener({nullptr, [name] { Note(name); }});
    // The buttons stand 100 to the left and right of the middle, which is at 640, 360: finger 0
    // lands on Buy at 540, any other finger on Back at 740. The given fingers go down in one frame
    // and up in the next, so both taps reach the buttons together.
    const auto tap = [&](std::initializer_list<int> fingers) {
        for (const auto kind : {Input::Report::FingerDown, Input::Report::FingerUp}) {
            for (const int finger : fingers)
                global<Input>().Tell({.kind = kind, .at = {finger == 0 ? 540.f : 740.f, 360}, .finger = finger});
            Frames(1);
        }
    };
    tap({0, 1});
    EXPECT_EQ(TakeNotes(), "Buy");
    tap({0});
    tap({1});
    EXPECT_EQ(TakeNotes(), "Buy Back");

    // Adds a second listener to Buy that moves the selection to Back. The finger's release and
    // Enter then arrive in the same frame, and Enter must not press the button that was selected
    // just now.
    FindObject("Buy")->Get<UIButton>()->AddListener({nullptr, [] { FindObject("Back")->Get<UIButton>()->Select(); }});
    global<Input>().Tell({.kind = Input::Report::FingerDown, .at = {540, 360}, .finger = 0});
    Frames(1);
    global<Input>().Tell({.kind = Input::Report::FingerUp, .at = {540, 360}, .finger = 0});
    global<Input>().Tell({.kind = Input::Report::KeyDown, .name = "return"});
    Frames(1);
    EXPECT_EQ(TakeNotes(), "Buy") << "nobody has seen yet what Enter would answer";
}

}
