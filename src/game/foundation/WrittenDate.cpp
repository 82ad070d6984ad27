/*
 * Turns a date into text by choosing a form from the device's language, then writing day, month
 * and year in that form's order. WriteDateAndTime appends the time of day to WriteDate's result.
 */
#include "game/foundation/WrittenDate.h"

#include "game/Precompiled.h"

#include "engine/program/Device.h"

namespace game {

namespace {

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

struct DateForm {
    std::string_view language, order;
    const char* sign;
    bool hasTwoDigits;
};
constexpr DateForm american{"en", "mdy", "/", false};
constexpr DateForm elsewhere{"", "dmy", "/", true};
constexpr DateForm dateForms[] = {{"de", "dmy", ".", true}, {"es", "dmy", "/", false}, {"ja", "ymd", "/", true},
                                  {"ko", "ymd", "-", true}, {"ru", "dmy", ".", true},  {"tr", "dmy", ".", true}};

const DateForm& FormOfDevice() {
    const Device& device = global<Device>();
    // English outside the US has no entry in dateForms either, so it ends up with elsewhere.
    if (device.language == american.language && device.country == "US") return american;
    const auto* form = std::ranges::find(dateForms, device.language, &DateForm::language);
    return form == std::end(dateForms) ? elsewhere : *form;
}

}

std::string WriteDate(Date date) {
    const DateForm& form = FormOfDevice();
    const auto [year, month, day, hour, minute, second, weekDay] = date.ToCalendar();
    std::string text;
    for (const char part : form.order) {
        const int number = part == 'y' ? year : part == 'm' ? month : day;
        // The sign stands before a part unless text is still empty, so none leads or trails.
        text += (text.empty() ? "" : form.sign) + (form.hasTwoDigits ? TwoDigits(number) : std::to_string(number));
    }
    return text;
}

std::string WriteDateAndTime(Date date) {
    const auto [year, month, day, hour, minute, second, weekDay] = date.ToCalendar();
    const std::string rest = ":" + TwoDigits(minute) + ":" + TwoDigits(second);
    // Comparing addresses works because FormOfDevice returns a reference to the constant itself,
    // not a copy.
    const bool isAmerican = &FormOfDevice() == &american;
    // The twelve-hour clock has no 0: hour 0 gives 11 % 12 + 1 = 12 AM, and hour 15 gives 26 % 12
    // + 1 = 3 PM.
    return WriteDate(date) + " " +
           (isAmerican ? std::to_string((hour + 11) % 12 + 1) + rest + (hour < 12 ? " AM" : " PM")
                       : TwoDigits(hour) + rest);
}

}
