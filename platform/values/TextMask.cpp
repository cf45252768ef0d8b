/*
 * Lays a text out over places, which are either fixed signs or gaps that take certain characters.
 * While the text has the shape of the mask, typing replaces characters and clearing writes blanks,
 * so that the shape stays; once it is lost, the text is edited as plain text. HasShape tells the
 * two apart. TypeWhereItFits does the typing, and Shown and HasRoomFor also run it over a blank
 * mask. Carets count bytes, while places count characters.
 */
#include "platform/values/TextMask.h"

#include "platform/CodePage.h"
#include "platform/values/Formats.h"

#include <algorithm>
#include <cctype>

namespace {

// The underscore counts as a sign, so HasRoomFor lets it be dropped.
bool IsLetterOrDigit(std::string_view character) { return character != "_" && IsInWord(character); }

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
    constexpr std::pair<std::string_view, Takes> marks[]
        = { { "#", Takes::digit }, { "a", Takes::alphanumeric }, { "!", Takes::upper }, { "^", Takes::lower },
              { "x", Takes::any }, { "X", Takes::any } };
    std::vector<Place> found;
    for (auto const each : CharactersOf(mask)) {
        auto const mark = std::ranges::find(marks, each, &std::pair<std::string_view, Takes>::first);
        // A sign keeps part 0 and a gap gets 'x', so that a part ends where a sign stands: "##-##"
        // has two parts of two gaps.
        found.push_back(mark == std::end(marks) ? Place { Takes::nothing, std::string(each) }
                                                : Place { mark->second, " ", 'x' });
    }
    return found;
}

std::optional<std::string> TextMask::Taken(Place const& place, std::string_view typed)
{
    // A sign takes nothing, and gaps for upper, lower or any take whatever comes, changing its
    // case where needed. typed must not be empty.
    bool const isTaken = place.takes == Takes::digit ? std::isdigit(static_cast<unsigned char>(typed[0])) != 0
        : place.takes == Takes::alphanumeric         ? IsLetterOrDigit(typed)
                                                     : !place.IsSign();
    return !isTaken                   ? std::nullopt
        : place.takes == Takes::upper ? std::optional(UpperText(typed))
        : place.takes == Takes::lower ? std::optional(LowerText(typed))
                                      : std::optional(std::string(typed));
}

std::size_t TextMask::PlaceOfCaret(MaskedText const& now)
{
    return CountCharacters(std::string_view(now.text).substr(0, now.caret));
}

std::size_t TextMask::CaretAt(std::string_view text, std::size_t place)
{
    return FirstCharacters(text, place).size();
}

bool TextMask::HasShape(std::string_view text) const
{
    // One character more than there are places is enough to see that the text is too long.
    auto const characters = CharactersOf(FirstCharacters(text, places.size() + 1)); // it may be very long
    return std::ranges::equal(places, characters, [](Place const& place, std::string_view shown) {
        // Taken must give back the very same character, so a small letter in a gap for capitals
        // breaks the shape.
        return shown == place.blank || Taken(place, shown) == shown;
    });
}

std::string TextMask::Blank(std::size_t from) const
{
    std::string text;
    for (; from < places.size(); ++from)
        text += places[from].blank;
    return text;
}

std::size_t TextMask::NextOpen(std::size_t from) const
{
    while (from < places.size() && places[from].IsSign())
        ++from;
    return from;
}

std::size_t TextMask::EndOfPart(std::size_t place) const
{
    // At place 0 no character stands before, and the part ends at once.
    auto end = place;
    while (place > 0 && end < places.size() && places[end].part == places[place - 1].part)
        ++end;
    return end;
}

// What stood in the rest of it goes.
MaskedText TextMask::EndPart(MaskedText now) const
{
    // Under "##:##", a ":" behind "9" gives "9 :  " with the caret behind the sign. The flag lets
    // Back return to the "9".
    auto const end = EndOfPart(PlaceOfCaret(now));
    now = Clear(now, CaretAt(now.text, end));
    now.caret = CaretAt(now.text, NextOpen(end));
    now.hasTypedSigns = true;
    return now;
}

