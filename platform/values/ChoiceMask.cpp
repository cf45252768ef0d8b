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

std::optional<MaskedText> ChoiceMask::Type(MaskedText now, char typed) const
{
    for (auto const& begun : { now.text.substr(0, now.caret) + typed, std::string(1, typed) }) {
        auto const found = std::ranges::find_if(choices, [&](CodeEntry const& choice) {
            return choice.text.size() >= begun.size() && sameText(choice.text.substr(0, begun.size()), begun);
        });
        if (found != choices.end())
            return MaskedText { found->text, begun.size() };
    }
    return {};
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
