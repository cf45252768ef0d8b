#pragma once

#include "platform/values/DateFormats.h"

#include <optional>
#include <string>
#include <string_view>

enum class MaskType { string = 1, numeric, date, time, dateTime, decimal };
DateTimeKind KindOfDate(MaskType);

// What an edit mask asks of its text. A text or a date has a place for each character: "##-##" shows "12-3 ".
// A number keeps to the digits that the mask has room for, and gets its form when it is complete.
struct InputMask {
    MaskType type = MaskType::string;
    std::string mask; // none: any text or any number
    std::string codeTable; // "shown TAB value/" for each choice
    std::string range; // "least~most"; either may be missing
    double increment = 1;
    bool autoSkip = false, useCodeTable = false;
    bool takesAllDigits = false; // of a number: it only says how many there are at least
    bool typesSigns = false; // whoever types "/", too, takes it back by a Backspace of its own

    friend bool operator==(InputMask const&, InputMask const&) = default;
};

// For what a table keeps: the column says which numbers it takes, and the year is typed whole, or nobody
// would see that "45" becomes another century.
InputMask ForStoredValues(InputMask);

// Data keep only what was typed: "123" for "12-3 ". Empty when nothing was.
std::string ValueOfText(InputMask const&, std::string_view text);
std::string TextOfDate(InputMask const&, DateTime const&);
// What the mask has no place for is as it was. None: it is no whole date.
std::optional<DateTime> DateOfText(InputMask const&, std::string_view text, DateTime const& former = {});

struct MaskedText {
    std::string text;
    std::size_t caret = 0;
};

bool HasMask(InputMask const&);
std::string FitToMask(InputMask const&, std::string_view value); // as it is shown while nobody types
// The same for what was typed: "15" is 15 % where the mask has the sign, and 1500 % as a value.
std::string FitTyped(InputMask const&, std::string_view text);
std::optional<MaskedText> TypeInMask(InputMask const&, MaskedText, char); // none: does not fit here
// A whole date may be written in another way. None: something of the value would be missing.
std::optional<MaskedText> PasteInMask(InputMask const&, MaskedText, std::string_view);
MaskedText ClearInMask(InputMask const&, MaskedText, std::size_t end); // from the caret on
MaskedText BackInMask(InputMask const&, MaskedText); // without the character before the caret
// The next number, choice or part of a date; below 0 the one before.
MaskedText SpinInMask(InputMask const&, MaskedText, int steps);
bool IsFilled(InputMask const&, MaskedText const&); // the caret has passed the last place
