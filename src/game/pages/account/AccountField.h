// A line of an account's form. It says itself what is wrong with it, once the player has left it.
#pragma once

#include "engine/canvas/InputField.h"
#include "game/backend/ErrorType.h"
#include "game/content/StringData.h"

namespace game {

using namespace engine;

class StringLabelTMP;
class UIButton;

class AccountField : public Component {
public:
    Ref<InputField> field;  // beside it, when left out
    Ref<StringLabelTMP> problem;
    bool isEmail = false;
    bool isName = false;              // others will read it
    int shortest = 1, longest = 100;  // letters
    std::string present;              // what he has already is good until he has been in the field
    Event<> changed;

    const std::string& Text() const { return field->text; }
    void SetText(const std::string& text);
    bool IsGood() const;
    void Tell(const std::string& problemId, const TextArguments& arguments = {});  // empty: nothing is wrong
    void TellTooShort() { Tell("account_error_too_short", {shortest}); }
    void TellFailure(const Outcome& outcome);  // of a call, when it is no fault of the field

    // The button can be pressed while all of them are good; so it is by enter in any of them.
    static void Guard(const Ref<UIButton>& button, const std::vector<Ref<AccountField>>& fields);
    static bool IsEmail(std::string_view text);
    DESCRIBED(AccountField)

protected:
    void Created() override;

private:
    void Check();
    int Letters() const;
    bool IsPresent() const { return !present.empty() && Text() == present; }

    bool wasRefused = false;  // for a word that may not stand in names; until he has been in the field again
};

}
