/*
 * Plays a user at a text field: a scene is built from text, taps, keys and typed letters are fed
 * in, and the field's text, its label and the notes left by its events are compared. ShowField
 * builds the usual field and ties its events to Note, so that TakeNotes tells which of them came
 * and in what order. Text and label are checked apart, since the label may show dots for a
 * password or letters an input method still holds. Tests that need a neighbour to move to build
 * their own scene with Show.
 */
#include "engine/canvas/InputField.h"

#include "engine/canvas/CanvasTest.h"

namespace tests {

class InputFieldTest : public CanvasTest {
protected:
    // What is passed as fields lands right behind the hint, inside the same braces, so it has to
    // begin with a comma, as in ", longest: 3". The field stands around (640, 360), and its text
    // is 180 wide, from 550 to 730.
    void ShowField(const std::string& fields = "", const std::string& wraps = "false") {
        Show("  - name: Field\n    Rectangle: {size: [200, 72]}\n    Image: {}\n    Mask: {}\n    InputField: {label: "
             "Text, "
             "hint: Hint" +
             fields +
             "}\n    children:\n    - {name: Text, Rectangle: {size: [180, 40]}, Label: {across: Left, down: Top, "
             "wraps: " +
             wraps +
             "}}\n    - {name: "
             "Hint, "
             "Rectangle: {size: [180, 40]}, Label: {text: Your name}}\n");
        Get<InputField>("Field").changed.Add(&At("Field"), [](const std::string& text) { Note(text); });
        // The dot tells the two events apart in the notes: "ok" is a change, ".ok" is the end of
        // typing.
        Get<InputField>("Field").ended.Add(&At("Field"), [](const std::string& text) { Note("." + text); });
    }
    const std::string& Text() { return Get<InputField>("Field").text; }
};

TEST_F(InputFieldTest, TypingSelectingAndTheClipboard) {
    ShowField();
    Type("lost");
    EXPECT_EQ(Text(), "") << "not without the focus";
    Tap({640, 360});
    EXPECT_TRUE(global<Input>().wantsText);
    Type("мир");
    Type("a\U0001F642 b");  // no font has the face
    EXPECT_EQ(Get<Label>("Field/Text").PlainText(), "мирa b");
    EXPECT_FALSE(At("Field/Hint").IsActive());
    // From "мирa b" with the caret at the end: left steps before the b, backspace takes the space,
    // home and delete take the м, which leaves "ирab".
    Key("left");
    Key("backspace");
    Key("home");
    Key("delete");
    EXPECT_EQ(Text(), "ирab");
    // The caret still stands at the beginning, so two steps with shift choose "ир", which the cut
    // moves to the clipboard for the two pastes below.
    Key("right", "left shift");
    Key("right", "left shift");
    Key("x", "left ctrl");
    EXPECT_EQ(Text(), "ab");
    Key("end");
    Key("v", "left ctrl");
    Key("v", "left ctrl");
    EXPECT_EQ(Text(), "abирир");
    Key("a", "left ctrl");
    Type("<b>");
    EXPECT_EQ(Get<Label>("Field/Text").PlainText(), "<b>") << "what is typed is no markup";
    // No KeyUp is sent before the frames run, so this one press has to remove three letters.
    Tell({.kind = Input::Report::KeyDown, .name = "backspace"});
    Frames(10);
    EXPECT_EQ(Text(), "") << "a held key repeats";
    Tell({.kind = Input::Report::KeyUp, .name = "backspace"});
    Type("ok");
    // Typing "ok" has left notes of its own. They are dropped here, so that what follows shows
    // that return ends the typing without another change.
    TakeNotes();
    Key("return");
    EXPECT_EQ(TakeNotes(), ".ok");
    EXPECT_FALSE(global<Input>().wantsText);
    Type("more");
    EXPECT_EQ(Text(), "ok");
}

TEST_F(InputFieldTest, EnterAnswersEscapeOnlyLeavesAndWhatIsChosenIsReplaced) {
    // The text has exactly 11 letters, so the field is full. "Ada" gets in only if the chosen
    // letters no longer count towards the longest length.
    ShowField(", text: Hunter 7458, longest: 11");
    InputField& field = Get<InputField>("Field");
    field.entered.Add(&At("Field"), [] { Note("!"); });
    field.Focus();
    field.SelectAll();
    Type("Ada");
    Key("escape");
    field.Focus();
    Key("return");
    // Escape gives just the second note. Return gives the last two, with ended coming before
    // entered.
    EXPECT_EQ(TakeNotes(), "Ada .Ada .Ada !");
}

TEST_F(InputFieldTest, TabLeadsToTheNextFieldAndATouchBesideEndsTyping) {
    Show("  - {name: A, Rectangle: {at: [0, 50], size: [200, 72]}, Image: {}, InputField: {}}\n"
         "  - {name: B, Rectangle: {at: [0, -50], size: [200, 72]}, Image: {}, InputField: {}}\n");
    Tap({640, 410});
    Type("one");
    Key("tab");
    Type("two");
    Key("tab", "left shift");
    Type("!");
    Tap({10, 10});
    Type("lost");
    EXPECT_EQ(Get<InputField>("A").text + Get<InputField>("B").text, "one!two");
}

TEST_F(InputFieldTest, AnInputMethodShowsWhatItHasNotFinished) {
    ShowField();
    Get<InputField>("Field").Focus();
    Type("ab");
    Key("left");
    // Reports letters as unfinished. They show in the label at the caret, but the field's text
    // stays as it was until Type delivers the final ones.
    const auto compose = [&](const std::string& letters) {
        Tell({.kind = Input::Report::Composing, .name = letters});
        Frames(1);
    };
    compose("にほ");
    EXPECT_EQ(Get<Label>("Field/Text").PlainText(), "aにほb");
    EXPECT_EQ(Text(), "ab");
    Key("backspace");
    EXPECT_EQ(Text(), "ab") << "the key is the input method's";
    // The place told to the input method has to follow the caret past the a and the unfinished
    // letters, not stay at the label's left edge.
    EXPECT_GT(global<Input>().textPlace.x, Get<Rectangle>("Field/Text").OnScreen().low.x + 40);
    Type("日本");
    EXPECT_EQ(Get<Label>("Field/Text").PlainText(), "a日本b");
    // Leaving the field while letters are unfinished drops them, so the x is gone from the label.
    compose("x");
    Tap({10, 10});
    EXPECT_EQ(Get<Label>("Field/Text").PlainText(), "a日本b");
}

TEST_F(InputFieldTest, UpDownAndThePadLeadOn) {
    Show("  - {name: A, Rectangle: {at: [0, 50], size: [200, 72]}, Image: {}, InputField: {}}\n"
         "  - {name: B, Rectangle: {at: [0, -50], size: [200, 72]}, Image: {}, Button: {}}\n");
    std::string way;
    for (const char* key : {"down", "up", "pad down", "pad up", "left", "down"}) {
        // The field takes the focus just once, before the first key. From then on each key goes on
        // from where the last one led.
        if (way.empty()) Get<InputField>("A").Focus();
        Key(key);
        way += Selectable::Selected()->Owner().name;
    }
    // The fifth letter is the left key: it belongs to the caret, so the focus stays on A.
    EXPECT_EQ(way, "BABAAB");
}

TEST_F(InputFieldTest, TypingEndsWithTheField) {
    ShowField();
    Get<InputField>("Field").Focus();
    At("Field").Destroy();
    Frames(1);
    EXPECT_FALSE(global<Input>().wantsText);
}

TEST_F(InputFieldTest, ValidatorsSeeTheTextWithoutTheSelection) {
    ShowField();
    InputField& field = Get<InputField>("Field");
    // Notes what the validator is handed. With "ab" chosen and c typed it gets an empty text and
    // place 0, hence "0", and the c follows as the change.
    field.validators.push_back([](const std::string& text, int place, char32_t) {
        Note(text + std::to_string(place));
        return true;
    });
    field.Focus();
    Type("ab");
    Key("a", "left ctrl");
    TakeNotes();
    Type("c");
    EXPECT_EQ(TakeNotes(), "0 c");
}

TEST_F(InputFieldTest, OnlyWhatFitsComesIn) {
    struct Case {
        const char *fields, *typed, *text, *shown;
    };
    // Lengths and dots count letters, not bytes: "абвг" is cut after three letters of two bytes
    // each, and "пa1" becomes three dots. A whole number keeps a minus at its front and loses the
    // one further on.
    const Case cases[] = {
        {", longest: 3", "абвг", "абв", "абв"},
        {", kind: Whole", "-1a2-3", "-123", "-123"},
        {", kind: Name", "<b>Ann O'Neil", "bAnn O'Neil", "bAnn O'Neil"},
        {", kind: Password", "пa1", "пa1", "•••"},
        {"", "a\n\tb", "ab", "ab"},
    };
    for (const Case& one : cases) {
        Restart();
        ShowField(one.fields);
        Get<InputField>("Field").Focus();
        Type(one.typed);
        EXPECT_EQ(Text(), one.text) << one.fields;
        EXPECT_EQ(Get<Label>("Field/Text").PlainText(), one.shown) << one.fields;
    }
}

TEST_F(InputFieldTest, ALabelThatWrapsHasSeveralLines) {
    ShowField("", "true");
    Get<InputField>("Field").Focus();
    Type("one two three four five six seven eight nine ten");
    const int lines = Get<Label>("Field/Text").LineCount();
    EXPECT_GT(lines, 2);
    const Area room = Get<Rectangle>("Field").OnScreen();
    const auto caret = [&] { return Get<Rectangle>("Field/Text/Caret").OnScreen(); };
    EXPECT_GT(caret().low.y, room.low.y);
    const float last = caret().low.x;
    // One press fewer than there are lines ends on the first line, so the typing must go on. The
    // caret keeps its place across, as near as the letters of each line allow.
    for (int i = 1; i < lines; ++i) Key("up");
    EXPECT_TRUE(global<Input>().wantsText);
    EXPECT_LT(caret().high.y, room.high.y);
    EXPECT_NEAR(caret().low.x, last, 12);
    Key("down", "left shift");
    Key("backspace");
    EXPECT_EQ(Get<Label>("Field/Text").LineCount(), lines - 1) << "a line's length was chosen";
}

TEST_F(InputFieldTest, TheCaretStaysInSight) {
    ShowField();
    Get<InputField>("Field").Focus();
    Type("a text that is much longer than its field");
    const auto caret = [&] { return Get<Rectangle>("Field/Text/Caret").OnScreen().low.x; };
    // The text's right edge is at 730 and its left edge at 550, so the text has to slide for the
    // caret to be near 728 at its end and 550 at its beginning.
    EXPECT_NEAR(caret(), 728, 1.5);
    Key("home");
    EXPECT_NEAR(caret(), 550, 1.5);
    Press({600, 360});
    Move({700, 360});
    Lift();
    Key("c", "left ctrl");
    // The text is plain ASCII, so the ten bytes are ten letters.
    EXPECT_EQ(global<Device>().ReadClipboard().size(), 10u) << "dragging selects";
}

}
