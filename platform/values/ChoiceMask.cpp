#include "platform/values/ChoiceMask.h"

#include "platform/CodePage.h"

#include <algorithm>

ChoiceMask::ChoiceMask(InputMask const& mask)
    : choices(ReadCodeTable(mask.codeTable))
{
}

std::string ChoiceMask::Shown(std::string_view value) const
{
    auto const found = std::ranges::find(choices, value, &CodeEntry::value);
    return found == choices.end() ? std::string(value) : found->text;
}

std::string ChoiceMask::ValueOf(std::string_view text) const
{
    auto const found = std::ranges::find(choices, text, &CodeEntry::text);
    return found == choices.end() ? std::string(text) : found->value;
}

std::optional<MaskedText> ChoiceMask::Paste(MaskedText, std::string_view pasted) const
{
    auto const whole = Trimmed(pasted, " \t\r\n");
    if (whole.empty())
        return std::nullopt;
    auto found = std::ranges::find_if(
        choices, [&](CodeEntry const& choice) { return SameText(choice.text, whole); });
    if (found == choices.end()) // "two" means no "twofold" before it
        found = std::ranges::find_if(choices, [&](CodeEntry const& choice) {
            return SameText(CutAtCharacter(choice.text, whole.size()), whole);
        });
    return found == choices.end() ? std::nullopt : std::optional(MaskedText { found->text, whole.size() });
}

MaskedText ChoiceMask::Spin(MaskedText now, int steps) const
{
    if (choices.empty())
        return now;
    auto const found = std::ranges::find(choices, now.text, &CodeEntry::text) - choices.begin();
    auto const count = std::ssize(choices);
    auto const next = found == count ? 0 : std::clamp<std::ptrdiff_t>(found + steps, 0, count - 1);
    return { choices[static_cast<std::size_t>(next)].text };
}