// As ":" behind the "9" of "9:30" under "##:##".
bool TextMask::EndsPart(std::size_t place, std::string_view typed) const
{
    if (place == 0 || place >= places.size() || places[place - 1].IsSign())
        return false;
    // Several signs may follow the part, and any one of them ends it.
    auto const end = EndOfPart(place);
    return std::any_of(places.begin() + static_cast<std::ptrdiff_t>(end),
        places.begin() + static_cast<std::ptrdiff_t>(NextOpen(end)),
        [typed](Place const& sign) { return sign.blank == typed; });
}

// Data have no blanks at their end, and may lack the signs.
std::string TextMask::Shown(std::string_view value) const
{
    // Tries the simple readings first. Under "##-##", "12-3" lacks just its last blank and "123"
    // lacks the sign too; both become "12-3 ".
    auto const characters = CharactersOf(value);
    auto const withSigns = std::string(value) + Blank(characters.size());
    std::string withoutSigns;
    auto next = characters.begin();
    for (auto const& place : places)
        withoutSigns += place.IsSign() || next == characters.end() ? place.blank : *next++;
    if (HasShape(withSigns))
        return withSigns;
    // Characters that are left over mean that the value has more of them than there are gaps.
    if (next == characters.end() && HasShape(withoutSigns))
        return withoutSigns;
    if (!HasRoomFor(value))
        return std::string(value);
    MaskedText fitted { Blank() };
    // Signs that fit nowhere are dropped here; letters and digits have room, as was just checked.
    for (auto const each : characters)
        fitted = TypeWhereItFits(fitted, each).value_or(fitted);
    return fitted.text;
}

bool TextMask::HasRoomFor(std::string_view text) const
{
    // Types the text as a trial. A letter or digit without a gap means no room, while signs may be
    // lost: "(55) 12" fits "##-##".
    MaskedText fitted { Blank() };
    return HasShape(text) || std::ranges::all_of(CharactersOf(text), [&](std::string_view each) {
        auto next = TypeWhereItFits(fitted, each);
        bool const isTaken = next.has_value();
        fitted = std::move(next).value_or(fitted);
        return isTaken || !IsLetterOrDigit(each);
    });
}

std::string TextMask::Refusal(std::string_view text) const
{
    return HasRoomFor(text) ? std::string() : FormatText("\"%s\" does not fit here.", text);
}

std::string TextMask::ValueOf(std::string_view text) const
{
    if (!HasShape(text))
        return std::string(text);
    auto const characters = CharactersOf(text);
    std::string value;
    // Blanks between characters stay, since they hold places: "1 -3 " gives "1 3", from which
    // Shown makes "1 -3 " again.
    for (std::size_t place = 0; place < places.size(); ++place)
        if (!places[place].IsSign())
            value += characters[place];
    return value.substr(0, value.find_last_not_of(' ') + 1);
}

std::optional<MaskedText> TextMask::Type(MaskedText now, std::string_view typed) const
{
    if (HasShape(now.text)) {
        if (auto next = TypeWhereItFits(now, typed))
            return next;
        // A full mask takes one more character if its last gap would: 5 behind "1234" under "####"
        // gives "12345", which Refusal can then name. Other characters that do not fit are turned
        // down.
        auto const last = std::ranges::find_if_not(places.rbegin(), places.rend(), &Place::IsSign);
        bool const isOneMore = (typed == " " || IsLetterOrDigit(typed)) && IsFilled(now)
            && last != places.rend() && Taken(*last, typed);
        if (!isOneMore)
            return {};
    }
    now.text.insert(now.caret, typed);
    now.caret += typed.size();
    return now;
}

std::optional<MaskedText> TextMask::Paste(MaskedText now, std::string_view pasted) const
{
    if (now.text == Blank() && HasShape(pasted)) // with its blanks, as it was copied
        return MaskedText { std::string(pasted), pasted.size() };
    auto next = MaskedTyping::Paste(now, pasted);
    // A paste may not cost the text its shape; then nothing is pasted.
    return next && HasShape(now.text) && !HasShape(next->text) ? std::nullopt : next;
}

