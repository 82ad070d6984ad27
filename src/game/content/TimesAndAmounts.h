// Times and amounts as the player reads them, in his language.
#pragma once

#include <string>

namespace game {

std::string FormatTime(double seconds);        // "2 h 5 m 9 s", "3 d 4 h" from a day on
std::string ShortFormatTime(double seconds);   // from an hour on "2 h 5 m"
std::string FormatSeconds(float seconds);      // the clock of hunts: 01:05, 01:00:00 from an hour on
std::string ToStringCurrency(int number);      // 1 250 000, in one line
std::string ToProgress(int reached, int all);  // 1 250/3 000
std::string ToOrdinal(int place);              // 1st, 22nd, 113th; as the player's language has it
// The amount with the icon of what is counted, in one line.
std::string WithIcon(const std::string& amount, int itemID);

}
