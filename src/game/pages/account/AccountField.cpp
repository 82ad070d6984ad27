/*
 * Judges one line of a form and guards a button with several of them. Typing clears the last
 * complaint; leaving the field runs Check, which cleans a name, picks the message and forgets the
 * value that was good from the start. Both raise "changed", on which Guard asks IsGood of all its
 * fields again and sets the button.
 */
#include "game/pages/account/AccountField.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "engine/text/Letters.h"
#include "game/services/BadWordManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

void AccountField::Created() {
    if (!field) field = Owner().Get<InputField>();
    field->changed.Add(this, [this](const std::string&) {
        // Cleared before the event is raised, because the listeners of Guard read it through
        // IsGood.
        wasRefused = false;
        Tell("");
        changed.Raise();
    });
    field->ended.Add(this, [this](const std::string&) { Check(); });
}

void AccountField::SetText(const std::string& text) {
    field->SetText(text);
    changed.Raise();
}

bool AccountField::IsEmail(std::string_view text) {
    constexpr std::u32string_view blanks = U" \u00A0\u3000";  // also those of web pages and of Japanese keyboards
    const std::size_t at = text.find('@', 1), dot = at == text.npos ? text.npos : text.find('.', at + 2);
    return ToLetters(text).find_first_of(blanks) == std::u32string::npos && dot != text.npos && dot + 1 < text.size();
}

int AccountField::Letters() const {
    std::string_view counted = Text();
    if (isName) {  // without the blanks around it
        // For a name of blanks only, "not found" plus one wraps to 0 and leaves an empty text; the
        // next line then has to limit its start to that size.
        counted = counted.substr(0, counted.find_last_not_of(' ') + 1);
        counted = counted.substr(std::min(counted.find_first_not_of(' '), counted.size()));
    }
    // Counts letters and not bytes: in UTF-8 the following bytes of a letter begin with the bits
    // 10 and are passed over, so "é" counts once.
    return int(std::ranges::count_if(counted, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

bool AccountField::IsGood() const {
    if (IsPresent()) return true;
    return Letters() >= shortest && Letters() <= longest && (!isEmail || IsEmail(Text())) && !wasRefused &&
           (!isName || BadWordManager::Replace(Text()) == Text());
}

void AccountField::Check() {
    present.clear();
    const std::string clean = isName ? BadWordManager::Replace(Text()) : Text();
    wasRefused = clean != Text();
    if (wasRefused) SetText(clean);
    Tell("");
    if (wasRefused) Tell("account_error_wrong_symbol");
    else if (isEmail && !Text().empty() && !IsGood()) Tell("account_error_mail");
    else if (shortest > 1 && Letters() < shortest) TellTooShort();
    changed.Raise();
}

void AccountField::Tell(const std::string& problemId, const TextArguments& arguments) {
    if (problemId.empty()) problem->RefreshText(StringData(""));
    else problem->RefreshWithParams(problemId, arguments);
}

void AccountField::Guard(const Ref<UIButton>& button, const std::vector<Ref<AccountField>>& fields) {
    // Holds copies of the button and the list, since it is called long after Guard has returned.
    const auto refresh = [button, fields] {
        button->SetState(std::ranges::all_of(fields, [](const auto& field) { return field->IsGood(); }));
    };
    for (const Ref<AccountField>& field : fields) {
        field->changed.Add(button, refresh);
        field->field->entered.Add(button, [button] {
            if (button->IsInteractive()) global<Focus>().Select(button);  // who is refused may press again
            button->Click();
        });
    }
    // Nothing has changed yet, so the first state has to be set here.
    refresh();
}

void AccountField::TellFailure(const Outcome& outcome) { Tell("generic_error_description1", {outcome.Code()}); }

DESCRIBE(AccountField, Component) { FIELDS(field, problem, isEmail, isName, shortest, longest); }

}
