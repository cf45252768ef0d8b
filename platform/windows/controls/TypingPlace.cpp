/*
 * Remembers the selection under the text a field held, and sets it again when that text returns.
 */
#include "platform/windows/controls/TypingPlace.h"

#include "platform/windows/Input.h"

void TypingPlace::OnKey(EditField const& field, int key, bool isChanged)
{
    if (IsModifier(key) || IsDown(VK_CONTROL)) // Ctrl+Z itself, for one
        return;
    auto const text = GetWindowText(field);
    // Updated even if this key is then ignored: the first key in a text that came back keeps its
    // old place, the second one records the new.
    bool const isReached = text != std::exchange(last, text);
    bool const isKnown = places.contains(text);
    if (isChanged || (isReached && isKnown)) // on the way to another text, which begins like this one
        return;
    if (!isKnown)
        places.clear();
    Leave(field);
}

void TypingPlace::Leave(EditField const& field)
{
    if (!field)
        return;
    last = GetWindowText(field);
    places[last] = field.Selection();
}

bool TypingPlace::GoBack(EditField const& field) const
{
    auto const place = field ? places.find(GetWindowText(field)) : places.end();
    if (place == places.end())
        return false;
    field.Select(place->second.first, place->second.second);
    return true;
}
