// Times and amounts as the player reads them, in his language.
#pragma once

#include <string>

namespace game {

// For what counts down: 02:05:09, "3 d 4 h" from a day on, "9 s" at the end; as the language has it.
std::string FormatTime(float seconds);
std::string ShortFormatTime(float seconds);    // from an hour on "2 h 5 m"
std::string FormatLength(int seconds);         // without units that are 0: "15 m"
std::string FormatSeconds(float seconds);      // 01:05, 01:00:00 from an hour on
std::string ToStringCurrency(int number);      // 1 250 000, in one line
std::string ToProgress(int reached, int all);  // 1 250/3 000
std::string ToOrdinal(int place);              // 1st, 22nd, 113th; as the player's language has it

}
