#include "platform/values/TextMask.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <cctype>

namespace {

bool IsLetterOrDigit(char each)
{
    auto const code = static_cast<unsigned char>(each);
    return std::isalnum(code) || code >= 0x80;
}

}

TextMask::TextMask(InputMask const& mask)
    : TextMask(PlacesIn(mask.mask))
{
}

TextMask::TextMask(std::vector<Place> known)
    : places(std::move(known))
{
}

std::vector<TextMask::Place> TextMask::PlacesIn(std::string_view mask)
{
    constexpr std::pair<char, Takes> marks[] = { { '#', Takes::digit }, { 'a', Takes::alphanumeric },
        { '!', Takes::upper }, { '^', Takes::lower }, { 'x', Takes::any }, { 'X', Takes::any } };
    std::vector<Place> found;
    for (char const each : mask) {
        auto const mark = std::ranges::find(marks, each, &std::pair<char, Takes>::first);
        found.push_back(
            mark == std::end(marks) ? Place { Takes::nothing, each } : Place { mark->second, ' ', 'x' });
    }
    return found;
}

std::optional<char> TextMask::Taken(Place const& place, char typed)
{
    auto const code = static_cast<unsigned char>(typed);
    switch (place.takes) {
    case Takes::digit:
        return std::isdigit(code) ? std::optional(typed) : std::nullopt;
    case Takes::alphanumeric:
        return IsLetterOrDigit(typed) ? std::optional(typed) : std::nullopt;
    case Takes::upper:
        return upperText({ &typed, 1 }).front();
    case Takes::lower:
        return lowerText({ &typed, 1 }).front();
    case Takes::any:
        return typed;
    default:
        return std::nullopt;
    }
}

bool TextMask::HasShape(std::string_view text) const
{
    return std::ranges::equal(places, text,
        [](Place const& place, char shown) { return shown == place.blank || Taken(place, shown) == shown; });
}

std::string TextMask::Blank() const
{
    std::string text;
    std::ranges::transform(places, std::back_inserter(text), &Place::blank);
    return text;
}

std::size_t TextMask::NextOpen(std::size_t from) const
{
    while (from < places.size() && places[from].IsSign())
        ++from;
    return from;
}

std::size_t TextMask::EndOfPart(std::size_t caret) const
{
    auto end = caret;
    while (caret > 0 && end < places.size() && places[end].part == places[caret - 1].part)
        ++end;
    return end;
}

// What stood in the rest of it goes.
MaskedText TextMask::EndPart(MaskedText now) const
{
    auto const end = EndOfPart(now.caret);
    now.text.replace(now.caret, end - now.caret, end - now.caret, ' ');
    now.caret = NextOpen(end);
    now.hasTypedSigns = true;
    return now;
}

// As ":" behind the "9" of "9:30" under "##:##".
bool TextMask::EndsPart(std::size_t caret, char typed) const
{
    if (caret == 0 || caret >= places.size() || places[caret - 1].IsSign())
        return false;
    auto const end = EndOfPart(caret);
    return std::any_of(places.begin() + static_cast<std::ptrdiff_t>(end),
        places.begin() + static_cast<std::ptrdiff_t>(NextOpen(end)),
        [typed](Place const& sign) { return sign.blank == typed; });
}

// Data have no blanks at their end, and may lack the signs.
std::string TextMask::Shown(std::string_view value) const
{
    auto const blank = Blank();
    auto const withSigns = std::string(value) + blank.substr(std::min(value.size(), blank.size()));
    auto withoutSigns = blank;
    std::size_t rest = value.size();
    for (std::size_t at = NextOpen(0); at < places.size() && rest > 0; at = NextOpen(at + 1))
        withoutSigns[at] = value[value.size() - rest--];
    if (HasShape(withSigns))
        return withSigns;
    if (rest == 0 && HasShape(withoutSigns))
        return withoutSigns;
    if (!HasRoomFor(value))
        return std::string(value);
    MaskedText fitted { blank };
    for (char const each : value)
        fitted = TypeWhereItFits(fitted, each).value_or(fitted);
    return fitted.text;
}