std::optional<MaskedText> TextMask::TypeWhereItFits(MaskedText now, std::string_view typed) const
{
    // The text must have the shape, as the callers here see to with HasShape or Blank.
    auto const place = PlaceOfCaret(now);
    // The caret steps over a sign that is there already, and the sign is not doubled.
    if (place < places.size() && places[place].IsSign() && places[place].blank == typed)
        return MaskedText { now.text, now.caret + typed.size(), true };
    // With the caret before the sign of "12-  ", a 3 goes into the gap behind it: "12-3 ".
    auto const next = NextOpen(place);
    auto const taken = next < places.size() ? Taken(places[next], typed) : std::nullopt;
    if (!taken)
        return EndsPart(place, typed) ? std::optional(EndPart(std::move(now))) : std::nullopt;
    now.caret = CaretAt(now.text, next);
    // The old and the new character may differ in bytes, so the length of the old one is asked
    // for.
    now.text.replace(now.caret, CharacterLength(now.text, now.caret), *taken);
    now.caret += taken->size(); // before a sign, so that Backspace takes back what was typed
    return now;
}

MaskedText TextMask::Clear(MaskedText now, std::size_t end) const
{
    end = std::min(end, now.text.size());
    if (!HasShape(now.text)) {
        // Plain text closes up. When nothing is left of it, the blank mask returns, and with it
        // the shape.
        now.text.erase(now.caret, end - std::min(end, now.caret));
        if (now.text.empty())
            now.text = Blank();
        return now;
    }
    if (end <= now.caret)
        return now;
    std::string blanks;
    // Gaps become blank and signs are written over themselves, so that what follows keeps its
    // place.
    auto const lastPlace = PlaceOfCaret({ now.text, end });
    for (auto place = PlaceOfCaret(now); place < lastPlace; ++place)
        blanks += places[place].blank;
    now.text.replace(now.caret, end - now.caret, blanks);
    return now;
}

MaskedText TextMask::Back(MaskedText now) const
{
    if (!HasShape(now.text))
        return MaskedTyping::Back(std::move(now));
    auto const end = now.caret;
    auto place = PlaceOfCaret(now);
    auto const isBehindSign = [&] { return place > 0 && places[place - 1].IsSign(); };
    if (now.hasTypedSigns && isBehindSign()) { // "1 /" goes on behind the "1"
        // Just the caret moves here. When nothing stands before the sign, npos + 1 gives 0.
        now.caret = now.text.substr(0, CaretAt(now.text, place - 1)).find_last_not_of(' ') + 1;
        return now;
    }
    // Passes the signs and clears the gap before them: with the caret behind its sign, "12-3 "
    // becomes "1 -3 ".
    while (isBehindSign())
        --place;
    now.caret = CaretAt(now.text, place - (place > 0));
    return Clear(std::move(now), end);
}

// Where nothing stands any more, the next one goes.
MaskedText TextMask::Delete(MaskedText now) const
{
    auto end = now.caret;
    if (HasShape(now.text)) {
        auto const characters = CharactersOf(now.text);
        auto place = PlaceOfCaret(now);
        // A sign equals its own blank and is passed too: before the sign of "12-34", the 3 goes
        // and the caret stays.
        for (; place < places.size() && characters[place] == places[place].blank; ++place)
            end += characters[place].size();
    }
    return Clear(std::move(now), end + CharacterLength(now.text, end));
}

std::size_t TextMask::End(std::string_view text) const
{
    if (!HasShape(text))
        return text.size();
    auto const characters = CharactersOf(text);
    auto place = places.size();
    // Signs at the end are passed as well, so the end of "12-  " is behind the 2.
    while (place > 0 && characters[place - 1] == places[place - 1].blank)
        --place;
    return CaretAt(text, place);
}

bool TextMask::IsFilled(MaskedText const& now) const
{
    return !places.empty() && NextOpen(PlaceOfCaret(now)) >= places.size();
}
