#pragma once

#include "platform/values/CodeTable.h"
#include "platform/values/DateFormats.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

enum class MaskType { string = 1, numeric, date, time, dateTime, decimal };
bool IsNumber(MaskType);
bool IsDate(MaskType); // or a time
DateTimeKind KindOfDate(MaskType);

// What an edit mask asks of its text.
struct InputMask {
    MaskType type = MaskType::string;
    std::string mask; // none: any text or any number
    std::string codeTable; // "shown TAB value/" for each choice
    std::string range; // "least~most"; either may be missing
    double increment = 1;
    bool autoSkip = false, useCodeTable = false;

    friend bool operator==(InputMask const&, InputMask const&) = default;
};

bool HasMask(InputMask const&);

// Its form with those that it names in brackets, and with two places for a day or month: "dd/mm/yyyy" for
// "d/m/yyyy".
std::string FullForm(InputMask const&);

// The ends of "least~most"; empty: there is none.
std::pair<std::string, std::string> EndsOfRange(std::string_view range);

// For what a table keeps: the year is typed whole, or nobody would see that "45" becomes another century.
InputMask ForStoredValues(InputMask);

struct MaskedText {
    std::string text;
    std::size_t caret = 0;
    bool hasTypedSigns = false; // whoever types "/", too, takes it back by a Backspace of its own
    // By somebody who types from the beginning on, and has done nothing else
    std::optional<std::string> typed;
};

// How something is typed under a mask, taken back and read. Choices, texts, numbers and dates each have a
// class of their own. A letter or digit too many is seen, and refused in the end: nobody watches for a beep.
class MaskedTyping {
public:
    virtual ~MaskedTyping() = default;

    virtual std::string Shown(std::string_view value) const = 0; // while nobody types
    // The same for what was typed: "15" is 15 % where the mask has the sign, and 1500 % as a value.
    virtual std::string Finished(std::string_view text) const { return Shown(text); }
    // Data keep only what was typed: "123" for "12-3 ". Empty when nothing was.
    virtual std::string ValueOf(std::string_view text) const = 0;
    // Why a text is no value here: a sentence. Empty: it is one, or nothing was typed.
    virtual std::string Refusal(std::string_view /*text*/) const { return {}; }

    // Nothing else can stand there. Its window seeks what somebody types among them, as a list does.
    virtual std::span<CodeEntry const> Choices() const { return {}; }
    // None: it does not fit here.
    virtual std::optional<MaskedText> Type(MaskedText, std::string_view character) const = 0;
    virtual std::optional<MaskedText> Paste(MaskedText, std::string_view) const; // none: some would be lost
    virtual MaskedText Clear(MaskedText, std::size_t end) const = 0; // from the caret on
    virtual MaskedText Back(MaskedText) const; // without the character before the caret
    virtual MaskedText Delete(MaskedText) const; // without the one behind it
    // The next number, choice or part of a date; below 0 the one before.
    virtual MaskedText Spin(MaskedText now, int /*steps*/) const { return now; }
    // Behind what stands there, where somebody types on.
    virtual std::size_t End(std::string_view text) const { return text.size(); }
    virtual bool IsFilled(MaskedText const&) const { return false; } // the caret has passed the last place
};
std::unique_ptr<MaskedTyping const> TypingUnder(InputMask const&); // null: it takes any text