bool TextMask::HasRoomFor(std::string_view text) const
{
    MaskedText fitted { Blank() };
    return HasShape(text) || std::ranges::all_of(text, [&](char each) {
        auto next = TypeWhereItFits(fitted, each);
        bool const isTaken = next.has_value();
        fitted = std::move(next).value_or(fitted);
        return isTaken || !IsLetterOrDigit(each);
    });
}

std::string TextMask::Refusal(std::string_view text) const
{
    return HasRoomFor(text) ? std::string() : formatText("\"%s\" does not fit here.", text);
}

std::string TextMask::ValueOf(std::string_view text) const
{
    if (!HasShape(text))
        return std::string(text);
    std::string value;
    for (std::size_t i = 0; i < places.size(); ++i)
        if (!places[i].IsSign())
            value += text[i];
    return value.substr(0, value.find_last_not_of(' ') + 1);
}

std::optional<MaskedText> TextMask::Type(MaskedText now, char typed) const
{
    bool const isFitted = HasShape(now.text);
    if (auto next = isFitted ? TypeWhereItFits(now, typed) : std::nullopt)
        return next;
    auto const last = std::ranges::find_if_not(places.rbegin(), places.rend(), &Place::IsSign);
    bool const isOneMore = (typed == ' ' || IsLetterOrDigit(typed)) && NextOpen(now.caret) >= places.size()
        && last != places.rend() && Taken(*last, typed);
    if (isFitted && !isOneMore)
        return {};
    now.text.insert(std::min(now.caret++, now.text.size()), 1, typed);
    return now;
}

std::optional<MaskedText> TextMask::Paste(MaskedText now, std::string_view pasted) const
{
    if (now.text == Blank() && HasShape(pasted)) // with its blanks, as it was copied
        return MaskedText { std::string(pasted), pasted.size() };
    auto next = MaskedTyping::Paste(now, pasted);
    return next && HasShape(now.text) && !HasShape(next->text) ? std::nullopt : next;
}

std::optional<MaskedText> TextMask::TypeWhereItFits(MaskedText now, char typed) const
{
    if (now.caret < places.size() && places[now.caret].IsSign() && places[now.caret].blank == typed)
        return MaskedText { now.text, now.caret + 1, true };
    auto const at = NextOpen(now.caret);
    auto const taken = at < places.size() ? Taken(places[at], typed) : std::nullopt;
    if (!taken)
        return EndsPart(now.caret, typed) ? std::optional(EndPart(std::move(now))) : std::nullopt;
    now.text[at] = *taken;
    now.caret = at + 1; // before a sign, so that Backspace takes back what was typed
    return now;
}

MaskedText TextMask::Clear(MaskedText now, std::size_t end) const
{
    end = std::min(end, now.text.size());
    if (!HasShape(now.text)) {
        now.text.erase(now.caret, end - std::min(end, now.caret));
        if (now.text.empty())
            now.text = Blank();
        return now;
    }
    if (end > now.caret)
        now.text.replace(now.caret, end - now.caret, Blank(), now.caret, end - now.caret);
    return now;
}

MaskedText TextMask::Back(MaskedText now) const
{
    if (!HasShape(now.text))
        return MaskedTyping::Back(std::move(now));
    auto const end = now.caret;
    auto const isBehindSign
        = [&] { return now.caret > 0 && now.caret <= places.size() && places[now.caret - 1].IsSign(); };
    if (now.hasTypedSigns && isBehindSign()) { // "1 /" goes on behind the "1"
        now.caret = now.text.substr(0, now.caret - 1).find_last_not_of(' ') + 1;
        return now;
    }
    while (isBehindSign())
        --now.caret;
    now.caret -= now.caret > 0;
    return Clear(std::move(now), end);
}

// Where nothing stands any more, the next one goes.
MaskedText TextMask::Delete(MaskedText now) const
{
    auto end = now.caret;
    if (HasShape(now.text))
        while (end < places.size() && now.text[end] == places[end].blank)
            ++end;
    return Clear(std::move(now), end + 1);
}

bool TextMask::IsFilled(MaskedText const& now) const
{
    return !places.empty() && NextOpen(now.caret) >= places.size();
}
