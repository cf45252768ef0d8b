/*
 * Brings masks into their full form and chooses the class that handles typing under them. It also
 * holds the editing that those classes share: pasting is repeated typing, and Back and Delete only
 * work out a stretch of text and leave its removal to Clear. Type and Clear are virtual, so these
 * defaults follow the rules of each mask.
 */
#include "platform/values/InputMask.h"

#include "platform/CodePage.h"
#include "platform/values/ChoiceMask.h"
#include "platform/values/DateMask.h"
#include "platform/values/NumberMask.h"
#include "platform/values/TextMask.h"

#include <algorithm>
#include <cctype>

bool IsNumber(MaskType type) { return type == MaskType::numeric || type == MaskType::decimal; }

bool IsDate(MaskType type)
{
    return type == MaskType::date || type == MaskType::time || type == MaskType::dateTime;
}

DateTimeKind KindOfDate(MaskType type)
{
    return type == MaskType::date ? DateTimeKind::Date
        : type == MaskType::time  ? DateTimeKind::Time
                                  : DateTimeKind::DateAndTime;
}

// A number or a code table limits what can be typed even when its mask is empty.
bool HasMask(InputMask const& mask) { return IsNumber(mask.type) || mask.useCodeTable || !mask.mask.empty(); }

std::string FullForm(InputMask const& mask)
{
    // The order matters: "[date]" replaced first would leave nothing for "[date][time]" to match,
    // and the blank between them would be missing.
    constexpr std::pair<std::string_view, std::string_view> named[] = { { "[date][time]", "[date] [time]" },
        { "[date]", shortDate }, { "[time]", shortTime }, { "[currency(7)]", "###,###,##0.00" } };
    auto full = mask.mask;
    for (auto const& [name, form] : named)
        if (auto const at = full.find(name); at != full.npos)
            full.replace(at, name.size(), form);
    auto const isLetter = [&](std::size_t at) {
        return at < full.size() && std::isalpha(static_cast<unsigned char>(full[at]));
    };
    for (std::size_t begin = 0, end = 0; IsDate(mask.type) && begin < full.size(); begin = end) {
        end = EndOfFormatPart(full, begin);
        // Only a letter standing alone is doubled. At the beginning, `begin - 1` wraps to a huge
        // index, which isLetter turns down by its bounds check.
        if (end - begin == 1 && isLetter(begin) && !isLetter(begin + 1) && !isLetter(begin - 1)) {
            full.insert(begin, 1, full[begin]);
            ++end;
        }
    }
    return full;
}

// Without a "~" the whole text is the least. Several in a row count as one parting: "1~~9" gives
// "1" and "9".
std::pair<std::string, std::string> EndsOfRange(std::string_view range)
{
    auto const parting = std::min(FindAtCharacter(range, "~"), range.size());
    auto const most = std::min(range.find_first_not_of('~', parting), range.size());
    return { std::string(range.substr(0, parting)), std::string(range.substr(most)) };
}

InputMask ForStoredValues(InputMask mask)
{
    // Names and single letters are written out first, so the search below also finds a year that
    // came from "[date]" or a lone "y".
    mask.mask = FullForm(mask);
    auto const form = LowerName(mask.mask);
    if (auto const year = form.find("yy");
        IsDate(mask.type) && year != form.npos && form.find("yyy") == form.npos)
        mask.mask.insert(year, "yy");
    return mask;
}

// Signs that do not fit are left out, but a letter or digit that does not fit, or a control
// character inside the text, refuses the whole paste. So does a text of which nothing fits.
std::optional<MaskedText> MaskedTyping::Paste(MaskedText now, std::string_view pasted) const
{
    bool fits = false;
    auto const wanted = Trimmed(pasted, " \t\r\n"); // what is copied often has a blank too many
    for (auto const each : CharactersOf(wanted)) {
        bool const isNextLine = std::iscntrl(static_cast<unsigned char>(each[0])); // or cell
        if (auto next = isNextLine ? std::nullopt : Type(now, each)) {
            now = std::move(*next);
            fits = true;
        } else if (isNextLine || std::isalnum(static_cast<unsigned char>(each[0]))) {
            return {};
        }
    }
    return fits ? std::optional(now) : std::nullopt;
}

MaskedText MaskedTyping::Back(MaskedText now) const
{
    // Clear works from the caret to `end`, so the old caret is kept before it moves back.
    auto const end = now.caret;
    now.caret = CharacterBefore(now.text, end);
    return Clear(std::move(now), end);
}

MaskedText MaskedTyping::Delete(MaskedText now) const
{
    auto const end = now.caret + CharacterLength(now.text, now.caret);
    return Clear(std::move(now), end);
}

std::unique_ptr<MaskedTyping const> TypingUnder(InputMask const& mask)
{
    if (!HasMask(mask))
        return {};
    // Asked before the type, so a number or date with a code table is a choice as well.
    if (mask.useCodeTable)
        return std::make_unique<ChoiceMask>(mask);
    if (IsNumber(mask.type))
        return std::make_unique<NumberMask>(mask);
    if (IsDate(mask.type))
        return std::make_unique<DateMask>(mask);
    return std::make_unique<TextMask>(mask);
}
